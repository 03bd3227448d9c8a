// Copies or reports a chat message.
#include "game/features/chat/chat_text_ui_mediator.h"

#include "data/config/config_refer.h"
#include "data/config/game_configs.h"
#include "engine/ui/widgets.h"
#include "framework/service/service_manager.h"
#include "framework/ui/ui_manager.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/chat/chat_module.h"
#include "game/features/chat/contacts/contacts_chat_module.h"
#include "game/features/player/player_module.h"
#include "game/ui/message_boxes.h"
#include "net/requests/player.h"
#include "util/localization/i18n.h"
#include "util/platform/device_utils.h"

// A popup for one message, which it copies from its parameter when it opens. Copying puts the text
// on the clipboard; reporting opens a box that sends the report once the player confirms. Either
// click closes the popup at once. Between OnOpen and OnClose it also listens for answers to chat
// reports and closes when one comes.
REGISTER_WINDOW(ChatTextUIMediator);

void ChatTextUIMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Popup);
  window.Bind(FIELD(_copyButton), "p_btn_copy").Click(&Self::OnCopyClick);
  window.Child<engine::Text>("p_text_copy").Label("id_uppercase_copy");
  window.Bind(FIELD(_reportButton), "p_btn_report").Click(&Self::OnReportClick);
  window.Child<engine::Text>("p_text_report").Label("id_uppercase_report_chat");
  window.Sample([] {
    auto parameter = std::make_shared<Parameter>();
    parameter->message.emplace().uid = "7";
    return parameter;
  });
}

void ChatTextUIMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  const auto given = std::dynamic_pointer_cast<Parameter>(parameter);
  // A missing parameter, or one of another type, leaves no message. The window then registers no
  // callback, and its buttons do nothing but close it.
  _message = given ? given->message : std::nullopt;
  if (!_message) {
    return;
  }
  // Neither the player's own lines nor those of private chats can be reported.
  _reportButton->Object().SetActive(
      _message->Uid() != ModuleRefer::PlayerModule().Uid() &&
      !ModuleRefer::ContactsChatModule().IsPrivateChat(_message->TargetChannel()));
  ServiceManager::Instance().AddResponseCallback(PlayerReportChatParameter::SERVICE_EVENT_NAME,
                                                 To<&Self::OnReportCallback>(this));
}

void ChatTextUIMediator::OnClose(const std::shared_ptr<UIParameter>&) {
  // Has to name the same event and method as OnOpen, or the registered callback would outlast the
  // window.
  ServiceManager::Instance().RemoveResponseCallback(PlayerReportChatParameter::SERVICE_EVENT_NAME,
                                                    To<&Self::OnReportCallback>(this));
}

void ChatTextUIMediator::OnCopyClick() {
  if (_message) {
    ClipboardBridge::SetValue(_message->text);
  }
  CloseSelf();
}

void ChatTextUIMediator::OnReportClick() {
  if (_message) {
    const int blockTime = ConfigRefer::GameConfigsConfig().GetIntValue("inform_block_time", 0);
    auto box = std::make_shared<MessageBoxTwoMediator::Parameter>();
    box->title = Utils::I18N("id_uppercase_report_chat");
    box->content = Utils::I18N("chat_report_content_description", "0", blockTime);
    // The uid and the text are captured by value, because this popup closes right after the box
    // opens and the answer comes later.
    box->confirmCallback = [uid = _message->Uid(), text = _message->text] {
      ModuleRefer::ChatModule().SendChatReport(uid, text, {});
    };
    UIManager::Instance().Open(UINameConstant::MessageBoxTwoMediator, box);
  }
  CloseSelf();
}

// Closes whether the report succeeded or failed.
void ChatTextUIMediator::OnReportCallback(bool, const BaseServiceResponse&) {
  CloseSelf();
}
