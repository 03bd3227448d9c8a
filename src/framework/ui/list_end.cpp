// Finds out whether a list has come to its lower end.
#include "framework/ui/list_end.h"

#include <algorithm>

#include "engine/scene/component_type.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/slider.h"
#include "framework/ui/ui_event_listener.h"

namespace Brimwork {

REGISTER_COMPONENT(ListEnd);

ListEnd& ListEnd::Of(const engine::ScrollView& list) {
  return list.Object().GetOrAdd<ListEnd>();
}

/// A list that fits into its view can be pulled too, though its normalised position never says so.
bool ListEnd::IsPulledPast(const engine::ScrollView& list) {
  constexpr float Slack = 4;
  const float hidden = list.content->Size().y - engine::RectOf(list.Object())->Size().y;
  return list.content->AnchoredPosition().y > std::max(hidden, 0.f) + Slack;
}

/// The scrollbar asks once it is let go: what comes pushes its handle away from the end.
void ListEnd::OnAwake() {
  if (const auto& scrollbar = Get<engine::ScrollView>()->VerticalScrollbar()) {
    UIEventListener::Get(scrollbar->Object()).onUp =
        UIEventListener::VoidDelegate::While(this, [this](auto) { AskAtEnd(); });
  }
}

void ListEnd::OnScroll(engine::PointerEvent& event) {
  if (event.scrollDelta.y < 0) {
    AskAtEnd();  // the view has moved by now
  }
}

void ListEnd::AskAtEnd() {
  constexpr float Slack = 0.001f;
  if (Get<engine::ScrollView>()->NormalizedPosition().y < Slack) {
    onMoreWanted();
  }
}

}  // namespace Brimwork
