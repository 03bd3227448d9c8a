// The contacts page: friends, members of the alliance, and invitations that wait for an answer.
#pragma once

#include <string>
#include <vector>

#include "framework/ui/toggle_button_list.h"
#include "game/features/chat/chat_avatar_ui_mediator.h"
#include "game/features/chat/contacts/contact_row.h"

class ContactDatabaseCell;
class HudRedPoint;
namespace Brimwork {
class TableView;
}

class ContactOperationItem : public ContactRow {
 public:
  using Self = ContactOperationItem;

  class Data : public BrimObject {
   public:
    int64_t uid = 0;
    bool online = false;  // when the list was made
    Delegate<void(const DataObject&, ChatAvatarUIMediator::BtnType)> callBack;
  };

  void OnFeedData(const DataObject& data) override;
  static void Describe(WindowDescription<Self>& part);

 protected:
  void ShowPlayer(const UserInfoDatabaseCell& player) override;

 private:
  void OnManagerButtonPressed();

  Ref<engine::Image> _online;
  std::string _username;
  std::shared_ptr<Data> itemdata;
};

class ContactBeInviteItem : public ContactRow {
 public:
  using Self = ContactBeInviteItem;
  /// Takes the uid of the inviting player.
  void OnFeedData(const DataObject& data) override;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnIgnoreButtonPressed();
  void OnAcceptButtonPressed();
};

class ContactsInfoPage : public BaseComponent {
 public:
  using Self = ContactsInfoPage;
  enum class Page { None = 0, Friend = 1, Alliance = 2, Pending = 3 };

  void FeedData(const DataObject& page) override;
  void Release() override;
  static void Describe(WindowDescription<Self>& part);

 private:
  void ToggleStateChange(const DataObject& page);
  void OnContactChanged(const std::shared_ptr<ContactDatabaseCell>& row);
  void UpdateTitleChange();
  void UpdatePendingRedPoint();
  void ShowSearch(bool isShown);
  /// The current tab's players whose names contain the text.
  void Filter(const std::string& name);
  std::vector<int64_t> Players() const;
  void GeneratePendings();
  void ShowEmpty(bool isEmpty, const char* text);
  void OnSearchClick();
  void OnAddFriendButtonPressed();
  void OnFriendItemCallBack(const DataObject& data, ChatAvatarUIMediator::BtnType button);

  Ref<ToggleButtonList> _toggles;
  Ref<HudRedPoint> _pendingBadge;
  Ref<TableView> _players;
  Ref<TableView> _pendings;
  Ref<engine::SceneObject> _empty;
  Ref<engine::Text> _textEmpty;
  Ref<engine::SceneObject> _searchBar;
  Ref<engine::InputField> _search;
  Ref<engine::Text> _textPlaceholder;
  bool init = false;
  Page currentPage = Page::None;
};
