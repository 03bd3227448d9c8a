// Runs through the dungeon: squads, floors, fights, finds, resets, sweeps and the ranking.
#include "server/features/dungeon_run/runs.h"
#include "server/db/beast_dungeon.h"
#include "server/db/dungeon.h"
#include "server/db/dungeon_package.h"
#include "server/db/reward_center.h"
#include "server/db/user_info_ext.h"
#include "server/features/dungeon/maze.h"
#include "server/features/dungeon_run/ranking.h"
#include "server/features/shop/orders.h"
#include "server/op/beast_dungeon.h"
#include "server/op/item.h"
#include "server/op/month_card.h"
#include "server/op/player.h"
#include "server/table/beast.h"
#include "server/table/dungeon_item.h"
#include "server/table/dungeon_secret.h"
#include "server/table/reward_center.h"
#include "tests/server/server_test.h"

namespace server {
namespace {

// Both values serve as the is_secret argument of requests and as the key of the squad and floor
// rows. GoDown tests them as a truth value, so Normal has to stay 0.
constexpr int64_t Normal = 0, Secret = 1;

// Tests act through requests and read the stored rows back through Squad and Floor. Both return
// copies, so a row taken before a request keeps its old values, and a fresh call is needed to see
// what the request did.
class DungeonRunTest : public SeasonedServerTest {
 protected:
  const int64_t rex = IdOf<table::Beast>("beast_tyrannosaurus");
  const int64_t trike = IdOf<table::Beast>("beast_triceratops");

  // GoogleTest builds a new fixture for each test, so the login hooks have run before a test body
  // starts.
  DungeonRunTest() {
    With([](Call& call) { RunLoginHooks(call); });
  }

  db::BeastDungeon Squad(int64_t secret = Normal) { return Own<db::BeastDungeon>(secret); }
  db::Dungeon Floor(int64_t secret = Normal) { return Own<db::Dungeon>(secret); }

  // The beast goes in first because an empty squad is refused at the gate. A test that calls this
  // twice has to take the beast out in between, since one that is already in the squad can't be
  // assigned again.
  void Enter(int64_t difficulty = 1) {
    Do(op::BeastDungeonAssignBeast{.i_beast = rex, .slot = 1});
    Do(op::BeastDungeonEnter{.diffcult = difficulty});
  }
  // Nothing is fought here: the caller names the outcome and the health that is left, and the
  // server accepts that health up to the squad's maximum. Tests pass a low value to hurt the squad
  // on purpose.
  Json Fight(int64_t room, bool isWon, int64_t hp, int64_t secret = Normal) {
    return Do(
        op::BeastDungeonBattle{.room = room, .param = {.is_win = isWon, .hp = hp}, .is_secret = secret});
  }
  /// Beats whoever guards the way, and takes it.
  Json GoDown(int64_t secret = Normal) {
    // The loop walks the path as it was at the start, because binding to a member of the returned
    // row keeps that copy alive until the loop ends. Inside, the floor is read anew, as a won
    // fight empties its room.
    for (const int64_t room : Floor(secret).maze.main_path) {
      // Reporting the health that the squad has now makes the victory cost nothing.
      if (HasMonsters(Floor(secret), room)) Fight(room, true, Squad(secret).hp, secret);
    }
    // Callers may need the answer: the one that ends the run carries its summary.
    return secret ? Do(op::BeastDungeonEnterNextSecret{}) : Do(op::BeastDungeonEnterNext{});
  }
  void Find(const char* item, int64_t amount) {
    With([&](Call& call) { PutIntoBackpack(call, Normal, {{IdOf<table::DungeonItem>(item), amount}}); });
  }
  // Adds up the stacks, since an item may lie in more than one row, and skips the rows of other
  // players. Stacks of 5 and 2 give 7; no stack gives 0.
  int64_t Carried(int64_t item) {
    return Ask([&](Call& call) {
      int64_t count = 0;
      for (const auto* stack : call.All<db::DungeonPackage>()) {
        count += stack->uid == uid && stack->i_item == item ? stack->quantity : 0;
      }
      return count;
    });
  }
};

TEST_F(DungeonRunTest, ASquadTakesBeastsIntoItsOpenPlaces) {
  // In a squad, 0 marks an open but empty place and -1 a locked one; a beast's id marks a taken
  // one.
  EXPECT_EQ(Squad().squad, (Amounts{{1, 0}, {2, 0}, {3, -1}}));
  EXPECT_TRUE(IsRefused(op::BeastDungeonEnter{.diffcult = 1}, "Choose a beast for your squad first."));
  Do(op::BeastDungeonAssignBeast{.i_beast = rex, .slot = 1});
  // One beast can't stand in two places, even if the second is open.
  EXPECT_TRUE(IsRefused(op::BeastDungeonAssignBeast{.i_beast = rex, .slot = 2}, refusal::AlreadyDone));
  EXPECT_TRUE(IsRefused(op::BeastDungeonAssignBeast{.i_beast = trike, .slot = 3}, refusal::Locked));
  // A place that doesn't exist gets the same refusal as one that isn't open yet.
  EXPECT_TRUE(IsRefused(op::BeastDungeonAssignBeast{.i_beast = trike, .slot = 9}, refusal::Locked));
  Do(op::BeastDungeonAssignBeast{.i_beast = trike, .slot = 2});
  Do(op::BeastDungeonCancelAssignBeast{.slot = 1});
  // Cancelling puts 0 back and moves nobody up: the other beast stays in place 2.
  EXPECT_EQ(Squad().squad, (Amounts{{1, 0}, {2, trike}, {3, -1}}));
}

TEST_F(DungeonRunTest, EnteringFillsTheSquadAndContinuingKeepsTheFloor) {
  EXPECT_TRUE(IsRefused(op::BeastDungeonEnter{.diffcult = 9}, refusal::Locked));
  Enter();
  const db::BeastDungeon squad = Squad();
  // The empty second place adds no entry. With one beast in the squad, its health is also the
  // health of the whole squad.
  ASSERT_EQ(squad.attack.size(), 1u);
  EXPECT_GT(squad.attack[0].hp, 0);
  EXPECT_GT(squad.attack[0].attack, 0);
  EXPECT_EQ(squad.hp, squad.attack[0].hp);
  EXPECT_EQ(squad.stats.size(), 6u);
  EXPECT_FALSE(squad.beast_dungeon_skill.empty());

  const db::Dungeon floor = Floor();
  // Entering again during a run must not build a new floor, or the way made so far would be lost.
  Do(op::BeastDungeonEnter{.diffcult = 1});
  EXPECT_EQ(Floor().ctime, floor.ctime);
  EXPECT_TRUE(IsRefused(op::BeastDungeonCancelAssignBeast{.slot = 1}, "Your squad is in the caves."));

  With([](Call& call) { FloorOf(call, Normal).blasts_ready = 1; });  // then the game is closed
  // A blast that was made ready but not set off comes back as powder on the next entry. The second
  // round shows that this happens once: if blasts_ready weren't cleared along with it, the count
  // would reach 2.
  for (int times = 0; times < 2; ++times) {
    Do(op::BeastDungeonEnter{.diffcult = 1});
    EXPECT_EQ(Carried(IdOf<table::DungeonItem>("item_dungeon_powder")), 1);
  }
}

TEST_F(DungeonRunTest, AFightIsReportedForRoomsWithMonstersOnly) {
  Enter();
  const auto monsters = Floor().maze_ext.monster_list;
  ASSERT_FALSE(monsters.empty());
  const int64_t room = monsters.front().first;
  // The way begins in a room without monsters, so a report from there is refused.
  EXPECT_TRUE(IsRefused(
      op::BeastDungeonBattle{.room = Floor().maze.main_path.front(), .param = {.is_win = 1, .hp = 5}},
      "There is nobody to fight here."));
  const Json payload = Fight(room, true, Squad().max_hp * 3);
  EXPECT_TRUE(payload.IsEmpty());
  EXPECT_EQ(Squad().hp, Squad().max_hp);  // no more than the squad can have
  EXPECT_GT(Squad().stats.Get("dungeon_score_type_2_name"), 0);
  EXPECT_GT(Squad().coin, 0);
  // The victory has emptied this room, so the same fight can't bring coins twice.
  EXPECT_TRUE(IsRefused(op::BeastDungeonBattle{.room = room, .param = {.is_win = 1, .hp = 5}},
                        "There is nobody to fight here."));
}

TEST_F(DungeonRunTest, AVictoryIsSettledByTakingFindsHome) {
  Enter(2);
  Find("dungeon_claws_bone", 1);
  EXPECT_TRUE(IsRefused(op::BeastDungeonTakeItem{}, refusal::NotReady));
  Json summary;
  // State 0 means that the run is under way. The GoDown that changes it is also the last one
  // called, so summary ends up with the final answer and not with that of an earlier floor.
  while (Squad().state == 0) {
    summary = GoDown();
  }
  EXPECT_EQ(Squad().state, 1);
  // Winning depth 2 opens depth 3 here, while the secret caves open just down to depth 2.
  EXPECT_EQ(Squad().max_difficult, 3);
  EXPECT_EQ(Squad(Secret).max_difficult, 2) << "as deep as what has been won";
  // The default of -1 makes a missing place count as locked, so it can't pass for an open one.
  EXPECT_EQ(Squad().squad.Get(3, -1), 0) << "the third place opens with it";
  EXPECT_EQ(Squad(Secret).squad.Get(3, -1), 0);
  EXPECT_EQ(Squad().stats.Get("dungeon_score_type_1_name"), 1);
  int64_t score = 0;
  // A score is the points for a type times its count, summed over the types: 12 points and a count
  // of 5 would add 60.
  for (const auto& type : summary["stats_score"].Members()) {
    score += type.value.AsLong() * summary["stats"][type.Key()].AsLong();
  }
  EXPECT_EQ(summary["score"].AsLong(), score);
  EXPECT_EQ(summary["stats_score"]["dungeon_score_type_2_name"].AsLong(), 12) << "1.2 * 10, and no more";
  // Two empty answers would agree as well, with 0 on both sides; this rules that out.
  EXPECT_GT(score, 0);
  EXPECT_EQ(Do(op::BeastDungeonGetInfo{})["stats"],
            summary["stats"]);  // whoever closed the game sees it again

  // These are noted before settling, which moves the run's coins and the chosen finds to the
  // player.
  const int64_t diamonds = GoodsId("item_diamond_100"), owned = Has("item_diamond_100");
  const int64_t coins = Has("resource_dungeon_coin"), won = Squad().coin,
                energy = Own<db::UserInfoExt>().dungeon_secret_energy;
  With([&](Call& call) { PutIntoBackpack(call, Normal, {{diamonds, 7}}); });
  // Read back rather than taken as 7, since chests on the way may have held diamonds too.
  const int64_t stack = Carried(diamonds);
  // One entry takes the whole stack, so the second finds nothing left. The refusal undoes the
  // first as well: the full stack is still there for the request that succeeds below.
  EXPECT_TRUE(IsRefused(op::BeastDungeonTakeItem{.item_list = {diamonds, diamonds}}, refusal::LackOfItems));
  // The length of the list is checked before its contents, or the ids that aren't carried would
  // lead to LackOfItems.
  EXPECT_TRUE(IsRefused(op::BeastDungeonTakeItem{.item_list = {diamonds, 1, 2, 3}}, refusal::TooMany));
  Do(op::BeastDungeonTakeItem{.item_list = {diamonds}});
  EXPECT_EQ(Has("item_diamond_100"), owned + stack);
  EXPECT_EQ(Has("resource_dungeon_coin"), coins + won);
  EXPECT_GT(Own<db::UserInfoExt>().dungeon_secret_energy, energy);
  EXPECT_EQ(Carried(diamonds), 0);
  // The name is qualified because the fixture's own Find hides the one of the base class.
  EXPECT_FALSE((ServerTest::Find<db::Dungeon>(uid, Normal)));
  // Settling deletes the floor but keeps the squad for the next run.
  EXPECT_EQ(Squad().squad.Get(1), rex);
}

TEST_F(DungeonRunTest, TheSecretWardStaysOpenToThoseWhoHaveGoneDeeperThanItGoes) {
  const int64_t deepest = std::ssize(Rows<table::DungeonSecret>());
  With([&](Call& call) {
    // Both start at the table's last depth, so that winning it takes the normal caves one past the
    // last row.
    for (const int64_t secret : {Normal, Secret}) call.Own<db::BeastDungeon>(secret).max_difficult = deepest;
  });
  Enter(deepest);
  while (Squad().state == 0) {
    GoDown();
  }
  EXPECT_EQ(Squad().max_difficult, deepest + 1);
  Do(op::BeastDungeonAssignBeast{.i_beast = trike, .slot = 1, .is_secret = Secret});
  // Being let in is the check. The secret depth has to stop at the last row, as deepest + 1 has
  // none.
  Do(op::BeastDungeonEnterSecret{});
}

TEST_F(DungeonRunTest, ResetsRunOutAndComeBackByTheDay) {
  // Each round resets twice. The first call ends the run and answers with its summary; the second,
  // after the finds are taken, uses up a reset and answers null. With run at 3, 2 are left.
  for (int64_t run = 3; run > 0; --run) {
    Enter();
    EXPECT_TRUE(Do(op::BeastDungeonReset{}).Has("stats"));
    EXPECT_EQ(Squad().state, -1);
    Do(op::BeastDungeonTakeItem{});
    EXPECT_TRUE(IsRefused(op::BeastDungeonEnter{.diffcult = 1}, "Reset the caves first."));
    EXPECT_TRUE(Do(op::BeastDungeonReset{}).IsNull());
    EXPECT_EQ(Squad().reset_num, run - 1);
    // Enter assigns the same beast in the next round, which would be refused if it were still in
    // its place.
    Do(op::BeastDungeonCancelAssignBeast{.slot = 1});
  }
  // No reset is left by now, yet this run can still be given up, because ending one costs none.
  Enter();
  Do(op::BeastDungeonReset{});
  Do(op::BeastDungeonTakeItem{});
  EXPECT_TRUE(IsRefused(op::BeastDungeonReset{}, "No reset is left."));
  Skip(Day);
  EXPECT_EQ(Squad().reset_num, 1) << "whoever looks at the gate sees it come";
  Do(op::BeastDungeonReset{});
  // At one a day, seven would come; the maximum cuts them off.
  Skip(7 * Day);
  EXPECT_EQ(Squad().reset_num, Squad().reset_max);
}

TEST_F(DungeonRunTest, APaymentAMonthCardAndVipEachGiveOneMoreReset) {
  // Submitting an order doesn't pay for it; DeliverOrder plays the part of the payment that has
  // gone through.
  const auto buy = [this](const Json& order) {
    With([&](Call& call) { DeliverOrder(call, call.Get<db::GameOrder>(order["order_id"].AsText())); });
    Do(op::BeastDungeonGetInfo{});
    return Squad().reset_max;
  };
  const int64_t before = Squad().reset_max;
  EXPECT_EQ(buy(Do(op::PlayerSubmitOrder{.id = "diamonds_3", .pay_type = 1})), before + 1);
  // What counts is that the player has paid, not how often, so a second purchase adds nothing.
  EXPECT_EQ(buy(Do(op::PlayerSubmitOrder{.id = "diamonds_3", .pay_type = 1})), before + 1);
  EXPECT_EQ(buy(Do(op::MonthCardSubmitOrder{.id = "month_card_7"})), before + 2);
  Give("item_vip_points_500", 40);
  Do(op::ItemUseItem{.i_item = GoodsId("item_vip_points_500"), .amount = 40});
  Do(op::ItemUseItem{.i_item = GoodsId("item_vip_time_1d"), .amount = 1});
  Do(op::BeastDungeonGetInfo{});
  // One each for the payment, the card and VIP: a maximum of 3 would become 6.
  EXPECT_EQ(Squad().reset_max, before + 3);
}

TEST_F(DungeonRunTest, EquipmentIsWornAndExchanged) {
  Enter();
  const int64_t bone = IdOf<table::DungeonItem>("dungeon_claws_bone"),
                iron = IdOf<table::DungeonItem>("dungeon_claws_iron");
  Find("dungeon_claws_bone", 1);
  Find("dungeon_claws_iron", 1);
  Do(op::BeastDungeonEquip{.i_item = bone});
  const auto benefit = Squad().benefit;
  Do(op::BeastDungeonEquip{.i_item = iron});
  // Both claws belong in place 1, so putting on the iron ones sends the bone ones back to the
  // backpack.
  EXPECT_EQ(Squad().equipment, (Amounts{{1, iron}}));
  EXPECT_GT(Squad().benefit.front().second.Get("equipment"), benefit.front().second.Get("equipment"));
  EXPECT_EQ(Carried(bone), 1);
  EXPECT_EQ(Carried(iron), 0);
  Do(op::BeastDungeonDiscardItem{.i_item = bone, .amount = 1});
  EXPECT_EQ(Carried(bone), 0);
  EXPECT_TRUE(IsRefused(op::BeastDungeonEquip{.i_item = bone}, refusal::LackOfItems));
}

TEST_F(DungeonRunTest, APotionHealsOnlyTheHurt) {
  Enter();
  Find("item_dungeon_hp_potion", 1);
  const int64_t potion = IdOf<table::DungeonItem>("item_dungeon_hp_potion");
  // The refusal must not use up the potion: it is the only one, and it is needed below.
  EXPECT_TRUE(
      IsRefused(op::BeastDungeonUseItem{.i_item = potion, .amount = 1}, "Your squad is in full health."));
  // A victory that leaves 1 health hurts the squad without ending the run.
  Fight(Floor().maze_ext.monster_list.front().first, true, 1);
  Do(op::BeastDungeonUseItem{.i_item = potion, .amount = 1});
  EXPECT_GT(Squad().hp, 1);
  EXPECT_EQ(Carried(potion), 0);
}

TEST_F(DungeonRunTest, ASweepTakesItsTimeAndEndsInASummary) {
  // A new player may enter depth 2, as the victory test does, but may not sweep it yet.
  EXPECT_TRUE(IsRefused(op::BeastDungeonPlunder{.difficult = 2}, refusal::Locked));
  Do(op::BeastDungeonPlunder{.difficult = 1});
  // The job's id doubles as the mark of a sweep under way: until it is back at 0, resets and
  // further sweeps are refused.
  EXPECT_NE(Squad().plunder_job_id, 0);
  EXPECT_TRUE(IsRefused(op::BeastDungeonReset{}, refusal::Busy));
  EXPECT_TRUE(IsRefused(op::BeastDungeonPlunder{.difficult = 1}, refusal::Busy));
  EXPECT_TRUE(IsRefused(op::BeastDungeonOpenChest{}, "Your squad is not in the caves."));
  Skip(WholeConstant("dungeon_plunder_cost_time"));
  EXPECT_GT(Carried(GoodsId("item_beast_genes_20")), 0);
  EXPECT_EQ(Carried(IdOf<table::DungeonItem>("dungeon_charm_amber")), 0) << "only hidden rooms have it";
  // State 3 is a finished sweep that waits to be settled; taking the finds moves it on to 2.
  EXPECT_EQ(Squad().state, 3);
  EXPECT_EQ(Squad().plunder_job_id, 0);
  EXPECT_GT(Squad().coin, 0);
  EXPECT_TRUE(Do(op::BeastDungeonReset{}).Has("stats_score"));
  Do(op::BeastDungeonTakeItem{});
  EXPECT_EQ(Squad().state, 2);
}

TEST_F(DungeonRunTest, ASweepEndsTheRunWhosePointsCount) {
  Enter();
  Fight(Floor().maze_ext.monster_list.front().first, true, 1);
  Do(op::BeastDungeonPlunder{.difficult = 1});
  EXPECT_NE(Squad().plunder_job_id, 0);
  // The run's points are in the ranking as soon as the sweep has begun, so they can be compared
  // with those after its end.
  const int64_t points = Do(op::BeastDungeonGetRankList{})["mine"]["score"].AsLong();
  EXPECT_GT(points, 0);
  Skip(WholeConstant("dungeon_plunder_cost_time"));
  EXPECT_EQ(Squad().state, 3);
  EXPECT_EQ(Do(op::BeastDungeonGetRankList{})["mine"]["score"].AsLong(), points)
      << "a sweep has no part in it";
}

TEST_F(DungeonRunTest, ASweepOutOfARunBringsOnlyWhatIsLeft) {
  Enter();
  GoDown();
  ASSERT_EQ(Floor().dungeon_floor, 2) << "the last one of this depth";
  // Both loops go over a list copied at the start, while the fights change the stored one.
  // Afterwards no guard on this floor is left for the sweep.
  for (const auto& [room, group] : Floor().maze_ext.monster_list) Fight(room, true, 1);
  for (const auto& [room, group] : Floor().maze_ext.boss_list) Fight(room, true, 1);
  const int64_t diamonds = GoodsId("item_diamond_100"), genes = GoodsId("item_beast_genes_20");
  // Puts a single known chest at the end of the way in place of the floor's own, so that what the
  // sweep can still find is certain.
  With([&](Call& call) {
    db::Dungeon& floor = FloorOf(call, Normal);
    floor.maze_ext.treasure_list = {{floor.maze.main_path.back(), {{diamonds, 7}}}};
  });
  const int64_t coins = Squad().coin, found = Carried(genes);
  Do(op::BeastDungeonPlunder{.difficult = 1});
  Skip(WholeConstant("dungeon_plunder_cost_time"));
  EXPECT_EQ(Carried(diamonds), 7);
  EXPECT_EQ(Carried(genes), found) << "the other chests are empty";
  // Two floors share the 100 coins, 50 each. The first lies behind the squad and the second has
  // lost its guards, so more than 0 but less than 50 is left.
  EXPECT_GT(Squad().coin, coins);
  EXPECT_LT(Squad().coin, coins + 50) << "the first floor is worth half of the sweep's 100";
}

TEST_F(DungeonRunTest, TheSecretDungeonCostsEnergyAndKeepsARunOfItsOwn) {
  // The secret caves have their own squad, which leaves the normal one empty for Enter below.
  Do(op::BeastDungeonAssignBeast{.i_beast = trike, .slot = 1, .is_secret = Secret});
  const int64_t energy = Own<db::UserInfoExt>().dungeon_secret_energy;
  Do(op::BeastDungeonEnterSecret{});
  EXPECT_EQ(Own<db::UserInfoExt>().dungeon_secret_energy,
            energy - WholeConstant("dungeon_secret_energy_cost"));
  Do(op::BeastDungeonEnterSecret{});  // goes on, for free
  Enter();
  while (Squad(Secret).state == 0) {
    GoDown(Secret);
  }
  EXPECT_EQ(Squad(Secret).state, 1);
  Do(op::BeastDungeonTakeItem{.is_secret = Secret});
  // The secret caves are ready again straight after settling, without a reset. Energy is what
  // limits them, as the last check shows.
  EXPECT_EQ(Squad(Secret).state, 0);
  EXPECT_EQ(Squad().state, 0);
  EXPECT_EQ(Floor().dungeon_floor, 1);
  EXPECT_TRUE(IsRefused(op::BeastDungeonEnterSecret{}, "You lack secret energy."));
}

TEST_F(DungeonRunTest, TheWeeksRankingCanBeClaimedOnce) {
  Enter();
  Fight(Floor().maze_ext.monster_list.front().first, true, 10);
  Do(op::BeastDungeonReset{});
  const Json ranks = Do(op::BeastDungeonGetRankList{});
  EXPECT_EQ(ranks["mine"]["uid"].AsLong(), uid);
  EXPECT_GT(ranks["ranks"].Size(), 3u);
  // The week that is still running can't be claimed; its ranking becomes claimable once the next
  // one has begun.
  EXPECT_TRUE(IsRefused(op::BeastDungeonClaimReward{}, refusal::NotFound));
  Skip(7 * Day);
  const Json info = Do(op::BeastDungeonGetInfo{});
  EXPECT_TRUE(info["rank_reward"]["reward"].AsBool());
  const int64_t coins = Has("resource_dungeon_coin");
  Do(op::BeastDungeonClaimReward{});
  EXPECT_GT(Has("resource_dungeon_coin"), coins);
  EXPECT_FALSE(Do(op::BeastDungeonGetInfo{})["rank_reward"]["reward"].AsBool());
  EXPECT_TRUE(IsRefused(op::BeastDungeonClaimReward{}, refusal::AlreadyDone));
}

TEST_F(DungeonRunTest, WhoIsAwayWhileARankingCanBeClaimedFindsItsRewardInTheHall) {
  const auto waiting = [this] {
    return Ask([this](Call& call) {
      return std::ranges::count(call.All<db::RewardCenter>(uid), IdOf<table::RewardCenter>("caves_rank"),
                                &db::RewardCenter::i_reward_center);
    });
  };
  // Enters points directly, so that no run and no visit to the caves is needed.
  const auto explore = [this](Call& call) { EnterScore(call, 5000, {rex}); };
  With(explore);
  Skip(7 * Day);
  // This login falls in the week in which the first ranking can be claimed, so that reward isn't
  // sent to the hall later. The second score, entered next, gets no such visit.
  With(&RunLoginHooks);
  With(explore);
  Skip(7 * Day);
  EXPECT_EQ(waiting(), 0) << "he has been there";
  // The second ranking could be claimed during the week that ends here, and the player didn't log
  // in, so its reward is now waiting.
  Skip(7 * Day);
  EXPECT_EQ(waiting(), 1);
  // No points were entered in the later weeks and the reward was already sent, so the count stays
  // at 1.
  Skip(7 * Day);
  EXPECT_EQ(waiting(), 1);
}

}  // namespace
}  // namespace server
