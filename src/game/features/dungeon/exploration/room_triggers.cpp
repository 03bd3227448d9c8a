// Turns taps and steps into the events that the dungeon's mediator answers.
#include "game/features/dungeon/exploration/room_triggers.h"

#include "engine/input/input.h"
#include "framework/core/gestures/gesture_manager.h"
#include "framework/core/mediator_manager.h"
#include "game/base/dungeon_events.h"
#include "game/features/dungeon/exploration/dungeon_cruise_controller.h"
#include "game/features/dungeon/exploration/dungeon_mediator.h"
#include "game/features/dungeon/exploration/dungeon_utils.h"
#include "game/features/dungeon/exploration/path_finder.h"
#include "game/features/dungeon/maze/dungeon_grid.h"
#include "game/features/dungeon/tiles/dungeon_grid_view.h"

// Turns taps on chests and portals, and bodies entering gears and rooms, into dungeon events.
// SetData hands over the tile and has to come first, as the handlers do nothing without one. Taps
// go through RaiseAt, which raises the event at once when the squad is near, or after a walk that
// has arrived. The triggers for steps raise theirs directly. Room data is only read here; acting
// on it is left to whoever listens.
REGISTER_COMPONENT(DungeonTreasureEventTrigger);
REGISTER_COMPONENT(DungeonGearEventTrigger);
REGISTER_COMPONENT(DungeonPortalEventTrigger);
REGISTER_COMPONENT(DungeonRoomEventTrigger);

namespace {

// With cells of size 2 the reach is 3, and squared distances must stay below 9.
constexpr float ReachInCells = 1.5f;

bool IsPointerOverWidget() {
  return GestureManager::Instance().IsPointerOverGameObject(engine::Input::PointerPosition());
}

template <class Element>
std::shared_ptr<Element> ElementAt(const DungeonCellTile* tile) {
  // Null stands for a missing tile, a missing room and a room without such an element alike.
  const DungeonRoom* room = tile ? tile->GridView().Grid()->GetRoom(tile->GetCell().RoomIndex()) : nullptr;
  return room ? room->GetElement<Element>() : nullptr;
}

/// A walk that begins at `from` ends within reach of the place.
bool LeadsTo(engine::Vector3 place, float reach, engine::Vector3 from, DungeonGrid& grid) {
  // Finding a path is not enough, since it may stop short of the place, so its last waypoint is
  // measured against the reach.
  const auto way = BeastDungeonPathUtils::GetWaypoints(grid, from, place);
  return way && engine::SqrLength(way->back() - place) < reach * reach;
}

/// Raises the event as soon as the squad has come to the place. False when no way leads there.
template <class Event>
bool RaiseAt(engine::Vector3 place, const Event& event, DungeonGrid& grid) {
  const auto mediator = std::dynamic_pointer_cast<DungeonMediator>(
      MediatorManager::Instance().RetrieveMediator(DungeonMediator::NAME));
  // The mediator is tested first because the other checks go through it or make sense only while
  // it exists. A squad without its beasts, or one in battle, can't be sent anywhere.
  if (!mediator || !mediator->DungeonCruiseController().HasBeastCreate() || DungeonMediator::IsInBattle()) {
    return false;
  }
  DungeonCruiseController& squad = mediator->DungeonCruiseController();
  const float reach = ReachInCells * grid.GridCellSize();
  // A squad that already stands within reach needs no walk, and the event comes before this call
  // returns.
  if (engine::SqrLength(squad.CurrentPosition() - place) < reach * reach) {
    RaiseEvent(event);
    return true;
  }
  // Tested before the walk starts, so that the caller can return false and the tap is still free
  // to move the squad.
  if (!LeadsTo(place, reach, squad.CurrentPosition(), grid)) {
    return false;
  }
  CutSceneParameter walk;
  walk.canCancel = true;
  walk.targetPos = place;
  // The event is captured by value: the caller's object is a temporary that is gone when the walk
  // ends. A walk that is broken off before its goal raises nothing.
  walk.OnComplete = [event](bool hasArrived) {
    if (hasArrived) RaiseEvent(event);
  };
  squad.ExecuteCutScene(walk);
  return true;
}

}  // namespace

void DungeonTreasureEventTrigger::SetData(ITile* tile) {
  _tile = dynamic_cast<DungeonCellTile*>(tile);
}

bool DungeonTreasureEventTrigger::ProcessClick() {
  // A tap on a widget is treated like a tile without a chest, so it falls through as not handled.
  const auto chest = IsPointerOverWidget() ? nullptr : ElementAt<DungeonElementTreasure>(_tile);
  if (!chest) {
    return false;
  }
  // The chest was found through this tile, its grid and its room, so all three exist from here on.
  const DungeonGrid& grid = *_tile->GridView().Grid();
  const int32_t room = _tile->GetCell().RoomIndex();
  if (grid.GetRoom(room)->IsFightRoom()) {
    return false;  // the tap sends the squad against its monsters
  }
  // A treasure room with no open door answers with a message, yet returns false, so the tap still
  // counts as a step.
  if (DungeonUtils::IsTreasureRoom(room, grid.DungeonData()) &&
      !grid.dungeonDoorManager().HasDoorOpen(grid.RoomIndex2Coord(room))) {
    Toast("toast_dungeon_treasure_locked");
    return false;
  }
  // Without a way it lies behind walls, and the squad goes as near as it can.
  return RaiseAt(_tile->GetPosition(), BeastDungeonOpenChestEvent(room, chest->rewards),
                 *_tile->GridView().Grid());
}

void DungeonGearEventTrigger::SetData(ITile* tile) {
  _tile = dynamic_cast<DungeonCellTile*>(tile);
}

void DungeonGearEventTrigger::OnTriggerEntered(engine::Collider&) {
  const auto gear = ElementAt<DungeonElementGear>(_tile);
  // The gear is tested first, as its presence proves that the tile and the room exist.
  const bool isGuarded =
      gear && _tile->GridView().Grid()->GetRoom(_tile->GetCell().RoomIndex())->IsFightRoom();
  // A gear raises its event only while it is neither active nor asked for, and no monsters are in
  // its room. Both flags are only read here, so a body that enters again raises the event again
  // until one of them is set elsewhere.
  if (gear && !gear->active && !gear->isAsked && !isGuarded) {
    BeastDungeonTriggerGearEvent event;
    event.sourceRoomIndex = _tile->GetCell().RoomIndex();
    event.targetRoomIndex = gear->targetRoomIndex;
    RaiseEvent(event);
    NLogger::TraceChannel("DungeonGearEventTrigger", "room {0} opens room {1}", event.sourceRoomIndex,
                          event.targetRoomIndex);
  }
}

void DungeonPortalEventTrigger::SetData(ITile* tile) {
  _tile = dynamic_cast<DungeonRoomTile*>(tile);
}

bool DungeonPortalEventTrigger::ProcessClick() {
  if (!_tile || IsPointerOverWidget()) {
    return false;
  }
  DungeonGrid& grid = *_tile->GridView().Grid();
  const int32_t room = grid.RoomCoord2Index(_tile->Location());
  // The order matters: RaiseAt may start a walk, so the room must be known to be open before it is
  // called.
  return grid.dungeonRoomManager().RoomOpened(room) &&  // in the dark a tap is only a step
         RaiseAt(grid.GetRoomPosition(room), BeastDungeonGoNextFloorEvent(room), grid);
}

void DungeonRoomEventTrigger::SetData(ITile* tile) {
  _tile = dynamic_cast<DungeonRoomTile*>(tile);
  auto* volume = Get<engine::BoxCollider>();
  if (_tile && volume) {
    const DungeonGrid& grid = *_tile->GridView().Grid();
    volume->isTrigger = true;
    // The box covers one room and is one cell high. With a pitch of 20 and cells of 2 it measures
    // 20 by 2 by 20, and the centre at height 1 puts its bottom on the floor.
    volume->size = {grid.RoomPitch(), grid.GridCellSize(), grid.RoomPitch()};
    volume->center = {0, grid.GridCellSize() / 2, 0};
  }
}

void DungeonRoomEventTrigger::OnTriggerEntered(engine::Collider& body) {
  // Any body that enters is reported without a test of who it is; listeners have to tell that from
  // event.collider.
  if (_tile && _tile->GridView().Grid()) {
    BeastDungeonEnterTriggerEvent event(_tile->GridView().Grid()->RoomCoord2Index(_tile->Location()));
    event.collider = &body;
    RaiseEvent(event);
    NLogger::TraceChannel("DungeonEventTrigger", "somebody enters room {0}", event.roomIndex);
  }
}
