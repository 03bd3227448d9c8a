/*
 * Turns a decided battle into sections of a report mail and leaves the battle as it was. Each
 * section is an array of two: its function hands BothSides a way to describe one side, and the
 * viewer's side is put first. The figures come from the fighters' own troops, from the battle's
 * fallen and, for the kills of beasts, from the replay log. So the log and the fighters, with
 * their wounded, must be filled in before a section is written. Alliances and benefits are looked
 * up when the section is written, not when the battle was fought.
 */
#include "server/features/battle/battle_sections.h"

#include <set>

#include "server/db/alliance.h"
#include "server/db/user_info.h"
#include "server/features/beast/beasts.h"
#include "server/features/economy/benefits.h"
#include "server/features/mail/mail.h"
#include "server/record/battle_totals.h"
#include "server/record/reported_beast.h"
#include "server/table/benefit_calc.h"
#include "server/table/benefits.h"
#include "server/table/unit_stats.h"
#include "server/table/unit_type_class.h"

namespace server {
namespace {

// A side's kills are whatever its enemy has lost, so they include the wounded as well as the dead.
const Amounts& FallenOfEnemy(const Battle& battle, bool isAttacker) {
  return isAttacker ? battle.defenderFallen : battle.attackerFallen;
}

/// As many as the replay shows.
int64_t KillsByBeasts(const Battle& battle, bool isAttacker) {
  int64_t kills = 0;
  // The rounds before the troops meet can be empty objects in the log, so this relies on an absent
  // side or cause reading as one without members.
  for (const Json& round : battle.log["battle_log"]["round"].Items()) {
    const Json& side = round[isAttacker ? "attacker" : "defender"];
    for (const char* cause : {"beast_kill", "skill_kill"}) {
      for (const Json::Member& victims : side[cause].Members()) {
        kills += victims.value.AsLong();
      }
    }
  }
  return kills;
}

/// Who has killed whom can't be told: after the beast, all soldiers of a side have killed alike. So does a
/// monster that leads them without being a beast.
Json PlayersOf(const Battle& battle, bool isAttacker) {
  const auto& side = isAttacker ? battle.attackers : battle.defenders;
  const bool hasBeast =
      std::ranges::any_of(side, [](const Fighter& fighter) { return fighter.told.beast.IsObject(); });
  // Without a beast to name, the log's beast kills stay among the soldiers' kills, so the shares
  // below still add up to all of the enemy's fallen.
  int64_t byBeasts = hasBeast ? KillsByBeasts(battle, isAttacker) : 0;
  int64_t kills = Sum(FallenOfEnemy(battle, isAttacker)) - byBeasts;
  int64_t soldiers = 0;
  for (const Fighter& fighter : side) {
    soldiers += Sum(fighter.told.start_troops);
  }
  Json players = Json::Array();
  for (const Fighter& fighter : side) {
    BattlePlayer player = fighter.told;
    for (const auto& [unit, count] : player.start_troops) {
      // Shares what is left of the kills among the soldiers who are left, so that rounding loses
      // none. With 10 kills and three units of one soldier each, the shares are 10 * 1 / 3 = 3,
      // then 7 * 1 / 2 = 3, then 4 * 1 / 1 = 4.
      const int64_t share = soldiers > 0 ? kills * count / soldiers : 0;
      player.kill_troops[unit] = share;
      kills -= share;
      soldiers -= count;
    }
    if (player.beast.IsObject()) {
      // The log doesn't tell beasts apart, so the first fighter with a beast is given all their
      // kills and any later one 0. Otherwise they would count twice.
      player.beast.Set("kill_troops", std::exchange(byBeasts, 0));
    }
    players.Add(ToJson(player));
  }
  return players;
}

Json TotalsOf(const Battle& battle, bool isAttacker) {
  BattleTotals totals{.kill_troops = Sum(FallenOfEnemy(battle, isAttacker)), .is_attcker = isAttacker};
  for (const Fighter& fighter : isAttacker ? battle.attackers : battle.defenders) {
    const int64_t start = Sum(fighter.told.start_troops);
    const int64_t wounded = Sum(fighter.told.wounded_troops);
    totals.start_troops += start;
    totals.wounded_troops += wounded;
    // Of 100 who set out, 60 come back and 30 are wounded, so 10 are lost.
    totals.lost_troops += start - Sum(fighter.told.end_troops) - wounded;
  }
  return ToJson(totals);
}

/// What changes a soldier's blows and what he can bear.
std::set<int64_t> BenefitsOfBattle() {
  // A set, because several classes can share a benefit. It also fixes the order in which the
  // benefits are reported.
  std::set<int64_t> benefits;
  for (const auto& kind : Rows<table::UnitTypeClass>()) {
    for (const int64_t calculation : {kind.Attack, kind.Damage, kind.Defense, kind.Health}) {
      if (const auto* row = FindRow<table::BenefitCalc>(calculation)) {
        benefits.insert(row->PercentParam.begin(), row->PercentParam.end());
        benefits.insert(row->ValueParam.begin(), row->ValueParam.end());
      }
    }
  }
  return benefits;
}

// Only a side whose first fighter is a player lists boosts, and they are that fighter's alone; any
// other side gets an empty list.
Json BoostOf(Call& call, const Battle& battle, bool isAttacker) {
  const auto& side = isAttacker ? battle.attackers : battle.defenders;
  Json boosts = Json::Object();
  if (!side.empty() && side.front().told.type == side_type::Player) {
    const BattlePlayer& told = side.front().told;
    // Benefits belong to the side's leader, who needn't be the player who reads the report.
    Call leader = call.As(told.uid);
    const std::vector<Benefit> ofBeast = BenefitsOfBeast(leader, told.beast["i_beast"].AsLong());
    for (const int64_t benefit : BenefitsOfBattle()) {
      double value = BenefitValue(leader, benefit);
      for (const Benefit& given : ofBeast) {
        value += given.benefit_id == benefit ? given.benefit_value : 0;
      }
      // Leaves out benefits that add nothing and ids without a row in the table of benefits.
      if (value != 0 && FindRow<table::Benefits>(benefit)) {
        boosts.Set(std::to_string(benefit), value);
      }
    }
  }
  return Json::Object({{"is_attcker", isAttacker}, {"boost_details", std::move(boosts)}});
}

/// One side of the head-to-head at the top. Its troops count together under their leader's name.
Json OverviewOf(Call& call, const std::vector<Fighter>& side, const Amounts& fallen, bool isAttacker,
                const Tile& place) {
  // The power lost counts only the dead, while lost_num counts all the fallen: with 40 fallen and
  // 30 of them wounded, it is the power of 10 soldiers beside a loss of 40.
  Amounts dead;
  for (const Fighter& fighter : side) {
    dead += fighter.Dead();
  }
  const BattlePlayer& leader = side.front().told;
  // Only a player's uid may be looked up among the users. On other sides it can be the id of a
  // table row, which might equal some player's uid. The side must have at least one fighter.
  const auto* user = leader.type == side_type::Player ? call.Find<db::UserInfo>(leader.uid) : nullptr;
  const auto* alliance = user ? call.Find<db::Alliance>(user->alliance_id) : nullptr;
  return Json::Object({{"uid", leader.uid},
                       {"alliance_id", user ? user->alliance_id : 0},
                       {"acronym", alliance ? alliance->acronym : ""},
                       {"symbol_code", alliance ? alliance->symbol_code : 0},
                       {"name", leader.name},
                       {"portrait", leader.portrait},
                       {"icon", leader.icon},
                       {"k", place.kid},
                       {"x", place.x},
                       {"y", place.y},
                       {"power_lost", PowerOf(dead)},
                       {"lost_num", Sum(fallen)},
                       {"is_attacker", isAttacker},
                       {"type", leader.type},
                       {"beast", leader.beast}});
}

template <class Tell>
Json BothSides(Role viewer, Tell tell) {
  const bool isAttacker = viewer == Role::Attacker;
  return Json::Array({tell(isAttacker), tell(!isAttacker)});
}

}  // namespace

// The reference points into the battle and is valid only as long as the battle is.
const std::vector<Fighter>& OwnSide(const Battle& battle, Role viewer) {
  return viewer == Role::Attacker ? battle.attackers : battle.defenders;
}

// `from` is the attacker's place and `to` the defender's, whoever reads the report; only the order
// of the two sides depends on the viewer.
Json WarOverview(Call& call, const Battle& battle, Role viewer, const Tile& from, const Tile& to) {
  return MailComponent("battle_war_overview", "", BothSides(viewer, [&](bool isAttacker) {
                         return isAttacker
                                    ? OverviewOf(call, battle.attackers, battle.attackerFallen, true, from)
                                    : OverviewOf(call, battle.defenders, battle.defenderFallen, false, to);
                       }));
}

Json TroopsSummary(const Battle& battle, Role viewer) {
  return MailComponent("battle_stats_overview", "battle_troops",
                       BothSides(viewer, [&](bool isAttacker) { return TotalsOf(battle, isAttacker); }));
}

Json BoostSummary(Call& call, const Battle& battle, Role viewer) {
  return MailComponent("battle_stats_overview", "battle_boost",
                       BothSides(viewer, [&](bool isAttacker) { return BoostOf(call, battle, isAttacker); }));
}

Json DetailsButton(const Battle& battle, Role viewer) {
  return MailComponent(
      "button", "battle_detail", BothSides(viewer, [&](bool isAttacker) {
        return Json::Object({{"is_attacker", isAttacker}, {"troop_detail", PlayersOf(battle, isAttacker)}});
      }));
}

int64_t PowerOf(const Amounts& troops) {
  int64_t power = 0;
  for (const auto& [unit, count] : troops) {
    power += Row<table::UnitStats>(unit).BattlePower * count;
  }
  return power;
}

}  // namespace server
