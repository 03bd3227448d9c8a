// The fields of a window in the order of reading.
#include "engine/ui/tab_order.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <vector>

#include "engine/ui/canvas.h"
#include "engine/ui/input_field.h"
#include "engine/ui/scroll_view.h"

namespace engine {

namespace {

Vector3 MiddleOf(const InputField& field) {
  const RectTransform& place = *RectOf(field.Object());
  return place.ToWorld(Vector3(place.GetRect().Center(), 0));
}

ScrollView* ListAround(const InputField& field) {
  auto* list = field.Object().GetInParents<ScrollView>();
  return list != nullptr && list->vertical && list->content ? list : nullptr;
}

/// How much of a list doesn't fit into its window. Only the rows that are seen are there.
float HiddenHeight(const ScrollView& list) {
  const RectTransform& window = list.viewport ? *list.viewport : *RectOf(list.Object());
  return list.content->GetRect().height - window.Size().y;
}

}  // namespace

/// Each window has a canvas of its own. Its last field leads to the first, unless it ends a long list, whose other
/// end isn't there. The rows of a list change their order among the objects as it is scrolled.
InputField& NextInWindow(InputField& field, bool isBackwards) {
  const Canvas* window = Canvas::Around(field.Object());
  std::vector<InputField*> fields =
      window ? window->Object().GetAllInChildren<InputField>() : std::vector{&field};
  std::erase_if(fields, [&field](const InputField* other) {
    return !other->IsInteractable() || (other->isPassedByTabs && other != &field);
  });
  std::ranges::stable_sort(fields, std::greater(), [window](const InputField* other) {
    return window ? std::lround(window->Place().ToLocal(MiddleOf(*other)).y) : 0;
  });
  if (isBackwards) {
    std::ranges::reverse(fields);
  }
  const auto next = std::ranges::find(fields, &field) + 1;
  if (next < fields.end()) {
    return **next;
  }
  const ScrollView* list = ListAround(field);
  return list != nullptr && HiddenHeight(*list) > 0 ? field : *fields.front();
}

void ScrollToMiddle(const InputField& field) {
  ScrollView* list = ListAround(field);
  if (const float hidden = list != nullptr ? HiddenHeight(*list) : 0; hidden > 0) {
    const Rect& content = list->content->GetRect();
    const float window = content.height - hidden;
    const float below = list->content->ToLocal(MiddleOf(field)).y - content.YMin() - window / 2;
    list->SetNormalizedPosition(1, std::clamp(below / hidden, 0.f, 1.f));
  }
}

}  // namespace engine
