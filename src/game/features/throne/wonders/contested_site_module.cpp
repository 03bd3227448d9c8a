/*
 * Turns taps on a contested site's tile into marches, rallies, requests and windows, and feeds the
 * garrison window with numbers. Each handler that needs the live site resolves it through the
 * virtual SiteOn, so the same code serves the different kinds of site. Marches and rallies start
 * from a parameter built out of the tile's row, which the monster variants and OnJoin adjust
 * before a panel opens. The garrison window gets this module as its delegate and calls back into
 * the same methods. Troop capacity arrives separately, through GetInfo, which stores it on the
 * site and then raises an event.
 */
#include "game/features/throne/wonders/contested_site_module.h"

#include "data/config/game_configs.h"
#include "data/db/kingdom_map.h"
#include "data/db/user_info.h"
#include "data/tile_type.h"
#include "framework/core/n_logger.h"
#include "game/base/event_constant.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/features/activity/kingdom_war/parameters.h"
#include "game/features/kingdom/tiles/map_tile.h"
#include "game/features/map_actions/processors/tile_actions.h"
#include "game/features/march/march_module.h"
#include "game/features/march/march_utils.h"
#include "game/features/march/selection/march_ui_params.h"
#include "game/features/military/radar/parameters.h"
#include "game/features/military/rally/parameters.h"
#include "game/features/military/rally/rally_module.h"
#include "game/features/player/player_module.h"
#include "game/features/throne/parameters.h"
#include "game/features/throne/wonders/wonder_module.h"
#include "game/ui/kit.h"
#include "net/requests/map.h"

namespace {

using MarchType = MarchDatabaseCell::EnumType;
using MarchSubType = MarchDatabaseCell::EnumSubType;

// Marches and rallies against monsters both take their rate from this one config entry, so the two
// stay equal.
float SpeedAgainstMonsters() {
  return static_cast<float>(
      ConfigRefer::GameConfigsConfig().GetIntValue(GameConfigNameConstant::KINGDOM_PVE_ARMY_SPEED_RATE, 0));
}

// The result is a draft: callers may still set the speed rate or the troop limit on it before they
// hand it to the march panel.
std::shared_ptr<MapMarchParam> MarchTo(const KingdomMapDatabaseCell& tile, MarchType type,
                                       MarchSubType subType = {}) {
  return MarchUtils::GenerateStartMarchParameter(tile.Location(), type, subType,
                                                 static_cast<TileType>(tile.resource_type), tile.resource_id);
}

// Takes resource_type as the raw number, where MarchTo casts it to TileType. Fields not named here
// keep their defaults, which is how OnRally sends them; OnRallyMonster overrides three of them.
RallyPrepareParameter RallyAgainst(const KingdomMapDatabaseCell& tile) {
  return {.K = tile.kid, .X = tile.map_x, .Y = tile.map_y, .TileType = tile.resource_type};
}

}  // namespace

void ContestedSiteModule::GetInfo(const KingdomMapDatabaseCell& tile) {
  if (const auto site = SiteOn(tile)) {
    // The lambda holds the site by shared pointer, so it still exists when the answer comes, even
    // if the module has dropped it by then.
    SendRequest(MapGetBuildingInfoParameter(site->KId(), site->X(), site->Y()))
        .Then(this, [site](const BaseServiceResponse& response) {
          // Capacity is stored before the event goes out, because listeners read it back from the
          // site.
          site->SetCapacity(response.payload["capacity"].AsLong());
          RaiseEvent(EventConstant::KINGDOM_BUILDING_INFO_UPDATED);
        });
  }
}

std::string ContestedSiteModule::GetOccupyOwnerDisplayText(const ContestedSite* site) const {
  if (site == nullptr) {
    NLogger::Error("wonder is null.");
    return "";
  }
  // Looks only at user rows already held locally and requests nothing, so an owner whose row is
  // absent gets an empty name and an error in the log.
  const auto owner = DBRefer::UserInfoDatabase().FindCell(site->OwnerUid());
  if (!owner) {
    NLogger::Error("UserInfoDatabase cell NOT FOUND ERROR: uid=" + std::to_string(site->OwnerUid()));
  }
  return owner ? owner->FullNameWithAllianceAcronym() : "";
}

// ---- From the map ----

void ContestedSiteModule::OnAttackMonster(const Tile& tile) {
  if (!tile) return;
  const auto march = MarchTo(*tile, MarchType::wonder_monster_attack, MarchSubType::wonder_monster_attack);
  march->speedRate = SpeedAgainstMonsters();
  ModuleRefer::MarchModule().OpenMarchPanel(march);
}

// Differs from a plain rally in three fields: the subtype, the monster speed rate and the flag
// that the target is a monster.
void ContestedSiteModule::OnRallyMonster(const Tile& tile) {
  if (!tile) return;
  RallyPrepareParameter rally = RallyAgainst(*tile);
  rally.subType = MarchSubType::wonder_monster_rally;
  rally.speedRate = SpeedAgainstMonsters();
  rally.isAgainstMonsters = true;
  TileActions::OpenRallyPreparation(rally);
}

void ContestedSiteModule::OnRally(const Tile& tile) {
  if (tile) TileActions::OpenRallyPreparation(RallyAgainst(*tile));
}

// Occupying an empty site goes through here too, so both use the plain attack type without a
// subtype.
void ContestedSiteModule::OnAttack(const Tile& tile) {
  if (tile) ModuleRefer::MarchModule().OpenMarchPanel(MarchTo(*tile, MarchType::attack));
}

void ContestedSiteModule::OnScout(const Tile& tile) {
  if (tile) Open<ScoutConfirmUIMediator>({.mapData = tile});
}

void ContestedSiteModule::OnReinforce(const Tile& tile, const Delegate<void()>& callback) {
  if (tile) OnJoin(*tile, callback);
}

void ContestedSiteModule::OnShowInfo(const Tile& tile) {
  // The window receives a raw pointer to this module and asks it for troops, limits and title, so
  // the module has to outlive the window.
  if (tile) Open<KingdomBuildingDetailsUIMediator>({.tile = tile, .Delegate = this});
}

void ContestedSiteModule::OnShowState(const Tile& tile) {
  if (tile && SiteOn(*tile)) Open<ThroneStatusUIMediator>({.Tile = tile});
}

void ContestedSiteModule::OnShowActivityInfo(const Tile&) {
  // The two checks together cover Lock, Monster, Protect and Fighting, so UnOpen is the one phase
  // that opens nothing. Each check recomputes the phase and may raise the state change event.
  const WonderModule& war = ModuleRefer::WonderModule();
  if (war.IsKingdomEvent() || war.IsKingdomPVEEvent()) {
    Open<KingdomWarPVEUIMediator>();
  }
}

void ContestedSiteModule::OnRecall(const Tile& tile) {
  const auto site = tile ? SiteOn(*tile) : nullptr;
  // The player's own slot is looked up by uid; without troops there, nothing happens. Passing the
  // slot selects the TroopSlotData overload, which does the actual recall.
  if (const auto own = site ? site->GetSlot(ModuleRefer::PlayerModule().Uid()) : nullptr) OnRecall(*own, {});
}

// ---- From the garrison's window ----

int64_t ContestedSiteModule::GetCurrentTroopNumber(const KingdomMapDatabaseCell& tile) {
  const auto site = SiteOn(tile);
  return site ? site->CurrentTroops() : 0;
}

int64_t ContestedSiteModule::GetMaxTroopNumber(const KingdomMapDatabaseCell& tile) {
  const auto site = SiteOn(tile);
  return site ? site->TroopsCapacity() : 0;
}

ContestedSite::Slots ContestedSiteModule::GetTroops(const KingdomMapDatabaseCell& tile) {
  const auto site = SiteOn(tile);
  return site ? site->slots() : ContestedSite::Slots();
}

void ContestedSiteModule::OnRecall(TroopSlotData& data, Delegate<void()> callback) {
  // A slot without march data is skipped, and its callback is then not run.
  if (const auto& march = data.marchInfo()) {
    ModuleRefer::MarchModule().RecallMarch(march->kid, march->march_id, Lockable::Screen(),
                                           std::move(callback));
  }
}

void ContestedSiteModule::OnRepatriate(TroopSlotData& data, Delegate<void()> callback) {
  // Unlike a recall, which names the march by its id, this names the building by the march's end
  // point and the troops by their owner's uid.
  if (const auto& march = data.marchInfo()) {
    ModuleRefer::RallyModule().RepatriatedBuildingTroops(
        {static_cast<int32_t>(march->kid), march->end_x, march->end_y}, march->uid, std::move(callback));
  }
}

void ContestedSiteModule::OnJoin(const KingdomMapDatabaseCell& tile, Delegate<void()> callback) {
  const auto site = SiteOn(tile);
  if (!site) return;
  const auto march = MarchTo(tile, MarchType::reinforce);
  // Caps the choice of troops at the room left in the site, so the limit must be set before the
  // panel opens.
  march->maxTroopCount = site->LeftCapacity();
  if (ModuleRefer::MarchModule().OpenMarchPanel(march) && callback) callback();
}

std::string ContestedSiteModule::GetDisplayTitle(const KingdomMapDatabaseCell& tile) {
  const auto site = SiteOn(tile);
  return site ? site->GetDisplayName() : "";
}

bool ContestedSiteModule::IsHeldByAllies(const KingdomMapDatabaseCell& tile) const {
  const PlayerModule& player = ModuleRefer::PlayerModule();
  const auto site = SiteOn(tile);
  // The membership check comes first so that a player without an alliance cannot match an unheld
  // site merely because both carry the same empty id.
  return site && player.IsInAllince() && site->OwnerAllianceId() == player.AllianceID();
}

bool ContestedSiteModule::CanShow(const MapTile& tile) const {
  // A map tile may have no row yet; it then counts as having no site and shows no shield.
  const auto site = tile.Row() ? SiteOn(*tile.Row()) : nullptr;
  return site && site->state() == ContestedSite::State::protecte;
}
