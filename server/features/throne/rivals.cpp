// Neighbours at the throne. They have fought for it before the first player comes, and go on whenever they
// can, and so they do at the shrines.
#include <algorithm>

#include "server/db/alliance.h"
#include "server/db/mini_wonder.h"
#include "server/db/user_info.h"
#include "server/features/alliance/alliances.h"
#include "server/features/kingdom/kingdoms.h"
#include "server/features/neighbours/neighbours.h"
#include "server/features/throne/points.h"
#include "server/features/throne/throne.h"
#include "server/op/march.h"
#include "server/table/kingdom_war_pve_kill.h"

namespace server {
namespace {

// Stages wars between neighbours and keeps them fighting. For a new world, and for a kingdom given
// to RememberWar, battles are only reckoned: Contend lets two armies fight, counts the result and
// writes the log, without a march crossing the map. Later two habits take over, in which a
// neighbour looks at the sites of his kingdom, picks one at random among those open to him and
// runs a march operation for it. Both ways draw their numbers from SoldiersSent.
constexpr int64_t SoldiersSent = 600;  // of each kind

Tile PlaceOfSite(const auto& site) {
  return {site.kid, site.map_x, site.map_y};
}

// ---- Before the first player comes ----

struct Rival {
  int64_t uid;
  int64_t soldiers;
};

Army ArmyOf(Call& call, const Rival& rival) {
  Call neighbour = call.As(rival.uid);
  return ArmyOfPlayer(neighbour, SomeTroops(neighbour, rival.soldiers));
}

void Contend(Call& call, const Tile& place, const Rival& attacker, const Rival& defender) {
  const Army attackers = ArmyOf(call, attacker), defenders = ArmyOf(call, defender);
  Battle battle = Fight(call, attackers, defenders);
  battle.attackers = {FighterOf(call, attackers, battle.attackerFallen)};
  battle.defenders = {FighterOf(call, defenders, battle.defenderFallen)};
  CountBattle(call, battle);
  const auto& held = call.Get<db::Alliance>(call.Get<db::UserInfo>(defender.uid).alliance_id);
  RecordAtThrone(call, place, battle.isAttackerWin ? "battle_win" : "battle_lost",
                 {call.Get<db::UserInfo>(attacker.uid).name, held.name});
}

/// Everybody in an alliance has attacked a tower, and the guardian this morning.
void FightAroundThrone(Call& call, int64_t kid) {
  const auto& guardian = Row<table::KingdomWarPveKill>("6");
  const auto towers = call.All<db::WonderTower>(kid);
  const auto allianceOf = [&](int64_t uid) { return call.Get<db::UserInfo>(uid).alliance_id; };
  std::vector<int64_t> warriors = Neighbours(call, kid);
  // Without this, two neighbours outside an alliance would both have 0 and pass for allies.
  // Contend also needs the defender's alliance for the log.
  std::erase_if(warriors, [&](int64_t uid) { return allianceOf(uid) == 0; });
  for (size_t i = 0; i < warriors.size(); ++i) {
    Call hunter = call.As(warriors[i]);
    // One to three hunts, which spreads the hunt points: warriors 0, 1 and 2 hunt once, twice and
    // three times, and warrior 3 once again.
    for (size_t hunts = 0; hunts <= i % 3; ++hunts) {
      const Battle hunt =
          Fight(hunter, ArmyOf(call, {warriors[i], SoldiersSent}), ArmyOfMonster(guardian.BossId));
      GainHuntPoints(hunter, PointsForHunt(hunt, guardian.KillScore));
    }
    // Looks only from warrior i onwards, and he never matches himself. With alliances A, A, B the
    // first two both meet the third, who finds nobody left and attacks no tower.
    const auto enemy =
        std::ranges::find_if(warriors.begin() + static_cast<std::ptrdiff_t>(i), warriors.end(),
                             [&](int64_t uid) { return allianceOf(uid) != allianceOf(warriors[i]); });
    if (enemy != warriors.end()) {
      // Goes round the towers by the warrior's index, so the kingdom needs at least one. With four
      // towers, warriors 1 and 5 both go to the tower at index 1.
      Contend(call, PlaceOfSite(*towers[i % towers.size()]), {warriors[i], SoldiersSent},
              {*enemy, SoldiersSent / 2});
    }
  }
}

/// Morgana held the throne, until Merlin came with more troops than Bors before him.
void FightForThrone(Call& call, const std::vector<int64_t>& people) {
  // Needs at least four neighbours and relies on their order: two names below are written out, so
  // another order would make the log disagree with the fights.
  const int64_t merlin = people[0], bors = people[2], morgana = people[3];
  const Tile throne = PlaceOfSite(call.Get<db::Wonder>(HomeKingdom));
  RecordAtThrone(call, throne, "hold", {"Morgana"});
  Contend(call, throne, {bors, SoldiersSent / 10}, {morgana, SoldiersSent});
  Contend(call, throne, {merlin, SoldiersSent}, {morgana, SoldiersSent / 10});
  RecordAtThrone(call, throne, "reinforce", {"Arwen"});
}

const OnNewWorld lastWar([](Call& call) {
  FightForThrone(call, Neighbours(call));
  FightAroundThrone(call, HomeKingdom);
});

// ---- Later ----

/// The march that a neighbour could send there now; null for none. Whole alliances storm the throne.
const char* OrderFor(Call& neighbour, const ThroneSite& site) {
  if (site.state == ThroneState::fighting) {
    // In a fight the throne gets an order only while the neighbour's own alliance holds it; a
    // tower gets one in either case.
    return site.alliance == AllianceOf(neighbour) ? "reinforce" : site.tower != 0 ? "attack" : nullptr;
  }
  return site.HasMonsters() ? "wonder_monster_attack" : nullptr;
}

void GoToThrone(Call& neighbour) {
  const int64_t kid = KingdomOf(neighbour);
  std::vector<Tile> places{PlaceOfSite(neighbour.Get<db::Wonder>(kid))};
  for (const db::WonderTower* tower : neighbour.All<db::WonderTower>(kid)) {
    places.push_back(PlaceOfSite(*tower));
  }
  std::vector<op::MarchStartMarch> orders;
  for (const Tile& place : places) {
    if (const char* order = OrderFor(neighbour, *ThroneSiteOn(neighbour, ThingAt(neighbour, place)))) {
      orders.push_back(
          {.x = place.x, .y = place.y, .troops = SomeTroops(neighbour, SoldiersSent), .type = order});
    }
  }
  if (!orders.empty()) {
    neighbour.Run(orders[static_cast<size_t>(neighbour.Random(std::ssize(orders)))]);
  }
}

/// Each fights for his own alliance, with few troops: there are many wars.
void GoToShrine(Call& neighbour) {
  auto shrines = neighbour.All<db::MiniWonder>(KingdomOf(neighbour));
  std::erase_if(shrines, [](const db::MiniWonder* shrine) {
    return shrine->state != db::MiniWonder::EnumState::fighting;
  });
  // Has to come before the draw below, which needs at least one shrine to index.
  Require(!shrines.empty(), refusal::NotReady);
  const auto& shrine = *shrines[static_cast<size_t>(neighbour.Random(std::ssize(shrines)))];
  const bool isOwn = shrine.owner_alliance_id == AllianceOf(neighbour);
  neighbour.Run(op::MarchStartMarch{.x = shrine.map_x,
                                    .y = shrine.map_y,
                                    .troops = SomeTroops(neighbour, SoldiersSent / 3),
                                    .type = isOwn ? "reinforce" : "attack"});
}

const Habit fightForShrines("fight_for_shrines", 2 * Hour, &GoToShrine);
const Habit fightForThrone("fight_for_throne", 20 * Minute, &GoToThrone);

}  // namespace

void RememberWar(Call& call, int64_t kid, int64_t winner) {
  FightAroundThrone(call, kid);
  const Tile throne = PlaceOfSite(call.Get<db::Wonder>(kid));
  // The staged fights above take place at the towers, so this is the only line that RememberWar
  // itself writes to the throne's own log. Crown acts on the call's player, hence the winner's
  // call below.
  RecordAtThrone(call, throne, "hold", {call.Get<db::UserInfo>(winner).name});
  Call king = call.As(winner);
  Crown(king);
}

}  // namespace server
