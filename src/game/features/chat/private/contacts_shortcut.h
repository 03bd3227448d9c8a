// The bar beside a private chat: the player's other conversations.
#pragma once

#include "framework/ui/base_component.h"
#include "framework/ui/window_description.h"
#include "game/features/chat/chat_message.h"
#include "game/features/chat/contacts/contact_row.h"

class HudRedPoint;
namespace Brimwork {
class TableView;
}

class ContactsShortcutItemData : public BrimObject {
 public:
  int64_t channelId = 0;
  int64_t uid = 0;
  ChatMessageResponse::ModType modType = ChatMessageResponse::ModType::Normal;
  Delegate<void(int64_t channel, int64_t uid)> onChannelChanged;
};

class ContactsShortcutItem : public ContactRow {
 public:
  using Self = ContactsShortcutItem;
  void OnFeedData(const DataObject& data) override;
  static void Describe(WindowDescription<Self>& part);

 protected:
  void ShowPlayer(const UserInfoDatabaseCell& player) override;

 private:
  void OnClick();

  Ref<engine::Image> _online;
  Ref<HudRedPoint> _badge;
  Ref<engine::SceneObject> _mute;
  std::shared_ptr<ContactsShortcutItemData> _itemData;
};

class ContactsShortcut : public BaseComponent {
 public:
  using Self = ContactsShortcut;

  static constexpr float ExpandDistance = 360;

  /// The conversation that the window was opened for; it is listed even without a message.
  struct Data {
    int64_t channel = 0;
    int64_t uid = 0;
    ChatMessageResponse::ModType modType = ChatMessageResponse::ModType::Normal;
  };

  Signal<int64_t, int64_t> OnContactChanged;  // channel and player

  void Show(const Data& data);
  void UpdateUI();
  void Release() override;
  static void Describe(WindowDescription<Self>& part);

 private:
  void CreateShortcutItemData(int64_t channel, int64_t uid);
  void OnCollapseClick() { Slide(-ExpandDistance, false); }
  void OnExpandClick() { Slide(ExpandDistance, true); }
  void Slide(float distance, bool isExpanded);

  Ref<TableView> _table;
  Ref<engine::Button> _collapse;
  Ref<engine::Button> _expand;
  bool isMoving = false;
  Data _current;
};
