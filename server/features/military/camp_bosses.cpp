// The leaders of rebel camps, who yield only to rallies. A camp breaks up when all are beaten. Its time
// begins to run out with the first who falls, and each of them shortens it.
#include "server/db/gve_camp.h"
#include "server/features/economy/stamina.h"
#include "server/features/march/combat.h"
#include "server/features/march/reports.h"
#include "server/features/military/rallies.h"
#include "server/op/map.h"
#include "server/table/gve_boss.h"
#include "server/table/gve_tile_config.h"

namespace server {
namespace {

bool IsCamp(Call&, const db::KingdomMap& target) {
  return target.resource_type == tile_type::GveCamp;
}

// Copies the leader's row into the rally. The camp may change while the rally gathers, and
// IsBeaten compares against this copy.
void ChooseBoss(Call& call, db::Rally& rally) {
  const auto& camp = call.Get<db::GveCamp>(rally.kid, rally.map_x, rally.map_y);
  Require(camp.boss.contains(rally.boss_index), "This leader has already been beaten.");
  rally.i_boss = camp.boss.Get(rally.boss_index);
}

void PayStamina(Call& call, const db::Rally&) {
  ChangeStamina(call, -WholeConstant("gve_boss_stamina_cost"));
}

/// Rallies of this type against trade posts have no leader of rebels, and cost nothing.
void ReturnStamina(Call& call, const db::Rally& rally) {
  if (rally.i_boss != 0) {
    ChangeStamina(call, WholeConstant("gve_boss_stamina_cost"));
  }
}

/// By then another camp may stand there.
bool IsBeaten(Call& call, const db::Rally& rally) {
  const auto* camp = call.Find<db::GveCamp>(rally.kid, rally.map_x, rally.map_y);
  return camp == nullptr || camp->boss.Get(rally.boss_index) != rally.i_boss;
}

// Also runs when the time is up, with leaders still standing. The place is copied first, because
// `camp` must not be read after Remove, and the rallies against it are called off last.
void BreakUpCamp(Call& call, const db::GveCamp& camp) {
  const Tile place{camp.kid, camp.map_x, camp.map_y};
  if (const db::KingdomMap* thing = ThingAt(call, place)) {
    ReplaceOnMap(call, *thing);
  }
  call.Remove(camp);
  CallOffRallies(call, place);
}

void RemoveBoss(Call& call, db::GveCamp& camp, int64_t index) {
  // Looked up before the erase, after which the index no longer leads to a row.
  const auto& boss = Row<table::GveBoss>(camp.boss.Get(index));
  camp.boss.erase(index);
  if (camp.boss.empty()) {
    // The camp is gone after this, so nothing below may touch it.
    return BreakUpCamp(call, camp);
  }
  // 0 means that no leader has fallen yet and the clock isn't running.
  if (camp.death_time == 0) {
    camp.death_time = call.Now() + Row<table::GveTileConfig>(camp.internal_id).RefreshTime;
  }
  // If the first falls at 1000, with 600 for the camp and 100 for him, the end is 1500. If a
  // second worth 400 falls at 1200, that would give 1100, which is past, so it becomes 1201.
  camp.death_time = std::max(camp.death_time - boss.RefreshTime, call.Now() + 1);
}

void FightBoss(Call& call, db::March& attack) {
  const db::Rally& rally = RallyNumbered(call, attack.rally_id);
  const auto& boss = Row<table::GveBoss>(rally.i_boss);
  const Battle battle = FightMarch(call, attack, ArmyOfMonster(boss.Monster));
  ReportKills(call, battle.attackers, battle.defenderFallen);  // his soldiers are rebels
  WithdrawFromFight(call, attack);
  if (battle.isAttackerWin) {
    // Everybody gets the full rewards, not a share. They must be on the marches before ReportHunt,
    // which reads them from there.
    for (const db::March* part : PartsOf(call, attack)) {
      call.Edit(*part).rewards += boss.BaseResourceReward + boss.BaseItemlistReward +
                                  boss.KillResourceReward + boss.KillItemlistReward;
    }
  }
  ReportHunt(call, attack, battle, {.boss = boss.InternalId});
  if (battle.isAttackerWin) {
    // Comes last: beating the last leader breaks up the camp and calls off its rallies, while
    // `rally` is still read up to here.
    RemoveBoss(call, call.Edit<db::GveCamp>(rally.kid, rally.map_x, rally.map_y), rally.boss_index);
  }
}

// Stamina is paid by each who enlists and given back on release; the leader is chosen once, at the
// start.
const RallyTarget campBosses({.type = rally_type::Gve,
                              .suits = &IsCamp,
                              .start = &ChooseBoss,
                              .enlist = &PayStamina,
                              .release = &ReturnStamina,
                              .isOver = &IsBeaten,
                              .fight = &FightBoss,
                              .isContested = true});

const OnDue<db::GveCamp> breakUpCamp(&db::GveCamp::death_time,
                                     [](Call& call, db::GveCamp& camp) { BreakUpCamp(call, camp); });

}  // namespace
}  // namespace server
