/*
 * Turns the rows of a search reply into map tiles, nearest to the player's city first, and
 * supplies what a list shows of each: name, icon and distance. Names and icons are looked up in
 * the config tables by resource_id, where resource_type mostly decides which table is meant. A
 * missing config row leads to level 0 or an empty text rather than a failure. GoTo moves the map
 * to a tile and has it highlighted.
 */
#include "game/features/military/search/found_tile.h"

#include <algorithm>
#include <cmath>

#include "data/config/map.h"
#include "data/config/map_block.h"
#include "data/config/npc.h"
#include "data/config/resources.h"
#include "data/db/city.h"
#include "data/tile_type.h"
#include "framework/service/row_layout.h"
#include "game/base/module_refer.h"
#include "game/base/resource_constant.h"
#include "game/base/scene_refer.h"
#include "game/features/kingdom/grid/grid_map_system.h"
#include "game/features/kingdom/grid/static_map_data.h"
#include "game/features/kingdom/kingdom_mediator.h"
#include "game/features/kingdom/kingdom_scene.h"
#include "game/features/kingdom/tiles/map_tile.h"
#include "game/features/march/march_utils.h"
#include "game/features/player/player_module.h"
#include "game/shell/goto_utils.h"
#include "util/localization/i18n.h"

namespace {

// Takes two steps, from the monster's row to the NPC that holds its name and image; null if either
// is missing.
const NpcMonsterConfigCell* MonsterOn(const KingdomMapDatabaseCell& tile) {
  const auto* monster = ConfigRefer::MonsterConfig().Find(tile.resource_id);
  return monster ? monster->MonsterInfo2Cell() : nullptr;
}

std::string LevelAndName(int32_t level, const std::string& name) {
  return Utils::I18N("id_lv_num_type", "0", level, "1", name);
}

// The scene, its map, the tile and the mediator may each be absent; then the highlight is skipped.
void MarkTile(const Coordinate& place) {
  const KingdomScene* scene = SceneRefer::KingdomScene();
  const GridMapSystem* map = scene ? scene->GridMap() : nullptr;
  MapTile* tile = map ? map->GetTileAt(place) : nullptr;
  if (const auto mediator = KingdomMediator::Find(); mediator && tile) {
    mediator->ShowTileHighlight(*tile, KingdomConstant::TILE_HIGHLIGHT_NORMAL);
  }
}

}  // namespace

FoundTile::List FoundTile::Read(const Json& payload) {
  List tiles;
  for (const Json& row : payload.Items()) {
    // `tile` refers to the cell behind the shared pointer, not to the vector's slot, so it doesn't
    // depend on where the vector keeps its elements.
    auto& tile = *tiles.emplace_back(std::make_shared<KingdomMapDatabaseCell>());
    ReadRow(tile.Layout(), &tile, row);
  }
  // Stable, so tiles at the same distance keep the order of the reply. Without a city every
  // distance is 0 and the whole list stays as it came.
  std::ranges::stable_sort(tiles, {}, [](const auto& tile) { return DistanceTo(*tile); });
  return tiles;
}

std::string FoundTile::NameOf(const KingdomMapDatabaseCell& tile) {
  switch (static_cast<TileType>(tile.resource_type)) {
    case TileType::Monster: {
      const auto* monster = ConfigRefer::MonsterConfig().Find(tile.resource_id);
      const auto* npc = MonsterOn(tile);
      return LevelAndName(monster ? monster->Level : 0, npc ? npc->LocalizedName() : "");
    }
    case TileType::GveCamp: {
      const auto* camp = ConfigRefer::GveTileConfigConfig().Find(tile.resource_id);
      return LevelAndName(camp ? camp->TileLevel : 0, Utils::I18N("id_gve_camp"));
    }
    case TileType::Mine: {
      const auto* mine = ConfigRefer::BlockResourceTileConfig().Find(tile.resource_id);
      const auto* place = mine ? mine->BlockTileType2Cell() : nullptr;
      return LevelAndName(mine ? mine->Level : 0, place ? place->LocName() : "");
    }
    default:
      return "";
  }
}

std::string FoundTile::IconOf(const KingdomMapDatabaseCell& tile) {
  if (static_cast<TileType>(tile.resource_type) == TileType::GveCamp) {
    return "sp_icon_raider_camp";
  }
  // Any type but GveCamp is tried as a monster first; the mine icons are reached only if its
  // resource_id finds none.
  if (const auto* npc = MonsterOn(tile)) {
    return npc->Image;
  }
  static const OrderedMap<std::string, std::string> mines = {
      {ResourceConstant::AMMO, "sp_icon_kingdom_derelict_ammo_plant"},
      {ResourceConstant::ENERGY, "sp_icon_kingdom_derelict_energy_plant"},
      {ResourceConstant::MATERIAL, "sp_icon_kingdom_derelict_material_plant"},
      {ResourceConstant::GOLD, "sp_icon_kingdom_derelict_vault"}};
  const auto* mine = ConfigRefer::BlockResourceTileConfig().Find(tile.resource_id);
  const auto* resource = mine ? mine->ResourceType2Cell() : nullptr;
  return resource ? mines.Get(resource->Id) : "";
}

int32_t FoundTile::DistanceTo(const KingdomMapDatabaseCell& tile) {
  const auto& city = ModuleRefer::PlayerModule().City();
  const int32_t unitsPerTile = ModuleRefer::StaticMapDataModule().PvPTerrains().UnitsPerTileX;
  // Without a city there is nothing to measure from, and a zero unit size would divide by zero;
  // both give 0.
  if (!city || unitsPerTile == 0) {
    return 0;
  }
  const auto home = MarchUtils::CenterOfThing(city->Location(), TileType::City, 0);
  const auto there = MarchUtils::CenterOfThing(tile.Location(), static_cast<TileType>(tile.resource_type), 0);
  // Converts map units between the centres into whole tiles. With 256 units per tile and an offset
  // of 768 by 1024, the root is 1280 and the result 5. Under the default rounding mode halves go
  // to the even number, so 2.5 becomes 2.
  return static_cast<int32_t>(
      std::nearbyint(std::sqrt(engine::SqrLength(there - home)) / static_cast<float>(unitsPerTile)));
}

void FoundTile::GoTo(const KingdomMapDatabaseCell& tile) {
  // The tile is marked from the callback, with the place handed to it, and not straight after the
  // call, when the map may not have moved yet.
  GotoUtils::GotoMapLocation(tile.Location(),
                             [](const Coordinate& place, engine::Vector3) { MarkTile(place); });
}
