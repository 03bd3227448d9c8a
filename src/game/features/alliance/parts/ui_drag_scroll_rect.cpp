// Hands a row's drags to its scroll view.
#include "game/features/alliance/parts/ui_drag_scroll_rect.h"

#include "engine/scene/component_type.h"

// Splits a row's pointer events between the row's own listener and a scroll view. A drag raises
// _isDraging and goes to the view alone; while the flag is up, presses, releases and clicks are
// kept from the base listener.
REGISTER_COMPONENT(UIDragScrollRect);

void UIDragScrollRect::Describe(engine::ComponentDescription<UIDragScrollRect>& type) {
  type.Field("scrollRect", &UIDragScrollRect::scrollRect);
}

void UIDragScrollRect::Forward(void (engine::ScrollView::*handler)(engine::PointerEvent&),
                               engine::PointerEvent& event) const {
  if (auto* view = scrollRect ? scrollRect.Get() : Object().GetInParents<engine::ScrollView>()) {
    (view->*handler)(event);
  }
}

void UIDragScrollRect::OnPointerDown(engine::PointerEvent& event) {
  // The view gets the press in either case, as nobody can tell yet whether a tap or a drag will
  // follow.
  Forward(&engine::ScrollView::OnPointerDown, event);
  if (!_isDraging) {
    UIEventListener::OnPointerDown(event);
  }
}

void UIDragScrollRect::OnPointerUp(engine::PointerEvent& event) {
  if (!_isDraging) {
    UIEventListener::OnPointerUp(event);
  }
}

void UIDragScrollRect::OnPointerClick(engine::PointerEvent& event) {
  // The flag falls only in OnEndDrag, so a click that arrives before it is swallowed and does not
  // count as a tap.
  if (!_isDraging) {
    UIEventListener::OnPointerClick(event);
  }
}

void UIDragScrollRect::OnBeginDrag(engine::PointerEvent& event) {
  _isDraging = true;
  Forward(&engine::ScrollView::OnBeginDrag, event);
}

void UIDragScrollRect::OnDrag(engine::PointerEvent& event) {
  _isDraging = true;
  Forward(&engine::ScrollView::OnDrag, event);
}

void UIDragScrollRect::OnEndDrag(engine::PointerEvent& event) {
  _isDraging = false;
  Forward(&engine::ScrollView::OnEndDrag, event);
}
