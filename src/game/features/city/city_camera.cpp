// Moves and zooms the view of the city.
#include "game/features/city/city_camera.h"

#include "engine/animation/tween.h"
#include "engine/scene/component_type.h"
#include "engine/scene/transform.h"
#include "engine/screen.h"
#include "engine/time.h"
#include "game/base/ground_constant.h"

REGISTER_COMPONENT(CityCamera);

using engine::Vector3;

void CityCamera::Describe(engine::ComponentDescription<CityCamera>& type) {
  DescribeGlide(type);
  DescribeZoom(type);
  type.Field("camera", &CityCamera::_camera);
  type.Field("boundary", &CityCamera::boundary);
  type.Field("enableDragging", &CityCamera::enableDragging);
  type.Field("enablePinch", &CityCamera::enablePinch);
  type.Field("focusZoom", &CityCamera::focusZoom);
  type.Field("focusTime", &CityCamera::focusTime);
}

CityCamera::CityCamera() : PinchZoom(4, 6) {
  zoomDuration = 0.1f;
  zoomTolerance = 0.5f;
}

// The scene may have set the camera already; only otherwise is it looked for among the children.
// Storing the aspect here keeps the first frame from taking it for a change of the screen.
void CityCamera::OnAwake() {
  if (!_camera) {
    _camera = Object().GetInChildren<engine::Camera>(true);
  }
  if (_camera) {
    _aspect = _camera->Aspect();
    UpdateCameraRect();
  }
}

void CityCamera::SetSize(float size) {
  if (_camera) {
    _camera->orthographicSize = size;
  }
}

// An empty mask leaves no layer to tap. Pinching has its own switch and isn't touched.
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

// The origin also stands for "no camera" and "the ray misses the ground", so a caller can't tell
// these from a real hit there.
Vector3 CityCamera::GetWorldHitPoint(Vector3 screenPosition) const {
  return _camera ? GetBasePlane().Cross(_camera->ScreenRay(screenPosition)).value_or(Vector3(0)) : Vector3(0);
}

Vector3 CityCamera::GetLookAtPosition() const {
  return GetWorldHitPoint({engine::Screen::Width() * 0.5f, engine::Screen::Height() * 0.5f, 0});
}

// Measures the piece of ground in view, width in x and height in y, at the camera's distance from
// the ground. It needs a camera, and has to run again after each change of size, because the
// limits of movement come from it.
void CityCamera::UpdateCameraRect() {
  const float distance = std::abs(GetBasePlane().DistanceTo(CameraPlace().Position()));
  const auto corners = _camera->Corners(distance);
  _cameraRect = {glm::distance(corners[0], corners[3]), glm::distance(corners[0], corners[1])};
}

// With a boundary of 200 by 100 and a view of 80 by 60, the room is 60 and 20: a target of (75,
// -30) becomes (60, -20). A view larger than the city leaves no room, and the camera stays at 0 on
// that axis.
Vector3 CityCamera::CorrectTargetPosition(Vector3 targetPos) const {
  const engine::Vector2 room = glm::max(engine::Vector2(0), (boundary - _cameraRect) * 0.5f);
  return {std::clamp(targetPos.x, -room.x, room.x), std::clamp(targetPos.y, -room.y, room.y), targetPos.z};
}

Vector3 CityCamera::WayBeyondEdge() const {
  return CameraPlace().Position() - CorrectTargetPosition(CameraPlace().Position());
}

// Lets the camera stay as far outside as it already is, but no farther. With a limit of 60 and the
// camera at 70, `beyond` is 10: a target of 75 ends at 70, while one of 65 is kept, and the next
// move has only 5 left.
Vector3 CityCamera::CorrectMove(Vector3 targetPos, Vector3 beyond) const {
  const Vector3 inside = CorrectTargetPosition(targetPos);
  return glm::clamp(targetPos, inside + glm::min(beyond, Vector3(0)), inside + glm::max(beyond, Vector3(0)));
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
  // The correction applies to the point looked at. The camera itself moves by the difference, so
  // its own height and its offset from that point are kept.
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
      StopGlide();
      _cameraState = CameraState::Dragging;
      break;
    case GesturePhase::Updated: {
      // What is under the finger stays there.
      const Vector3 way = GetWorldHitPoint(gesture.position) - GetWorldHitPoint(gesture.lastPosition);
      const Vector3 old = CameraPlace().Position();
      CameraPlace().SetPosition(CorrectMove(old - way, WayBeyondEdge()));
      // The glide is told how far the camera really went, not the finger. Held at the edge that is
      // nothing.
      FollowDrag(CameraPlace().Position() - old);
      break;
    }
    default:
      // Whatever ends the drag hands over to OnFrame, which glides on until Glide has no more way
      // to give.
      _cameraState = CameraState::Sliding;
      break;
  }
}

void CityCamera::OnPinch(const PinchGesture& gesture) {
  if (!_camera) {
    return;
  }
  if (!enablePinch) {
    if (_cameraState == CameraState::Pinching) {
      _cameraState = CameraState::Idle;  // or no drag would ever move the camera again
    }
    return;
  }
  if (gesture.phase != GesturePhase::Started && gesture.phase != GesturePhase::Updated) {
    // The fingers are gone, but the size may still have to return to its range; OnFrame carries
    // that on while the state is already Idle.
    BeginSpringBack(Size());
    _cameraState = CameraState::Idle;
    return;
  }
  _cameraState = CameraState::Pinching;
  _currentGesturePositon = gesture.position;
  // Taken before the size changes, as ZoomAroundPinch compares it with what the same point of the
  // screen shows afterwards.
  _worldPositionBeforeZoom = GetWorldHitPoint(gesture.position);
  ZoomAroundPinch(Pinch(Size(), gesture));
}

void CityCamera::ZoomAroundPinch(float size) {
  UpdateCameraRect();
  // Has to be measured with the old size. After zooming out, the grown view itself would count as
  // being beyond the edge, and the camera could stay there.
  const Vector3 beyond = WayBeyondEdge();
  SetSize(size);
  const Vector3 position =
      CameraPlace().Position() - (GetWorldHitPoint(_currentGesturePositon) - _worldPositionBeforeZoom);
  // The new size has other limits, and CorrectMove reads them from the rectangle.
  UpdateCameraRect();
  CameraPlace().SetPosition(CorrectMove(position, beyond));
}

/// A wider view would go beyond the city's ground, and a narrower one has farther to go.
void CityCamera::OnOtherScreen() {
  // The height in view doesn't depend on the screen's shape, only the width does: at a height of
  // 60, going from an aspect of 2 to 1.5 narrows the view from 120 to 90. A focused view keeps its
  // place.
  _cameraRect.x = _cameraRect.y * _aspect;
  if (!isFocusMode) {
    CameraPlace().SetPosition(CorrectTargetPosition(CameraPlace().Position()));
  }
}

void CityCamera::OnFrame() {
  if (!_camera) {
    return;
  }
  // The exchange stores the new aspect while the old one is compared, so each change is handled
  // once.
  if (const float aspect = _camera->Aspect(); std::exchange(_aspect, aspect) != aspect) {
    OnOtherScreen();
  }
  if (_cameraState == CameraState::Sliding) {
    if (const auto way = Glide(engine::Time::Delta(), GetLookAtPosition())) {
      CameraPlace().SetPosition(CorrectMove(CameraPlace().Position() + *way, WayBeyondEdge()));
    } else {
      _cameraState = CameraState::Idle;
    }
  }
  if (const auto size = SpringBack(Size(), engine::Time::Delta())) {
    _worldPositionBeforeZoom = GetWorldHitPoint(_currentGesturePositon);  // the view may have moved on
    ZoomAroundPinch(*size);
  }
}
