// Runs routines for the rest of the framework.
#include "framework/core/coroutine_manager.h"

#include "framework/core/n_logger.h"
#include "framework/core/time_utils.h"

namespace Brimwork {

void CoroutineManager::Initialize(const std::shared_ptr<BrimObject>&) {
  TimeUtils::UpdateRecord("CoroutineManager Initialize");
}

void CoroutineManager::Reset() {
  TimeUtils::UpdateRecord("CoroutineManager Reset");
  StopAllRoutines();
}

void CoroutineManager::Release() {
  TimeUtils::UpdateRecord("CoroutineManager Release");
  StopAllRoutines();
}

CoroutineTask::CoroutineTask(Factory factory, bool autoStart) : _coroutine(std::move(factory)) {
  NLogger::Assert(_coroutine != nullptr, "Coroutine is null.");
  if (autoStart) {
    Start();
  }
}

void CoroutineTask::Start() {
  NLogger::Assert(_coroutine != nullptr, "Coroutine is null.");
  NLogger::Assert(!_state->isRunning, "Coroutine already start.");
  if (_state->isRunning) {
    return;
  }
  _state = std::make_shared<State>();
  _state->isRunning = true;
  _wrapper = CoroutineManager::Start(Wrap(_state));
}

void CoroutineTask::Stop() {
  _state->isRunning = false;
  if (_wrapper != 0) {
    CoroutineManager::Stop(std::exchange(_wrapper, 0));
  }
}

void CoroutineTask::Restart() {
  Stop();
  Start();
}

void CoroutineTask::Release() {
  Stop();
  _pause = false;
  _coroutine = nullptr;
}

/// The inner routine's waits are handed on; while the task is paused it stands still.
engine::Routine CoroutineTask::Wrap(std::shared_ptr<State> state) {
  co_await engine::NextFrame();
  engine::Routine inner = state->isRunning && _coroutine ? _coroutine() : engine::Routine();
  while (state->isRunning) {
    if (_pause) {
      co_await engine::NextFrame();
    } else if (inner.Advance()) {
      co_await engine::Wait(inner.Current());
    } else if (state->isRunning) {  // the inner routine may have stopped or released the task
      state->isRunning = false;
      _wrapper = 0;
    }
  }
}

}  // namespace Brimwork
