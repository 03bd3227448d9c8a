// Routines for code that is no behaviour itself: started on one behaviour that survives scene changes.
#pragma once

#include <functional>
#include <memory>

#include "engine/scene/routine.h"
#include "framework/core/brim_behaviour.h"
#include "framework/core/manager.h"

namespace Brimwork {

class CoroutineManager : public BehaviourSingleton<CoroutineManager>, public IManager {
 public:
  static engine::RoutineId Start(engine::Routine routine) {
    return Instance().StartRoutine(std::move(routine));
  }
  static void Stop(engine::RoutineId routine) { Instance().StopRoutine(routine); }
  static void StopAll() { Instance().StopAllRoutines(); }

  void Initialize(const std::shared_ptr<BrimObject>& config) override;
  void Reset() override;
  void Release() override;
};

/// A routine that can be paused and started over; the factory makes a fresh one for each start.
class CoroutineTask : public BrimObject {
 public:
  using Factory = std::function<engine::Routine()>;

  explicit CoroutineTask(Factory factory, bool autoStart = false);
  ~CoroutineTask() override { Stop(); }

  void Start();
  void Stop();
  void Restart();
  void Pause() { _pause = true; }
  void Resume() { _pause = false; }
  bool Running() const { return _state->isRunning; }
  bool Paused() const { return _pause; }
  void Release() override;

 private:
  struct State {
    bool isRunning = false;
  };
  engine::Routine Wrap(std::shared_ptr<State> state);

  Factory _coroutine;
  engine::RoutineId _wrapper = 0;
  std::shared_ptr<State> _state = std::make_shared<State>();  // the routine may see the end of the task
  bool _pause = false;
};

}  // namespace Brimwork
