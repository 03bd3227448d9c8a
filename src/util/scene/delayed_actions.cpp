// Actions that run later.
#include "util/scene/delayed_actions.h"

#include "framework/core/coroutine_manager.h"

namespace Utils {

namespace {

// Wraps an action in a routine that waits before calling it, and hands that to CoroutineManager,
// whose id lets the caller stop it. The two calls that run once share one routine and differ in
// the wait; the repeating one has no end of its own.
engine::Routine After(engine::Wait wait, Delegate<void()> action) {
  co_await std::move(wait);
  action();
}

engine::Routine Every(float seconds, Delegate<void()> action) {
  for (;;) {
    // The next interval begins after the action has returned.
    co_await engine::Seconds(seconds);
    action();
  }
}

}  // namespace

engine::RoutineId ExecuteInSecs(float timeDelay, Delegate<void()> onFinished) {
  return CoroutineManager::Start(After(engine::Seconds(timeDelay), std::move(onFinished)));
}

engine::RoutineId ExecuteNextFrame(Delegate<void()> onFinished) {
  return CoroutineManager::Start(After(engine::NextFrame(), std::move(onFinished)));
}

engine::RoutineId ExecuteInIntervalTime(float timeInterval, Delegate<void()> onFinished) {
  return CoroutineManager::Start(Every(timeInterval, std::move(onFinished)));
}

void StopCoroutine(engine::RoutineId routine) {
  if (routine != 0) {
    CoroutineManager::Stop(routine);
  }
}

}  // namespace Utils
