// ChatView: the scrolling messages of a chat, the newest at the bottom.
#pragma once

#include <deque>

#include "game/features/chat/chat_item.h"

class ChatView : public BaseComponent {
 public:
  using Self = ChatView;

  static constexpr const char* PREFAB = "child_chat_view";
  static constexpr size_t MAX_ROWS = 50;
  static constexpr float THRESHOLD = 0.001f;

  void AddChatMessage(const ChatMessageResponse& message, bool isMyMessage);
  bool Has(const ChatMessageResponse& message) const;
  void Clear();
  void MoveToBottom();
  /// The newest and the oldest row are both out of sight.
  bool IsMiddle() const { return Below() > THRESHOLD && Above() > THRESHOLD; }
  bool IsBottom() const { return Below() <= THRESHOLD; }
  static void Describe(WindowDescription<Self>& part);
  void OnFrame() override;

 private:
  void AlignToBottom();
  // How far the rows reach beyond the edges of what is seen.
  float Below() const;
  float Above() const;

  Ref<ChatItemMyself> _myselfTemplate;
  Ref<ChatItemOther> _otherTemplate;
  Ref<engine::ScrollView> _scrollView;
  std::deque<Ref<ChatItemBase>> _items;
  bool _isMoving = false;  // to the bottom
  bool _wasAtBottom = true;
  engine::Vector2 _size;
};
