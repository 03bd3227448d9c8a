/*
 * Brings the player to the spot of an opened treasure map. InternalGoto looks up the map's row,
 * closes dialogs and popups and moves to its location; on arrival OnArrived judges the tile there.
 * A taken tile makes the intelligence module change the place, with InternalGoto as the callback,
 * so the trip starts over. A free one gets a mark if it has none and is then clicked.
 */
#include "game/features/map_actions/intelligence/treasure_hunt.h"

#include "data/db/bookmark.h"
#include "data/db/kingdom_map.h"
#include "framework/ui/ui_manager.h"
#include "game/base/module_refer.h"
#include "game/base/scene_refer.h"
#include "game/features/kingdom/grid/grid_map_system.h"
#include "game/features/kingdom/kingdom_map_utils.h"
#include "game/features/kingdom/kingdom_mediator.h"
#include "game/features/kingdom/kingdom_scene.h"
#include "game/features/kingdom/tiles/map_tile.h"
#include "game/features/map_actions/intelligence/intelligence_module.h"
#include "game/features/player/player_module.h"
#include "game/shell/goto_utils.h"

namespace {

MapTile* TileAt(const Coordinate& location) {
  const KingdomScene* scene = SceneRefer::KingdomScene();
  return scene && scene->GridMap() ? scene->GridMap()->GetReferenceAt(location) : nullptr;
}

bool IsDigSpot(const MapTile& tile) {
  return tile.Type() == TileType::DigMonsterAim || tile.Type() == TileType::DigMonster;
}

// On a dig spot resource_amt holds the map's id: for mapId 7 a mark carrying 7 is free to use, one
// carrying 8 is taken. Elsewhere only None and Terrain count as free.
bool IsTaken(const MapTile& tile, int64_t mapId) {
  return IsDigSpot(tile) ? tile.Row()->resource_amt != mapId
                         : tile.Type() != TileType::None && tile.Type() != TileType::Terrain;
}

void OnArrived(const Coordinate& location, int64_t mapId) {
  IntelligenceModule& intelligence = ModuleRefer::IntelligenceModule();
  MapTile* tile = TileAt(location);
  if (!tile) return;
  if (IsTaken(*tile, mapId)) {
    intelligence.ChangePlace(mapId, &TreasureHunt::InternalGoto);
    return;
  }
  // The monster that has just won may still be shown there.
  if (tile->Type() == TileType::DigMonster) KingdomMapUtils::ClearKingdomMapCell(location);
  // Looked up again, since the clearing above may have changed what the tile holds.
  if (!IsDigSpot(*TileAt(location))) intelligence.CreateBunkerAim(location, mapId);
  if (const auto map = KingdomMediator::Find()) map->OnClick(TileAt(location));
}

}  // namespace

void TreasureHunt::InternalGoto(int64_t map_id) {
  const auto treasure = DBRefer::TreasureMapDatabase().FindCell(ModuleRefer::PlayerModule().Uid(), map_id);
  if (!treasure) return;
  UIManager::Instance().CloseAll(UIMediatorType::Dialog | UIMediatorType::Popup);
  GotoUtils::GotoMapLocation(treasure->Location(), [map_id](const Coordinate& location, engine::Vector3) {
    OnArrived(location, map_id);
  });
}
