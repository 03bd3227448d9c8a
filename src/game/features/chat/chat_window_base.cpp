// Writing, reading and scrolling in chats.
#include "game/features/chat/chat_window_base.h"

#include "data/config/config_refer.h"
#include "data/config/game_configs.h"
#include "engine/ui/widgets.h"
#include "framework/ui/ui_manager.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/ui_name_constant.h"
#include "game/features/chat/emoji/emoji_ui_mediator.h"
#include "game/ui/ui_component_helper.h"
#include "util/localization/i18n.h"
#include "util/localization/text_helpers.h"
#include "util/ui/brim_gui_utils.h"

void ChatWindowBase::Describe(WindowDescription<Self>& window) {
  window.Bind(FIELD(_chatViewRoot), "p_chat_view");
  window.Bind(FIELD(_reminder), "p_reminder");
  window.Child<engine::Button>("p_btn_reminder").Click(&Self::OnGotoBottom).In("p_reminder");
  window.Child<engine::Button>("p_btn_bottom").Click(&Self::OnGotoBottom);
  window.Bind(FIELD(_input), "p_comp_text_input_field");
  window.Bind(FIELD(_textPlaceholder), "p_text_placeholder").In("p_comp_text_input_field");
  window.Child<engine::Button>("p_btn_emoji").Click(&Self::OnEmojiClick);
  window.Bind(FIELD(_buttonSend), "p_btn_send").Click(&Self::OnSendClick);
  window.Child<engine::Text>("p_text_send").Label("id_uppercase_send");
}

void ChatWindowBase::PrepareInput() {
  const int limit =
      ConfigRefer::GameConfigsConfig().GetIntValue(GameConfigNameConstant::CHAT_MAX_CHARACTER, CHAR_LIMIT);
  _textPlaceholder->SetText(Utils::I18N("placeholder_chat_character_limit", "0", limit));
  _input->placeholder = _textPlaceholder.Get();
  _input->characterLimit = limit;
  _input->onValidateInput = &ChatWindowBase::OnValidateInput;
  _reminder->SetActive(false);
}

char16_t ChatWindowBase::OnValidateInput(const std::string&, int, char16_t addedChar) {
  return Utils::isValidateCharacter(addedChar) ? addedChar : u'\0';
}

void ChatWindowBase::Clear() {
  if (_chatView) {
    _chatView->Clear();
  }
  _input->SetText("");
}

void ChatWindowBase::RenewView() {
  Clear();
  _chatView =
      UIComponentHelper::CreateInstanceReplaceChildren<ChatView>(ChatView::PREFAB, _chatViewRoot->Place());
}

void ChatWindowBase::ShowNew(const ChatMessageResponse& message, bool isMyMessage, bool isShown) {
  if (!_chatView) {
    return;
  }
  // Looked at first: the new row itself lies below the viewport.
  const bool isReadingOlder = _chatView->IsMiddle();
  if (isShown) {
    _chatView->AddChatMessage(message, isMyMessage);
  }
  if (isReadingOlder && !isMyMessage) {
    ++_reminderCount;
  } else {
    OnGotoBottom();
  }
}

void ChatWindowBase::OnGotoBottom() {
  if (_chatView) {
    _chatView->MoveToBottom();
  }
}

void ChatWindowBase::OnEmojiClick() {
  auto picker = std::make_shared<EmojiUIMediator::Parameter>();
  const Ref<engine::InputField> input = _input;
  picker->callback = [input](const Emoji& emoji) {
    if (input) {
      input->SetText(input->GetText() + emoji.code);
    }
  };
  UIManager::Instance().Open(UINameConstant::EmojiUIMediator, picker);
}

void ChatWindowBase::OnFrame() {
  UIMediator::OnFrame();
  BrimGUIUtils::ButtonEnable(*_buttonSend, !_input->GetText().empty());
  if (!_chatView) {
    return;
  }
  if (_chatView->IsMiddle()) {
    _reminder->SetActive(_reminderCount > 0);
  } else if (_chatView->IsBottom()) {
    _reminder->SetActive(false);
    _reminderCount = 0;
  }
}
