// What each step of a cut scene does.
#include "game/features/dungeon/exploration/cut_scene_nodes.h"

#include "engine/time.h"
#include "framework/core/event_manager.h"
#include "framework/core/n_logger.h"
#include "framework/core/sound_manager.h"
#include "game/base/dungeon_events.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/dungeon/exploration/beast_dungeon_camera.h"
#include "game/features/dungeon/exploration/dungeon_cruise_controller.h"
#include "game/features/dungeon/exploration/dungeon_mediator.h"
#include "game/features/dungeon/maze/dungeon_grid.h"
#include "game/features/dungeon_run/map/minimap_system.h"

using engine::Time;
using engine::Vector3;

namespace cut_scene {

namespace {

constexpr float LongestWalk = 5;  // seconds

/// The last room of a type, -1 without one.
int32_t FindRoom(const DungeonGrid& grid, DungeonRoomType type) {
  int32_t found = -1;
  for (const auto& [index, room] : grid.AllRooms()) {
    if (room->type == type) found = index;
  }
  return found;
}

}  // namespace

void Delay::Start() {
  _isEnd = false;
  _startTime = Time::Now();
}

void Delay::Update() {
  // Strictly more than DeltaTime has to pass: a pause of 0.5 begun at 10.0 ends with the first
  // Update after 10.5.
  _isEnd = Time::Now() - _startTime > DeltaTime;
}

void MoveCamera::Start() {
  _isEnd = false;
  _startTime = Time::Now();
  // Both ends of the glide are fixed here, so it stays a straight line even if something else
  // moves the camera meanwhile.
  _targetPos = Mediator().DungeonGrid().GetRoomPosition(_cutScene.RoomIndex);
  _startPos = Mediator().BeastDungeonCamera().GetLookAtPosition();
}

void MoveCamera::Update() {
  const float passed = Time::Now() - _startTime;
  if (passed > DeltaTime) {
    _isEnd = true;
  } else {
    // The share of the way follows the clock, not the number of frames: 0.25 seconds into a glide
    // of 0.75, the camera looks at a third of the way.
    Mediator().BeastDungeonCamera().FocusOn(engine::Lerp(_startPos, _targetPos, passed / DeltaTime), 0.5f);
  }
}

// The last Update moves nothing once the time is over, so the glide may have stopped just short;
// this puts the view exactly on the room.
void MoveCamera::End() {
  Mediator().BeastDungeonCamera().FocusOn(_targetPos, KeepTime);
}

void ClearFog::Act() {
  Mediator().ClearFog(_cutScene.RoomIndex);
}

void CutNodeCloseDoor::Act() {
  ::DungeonGrid& grid = Mediator().DungeonGrid();
  grid.CloseDoor(grid.RoomIndex2Coord(_cutScene.RoomIndex));
  SoundManager::Instance().Create(PrefabPathConstant::SFX_DUNGEON_MAP_ROOM_DOOR, nullptr);
}

void CutNodeOpenRoom::Act() {
  RaiseEvent(DungeonSkillExploreRoom(_cutScene.RoomIndex, true));
}

void DisplayHighLightOnMinimap::Act() {
  BeastDungeonMinimapSystem::HighLight(Mediator().DungeonGrid().GetRoomPosition(_cutScene.RoomIndex));
}

void FindEntranceRoom::Act() {
  _cutScene.RoomIndex = FindRoom(Mediator().DungeonGrid(), DungeonRoomType::Entrance);
  // A failed search does not stop the chain. RoomIndex is then -1, which Walk::Room takes for the
  // room the squad stands in.
  if (_cutScene.RoomIndex < 0) {
    NLogger::Error("can not find entrance room");
  }
}

void FindNextRoom::Act() {
  _cutScene.RoomIndex = FindRoom(Mediator().DungeonGrid(), DungeonRoomType::Next);
  if (_cutScene.RoomIndex < 0) {
    NLogger::Error("can not find next room");
  }
}

void PlayOpenAnim::Act() {
  RaiseEvent(BeastDungeonNextAnimationEvent(_cutScene.RoomIndex));
  SoundManager::Instance().Create(PrefabPathConstant::SFX_DUNGEON_MAP_FLOOR_DOOR, nullptr);
}

// Asks the controller each time and keeps no flag of its own, so the step is over at its first
// check when a beast is there already.
bool WaitBeastCreate::IsEnd() const {
  return Mediator().DungeonCruiseController().HasBeastCreate();
}

int32_t Walk::Room() const {
  const ::DungeonMediator& mediator = Mediator();
  return _cutScene.RoomIndex != -1 ? _cutScene.RoomIndex
                                   : mediator.DungeonGrid()
                                         .GetCell(mediator.DungeonCruiseController().CurrentPosition())
                                         .RoomIndex();
}

// Pulls the goal back by one cell along the straight line from the leader: with cells of 2, a
// target 5 away gives a point 3 away. Within one unit the target is returned as it is, which also
// keeps a zero vector from being normalized.
Vector3 Walk::StopBefore(Vector3 target) const {
  const Vector3 from = Mediator().DungeonCruiseController().CurrentPosition();
  const Vector3 way = target - from;
  return engine::SqrLength(way) > 1
             ? from + engine::Normalized(way) * (glm::length(way) - Mediator().DungeonGrid().GridCellSize())
             : target;
}

void Walk::Start() {
  // Steps are reused when a scene is played again, so the old end has to be cleared before the new
  // order is given.
  _isEnd = false;
  _startTime = Time::Now();
  CutSceneParameter move;
  move.targetPos = Target();
  move.OnComplete = Delegate<void(bool)>::While(this, [this](bool hasArrived) {
    // An arrival after the time limit is ignored, so OnArrived cannot act once the scene has gone
    // on to a later step.
    if (hasArrived && !_isEnd) {
      OnArrived();
      _isEnd = true;
    }
  });
  Mediator().DungeonCruiseController().ExecuteCutScene(move);
}

void Walk::Update() {
  // The `|=` keeps an end that the arrival has set between two ticks. The limit frees the scene
  // when no stop is reported, as when Move2Pos refuses the order during a fight.
  _isEnd |= Time::Now() - _startTime > LongestWalk;
}

Vector3 BackToDoor::Target() {
  const ::DungeonGrid& grid = Mediator().DungeonGrid();
  const int32_t room = Room();
  // Takes the first door found in the order of AllDoorDirections, not the nearest one.
  for (const DoorDirection direction : AllDoorDirections) {
    const DungeonDoor* door =
        room < 0 ? nullptr : grid.dungeonDoorManager().GetDoor(grid.RoomIndex2Coord(room), direction);
    if (door) {
      return StopBefore(grid.GetCellCenter(grid.dungeonDoorManager().GetDoorCenter(*door)));
    }
  }
  // Without a room or a door the goal is the squad's own place, so the scene can go on.
  return Mediator().DungeonCruiseController().CurrentPosition();
}

Vector3 MoveToRoomCenter::Target() {
  return StopBefore(Mediator().DungeonGrid().GetRoomPosition(Room()));
}

Vector3 RotateToDoor::Target() {
  // Kept for OnArrived, which turns the squad to the room's middle. The walk itself is only 1.5
  // units long, and a walk ended by the time limit skips the turn.
  _targetPos = Mediator().DungeonGrid().GetRoomPosition(Room());
  const Vector3 from = Mediator().DungeonCruiseController().CurrentPosition();
  return from + engine::Normalized(_targetPos - from) * 1.5f;
}

void RotateToDoor::OnArrived() {
  Mediator().DungeonCruiseController().LookAtPos(_targetPos);
}

}  // namespace cut_scene
