// Hands queued work to the main thread and to the background worker.
#include "framework/core/task_manager.h"

#include "engine/log.h"
#include "framework/core/game_facade.h"

namespace Brimwork {

void TaskManager::Initialize() {
  GameFacade::Instance().AddTicker(this);
}
void TaskManager::Release() {
  GameFacade::Instance().RemoveTicker(this);
}

void TaskManager::QueueOnMainThread(Action action) {
  TaskManager& manager = Instance();
  std::lock_guard guard(manager._actionsLock);
  manager._actions.push_back(std::move(action));
}

void TaskManager::RunAsync(Action action) {
  Instance()._subThreadQueue.push_back(std::move(action));
}

bool TaskManager::IsBusy() {
  std::lock_guard guard(_actionsLock);
  return numThreads > 0 || !_subThreadQueue.empty() || !_actions.empty();
}

void TaskManager::Tick(float) {
  if (numThreads < maxThreads && !_subThreadQueue.empty()) {
    ++numThreads;
    _worker = std::jthread([this, action = std::move(_subThreadQueue.front())]() mutable {
      try {
        action();
      } catch (...) {  // whoever queued it reports its own failures
      }
      action = nullptr;  // what it holds ends before the next one may start
      --numThreads;
    });
    _subThreadQueue.pop_front();
  }
  _currentActions.clear();
  {
    std::lock_guard guard(_actionsLock);
    _currentActions.swap(_actions);
  }
  for (const Action& action : _currentActions) {
    engine::Guarded("an action for the main thread", action);
  }
}

}  // namespace Brimwork
