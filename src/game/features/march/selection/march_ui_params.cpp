// Rallies, and the marches that don't leave the city; map_march_param.cpp has the others.
#include "game/features/march/selection/march_ui_params.h"

#include "data/config/game_configs.h"
#include "data/db/kingdom_map.h"
#include "data/db/rally.h"
#include "data/tile_type.h"
#include "framework/core/sound_manager.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/base/ui_name_constant.h"
#include "game/features/city/city_module.h"
#include "game/features/city/residents/city_march_formation.h"
#include "game/features/expedition/city_pve_module.h"
#include "game/features/march/march_module.h"
#include "game/features/march/march_utils.h"
#include "game/features/military/rally/rally_module.h"
#include "game/ui/kit.h"
#include "game/ui/message_boxes.h"
#include "game/ui/sound_when_done.h"

// Only stores the selection. ExecuteMarch in the derived classes reads these two members, so this
// has to run before it.
void DefualtMarchUIParam::OnMarchStart(const Troops& troops, int64_t beastId, Lockable) {
  soliderTroops = troops;
  beastInternalId = beastId;
}

void DefualtMarchUIParam::PlayDepartureSound() {
  SoundManager::Instance().PlayUI(PrefabPathConstant::SFX_MARCH_BEGIN);
}

// Judges by the map's own row for the tile instead of `tile_type` and `oppId`. Without a row there
// is no warning.
bool RallyMarchParameter::ShouldShowMiniWonderWarning() const {
  const auto row = DBRefer::KingdomMapDatabase().FindCell(kid, x, y);
  return row && IsOtherMiniWonder(row->resource_type, row->resource_id);
}

// The order of the tests decides: an alliance boss comes before `bossIndex`, and that before the
// tile type. Index 0 counts as a boss, and only the negative default falls through to the tile.
void RallyMarchParameter::ExecuteMarch(Lockable lockable) {
  RallyModule& rallies = ModuleRefer::RallyModule();
  if (isAllanceBoss) {
    rallies.StartAllianceBossRally(x, y, time, soliderTroops, beastInternalId, lockable);
  } else if (bossIndex >= 0) {
    rallies.StartGVERally(x, y, time, soliderTroops, bossIndex, oppId, beastInternalId, lockable);
  } else if (static_cast<TileType>(tile_type) == TileType::SuperMine) {
    rallies.StartSuperMineRally(x, y, time, soliderTroops, beastInternalId, isAgainstMonsters, lockable);
  } else {
    rallies.StartRally(x, y, time, soliderTroops, beastInternalId, oppId, isAgainstMonsters, lockable);
  }
}

// A rally that is unknown or not of the kingdom war gets the ordinary map speed, and `speedRate`
// is then left alone here.
float JoinRallyMarchParameter::GetMarchSpeed(const UnitIds& unitStatsIds) {
  const auto rally = DBRefer::RallyDatabase().FindCell(rally_id);
  if (!rally || rally->type != RallyDatabaseCell::TYPE_RALLY_KINGDOM_WAR) {
    return MapMarchParam::GetMarchSpeed(unitStatsIds);
  }
  // A side effect for whoever reads `speedRate` after this call; the rate is not multiplied into
  // the returned speed here.
  speedRate =
      ConfigRefer::GameConfigsConfig().GetFloatValue(GameConfigNameConstant::KINGDOM_PVE_ARMY_SPEED_RATE, 1);
  return MarchUtils::CalculateArmyPvESpeed(unitStatsIds, beastInternalId);
}

// The target is the rally's opponent as the database has it, so the tile fields of this parameter
// play no part.
bool JoinRallyMarchParameter::ShouldShowMiniWonderWarning() const {
  const auto rally = DBRefer::RallyDatabase().FindCell(rally_id);
  return rally && IsOtherMiniWonder(rally->opp_resource_type, rally->opp_resource_id);
}

// The rally is looked up again at the moment of starting. If it is gone or can't be joined, the
// troops are not stored, no march is made and the selection closes.
void JoinRallyMarchParameter::OnMarchStart(const Troops& troops, int64_t beastId, Lockable lockable) {
  const auto rally = DBRefer::RallyDatabase().FindCell(rally_id);
  if (rally && rally->CanJoin()) {
    MapMarchParam::OnMarchStart(troops, beastId, lockable);
  } else {  // it has set off while the player chose his troops
    Toast("toast_rally_finished");
    ModuleRefer::MarchModule().CloseMarchSelectUI();
  }
}

void JoinRallyMarchParameter::ExecuteMarch(Lockable lockable) {
  ModuleRefer::RallyModule().JoinRally(rally_id, AmountsToJson(soliderTroops), beastInternalId, lockable);
}

// Gives 0 when the slot group has no formation or no troops are chosen. The cast drops the
// fraction, so a duration of 4.8 becomes 4.
int64_t CityMarchParam::GetMarchTime(const UnitIds& unitStatsIds) {
  const CityMarchFormation* formation = CityMarchFormation::OfSlotGroup(i_slot_group);
  return formation && !unitStatsIds.empty() ? static_cast<int64_t>(formation->Duration()) : 0;
}

void CityMarchParam::OnMarchStart(const Troops& troops, int64_t beastId, Lockable lockable) {
  DefualtMarchUIParam::OnMarchStart(troops, beastId, lockable);
  ExecuteMarch(lockable);
}

void CityMarchParam::ExecuteMarch(Lockable) {
  // Tests the counts and not whether the map is empty, because TroopSelection::Chosen also lists
  // kinds with a count of 0. Kinds {1: 0, 2: 0} are refused just like an empty map.
  if (std::ranges::none_of(soliderTroops, [](const auto& kind) { return kind.second > 0; })) {
    Open<MessageBoxMediator>({.Title = "zero crisis", .Content = "soldier count can not be zero"});
    return;
  }
  // The request and the formation's MarchOut both take their values from this one object, so they
  // agree on slot group, troops and beast.
  const CityMarchParameter march{i_slot_group, soliderTroops, static_cast<int32_t>(beastInternalId)};
  const SentRequest request = ModuleRefer::CityModule().SendUnlockSlotByMonster(
      march.ruralSlotGroupID, AmountsToJson(march.troops), march.beastID, {});
  // If the request wasn't sent, the selection stays open with its troops, and neither the sound
  // nor the formation starts.
  if (request.Result() != ServiceResult::Sent) {
    return;
  }
  PlayDepartureSound();
  ModuleRefer::MarchModule().CloseMarchSelectUI();
  // By now the request is out, so a missing formation only skips MarchOut.
  if (CityMarchFormation* formation = CityMarchFormation::OfSlotGroup(march.ruralSlotGroupID)) {
    formation->MarchOut(march);
  }
}

void CityPVEMarchParam::OnMarchStart(const Troops& troops, int64_t beastId, Lockable lockable) {
  DefualtMarchUIParam::OnMarchStart(troops, beastId, lockable);
  ExecuteMarch(lockable);
}

void CityPVEMarchParam::ExecuteMarch(Lockable lockable) {
  MarchModule& marches = ModuleRefer::MarchModule();
  // Fetched before the challenge is sent. The same closing is attached to both outcomes, so a
  // failed challenge closes the selection too.
  const auto close = marches.ClosingOfSelection();
  Challenge(lockable).Then(&marches, [close] { close(); }).Else(&marches, [close] { close(); });
}

SentRequest CityPVEMarchParam::Challenge(const Lockable& button) const {
  CityPVEModule& expedition = ModuleRefer::CityPVEModule();
  const auto beast = static_cast<int32_t>(beastInternalId);
  // A special level is attacked without `i_level`, which matters only for the ordinary ones.
  return PlayWhenDone(PrefabPathConstant::SFX_MARCH_BEGIN,
                      special ? expedition.AttackSpecialLevel(button, soliderTroops, beast)
                              : expedition.AttackLevel(i_level, button, soliderTroops, beast));
}
