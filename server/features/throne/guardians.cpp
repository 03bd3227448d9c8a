// The monsters that hold the throne and its towers until their locks are open, and the one that comes in
// times of peace.
#include <algorithm>

#include "server/db/user_info_ext.h"
#include "server/features/alliance/alliances.h"
#include "server/features/economy/benefits.h"
#include "server/features/march/combat.h"
#include "server/features/march/reports.h"
#include "server/features/military/rallies.h"
#include "server/features/throne/points.h"
#include "server/features/throne/throne.h"
#include "server/table/kingdom_war_pve_kill.h"
#include "server/table/kingdom_war_pve_kill_score.h"

namespace server {
namespace {

// Lets members of alliances march or rally against the monsters on the throne and its towers.
// IsGuarded decides whether a target suits, SpendAttack charges a player when his march starts or
// he enlists in a rally, and ReturnAttack undoes that charge. Both ways lead to FightGuardian,
// which hands out points and rewards and, after a win at a monster_occupied site, opens its lock.
// The throne's lock_num counts the locks down until the fights begin.
constexpr int64_t Towers = 4;

bool IsGuarded(Call& call, const db::KingdomMap* target) {
  const auto site = ThroneSiteOn(call, target);
  return site && site->HasMonsters() && AllianceOf(call) != 0;
}

// A tower's number is its row key, so tower 3 takes row "3". The throne itself has tower 0 and
// takes one of two rows by its state.
const table::KingdomWarPveKill& GuardianOf(const ThroneSite& site) {
  const char* const ofThrone = site.state == ThroneState::protecte ? "6" : "5";
  return Row<table::KingdomWarPveKill>(site.tower != 0 ? std::to_string(site.tower) : ofThrone);
}

/// They come back one by one.
void SpendAttack(Call& call) {
  const int64_t recovery = WholeConstant("kingdom_boss_attack_times_recover_speed");
  // One timestamp stands for all spent attacks: it is the moment when the last of them will have
  // recovered.
  int64_t& recovered = call.Own<db::UserInfoExt>().wonder_monster_recover_time;
  const int64_t begin = std::max(recovered, call.Now());
  // Rounded up, so a partly recovered attack still counts as spent. With a recovery of 100, now at
  // 1000 and recovered at 1150, two are under way; if the limit is 3, this attack is allowed and
  // the time moves to 1250.
  const int64_t underWay = (begin - call.Now() + recovery - 1) / recovery;
  Require(underWay < BoostedDown(call, "calc_kingdom_boss_attack_times"),
          "You have no attacks on these monsters left.");
  recovered = begin + recovery;
}

// The time may fall into the past, which SpendAttack treats as nothing under way.
void ReturnAttack(Call& call, const db::Rally&) {
  call.Own<db::UserInfoExt>().wonder_monster_recover_time -=
      WholeConstant("kingdom_boss_attack_times_recover_speed");
}

/// The last lock is worth more every day.
int64_t PointsForKill(Call& call, const table::KingdomWarPveKill& guardian, const db::Wonder& throne) {
  if (throne.lock_num != 1) {
    return guardian.KillScore;
  }
  const auto& days = Rows<table::KingdomWarPveKillScore>();
  // Begun days count as whole ones: a second after opening is day 1, and so is exactly 24 hours,
  // while a second more is day 2. Beyond the table the last row applies.
  const int64_t day =
      std::clamp<int64_t>((call.Now() - throne.open_time + Day - 1) / Day, 1, std::ssize(days));
  return std::max(guardian.KillScore, days[static_cast<size_t>(day) - 1].KillScore);
}

/// Monsters come to the next lock; behind the last one the fights begin.
void OpenLock(Call& call, const Tile& place) {
  db::Wonder& throne = call.Edit<db::Wonder>(place.kid);
  EditThroneSite(call, place, [](auto& site) { site.state = decltype(site.state)::unlock; });
  --throne.lock_num;
  if (throne.lock_num <= 0) {
    EndHuntRanking(call, throne.kid);
    BeginFights(call, throne);
  } else if (throne.lock_num == 1) {
    throne.state = ThroneState::monster_occupied;
  } else {
    // The count has already gone down: 4 locks left put monsters on tower 2, 3 on tower 3 and 2 on
    // tower 4.
    call.Edit<db::WonderTower>(throne.kid, Towers + 2 - throne.lock_num).state =
        db::WonderTower::EnumState::monster_occupied;
  }
}

void FightGuardian(Call& call, db::March& march) {
  const Tile place = EndOf(march);
  const auto site = ThroneSiteOn(call, ThingAt(call, place));
  const auto& guardian = GuardianOf(*site);
  const Battle battle = FightMarch(call, march, ArmyOfMonster(guardian.BossId));
  // Reckoned before OpenLock lowers lock_num, on which the daily score depends.
  const int64_t points =
      PointsForHunt(battle, PointsForKill(call, guardian, call.Get<db::Wonder>(place.kid)));
  // Each has spent an attack of his own, so each wins what he would have won alone.
  for (const db::March* part : PartsOf(call, march)) {
    Call hunter = call.As(part->uid);
    GainHuntPoints(hunter, points);
    if (battle.isAttackerWin) {
      call.Edit(*part).rewards += AmountsOf(guardian.KillReward);
    }
  }
  if (battle.isAttackerWin) {
    // The kingdom's tribute is paid once per victory, however many marches took part.
    call.Edit<db::Wonder>(place.kid).kingdom_coin += WholeConstant("kingdom_war_tribute");
  }
  WithdrawFromFight(call, march);
  ReportHunt(call, march, battle, {.npc = guardian.BossId});
  if (battle.isAttackerWin && site->state == ThroneState::monster_occupied) {
    OpenLock(call, place);
    // Rallies still gathering against this place have lost their target.
    CallOffRallies(call, place);
  }
}

const MarchKind huntingGuardian({.type = MarchType::wonder_monster_attack,
                                 .subType = MarchSubType::wonder_monster_attack,
                                 .suits = &IsGuarded,
                                 .start = [](Call& call, db::March&) { SpendAttack(call); },
                                 .arrive = &FightGuardian,
                                 .refund = [](Call& call, db::March&) { ReturnAttack(call, {}); },
                                 .isAgainstMonsters = true,
                                 .speedRate = "kingdom_pve_army_speed_rate"});
// Members pay when they enlist and get the attack back on release, so FightGuardian charges
// nobody.
const RallyTarget rallyOnGuardian(
    {.type = rally_type::KingdomWar,
     .suits = [](Call& call, const db::KingdomMap& target) { return IsGuarded(call, &target); },
     .enlist = [](Call& member, const db::Rally&) { SpendAttack(member); },
     .release = &ReturnAttack,
     .fight = &FightGuardian,
     .nameOfTarget = &NameOfThroneSite});

}  // namespace
}  // namespace server
