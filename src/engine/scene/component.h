// Component: what a scene object can do. Everything attached to one derives from here.
//
// Its life: OnAwake, OnEnable, OnBegin, (OnFrame, OnLateFrame, OnFrameEnd)..., OnDisable, OnDestroy.
//   OnAwake     once, when its object is first active; by then it has the settings of its template
//   OnEnable    whenever it starts to count: object active and component enabled; OnDisable when that ends
//   OnBegin     once, before its first frame, after whoever created it has got it back
//   OnDestroy   once, if it was awake
// A hook that throws is reported and the frame goes on.
#pragma once

#include "base/ref.h"
#include "engine/scene/routine.h"

namespace engine {

class ComponentType;
template <class T>
class ComponentDescription;
class SceneObject;
class Transform;
class World;

class Component : public Tracked {
 public:
  SceneObject& Object() const { return *_object; }
  /// The object's place in the scene.
  Transform& Place() const;
  const ComponentType& Type() const { return *_type; }

  bool IsEnabled() const { return _isEnabled; }
  void SetEnabled(bool isEnabled);
  /// Enabled, on an object that is active in the scene, and awake.
  bool IsActiveAndEnabled() const { return _isRunning; }

  // Lookup on the same object, by class or interface; null when there is none.
  template <class T>
  T* Get() const;

  /// Runs a routine up to its first wait; it goes on until it ends, is stopped, or this component stops
  /// running.
  RoutineId StartRoutine(Routine routine);
  void StopRoutine(RoutineId id);
  void StopAllRoutines();

  virtual void OnAwake() {}
  virtual void OnEnable() {}
  virtual void OnBegin() {}
  virtual void OnFrame() {}
  virtual void OnLateFrame() {}
  virtual void OnFrameEnd() {}
  virtual void OnDisable() {}
  virtual void OnDestroy() {}
  /// The rectangle of the object may have changed its size or place.
  virtual void OnRectChanged() {}
  /// The object has got another parent, or one of its parents has.
  virtual void OnParentChanged() {}

 protected:
  Component() = default;

 private:
  friend class SceneObject;
  friend class World;

  /// Brings awake, enabled and disabled in line with what the object and the component's switch say.
  void Refresh();
  void End();

  SceneObject* _object = nullptr;
  const ComponentType* _type = nullptr;
  bool _isEnabled = true;
  bool _isAwake = false;
  bool _isRunning = false;
  bool _hasBegun = false;
  bool _isListed = false;  // in the list of those called every frame
};

}  // namespace engine

#include "engine/scene/scene_object.h"

namespace engine {

template <class T>
T* Component::Get() const {
  return Object().template Get<T>();
}

}  // namespace engine
