// BattleSceneCamera: after its opening move it follows the fighting along the battlefield's depth, unless the
// player drags it. Skills draw it to themselves, and impacts shake it. It runs on real time.
#pragma once

#include <optional>
#include <string>

#include "engine/math/shapes.h"
#include "framework/core/brim_behaviour.h"
#include "framework/core/gestures/gesture_manager.h"
#include "framework/core/scene_contracts.h"
#include "game/ui/scene/drag_glide.h"
#include "game/ui/scene/pinch_zoom.h"

namespace engine {
class Animator;
}
class BaseScene;

class BattleSceneCamera : public BrimBehaviour,
                          public ICamera,
                          public GestureListener,
                          public DragGlide,
                          public PinchZoom {
 public:
  enum class CameraState { Idle, Dragging, Pinching, Sliding, RestoreZooming, FocusMoving, AutoMoving };
  static constexpr float UsualFocusSeconds = 0.3f;

  bool enableDragging = true;
  bool EnableAutoView = true;

  BattleSceneCamera() : PinchZoom(4, 6) {}
  /// That of the running replay; null without one.
  static BattleSceneCamera* Main();

  void InitBaseScene(BaseScene* scene);
  void Release() override { InitBaseScene(nullptr); }
  void StopPlay();
  void PlayStartAnimation();

  engine::Camera* EngineCamera() const override;
  float Size() const;
  void SetSize(float size);
  const engine::Plane& GetBasePlane() const;
  /// The ground below a point of the screen, or beside it: a drag may leave the window.
  engine::Vector3 GetWorldHitPoint(engine::Vector3 screenPosition) const;
  engine::Vector3 GetLookAtPosition() const;
  /// The nearest place on the line along which the camera may move.
  engine::Vector3 CorrectTargetPosition(engine::Vector3 targetPos) const;

  void LookAt(engine::Vector3 position) override;
  // Moves never turn the camera.
  /// Taken only with a higher priority than all before it in this battle.
  void FocusMove(engine::Vector3 position, engine::Vector3 angles, float time, int32_t priority);
  void MoveToPosition(engine::Vector3 position, engine::Vector3 angles, float time);
  void Shake(float delta, float amount, float decrease);
  void AdjustPositionAfterZooming(engine::Vector3 beforePivot, engine::Vector3 afterPivot);

  void OnDrag(const DragGesture& dragGesture) override;
  void OnPinch(const PinchGesture& gesture) override;
  void OnAwake() override;
  void OnFrame() override;
  static void Describe(engine::ComponentDescription<BattleSceneCamera>& type);

 private:
  struct Move {
    engine::Vector3 from{0};
    engine::Vector3 to{0};
    float seconds = 0;
    float passed = 0;
  };

  void OnAnimationEvent(const std::string& name);
  void BeginMove(CameraState state, engine::Vector3 position, float time);
  /// Puts the camera where it stays when a shake ends.
  void Settle(engine::Vector3 position);
  /// The animator has just put the camera on the opening's way: it comes there bit by bit from where the
  /// beasts' shots have led it.
  void BlendIntoOpening();
  void FollowFighting();
  /// The place under the fingers stays there.
  void ZoomAroundPinch(float size);
  void AdvanceMove(float delta);
  void AdvanceShake(float delta);

  Ref<engine::Camera> _camera;
  Ref<engine::Animator> _cameraAnimator;
  Ref<BaseScene> _ownerScene;
  CameraState _cameraState = CameraState::Idle;
  engine::Vector3 _awayFromOpening{0};  // how far from its start the shots had led the camera
  bool _freeState = false;              // the opening is over
  engine::Vector3 _startPos{0};         // where it ended
  engine::Vector3 _defaultOffset{0};    // from the camera to the ground that it looks at
  engine::Vector3 _currentGesturePositon{0};
  engine::Vector3 _worldPositionBeforeZoom{0};
  Move _move;
  int32_t _curPriority = 0;
  engine::Vector3 _originalPosition{0};
  float _shakeTime = 0;
  float _shakeFadeDecrease = 1;
  float _shakeAmout = 0.7f;
};
