// Moves and zooms the view of the city.
#include "game/features/city/city_camera.h"

#include "engine/animation/tween.h"
#include "engine/scene/component_type.h"
#include "engine/scene/transform.h"
#include "engine/screen.h"
#include "engine/time.h"
#include "game/base/ground_constant.h"
#include "util/format/math_utils.h"

REGISTER_COMPONENT(CityCamera);

using engine::Vector3;

void CityCamera::Describe(engine::ComponentDescription<CityCamera>& type) {
  type.Field("camera", &CityCamera::_camera);
  type.Field("boundary", &CityCamera::boundary);
  type.Field("enableDragging", &CityCamera::enableDragging);
  type.Field("damping", &CityCamera::damping);
  type.Field("strength", &CityCamera::strength);
  type.Field("smoothing", &CityCamera::smoothing);
  type.Field("enablePinch", &CityCamera::enablePinch);
  type.Field("deltaFactor", &CityCamera::deltaFactor);
  type.Field("minSize", &CityCamera::minSize);
  type.Field("maxSize", &CityCamera::maxSize);
  type.Field("normalSize", &CityCamera::normalSize);
  type.Field("sizeBuffer", &CityCamera::sizeBuffer);
  type.Field("slidingTolerance", &CityCamera::slidingTolerance);
  type.Field("zoomDuration", &CityCamera::zoomDuration);
  type.Field("zoomTolerance", &CityCamera::zoomTolerance);
  type.Field("focusZoom", &CityCamera::focusZoom);
  type.Field("focusTime", &CityCamera::focusTime);
}

void CityCamera::OnAwake() {
  if (!_camera) {
    _camera = Object().GetInChildren<engine::Camera>(true);
  }
  if (_camera) {
    UpdateCameraRect();
  }
}

void CityCamera::SetSize(float size) {
  if (_camera) {
    _camera->orthographicSize = size;
  }
}

void CityCamera::SetInteractiveState(bool state) {
  enableDragging = state;
  SetColliderStates(state ? _defaultEventMask : 0);
}

void CityCamera::SetColliderStates(uint32_t mask) {
  if (_camera) {
    _camera->tapLayers = mask;
  }
}

engine::Plane CityCamera::GetBasePlane() const {
  return CityConstant::GROUND_PLANE;
}

Vector3 CityCamera::GetWorldHitPoint(Vector3 screenPosition) const {
  if (!_camera) {
    return Vector3(0);
  }
  const engine::Plane ground = GetBasePlane();
  const engine::Ray ray = _camera->ScreenRay(engine::Vector2(screenPosition));
  if (const auto distance = ground.Raycast(ray)) {
    return ray.At(*distance);
  }
  const engine::Ray reverse{ray.origin, -ray.direction};
  const auto distance = ground.Raycast(reverse);
  return distance ? reverse.At(*distance) : Vector3(0);
}

Vector3 CityCamera::GetLookAtPosition() const {
  return GetWorldHitPoint({engine::Screen::Width() * 0.5f, engine::Screen::Height() * 0.5f, 0});
}

void CityCamera::UpdateCameraRect() {
  const float distance = std::abs(GetBasePlane().DistanceTo(CameraPlace().Position()));
  const auto corners = _camera->Corners(distance);
  _cameraRect = {glm::distance(corners[0], corners[3]), glm::distance(corners[0], corners[1])};
}

Vector3 CityCamera::CorrectTargetPosition(Vector3 targetPos) const {
  const engine::Vector2 room = glm::max(engine::Vector2(0), (boundary - _cameraRect) * 0.5f);
  return {std::clamp(targetPos.x, -room.x, room.x), std::clamp(targetPos.y, -room.y, room.y), targetPos.z};
}

Vector3 CityCamera::GetCorrectPos(Vector3 targetPos) {
  if (_camera) {
    UpdateCameraRect();
  }
  return CorrectTargetPosition(targetPos);
}

void CityCamera::LookAt(Vector3 position) {
  if (!_camera) {
    return;
  }
  const Vector3 now = GetLookAtPosition();
  const Vector3 target = CorrectTargetPosition({position.x, position.y, now.z});

  _move.Stop();  // of an earlier request: it would pull the other way, and end this one's time
  _move = engine::TweenPosition(CameraPlace(), CameraPlace().Position() + (target - now), focusTime * 2)
              .SetEase(engine::Ease::OutExpo)
              .OnComplete(Delegate<void()>::While(this, [this] { isBusy = false; }));
  isBusy = true;
}

void CityCamera::OnDrag(const DragGesture& gesture) {
  if (!_camera || !enableDragging || _cameraState == CameraState::Pinching) {
    return;
  }
  switch (gesture.phase) {
    case GesturePhase::Started:
      _slidingVelocity = Vector3(0);
      _cameraState = CameraState::Dragging;
      break;
    case GesturePhase::Updated: {
      // What is under the finger stays there.
      const Vector3 way = GetWorldHitPoint(gesture.position) - GetWorldHitPoint(gesture.lastPosition);
      const Vector3 old = CameraPlace().Position();
      CameraPlace().SetPosition(CorrectTargetPosition(old - way));
      _slidingVelocity = (CameraPlace().Position() - old) * smoothing;
      break;
    }
    default:
      _cameraState = CameraState::Sliding;
      break;
  }
}

void CityCamera::OnPinch(const PinchGesture& gesture) {
  if (!_camera || !enablePinch) {
    return;
  }
  if (gesture.phase != GesturePhase::Started && gesture.phase != GesturePhase::Updated) {
    _zoomTarget = std::clamp(Size(), minSize, maxSize);
    _zoomVelocity = 0;
    _restoreZooming = true;
    _cameraState = CameraState::Idle;
    return;
  }
  _restoreZooming = false;
  _cameraState = CameraState::Pinching;
  _currentGesturePositon = gesture.position;
  _worldPositionBeforeZoom = GetWorldHitPoint(gesture.position);
  const float diagonal =
      std::hypot(static_cast<float>(engine::Screen::Width()), static_cast<float>(engine::Screen::Height()));
  const float change = gesture.delta * deltaFactor / diagonal * (maxSize - minSize);
  SetSize(std::clamp(Size() - change, minSize - sizeBuffer, maxSize + sizeBuffer));
  AdjustPositionAfterZooming(_worldPositionBeforeZoom, GetWorldHitPoint(_currentGesturePositon));
}

void CityCamera::AdjustPositionAfterZooming(Vector3 beforePivot, Vector3 afterPivot) {
  const Vector3 position = CameraPlace().Position() - (afterPivot - beforePivot);
  UpdateCameraRect();
  CameraPlace().SetPosition(CorrectTargetPosition(position));
}

void CityCamera::OnFrame() {
  if (!_camera) {
    return;
  }
  if (_cameraState == CameraState::Sliding) {
    Slide();
  }
  if (_restoreZooming) {
    RestoreZoom();
  }
}

void CityCamera::Slide() {
  if (glm::dot(_slidingVelocity, _slidingVelocity) > slidingTolerance) {
    const Vector3 way = MathUtils::Dampen(_slidingVelocity, damping, strength, engine::Time::Delta());
    CameraPlace().SetPosition(CorrectTargetPosition(CameraPlace().Position() + way));
  } else {
    _cameraState = CameraState::Idle;
    _slidingVelocity = Vector3(0);
  }
}

/// Brings the size back to its range like a spring; what was between the fingers stays there.
void CityCamera::RestoreZoom() {
  if (std::abs(Size() - _zoomTarget) < zoomTolerance) {
    _restoreZooming = false;
    return;
  }
  SetSize(engine::SmoothDamp(Size(), _zoomTarget, _zoomVelocity, zoomDuration, engine::Time::Delta(),
                             maxSize - minSize));
  AdjustPositionAfterZooming(_worldPositionBeforeZoom, GetWorldHitPoint(_currentGesturePositon));
}
