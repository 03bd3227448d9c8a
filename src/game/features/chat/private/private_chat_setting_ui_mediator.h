// The settings of a private conversation: its notices, its place in the list, its history, and the contact
// itself.
#pragma once

#include "framework/ui/ui_mediator.h"
#include "framework/ui/window_description.h"
#include "game/features/chat/private/private_chat_setting_parameter.h"

class ContactDatabaseCell;
class SwitchComponent;
class UserInfoDatabaseCell;

class PrivateChatSettingUIMediator : public UIMediator {
 public:
  using Self = PrivateChatSettingUIMediator;

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>&) override {}
  static void Describe(WindowDescription<Self>& window);

 private:
  bool IsFriend() const;
  void OnMuteSwitched(bool isOn);
  void OnStickyTopSwitched(bool isOn);
  void OnAddContactClick();
  void OnDeleteClick();
  void OnClearHistoryClick();
  void OnAvatarClick();

  Ref<engine::Image> _avatar;
  Ref<engine::Text> _textName;
  Ref<SwitchComponent> _mute;
  Ref<SwitchComponent> _stickyTop;
  Ref<engine::Button> _addContact;
  Ref<engine::Button> _delete;
  std::shared_ptr<UserInfoDatabaseCell> _userInfo;    // the partner
  std::shared_ptr<ContactDatabaseCell> _contactInfo;  // null without a relation
  ChatMessageResponse::ModType _modType = ChatMessageResponse::ModType::Normal;
};
