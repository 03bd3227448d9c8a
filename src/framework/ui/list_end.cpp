// Finds out whether a list has come to its lower end.
#include "framework/ui/list_end.h"

#include "engine/scene/component_type.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/slider.h"
#include "framework/ui/ui_event_listener.h"

namespace Brimwork {

REGISTER_COMPONENT(ListEnd);

ListEnd& ListEnd::Of(const engine::ScrollView& list) {
  return list.Object().GetOrAdd<ListEnd>();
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
