// Quests count the deeds that other features report, and the next one follows.
#include "server/db/chapter_quest_group.h"
#include "server/db/city_ext.h"
#include "server/db/city_tile.h"
#include "server/db/timer_quest.h"
#include "server/db/user_quest.h"
#include "server/features/alliance/alliances.h"
#include "server/features/equipment/equipment.h"
#include "server/features/guidance/tutorials.h"
#include "server/features/hero/heroes.h"
#include "server/op/chapter_quest.h"
#include "server/op/city.h"
#include "server/op/quest.h"
#include "server/op/timer_quest.h"
#include "server/rules/deeds.h"
#include "server/table/chapter_quest_group.h"
#include "server/table/chapter_quest_main.h"
#include "server/table/limit_time_mission_main.h"
#include "server/table/quest_main.h"
#include "tests/server/server_test.h"

namespace server {
namespace {

using Quests = ServerTest;

TEST_F(Quests, OneIsPaidOnceWhenItsCountIsReachedAndTheNextBegins) {
  const op::QuestCollectUserQuestReward claim{IdOf<table::QuestMain>("quest_train")};
  const op::CityTrainTroop fifty{GoodsId("infantry_t1"), 50, SlotOf("barracks"), 100, true};
  const int64_t speedUps = Has("item_training_speedup_15m");
  Do(fifty);
  EXPECT_TRUE(IsRefused(claim, "This isn't finished yet."));
  EXPECT_FALSE(Find<db::UserQuest>(uid, IdOf<table::QuestMain>("quest_train_2")));
  Do(fifty);
  Do(claim);
  EXPECT_EQ(Has("item_training_speedup_15m"), speedUps + 3);
  EXPECT_TRUE(IsRefused(claim, refusal::NotFound));
  EXPECT_TRUE(Find<db::UserQuest>(uid, IdOf<table::QuestMain>("quest_train_2")));
}

TEST_F(Quests, TheMainQuestsEndAtTheForge) {
  uid = AddPlayer(Account::Seasoned);
  for (const char* quest : {"quest_castle_3", "quest_castle_5", "quest_castle", "quest_forge"}) {
    Do(op::QuestCollectUserQuestReward{IdOf<table::QuestMain>(quest)});
  }
  const op::QuestCollectUserQuestReward claim{IdOf<table::QuestMain>("quest_piece")};
  EXPECT_TRUE(IsRefused(claim, "This isn't finished yet."));
  With([](Call& call) { Report(call, deed::Forged); });
  Do(claim);
}

TEST_F(Quests, AnAllianceComesBeforeTheBooksAndTheFirstHero) {
  uid = AddPlayer(Account::New);
  const auto claim = [](const char* quest) {
    return op::QuestCollectUserQuestReward{IdOf<table::QuestMain>(quest)};
  };
  EXPECT_TRUE(IsRefused(claim("quest_alliance"), "This isn't finished yet."));
  With([](Call& call) { Admit(call, AlliancesIn(call, 1).front()->alliance_id); });
  Do(claim("quest_alliance"));
  With([](Call& call) { Report(call, deed::Researched); });
  Do(claim("quest_research"));
  EXPECT_TRUE(IsRefused(claim("quest_hero"), "This isn't finished yet."));
  With([](Call& call) { Report(call, deed::Summoned); });
  Do(claim("quest_hero"));
}

TEST_F(Quests, AClaimedChapterOpensTheNextOne) {
  uid = AddPlayer(Account::New);
  With([](Call& call) {
    for (const db::UserQuest* quest : call.All<db::UserQuest>(call.uid)) {
      if (quest->chain == 0) {
        call.Edit(*quest).status = 1;
      }
    }
  });
  EXPECT_TRUE(IsRefused(op::ChapterQuestCollectChapterReward{}, "This isn't finished yet."));
  for (const char* quest : {"chapter_quest_1_0", "chapter_quest_1_1", "chapter_quest_1_2",
                            "chapter_quest_1_3", "chapter_quest_1_25"}) {
    Do(op::ChapterQuestCollectQuestReward{IdOf<table::ChapterQuestMain>(quest)});
  }
  Do(op::ChapterQuestCollectChapterReward{});
  EXPECT_EQ(Find<db::ChapterQuestGroup>(uid)->i_chapter_quest_group,
            IdOf<table::ChapterQuestGroup>("chapter_2"));
  EXPECT_TRUE(Find<db::UserQuest>(uid, IdOf<table::ChapterQuestMain>("chapter_quest_2_1")));
  EXPECT_FALSE(Find<db::UserQuest>(uid, IdOf<table::ChapterQuestMain>("chapter_quest_1_1")));
}

TEST_F(Quests, TheTutorialsCityIsThatOfTheDevice) {
  uid = AddPlayer(Account::New);
  With(&RepeatTutorial);
  EXPECT_EQ(Find<db::CityTile>(uid, SlotOf("stronghold"))->level, 2);
  EXPECT_EQ(Find<db::CityTile>(uid, SlotOf("house"))->level, 1);
  EXPECT_EQ(Find<db::CityExt>(uid)->city_troop.Get(GoodsId("infantry_t1")), 200);
}

class ResistanceTasks : public ServerTest {
 protected:
  /// They are drawn by chance: goes on until it is this one.
  void Take(std::string_view id) {
    do {
      Skip(7 * Hour);
      Do(op::TimerQuestStart{});
    } while (Own<db::TimerQuest>().i_timer_quest != IdOf<table::LimitTimeMissionMain>(id));
  }
  bool HasTask() { return Own<db::TimerQuest>().i_timer_quest != 0; }
};

TEST_F(ResistanceTasks, GoodsAreHandedInOnceAndInTime) {
  EXPECT_TRUE(IsRefused(op::TimerQuestStart{}, refusal::NotReady));
  Take("task_speedups");
  EXPECT_TRUE(IsRefused(op::TimerQuestStart{}, refusal::NotReady));
  TakeAll("item_building_speedup_5m");
  EXPECT_TRUE(IsRefused(op::TimerQuestComplete{}, refusal::LackOfItems));
  Give("item_building_speedup_5m", 4);
  const int64_t reward = Has("item_training_speedup_15m");
  Do(op::TimerQuestComplete{});
  EXPECT_EQ(Has("item_building_speedup_5m"), 1);
  EXPECT_EQ(Has("item_training_speedup_15m"), reward + 2);
  EXPECT_TRUE(IsRefused(op::TimerQuestComplete{}, refusal::NotReady));

  Take("task_speedups");
  Skip(2 * Hour);
  EXPECT_FALSE(HasTask()) << "it is too late";
}

TEST_F(ResistanceTasks, TrainingTheWantedSoldiersEndsATaskByItself) {
  Take("task_recruits");
  EXPECT_TRUE(IsRefused(op::TimerQuestComplete{}, refusal::NotAllowed));
  const auto train = [this](const char* troop) {
    Do(op::CityTrainTroop{GoodsId(troop), 100, SlotOf("barracks"), 500, true});
  };
  train("infantry_t2");
  EXPECT_TRUE(HasTask());
  train("infantry_t1");
  EXPECT_FALSE(HasTask());
}

}  // namespace
}  // namespace server
