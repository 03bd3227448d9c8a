// Shows the state of chests, switches and the ways between floors.
#include "game/features/dungeon/exploration/room_mediators.h"

#include "engine/physics/collider.h"
#include "game/features/dungeon/maze/dungeon_grid.h"
#include "game/features/dungeon/tiles/dungeon_grid_view.h"
#include "util/scene/object_helpers.h"
#include "util/ui/brim_utils.h"

// Makes a tile's template match the state of its room by showing and hiding named child objects.
// OnAwake looks the parts up and SetData uses them, so OnAwake has to run first. SetData casts the
// tile to the type it needs, reads the room through it and leaves the room's data untouched. The
// state is read at that moment, so a later change shows after the next SetData.
REGISTER_COMPONENT(DungeonTreasureMediator);
REGISTER_COMPONENT(DungeonGearMediator);
REGISTER_COMPONENT(DungeonPlatformMediator);
REGISTER_COMPONENT(DungeonMinimap);

namespace {

// A failed cast ends here as a null room, so callers need one test for both cases.
const DungeonRoom* RoomOf(const DungeonCellTile* tile) {
  return tile ? tile->GridView().Grid()->GetRoom(tile->GetCell().RoomIndex()) : nullptr;
}

}  // namespace

Ref<engine::SceneObject> DungeonTileMediator::Part(const char* name) const {
  engine::SceneObject* part = Utils::FindChild(&Object(), name);
  if (!part) {
    NLogger::Error("{0} has no {1}", Object().Name(), name);
  }
  return part;
}

void DungeonTreasureMediator::OnAwake() {
  _spin = Part("p_spin");
  _normal = Part("p_normal");
  _spining = Part("p_spining");
}

void DungeonTreasureMediator::SetData(ITile* tile) {
  _tile = dynamic_cast<DungeonCellTile*>(tile);
  const DungeonRoom* room = RoomOf(_tile);
  const auto chest = room ? room->GetElement<DungeonElementTreasure>() : nullptr;
  // A tile whose room has no chest keeps its parts as they were. Without a cell tile the code goes
  // on with a null chest, which hides _normal and _spin and shows _spining.
  if (_tile && !chest) {
    return;
  }
  const bool isClosed = chest && !chest->active;
  BrimUtils::SetVisible(_normal, isClosed);
  BrimUtils::SetVisible(_spining, !isClosed);
  BrimUtils::SetVisible(_spin, chest && chest->active);
}

void DungeonGearMediator::OnAwake() {
  _inactive = Part("p_latform_inactive");
  _active = Part("p_platform_active");
  _collider = Part("p_collider");
}

void DungeonGearMediator::SetData(ITile* tile) {
  _tile = dynamic_cast<DungeonCellTile*>(tile);
  const DungeonRoom* room = RoomOf(_tile);
  // Without a gear all three parts stay as they are.
  if (const auto gear = room ? room->GetElement<DungeonElementGear>() : nullptr) {
    BrimUtils::SetVisible(_active, gear->active);
    BrimUtils::SetVisible(_inactive, !gear->active);
    BrimUtils::SetVisible(_collider, !gear->active);
  }
}

void DungeonPlatformMediator::OnAwake() {
  _collider = Part("p_collider");
  _openEffect = Part("p_vfx_ray_1");
}

void DungeonPlatformMediator::SetData(ITile* tile) {
  _tile = dynamic_cast<DungeonRoomTile*>(tile);
  const DungeonRoom* room = _tile ? _tile->GetRoom() : nullptr;
  // _collider is dereferenced below, so a template that lacks the part must stop here.
  if (!room || !_collider) {
    return;
  }
  // The entrance leads only into this floor, and a boss guards the way on.
  const bool isFree = room->type == DungeonRoomType::Next;
  // The object and the collider component on it follow the same flag: both are on for a room of
  // type Next and off for other types.
  BrimUtils::SetVisible(_collider, isFree);
  if (auto* collider = _collider->Get<engine::Collider>()) {
    collider->SetEnabled(isFree);
  }
}

void DungeonPlatformMediator::DisplayOpenEffect(bool open) {
  BrimUtils::SetVisible(_openEffect, open);
}
