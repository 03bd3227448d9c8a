// The window of a private conversation.
#pragma once

#include "framework/core/event_manager.h"
#include "framework/service/service_response.h"
#include "game/features/chat/chat_window_base.h"

// Declares a conversation window whose state is a target, made of channel, user id and kind,
// together with the partner's data loaded for it. The three target fields are filled from the
// parameter in OnOpen, and channel and user id change again when another contact is chosen. The
// partner's data follow later and may be null at any time in between, so methods that use them
// have to test first.
class ContactsShortcut;
class UserInfoDatabaseCell;

class ContactsChatUIMediator : public ChatWindowBase {
 public:
  using Self = ContactsChatUIMediator;
  using ModType = ChatMessageResponse::ModType;

  // Has to be the type handed to OnOpen: the window casts to it and stays idle when the cast
  // fails.
  class Parameter : public UIParameter {
   public:
    int64_t targetChannel = 0;  // the partner's own one
    int64_t targetUid = 0;
    ModType modType = ModType::Normal;
  };

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  static void Describe(WindowDescription<Self>& window);

 protected:
  void OnSendClick() override;

 private:
  void LoadPartner();
  void UpdateUI();
  bool IsShown(const ChatMessageResponse& message) const;

  void OnPrivateSettingClick();
  void OnAddContactsClicked();
  void OnReceiveChatMessage(const ChatMessageResponse& message);
  void OnlineStatusChanged(const IEvent& event);
  void OnTempContactsUpdate(const IEvent& event);
  void OnReportChatCallback(bool success, const BaseServiceResponse& response);
  void OnContactAddCallback(bool success, const BaseServiceResponse& response);
  void OnChannelChanged(int64_t channel, int64_t uid);

  Ref<engine::Text> _textTitle;
  Ref<engine::Button> _settingsButton;
  Ref<engine::Button> _addContactButton;
  Ref<engine::Text> _textHint;
  Ref<ContactsShortcut> _shortcut;
  int64_t _targetChannel = 0;
  int64_t _targetUid = 0;
  ModType _modType = ModType::Normal;
  std::shared_ptr<UserInfoDatabaseCell> _targetUserInfo;  // null until it has come
  bool _isOpen = false;                                   // with a conversation
};
