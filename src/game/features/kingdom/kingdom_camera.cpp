// Drags, glides and pinches over the kingdom map.
#include "game/features/kingdom/kingdom_camera.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/component_type.h"
#include "engine/scene/transform.h"
#include "engine/screen.h"
#include "engine/time.h"
#include "framework/ui/ui_manager.h"
#include "game/features/kingdom/grid/grid_map_system.h"

// Moves and sizes the camera over the map, from gestures and from motions that go on by
// themselves. OnDrag and OnPinch shift the view at once and leave their mark in _cameraState;
// OnFrame then carries on the follow, the glide and the spring back of the zoom. OnLateFrame comes
// last and pulls the middle of the view back to the kingdoms. A follow target goes first: while
// one is set, drags are ignored and pinches change just the size.
REGISTER_COMPONENT(KingdomCamera);

using engine::Vector3;

void KingdomCamera::Describe(engine::ComponentDescription<KingdomCamera>& type) {
  DescribeGlide(type);
  DescribeZoom(type);
  type.Field("mainCamera", &KingdomCamera::_mainCamera);
  type.Field("marchCamera", &KingdomCamera::_marchCamera);
  type.Field("focusTime", &KingdomCamera::focusTime);
  type.Field("focusZoom", &KingdomCamera::focusZoom);
}

void KingdomCamera::OnAwake() {
  if (!_mainCamera) _mainCamera = Object().GetInChildren<engine::Camera>(true);
}

void KingdomCamera::SetSize(float size) {
  if (_mainCamera) _mainCamera->orthographicSize = size;
  if (_marchCamera) _marchCamera->orthographicSize = size;
}

void KingdomCamera::SetFollowTarget(Ref<engine::Transform> target) {
  _followTarget = target;
  _approachTime = focusTime;
  // Idle ends a glide that is under way, so it doesn't resume when the target is set to none.
  _cameraState = CameraState::Idle;
}

Vector3 KingdomCamera::GetWorldHitPoint(Vector3 screenPosition) const {
  if (!_mainCamera) return Vector3(0);
  // A point beyond the edge counts as the nearest pixel: on a screen 1080 wide, x = 1200 becomes
  // 1079. A ray that misses the plane gives the origin.
  const engine::Vector2 point(std::clamp(screenPosition.x, 0.0f, engine::Screen::Width() - 1.0f),
                              std::clamp(screenPosition.y, 0.0f, engine::Screen::Height() - 1.0f));
  return GetBasePlane().Cross(_mainCamera->ScreenRay(point)).value_or(Vector3(0));
}

Vector3 KingdomCamera::GetLookAtPosition() const {
  return GetWorldHitPoint({engine::Screen::Width() * 0.5f, engine::Screen::Height() * 0.5f, 0});
}

void KingdomCamera::Move(Vector3 way) {
  engine::Transform& place = _mainCamera->Place();
  place.SetPosition(place.Position() + way);
}

void KingdomCamera::LookAt(Vector3 position) {
  if (!_mainCamera) return;
  const Vector3 now = GetLookAtPosition();
  // The camera's direction stays the same, so its point on the ground moves as far as the camera
  // does. The height is kept.
  Move({position.x - now.x, 0, position.z - now.z});
}

void KingdomCamera::Follow(Vector3 target, float delta) {
  // The share grows as time runs out: with 0.3 s left and frames of 0.1 s it is 1/3, 1/2 and then
  // 1, three equal steps to a target that stands still. Later frames take 1 and stay on the
  // target.
  const float share = delta < _approachTime ? delta / _approachTime : 1;
  _approachTime -= delta;
  LookAt(engine::Lerp(GetLookAtPosition(), target, share));
}

void KingdomCamera::AutoSliding(Vector3 velocity) {
  SetGlideVelocity(velocity);
  _cameraState = CameraState::Sliding;
}

engine::Tween KingdomCamera::MakeRoomFor(const engine::Transform& window, engine::Vector2 from,
                                         engine::Vector2 to, float leftBars) const {
  constexpr float Seconds = 0.3f;
  const engine::Camera& interface = *UIManager::Instance().UICamera();
  const engine::Vector2 min(interface.WorldToScreen(window.ToWorld({from, 0})));
  const engine::Vector2 max(interface.WorldToScreen(window.ToWorld({to, 0})));
  const engine::Vector2 screen(engine::Screen::Width(), engine::Screen::Height());
  // Positive where the window has to move to larger screen coordinates, negative for smaller ones.
  // On a screen 1000 wide with leftBars at 0.02, a left edge at -80 lacks 20 - (-80) = 100 pixels.
  const engine::Vector2 lack = glm::max(screen * engine::Vector2(leftBars, 0.13f) - min, engine::Vector2(0)) -
                               glm::max(max - screen * engine::Vector2(0.91f, 0.8f), engine::Vector2(0));
  if (!_mainCamera || lack == engine::Vector2(0)) return {};
  const Vector3 way = GetWorldHitPoint({screen / 2.f, 0}) - GetWorldHitPoint({screen / 2.f + lack, 0});
  engine::Transform& eye = _mainCamera->Place();
  return engine::TweenPosition(eye, eye.Position() + way, Seconds).SetEase(engine::Ease::OutQuad);
}

void KingdomCamera::OnDrag(const DragGesture& gesture) {
  if (!_mainCamera || !enableDragging || _followTarget || _cameraState == CameraState::Pinching) return;
  switch (gesture.phase) {
    case GesturePhase::Started:
      StopGlide();
      _cameraState = CameraState::Dragging;
      break;
    case GesturePhase::Updated: {
      // Last place minus present one: the camera makes up for the finger's way, and the ground
      // stays under it.
      const Vector3 way = GetWorldHitPoint(gesture.lastPosition) - GetWorldHitPoint(gesture.position);
      Move(way);
      FollowDrag(way);
      break;
    }
    default:
      _cameraState = CameraState::Sliding;
      break;
  }
}

void KingdomCamera::OnPinch(const PinchGesture& gesture) {
  if (!_mainCamera) return;
  if (gesture.phase != GesturePhase::Started && gesture.phase != GesturePhase::Updated) {
    // While following, the updates have clamped the size already, so no spring back is begun.
    if (_followTarget) return;
    BeginSpringBack(Size());
    _cameraState = CameraState::Idle;
    return;
  }
  const float size = Pinch(Size(), gesture);
  if (_followTarget) {
    SetSize(std::clamp(size, minSize, maxSize));
    return;
  }
  _cameraState = CameraState::Pinching;
  _currentGesturePositon = gesture.position;
  // Has to be taken before the size changes, or ZoomAroundPinch would find no difference to make
  // up.
  _worldPositionBeforeZoom = GetWorldHitPoint(gesture.position);
  ZoomAroundPinch(size);
}

void KingdomCamera::ZoomAroundPinch(float size) {
  SetSize(size);
  Move(_worldPositionBeforeZoom - GetWorldHitPoint(_currentGesturePositon));
}

void KingdomCamera::OnFrame() {
  _frameSync = engine::Time::FrameCount();
  if (!_mainCamera) return;
  if (_followTarget) {
    Follow(_followTarget->Position(), engine::Time::Delta());
  } else if (_cameraState == CameraState::Sliding) {
    if (const auto way = Glide(engine::Time::Delta(), GetLookAtPosition())) {
      Move(*way);
    } else {
      _cameraState = CameraState::Idle;
    }
  }
  if (const auto size = SpringBack(Size(), engine::Time::Delta())) {
    _worldPositionBeforeZoom = GetWorldHitPoint(_currentGesturePositon);  // the view may have moved on
    ZoomAroundPinch(*size);
  }
}

void KingdomCamera::OnLateFrame() {
  if (_frameSync != engine::Time::FrameCount()) return;
  // Brings the march camera to the main one's size, even if that was set on the camera directly.
  SetSize(Size());
  if (const auto map = gridMap.lock(); map && _mainCamera) LookAt(map->GetClosestPoint(GetLookAtPosition()));
}
