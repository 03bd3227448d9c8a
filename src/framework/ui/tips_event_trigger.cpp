// Tells clicks from long presses.
#include "framework/ui/tips_event_trigger.h"

#include "engine/scene/component_type.h"
#include "framework/core/coroutine_manager.h"

namespace Brimwork {

// A press starts a coroutine that opens the tip after LongPress, and lifting the finger or
// disabling the widget stops it. A click runs the click listener when the type is Press, and
// otherwise opens the tip. Either way the filter, if there is one, can hold the tip back.
REGISTER_COMPONENT(TipsEventTrigger);

namespace {

constexpr float LongPress = 0.7f;  // seconds of real time

}  // namespace

void TipsEventTrigger::Describe(engine::ComponentDescription<TipsEventTrigger>& type) {
  type.Base<engine::Selectable>();
  type.Field("type", &TipsEventTrigger::type);
}

// Replaces the earlier listener; an empty one only clears it and leaves the type alone.
void TipsEventTrigger::AddListener(const Delegate<void()>& listener) {
  m_OnClick.Clear();
  if (listener) {
    m_OnClick.Add(listener);
    type = PointerType::Press;
  }
}

void TipsEventTrigger::RegisterData(Delegate<void()> tipsCallback, const Delegate<void()>& clickCallback,
                                    TipsFilterDelegate filter, PointerType pointerType) {
  type = pointerType;
  callback = std::move(tipsCallback);
  tipsFilter = std::move(filter);
  if (clickCallback) {
    // Comes after the type is set and overrides it: Click or All together with a click callback
    // ends up as Press.
    AddListener(clickCallback);
  }
}

void TipsEventTrigger::OpenTips() {
  if (!tipsFilter || tipsFilter()) {
    callback();
  }
}

void TipsEventTrigger::OnPointerClick(engine::PointerEvent&) {
  if (type == PointerType::Press) {
    m_OnClick();
  } else {
    OpenTips();
  }
}

void TipsEventTrigger::OnPointerDown(engine::PointerEvent&) {
  if (type != PointerType::Click && _pressing == 0) {
    _pressing = CoroutineManager::Start(WaitForPress(this));
  }
}

void TipsEventTrigger::OnPointerUp(engine::PointerEvent&) {
  StopWaiting();
}

void TipsEventTrigger::OnDisable() {
  Selectable::OnDisable();
  StopWaiting();  // a hidden widget doesn't learn that the finger leaves
}

void TipsEventTrigger::StopWaiting() {
  if (_pressing != 0) {
    CoroutineManager::Stop(_pressing);
    _pressing = 0;
  }
}

// Static with a Ref, because the widget may be gone when the wait is over.
engine::Routine TipsEventTrigger::WaitForPress(Ref<TipsEventTrigger> self) {
  co_await engine::RealSeconds(LongPress);
  if (self) {
    self->OpenTips();
  }
}

}  // namespace Brimwork
