// Watches the lower end of a list.
#include "game/features/alliance/parts/list_pull.h"

#include "engine/ui/scroll_view.h"
#include "framework/ui/list_end.h"

// Turns a stream of scroll positions into one call per pull, by comparing each new state with the
// last and reporting only the step from not pulled to pulled.
void ListPull::Watch(Listeners& listeners, TableView& list, Delegate<void()> onPulled) {
  _isPulled = false;
  const Ref<engine::ScrollView> view = list.Object().GetInChildren<engine::ScrollView>(true);
  listeners.On(view->onValueChanged, [this, view, onPulled] {
    const bool wasPulled = std::exchange(_isPulled, ListEnd::IsPulledPast(*view));
    if (_isPulled && !wasPulled) {
      onPulled();
    }
  });
  // This signal bypasses _isPulled, so each time it is raised onPulled is called.
  listeners.On(ListEnd::Of(*view).onMoreWanted, onPulled);
}
