// MiniMapCamera: the player drags the view around the centre kingdom; a tap lets it come down on a tile.
#pragma once

#include <optional>

#include "engine/camera/camera.h"
#include "framework/core/gestures/gesture_manager.h"
#include "framework/core/scene_contracts.h"
#include "game/ui/scene/drag_glide.h"
#include "util/coordinate.h"

class ActiveKingdom;
class MiniMapController;
namespace engine {
class Collider;
}

class MiniMapCamera : public BrimBehaviour, public ICamera, public GestureListener, public DragGlide {
 public:
  enum class CameraState { Idle = 0, Dragging = 1, Sliding = 2, Zooming = 3, Switching = 4, End = 5 };

  static constexpr float ZOOM_THRESHOLD = 1;
  static constexpr float MOVE_SPEED = 3;
  static constexpr float SWITCH_THRESHOLD = 10;

  Ref<MiniMapController> Center;
  std::shared_ptr<ActiveKingdom> Kingdom;
  /// Called when the camera has come down.
  Delegate<void(const Coordinate&)> OnClicked;

  void Release() override {}
  engine::Camera* EngineCamera() const override { return Get<engine::Camera>(); }
  engine::Plane GetBasePlane() const { return {-engine::forward, engine::Vector3(0)}; }
  CameraState State() const { return m_CameraState; }

  /// To a tile of the centre kingdom or, while that loads, of the plain ground at the origin.
  void MoveTo(int32_t tileX, int32_t tileY);
  void MoveToWorld(engine::Vector2 point, bool constraint);
  void LookAt(engine::Vector3 position) override { MoveToWorld(position, true); }
  /// Flies there; `callback` is called on arrival.
  void SwitchKingdom(engine::Vector2 worldPoint, Delegate<void()> callback = {});

  engine::Collider* Pick(engine::Vector3 position) const;
  engine::Vector3 GetWorldHitPoint(engine::Vector3 screenPosition) const;
  /// The nearest position from which the whole view lies around the centre kingdom.
  engine::Vector3 CorrectTargetPosition(engine::Vector3 target) const;
  std::array<engine::Vector3, 4> GetCorners() const;

  void OnClick(const TapGesture& gesture) override;
  void OnDrag(const DragGesture& gesture) override;
  void OnFrame() override;

 private:
  bool TakesGestures() const;
  /// Sets `_hitpoint`, and gives the tile that the tap means.
  Coordinate Aim(engine::SceneObject& tapped, engine::Vector3 screenPosition);
  /// One step of a flight towards a point of the plane.
  void FlyTowards(engine::Vector2 point);
  engine::Routine Descend();
  void Switch();

  CameraState m_CameraState = CameraState::Idle;
  float _aspect = 0;  // of the screen in the last frame
  engine::Vector3 _hitpoint{0};
  Coordinate _coordinate;
  float _zoomVelocity = 0.3f;
  engine::Vector2 _newCenter{0};
  Delegate<void()> _switchCallback;
};
