// Private chats: reading, writing, and going from one to another.
#include "game/features/chat/private/contacts_chat_ui_mediator.h"

#include "data/db/contact.h"
#include "data/db/db_refer.h"
#include "data/db/user_info.h"
#include "engine/ui/widgets.h"
#include "framework/service/service_manager.h"
#include "framework/ui/ui_manager.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/base/red_point_events.h"
#include "game/base/ui_name_constant.h"
#include "game/features/chat/contacts/contacts_chat_module.h"
#include "game/features/chat/private/contacts_shortcut.h"
#include "game/features/chat/private/private_chat_setting_parameter.h"
#include "game/features/player/player_module.h"
#include "game/ui/hud_red_point_id.h"
#include "game/ui/message_boxes.h"
#include "game/ui/toast_module.h"
#include "net/requests/contact.h"
#include "net/requests/player.h"
#include "util/localization/i18n.h"
#include "util/ui/brim_gui_utils.h"

// Runs a private conversation: loads the partner, lists the history, adds new lines, and sends
// what is typed after checking that it may be sent. OnOpen takes the conversation from its
// parameter and subscribes to messages, events and server answers; OnClose takes the same
// subscriptions back. The partner's data arrive through a callback, and until then UpdateUI draws
// nothing and OnSendClick sends nothing. A choice in the bar beside the talk comes in through
// OnChannelChanged, which sets the new target and loads again.
REGISTER_WINDOW(ContactsChatUIMediator);

namespace {

ContactsChatModule& Contacts() {
  return ModuleRefer::ContactsChatModule();
}
void Say(const char* key) {
  ModuleRefer::ToastModule().AddSimpleToast(Utils::I18N(key));
}

}  // namespace

void ContactsChatUIMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Dialog).FullScreen();
  window.Bind(FIELD(_textTitle), "p_text_contacts_title");
  window.Bind(FIELD(_shortcut), "p_content_left");
  window.Bind(FIELD(_settingsButton), "p_btn_private_chat_settings").Click(&Self::OnPrivateSettingClick);
  window.Bind(FIELD(_addContactButton), "p_btn_add_contact").Click(&Self::OnAddContactsClicked);
  window.Child<engine::Text>("p_text_add_contact").Label("id_uppercase_add_contact");
  window.Bind(FIELD(_textHint), "p_text_hint_1").Label("contacts_temporary_add_tip");
  window.Base<ChatWindowBase>();
}

void ContactsChatUIMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  const auto given = std::dynamic_pointer_cast<Parameter>(parameter);
  // The cast gives null for a missing parameter and for one of another type. The window then
  // subscribes to nothing, and this flag tells OnClose that there is nothing to undo.
  _isOpen = given != nullptr;
  if (!_isOpen) {
    return;
  }
  _targetChannel = given->targetChannel;
  _targetUid = given->targetUid;
  _modType = given->modType;
  PrepareInput();
  // What is added from here on has its counterpart in OnClose. A new subscription belongs in both
  // places, or it outlives the conversation.
  Contacts().OnReceive.Add(To<&Self::OnReceiveChatMessage>(this));
  EventManager::Instance().AddListener(EventConstant::CONTACTS_ONLINE_CHANGED,
                                       To<&Self::OnlineStatusChanged>(this));
  EventManager::Instance().AddListener(EventConstant::TEMP_CONTACTS_UPDATE,
                                       To<&Self::OnTempContactsUpdate>(this));
  ServiceManager& service = ServiceManager::Instance();
  service.AddResponseCallback(PlayerReportChatParameter::SERVICE_EVENT_NAME,
                              To<&Self::OnReportChatCallback>(this));
  service.AddResponseCallback(ContactAddParameter::SERVICE_EVENT_NAME, To<&Self::OnContactAddCallback>(this));
  // The target is already set at this point, so a report of the same channel while the bar is
  // being filled is ignored by OnChannelChanged.
  _shortcut->OnContactChanged.Add(To<&Self::OnChannelChanged>(this));
  _shortcut->Show({_targetChannel, _targetUid, _modType});
  LoadPartner();
  Contacts().CheckContactsOnlineStatus();
}

void ContactsChatUIMediator::OnClose(const std::shared_ptr<UIParameter>&) {
  if (!_isOpen) {
    return;
  }
  Contacts().OnReceive.Remove(To<&Self::OnReceiveChatMessage>(this));
  EventManager::Instance().RemoveListener(EventConstant::CONTACTS_ONLINE_CHANGED,
                                          To<&Self::OnlineStatusChanged>(this));
  EventManager::Instance().RemoveListener(EventConstant::TEMP_CONTACTS_UPDATE,
                                          To<&Self::OnTempContactsUpdate>(this));
  ServiceManager& service = ServiceManager::Instance();
  service.RemoveResponseCallback(PlayerReportChatParameter::SERVICE_EVENT_NAME,
                                 To<&Self::OnReportChatCallback>(this));
  service.RemoveResponseCallback(ContactAddParameter::SERVICE_EVENT_NAME,
                                 To<&Self::OnContactAddCallback>(this));
  _shortcut->OnContactChanged.Remove(To<&Self::OnChannelChanged>(this));
  // This is the conversation open at the end, which needn't be the one the window was opened with.
  Contacts().UpdateLastReadTime(_targetChannel, _modType);
}

void ContactsChatUIMediator::LoadPartner() {
  // The old partner is dropped at once, so that nothing is drawn or sent with his data while the
  // new ones are under way.
  _targetUserInfo.reset();
  const Ref<ContactsChatUIMediator> self(this);
  ModuleRefer::PlayerModule().GetPlayerInfo(
      _targetUid, [self, uid = _targetUid](const std::shared_ptr<UserInfoDatabaseCell>& player) {
        // The answer can come after the window is gone or after a change of partner. If 7 was
        // asked for and the player has gone on to 9, the answer for 7 is dropped here.
        if (self && self->_targetUid == uid) {
          self->_targetUserInfo = player;
          self->UpdateUI();
        }
      });
}

void ContactsChatUIMediator::UpdateUI() {
  if (!_targetUserInfo) {
    return;
  }
  // The whole history is added again below, so the view has to be renewed before that and not
  // after.
  RenewView();
  _textTitle->SetText(_modType == ModType::ToMod ? _targetUserInfo->mod_name
                                                 : _targetUserInfo->FullNameWithAllianceAcronym());
  const bool isTemporary = Contacts().IsTempContact(_targetUid);
  // A temporary contact gets the hint and the button for adding him in place of the settings.
  _settingsButton->Object().SetActive(!isTemporary);
  _addContactButton->Object().SetActive(isTemporary);
  _textHint->Object().SetActive(isTemporary);
  // While an invitation is pending the button stays visible but can't be pressed.
  BrimGUIUtils::ButtonEnable(*_addContactButton, !Contacts().IsInInviting(_targetUid));
  const auto history = Contacts().GetPrivateHistoryMessages(_targetChannel, _modType);
  // Without lines to show, the read time and the red point stay as they are.
  if (!history || history->empty() || !_chatView) {
    return;
  }
  for (const ChatMessageResponse& message : *history) {
    if (IsShown(message)) {
      _chatView->AddChatMessage(message, message.Uid() == ModuleRefer::PlayerModule().Uid());
    }
  }
  OnGotoBottom();
  Contacts().UpdateLastReadTime(_targetChannel, _modType);
  // The total is taken after the read time has been moved on, so that it is counted with this
  // conversation as read.
  EventManager::Instance().TriggerEvent(
      RedPointEvent(HudRedPointId::ID_CONTACTS_ENTRANCE, Contacts().GetTotalContactsRedPoints()));
}

bool ContactsChatUIMediator::IsShown(const ChatMessageResponse& message) const {
  // That a block could be cancelled serves as the sign that the sender is blocked.
  return !Contacts().CanCancelBlock(message.Uid());
}

void ContactsChatUIMediator::OnReceiveChatMessage(const ChatMessageResponse& message) {
  // The player's own lines come in here, too. The helper finds the other side's channel for both
  // directions, which is what the target channel holds.
  if (ContactsChatHelper::TryGetOthersChannel(message) != _targetChannel) {
    return;
  }
  ShowNew(message, message.Uid() == ModuleRefer::PlayerModule().Uid(), IsShown(message));
  _shortcut->UpdateUI();
}

void ContactsChatUIMediator::OnSendClick() {
  const std::string text = _input->GetText();
  // The partner's data are needed for the group check below. This and the later refusals leave the
  // text in the input; it is emptied only once it has been handed on for sending.
  if (text.empty() || !_targetUserInfo) {
    return;
  }
  if (!Contacts().IsSameChatGroup(_targetUserInfo->pl_tag)) {
    auto box = std::make_shared<MessageBoxOneMediator::Parameter>();
    box->Title = Utils::I18N("id_uppercase_notice");
    box->Content = Utils::I18N("chat_different_server_group_inline_tip");
    box->ButtonText = Utils::I18N("id_uppercase_confirm");
    UIManager::Instance().Open(UINameConstant::MessageBoxOneMediator, box);
    return;
  }
  const auto contact = DBRefer::ContactDatabase().GetContact(_targetUid);
  // Someone without a contact entry counts as not blocked, and conversations that involve a
  // moderator skip this check.
  if (_modType == ModType::Normal && contact && contact->IsBlocked()) {
    Say("chat_message_fail_blocked_notification");
    return;
  }
  Contacts().SendPrivateMessage(_targetChannel, text, _modType);
  _input->SetText("");
}

void ContactsChatUIMediator::OnPrivateSettingClick() {
  auto settings = std::make_shared<PrivateChatSettingParameter>();
  settings->targetChannelId = _targetChannel;
  settings->modType = _modType;
  UIManager::Instance().Open(UINameConstant::PrivateChatSettingUIMediator, settings);
}

void ContactsChatUIMediator::OnAddContactsClicked() {
  Contacts().SendAddContact(_targetUid);
}

void ContactsChatUIMediator::OnlineStatusChanged(const IEvent&) {
  _shortcut->UpdateUI();
}

void ContactsChatUIMediator::OnTempContactsUpdate(const IEvent&) {
  UpdateUI();
  _shortcut->UpdateUI();
}

void ContactsChatUIMediator::OnReportChatCallback(bool success, const BaseServiceResponse&) {
  if (success) {
    Say("toast_chat_report_success");
    // Draws the whole conversation again, not only the reported line.
    UpdateUI();
  }
}

void ContactsChatUIMediator::OnContactAddCallback(bool success, const BaseServiceResponse&) {
  if (success) {
    // Brings the add button up to date, as UpdateUI asks anew whether an invitation is pending.
    UpdateUI();
    Say("toast_chat_contact_request_sent");
  }
}

void ContactsChatUIMediator::OnChannelChanged(int64_t channel, int64_t uid) {
  // Choosing the conversation that is already open does nothing. Otherwise both ids are set before
  // loading, because LoadPartner remembers the user id to recognise its answer.
  if (channel != _targetChannel) {
    _targetChannel = channel;
    _targetUid = uid;
    LoadPartner();
  }
}
