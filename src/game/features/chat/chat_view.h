// ChatView: the scrolling messages of a chat, the newest at the bottom.
#pragma once

#include <deque>
#include <functional>
#include <vector>

#include "game/features/chat/chat_item.h"

class ChatView : public BaseComponent {
 public:
  using Self = ChatView;

  static constexpr const char* PREFAB = "child_chat_view";
  static constexpr size_t MAX_ROWS = 50;
  static constexpr float THRESHOLD = 0.001f;

  /// Adds a row in its place by time. Who reads the newest rows goes on to see them; for others the text
  /// stays.
  void AddChatMessage(const ChatMessageResponse& message, bool isMyMessage);
  /// Shows these and no others. Rows that are there already stay as they are.
  void SetMessages(const std::vector<ChatMessageResponse>& messages);
  bool Has(const ChatMessageResponse& message) const;
  void Clear();
  void MoveToBottom();
  /// The player has scrolled away from the newest row.
  bool IsMiddle() const { return !_items.empty() && !_isMoving && !IsBottom(); }
  bool IsBottom() const { return Below() <= THRESHOLD; }
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnBound() override;
  bool FollowNewest();
  void AddRow(const ChatMessageResponse& message, bool isMyMessage);
  void CutOldRows();
  bool IsInSight(const ChatItemBase& row) const;
  /// Changes rows, and then lets the player see what he saw before.
  void Change(const std::function<void()>& change);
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
