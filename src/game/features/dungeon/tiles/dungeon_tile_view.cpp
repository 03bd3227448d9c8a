// Views of tiles and their pools.
#include "game/features/dungeon/tiles/dungeon_tile_view.h"

// Passes calls on a view to its assets in the order in which they were added, and fills the two
// factories with one pool for each listed type. A type that isn't listed has no pool, so Create
// gives null for it and the caller must cope with a tile without a view.
void DungeonTileView::Show() {
  for (const auto& asset : _assets) asset->Show(*this);
}

void DungeonTileView::Hide() {
  for (const auto& asset : _assets) asset->Hide();
}

void DungeonTileView::Refresh() {
  for (const auto& asset : _assets) asset->Refresh();
}

void DungeonTileView::OnEnable() {
  for (const auto& asset : _assets) asset->Enable();
}

void DungeonTileView::OnDisable() {
  for (const auto& asset : _assets) asset->Disable();
}

void DungeonTileView::OnSightChanged() {
  for (const auto& asset : _assets) asset->OnSightChanged();
}

DungeonCellTileViewFactory::DungeonCellTileViewFactory() {
  AddPool<DungeonCellTileViewWall>(DungeonCellType::Wall);
  AddPool<DungeonCellTileViewBlock>(DungeonCellType::Block);
  AddPool<DungeonCellTileViewDecorate>(DungeonCellType::Decorate);
  AddPool<DungeonCellTileViewDoor>(DungeonCellType::Door);
  AddPool<DungeonCellTileViewTreasure>(DungeonCellType::Treasure);
  AddPool<DungeonCellTileViewTreasureDoor>(DungeonCellType::TreasureDoor);
  AddPool<DungeonCellTileViewTreasureDoorL>(DungeonCellType::TreasureDoorL);
  AddPool<DungeonCellTileViewTreasureDoorR>(DungeonCellType::TreasureDoorR);
  AddPool<DungeonCellTileViewGear>(DungeonCellType::Gear);
  // Plain floor still needs a view, for its drain and border.
  AddPool<DungeonCellTileViewWalkable>(DungeonCellType::Walkable);
}

DungeonRoomTileViewFactory::DungeonRoomTileViewFactory() {
  AddPool<DungeonRoomTileViewNone>(DungeonRoomType::None);
  // Shares the view class of None but has a pool of its own, so views must go back under the type
  // they were created for.
  AddPool<DungeonRoomTileViewNone>(DungeonRoomType::Treasure);
  AddPool<DungeonRoomTileViewMonster>(DungeonRoomType::Monster);
  AddPool<DungeonRoomTileViewBoss>(DungeonRoomType::Boss);
  AddPool<DungeonRoomTileViewNext>(DungeonRoomType::Next);
  AddPool<DungeonRoomTileViewEntrance>(DungeonRoomType::Entrance);
}
