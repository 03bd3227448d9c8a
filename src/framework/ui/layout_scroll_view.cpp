// Elements that are shown and hidden inside a layout group.
#include "framework/ui/layout_scroll_view.h"

#include "engine/ui/scroll_view.h"
#include "framework/core/n_logger.h"
#include "framework/ui/widget_utils.h"
#include "framework/ui/window_description.h"

namespace Brimwork {

// Shows one element for each piece of data added and reuses the hidden ones. Whether a child of
// childHome is active is the only mark of its being in use: adding takes the first inactive child
// or copies the template, and removing just hides. Data is found again by its identity, not by
// equal content. The arrows follow scrolling, adding and, once a frame, a changed content size.
REGISTER_PART(LayoutScrollView);

void LayoutScrollView::Describe(WindowDescription<Self>& part) {
  part.Bind(FIELD(p_scroll_view), "p_scroll_view");
  part.Bind(FIELD(childHome), "p_layout_group");
  part.Bind(FIELD(_template), "p_template");
}

void LayoutScrollView::Bind() {
  // Going on when already initialized would hide the elements added since, through the Clear
  // below.
  if (initialized) {
    return;
  }
  BaseComponent::Bind();
  const auto find = [this](const char* name) {
    const engine::Transform* place = GetTransformWithUniqueName(name);
    return place ? &place->Object() : nullptr;
  };
  Clear();
  _leftArrow = find("p_left_arrow");
  _rightArrow = find("p_right_arrow");
  if (!p_scroll_view) {
    return;
  }
  isHorizontal = p_scroll_view->horizontal;
  if (_leftArrow && _rightArrow) {
    p_scroll_view->onValueChanged.Add(To<&LayoutScrollView::OnScroll>(this));
    UpdateArrows(p_scroll_view->NormalizedPosition());
  }
}

void LayoutScrollView::Release() {
  BaseComponent::Release();
  if (p_scroll_view) {
    p_scroll_view->onValueChanged.Remove(To<&LayoutScrollView::OnScroll>(this));
  }
}

void LayoutScrollView::AddData(const DataObject& data) {
  if (!childHome) {
    return;
  }
  engine::SceneObject* element = nullptr;
  // A reused element keeps its place among its siblings: after A, B, C, removing B and adding D
  // shows A, D, C.
  for (const auto& child : childHome->Place().Children()) {
    if (!child->ActiveSelf()) {
      element = child.get();
      break;
    }
  }
  if (element == nullptr) {
    if (!_template) {
      return;
    }
    element = &engine::Instantiate(*_template, &childHome->Place());
    element->SetLayer(Object().Layer(), true);
  }
  element->SetActive(true);
  // A child without this component is shown unfed, and Find passes over it, so only Clear hides it
  // again.
  if (auto* part = element->Get<BaseLayoutScrollElement>()) {
    part->FeedData(data);
  }
  // The content may still have its old size here; OnLateFrame sets the arrows again once the
  // layout has changed it.
  if (p_scroll_view) {
    UpdateArrows(p_scroll_view->NormalizedPosition());
  }
}

BaseLayoutScrollElement* LayoutScrollView::Find(const DataObject& data) const {
  if (!childHome) {
    return nullptr;
  }
  for (const auto& child : childHome->Place().Children()) {
    // Hidden elements keep their last data, so without the check for active ones, removed data
    // would still be found.
    auto* element = child->ActiveSelf() ? child->Get<BaseLayoutScrollElement>() : nullptr;
    if (element != nullptr && element->IsUseData(data)) {
      return element;
    }
  }
  return nullptr;
}

void LayoutScrollView::RemoveData(const DataObject& data) {
  if (BaseLayoutScrollElement* element = Find(data)) {
    element->Object().SetActive(false);
  } else {
    NLogger::Error("layout scroll view remove non exist data");
  }
}

void LayoutScrollView::UpdateData(const DataObject& data) {
  if (BaseLayoutScrollElement* element = Find(data)) {
    element->FeedData(data);
  } else {
    NLogger::Error("layout scroll view update non exist data");
  }
}

void LayoutScrollView::Clear() {
  if (childHome) {
    for (const auto& child : std::vector(childHome->Place().Children())) {
      child->SetActive(false);
    }
  }
}

void LayoutScrollView::ResetPosition() {
  WidgetUtils::MoveToTop(p_scroll_view.Get());
}

/// The layout gives the content its size only after elements have come or gone.
void LayoutScrollView::OnLateFrame() {
  // UpdateArrows records the size it used, so one change of size leads to one update.
  if (p_scroll_view && p_scroll_view->content && p_scroll_view->content->Size() != _contentSize) {
    UpdateArrows(p_scroll_view->NormalizedPosition());
  }
}

void LayoutScrollView::UpdateArrows(const engine::Vector2& position) {
  if (!_leftArrow || !_rightArrow || !p_scroll_view || !p_scroll_view->content) {
    return;
  }
  scrollViewSize = engine::RectOf(p_scroll_view->Object())->Size();
  _contentSize = p_scroll_view->content->Size();
  const int axis = isHorizontal ? 0 : 1;
  const bool hasMore = _contentSize[axis] > scrollViewSize[axis];
  const bool isAfterStart = position[axis] > 0.01f;
  const bool isBeforeEnd = position[axis] < UBOUND;
  // The vertical position is 1 at the top and 0 at the bottom, the horizontal one 0 at the left,
  // so the two tests swap. In a vertical list the left arrow stands for up: with 900 of content in
  // a view of 600, position 1 shows only the right arrow, 0.5 both and 0 only the left. Content of
  // 500 shows neither.
  _leftArrow->SetActive(hasMore && (isHorizontal ? isAfterStart : isBeforeEnd));
  _rightArrow->SetActive(hasMore && (isHorizontal ? isBeforeEnd : isAfterStart));
}

}  // namespace Brimwork
