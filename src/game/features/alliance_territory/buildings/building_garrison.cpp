/*
 * Decides what each row of a building's garrison offers the player, and carries out his choice.
 * OnFeed turns a troop into option flags through OptionsFor and draws its march if it has one; the
 * click handlers later read the same troop back through Item(). Recalling and sending home use the
 * march without a null test, so they rely on the free row not offering them. Joining needs only
 * the tile, from which it finds the building again.
 */
#include "game/features/alliance_territory/buildings/building_garrison.h"

#include "data/db/kingdom_map.h"
#include "framework/core/n_logger.h"
#include "game/base/module_refer.h"
#include "game/features/alliance/alliance_module.h"
#include "game/features/alliance_territory/buildings/alliance_building_utils.h"
#include "game/features/march/details/troop_parts.h"
#include "game/features/march/march_module.h"
#include "game/features/player/player_module.h"

REGISTER_PART(AllianceFortressTroop);

namespace {

/// The leader commands everybody, an officer those below him.
bool MaySendHome(const MarchDatabaseCell& march) {
  const PlayerModule& player = ModuleRefer::PlayerModule();
  if (player.IsR5orAbove()) return true;
  const auto owner = ModuleRefer::AllianceModule().GetAllianceMemberData(player.AllianceID(), march.uid);
  // A member whose data isn't found can't be sent home by an officer, as his rank is unknown. The
  // leader has already returned above and doesn't need that data.
  return player.IsR4orAbove() && owner && !AllianceModule::AllianceTitle::IsR4orAbove(owner->title);
}

}  // namespace

int AllianceFortressTroop::OptionsFor(const AllianceTroop& troop) const {
  if (!troop.marchData) return Empty;
  const PlayerModule& player = ModuleRefer::PlayerModule();
  const bool isOwnBuilding = player.IsInAllince() && troop.i_alliance == player.AllianceID();
  int options = Joined;
  if (troop.alwaysExpandTroops || isOwnBuilding) options |= canExpand;
  // Returns before the test for allies, so the player's own march offers Recall and never
  // Repatriate.
  if (troop.marchData->uid == player.Uid()) return options | Recall;
  const bool isAlly = player.IsInAllince() && troop.marchData->OwnerAllianceID() == player.AllianceID();
  // The alliance of the march counts here, not that of the building, so allies who are tearing
  // down a foreign building can be sent home as well.
  return isAlly && MaySendHome(*troop.marchData) ? options | Repatriate : options;
}

void AllianceFortressTroop::OnFeed(const AllianceTroop& troop) {
  SetShowOptions(OptionsFor(troop));
  if (troop.marchData) {
    ShowMarch(std::to_string(troop.index), *troop.marchData, troop.marchData->GetTimerDescription(""));
  }
}

std::vector<MarchUnitInfo> AllianceFortressTroop::TroopsOfMarch() {
  return MarchDetailLayout::StrongestFirst(Item().marchData->CurrentTroops());
}

void AllianceFortressTroop::OnClick_btn_call_back() {
  ModuleRefer::MarchModule().RecallMarch(Item().marchData->kid, Item().marchData->march_id);
}

void AllianceFortressTroop::OnClick_btn_repatriate() {
  const AllianceTroop& troop = Item();
  ModuleRefer::MarchModule().SendBuildingTroopBack(troop.marchData->kid, troop.mapTile->map_x,
                                                   troop.mapTile->map_y, troop.marchData->uid);
}

void AllianceFortressTroop::OnClick_btn_tap_to_join() {
  // The building is looked up at the moment of the click, not kept from the feed. If its row has
  // gone by then, no troops are sent.
  const auto& tile = Item().mapTile;
  if (!tile) {
    NLogger::Warn("KingdomMapDatabaseCell is null.");
  } else if (const auto building = AllianceBuildingUtils::GetBuildingDatabaseCell(*tile)) {
    building->SendTroops(tile->Location(), *tile);
  }
}
