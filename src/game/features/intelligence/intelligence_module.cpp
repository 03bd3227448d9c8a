// The marks of treasure maps on the kingdom map.
#include "game/features/intelligence/intelligence_module.h"

#include "framework/core/game_facade.h"
#include "game/base/module_catalogue.h"
#include "game/base/scene_refer.h"
#include "game/features/kingdom/grid_map_system.h"
#include "game/features/kingdom/kingdom_map_module.h"
#include "game/features/kingdom/kingdom_scene.h"
#include "game/features/kingdom/map_tile.h"
#include "game/shell/scene_states.h"

REGISTER_MODULE(IntelligenceModule);

namespace {

/// Whether the player is in the kingdom, and its tile at that place is of one of two types.
bool IsShownTileOf(const Coordinate& location, TileType one, TileType other) {
  const KingdomScene* scene =
      GameFacade::Instance().GameStateMachine().IsIn<KingdomState>() ? SceneRefer::KingdomScene() : nullptr;
  const MapTile* tile = scene && scene->GridMap() ? scene->GridMap()->GetReferenceAt(location) : nullptr;
  return tile != nullptr && (tile->Type() == one || tile->Type() == other);
}

}  // namespace

void IntelligenceModule::CreateBunkerAim(const Coordinate& location, int64_t mapId) {
  if (IsShownTileOf(location, TileType::None, TileType::Terrain)) {
    KingdomMapModule::SetKingdomMapCell(location, 1, 1, static_cast<int32_t>(TileType::DigMonsterAim), 0,
                                        mapId);
    _bunkers.push_back(location);
  }
}

void IntelligenceModule::ClearBunkers() {
  for (const Coordinate& location : std::exchange(_bunkers, {})) {
    if (IsShownTileOf(location, TileType::DigMonsterAim, TileType::DigMonster)) {
      KingdomMapModule::ClearKingdomMapCell(location);
    }
  }
}
