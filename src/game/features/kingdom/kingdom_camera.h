// KingdomCamera: what the player's drags and pinches do to the view of the kingdom map.
//
// The map is the plane y = 0. What is under the fingers stays there; the middle of the screen stays on open
// kingdoms.
#pragma once

#include <memory>

#include "engine/animation/tween.h"
#include "engine/camera/camera.h"
#include "framework/core/brim_behaviour.h"
#include "framework/core/gestures/gesture_manager.h"
#include "framework/core/scene_contracts.h"
#include "game/ui/scene/drag_glide.h"
#include "game/ui/scene/pinch_zoom.h"

class GridMapSystem;

class KingdomCamera : public BrimBehaviour,
                      public ICamera,
                      public GestureListener,
                      public DragGlide,
                      public PinchZoom {
 public:
  enum class CameraState { Idle = 0, Dragging = 1, Pinching = 2, Sliding = 3 };

  // Settings, which the scene may change.
  bool enableDragging = true;
  float focusZoom = 20;  // while a window shows an object of the map
  float focusTime = 0.3f;

  bool isFocusMode = false;
  bool isBusy = false;
  std::weak_ptr<GridMapSystem> gridMap;  // keeps the view on its kingdoms

  KingdomCamera() : PinchZoom(4, 6) { strength = 1; }
  void Release() override {}
  engine::Camera* EngineCamera() const override { return _mainCamera.Get(); }
  float Size() const { return _mainCamera ? _mainCamera->orthographicSize : normalSize; }
  /// Of both cameras: marches have one of their own.
  void SetSize(float size);
  CameraState State() const { return _cameraState; }

  /// Glides to an object and keeps it in the middle until it is set to none.
  void SetFollowTarget(Ref<engine::Transform> target);
  engine::Transform* FollowTarget() const { return _followTarget.Get(); }

  void LookAt(engine::Vector3 position) override;
  engine::Vector3 GetLookAtPosition() const;
  /// The place on the map under a point of the screen.
  engine::Vector3 GetWorldHitPoint(engine::Vector3 screenPosition) const;
  engine::Plane GetBasePlane() const { return {}; }
  void AutoSliding(engine::Vector3 velocity);
  /// Turns the view until a window over the map lies on the part of the screen that the bars leave free. The
  /// corners are in the window's own coordinates; `leftBars` is the share of the width that isn't free.
  engine::Tween MakeRoomFor(const engine::Transform& window, engine::Vector2 from, engine::Vector2 to,
                            float leftBars = 0.02f) const;

  void OnPress(const TapGesture&) override { CatchGlide(EngineCamera()); }
  void OnDrag(const DragGesture& gesture) override;
  void OnPinch(const PinchGesture& gesture) override;

  void OnAwake() override;
  void OnFrame() override;
  void OnLateFrame() override;
  static void Describe(engine::ComponentDescription<KingdomCamera>& type);

 private:
  void Move(engine::Vector3 way);
  void Follow(engine::Vector3 target, float delta);
  /// The place under the fingers stays there.
  void ZoomAroundPinch(float size);

  Ref<engine::Camera> _mainCamera;
  Ref<engine::Camera> _marchCamera;
  Ref<engine::Transform> _followTarget;
  float _approachTime = 0;  // until the target is in the middle
  CameraState _cameraState = CameraState::Idle;
  engine::Vector3 _currentGesturePositon{0};
  engine::Vector3 _worldPositionBeforeZoom{0};
  int64_t _frameSync = -1;  // the last frame in which OnFrame has run
};
