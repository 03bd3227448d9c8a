// What the player sets for one private conversation.
#include "game/features/chat/private/private_chat_setting_ui_mediator.h"

#include "data/db/contact.h"
#include "data/db/db_refer.h"
#include "data/db/user_info.h"
#include "engine/ui/widgets.h"
#include "framework/ui/ui_manager.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/chat/chat_avatar_ui_mediator.h"
#include "game/features/chat/chat_portraits.h"
#include "game/features/chat/contacts/contacts_chat_module.h"
#include "game/ui/message_boxes.h"
#include "game/ui/widgets/switch_component.h"
#include "util/localization/i18n.h"

// Shows the settings of one private conversation and applies what the player changes. OnOpen finds
// the partner by channel, keeps his record, his contact and the kind of conversation in members,
// and fills the widgets from them; the handlers work on these members afterwards. The two switches
// write directly to the chat settings of that kind. Deleting the contact and clearing the history
// go through Confirm, which acts only on the player's consent and then leaves the conversation.
REGISTER_WINDOW(PrivateChatSettingUIMediator);

using ModType = ChatMessageResponse::ModType;

namespace {

/// Asks first. What follows ends the conversation, so that its window closes with the settings.
void Confirm(const char* title, const char* content, const char* confirm, Delegate<void()> action) {
  auto box = std::make_shared<MessageBoxTwoMediator::Parameter>();
  box->title = Utils::I18N(title);
  box->content = Utils::I18N(content);
  box->confirmText = Utils::I18N(confirm);
  // The box keeps this callback after Confirm has returned, so the action is moved into it. The
  // actions passed in hold copies of their values for the same reason.
  box->confirmCallback = [action = std::move(action)] {
    action();
    // Goes back twice, first from the settings and then from the conversation, and only after the
    // action has been started.
    UIManager::Instance().BackToPrevious();
    UIManager::Instance().BackToPrevious();
  };
  UIManager::Instance().Open(UINameConstant::MessageBoxTwoMediator, box);
}

}  // namespace

// Elements that change later are bound to fields. The others are looked up by name once, just for
// their label or click.
void PrivateChatSettingUIMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Dialog);
  window.Child<engine::Text>("p_full_screen_title_text").Label("id_uppercase_chat_info");
  window.Bind(FIELD(_avatar), "p_icon_avater");
  window.Child<engine::Button>("p_btn_avatar").Click(&Self::OnAvatarClick);
  window.Bind(FIELD(_textName), "p_text_player_name");
  window.Child<engine::Text>("p_text_mute_notifications").Label("chat_mute_notifications");
  window.Bind(FIELD(_mute), "p_switch_mute_notifications");
  window.Child<engine::Text>("p_text_top_sticky").Label("chat_pin_to_top");
  window.Bind(FIELD(_stickyTop), "p_switch_top_sticky");
  window.Bind(FIELD(_addContact), "p_btn_add_contact").Click(&Self::OnAddContactClick);
  window.Child<engine::Text>("p_text_add_contact").Label("id_uppercase_add_contact");
  window.Bind(FIELD(_delete), "p_btn_delete").Click(&Self::OnDeleteClick);
  window.Child<engine::Text>("p_text_delete").Label("id_uppercase_delete_contact");
  window.Child<engine::Button>("p_btn_clear_history").Click(&Self::OnClearHistoryClick);
  window.Child<engine::Text>("p_text_clear_history").Label("id_uppercase_clear_history");
}

void PrivateChatSettingUIMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  const auto given = std::dynamic_pointer_cast<PrivateChatSettingParameter>(parameter);
  // A missing parameter, one of another type and an unknown channel all end in a null _userInfo.
  // The window then stays unfilled, and the click handlers test for this before they do anything.
  _userInfo = given ? DBRefer::UserInfoDatabase().GetUserInfoByChannel(given->targetChannelId) : nullptr;
  if (!_userInfo) {
    return;
  }
  _contactInfo = DBRefer::ContactDatabase().GetContact(_userInfo->uid);
  _modType = given->modType;
  // In a conversation with a moderator the player sees the moderator's name and portrait, and
  // neither of the contact buttons below.
  const bool isModerator = _modType == ModType::ToMod;
  _textName->SetText(isModerator ? _userInfo->mod_name : _userInfo->FullNameWithAllianceAcronym());
  ChatPortraits::Show(*_avatar, *_userInfo, isModerator);
  // The two conditions exclude each other: a friend can only be deleted, anybody else only added.
  _addContact->Object().SetActive(!isModerator && !IsFriend());
  _delete->Object().SetActive(!isModerator && IsFriend());
  const auto& settings = ModuleRefer::ContactsChatModule().GetChatSettings(_modType);
  const int64_t channel = _userInfo->chat_channel;
  // The switches get their delegates only here, once the partner is known, so OnMuteSwitched and
  // OnStickyTopSwitched can use _userInfo without a test.
  _mute->FeedData(
      std::make_shared<SwitchComponentData>(settings.IsMute(channel), To<&Self::OnMuteSwitched>(this)));
  _stickyTop->FeedData(std::make_shared<SwitchComponentData>(settings.IsStickyTop(channel),
                                                             To<&Self::OnStickyTopSwitched>(this)));
}

// A contact record alone is not enough, as it may stand for a relation other than friendship.
bool PrivateChatSettingUIMediator::IsFriend() const {
  return _contactInfo && _contactInfo->IsFriend();
}

void PrivateChatSettingUIMediator::OnMuteSwitched(bool isOn) {
  ModuleRefer::ContactsChatModule().GetChatSettings(_modType).SetMute(_userInfo->chat_channel, isOn);
  // The setting is stored for every kind of conversation, by channel, but the request goes out
  // only for a normal one, by uid.
  if (_modType == ModType::Normal) {
    ModuleRefer::ContactsChatModule().RequestSetIgnoreNotification(_userInfo->uid, isOn);
  }
}

void PrivateChatSettingUIMediator::OnStickyTopSwitched(bool isOn) {
  ModuleRefer::ContactsChatModule().GetChatSettings(_modType).SetStickyTop(_userInfo->chat_channel, isOn);
}

void PrivateChatSettingUIMediator::OnAddContactClick() {
  if (_userInfo) {
    ModuleRefer::ContactsChatModule().SendAddContact(_userInfo->uid);
  }
}

void PrivateChatSettingUIMediator::OnDeleteClick() {
  if (_userInfo) {
    // The uid is copied, so the answer to the box does not depend on this window's members.
    Confirm("id_uppercase_delete_contact", "chat_delete_contact_warning", "id_uppercase_delete",
            [uid = _userInfo->uid] { ModuleRefer::ContactsChatModule().SendDeleteContact(uid); });
  }
}

void PrivateChatSettingUIMediator::OnClearHistoryClick() {
  if (_userInfo) {
    Confirm("id_uppercase_clear_history", "chat_clear_history_warning", "id_uppercase_clear",
            [channel = _userInfo->chat_channel, kind = _modType] {
              ModuleRefer::ContactsChatModule().DeletePrivateChats(channel, kind);
            });
  }
}

void PrivateChatSettingUIMediator::OnAvatarClick() {
  // The card offers actions on a player, so it opens for normal conversations only.
  if (!_userInfo || _modType != ModType::Normal) {
    return;
  }
  using Card = ChatAvatarUIMediator;
  auto card = std::make_shared<Card::Parameter>();
  card->u_id = _userInfo->uid;
  card->name = _userInfo->name;
  // The buttons are flags joined into one value, with either RemoveContact or AddContact among
  // them, depending on the relation at the click.
  card->butttonType = Card::View | Card::Mail | Card::ReportChat | Card::Block |
                      (IsFriend() ? Card::RemoveContact : Card::AddContact);
  UIManager::Instance().Open(UINameConstant::ChatAvatarUIMediator, card);
}
