/*
 * Carries out what the tile buttons promise, apart from the processors that decide which buttons
 * to show. Most functions take the tapped tile, pull the place, owner or row out of it and hand
 * them to a module or a window. Some actions first ask a gate such as AreTroopsAtHome or
 * CanStartRally and quietly end when it refuses. Two finish later, after a dialog or a server
 * answer, and so carry copies of what they need from the tile.
 */
#include "game/features/map_actions/processors/tile_actions.h"

#include "data/config/items.h"
#include "data/db/kingdom_map.h"
#include "game/base/item_constant.h"
#include "game/base/module_refer.h"
#include "game/features/alliance/alliance_module.h"
#include "game/features/alliance_territory/parameters.h"
#include "game/features/inventory/inventory_module.h"
#include "game/features/kingdom/kingdom_mediator.h"
#include "game/features/march/march_module.h"
#include "game/features/march/march_utils.h"
#include "game/features/march/selection/march_ui_params.h"
#include "game/features/military/radar/parameters.h"
#include "game/features/military/rally/parameters.h"
#include "game/features/military/rally/rally_module.h"
#include "game/features/player/player_module.h"
#include "game/ui/kit.h"
#include "game/ui/whereabouts.h"
#include "net/requests/item.h"

void TileActions::OpenMarchPanel(const TappedTile& tile, MarchDatabaseCell::EnumType type, int64_t targetId) {
  ModuleRefer::MarchModule().OpenMarchPanel(
      MarchUtils::GenerateStartMarchParameter(tile.location, type, tile.type, targetId));
}

void TileActions::AttackOwner(const TappedTile& tile) {
  OpenMarchPanel(tile, MarchDatabaseCell::EnumType::attack, tile.owner);
}

// The kingdom is narrowed to 32 bits to build the coordinate for the check, while the window gets
// the parameter unchanged.
void TileActions::OpenRallyPreparation(const RallyPrepareParameter& rally) {
  const Coordinate target(static_cast<int32_t>(rally.K), rally.X, rally.Y);
  if (ModuleRefer::RallyModule().CanStartRally(target)) {
    Open<RallyPrepareMediator>(rally);
  }
}

// Only a city names an opponent; for other types it is 0 and the place and type describe the
// target.
void TileActions::PrepareRally(const TappedTile& tile) {
  const Coordinate& place = tile.location;
  OpenRallyPreparation({.K = place.K,
                        .X = place.X,
                        .Y = place.Y,
                        .Opponent = tile.type == TileType::City ? tile.owner : 0,
                        .TileType = static_cast<int32_t>(tile.type)});
}

void TileActions::OnScout(const TappedTile& tile) {
  Open<ScoutConfirmUIMediator>({.mapData = tile.row});
}

void TileActions::OnPlayerProfile(const TappedTile& tile) {
  if (tile.row) ModuleRefer::PlayerModule().ViewPlayerInfo(tile.row->owner_id, {});
}

void TileActions::OnRecall(const TappedTile& tile) {
  if (tile.row) ModuleRefer::MarchModule().RecallMarch(tile.row->kid, tile.row->march_id);
}

// A single march with the player's uid is enough to fail. The toast is part of the call, so use it
// when the player is really trying to move, not to peek at the state.
bool TileActions::AreTroopsAtHome() {
  const bool isAnyOut = DBRefer::MarchDatabase().Any(
      [uid = ModuleRefer::PlayerModule().Uid()](const MarchDatabaseCell& march) { return march.uid == uid; });
  if (isAnyOut) Toast("toast_relocate_marches_out");
  return !isAnyOut;
}

void TileActions::OnJoinKingdom(const TappedTile& tile) {
  const auto* item = ConfigRefer::ItemlistConfig().Find(ItemName::ITEM_BEGINNERTELE);
  // The tests run left to right and stop at the first failure, so the toast about marches appears
  // only once the transfer is allowed and the item is configured.
  if (!ModuleRefer::PlayerModule().CheckTransferKingdom(true) || !item || !AreTroopsAtHome()) return;
  Ask("id_uppercase_enter_zone", "zone_enter_new_zone_random_confirm", 0, item->LocName())
      .OnYes([item = item->InternalId, kid = tile.location.K] {
        ModuleRefer::InventoryModule().UseItemNotBagView(
            std::make_shared<ItemUseNewbieTeleportParameter>(item, 1, kid), {});
      });
}

// Does nothing when no kingdom map is found.
void TileActions::OnAdvancedTeleport(const TappedTile& tile) {
  if (const auto map = KingdomMediator::Find()) map->BeginAdvancedTeleport(tile.tileCoords);
}

// The list is fetched first and the window opens in the answer. By then the player may have gone
// elsewhere, so the whereabouts noted at the press must still be the same.
void TileActions::OnPlaceBuilding(const TappedTile& tile) {
  ModuleRefer::AllianceModule().GetAllianceBuildingList(
      {}, [place = tile.tileCoords, here = Whereabouts()](bool success, const BaseServiceResponse&) {
        if (success && here.IsSame()) Open<AllianceBuildingUIMediator>({.mapTileParam = place});
      });
}

// The test for a positive id matters: a tile without a row and a player without an alliance would
// otherwise both compare as 0 and count as allies.
bool TileActions::IsAlly(const TappedTile& tile) {
  const int64_t alliance = tile.row ? tile.row->AllianceID() : 0;
  return alliance > 0 && alliance == ModuleRefer::PlayerModule().AllianceID();
}
