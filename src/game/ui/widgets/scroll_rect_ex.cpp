// A scroll view at rest.
#include "game/ui/widgets/scroll_rect_ex.h"

#include "engine/scene/component_type.h"

// Holds back the base class's Move until a drag or a scroll sets _isScrolled, so a position set by
// code stays. A velocity other than zero also lets it run.
REGISTER_COMPONENT(ScrollRectEx);

void ScrollRectEx::Describe(engine::ComponentDescription<ScrollRectEx>& type) {
  type.Base<engine::ScrollView>();
}

void ScrollRectEx::OnBeginDrag(engine::PointerEvent& event) {
  _isHeld = _isScrolled = true;
  ScrollView::OnBeginDrag(event);
}

void ScrollRectEx::OnEndDrag(engine::PointerEvent& event) {
  _isHeld = false;
  ScrollView::OnEndDrag(event);
}

void ScrollRectEx::OnScroll(engine::PointerEvent& event) {
  _isScrolled = true;
  ScrollView::OnScroll(event);
}

void ScrollRectEx::Move(float seconds) {
  if (_isScrolled || Velocity() != engine::Vector2(0)) {
    ScrollView::Move(seconds);
    // While the content is held it may stand still without counting as at rest. After release, the
    // first step that ends with zero velocity clears the flag.
    _isScrolled = _isHeld || Velocity() != engine::Vector2(0);
  }
}
