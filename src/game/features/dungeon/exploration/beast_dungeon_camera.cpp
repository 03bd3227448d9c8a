// Moves, zooms and shakes the dungeon's camera.
#include "game/features/dungeon/exploration/beast_dungeon_camera.h"

#include "engine/math/random.h"
#include "engine/screen.h"
#include "engine/time.h"
#include "game/base/ground_constant.h"
#include "game/features/dungeon/exploration/beast_dungeon_scene.h"
#include "game/features/dungeon/tiles/dungeon_grid_view.h"

using engine::Vector3;

// Keeps the camera at an offset from the ground point in the middle of the screen and moves it by
// shifting that point. Drags, focus and lock set the state and sometimes a lag; OnFrame then works
// off lag, shake and zoom in that order. OnLateFrame pulls the point back to the closest one that
// the grid view allows. Where the camera looks isn't stored but found anew by a ray from its
// present pose.
REGISTER_COMPONENT(BeastDungeonCamera);

void BeastDungeonCamera::Describe(engine::ComponentDescription<BeastDungeonCamera>& type) {
  using Self = BeastDungeonCamera;
  DescribeGlide(type);
  type.Field("spherical", &Self::spherical);
  type.Field("updateCameraPosition", &Self::updateCameraPosition);
  type.Field("zoomDuration", &Self::zoomDuration);
  type.Field("enableDragging", &Self::enableDragging);
}

Vector3 Spherical::Position() const {
  // Azimuth 90, altitude 30 and radius 10 give about (8.66, 5, 0): the height is 10 * sin 30, and
  // the remaining 10 * cos 30 lies along x.
  const double turn = azimuth * glm::pi<double>() / 180;
  const double rise = altitude * glm::pi<double>() / 180;
  return Vector3(radius * std::cos(rise) * std::sin(turn), radius * std::sin(rise),
                 radius * std::cos(rise) * std::cos(turn));
}

void BeastDungeonCamera::OnAwake() {
  _camera = Object().GetInChildren<engine::Camera>(true);
}

engine::Camera* BeastDungeonCamera::EngineCamera() const {
  return _camera.Get();
}

const engine::Plane& BeastDungeonCamera::GetBasePlane() const {
  return KingdomConstant::GROUND_PLANE;
}

Vector3 BeastDungeonCamera::GetWorldHitPoint(Vector3 screenPosition) const {
  const engine::Ray ray = _camera->ScreenRay(engine::Vector2(screenPosition));
  const auto distance = GetBasePlane().Raycast(ray);
  return distance ? ray.At(*distance) : Vector3(0);
}

Vector3 BeastDungeonCamera::GetLookAtPosition() const {
  return GetWorldHitPoint(Vector3(engine::Screen::Width(), engine::Screen::Height(), 0) / 2.0f);
}

void BeastDungeonCamera::LookAt(Vector3 position) {
  // The rotation stays as it is, so shifting the camera by the difference shifts the look-at point
  // by just as much.
  Move(engine::Flat(position - GetLookAtPosition()));
}

void BeastDungeonCamera::FocusOn(Vector3 position, float time) {
  // The time runs from here, so the glide counts too: 1 second with a zoomDuration of 0.2 leaves
  // about 0.8 at the place.
  _focusStartTime = engine::Time::Now();
  _focusDelta = time;
  _cameraState = CameraState::Focus;
  GlideTo(position);
}

void BeastDungeonCamera::EndFocus() {
  _cameraState = CameraState::Idle;
  if (_followTarget) {
    GlideTo(_followTarget->Position());
  }
}

void BeastDungeonCamera::LockCamera(Vector3 position) {
  _cameraState = CameraState::Lock;
  enableDragging = false;
  GlideTo(position);
}

void BeastDungeonCamera::UnlockCamera() {
  EndFocus();
  enableDragging = true;
}

void BeastDungeonCamera::GlideTo(Vector3 position) {
  // Looking at x = 3 with 5 as the goal gives a lag of -2, which UpdateMotion brings to zero
  // within zoomDuration.
  _lag = engine::Flat(GetLookAtPosition() - position);
  _lagTime = zoomDuration;
}

void BeastDungeonCamera::SetRadius(float radius) {
  _sourceRadius = spherical.radius;
  _targetRadius = radius;
  _zoomTime = 0;
  _zooming = true;
}

void BeastDungeonCamera::Shake(float delta, float amount, float decrease) {
  _shakeTime = delta;
  _shakeAmout = amount;
  _shakeFadeDecrease = decrease;
}

void BeastDungeonCamera::SetFollowTarget(engine::Transform* target) {
  _followTarget = target;
  _cameraState = CameraState::Idle;
}

void BeastDungeonCamera::EnableClick(bool enable) {
  _camera->tapLayers = enable ? ~0u : 0;
}

void BeastDungeonCamera::OnDrag(const DragGesture& gesture) {
  if (!enableDragging || _cameraState == CameraState::Focus) {
    return;
  }
  if (gesture.phase == GesturePhase::Started) {
    StopGlide();
    _cameraState = CameraState::Dragging;
  } else if (gesture.phase == GesturePhase::Updated) {
    // Both points are cast from the same pose, before Move. The way leads from the new point to
    // the old one, which keeps the ground under the finger.
    const Vector3 way = GetWorldHitPoint(gesture.lastPosition) - GetWorldHitPoint(gesture.position);
    Move(way);
    FollowDrag(way);
  } else {
    _cameraState = CameraState::Sliding;
  }
}

void BeastDungeonCamera::OnFrame() {
  if (!_camera) {
    return;
  }
  // OnLateFrame compares this number and does nothing in a frame where the motion didn't run.
  _frameSync = engine::Time::FrameCount();
  UpdateMotion();
  UpdateShake();
  UpdateZoom();
  if (std::exchange(updateCameraPosition, false)) {
    ApplySpherical();
  }
}

void BeastDungeonCamera::UpdateMotion() {
  const float delta = engine::Time::Delta();
  // Dividing by the time left keeps the speed even: with 0.2 left and frames of 0.05 the steps are
  // 1/4, 1/3, 1/2 and then all of what remains.
  const Vector3 step = _lag * (delta < _lagTime ? delta / _lagTime : 1);
  _lag -= step;
  _lagTime -= delta;
  if (IsHeld()) {
    Move(-step);
  } else if (_followTarget) {
    // The target may move during the glide, so the shrinking lag is added to its present place.
    LookAt(_followTarget->Position() + _lag);
  } else if (_cameraState == CameraState::Sliding) {
    if (const auto way = Glide(engine::Time::Delta(), GetLookAtPosition())) {
      Move(*way);
    } else {
      _cameraState = CameraState::Idle;
    }
  }
  if (_cameraState == CameraState::Focus && engine::Time::Now() - _focusStartTime > _focusDelta) {
    EndFocus();
  }
}

void BeastDungeonCamera::UpdateShake() {
  if (_shakeTime <= 0) {
    return;
  }
  const Vector3 step = engine::SharedRandom().InsideUnitSphere() * _shakeAmout;
  Move(step);
  _shaken += step;
  // A time of 0.5 with a decrease of 2 is over after 0.25 seconds.
  _shakeTime -= engine::Time::Delta() * _shakeFadeDecrease;
  if (_shakeTime <= 0) {  // only the shaking is taken back: the camera may have moved on meanwhile
    Move(-std::exchange(_shaken, Vector3(0)));
    ApplySpherical();
  }
}

void BeastDungeonCamera::UpdateZoom() {
  if (!_zooming) {
    return;
  }
  _zoomTime += engine::Time::Delta();
  _zooming = _zoomTime <= zoomDuration;
  spherical.radius =
      _zooming ? engine::Lerp(_sourceRadius, _targetRadius, _zoomTime / zoomDuration) : _targetRadius;
  ApplySpherical();
}

void BeastDungeonCamera::ApplySpherical() {
  // Read before the rotation changes, because the ray that finds it depends on the pose.
  const Vector3 lookAt = GetLookAtPosition();
  const Vector3 offset = spherical.Position();
  _camera->Place().SetRotation(engine::LookRotation(-offset));
  _camera->Place().SetPosition(lookAt + offset);
}

void BeastDungeonCamera::OnLateFrame() {
  // What the dungeon itself shows may lie in a room that isn't opened yet.
  if (IsHeld() || _frameSync != engine::Time::FrameCount()) {
    return;
  }
  const auto scene = std::dynamic_pointer_cast<BeastDungeonScene>(_scene.lock());
  if (scene && scene->GridView()) {
    LookAt(scene->GridView()->GetClosestPoint(GetLookAtPosition()));
  }
}
