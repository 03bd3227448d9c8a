// What the windows of group chats and of private chats share: the messages, the line that is being written,
// and the reminder of new messages further down.
#pragma once

#include <string>

#include "framework/ui/ui_mediator.h"
#include "framework/ui/window_description.h"
#include "game/features/chat/chat_view.h"
#include "game/features/chat/emoji/emoji_module.h"

class ChatWindowBase : public UIMediator {
 public:
  using Self = ChatWindowBase;

  static constexpr int CHAR_LIMIT = 140;

  void OnFrame() override;
  static void Describe(WindowDescription<Self>& window);

 protected:
  virtual void OnSendClick() = 0;

  void PrepareInput();
  /// Empties the list and the input.
  void Clear();
  /// A new, empty list in place of the old one.
  void RenewView();
  /// Adds a message, and shows it unless the player reads older ones.
  void ShowNew(const ChatMessageResponse& message, bool isMyMessage, bool isShown);
  void OnGotoBottom();

  Ref<engine::InputField> _input;
  Ref<ChatView> _chatView;

 private:
  void OnEmojiClick();
  static char16_t OnValidateInput(const std::string& text, int charIndex, char16_t addedChar);

  Ref<engine::Button> _buttonSend;
  Ref<engine::Text> _textPlaceholder;
  Ref<engine::SceneObject> _reminder;
  Ref<engine::SceneObject> _chatViewRoot;
  int _reminderCount = 0;  // messages that came while the list was scrolled up
};
