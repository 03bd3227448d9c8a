// Watches the lower end of a list.
#include "game/features/alliance/parts/list_pull.h"

#include <algorithm>

#include "engine/ui/scroll_view.h"
#include "framework/ui/list_end.h"

namespace {

/// A list that fits into its view can be pulled too, though its normalised position never says so.
bool IsPastLowerEnd(const engine::ScrollView& view) {
  constexpr float Slack = 4;
  const float hidden = view.content->Size().y - engine::RectOf(view.Object())->Size().y;
  return view.content->AnchoredPosition().y > std::max(hidden, 0.f) + Slack;
}

}  // namespace

void ListPull::Watch(Listeners& listeners, TableView& list, Delegate<void()> onPulled) {
  _isPulled = false;
  const Ref<engine::ScrollView> view = list.Object().GetInChildren<engine::ScrollView>(true);
  listeners.On(view->onValueChanged, [this, view, onPulled] {
    const bool wasPulled = std::exchange(_isPulled, IsPastLowerEnd(*view));
    if (_isPulled && !wasPulled) {
      onPulled();
    }
  });
  listeners.On(ListEnd::Of(*view).onMoreWanted, onPulled);
}
