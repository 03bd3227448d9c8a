// The camera's moves, drags and zooms.
#include "game/features/battle/scene/battle_scene_camera.h"

#include <algorithm>
#include <cmath>

#include "engine/animation/animator.h"
#include "engine/animation/easing.h"
#include "engine/camera/camera.h"
#include "engine/math/random.h"
#include "engine/screen.h"
#include "framework/core/event_manager.h"
#include "game/base/battle_events.h"
#include "game/base/ground_constant.h"
#include "game/base/scene_refer.h"
#include "game/features/battle/scene/battle_ex_scene.h"
#include "game/features/battle/scene/troop.h"

// Moves the replay's camera through its opening and afterwards by drag, pinch, focus or the
// fighting itself. The opening's "beginning" event fixes the start position, from which later
// limits are measured, and sets _freeState, without which drags and automatic moves are refused.
// Gestures mostly just choose a CameraState, and OnFrame advances it. _originalPosition holds the
// place without the shake, so whatever moves the camera during one must go through Settle or run
// between OnFrame's two shake steps.
REGISTER_COMPONENT(BattleSceneCamera);

namespace {

// Along z, from where the opening ends.
constexpr float FarthestBack = -80;
constexpr float FarthestForward = 60;
constexpr float SecondsToFollow = 0.5f;

engine::Vector2 ScreenSize() {
  return {engine::Screen::Width(), engine::Screen::Height()};
}

}  // namespace

void BattleSceneCamera::Describe(engine::ComponentDescription<BattleSceneCamera>& type) {
  using Self = BattleSceneCamera;
  type.Field("enableDragging", &Self::enableDragging);
  DescribeGlide(type);
  DescribeZoom(type);
  type.Message("OnAnimationEvent", &Self::OnAnimationEvent);
}

BattleSceneCamera* BattleSceneCamera::Main() {
  const BattleExScene* scene = SceneRefer::BattleScene();
  return scene ? scene->MainCamera() : nullptr;
}

void BattleSceneCamera::OnAwake() {
  _camera = Get<engine::Camera>();
  _cameraAnimator = Get<engine::Animator>();
}

void BattleSceneCamera::InitBaseScene(BaseScene* scene) {
  _ownerScene = scene;
}

void BattleSceneCamera::StopPlay() {
  _cameraAnimator->SetEnabled(false);
}

// Starts the clip but leaves the camera where it stands, keeping the gap between the two places
// for BlendIntoOpening to close.
void BattleSceneCamera::PlayStartAnimation() {
  const engine::Vector3 before = Place().Position();
  _cameraAnimator->SetEnabled(true);
  _cameraAnimator->Play("State1", 0, 0);
  _awayFromOpening = before - Place().Position();
  Place().SetPosition(before);
}

void BattleSceneCamera::OnAnimationEvent(const std::string& name) {
  if (name != "beginning") {
    return;
  }
  _cameraAnimator->StopPlayback();
  StopPlay();
  _startPos = _originalPosition = Place().Position();
  // The way from the camera to the ground at the screen's centre. FollowFighting subtracts it from
  // a ground point to learn where the camera must stand to show that point centrally.
  _defaultOffset = GetLookAtPosition() - _startPos;
  _freeState = true;
  RaiseEvent(AutoViewEvent(true));
}

engine::Camera* BattleSceneCamera::EngineCamera() const {
  return _camera.Get();
}

float BattleSceneCamera::Size() const {
  return _camera->orthographicSize;
}

void BattleSceneCamera::SetSize(float size) {
  _camera->orthographicSize = size;
}

const engine::Plane& BattleSceneCamera::GetBasePlane() const {
  return KingdomConstant::GROUND_PLANE;
}

// A ray that misses the ground yields the world's origin, not an error.
engine::Vector3 BattleSceneCamera::GetWorldHitPoint(engine::Vector3 screenPosition) const {
  const engine::Ray ray = _camera->ScreenRay(engine::Vector2(screenPosition));
  return GetBasePlane().Cross(ray).value_or(engine::Vector3(0));
}

engine::Vector3 BattleSceneCamera::GetLookAtPosition() const {
  return GetWorldHitPoint({ScreenSize() / 2.0f, 0});
}

// Keeps x and y of the start position and lets only z vary within the limits. With a start z of
// 10, a target z of 100 is 90 ahead, is cut to 60, and gives 70.
engine::Vector3 BattleSceneCamera::CorrectTargetPosition(engine::Vector3 targetPos) const {
  return _startPos + engine::forward * std::clamp(targetPos.z - _startPos.z, FarthestBack, FarthestForward);
}

void BattleSceneCamera::LookAt(engine::Vector3 position) {
  Place().SetPosition(Place().Position() + engine::Flat(position - GetLookAtPosition()));
}

// Accepted only with a priority above the current one; an equal one is ignored. Unlike
// MoveToPosition, it also works before the opening has ended, and its target isn't clamped.
void BattleSceneCamera::FocusMove(engine::Vector3 position, engine::Vector3, float time, int32_t priority) {
  if (priority > _curPriority) {
    _curPriority = priority;
    BeginMove(CameraState::FocusMoving, position, time);
  }
}

// Targets within one unit are ignored, so the camera comes to rest instead of starting a move each
// frame.
void BattleSceneCamera::MoveToPosition(engine::Vector3 position, engine::Vector3, float time) {
  if (_freeState && engine::SqrLength(position - Place().Position()) > 1) {
    BeginMove(CameraState::AutoMoving, position, time);
  }
}

// Replaces a move under way: the new one starts from the present position with its time at zero.
void BattleSceneCamera::BeginMove(CameraState state, engine::Vector3 position, float time) {
  _move = {.from = Place().Position(), .to = position, .seconds = time};
  _cameraState = state;
}

void BattleSceneCamera::Shake(float delta, float amount, float decrease) {
  if (_shakeTime <= 0) {  // or the camera would stay where the first shake had thrown it
    _originalPosition = Place().Position();
  }
  // The time is used up at the rate of the decrease, so a delta of 1 with a decrease of 2 shakes
  // for half a second.
  _shakeTime = delta;
  _shakeAmout = amount;
  _shakeFadeDecrease = decrease;
}

// Writes the unshaken position too; otherwise the next frame of a shake would put the camera back
// and undo the move.
void BattleSceneCamera::Settle(engine::Vector3 position) {
  Place().SetPosition(position);
  _originalPosition = position;
}

// Shifts the camera so that the ground point under the fingers stays there. If it lay at z 10
// before the zoom and z 12 after, the camera moves by -2. In the free state the clamp has the last
// word, so the point may slip at the limits.
void BattleSceneCamera::AdjustPositionAfterZooming(engine::Vector3 beforePivot, engine::Vector3 afterPivot) {
  const engine::Vector3 position = Place().Position() + beforePivot - afterPivot;
  Settle(_freeState ? CorrectTargetPosition(position) : position);
}

void BattleSceneCamera::OnDrag(const DragGesture& dragGesture) {
  if (!enableDragging || !_freeState) {
    return;
  }
  // Raised before the check below, so a drag that can't move the camera still ends the automatic
  // view.
  RaiseEvent(AutoViewEvent(false));
  if (_cameraState == CameraState::Pinching || _cameraState == CameraState::FocusMoving) {
    return;
  }
  if (dragGesture.phase == GesturePhase::Started) {
    StopGlide();
    _cameraState = CameraState::Dragging;
  } else if (dragGesture.phase == GesturePhase::Updated) {
    const engine::Vector3 old = Place().Position();
    // Moves by the ground distance between the finger's last and present points, which keeps the
    // ground under the finger.
    Settle(CorrectTargetPosition(old - GetWorldHitPoint(dragGesture.position) +
                                 GetWorldHitPoint(dragGesture.lastPosition)));
    // Passes on the distance actually covered after clamping, so a drag against the limit adds no
    // movement to the glide.
    FollowDrag(_originalPosition - old);
  } else {
    _cameraState = CameraState::Sliding;
  }
}

void BattleSceneCamera::OnPinch(const PinchGesture& gesture) {
  if (gesture.phase != GesturePhase::Started && gesture.phase != GesturePhase::Updated) {
    BeginSpringBack(Size());
    _cameraState = CameraState::RestoreZooming;
    return;
  }
  _cameraState = CameraState::Pinching;
  _currentGesturePositon = gesture.position;
  // Has to be taken before the size changes, as the same screen point meets other ground
  // afterwards. It also serves the spring back once the fingers are gone.
  _worldPositionBeforeZoom = GetWorldHitPoint(gesture.position);
  ZoomAroundPinch(Pinch(Size(), gesture));
}

void BattleSceneCamera::ZoomAroundPinch(float size) {
  // The size must be set first, because the hit point in the next line is measured with it.
  SetSize(size);
  AdjustPositionAfterZooming(_worldPositionBeforeZoom, GetWorldHitPoint(_currentGesturePositon));
}

// The order matters: the last shake is taken back, then the state moves the camera, then the new
// place is recorded and shaken again. Sliding passes into RestoreZooming and that into Idle, so a
// released drag also ends with the size within its limits.
void BattleSceneCamera::OnFrame() {
  if (!_ownerScene) {
    return;
  }
  if (_cameraAnimator->IsEnabled()) {
    BlendIntoOpening();
  }
  if (_shakeTime > 0) {
    Place().SetPosition(_originalPosition);  // moves go on as if nothing shook
  }
  // A move would cut the size's return short, and leave it beyond its limits.
  if (_freeState && EnableAutoView && _cameraState != CameraState::RestoreZooming) {
    FollowFighting();
  }
  const float delta = engine::Time::Delta();
  if (_cameraState == CameraState::Sliding) {
    if (const auto way = Glide(delta)) {
      Settle(CorrectTargetPosition(Place().Position() + *way));
    } else {
      _cameraState = CameraState::RestoreZooming;  // the drag may have cut the size's return short
    }
  } else if (_cameraState == CameraState::RestoreZooming) {
    if (const auto size = SpringBack(Size(), delta)) {
      _worldPositionBeforeZoom = GetWorldHitPoint(_currentGesturePositon);  // the view may have moved on
      ZoomAroundPinch(*size);
    } else {
      _cameraState = CameraState::Idle;
    }
  } else if (_cameraState == CameraState::FocusMoving || _cameraState == CameraState::AutoMoving) {
    AdvanceMove(delta);
  }
  if (_shakeTime > 0) {
    _originalPosition = Place().Position();
    AdvanceShake(delta);
  }
}

// Adds the part of the gap that is still open to the clip's position. With a gap of 10 that is 10
// at the start, 5 halfway and 0 at the end. It relies on the animator setting the position anew
// each frame, or the parts would add up.
void BattleSceneCamera::BlendIntoOpening() {
  if (_cameraState == CameraState::FocusMoving) {
    _cameraState = CameraState::Idle;  // or both would move it
  }
  const float share = engine::Evaluate(engine::Ease::InOutQuad, _cameraAnimator->NormalizedTime());
  Settle(Place().Position() + _awayFromOpening * (1 - share));
}

// The argument names the camp to leave out, so 1 yields camp 0's troops. Called each frame, it
// restarts the half-second move from the present place: at 0.02 seconds a frame, the camera covers
// about 4% of the remaining way each time and slows down as it gets near.
void BattleSceneCamera::FollowFighting() {
  const std::vector<Troop*> own = _ownerScene->ForemostEnemiesOf(1);
  const std::vector<Troop*> other = _ownerScene->ForemostEnemiesOf(0);
  if (!own.empty() && !other.empty()) {
    const engine::Vector3 middle = (own.front()->Position() + other.front()->Position()) / 2.0f;
    MoveToPosition(middle - _defaultOffset, engine::Vector3(0), SecondsToFollow);
  }
}

void BattleSceneCamera::AdvanceMove(float delta) {
  _move.passed += delta;
  // A move of zero seconds is over at once, so the division below isn't reached with zero.
  const bool isOver = _move.passed >= _move.seconds;
  const engine::Vector3 position =
      isOver ? _move.to : engine::Lerp(_move.from, _move.to, _move.passed / _move.seconds);
  Place().SetPosition(_cameraState == CameraState::AutoMoving ? CorrectTargetPosition(position) : position);
  if (isOver) {
    _cameraState = CameraState::Idle;
  }
}

void BattleSceneCamera::AdvanceShake(float delta) {
  _shakeTime -= delta * _shakeFadeDecrease;
  // The last step lands exactly on the unshaken position.
  Place().SetPosition(_shakeTime > 0
                          ? Place().Position() + engine::SharedRandom().InsideUnitSphere() * _shakeAmout
                          : _originalPosition);
}
