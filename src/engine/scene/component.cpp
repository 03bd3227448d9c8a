// The life of a component.
#include "engine/scene/component.h"

#include "engine/log.h"
#include "engine/scene/component_type.h"
#include "engine/scene/world.h"

namespace engine {

// Carries a component through its states. Refresh wakes it once, then compares whether it should
// run with _isRunning, so OnEnable and OnDisable come only on a change; SetEnabled leads there,
// and End closes with OnDestroy and expiry.
Transform& Component::Place() const {
  return Object().Place();
}

void Component::SetEnabled(bool isEnabled) {
  if (_isEnabled != isEnabled) {
    _isEnabled = isEnabled;
    if (_object != nullptr) {
      Refresh();
    }
  }
}

RoutineId Component::StartRoutine(Routine routine) {
  return engine::StartRoutine(*this, std::move(routine));
}
void Component::StopRoutine(RoutineId id) {
  engine::StopRoutine(id);
}
void Component::StopAllRoutines() {
  StopRoutines(*this);
}

void Component::Refresh() {
  if (_object->ActiveInHierarchy() && !_isAwake && IsAlive()) {
    // Set before the hook, so that an OnAwake that leads back here doesn't wake it twice.
    _isAwake = true;
    Guarded(Type().Name(), [this] { OnAwake(); });
  }
  // Asked again, since OnAwake may have switched the object or the component off.
  const bool isRunning = _object->ActiveInHierarchy() && _isEnabled && IsAlive();
  if (isRunning == _isRunning) {
    return;
  }
  _isRunning = isRunning;
  if (isRunning) {
    World::Get().Enlist(*this);
    Guarded(Type().Name(), [this] { OnEnable(); });
  } else {
    StopAllRoutines();
    Guarded(Type().Name(), [this] { OnDisable(); });
  }
}

void Component::End() {
  if (_isAwake && IsAlive()) {
    Guarded(Type().Name(), [this] { OnDestroy(); });
  }
  Expire();
}

}  // namespace engine
