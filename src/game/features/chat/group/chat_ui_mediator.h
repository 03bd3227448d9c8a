// The window of the kingdom's and the alliance's chat.
#pragma once

#include "framework/core/event_manager.h"
#include "framework/service/service_response.h"
#include "framework/ui/toggle_button_list.h"
#include "game/features/chat/chat_window_base.h"

// Declares the group chat window and the toggle that picks its channel. The window inherits its
// input and message view from ChatWindowBase and adds the channels, the moderator switch and the
// filter for blocked senders. Its private handlers are bound to events between OnOpen and OnClose.
class ChatToggleButton : public ToggleButton {
 public:
  using Self = ChatToggleButton;
  void FeedData(const DataObject& data) override;
  void SetSelected(bool selected) override;
  static void Describe(WindowDescription<Self>& part);

 private:
  Ref<engine::SceneObject> _selected;
  Ref<engine::Text> _textNormal;
  Ref<engine::Text> _textSelected;
};

class ChatUIMediator : public ChatWindowBase {
 public:
  using Self = ChatUIMediator;

  void OnCreate() override;
  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  static void Describe(WindowDescription<Self>& window);

 protected:
  void OnSendClick() override;

 private:
  void InitUI();
  // Used for history and new messages alike, so both follow the same rules.
  bool IsShown(const ChatMessageResponse& message) const;
  void UpdateModState();

  void OnToggleDataChanged(const DataObject& data);
  // The new channel is not passed along; InitUI asks the chat module for it.
  void OnChannelChanged() { InitUI(); }
  void OnReceiveChatMessage(const ChatMessageResponse& message);
  void OnJoinAlliance();
  void OnModClick();
  void OnLyrConnected();
  void OnReportChatCallback(bool success, const BaseServiceResponse& response);
  void OnBlockedUsersUpdate(const IEvent& event);

  Ref<ToggleButtonList> _toggles;
  Ref<ChatToggleButton> _tabKingdom;
  Ref<ChatToggleButton> _tabAlliance;
  // Takes the place of _tabAlliance for players without an alliance; OnOpen decides between them.
  Ref<engine::Button> _tabJoinAlliance;
  Ref<engine::Button> _buttonMod;
  Ref<engine::SceneObject> _modChecked;
  Ref<engine::SceneObject> _modBackground;
};
