// Levels, chests, plundering, treasures and military orders.
#include "server/db/expedition.h"
#include "server/db/user_quest.h"
#include "server/features/expedition/military_orders.h"
#include "server/op/expedition.h"
#include "server/op/item.h"
#include "server/table/city_pve_chapter.h"
#include "server/table/city_pve_main.h"
#include "server/table/city_pve_main_special.h"
#include "server/table/quest_main.h"
#include "tests/server/server_test.h"

namespace server {
namespace {

int64_t LevelId(const char* id) {
  return IdOf<table::CityPveMain>(id);
}

class Expedition : public ServerTest {
 protected:
  // Sets the level that is to be won next. Those after it are locked, and those before it count as
  // won: standing at "8" lets level 7 be plundered, but not level 8 itself.
  void StandAt(const char* level) {
    With([&](Call& call) { call.Own<db::Expedition>().i_main = LevelId(level); });
  }
  // Asks for the number as of now, so orders that have grown back since the last change are
  // counted.
  int64_t Orders() {
    return Ask([](Call& call) { return MilitaryOrders(call); });
  }
};

TEST_F(Expedition, AVictoryBringsItsRewardAndTheNextLevel) {
  StandAt("2");
  const int64_t gold = Has("resource_gold");
  EXPECT_TRUE(IsRefused(op::ExpeditionChallenge{LevelId("3")}, refusal::Locked));
  const Json answer = Do(op::ExpeditionChallenge{LevelId("2")});
  EXPECT_TRUE(answer["is_win"].AsBool());
  EXPECT_EQ(answer["battle_result"].Items().size(), 4u);
  EXPECT_EQ(answer["info"]["i_main"].AsLong(), LevelId("3"));
  // The reward told in the answer must be what was really credited, so it is compared with the
  // change in the player's gold.
  EXPECT_EQ(answer["reward_list"][std::to_string(GoodsId("resource_gold"))].AsLong(),
            Has("resource_gold") - gold);
  // The lord starts with 100 orders, and this battle cost 4.
  EXPECT_EQ(Orders(), 96);

  const Json again = Do(op::ExpeditionChallenge{LevelId("2")});
  // Repeating a level that is already won doesn't move the player on, and it brings less gold than
  // the first victory: both together stay below twice the first reward.
  EXPECT_EQ(again["info"]["i_main"].AsLong(), LevelId("3"));
  EXPECT_LT(Has("resource_gold") - gold,
            2 * answer["reward_list"][std::to_string(GoodsId("resource_gold"))].AsLong());
}

TEST_F(Expedition, ADefeatCostsOnlyTheOrdersAndTheTreasureStays) {
  const int64_t guarded = IdOf<table::CityPveMainSpecial>("treasure_3");
  // The treasure is set by hand, since waiting for one would bring a treasure drawn by the game,
  // and this test needs one whose guards win.
  With([=](Call& call) { call.Own<db::Expedition>().i_special = guarded; });
  const int64_t gold = Has("resource_gold");
  const Json answer = Do(op::ExpeditionChallengeSpecial{});
  EXPECT_FALSE(answer["is_win"].AsBool());
  EXPECT_EQ(answer["info"]["i_special"].AsLong(), guarded);
  EXPECT_EQ(Has("resource_gold"), gold);
  EXPECT_EQ(Orders(), 95);
}

TEST_F(Expedition, TheLastLevelOfAChapterEarnsItsChest) {
  const int64_t chapter = IdOf<table::CityPveChapter>("chapter_1");
  StandAt("15");
  EXPECT_TRUE(IsRefused(op::ExpeditionOpenChapterChest{chapter}, refusal::Locked));
  // This battle may be lost, and a defeat leaves i_main where it is, so it is fought until the
  // level has moved on.
  while (Own<db::Expedition>().i_main == LevelId("15")) {
    Do(op::ExpeditionChallenge{LevelId("15")});
  }
  EXPECT_EQ(Own<db::Expedition>().i_main, LevelId("16"));
  // Level 2 could be fought again after its victory, but this one can't.
  EXPECT_TRUE(IsRefused(op::ExpeditionChallenge{LevelId("15")}, refusal::AlreadyDone));
  const int64_t chests = Has("item_chest_treasure");
  Do(op::ExpeditionOpenChapterChest{chapter});
  EXPECT_EQ(Has("item_chest_treasure"), chests + 1);
  EXPECT_TRUE(IsRefused(op::ExpeditionOpenChapterChest{chapter}, refusal::AlreadyDone));
  // The chest of the level itself counts as opened, though no operation here has opened it. Level
  // 14 has none, which is a refusal of its own.
  EXPECT_TRUE(IsRefused(op::ExpeditionOpenChest{LevelId("15")}, refusal::AlreadyDone));
  EXPECT_TRUE(IsRefused(op::ExpeditionOpenChest{LevelId("14")}, "There is no chest behind this level."));
}

TEST_F(Expedition, PlunderingCostsOrdersAndTicketsAndTellsOfEachRound) {
  StandAt("8");
  Give("item_plunder_ticket", 3);
  const int64_t tickets = Has("item_plunder_ticket");
  const Json answer = Do(op::ExpeditionSweep{LevelId("7"), 3});
  EXPECT_EQ(answer["reward"].Members().size(), 3u);
  EXPECT_TRUE(answer["drop"].Has("3"));
  int64_t found = 0;
  // Plundering may itself bring tickets. What the rounds found has to be added to the three that
  // were paid, or the count below would fail by chance.
  for (const Json::Member& round : answer["drop"].Members()) {
    found += round.value[std::to_string(GoodsId("item_plunder_ticket"))].AsLong();
  }
  EXPECT_EQ(Has("item_plunder_ticket"), tickets - 3 + found);
  // Three rounds at 4 orders each take 12 of the 100.
  EXPECT_EQ(Orders(), 88);
  // Three different reasons: level 8 isn't won yet, level 5 is before it but can't be plundered,
  // and zero rounds are no valid order.
  EXPECT_TRUE(IsRefused(op::ExpeditionSweep{LevelId("8"), 1}, refusal::Locked));
  EXPECT_TRUE(IsRefused(op::ExpeditionSweep{LevelId("5"), 1}, refusal::NotAllowed));
  EXPECT_TRUE(IsRefused(op::ExpeditionSweep{LevelId("7"), 0}, refusal::BadArgument));
}

TEST_F(Expedition, ATreasureComesStaysForSomeHoursAndComesAgain) {
  EXPECT_TRUE(IsRefused(op::ExpeditionChallengeSpecial{}, "The treasure is gone."));
  // Throws away the messages so far, so that the check below sees just those that came with the
  // treasure.
  Received();
  Skip(10 * Minute);
  const auto offered = Own<db::Expedition>();
  EXPECT_GT(offered.i_special, 0);
  EXPECT_EQ(offered.special_expire_time, Now() + 4 * Hour);
  EXPECT_THAT(Received()["cmds"].Write(), testing::HasSubstr("city_pve_special"));
  Skip(4 * Hour);
  EXPECT_EQ(Own<db::Expedition>().i_special, 0);
  Skip(8 * Hour);
  EXPECT_GT(Own<db::Expedition>().i_special, 0);

  // Swaps in a treasure that this lord can win, and gives him a quest of the matching type, so
  // that the victory has something to be counted by.
  With([](Call& call) {
    call.Own<db::Expedition>().i_special = IdOf<table::CityPveMainSpecial>("treasure_1");
    auto& quest = call.Own<db::UserQuest>(IdOf<table::QuestMain>("quest_expedition"));
    quest.type = "city_pve";
    quest.show_need_total_num = 5;
  });
  const Json answer = Do(op::ExpeditionChallengeSpecial{});
  EXPECT_TRUE(answer["is_win"].AsBool());
  // The player's record is already without the treasure, so the answer names separately which one
  // was fought for.
  EXPECT_EQ(answer["info"]["i_special"].AsLong(), 0);
  EXPECT_EQ(answer["i_special"].AsLong(), IdOf<table::CityPveMainSpecial>("treasure_1"));
  EXPECT_EQ(Own<db::UserQuest>(IdOf<table::QuestMain>("quest_expedition")).show_complete_num, 1);
}

TEST_F(Expedition, OrdersGrowBackAndItemsBringMore) {
  With([](Call& call) { ChangeMilitaryOrders(call, -100); });
  EXPECT_EQ(Orders(), 0);
  StandAt("2");
  EXPECT_TRUE(IsRefused(op::ExpeditionChallenge{LevelId("2")}, "You don't have enough military orders."));
  // One order takes 432 seconds to grow back.
  Skip(432);
  EXPECT_EQ(Orders(), 1);
  Give("item_city_pve_order", 1);
  Do(op::ItemUseItem{.i_item = GoodsId("item_city_pve_order"), .amount = 1});
  // The item adds 20 to the one that has grown back.
  EXPECT_EQ(Orders(), 21);
}

TEST_F(Expedition, SpendingOrdersKeepsTheOneThatIsOnItsWay) {
  With([](Call& call) { ChangeMilitaryOrders(call, -10); });
  // 400 of the 432 seconds for the next order have passed when five more are spent. Had spending
  // restarted the clock, the 32 seconds below wouldn't be enough to get from 85 to 86.
  Skip(400);
  With([](Call& call) { ChangeMilitaryOrders(call, -5); });
  EXPECT_EQ(Orders(), 85);
  Skip(32);
  EXPECT_EQ(Orders(), 86);
}

TEST_F(SeasonedServerTest, TheSeasonedLordFindsATreasureAndAChest) {
  const Json record = Do(op::ExpeditionGetInfo{});
  EXPECT_EQ(record["i_special"].AsLong(), IdOf<table::CityPveMainSpecial>("treasure_3"));
  EXPECT_GT(record["special_expire_time"].AsLong(), Now());
  EXPECT_EQ(record["chapter_chest_list"].Members().size(), 1u);
}

}  // namespace
}  // namespace server
