// Moves children from one end of the content to the other.
#include "framework/ui/infinite_scroll.h"

#include "engine/scene/component_type.h"
#include "engine/ui/layout_group.h"
#include "engine/ui/scroll_view.h"
#include "framework/core/n_logger.h"

namespace Brimwork {

// Makes a scroll view endless by moving items that have left the view on one side to the other
// side. OnAwake hooks OnScroll to the view, and the first scroll with at least two items measures
// their distance and turns the layout off. From then on every scroll passes the items to Wrap.
// This relies on evenly spaced items and on one scroll direction.
REGISTER_COMPONENT(InfiniteScroll);

void InfiniteScroll::OnAwake() {
  _scrollRect = Get<engine::ScrollView>();
  if (!_scrollRect) {
    NLogger::Error("InfiniteScroll => No ScrollRect component found");
    return;
  }
  _scrollRect->onValueChanged.Add(To<&InfiniteScroll::OnScroll>(this));
  // With a restricted movement the view would stop at the ends of the content, and endless
  // scrolling needs it to go on.
  _scrollRect->movementType = engine::ScrollView::MovementType::Unrestricted;
  _isVertical = _scrollRect->vertical;
  _isHorizontal = _scrollRect->horizontal;
  if (_isVertical && _isHorizontal) {
    NLogger::Error(
        "InfiniteScroll doesn't support scrolling in both directions, "
        "plase choose one direction (horizontal or vertical)");
  }
}

/// The layout has placed the items once; from then on they are placed here.
void InfiniteScroll::DisableGridComponents() {
  // The distance between the first two items stands for all of them. Five items at y = 0, -100,
  // -200 and so on give an offset of 100 and a margin of 250, half the total length.
  const engine::Vector2 first = _items[0]->AnchoredPosition();
  const engine::Vector2 second = _items[1]->AnchoredPosition();
  const float half = static_cast<float>(_itemCount) * 0.5f;
  if (_isVertical) {
    _recordOffsetY = first.y - second.y;
    _disableMarginY = _recordOffsetY * half;
  }
  if (_isHorizontal) {
    _recordOffsetX = second.x - first.x;
    _disableMarginX = _recordOffsetX * half;
  }
  // An active layout group or fitter would put the items back into their old places after Wrap has
  // moved them.
  for (engine::LayoutGroup* group : _scrollRect->content->Object().GetAll<engine::LayoutGroup>()) {
    group->SetEnabled(false);
  }
  if (auto* fitter = _scrollRect->content->Get<engine::ContentSizeFitter>()) {
    fitter->SetEnabled(false);
  }
  _hasDisabledGridComponents = true;
}

void InfiniteScroll::OnScroll(engine::Vector2) {
  if (!_scrollRect || !_scrollRect->content) {
    return;
  }
  // Collected at the first scroll that finds items, not in OnAwake, so they may be created later.
  // Once found, the list stays as it is.
  if (_itemCount < 1) {
    for (const auto& child : _scrollRect->content->Children()) {
      if (engine::RectTransform* item = engine::RectOf(*child)) {
        _items.emplace_back(item);
      }
    }
    _itemCount = static_cast<int>(_items.size());
  }
  if (_itemCount < 2) {
    return;  // there is no distance between items
  }
  if (!_hasDisabledGridComponents) {
    DisableGridComponents();
  }
  for (const Ref<engine::RectTransform>& item : std::vector(_items)) {
    if (item && _isHorizontal) {
      Wrap(*item, 0, _disableMarginX, _recordOffsetX);
    }
    if (item && _isVertical) {
      Wrap(*item, 1, _disableMarginY, _recordOffsetY);
    }
  }
}

void InfiniteScroll::Wrap(engine::RectTransform& item, int axis, float margin, float pitch) {
  // Measured in this object's space, because the anchored position inside the moving content
  // doesn't tell how far an item has left the view.
  const float place = Place().ToLocal(item.Position())[axis];
  const bool isPastEnd = place > margin + _treshold;
  if (!isPastEnd && place >= -margin) {
    return;
  }
  engine::Vector2 position = item.AnchoredPosition();
  // Jumps by the length of all items together: with five items 100 apart, one that lies beyond the
  // margin moves by 500 and lands next to the item at the other end.
  position[axis] += static_cast<float>(_itemCount) * (isPastEnd ? -pitch : pitch);
  item.SetAnchoredPosition(position);
  const engine::RectTransform& content = *_scrollRect->content;
  if (isPastEnd) {
    content.Child(content.ChildCount() - 1).SetAsFirstSibling();
  } else {
    content.Child(0).SetAsLastSibling();
  }
}

}  // namespace Brimwork
