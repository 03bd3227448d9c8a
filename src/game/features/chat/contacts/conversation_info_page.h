// The conversations page: the latest message of each private chat.
#pragma once

#include <optional>

#include "game/features/chat/chat_message.h"
#include "game/features/chat/contacts/contact_row.h"

class HudRedPoint;
namespace Brimwork {
class TableView;
}

class ConversationItem : public ContactRow {
 public:
  using Self = ConversationItem;
  void OnFeedData(const DataObject& data) override;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnClick();

  Ref<engine::SceneObject> _normal;
  Ref<engine::SceneObject> _sticky;
  Ref<HudRedPoint> _badge;
  Ref<engine::Text> _textContent;
  Ref<engine::Text> _textTime;
  Ref<engine::SceneObject> _mute;
  Ref<engine::Image> _online;
  Ref<engine::SceneObject> _temporary;
  int64_t _othersChannel = 0;
  std::optional<ChatMessageResponse> _chatMessage;
};

class ConversationInfoPage : public BaseComponent {
 public:
  using Self = ConversationInfoPage;
  void FeedData(const DataObject& data) override;
  void UpdateUI();
  void Release() override;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnAddContactClick();
  void OnAddGroupClick() {}

  Ref<engine::Button> _addContact;
  Ref<engine::Button> _addGroup;
  Ref<engine::SceneObject> _noPrivate;
  Ref<TableView> _table;
};
