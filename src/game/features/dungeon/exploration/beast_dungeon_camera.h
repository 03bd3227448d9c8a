// BeastDungeonCamera: looks down on the squad from a fixed side. The player drags it within the opened rooms;
// it follows the squad, turns to what happens elsewhere, and shakes.
#pragma once

#include "engine/camera/camera.h"
#include "framework/core/brim_behaviour.h"
#include "framework/core/gestures/gesture_manager.h"
#include "framework/core/scene_contracts.h"
#include "framework/core/scene_manager.h"
#include "game/ui/scene/drag_glide.h"

/// A place on a sphere around the origin; angles in degrees.
struct Spherical {
  float radius = 0;
  float azimuth = 0;   // from z towards x
  float altitude = 0;  // above the ground

  engine::Vector3 Position() const;
  static constexpr auto Fields() {
    return std::tuple(engine::RecordField("radius", &Spherical::radius),
                      engine::RecordField("azimuth", &Spherical::azimuth),
                      engine::RecordField("altitude", &Spherical::altitude));
  }
};

class BeastDungeonCamera : public BrimBehaviour, public ICamera, public GestureListener, public DragGlide {
 public:
  enum class CameraState { Idle = 0, Dragging = 1, Sliding = 2, Focus = 3, Lock = 4 };

  Spherical spherical;                // from the point that it looks at to the camera
  bool updateCameraPosition = false;  // the next frame puts it there
  float zoomDuration = 0.2f;
  bool enableDragging = true;

  engine::Camera* EngineCamera() const override;
  const engine::Plane& GetBasePlane() const;
  /// The ground below a point of the screen; zero where there is none.
  engine::Vector3 GetWorldHitPoint(engine::Vector3 screenPosition) const;
  engine::Vector3 GetLookAtPosition() const;
  CameraState State() const { return _cameraState; }

  /// Moves sideways only.
  void LookAt(engine::Vector3 position) override;
  /// Glides to a place, stays there for some seconds, and takes no drags meanwhile.
  void FocusOn(engine::Vector3 position, float time);
  void EndFocus();
  void LockCamera(engine::Vector3 position);
  void UnlockCamera();
  void SetRadius(float radius);
  void Shake(float delta, float amount, float decrease);
  /// None: stays where it is.
  void SetFollowTarget(engine::Transform* target);
  void EnableClick(bool enable);

  std::shared_ptr<IScene> Scene() const { return _scene.lock(); }
  void SetScene(const std::shared_ptr<IScene>& scene) { _scene = scene; }

  void OnPress(const TapGesture&) override { CatchGlide(EngineCamera()); }
  void OnDrag(const DragGesture& gesture) override;
  void Release() override {}
  void OnAwake() override;
  void OnFrame() override;
  void OnLateFrame() override;
  static void Describe(engine::ComponentDescription<BeastDungeonCamera>& type);

 private:
  void Move(engine::Vector3 way) { _camera->Place().SetPosition(_camera->Place().Position() + way); }
  bool IsHeld() const { return _cameraState == CameraState::Lock || _cameraState == CameraState::Focus; }
  void GlideTo(engine::Vector3 position);
  void ApplySpherical();
  void UpdateMotion();
  void UpdateShake();
  void UpdateZoom();

  Ref<engine::Camera> _camera;
  CameraState _cameraState = CameraState::Idle;
  float _zoomTime = 0;
  float _sourceRadius = 0;
  float _targetRadius = 0;
  bool _zooming = false;
  engine::Vector3 _lag{0};  // from where it is to look to where it still looks
  float _lagTime = 0;       // until it no longer does
  double _focusStartTime = 0;
  float _focusDelta = 1;
  int64_t _frameSync = -1;
  float _shakeTime = 0;
  float _shakeFadeDecrease = 1;
  float _shakeAmout = 0.7f;
  engine::Vector3 _shaken{0};  // by all steps of the running shake
  Ref<engine::Transform> _followTarget;
  std::weak_ptr<IScene> _scene;
};
