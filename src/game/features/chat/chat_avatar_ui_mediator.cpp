// The player card's actions.
#include "game/features/chat/chat_avatar_ui_mediator.h"

#include <array>

#include "data/db/user_info.h"
#include "engine/ui/widgets.h"
#include "framework/service/service_manager.h"
#include "framework/ui/ui_manager.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/chat/contacts/contacts_chat_module.h"
#include "game/features/chat/private/contacts_chat_ui_mediator.h"
#include "game/features/mail/mail_compose_parameter.h"
#include "game/features/player/moderation/mod_module.h"
#include "game/features/player/player_module.h"
#include "game/ui/message_boxes.h"
#include "game/ui/toast_module.h"
#include "net/requests/contact.h"
#include "net/requests/player.h"
#include "util/localization/i18n.h"

// Runs the card of actions on another player. The opener passes a bit mask of the buttons to show,
// and OnOpen switches the widgets to match. Some clicks open another window, while others send a
// request through a module. For adding, removing, blocking and unblocking a contact, the card
// waits for the server's answer, then reports the action to the opener and closes.
REGISTER_WINDOW(ChatAvatarUIMediator);

namespace {

using ModType = ChatMessageResponse::ModType;

// Ties one bit of the mask to the name of the widget it shows or hides.
struct Choice {
  ChatAvatarUIMediator::BtnType type;
  const char* button;
};

// OnOpen walks this table. A new action needs an entry here, or its button ignores the mask, and a
// button line in Describe, or it has no click handler.
constexpr std::array Choices{
    Choice{ChatAvatarUIMediator::View, "p_btn_view"},
    Choice{ChatAvatarUIMediator::Chat, "p_btn_chat"},
    Choice{ChatAvatarUIMediator::Mail, "p_btn_send_mail"},
    Choice{ChatAvatarUIMediator::AddContact, "p_btn_add_contact"},
    Choice{ChatAvatarUIMediator::ReportPortrait, "p_btn_report_portrait"},
    Choice{ChatAvatarUIMediator::ReportChat, "p_btn_report_chat"},
    Choice{ChatAvatarUIMediator::RemoveContact, "p_btn_delete_contact"},
    Choice{ChatAvatarUIMediator::Block, "p_btn_block"},
    Choice{ChatAvatarUIMediator::CancelBlock, "p_btn_cancel_block"},
    Choice{ChatAvatarUIMediator::Mute, "p_btn_mute"},
    Choice{ChatAvatarUIMediator::ReportMod, "p_btn_report_mod"},
    Choice{ChatAvatarUIMediator::ChatAsMod, "p_btn_chat_as_mod"},
    Choice{ChatAvatarUIMediator::ChatToMod, "p_btn_chat_to_mod"},
};

void SayKey(const char* key) {
  ModuleRefer::ToastModule().AddSimpleToast(Utils::I18N(key));
}

/// Asks before something that the player may regret.
void Confirm(const char* title, const char* content, const char* confirm, Delegate<void()> action) {
  // The action is handed over as the confirm callback only. No cancel callback is set, so
  // declining does nothing here.
  auto box = std::make_shared<MessageBoxTwoMediator::Parameter>();
  box->buttonState = MessageBoxButtonState::cancelGreen;
  box->title = Utils::I18N(title);
  box->content = Utils::I18N(content);
  box->confirmText = Utils::I18N(confirm);
  box->cancelText = Utils::I18N("id_uppercase_cancel");
  box->confirmCallback = std::move(action);
  UIManager::Instance().Open(UINameConstant::MessageBoxTwoMediator, box);
}

}  // namespace

void ChatAvatarUIMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Popup);
  window.Bind(FIELD(_textTitle), "p_text_join_group_inviter");
  // Bound to a field, unlike the buttons below, because OnViewClick needs the widget's rectangle.
  window.Bind(FIELD(_btnView), "p_btn_view").Click(&Self::OnViewClick);
  window.Child<engine::Text>("p_text_view").Label("id_uppercase_view");
  // One stem gives both names: "chat" stands for p_btn_chat, which gets the click, and
  // p_text_chat, which gets the label.
  const auto button = [&window](const char* stem, auto onClick, const char* label) {
    window.Child<engine::Button>(std::string("p_btn_") + stem).Click(onClick);
    window.Child<engine::Text>(std::string("p_text_") + stem).Label(label);
  };
  button("chat", &Self::OnChatClick, "id_uppercase_chat");
  button("send_mail", &Self::OnSendMailClick, "id_uppercase_send_mail");
  button("add_contact", &Self::OnAddContact, "id_uppercase_add_contact");
  button("report_portrait", &Self::OnReportPortraitClick, "id_uppercase_report_avatar");
  button("report_chat", &Self::OnReportChatClick, "ReportChat");
  button("delete_contact", &Self::OnDeleteContactClick, "id_uppercase_delete_contact");
  button("block", &Self::OnBlockClick, "id_uppercase_block");
  button("cancel_block", &Self::OnCancelBlockClick, "contacts_remove_block");
  button("mute", &Self::OnClick_btn_mute, "id_uppercase_mute");
  button("report_mod", &Self::OnClick_btn_report_mod, "id_uppercase_report_mod");
  button("chat_as_mod", &Self::OnChatAsModClick, "mod_chat_as_mod_button");
  button("chat_to_mod", &Self::OnChatToModClick, "mod_chat_to_mod_button");
  window.Sample([] {
    auto parameter = std::make_shared<Parameter>();
    parameter->name = parameter->title = "Merlin";
    parameter->butttonType = View | Chat | AddContact | Block;
    return parameter;
  });
}

void ChatAvatarUIMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  // A parameter of another type gives null, and the method ends before it touches a widget or
  // subscribes.
  _param = std::dynamic_pointer_cast<Parameter>(parameter);
  if (!_param) {
    return;
  }
  _textTitle->SetText(_param->title);
  // The title's parent is switched and not the text alone, so whatever frames the title disappears
  // with it when the title is empty.
  _textTitle->Place().Parent()->Object().SetActive(!_param->title.empty());
  for (const Choice& choice : Choices) {
    if (auto* button = GetTransformWithUniqueName(choice.button)) {
      // Each button follows its own bit. With View | Chat in the mask, those two are active and
      // the other buttons in the table are hidden, whatever state they had before.
      button->Object().SetActive((_param->butttonType & choice.type) != 0);
    }
  }
  ListenToAnswers(true);
}

void ChatAvatarUIMediator::OnClose(const std::shared_ptr<UIParameter>&) {
  ListenToAnswers(false);
}

// Adding and removing share one list, so OnClose takes away exactly the pairs of name and callback
// that OnOpen added. A new answer belongs in this list and needs no second place.
void ChatAvatarUIMediator::ListenToAnswers(bool isOn) {
  const auto listen = [isOn](const char* name, const ServiceResponseCallback& callback) {
    ServiceManager& service = ServiceManager::Instance();
    isOn ? service.AddResponseCallback(name, callback) : service.RemoveResponseCallback(name, callback);
  };
  listen(ContactAddParameter::SERVICE_EVENT_NAME, To<&Self::OnAddContactCallBack>(this));
  listen(ContactBlockParameter::SERVICE_EVENT_NAME, To<&Self::OnBlockCallBack>(this));
  listen(ContactRemoveParameter::SERVICE_EVENT_NAME, To<&Self::OnDeleteContactCallBack>(this));
  listen(ContactUnBlockParameter::SERVICE_EVENT_NAME, To<&Self::OnCancelBlockCallBack>(this));
}

// The opener is told only if it gave both a callback and the item it belongs to. The card closes
// either way, and it does so after the callback has run.
void ChatAvatarUIMediator::DispatchCallback(BtnType type) {
  if (_param->callBack && _param->itemData) {
    _param->callBack(_param->itemData, type);
  }
  CloseSelf();
}

void ChatAvatarUIMediator::OnAddContactCallBack(bool success, const BaseServiceResponse&) {
  // Only a success reports and closes. After a failure the card stays open, so the player can try
  // again. The three handlers below work the same way.
  if (success) DispatchCallback(AddContact);
}
void ChatAvatarUIMediator::OnBlockCallBack(bool success, const BaseServiceResponse&) {
  if (success) DispatchCallback(Block);
}
void ChatAvatarUIMediator::OnDeleteContactCallBack(bool success, const BaseServiceResponse&) {
  if (success) DispatchCallback(RemoveContact);
}
void ChatAvatarUIMediator::OnCancelBlockCallBack(bool success, const BaseServiceResponse&) {
  if (success) DispatchCallback(CancelBlock);
}

// Fetches the player's record and then runs the action with it. If no record comes back, the
// action is dropped without a message.
void ChatAvatarUIMediator::WithPlayer(OnPlayer action) {
  ModuleRefer::PlayerModule().GetPlayerInfo(
      _param->u_id, [action = std::move(action)](const std::shared_ptr<UserInfoDatabaseCell>& player) {
        if (player) {
          action(*player);
        }
      });
}

// Takes the channel and the uid from the fetched record, which is why the chat buttons go through
// WithPlayer first. The mode arrives as an int and is turned back into ModType here.
void ChatAvatarUIMediator::OpenChat(const UserInfoDatabaseCell& player, int modType) {
  auto chat = std::make_shared<ContactsChatUIMediator::Parameter>();
  chat->targetChannel = player.chat_channel;
  chat->targetUid = player.uid;
  chat->modType = static_cast<ModType>(modType);
  UIManager::Instance().Open(UINameConstant::ContactsChatUIMediator, chat);
}

void ChatAvatarUIMediator::OnViewClick() {
  ModuleRefer::PlayerModule().ViewPlayerInfo(_param->u_id, engine::RectOf(_btnView->Object()));
}

void ChatAvatarUIMediator::OnChatClick() {
  WithPlayer([this](const UserInfoDatabaseCell& player) {
    // The block check comes before the chat window is opened, so a blocked conversation ends in a
    // toast and no window appears.
    if (ModuleRefer::ContactsChatModule().IsBlocked(player.uid)) {
      SayKey("contacts_blocked_by_others");
    } else {
      OpenChat(player, static_cast<int>(ModType::Normal));
    }
  });
}

// Goes straight to the chat in the moderator's mode. The block check of OnChatClick isn't part of
// this path.
void ChatAvatarUIMediator::OnChatAsModClick() {
  WithPlayer(
      [this](const UserInfoDatabaseCell& player) { OpenChat(player, static_cast<int>(ModType::AsMod)); });
}

void ChatAvatarUIMediator::OnChatToModClick() {
  WithPlayer([this](const UserInfoDatabaseCell& player) {
    // Both must hold: the player is a moderator, and the module allows one more request. Otherwise
    // the module's ConcatMod takes over and no chat is opened from here.
    if (player.IsMod() && ModuleRefer::ModModule().CanRequireMore()) {
      OpenChat(player, static_cast<int>(ModType::ToMod));
    } else {
      ModuleRefer::ModModule().ConcatMod();
    }
  });
}

void ChatAvatarUIMediator::OnSendMailClick() {
  auto mail = std::make_shared<MailComposeParameter>();
  // Puts this player in as the default recipient, with the uid as key and the name as value. No
  // record is fetched, since the parameter already holds both.
  mail->defaultContactDict[_param->u_id] = _param->name;
  UIManager::Instance().Open(UINameConstant::MailComposeUIMediator, mail);
}

// The uid is all that is needed, so the block check runs without fetching a record. The card stays
// open after sending, and OnAddContactCallBack closes it once the server agrees.
void ChatAvatarUIMediator::OnAddContact() {
  if (ModuleRefer::ContactsChatModule().IsBlocked(_param->u_id)) {
    SayKey("contacts_blocked_by_others");
  } else {
    ModuleRefer::ContactsChatModule().SendAddContact(_param->u_id);
  }
}

void ChatAvatarUIMediator::OnReportPortraitClick() {
  ServiceManager::Instance().Send(std::make_shared<PlayerReportIconParameter>(_param->u_id));
  // Closes at once, because this report has no entry in ListenToAnswers that would close the card
  // later.
  CloseSelf();
}

// Nothing is sent until the player confirms. The lambda holds a copy of the uid and not the card
// itself, so the message box can call it without reaching into this window.
void ChatAvatarUIMediator::OnDeleteContactClick() {
  Confirm("id_uppercase_delete_contact", "chat_delete_contact_warning", "id_uppercase_delete",
          [uid = _param->u_id] { ModuleRefer::ContactsChatModule().SendDeleteContact(uid); });
}

// Works like the deletion above: confirmation first, then the request, and OnBlockCallBack closes
// the card.
void ChatAvatarUIMediator::OnBlockClick() {
  Confirm("id_uppercase_block_contact", "chat_contact_block_confirm", "id_uppercase_block",
          [uid = _param->u_id] { ModuleRefer::ContactsChatModule().SendBlockContact(uid); });
}

// Sent without asking, unlike blocking. The card closes when OnCancelBlockCallBack gets a success.
void ChatAvatarUIMediator::OnCancelBlockClick() {
  ModuleRefer::ContactsChatModule().SendCancelBlockContact(_param->u_id, {});
}

// Only opens the window for muting, with the uid as its target. The mute itself isn't sent from
// here, and the card isn't closed.
void ChatAvatarUIMediator::OnClick_btn_mute() {
  auto target = std::make_shared<ModTargetParameter>();
  target->uid = _param->u_id;
  UIManager::Instance().Open(UINameConstant::ModMuteUIMediator, target);
}

void ChatAvatarUIMediator::OnClick_btn_report_mod() {
  auto target = std::make_shared<ModTargetParameter>();
  target->uid = _param->u_id;
  UIManager::Instance().Open(UINameConstant::ModReportUIMediator, target);
}
