// The choice of recipients among the alliance's members and the contacts.
#pragma once

#include <vector>

#include "framework/ui/toggle_button_list.h"
#include "framework/ui/ui_mediator.h"
#include "game/base/mail_events.h"
#include "game/features/chat/contacts/contact_row.h"

namespace Brimwork {
// The declaration is enough here, since the header has only a Ref to it; the calls are in the
// .cpp.
class TableView;
}

// Made by OnDataToggled() for one row and shared with its cell and with the event that tells of a
// click.
class MailComposeContactData : public BrimObject {
 public:
  bool IsAllianceMember = false;
  // The mark of this row only. It goes with the row, while the window's _selectedContactList
  // stays.
  bool IsSelected = false;
  int64_t Uid = 0;
};

class MailComposeContactCell : public ContactRow {
 public:
  using Self = MailComposeContactCell;
  void OnFeedData(const DataObject& data) override;
  static void Describe(WindowDescription<Self>& part);

 protected:
  void ShowPlayer(const UserInfoDatabaseCell& player) override;

 private:
  void OnSelect();

  Ref<engine::SceneObject> _imageSelected;
  // Null until the cell is fed; OnSelect() tests it before each change.
  std::shared_ptr<MailComposeContactData> _contactData;
};

class MailComposeContactUIMediator : public UIMediator {
 public:
  using Self = MailComposeContactUIMediator;
  // Only Alliance and Contacts are offered as toggles; None has no button.
  enum class Page { None = 0, Alliance = 1, Contacts = 2 };

  class Parameter : public UIParameter {
   public:
    Delegate<void(const std::vector<int64_t>&)> OnContactConfirm;
  };

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnDataToggled(const DataObject& data);
  void OnConfirmClick();
  void OnContactSelect(const MailComposeContactSelectedEvent& event);
  std::vector<int64_t> Players(Page page) const;

  Ref<ToggleButtonList> _toggleButtonList;
  Ref<TableView> _tableView;
  Ref<engine::SceneObject> _objNoContact;
  Ref<engine::SceneObject> _objNoAllianceMember;
  // Uids from both pages in the order of choice, each once. It outlasts a change of page and is
  // cleared in OnClose().
  std::vector<int64_t> _selectedContactList;
  // May be empty, so it is tested before the call.
  Delegate<void(const std::vector<int64_t>&)> _onContactConfirm;
};
