// Writing, reading and scrolling in chats.
#include "game/features/chat/chat_window_base.h"

#include "base/trim.h"
#include "base/unicode.h"
#include "data/config/game_configs.h"
#include "engine/input/input.h"
#include "engine/system/preferences.h"
#include "engine/ui/enter_button.h"
#include "engine/ui/event_system.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/chat/chat_module.h"
#include "game/features/chat/emoji/emoji_module.h"
#include "game/features/chat/parameters.h"
#include "game/features/player/player_module.h"
#include "util/localization/text_helpers.h"

void ChatWindowBase::DescribeChat(Pane column) {
  Pane messages = column.Stack().Grow();
  messages.Part(BIND(_chatView)).Grow();
  messages.Button(BIND(_reminder, "p_btn_reminder"), "chat_new_messages", &Self::OnGotoBottom)
      .Yellow()
      .Size(260, 52)
      .At(Edge::Bottom)
      .Hidden();
  Pane entry = column.Row().Name("entry");
  entry.IconButton({}, "sp_icon_arrow_down", &Self::OnGotoBottom).Name("p_btn_bottom").Size(56, 56);
  entry.Input(BIND(_input, "p_comp_text_input_field"), "placeholder_chat_character_limit",
              &Self::OnLineChanged);
  entry.IconButton({}, "sp_icon_emoji", &Self::OnEmojiClick).Name("p_btn_emoji").Size(56, 56);
  entry.Button(BIND(_buttonSend, "p_btn_send"), "id_uppercase_send", &Self::OnSendClick).Green();
}

void ChatWindowBase::OnOpen(const UIManager::Parameter&) {
  const int limit =
      ConfigRefer::GameConfigsConfig().GetIntValue(GameConfigNameConstant::CHAT_MAX_CHARACTER, CHAR_LIMIT);
  _input->placeholder->Object().Get<engine::Text>()->SetText(
      Utils::I18N("placeholder_chat_character_limit", "0", limit));
  _input->characterLimit = limit;
  _input->onValidateInput = [](const std::string&, int, char16_t added) {
    return Utils::isValidateCharacter(added) ? added : u'\0';
  };
  auto& enter = _input->Object().GetOrAdd<engine::EnterButton>();
  enter.button = _buttonSend;
  enter.sendsLines = true;
  UpdateControls();
  Listen().EveryFrame(&Self::UpdateControls);
  Listen().EveryFrame(&Self::LeaveKeyboardToEscape);
  Listen().EveryFrame(&Self::TakeKeyboardBack);
}

void ChatWindowBase::WriteTo(int64_t conversation) {
  _conversation = conversation;
  _input->SetText(ChatModule::Draft(conversation));
  TakeKeyboard();
}

/// Whoever has a mouse types at once. A phone's keyboard would cover the messages.
void ChatWindowBase::TakeKeyboard() {
  const Ref<engine::SceneObject> selected = engine::EventSystem::Selected();
  const auto* typedInto = selected ? selected->Get<engine::InputField>() : nullptr;
  const bool isElsewhere = typedInto != nullptr && typedInto != _input.Get() && typedInto->IsFocused();
  if (engine::Input::HasMouse() && !isElsewhere) {
    _input->ActivateInputField();
    _input->SetCaretPosition(static_cast<int>(Utf16Length(_input->GetText())));
  }
}

/// After a click beside the line, or in a window above this one. Not after Escape: that leads out.
void ChatWindowBase::TakeKeyboardBack() {
  const engine::Transform& layer = *Place().Parent();
  const bool isInFront = &layer.Child(layer.ChildCount() - 1) == &Place() &&
                         UIManager::Instance().GetOpenedUIExceptHud() == nullptr;
  const bool isElsewhere = !isInFront || !engine::Input::Touches().empty();
  if (std::exchange(_isElsewhere, isElsewhere) && !isElsewhere && !_input->IsFocused()) {
    TakeKeyboard();
    _textTaken = _input->GetText();
  }
}

/// Escape ends the typing before it closes a window. This field has the keyboard without being asked for it.
void ChatWindowBase::LeaveKeyboardToEscape() {
  const bool isChoosingEmoji = UIManager::Instance().IsOpened(UINameConstant::EmojiUIMediator);
  const std::string text = _input->GetText();
  if (engine::Input::HasMouse() && engine::Input::IsReleased(engine::Key::Back) &&
      (isChoosingEmoji || text.empty() || text == _textTaken)) {
    _input->DeactivateInputField();
  }
}

/// Nothing tells the window of a game that is killed.
void ChatWindowBase::OnLineChanged() {
  if (_conversation != 0) {
    ChatModule::KeepDraft(_conversation, _input->GetText());
  }
  UpdateControls();
}

void ChatWindowBase::ShowNew(const ChatMessageResponse& message, bool isShown) {
  if (_chatView->Has(message)) {
    return;  // a history that is loaded anew brings all its lines again
  }
  const bool isMyMessage = message.Uid() == ModuleRefer::PlayerModule().Uid();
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

void ChatWindowBase::UpdateControls() {
  BrimGUIUtils::ButtonEnable(*_buttonSend, !TrimBlanks(_input->GetText()).empty());
  if (!_chatView->IsMiddle()) {
    _reminderCount = 0;
  }
  SetVisible(_reminder, _reminderCount > 0);
}

/// A line that is lost would look as if it had been sent. It stays in the input instead.
void ChatWindowBase::OnSendClick() {
  const std::string text = _input->GetText();
  if (TrimBlanks(text).empty()) {
    return;
  }
  if (!ServiceManager::Instance().IsLyrReady()) {
    Toast("network_error_description");
  } else if (Send(text)) {
    _input->SetText("");
    engine::Preferences::SaveInBackground();  // it would come back in a game that is killed now
  }
}

void ChatWindowBase::OnEmojiClick() {
  Open<EmojiUIMediator>({.callback = Weakly<const Emoji&>(this, &Self::AppendEmoji),
                         .onClose = Weakly(this, &Self::TakeKeyboard)});
  TakeKeyboard();
}

/// The input's limit holds only for what is typed.
void ChatWindowBase::AppendEmoji(const Emoji& emoji) {
  const size_t length = Utf16Length(_input->GetText() + emoji.code);
  if (_input->characterLimit <= 0 || std::cmp_less_equal(length, _input->characterLimit)) {
    _input->Append(emoji.code);
  }
  TakeKeyboard();
}
