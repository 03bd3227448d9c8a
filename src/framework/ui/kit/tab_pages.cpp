// Switches pages and the looks of their tabs. The objects are those that the nested template makes.
#include "framework/ui/kit/tab_pages.h"

#include <algorithm>
#include <stdexcept>

#include "engine/ui/widgets.h"
#include "framework/service/ui_locker.h"
#include "framework/ui/ui_events.h"

namespace Brimwork {

// Keeps a row of tabs and their pages in step. A tap and a direct call both end in Select, but
// only the tap heeds the locks. An index counts the children of "tabs" without the spinners;
// hidden tabs keep their index, so hiding one doesn't shift those after it. StateSwitch shows its
// children by the same count.
REGISTER_COMPONENT(TabPages);
REGISTER_COMPONENT(StateSwitch);

namespace {

/// It isn't described, and goes with the locked child before it.
bool IsSpinner(const engine::SceneObject& child) {
  return child.Name() == UILocker::FLAG_NAME;
}

void ShowOnlyChild(const engine::Transform& parent, int index) {
  int place = -1;
  for (const auto& child : std::vector(parent.Children())) {  // a copy: what awakes may add objects
    // A spinner takes the place of the child before it, so the two are shown together: A, spinner,
    // B count as 0, 0, 1.
    place += IsSpinner(*child) ? 0 : 1;
    child->SetActive(place == index);
  }
}

}  // namespace

void TabPages::OnBound() {
  int index = 0;
  for (const auto& tab : Place().Find("tabs")->Children()) {
    ListenTo(*tab, index++);
  }
}

void TabPages::ListenTo(engine::SceneObject& tab, int index) {
  Listen().On(tab.Get<engine::Button>()->onClick, [this, index] { OnTabClicked(index); });
}

void TabPages::SetTabs(const std::vector<std::string>& captions) {
  engine::Transform& bar = *Place().Find("tabs");
  const auto isTab = [](const auto& child) { return !IsSpinner(*child); };
  const auto count = static_cast<int>(std::ranges::count_if(bar.Children(), isTab));
  const auto wanted = static_cast<int>(captions.size());
  // With 2 tabs and 4 captions, tabs 2 and 3 are made; with 4 tabs and 2 captions, they are only
  // hidden and serve again later.
  for (int index = 0; index < std::max(count, wanted); ++index) {
    if (index >= count) {
      engine::SceneObject& tab = engine::Instantiate(TabAt(0).Object(), &bar);
      // The first tab may be the selected one, and its copy would look selected too.
      ShowOnlyChild(*tab.Place().Find("looks"), 0);
      ListenTo(tab, index);
    }
    SetTabVisible(index, index < wanted);
    if (index < wanted) {
      SetCaption(index, captions[static_cast<size_t>(index)]);
    }
  }
}

engine::Transform& TabPages::TabAt(PaneIndex index) const {
  int place = -1;
  for (const auto& tab : Place().Find("tabs")->Children()) {
    place += IsSpinner(*tab) ? 0 : 1;
    if (place == index.value) {
      return tab->Place();
    }
  }
  throw std::out_of_range("there is no tab " + std::to_string(index.value));
}

void TabPages::OnTabClicked(int index) {
  RaiseEvent(UIButtonClickEvent());
  // A copy, so the action may call Lock for its own tab while it runs. A tab that was never locked
  // gets an empty entry here, which counts as unlocked.
  if (const Delegate<void()> action = _locks[index]) {
    action();
  } else if (index != _selected) {
    Select(index);
  }
}

void TabPages::Select(PaneIndex index) {
  // Looked up first: an index without a tab throws here, before _selected or a look has changed.
  engine::Transform& chosen = TabAt(index);
  ShowOnlyChild(*TabAt(std::exchange(_selected, index.value)).Find("looks"), 0);
  ShowOnlyChild(*chosen.Find("looks"), 1);
  if (const engine::Transform* pages = Place().Find("pages")) {
    ShowOnlyChild(*pages, _selected);
  }
  // Comes last, so listeners find the new look and page in place. Selecting the current index
  // again raises it too.
  onChosen(_selected);
}

void TabPages::SetCaption(PaneIndex index, std::string_view text) {
  for (engine::Text* caption : TabAt(index).Object().GetAllInChildren<engine::Text>(true)) {
    if (caption->Object().Name() != "count") {  // the badge's
      caption->SetText(text);
    }
  }
}

void TabPages::SetTabVisible(PaneIndex index, bool isVisible) {
  TabAt(index).Object().SetActive(isVisible);
}

void TabPages::SetBadge(PaneIndex index, bool isShown) {
  TabAt(index).Find("badge")->Object().SetActive(isShown);
}

void TabPages::SetBadgeCount(PaneIndex index, int count) {
  SetBadge(index, count > 0);
  TabAt(index).Find("badge/count")->Object().Get<engine::Text>()->SetText(std::to_string(count));
}

void StateSwitch::Show(PaneIndex index) {
  _shown = index.value;
  ShowOnlyChild(Place(), _shown);
}

}  // namespace Brimwork
