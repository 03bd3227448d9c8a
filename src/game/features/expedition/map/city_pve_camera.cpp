// The camera moves sideways only, and never beyond the map's ends.
#include "game/features/expedition/map/city_pve_camera.h"

#include <algorithm>

#include "engine/input/input.h"
#include "engine/scene/component_type.h"
#include "engine/screen.h"
#include "engine/time.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/ground_constant.h"
#include "game/features/kingdom/mini_map/mini_map_utils.h"

using engine::Vector3;

// Moves an orthographic camera along a wide map by drags, by the glide after them, or by an eased
// move to a target. The camera's state decides who is in charge: OnDrag leads from Dragging to
// Sliding, the one-argument MoveToWorld sets Switching, and OnFrame carries the last two on until
// Idle. Place sets the position and tells listeners that the view has changed.
REGISTER_COMPONENT(CityPVECamera);

void CityPVECamera::OnAwake() {
  // This has to come first, as the half width below is computed from the camera's size.
  _engineCamera = Object().Get<engine::Camera>();
  const Vector3 place = BrimBehaviour::Place().Position();
  // With its center half a view from 0, the camera starts with its left edge at the map's left
  // end.
  BrimBehaviour::Place().SetPosition({GetVisiableHalfWidth(), place.y, place.z});
}

const engine::Plane& CityPVECamera::GetBasePlane() const {
  return KingdomConstant::GROUND_PLANE;
}

float CityPVECamera::GetVisiableHalfWidth() const {
  // The orthographic size is half the visible height, so times the aspect ratio it gives half the
  // width: 540 on a screen of 1920 by 1080 gives 960. The casts avoid an integer division.
  return Size() * static_cast<float>(engine::Screen::Width()) / static_cast<float>(engine::Screen::Height());
}

std::array<Vector3, 4> CityPVECamera::GetCorners() const {
  return MiniMapUtils::GetWorldCorners(*_engineCamera, BrimBehaviour::Place().Position().y);
}

engine::Rect CityPVECamera::GetViewport() const {
  const auto corners = GetCorners();
  // The extremes are sought per axis, so the order of the corners doesn't matter.
  const auto [left, right] = std::ranges::minmax(corners, {}, &Vector3::x);
  const auto [bottom, top] = std::ranges::minmax(corners, {}, &Vector3::y);
  return {left.x, bottom.y, right.x - left.x, top.y - bottom.y};
}

Vector3 CityPVECamera::CorrectTargetPosition(Vector3 target) const {
  // The cap keeps the clamp's lower bound from passing its upper one. With a half width of 900, x
  // stays within 900 and 4900; with 3500 both bounds become 2900 and the camera rests in the
  // middle.
  const float half = std::min(GetVisiableHalfWidth(), MapWidth / 2);
  return {std::clamp(target.x, half, MapWidth - half), target.y, 0};
}

void CityPVECamera::Place(Vector3 position) {
  BrimBehaviour::Place().SetPosition(position);
  RaiseEvent(EventConstant::CITY_PVE_VIEW_CHANGED);
}

void CityPVECamera::LookAt(Vector3 position) {
  Place(CorrectTargetPosition({position.x, BrimBehaviour::Place().Position().y, 0}));
}

void CityPVECamera::MoveToWorld(Vector3 point, bool constraint) {
  // The state is left alone, which lets OnFrame use this for the steps of an eased move.
  Place(constraint ? CorrectTargetPosition(point) : point);
}

void CityPVECamera::MoveToWorld(Vector3 point) {
  m_CameraState = CameraState::Switching;
  // Nothing moves yet; OnFrame does the steps. The target is corrected here because those steps
  // are taken without a constraint.
  _targetPos = CorrectTargetPosition(point);
}

void CityPVECamera::OnDrag(const DragGesture& gesture) {
  if (gesture.phase == GesturePhase::Ended) {
    // Whatever holds the camera: the windows get their layer back.
    GestureManager::Instance().RemoveIgnoreLayer(engine::SceneObject::LayerUI);
  }
  // A drag during an eased move is dropped, or the two would pull the camera in different
  // directions.
  const bool isHeld = m_CameraState == CameraState::Zooming || m_CameraState == CameraState::Switching;
  if (isHeld || engine::Input::Scroll() != 0) {
    return;
  }
  if (gesture.phase == GesturePhase::Started) {
    // The glide of an earlier drag must not mix with the new one.
    StopGlide();
    m_CameraState = CameraState::Dragging;
    // The levels on the map don't stop the finger.
    GestureManager::Instance().AddIgnoreLayer(engine::SceneObject::LayerUI);
  } else if (gesture.phase == GesturePhase::Updated) {
    const Vector3 place = BrimBehaviour::Place().Position();
    // The visible height is twice the size, so this turns pixels into map units: a size of 540 on
    // 1080 pixels makes one unit per pixel. The minus lets the map follow the finger.
    const Vector3 way = -gesture.delta * (2 * Size() / static_cast<float>(engine::Screen::Height()));
    Place(CorrectTargetPosition({place.x + way.x, place.y, 0}));
    FollowDrag({way.x, 0, way.y});
  } else {
    m_CameraState = CameraState::Sliding;
  }
}

void CityPVECamera::OnFrame() {
  const engine::Vector2 screen(engine::Screen::Width(), engine::Screen::Height());
  const bool isOther = std::exchange(_screen, screen) != screen;
  // The two exchanges delay the correction by a frame: a new size in frame 10 sets the flag, and
  // frame 11 reads it and corrects the position.
  if (std::exchange(_isOtherScreen, isOther)) {  // by now the interface has taken on its size, too
    LookAt(BrimBehaviour::Place().Position());
  }
  const Vector3 place = BrimBehaviour::Place().Position();
  if (m_CameraState == CameraState::Switching) {
    // A share of the remaining way is covered per frame, so the move slows down near its end. The
    // one-argument overload would just set the target again.
    MoveToWorld(engine::Lerp(place, _targetPos, engine::Time::FixedDelta * MOVE_SPEED), false);
    const Vector3 left = BrimBehaviour::Place().Position() - _targetPos;
    if (std::abs(left.x) < SWITCH_THRESHOLD && std::abs(left.z) < SWITCH_THRESHOLD) {
      m_CameraState = CameraState::Idle;
    }
  } else if (m_CameraState == CameraState::Sliding) {
    // Without a value the glide is over, and the camera comes to rest.
    if (const auto way = Glide(engine::Time::Delta())) {
      Place(CorrectTargetPosition({place.x + way->x, place.y + way->y, 0}));
    } else {
      m_CameraState = CameraState::Idle;
    }
  }
}
