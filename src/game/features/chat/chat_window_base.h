// What the windows of group chats and of private chats share: the messages, the line that is being written,
// and the reminder of new messages further down.
#pragma once

#include <cstdint>
#include <string>

#include "game/features/chat/chat_view.h"
#include "game/ui/kit.h"

struct Emoji;

class ChatWindowBase : public UIMediator {
 public:
  using Self = ChatWindowBase;

  static constexpr int CHAR_LIMIT = 140;

  void OnOpen(const UIManager::Parameter& parameter) override;
  void OnClose(const UIManager::Parameter&) override {}

 protected:
  /// Adds the messages and, below them, the row "entry".
  static void DescribeChat(Pane column);
  /// False for a line that couldn't go out. The player has been told why, and it stays in the input.
  virtual bool Send(const std::string& text) = 0;

  /// What is being written belongs to one conversation, and waits there until the player comes back to it.
  /// `conversation` is a number of the window's own for it.
  void WriteTo(int64_t conversation);
  /// Adds a message, and shows it unless the player reads older ones.
  void ShowNew(const ChatMessageResponse& message, bool isShown);
  void OnGotoBottom() { _chatView->MoveToBottom(); }

  Ref<engine::InputField> _input;
  Ref<ChatView> _chatView;

 private:
  void OnLineChanged();
  void TakeKeyboard();
  void TakeKeyboardBack();
  void LeaveKeyboardToEscape();
  void UpdateControls();
  void OnSendClick();
  void OnEmojiClick();
  void AppendEmoji(const Emoji& emoji);

  Ref<engine::Button> _buttonSend;
  Ref<engine::Button> _reminder;
  int64_t _conversation = 0;
  bool _isElsewhere = false;  // what the player does
  std::string _textTaken;     // when the keyboard came back from there
  int _reminderCount = 0;     // messages that came while the list was scrolled up
};
