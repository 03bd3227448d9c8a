// Switches pages and the looks of their tabs. The objects are those that the nested template makes.
#include "framework/ui/kit/tab_pages.h"

#include "engine/ui/widgets.h"
#include "framework/ui/ui_events.h"

namespace Brimwork {

REGISTER_COMPONENT(TabPages);
REGISTER_COMPONENT(StateSwitch);

namespace {

void ShowOnlyChild(const engine::Transform& parent, int index) {
  const auto children = parent.Children();  // a copy: what awakes may add objects
  for (int i = 0; i < std::ssize(children); ++i) {
    children[static_cast<size_t>(i)]->SetActive(i == index);
  }
}

}  // namespace

void TabPages::OnBound() {
  int index = 0;
  for (const auto& tab : Place().Find("tabs")->Children()) {
    Listen().On(tab->Get<engine::Button>()->onClick, [this, tapped = index++] { OnTabClicked(tapped); });
  }
}

engine::Transform& TabPages::TabAt(PaneIndex index) const {
  return Place().Find("tabs")->Children().at(static_cast<size_t>(index.value))->Place();
}

void TabPages::OnTabClicked(int index) {
  EventManager::Instance().TriggerEvent(UIButtonClickEvent());
  if (const Delegate<void()> action = _locks[index]) {
    action();
  } else if (index != _selected) {
    Select(index);
  }
}

void TabPages::Select(PaneIndex index) {
  engine::Transform& chosen = TabAt(index);
  ShowOnlyChild(*TabAt(std::exchange(_selected, index.value)).Find("looks"), 0);
  ShowOnlyChild(*chosen.Find("looks"), 1);
  if (const engine::Transform* pages = Place().Find("pages")) {
    ShowOnlyChild(*pages, _selected);
  }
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
