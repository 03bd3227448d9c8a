// TaskManager: work for the main thread from other threads, and one worker in the background.
#pragma once

#include <atomic>
#include <deque>
#include <functional>
#include <mutex>
#include <thread>
#include <vector>

#include "framework/core/singleton.h"
#include "framework/core/ticker.h"

namespace Brimwork {

class TaskManager : public Singleton<TaskManager>, public ITicker {
 public:
  using Action = std::function<void()>;

  /// Joins the facade's tickers; the root behaviour calls it once at start-up.
  void Initialize();
  void Release() override;

  /// From any thread: the action runs on the main thread in the next tick.
  static void QueueOnMainThread(Action action);
  /// From the main thread: the action runs in the background, after those queued before it.
  static void RunAsync(Action action);

  /// Whether any action runs or waits; from the main thread.
  bool IsBusy();

  void Tick(float delta) override;

 private:
  static constexpr int maxThreads = 1;

  std::atomic<int> numThreads = 0;
  std::deque<Action> _subThreadQueue;
  std::mutex _actionsLock;
  std::vector<Action> _actions;
  std::vector<Action> _currentActions;
  std::jthread _worker;  // the last member: it is joined before the rest goes
};

}  // namespace Brimwork
