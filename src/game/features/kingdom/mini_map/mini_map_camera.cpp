// Drags, glides and flights over the mini map.
#include "game/features/kingdom/mini_map/mini_map_camera.h"

#include "engine/input/input.h"
#include "engine/physics/raycast.h"
#include "engine/time.h"
#include "game/base/module_refer.h"
#include "game/features/kingdom/camera_utils.h"
#include "game/features/kingdom/mini_map/mini_map_controller.h"
#include "game/features/kingdom/mini_map/mini_map_markers.h"
#include "game/features/kingdom/mini_map/mini_map_scene.h"
#include "game/features/kingdom/world_map/world_module.h"
#include "game/shell/goto_utils.h"

REGISTER_COMPONENT(MiniMapCamera);

using engine::Vector2;
using engine::Vector3;

namespace {

constexpr float LandingZ = -50;
constexpr float DescentSeconds = 0.3f;

}  // namespace

// The corners are taken at the camera's distance from the base plane, so they show how much of the
// map is in view at the present height.
std::array<Vector3, 4> MiniMapCamera::GetCorners() const {
  return MiniMapUtils::GetWorldCorners(*EngineCamera(),
                                       std::abs(GetBasePlane().DistanceTo(Place().Position())));
}

engine::Collider* MiniMapCamera::Pick(Vector3 position) const {
  const auto hit = engine::Raycast(EngineCamera()->ScreenRay(position));
  return hit ? hit->collider : nullptr;
}

Vector3 MiniMapCamera::GetWorldHitPoint(Vector3 screenPosition) const {
  // A ray that misses the plane counts as a hit at the world's origin.
  return CameraUtils::HitPoint(*EngineCamera(), GetBasePlane(), screenPosition).value_or(Vector3(0));
}

// Keeps the view within the outer area around the centre kingdom. The camera may leave the middle
// by half of what the area exceeds the view: an area 30 wide and a view of 10 leave 10 to either
// side. The offset is turned into the camera's own axes, limited there in x and y, and turned back
// with its depth unchanged.
Vector3 MiniMapCamera::CorrectTargetPosition(Vector3 target) const {
  const Vector3 origin = Center ? Center->Place().Position() : Vector3(0);
  const std::array<Vector3, 4> corners = GetCorners();
  const Vector2 seen(glm::distance(corners[0], corners[3]), glm::distance(corners[0], corners[1]));
  // A view larger than the area would give a negative leeway and so a clamp with crossed ends. At
  // zero the camera is held in the middle.
  const Vector2 leeway = glm::max(Vector2(0), (MiniMapSystem::Outter - seen) * 0.5f);
  const Vector3 middle = origin + Vector3(MiniMapSystem::Inner * Vector2(0.5f, -0.5f), 0);
  const Vector3 away = glm::inverse(Place().Rotation()) * (target - middle);
  return Place().Rotation() * Vector3(glm::clamp(Vector2(away), -leeway, leeway), away.z) + middle;
}

void MiniMapCamera::MoveTo(int32_t tileX, int32_t tileY) {
  MoveToWorld(Center ? Center->ConvertXYToWorldPoint(tileX, tileY)
                     : MiniMapController::ConvertKXYToWorldPoint(0, 0, tileX, tileY),
              true);
}

// Keeps the height. Flights pass false for the constraint, since their goal may lie beyond the
// leeway around the present centre.
void MiniMapCamera::MoveToWorld(Vector2 point, bool constraint) {
  const Vector3 target(point, Place().Position().z);
  Place().SetPosition(constraint ? CorrectTargetPosition(target) : target);
}

void MiniMapCamera::SwitchKingdom(Vector2 worldPoint, Delegate<void()> callback) {
  // Stops a running Descend, which would otherwise pull the camera towards its own goal. From here
  // on OnFrame moves it through Switch, and the callback runs on arrival.
  StopAllRoutines();
  _newCenter = worldPoint;
  _switchCallback = std::move(callback);
  m_CameraState = CameraState::Switching;
}

// The check for Center also protects OnClick and Aim, which dereference it.
bool MiniMapCamera::TakesGestures() const {
  return Center && m_CameraState != CameraState::Zooming && m_CameraState != CameraState::Switching;
}

void MiniMapCamera::OnClick(const TapGesture& gesture) {
  if (!TakesGestures()) return;
  // A tap during a glide stops it and still counts as a click.
  if (m_CameraState == CameraState::Sliding) {
    StopGlide();
    m_CameraState = CameraState::Idle;
  }
  const engine::Collider* tapped = Pick(gesture.position);
  if (!tapped) return;
  if (auto* arrow = tapped->Get<MiniMapArrow>()) {
    arrow->OnClick();
    return;
  }
  // Besides returning the tile, this sets _hitpoint, the goal of Descend.
  _coordinate = Aim(tapped->Object(), gesture.position);
  const MapDimensions& map = ModuleRefer::StaticMapDataModule().Terrains();
  if (_coordinate.K != Kingdom->k || _coordinate.X < 0 || _coordinate.X >= map.TilesPerMapX ||
      _coordinate.Y < 0 || _coordinate.Y >= map.TilesPerMapY) {
    return;
  }
  // The location moves even if the jump is then refused with a toast.
  Center->MoveLocationTo(_coordinate);
  if (!GotoUtils::IsGotoKingdomActiveWithToast()) return;
  // Set before the routine starts, so that no gesture interferes with the descent.
  m_CameraState = CameraState::Zooming;
  StartRoutine(Descend());
}

// A landmark with a tile type answers with its own location, wherever on it the tap fell. One
// without a type lends only its position, and the tile is worked out from that as for bare ground.
Coordinate MiniMapCamera::Aim(engine::SceneObject& tapped, Vector3 screenPosition) {
  auto* mark = tapped.Get<MiniMapLandMark>();
  _hitpoint = mark ? mark->Place().Position() : GetWorldHitPoint(screenPosition);
  if (mark && mark->tileType != TileType::None) {
    mark->PlayClick();
    return mark->Location();
  }
  const MapDimensions& map = ModuleRefer::StaticMapDataModule().Terrains();
  return MiniMapUtils::KingdomLocalPosition2TilesCoord(Center->Place().ToLocal(_hitpoint), Kingdom->k,
                                                       map.TilesPerMapX, map.TilesPerMapY);
}

void MiniMapCamera::OnDrag(const DragGesture& gesture) {
  if (!TakesGestures() || engine::Input::Scroll() != 0) return;
  if (gesture.phase == GesturePhase::Updated) {
    const Vector3 from = Place().Position();
    // Moves the camera against the finger, so that the ground stays under it: if the point below
    // goes from x 3 to x 5, the camera goes by -2.
    LookAt(from - GetWorldHitPoint(gesture.position) + GetWorldHitPoint(gesture.position - gesture.delta));
    // Measured after LookAt, so the glide follows the way the camera really went and not the
    // finger's.
    FollowDrag(Place().Position() - from);
  } else if (gesture.phase == GesturePhase::Started) {
    StopGlide();
    m_CameraState = CameraState::Dragging;
  } else {
    m_CameraState = CameraState::Sliding;
  }
}

void MiniMapCamera::OnFrame() {
  const float aspect = EngineCamera()->Aspect();
  if (std::exchange(_aspect, aspect) != aspect && TakesGestures()) {
    LookAt(Place().Position());  // a wider view may go beyond the neighbours
  }
  if (m_CameraState == CameraState::Switching) Switch();
  if (m_CameraState != CameraState::Sliding) return;
  if (const auto way = Glide(engine::Time::Delta())) {
    LookAt(Place().Position() + *way);
  } else {
    m_CameraState = CameraState::Idle;
  }
}

void MiniMapCamera::FlyTowards(Vector2 point) {
  // Covers a fixed share of the remaining way, so the flight slows towards its end: a share of 0.1
  // turns 10 into 9 and then 8.1. It does not land exactly, hence the thresholds in the callers.
  MoveToWorld(glm::mix(Vector2(Place().Position()), point, engine::Time::FixedDelta * MOVE_SPEED), false);
}

void MiniMapCamera::Switch() {
  FlyTowards(_newCenter);
  const Vector2 rest = glm::abs(Vector2(Place().Position()) - _newCenter);
  if (rest.x >= SWITCH_THRESHOLD || rest.y >= SWITCH_THRESHOLD) return;
  // The state is reset and the callback taken out before it runs, so it may itself call
  // SwitchKingdom without being overwritten afterwards.
  m_CameraState = CameraState::Idle;
  std::exchange(_switchCallback, {})();
}

engine::Routine MiniMapCamera::Descend() {
  do {
    co_await engine::NextFixedStep();
    FlyTowards(_hitpoint);
    Vector3 position = Place().Position();
    // FlyTowards leaves z alone, so the height is eased here on its own. _zoomVelocity carries the
    // speed from step to step.
    position.z =
        engine::SmoothDamp(position.z, LandingZ, _zoomVelocity, DescentSeconds, engine::Time::FixedDelta);
    Place().SetPosition(position);
  } while (std::abs(Place().Position().z - LandingZ) >= ZOOM_THRESHOLD);
  m_CameraState = CameraState::End;
  OnClicked(_coordinate);
}
