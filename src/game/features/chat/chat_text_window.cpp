// ChatTextUIMediator: copies a message, or reports it.
#include "framework/ui/rich_text.h"
#include "game/base/module_refer.h"
#include "game/features/chat/chat_module.h"
#include "game/features/chat/contacts/contacts_chat_module.h"
#include "game/features/chat/emoji/emoji_module.h"
#include "game/features/chat/parameters.h"
#include "game/features/player/player_module.h"
#include "game/ui/kit.h"
#include "util/platform/device_utils.h"
#include "util/ui/ui_utils.h"

// Shows one message with its sender's name and lets the player copy or report it. OnOpen fills the
// texts and decides whether a report is possible. The click handlers read the message from Given()
// again, so the window keeps no copy of its own. Reporting is left to ChatModule, which asks for
// confirmation first.
class ChatTextUIMediator : public Window<ChatTextParameter> {
 public:
  using Self = ChatTextUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const ChatTextParameter& given) override;
  void OnCopyClick();
  void OnReportClick();

  Ref<engine::Text> _textName;
  Ref<RichText> _textMessage;
  Ref<engine::Button> _reportButton;
  Ref<engine::Button> _copyButton;
};

REGISTER_WINDOW(ChatTextUIMediator);

void ChatTextUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup().Title(BIND(_textName)).Sample([] {
    return ChatTextParameter{ChatMessageResponse::Read(
        Json::Parse(R"({"uid": "101", "full_name": "Merlin", "text": "Who trades wood for stone?"})"))};
  });
  window.Card().Paragraph(BIND(_textMessage));
  window.Foot()
      .Button(BIND(_reportButton, "p_btn_report"), "id_uppercase_report_chat", &Self::OnReportClick)
      .Red();
  window.Foot().Button(BIND(_copyButton, "p_btn_copy"), "id_uppercase_copy", &Self::OnCopyClick);
}

void ChatTextUIMediator::OnOpen(const ChatTextParameter& given) {
  const ChatMessageResponse& message = given.message;
  _textName->SetText(message.full_name);
  // The text goes through AsWritten and then the emoji module, so what is shown can differ from
  // message.text, which is what copying and reporting use.
  ModuleRefer::EmojiModule().ShowText(*_textMessage, UIUtils::AsWritten(message.text));
  // Hidden for the player's own lines and in private chats, so OnReportClick needs no such test.
  SetVisible(_reportButton, message.Uid() != ModuleRefer::PlayerModule().Uid() &&
                                !ModuleRefer::ContactsChatModule().IsPrivateChat(message.TargetChannel()));
}

void ChatTextUIMediator::OnCopyClick() {
  ClipboardBridge::SetValue(Given().message.text);
  CloseSelf();
}

void ChatTextUIMediator::OnReportClick() {
  // The question belongs to ChatModule, which keeps its own copy of the uid and text, so this
  // window can close before the player answers.
  ModuleRefer::ChatModule().AskForChatReport(Given().message.Uid(), Given().message.text);
  CloseSelf();
}
