// WorldMapCamera: drags and pinches over the board of kingdoms, and taps on them.
#pragma once

#include "engine/camera/camera.h"
#include "framework/core/gestures/gesture_manager.h"
#include "framework/core/scene_contracts.h"
#include "game/ui/scene/pinch_zoom.h"

class WorldMapCamera : public BrimBehaviour, public ICamera, public GestureListener, public PinchZoom {
 public:
  WorldMapCamera() : PinchZoom(3, 5) {}

  void Release() override {}
  engine::Camera* EngineCamera() const override { return Get<engine::Camera>(); }
  void LookAt(engine::Vector3) override {}
  engine::Plane GetBasePlane() const { return {-engine::forward, engine::Vector3(0)}; }
  float Size() const { return EngineCamera()->orthographicSize; }
  void SetSize(float size) { EngineCamera()->orthographicSize = size; }

  /// The view stays inside from its next move on.
  void UpdateCameraBounds(const engine::Bounds& bounds);
  void CenterOnPosition(engine::Vector3 targetPosition);

  void OnClick(const TapGesture& gesture) override;
  void OnDrag(const DragGesture& gesture) override;
  void OnPinch(const PinchGesture& gesture) override;
  void OnFrame() override;
  static void Describe(engine::ComponentDescription<WorldMapCamera>& type) { DescribeZoom(type); }

 private:
  engine::Vector3 HalfView() const;
  /// Tells the board what is seen around that centre.
  void UpdateViewport(engine::Vector3 center) const;
  engine::Vector3 ConstrainViewport(engine::Vector3 position) const;
  void Move(engine::Vector3 way) { Place().SetPosition(ConstrainViewport(Place().Position() + way)); }
  /// None outside the screen.
  std::optional<engine::Vector3> GetWorldHitPoint(engine::Vector2 screenPosition) const;
  /// The place under the fingers stays there.
  void ZoomAroundPinch(float size);

  engine::Bounds _cameraBounds;
  float _aspect = 0;  // in the last frame
  engine::Vector2 _currentGesturePositon{0};
  engine::Vector3 _worldPositionBeforeZoom{0};
};
