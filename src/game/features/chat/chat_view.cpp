// Keeps the newest rows of a chat, and follows the last one.
#include "game/features/chat/chat_view.h"

#include <algorithm>
#include <span>

#include "engine/ui/layout.h"
#include "framework/ui/after_layout.h"
#include "game/base/module_refer.h"
#include "game/features/player/player_module.h"

// Keeps a chat's rows both as scene objects in a scroll view and as a deque ordered by time, and
// the two have to stay in step. New messages pass through Change, which notes what is in sight,
// lets AddRow insert and cut rows, and then either goes to the bottom or shifts the content back
// to where the reader had it. A move to the bottom happens at once and again in FollowNewest after
// a layout, with _isMoving carrying the wish from one to the other.
REGISTER_PART(ChatView);

void ChatView::Describe(WindowDescription<Self>& part) {
  Pane rows = part.Prefab(PREFAB).Scroll(BIND(_scrollView, "p_scroll_view")).On("sp_panel_plain");
  rows.Part(BIND(_myselfTemplate, "p_message_myself")).Hidden();
  rows.Part(BIND(_otherTemplate, "p_message_other")).Hidden();
}

void ChatView::OnBound() {
  _scrollView->Object().GetOrAdd<AfterLayout>().onLaidOut = To<&ChatView::FollowNewest>(this);
}

void ChatView::AddChatMessage(const ChatMessageResponse& message, bool isMyMessage) {
  Change([&] { AddRow(message, isMyMessage); });
}

void ChatView::SetMessages(const std::vector<ChatMessageResponse>& messages) {
  const auto isWanted = [&messages](const Ref<ChatItemBase>& row) {
    return std::ranges::any_of(messages, [&row](const auto& m) { return m.IsRepeatOf(row->Message()); });
  };
  Change([&] {
    for (const auto& row : _items) {
      if (!isWanted(row)) {
        engine::DestroyNow(&row->Object());
      }
    }
    // The references to destroyed rows test as null by now. They have to go before Has and AddRow
    // run, because both read messages through them.
    std::erase_if(_items, [](const auto& row) { return !row; });
    // With 70 messages, 70 - 50 = 20 are skipped. With 30 the result is 0, where a plain 30 - 50
    // would wrap round in size_t.
    const size_t tooOld = messages.size() - std::min(messages.size(), MAX_ROWS);
    for (const ChatMessageResponse& message : std::span(messages).subspan(tooOld)) {
      if (!Has(message)) {
        AddRow(message, message.Uid() == ModuleRefer::PlayerModule().Uid());
      }
    }
  });
}

void ChatView::AddRow(const ChatMessageResponse& message, bool isMyMessage) {
  if (!message.IsSupportType()) {
    return;
  }
  const engine::SceneObject& source = isMyMessage ? _myselfTemplate->Object() : _otherTemplate->Object();
  auto* row = BrimGUIUtils::AttachChild<ChatItemBase>(&_scrollView->content->Object(), &source);
  row->SetData(message);
  // A history may come after the first new line.
  const auto next = std::ranges::find_if(
      _items, [&](const auto& item) { return item->Message().Timestamp() > message.Timestamp(); });
  // `next` is the first row that is strictly later: among rows at 10, 20 and 30, a message of 20
  // goes before 30 and after its equal. If no row is later, the new one goes to the end of the
  // deque.
  if (next != _items.end()) {
    row->Place().SetSiblingIndex((*next)->Place().SiblingIndex());
  }
  _items.emplace(next, row);
  CutOldRows();
}

/// Nobody loses a row that he is reading, unless he stays there for very long.
void ChatView::CutOldRows() {
  // With 51 to 100 rows the cut stops as soon as the oldest row is in sight. From 101 on that row
  // goes even so.
  while (_items.size() > MAX_ROWS && (!IsInSight(*_items.front()) || _items.size() > 2 * MAX_ROWS)) {
    engine::DestroyNow(&_items.front()->Object());
    _items.pop_front();
  }
}

bool ChatView::IsInSight(const ChatItemBase& row) const {
  const auto corners = engine::RectOf(row.Object())->WorldCorners();
  const auto window = _scrollView->viewport->WorldCorners();
  // Corner 0 is at the bottom and corner 1 at the top. A row that merely touches the edge of the
  // window is not in sight.
  return corners[1].y > window[0].y && corners[0].y < window[1].y;
}

void ChatView::Change(const std::function<void()>& change) {
  // This has to be asked before the change, which alters the heights that IsMiddle compares.
  const bool isReadingOlder = IsMiddle();
  std::vector<std::pair<Ref<ChatItemBase>, float>> seen;
  for (const auto& row : _items) {
    if (isReadingOlder && IsInSight(*row)) {
      seen.emplace_back(row, engine::RectOf(row->Object())->WorldCorners()[1].y);
    }
  }
  change();
  if (!isReadingOlder) {
    return MoveToBottom();
  }
  engine::Layout::RebuildNow(*_scrollView->content);
  const auto stays = std::ranges::find_if(seen, [](const auto& row) { return bool(row.first); });
  if (stays != seen.end()) {
    // A top edge that was at 300 and is now at 340 gives 40, and the content goes down by 40. The
    // row measured is the first seen one that the change has not destroyed.
    const float moved = engine::RectOf(stays->first->Object())->WorldCorners()[1].y - stays->second;
    _scrollView->content->SetPosition(_scrollView->content->Position() - engine::Vector3(0, moved, 0));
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

/// A view that has just opened gets its size only with the frame's layout. Another size breaks the lines
/// anew, and whoever has seen the newest one goes on seeing it.
bool ChatView::FollowNewest() {
  const engine::Vector2 size = engine::RectOf(_scrollView->Object())->Size();
  const bool isResized = std::exchange(_size, size) != size;
  // While the height is 0, _isMoving stays set, so that a later layout with a real height can
  // still fulfil it.
  const bool isFollowing = size.y > 0 && (_isMoving || (isResized && _wasAtBottom));
  if (isFollowing) {
    _isMoving = false;
    AlignToBottom();
  }
  // Stored for the next resize, when the new line breaks will already have shifted the bottom.
  _wasAtBottom = IsBottom();
  return isFollowing;
}

void ChatView::AlignToBottom() {
  _scrollView->StopMovement();
  engine::Layout::RebuildNow(*_scrollView->content);
  // The sum is the content's height less the viewport's. For 900 in 600 with 120 below and 180
  // above, the content goes up by 120. For 200 in 600 with its top 50 under the viewport's, Above
  // is -50 and it goes up by 50.
  const bool isLong = Below() + Above() > 0;
  const float way = isLong ? Below() : -Above();  // few rows begin at the top
  _scrollView->content->SetPosition(_scrollView->content->Position() + engine::Vector3(0, way, 0));
}
