// Moves the view over the board, and keeps it there.
#include "game/features/kingdom/world_map/world_map_camera.h"

#include "engine/physics/raycast.h"
#include "engine/screen.h"
#include "engine/time.h"
#include "framework/core/event_manager.h"
#include "framework/core/n_logger.h"
#include "game/base/kingdom_events.h"
#include "game/features/kingdom/camera_utils.h"
#include "game/features/kingdom/world_map/world_map_wonder_tile.h"

// Turns drags, pinches and taps into moves and zooms of an orthographic camera over the board.
// Position changes go through Move, which holds the view within the bounds and raises the viewport
// event that the board uses to place its tiles. A zoom sets the size first and then moves, so that
// the limits and the event use the new size. Each frame continues the spring back after a pinch
// and watches for a changed aspect.
REGISTER_COMPONENT(WorldMapCamera);

using engine::Vector2;
using engine::Vector3;

// Half the width and half the height: size 4 at an aspect of 1.5 reaches 6 units sideways and 4 up
// and down.
Vector3 WorldMapCamera::HalfView() const {
  return {Size() * EngineCamera()->Aspect(), Size(), 0};
}

void WorldMapCamera::UpdateViewport(Vector3 center) const {
  RaiseEvent(WorldMapViewportChangedEvent({{center.x, center.y, 0}, HalfView()}));
}

// Limits the centre, not the edges: with bounds from -10 to 10 and a half view of 6, the centre
// stays between -4 and 4. Depth is left as it is. The event goes out even if the position is
// unchanged.
Vector3 WorldMapCamera::ConstrainViewport(Vector3 position) const {
  const Vector3 lowest = _cameraBounds.Min() + HalfView();
  const Vector3 highest = _cameraBounds.Max() - HalfView();
  // A view that is wider than the board has its ends the wrong way round.
  for (int axis = 0; axis < 2; ++axis) {
    position[axis] = position[axis] < lowest[axis] ? lowest[axis] : std::min(position[axis], highest[axis]);
  }
  UpdateViewport(position);
  return position;
}

void WorldMapCamera::UpdateCameraBounds(const engine::Bounds& bounds) {
  _cameraBounds = bounds;
  UpdateViewport(Place().Position());
}

std::optional<Vector3> WorldMapCamera::GetWorldHitPoint(Vector2 point) const {
  const Vector2 screen(engine::Screen::Width(), engine::Screen::Height());
  if (point.x < 0 || point.y < 0 || point.x >= screen.x || point.y >= screen.y) return std::nullopt;
  return CameraUtils::HitPoint(*EngineCamera(), GetBasePlane(), point);
}

void WorldMapCamera::CenterOnPosition(Vector3 targetPosition) {
  const Vector2 middle(engine::Screen::Width() / 2, engine::Screen::Height() / 2);
  // Near the rim the bounds win, and the target ends up off centre.
  Move(targetPosition - GetWorldHitPoint(middle).value_or(Vector3(0)));
}

void WorldMapCamera::OnDrag(const DragGesture& gesture) {
  const auto from = GetWorldHitPoint(gesture.lastPosition);
  const auto to = GetWorldHitPoint(gesture.position);
  if (gesture.phase != GesturePhase::Updated || !from || !to) return;
  // The view goes against the finger: a drag from 2 to 5 moves it by -3, which keeps the grabbed
  // place under the finger.
  Move(*from - *to);
  const Vector3 now = Place().Position();
  NLogger::Log("Transform position: ({0}, {1}, {2})", now.x, now.y, now.z);
}

void WorldMapCamera::OnPinch(const PinchGesture& gesture) {
  if (gesture.phase != GesturePhase::Started && gesture.phase != GesturePhase::Updated) {
    BeginSpringBack(Size());
  } else if (const auto place = GetWorldHitPoint(gesture.position)) {
    _currentGesturePositon = gesture.position;
    // Noted before the size changes, because ZoomAroundPinch brings this place back under the
    // fingers.
    _worldPositionBeforeZoom = *place;
    ZoomAroundPinch(Pinch(Size(), gesture));
  }
}

void WorldMapCamera::ZoomAroundPinch(float size) {
  SetSize(size);
  // If the noted place is at 10 and the fingers point at 8 after the zoom, the view moves by 2.
  // Without a hit the way is zero, but Move still applies the bounds and tells the board.
  Move(_worldPositionBeforeZoom -
       GetWorldHitPoint(_currentGesturePositon).value_or(_worldPositionBeforeZoom));
}

void WorldMapCamera::OnFrame() {
  // The stored aspect starts at 0, so the first frame counts as a change too.
  if (const float aspect = EngineCamera()->Aspect(); std::exchange(_aspect, aspect) != aspect) {
    Move(Vector3(0));  // a wider screen shows more kingdoms
  }
  if (const auto size = SpringBack(Size(), engine::Time::Delta())) {
    // The view may have moved on.
    _worldPositionBeforeZoom = GetWorldHitPoint(_currentGesturePositon).value_or(_worldPositionBeforeZoom);
    ZoomAroundPinch(*size);
  }
}

void WorldMapCamera::OnClick(const TapGesture& gesture) {
  if (IsSpringingBack()) return;
  const auto hit = engine::Raycast(EngineCamera()->ScreenRay(gesture.position));
  if (auto* tile = hit ? hit->collider->Get<WorldMapWonderTile>() : nullptr) tile->OnClick();
}
