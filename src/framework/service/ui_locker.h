// Locks on parts of the UI while a request is under way: they take no touches, and a spinner shows that the
// game waits.
#pragma once

#include <memory>
#include <string>

#include "base/delegate.h"
#include "engine/scene/routine.h"
#include "engine/scene/transform.h"
#include "framework/core/brim_behaviour.h"
#include "framework/service/service_lockers.h"

namespace Brimwork {

/// Stands on a locked object and counts its locks. The lock of the whole screen is that of the topmost layer.
class UILocker : public BrimBehaviour {
 public:
  static constexpr float FULL_SCREEN_LOCKER_WAIT_TIME = 0.2f;
  static constexpr float NONE_FULL_SCREEN_LOCKER_WAIT_TIME = 0;
  static constexpr const char* FLAG_NAME = "LoadingFlag";  // of the spinner, the locked object's next sibling

  static void DoLock(const Lockables& allLockable, float loakerWaitTime = 0);
  static void DoUnlock(const Lockables& allLockable);
  /// Locks the whole screen until RemoveFullScreenLock, at most for `timeout` seconds. There is one such lock
  /// at a time, beside those of requests.
  static void AddFullScreenLock(float timeout, Delegate<void()> TimeOutCallBack = {});
  static void RemoveFullScreenLock();

  void Release() override { _lockCounter = 0; }
  void OnLateFrame() override;
  void OnDestroy() override;

 private:
  void AddLockCounter(float loakerWaitTime);
  void DelLockCounter();
  void DelayAddLoadingFlag(float signDelay);
  static engine::Routine AutoRemove(int lock, float timeout, Delegate<void()> callback);

  static inline bool isFullscreenLocked = false;  // by AddFullScreenLock
  static inline int _fullScreenLocks = 0;  // so far: a time-out ends only the lock that it was made for

  int _lockCounter = 0;
  bool _isFlagScheduled = false;
  Ref<engine::SceneObject> _loadingFlag;
};

class UILockerAgent : public IServiceUILocker {
 public:
  void Lock(const Lockables& allLockable) override { UILocker::DoLock(allLockable); }
  void Unlock(const Lockables& allLockable) override { UILocker::DoUnlock(allLockable); }
};

/// The turning sign of a spinner.
class LoadingFlag : public engine::Component {
 public:
  float ShowDelay = 2;
  float LoopDuration = 3;

  void OnAwake() override;
  void OnEnable() override { StartRoutine(Turn()); }
  static void Describe(engine::ComponentDescription<LoadingFlag>& type);

 private:
  engine::Routine Turn();
};

}  // namespace Brimwork
