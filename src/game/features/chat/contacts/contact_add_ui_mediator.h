// The search for players: to invite them, or only to look at them.
#pragma once

#include <memory>
#include <span>
#include <string>

#include "framework/service/service_response.h"
#include "framework/ui/ui_mediator.h"
#include "game/features/chat/contacts/contact_row.h"

namespace Brimwork {
class TableView;
}

// A row that takes its uid, portrait and name text from ContactRow and adds an apply button and a
// limit notice of its own. Portrait and name may be filled in after the feed, when the player's
// data arrives.
class ContactAddInfoItem : public ContactRow {
 public:
  using Self = ContactAddInfoItem;
  void OnFeedData(const DataObject& data) override;
  void Release() override;
  static void Describe(WindowDescription<Self>& part);

 private:
  void SetButtonState();
  void OnApplyButtonPressed();
  void OnApplyCallback(bool ok, const BaseServiceResponse& response);

  Ref<engine::SceneObject> _content;
  Ref<engine::Text> _limitNotice;
  Ref<engine::Button> _applyButton;
  Ref<engine::Text> _textApply;
  std::string name;
  bool init = false;  // it listens to answers
  bool use_apply = false;
};

class ContactAddUIMediator : public UIMediator {
 public:
  using Self = ContactAddUIMediator;

  class Parameter : public UIParameter {
   public:
    // On by default here but off in Contact below, so a Contact shows an apply button only if this
    // value is copied into it.
    bool use_apply = true;
    // Has no default, so a caller who leaves it out passes an empty title.
    std::string ui_title;                        // the text itself; the others are keys
    std::string msg_key = "Contact:SearchUser";  // the query
    std::string ui_haveno_data = "chat_search_contact_tip";
    std::string ui_toast_nofound = "chat_search_contact_not_found";  // for words that are too short
    // Starts with the same key as ui_toast_nofound, yet stands apart, so that a caller can change
    // the text for an empty result alone.
    std::string no_results = "chat_search_contact_not_found";
  };

  /// A player who was found.
  class Contact : public BrimObject {
   public:
    int64_t uid = 0;
    int32_t kid = 0;
    std::string name;
    std::string portrait;
    std::string icon;
    bool use_apply = false;
  };

  static void OpenForContacts();

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnSearchPressed();
  void SendMsg(const std::string& text);
  void OnSearchCallback(bool ok, const BaseServiceResponse& response);
  // The span borrows the rows without owning them, so what is needed after the call must be copied
  // out.
  void GenerateContacts(std::span<const Json> list);
  void ShowHint(bool isShown, const std::string& key);

  Ref<engine::Text> _textTitle;
  Ref<engine::InputField> _input;
  Ref<engine::Text> _textPlaceholder;
  Ref<TableView> _table;
  Ref<engine::SceneObject> _noResults;
  Ref<engine::Text> _textNoResults;
  // Null until it is set; nothing may read it before that.
  std::shared_ptr<Parameter> ui_data;
};
