// The marches to a super mine that SuperMineModule starts and calls back.
#include "data/config/game_configs.h"
#include "data/db/kingdom_map.h"
#include "data/tile_type.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/module_refer.h"
#include "game/features/alliance_territory/parameters.h"
#include "game/features/alliance_territory/super_mine/super_mine_module.h"
#include "game/features/map_actions/processors/tile_actions.h"
#include "game/features/march/march_module.h"
#include "game/features/march/march_utils.h"
#include "game/features/march/selection/march_ui_params.h"
#include "game/features/military/radar/parameters.h"
#include "game/features/military/rally/parameters.h"
#include "game/features/military/rally/rally_module.h"
#include "game/ui/kit.h"

namespace {

using MarchType = MarchDatabaseCell::EnumType;

// These are keys of the game's settings and not rates; SpeedRate looks them up at each use.
// AttackSpeed also serves scouting, rallies and reinforcements, while GatherSpeed is for gathering
// alone.
constexpr const char* AttackSpeed = GameConfigNameConstant::SUPER_MINE_ATTACK_SPEED_RATE;
constexpr const char* GatherSpeed = GameConfigNameConstant::SUPER_MINE_GATHER_SPEED_RATE;
constexpr const char* UNIQUE_TIP = "alliance_vault_send_defense_tip";
constexpr const char* TROOPS_FULL = "toast_alliance_vault_member_limit";

// The setting is a whole number, with 0 as the fallback passed to the lookup.
float SpeedRate(const char* constant) {
  return static_cast<float>(ConfigRefer::GameConfigsConfig().GetIntValue(constant, 0));
}

std::shared_ptr<MapMarchParam> MarchTo(const KingdomMapDatabaseCell& tile, MarchType type) {
  return MarchUtils::GenerateStartMarchParameter(tile.Location(), type,
                                                 static_cast<TileType>(tile.resource_type), tile.resource_id);
}

}  // namespace

// The common end of attacking, gathering and reinforcing. The callback may be empty, as it is for
// calls from the map. It runs once the march panel reports that it opened, and not at all
// otherwise, so it says nothing about a march having set out.
void SuperMineModule::OpenMarchPanel(std::shared_ptr<MapMarchParam> march, const char* speedRate,
                                     const Delegate<void()>& callback) {
  march->speedRate = SpeedRate(speedRate);
  if (ModuleRefer::MarchModule().OpenMarchPanel(march) && callback) callback();
}

// ---- From the map ----

void SuperMineModule::TryRally(const Tile& tile, bool isAgainstMonsters) {
  if (!tile) return;
  // Rallies and scouting have their own windows and don't pass through OpenMarchPanel, so they
  // must be given the speed rate here.
  TileActions::OpenRallyPreparation({.K = tile->kid,
                                     .X = tile->map_x,
                                     .Y = tile->map_y,
                                     .isAgainstMonsters = isAgainstMonsters,
                                     .TileType = tile->resource_type,
                                     .speedRate = SpeedRate(AttackSpeed)});
}

void SuperMineModule::TryAttack(const Tile& tile) {
  if (tile) OpenMarchPanel(MarchTo(*tile, MarchType::attack), AttackSpeed, {});
}

void SuperMineModule::TryScout(const Tile& tile) {
  if (tile) Open<ScoutConfirmUIMediator>({.mapData = tile, .speedRate = SpeedRate(AttackSpeed)});
}

void SuperMineModule::TryGuard(const Tile& tile) {
  if (const Mine mine = tile ? GetMineData(*tile) : nullptr) {
    // Asks first because the room left for guards is worked out from the server's capacity. The
    // lambda holds the mine itself, so it outlives a deletion of its row during the request.
    mine->GetInfo(Weakly(this, [this, mine] { TryGuard(*mine, {}); }));
  }
}

void SuperMineModule::TryGather(const Tile& tile) {
  // Needs no fresh figures: gathering checks the queue and the player's marches, and sets no troop
  // limit from the capacity.
  if (const Mine mine = tile ? GetMineData(*tile) : nullptr) TryGather(*mine, {});
}

void SuperMineModule::TryReinforce(const Tile& tile) {
  if (const Mine mine = tile ? GetMineData(*tile) : nullptr) {
    mine->GetInfo(Weakly(this, [this, mine] { TryReinforce(*mine, {}); }));
  }
}

void SuperMineModule::TryReinforce(int64_t kid, int32_t x, int32_t y) {
  if (const Mine mine = GetMineData(kid, x, y)) TryReinforceWithCheck(*mine);
}

void SuperMineModule::TryRecall(const Tile& tile) {
  if (const Mine mine = tile ? GetMineData(*tile) : nullptr) TryRecall(*mine, {});
}

void SuperMineModule::ShowInfo(const Tile& tile) {
  if (const Mine mine = tile ? GetMineData(*tile) : nullptr) {
    // Opens only after the answer, since the figures of a mine that was never asked about are
    // still 0.
    mine->GetInfo([tile] { Open<SuperMineDetailUIMediator>({.tile = tile}); });
  }
}

// ---- From the mine's window ----

void SuperMineModule::TryGuard(const SuperMineData& mine, const Delegate<void()>& callback) {
  if (mine.IsGuardQueueFull()) return Toast(TROOPS_FULL);
  // A player either guards a mine or gathers in it, and a march that is still on its way counts.
  // TryGather holds the same rule from the other side.
  if (mine.HasGatherMarching()) return Toast(UNIQUE_TIP);
  TryReinforce(mine, callback);
}

void SuperMineModule::TryGather(const SuperMineData& mine, const Delegate<void()>& callback) {
  if (mine.IsGatherQueueFull()) return Toast(TROOPS_FULL);
  if (mine.HasGuardMarching()) return Toast(UNIQUE_TIP);
  // While the map there isn't loaded there is no tile; then nothing opens and the callback doesn't
  // run.
  if (const Tile tile = mine.mapTile()) {
    // Gathering needs a subtype besides the march type, which MarchTo has no place for.
    OpenMarchPanel(MarchUtils::GenerateSuperMineMarchParameter(
                       tile->Location(), MarchType::gather, MarchDatabaseCell::EnumSubType::super_mine_gather,
                       static_cast<TileType>(tile->resource_type), tile->resource_id),
                   GatherSpeed, callback);
  }
}

void SuperMineModule::TryReinforceWithCheck(const SuperMineData& mine) {
  if (mine.IsGatheringByMe()) return Toast(UNIQUE_TIP);
  TryReinforce(mine, {});
}

void SuperMineModule::TryReinforce(const SuperMineData& mine, const Delegate<void()>& callback) {
  if (const Tile tile = mine.mapTile()) {
    const auto march = MarchTo(*tile, MarchType::reinforce);
    // Limits the march to the guards' remaining room, which is only as recent as the mine's last
    // answer from the server.
    march->maxTroopCount = mine.leftCapacity();
    OpenMarchPanel(march, AttackSpeed, callback);
  }
}

// Acts on the two empty kinds of slot; a slot with any other status does nothing, and the callback
// isn't run.
void SuperMineModule::TryJoin(const SuperMineData& mine, SuperMineTroopSlotStatus status,
                              const Delegate<void()>& callback) {
  if (status == SuperMineTroopSlotStatus::EmptyGather) TryGather(mine, callback);
  if (status == SuperMineTroopSlotStatus::EmptyGuard) TryGuard(mine, callback);
}

void SuperMineModule::TryRecall(const SuperMineData& mine, Delegate<void()> callback) {
  ModuleRefer::MarchModule().RecallMarch(mine.k(), mine.myMarchId(), Lockable::Screen(), std::move(callback));
}

void SuperMineModule::TryRepatriate(const SuperMineData& mine, const SuperMineSlotData& slot,
                                    const Delegate<void()>& callback) {
  ModuleRefer::RallyModule().RepatriatedBuildingTroops({static_cast<int32_t>(mine.k()), mine.x(), mine.y()},
                                                       slot.uid(), {});
  // Runs as soon as the request is handed over, not upon its answer, so it doesn't tell whether
  // the troops were sent home. TryRecall instead passes its callback along.
  if (callback) callback();
}
