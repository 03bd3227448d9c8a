// What scenes, their cameras and the views in them agree on, so that windows and other features can use them
// without knowing their classes.
#pragma once

#include "engine/math/vector.h"
#include "engine/scene/scene_object.h"
#include "framework/core/brim_object.h"

namespace engine {
class Camera;
}

namespace Brimwork {

class ICamera : public virtual IObject {
 public:
  /// The engine's camera that this one drives.
  virtual engine::Camera* EngineCamera() const = 0;
  virtual void LookAt(engine::Vector3 position) = 0;
};

class IAttachable {
 public:
  virtual ~IAttachable() = default;
  virtual void Attach(engine::Transform* parent) = 0;
  /// The object that it lives on.
  virtual engine::SceneObject* AttachedObject() const = 0;
};

class IDisplayable {
 public:
  virtual ~IDisplayable() = default;
  virtual void Show() = 0;
  virtual void Hide() = 0;
};

/// For windows that point at an object of the scene.
class IFocusable {
 public:
  virtual ~IFocusable() = default;
  /// The place in the scene to bring into view.
  virtual engine::Vector3 ObjInScenePosition() const = 0;
  /// The object of the interface to point at.
  virtual engine::SceneObject* ObjInUI() const = 0;
};

class IInteractiveable {
 public:
  virtual ~IInteractiveable() = default;
};

/// Learns what the player does to an object of the scene. `go` is the object that was touched.
class IInteractiveableReceiver {
 public:
  virtual ~IInteractiveableReceiver() = default;
  virtual void OnClick(engine::SceneObject& go) = 0;
  /// `delta`: how far the pointer has moved since the last call, in pixels.
  virtual void OnDrag(engine::SceneObject& /*go*/, engine::Vector3 /*delta*/) {}
  virtual void OnHover(engine::SceneObject& /*go*/) {}
  virtual void OnMouseDown(engine::SceneObject& /*go*/) {}
  /// The object reports to this receiver from now on.
  virtual void RegisterObject(engine::SceneObject& /*go*/) {}
};

}  // namespace Brimwork
