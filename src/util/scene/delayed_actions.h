// Actions that run later, on the framework's routine host. 0 is returned, and nothing runs, when that is
// disabled.
#pragma once

#include "base/delegate.h"
#include "engine/scene/routine.h"

namespace Utils {

/// Once, after seconds of game time.
engine::RoutineId ExecuteInSecs(float timeDelay, Delegate<void()> onFinished);
/// Once, in the next frame.
engine::RoutineId ExecuteNextFrame(Delegate<void()> onFinished);
/// Again and again, first after one interval, until it is stopped.
engine::RoutineId ExecuteInIntervalTime(float timeInterval, Delegate<void()> onFinished);
/// 0 is ignored.
void StopCoroutine(engine::RoutineId routine);

}  // namespace Utils
