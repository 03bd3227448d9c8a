// CityCamera: what the player's drags and pinches do to the view of the city, and moves to a place on
// request.
//
// The city lies on the plane z = 0; the camera's size is half of the height that is seen, in the scene's
// units.
#pragma once

#include "engine/animation/tween.h"
#include "engine/camera/camera.h"
#include "framework/core/brim_behaviour.h"
#include "framework/core/gestures/gesture_manager.h"
#include "framework/core/scene_contracts.h"
#include "game/ui/scene/drag_glide.h"
#include "game/ui/scene/pinch_zoom.h"

class CityCamera : public BrimBehaviour,
                   public ICamera,
                   public GestureListener,
                   public DragGlide,
                   public PinchZoom {
 public:
  enum class CameraState { Idle = 0, Dragging = 1, Pinching = 2, Sliding = 3 };

  // Settings, which the scene may change.
  engine::Vector2 boundary{200, 100};  // the city's size, around the origin
  bool enableDragging = true;
  bool enablePinch = true;
  float focusZoom = 125;  // while a window shows an object
  float focusTime = 0.3f;

  bool isFocusMode = false;  // a window has turned the view to an object
  bool isBusy = false;       // a move of LookAt is running
  bool isFocuseAble = true;  // the next window remembers the view to come back to

  CityCamera();
  void Release() override {}
  engine::Camera* EngineCamera() const override { return _camera.Get(); }
  float Size() const { return _camera ? _camera->orthographicSize : normalSize; }
  void SetSize(float size);
  bool IsCameraIdle() const { return _cameraState == CameraState::Idle; }
  CameraState State() const { return _cameraState; }

  /// Drags, and taps on what stands in the city.
  void SetInteractiveState(bool state);
  /// Which layers' objects may be tapped.
  void SetColliderStates(uint32_t mask);
  void ResetColliderStates() { SetColliderStates(_defaultEventMask); }
  void SetEnablePinch(bool enable) { enablePinch = enable; }

  /// The place in the city under a point of the screen.
  engine::Vector3 GetWorldHitPoint(engine::Vector3 screenPosition) const;
  engine::Vector3 GetLookAtPosition() const;
  /// Where the camera may be, as near as possible to a place.
  engine::Vector3 GetCorrectPos(engine::Vector3 targetPos);
  engine::Vector3 CorrectTargetPosition(engine::Vector3 targetPos) const;
  /// Brings a place of the city to the middle of the screen.
  void LookAt(engine::Vector3 position) override;
  virtual engine::Plane GetBasePlane() const;

  void OnPress(const TapGesture&) override { CatchGlide(EngineCamera()); }
  void OnDrag(const DragGesture& gesture) override;
  void OnPinch(const PinchGesture& gesture) override;

  void OnAwake() override;
  void OnFrame() override;
  static void Describe(engine::ComponentDescription<CityCamera>& type);

 private:
  engine::Transform& CameraPlace() const { return _camera->Place(); }
  void UpdateCameraRect();
  /// A menu may have moved the view beyond the city's edge: it comes back with the fingers, without a leap.
  engine::Vector3 WayBeyondEdge() const;
  engine::Vector3 CorrectMove(engine::Vector3 targetPos, engine::Vector3 beyond) const;
  void OnOtherScreen();
  /// The place under the fingers stays there.
  void ZoomAroundPinch(float size);

  Ref<engine::Camera> _camera;
  CameraState _cameraState = CameraState::Idle;
  engine::Vector3 _currentGesturePositon{0};
  engine::Vector3 _worldPositionBeforeZoom{0};
  engine::Vector2 _cameraRect{0};
  float _aspect = 1;  // of the screen in the last frame
  engine::Tween _move;
  uint32_t _defaultEventMask = ~0u;
};
