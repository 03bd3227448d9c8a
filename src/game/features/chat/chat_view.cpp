// Keeps the newest rows of a chat, and follows the last one.
#include "game/features/chat/chat_view.h"

#include <algorithm>

#include "engine/ui/layout.h"

REGISTER_PART(ChatView);

void ChatView::Describe(WindowDescription<Self>& part) {
  Pane rows = part.Prefab(PREFAB).Scroll(BIND(_scrollView, "p_scroll_view")).On("sp_panel_plain");
  rows.Part(BIND(_myselfTemplate, "p_message_myself")).Hidden();
  rows.Part(BIND(_otherTemplate, "p_message_other")).Hidden();
}

void ChatView::AddChatMessage(const ChatMessageResponse& message, bool isMyMessage) {
  if (!message.IsSupportType()) {
    return;
  }
  const engine::SceneObject& source = isMyMessage ? _myselfTemplate->Object() : _otherTemplate->Object();
  auto* row = BrimGUIUtils::AttachChild<ChatItemBase>(&_scrollView->content->Object(), &source);
  row->SetData(message);
  _items.emplace_back(row);
  for (; _items.size() > MAX_ROWS; _items.pop_front()) {
    engine::Destroy(&_items.front()->Object());
  }
}

bool ChatView::Has(const ChatMessageResponse& message) const {
  return std::ranges::any_of(_items, [&](const auto& row) { return message.IsRepeatOf(row->Message()); });
}

void ChatView::Clear() {
  for (const auto& row : _items) {
    engine::DestroyNow(&row->Object());  // the rows that follow take their places in this frame
  }
  _items.clear();
}

float ChatView::Below() const {
  return _scrollView->viewport->WorldCorners()[0].y - _scrollView->content->WorldCorners()[0].y;
}
float ChatView::Above() const {
  return _scrollView->content->WorldCorners()[1].y - _scrollView->viewport->WorldCorners()[1].y;
}

void ChatView::MoveToBottom() {
  AlignToBottom();
  _isMoving = true;
}

/// A view that has just opened gets its size only with the frame's layout. Another size breaks the lines anew,
/// and whoever has seen the newest one goes on seeing it.
void ChatView::OnFrame() {
  const engine::Vector2 size = engine::RectOf(_scrollView->Object())->Size();
  const bool isResized = std::exchange(_size, size) != size;
  if (size.y > 0 && (_isMoving || (isResized && _wasAtBottom))) {
    _isMoving = false;
    AlignToBottom();
  }
  _wasAtBottom = IsBottom();
}

void ChatView::AlignToBottom() {
  _scrollView->StopMovement();
  engine::Layout::RebuildNow(*_scrollView->content);
  const bool isLong = Below() + Above() > 0;
  const float way = isLong ? Below() : -Above();  // few rows begin at the top
  _scrollView->content->SetPosition(_scrollView->content->Position() + engine::Vector3(0, way, 0));
}
