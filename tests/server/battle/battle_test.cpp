// What the client's replay relies on, over many battles; and the fight for an area of the city.
#include "server/features/battle/battle.h"

#include "server/db/city_ext.h"
#include "server/db/mail.h"
#include "server/features/buildings/land.h"
#include "server/features/march/combat.h"
#include "server/op/city.h"
#include "server/op/player.h"
#include "server/table/npc_monster.h"
#include "server/table/rural_slot_group.h"
#include "server/table/unit_stats.h"
#include "server/table/unit_type_class.h"
#include "tests/server/server_test.h"

namespace server {
namespace {

using BattleTest = SeasonedServerTest;

// Draws one to eight times from the unit table, with repeats allowed: a unit drawn twice has its
// numbers added up. Half of the armies get at most 5 soldiers per draw and the others up to 50000,
// so rounding in tiny fights is tried as well as big numbers. At least one soldier always comes
// out, which the division in ExpectRoundsToAddUp needs.
Amounts RandomTroops(Call& call) {
  const auto& units = Rows<table::UnitStats>();
  const int64_t most = call.Random(2) == 0 ? 5 : 50000;
  Amounts troops;
  for (int64_t kinds = 1 + call.Random(8); kinds > 0; --kinds) {
    troops[units[static_cast<size_t>(call.Random(std::ssize(units)))].InternalId] += 1 + call.Random(most);
  }
  return troops;
}

// Adds up the numbers at any depth, so it takes a flat list of troops as well as a whole round,
// where they lie under side, cause and troop. An empty object gives 0.
int64_t Total(const Json& counts) {
  int64_t total = 0;
  for (const Json::Member& entry : counts.Members()) {
    total += entry.value.IsObject() ? Total(entry.value) : entry.value.AsLong();
  }
  return total;
}

/// Takes the rounds' kills from a side's first troops, and expects its last ones. Gives the share that fell.
double ExpectRoundsToAddUp(const Json& log, const char* side, const char* killer, const Amounts& fallen) {
  const Json& start = log["start_troops"][side];
  // A copy to count down, since the start is needed again for the total and the share.
  Json left = start;
  for (const Json& round : log["round"].Items()) {
    for (const Json::Member& cause : round[killer].Members()) {
      for (const Json::Member& kill : cause.value.Members()) {
        // Kills are logged under the side that made them, so the killer's entries come off the
        // other side's troops. With 10 at the start and rounds that kill 3 and 2, 5 are left, and
        // end_troops has to say 5.
        left.Set(kill.Key(), left[kill.Key()].AsLong() - kill.value.AsLong());
      }
    }
  }
  for (const Json::Member& troop : left.Members()) {
    // The log counts by type of soldier and not by single unit, so each key has to be a row of
    // UnitTypeClass.
    EXPECT_NE(FindRow<table::UnitTypeClass>(troop.Key()), nullptr);
    EXPECT_EQ(troop.value.AsLong(), log["end_troops"][side][troop.Key()].AsLong()) << troop.Key();
  }
  // The fallen are listed by unit and the log by type, so the two can be compared by their totals
  // alone.
  EXPECT_EQ(Total(start) - Total(left), Sum(fallen));
  return static_cast<double>(Sum(fallen)) / static_cast<double>(Total(start));
}

// Stops at the first fight that fails, so that the trace shows one log and not hundreds.
TEST_F(BattleTest, EveryLogAddsUpAndEndsWithKills) {
  With([](Call& call) {
    for (int i = 0; i < 300 && !HasFailure(); ++i) {
      Army attacker = ArmyOfPlayer(call, RandomTroops(call));
      // Gives the attacker no beast, one or two in turn.
      attacker.beasts.resize(static_cast<size_t>(i % 3));
      // Every second defender is a player's army. The others are bare troops, in turn with a
      // leader (i = 1, 5, 9) and without one (i = 3, 7, 11).
      const Army defender = i % 2 == 0 ? ArmyOfPlayer(call, RandomTroops(call))
                                       : Army{.troops = RandomTroops(call), .hasLeader = i % 4 == 1};
      const Battle battle = Fight(call, attacker, defender);
      const Json& log = battle.log["battle_log"];
      SCOPED_TRACE(log.Write());

      // No side may lose more of a unit than it brought.
      EXPECT_TRUE(Covers(attacker.troops, battle.attackerFallen));
      EXPECT_TRUE(Covers(defender.troops, battle.defenderFallen));
      const double attackersShare = ExpectRoundsToAddUp(log, "attacker", "defender", battle.attackerFallen);
      const double defendersShare = ExpectRoundsToAddUp(log, "defender", "attacker", battle.defenderFallen);
      // The smaller share of losses decides the winner in the log, so equal shares would leave the
      // next check without an answer.
      EXPECT_NE(attackersShare, defendersShare);
      EXPECT_EQ(log["winner"].Text() == "attacker", attackersShare < defendersShare);
      EXPECT_TRUE(!battle.isAttackerWin || attackersShare < 0.75) << "to lose and flee would cost less";
      // The first round is without kills on both sides, and the last one has to have some: a log
      // may not trail off into empty rounds.
      EXPECT_EQ(Total(log["round"][0]), 0);
      EXPECT_GT(Total(log["round"].Items().back()), 0);
    }
  });
}

TEST_F(BattleTest, AnUndefendedPlaceFallsWithoutLosses) {
  // The defender has no soldiers at all, so a single recruit has to be enough. The share of losses
  // can't be taken here, as it would divide by zero.
  const Battle battle = Ask([](Call& call) {
    return Fight(call, ArmyOfPlayer(call, {{GoodsId("infantry_t1"), 1}}), ArmyOfPlayer(call, {}));
  });
  EXPECT_TRUE(battle.isAttackerWin);
  EXPECT_EQ(Sum(battle.attackerFallen), 0);
}

TEST_F(BattleTest, EachKindOfSoldiersBeatsAnother) {
  // The three pairs form a circle. Numbers and tier are equal on both sides, so that the type
  // alone makes the difference.
  for (const auto& [winner, loser] :
       {std::pair("infantry_t1", "cavalry_t1"), {"cavalry_t1", "ranged_t1"}, {"ranged_t1", "infantry_t1"}}) {
    int64_t wins = 0;
    With([&](Call& call) {
      for (int i = 0; i < 100; ++i) {
        wins += Fight(call, {.troops = {{GoodsId(winner), 1000}}}, {.troops = {{GoodsId(loser), 1000}}})
                    .isAttackerWin;
      }
    });
    // Chance has a part in each fight, so up to 19 of 100 may be lost.
    EXPECT_GT(wins, 80) << winner;
  }
}

/// As many soldiers of each type, all of one tier.
Amounts ArmyOfPower(int64_t power, int64_t tier) {
  constexpr int64_t Types = 3;
  Amounts troops;
  for (const auto& unit : Rows<table::UnitStats>()) {
    if (unit.Tier == tier) {
      // Each type gets a third of the power, and the division rounds down: of a power of 1000, a
      // unit worth 7 gets 1000 / 21 = 47 soldiers. The army can be a little weaker than asked, but
      // not stronger.
      troops[unit.InternalId] = power / (Types * unit.BattlePower);
    }
  }
  return troops;
}

TEST_F(BattleTest, TheRecommendedPowerWinsWithWhateverSoldiers) {
  constexpr int Fights = 10;
  constexpr int64_t EnoughSoldiers = 50;  // for powers that come out even
  for (const auto& monster : Rows<table::NpcMonster>()) {
    // Higher tiers make fewer soldiers of the same power. The loop ends at the first tier with 50
    // or fewer, where rounding down would weigh too much.
    for (int64_t tier = 1; Sum(ArmyOfPower(monster.RecommendedPower, tier)) > EnoughSoldiers && tier <= 6;
         ++tier) {
      int wins = 0;
      With([&](Call& call) {
        const auto beats = [&](int64_t power) {
          return Fight(call, {.troops = ArmyOfPower(power, tier)}, ArmyOfMonster(monster.InternalId))
              .isAttackerWin;
        };
        for (int i = 0; i < Fights; ++i) {
          wins += beats(monster.RecommendedPower) ? 1 : 0;
        }
        // The lower bound: two thirds of the power has to lose, or the recommendation would be too
        // high. It multiplies before it divides, to lose less in rounding.
        EXPECT_FALSE(beats(monster.RecommendedPower * 2 / 3)) << monster.Id << " by tier " << tier;
      });
      EXPECT_GT(wins, Fights / 2) << monster.Id << " by tier " << tier;
    }
  }
}

TEST_F(BattleTest, AWallHelpsThoseBehindIt) {
  uid = AddPlayer(Account::New);
  const int64_t recruit = GoodsId("infantry_t1");
  const auto isTaken = [&](int64_t strengthOfWall) {
    return Ask([&](Call& call) {
      // The city is set up anew on each call, so the losses of the first attack don't weaken the
      // second defence. Both troop counts are set together to keep them in agreement.
      auto& city = call.Own<db::CityExt>();
      city.city_troop = city.total_troop = {{recruit, 1000}};
      city.city_defense_value = strengthOfWall;
      // The attackers are 1200 against 1000 of the same unit: enough to win without a wall, but
      // not against one of 10000.
      return Withstand(call, {.troops = {{recruit, 1200}}}, {.cityOwner = call.uid}).isAttackerWin;
    });
  };
  EXPECT_TRUE(isTaken(0));
  EXPECT_FALSE(isTaken(10000));
}

TEST_F(BattleTest, ThePlayerWinsTheTutorialsBattle) {
  for (int i = 0; i < 20; ++i) {
    const Json answer = Do(op::PlayerBattleAnimation{.id = "event_fallen_knight"});
    EXPECT_EQ(answer["battle_report"][0]["data"]["battle_log"]["winner"].Text(), "attacker");
    EXPECT_EQ(answer["battle_report"][1]["data"][0]["type"].Text(), side_type::Scripted)
        << "the fallen weren't his";
  }
}

TEST_F(BattleTest, AnAreaOpensOnlyWhenItsMonstersAreBeaten) {
  const int64_t swamp = IdOf<table::RuralSlotGroup>("area_swamp");
  With([&](Call& call) {
    // Leaves the hills open and the swamp without an entry, so that both steps, CanUnlock and then
    // Unlock, are gone through from the start.
    OpenArea(call, IdOf<table::RuralSlotGroup>("area_hills"));
    call.Own<db::CityExt>().block_info.erase(swamp);
  });
  Do(op::CityBlockCanUnlock{swamp});
  const auto isOpen = [&] { return Ask([&](Call& call) { return IsAreaOpen(call, swamp); }); };
  const int64_t recruit = GoodsId("infantry_t1");
  const int64_t recruits = Own<db::CityExt>().city_troop.Get(recruit);
  EXPECT_TRUE(IsRefused(op::CityBlockUnlock{.i_slot_group = swamp, .troops = {{recruit, recruits + 1}}},
                        refusal::LackOfTroops));
  // There are enough soldiers at home now, so it is the size of the march that gets refused.
  Give("infantry_t2", 90000);
  EXPECT_TRUE(
      IsRefused(op::CityBlockUnlock{.i_slot_group = swamp, .troops = {{GoodsId("infantry_t2"), 90000}}},
                "A march can't take so many troops."));

  const Json defeat = Do(op::CityBlockUnlock{.i_slot_group = swamp, .troops = {{recruit, 100}}});
  EXPECT_FALSE(defeat["success"].AsBool() || isOpen());
  // Of the 100 recruits 75 are lost, and the other 25 are back in the city.
  EXPECT_EQ(Own<db::CityExt>().city_troop.Get(recruit), recruits - 75);
  EXPECT_EQ(Own<db::Mail>(defeat["mail_id"].AsLong()).data[0]["type"].Text(), "battle_replay");

  // A defeat leaves the area open to another try, without a second CityBlockCanUnlock.
  const Json victory =
      Do(op::CityBlockUnlock{.i_slot_group = swamp, .troops = {{GoodsId("infantry_t2"), 5000}}});
  EXPECT_TRUE(victory["success"].AsBool() && isOpen());
}

}  // namespace
}  // namespace server
