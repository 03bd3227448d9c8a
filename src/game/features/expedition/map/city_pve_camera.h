// CityPVECamera: looks at a part of the expedition's long map, and moves along it.
#pragma once

#include <array>

#include "engine/camera/camera.h"
#include "engine/rect.h"
#include "framework/core/brim_behaviour.h"
#include "framework/core/gestures/gesture_manager.h"
#include "framework/core/scene_contracts.h"
#include "game/ui/scene/drag_glide.h"

class CityPVECamera : public BrimBehaviour, public ICamera, public GestureListener, public DragGlide {
 public:
  enum class CameraState { Idle = 0, Dragging = 1, Sliding = 2, Zooming = 3, Switching = 4, End = 5 };

  static constexpr float MapWidth = 5800;
  static constexpr float MOVE_SPEED = 3;
  static constexpr float SWITCH_THRESHOLD = 10;  // a move ends this near to its target

  float Size() const { return _engineCamera->orthographicSize; }
  void SetSize(float size) { _engineCamera->orthographicSize = size; }
  engine::Camera* EngineCamera() const override { return _engineCamera.Get(); }
  const engine::Plane& GetBasePlane() const;
  /// What is seen of the map: its corners, and the rectangle around them.
  std::array<engine::Vector3, 4> GetCorners() const;
  engine::Rect GetViewport() const;
  CameraState State() const { return m_CameraState; }

  void LookAt(engine::Vector3 position) override;
  /// At once; `constraint` keeps to the map.
  void MoveToWorld(engine::Vector3 point, bool constraint);
  /// Over some frames, which take no drags.
  void MoveToWorld(engine::Vector3 point);

  void OnDrag(const DragGesture& gesture) override;
  void Release() override {}
  void OnAwake() override;
  void OnFrame() override;
  static void Describe(engine::ComponentDescription<CityPVECamera>&) {}

 private:
  float GetVisiableHalfWidth() const;
  engine::Vector3 CorrectTargetPosition(engine::Vector3 target) const;
  void Place(engine::Vector3 position);

  Ref<engine::Camera> _engineCamera;
  CameraState m_CameraState = CameraState::Idle;
  engine::Vector3 _targetPos{0};
  engine::Vector2 _screen{0};   // its size in the last frame
  bool _isOtherScreen = false;  // which was a new one
};
