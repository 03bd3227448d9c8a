// Quests count the deeds that other features report, and the next one follows.
#include "server/db/chapter_quest_group.h"
#include "server/db/city_ext.h"
#include "server/db/city_tile.h"
#include "server/db/timer_quest.h"
#include "server/db/user_quest.h"
#include "server/features/alliance/alliances.h"
#include "server/features/beast/beasts.h"
#include "server/features/dungeon_run/runs.h"
#include "server/features/equipment/equipment.h"
#include "server/features/expedition/levels.h"
#include "server/features/guidance/tutorials.h"
#include "server/features/hero/heroes.h"
#include "server/features/march/marches.h"
#include "server/features/military/rallies.h"
#include "server/op/beast.h"
#include "server/op/beast_dungeon.h"
#include "server/op/chapter_quest.h"
#include "server/op/city.h"
#include "server/op/quest.h"
#include "server/op/timer_quest.h"
#include "server/rules/deeds.h"
#include "server/table/beast.h"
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
  // Half of what the quest asks for, so that the first training leaves it open and the second one
  // completes it.
  const op::CityTrainTroop fifty{GoodsId("infantry_t1"), 50, SlotOf("barracks"), 100, true};
  const int64_t speedUps = Has("item_training_speedup_15m");
  Do(fifty);
  EXPECT_TRUE(IsRefused(claim, "This isn't finished yet."));
  // The following quest has no row until this one is claimed. Being halfway, or even done, doesn't
  // open it.
  EXPECT_FALSE(Find<db::UserQuest>(uid, IdOf<table::QuestMain>("quest_powder")));
  Do(fifty);
  Do(claim);
  EXPECT_EQ(Has("item_training_speedup_15m"), speedUps + 3);
  // A paid quest is gone from the player's rows, so a second claim finds nothing to pay.
  EXPECT_TRUE(IsRefused(claim, refusal::NotFound));
  EXPECT_TRUE(Find<db::UserQuest>(uid, IdOf<table::QuestMain>("quest_powder")));
}

/// Each chain from its first quest on: a newcomer is led to all that the game has.
TEST_F(Quests, EachChainCountsItsDeedsUpToItsEnd) {
  uid = AddPlayer(Account::Seasoned);  // every building stands, and beasts follow him
  const auto claim = [](const std::string& quest) {
    return op::QuestCollectUserQuestReward{IdOf<table::QuestMain>(quest)};
  };
  // A step without a kind must be claimable as soon as its turn comes, from what the seasoned lord
  // already has. The others need count deeds of their kind first.
  struct Step {
    const char* quest;
    DeedKind kind{};  // none: done already
    int64_t count = 1;
  };
  // The order matters within a chain: a quest gets its row when the one before it is claimed, so a
  // step moved ahead of its predecessor couldn't be claimed.
  const Step steps[] = {{"quest_castle_3"},
                        {"quest_castle_5"},
                        {"quest_material"},
                        {"quest_castle"},
                        {"quest_forge"},
                        {"quest_piece"},
                        {"quest_walls"},
                        {"quest_castle_15"},
                        {"quest_suit"},
                        {"quest_castle_20"},
                        {"quest_train", deed::Trained, 100},
                        {"quest_powder"},
                        {"quest_train_2", deed::Trained, 300},
                        {"quest_energy"},
                        {"quest_page"},
                        {"quest_gather", deed::Gathered, 5000},
                        {"quest_market"},
                        {"quest_alliance"},
                        {"quest_research", deed::Researched},
                        {"quest_hero"},
                        {"quest_help", deed::HelpedAllies},
                        {"quest_hall"},
                        {"quest_rally", deed::CalledRally},
                        {"quest_research_5", deed::Researched, 5},
                        {"quest_heroes", deed::Summoned, 5},
                        {"quest_hospital"},
                        {"quest_hunt", deed::Slain, 3},
                        {"quest_altar"},
                        {"quest_beast"},
                        {"quest_house"},
                        {"quest_land"},
                        {"quest_caves", deed::Explored},
                        {"quest_expedition", deed::WonLevel, 5},
                        {"quest_hunt_10", deed::Slain, 10}};
  for (const Step& step : steps) {
    SCOPED_TRACE(step.quest);
    if (!step.kind.name.empty()) {
      // Checked before the report, to see that the deeds of earlier steps haven't finished this
      // quest. For example, quest_research_5 must still be open after the one research reported
      // for quest_research.
      EXPECT_TRUE(IsRefused(claim(step.quest), "This isn't finished yet."));
      // The deed is reported directly instead of being done, with the full count at once. This
      // tests the counting, not the features that normally send the reports.
      With([&](Call& call) { Report(call, step.kind, 0, step.count); });
    } else if (step.quest == std::string_view("quest_page")) {
      // No deed stands behind this quest; the player completes it with an operation of its own.
      Do(op::QuestCompleteSocialQuest{IdOf<table::QuestMain>(step.quest)});
    }
    Do(claim(step.quest));
  }
  const int64_t next = IdOf<table::QuestMain>("quest_castle_25");
  // Claiming quest_castle_20 has opened this quest. Its row is removed to get a player who had
  // finished the chain while it still ended there.
  With(
      [next](Call& call) { call.Remove(call.Get<db::UserQuest>(call.uid, next)); });  // as before it was made
  EXPECT_FALSE(Find<db::UserQuest>(uid, next));
  // Logging in must continue such a chain, because no claim is left that could open the new quest.
  With([](Call& call) { RunLoginHooks(call); });
  EXPECT_TRUE(Find<db::UserQuest>(uid, next));
}

TEST_F(Quests, ASquadThatIsInTheCavesAlreadyCounts) {
  uid = AddPlayer(Account::Seasoned);
  With([](Call& call) { RunLoginHooks(call); });  // opens the squad's places
  Do(op::BeastDungeonAssignBeast{.i_beast = IdOf<table::Beast>("beast_triceratops"), .slot = 1});
  // The squad sets out before the quest about the caves has begun, so the deed itself comes too
  // early to be counted.
  Do(op::BeastDungeonEnter{.diffcult = 1});
  const int64_t land = IdOf<table::QuestMain>("quest_land"), caves = IdOf<table::QuestMain>("quest_caves");
  // Marks the quest about the land as complete without conquering any, so that its claim opens the
  // one about the caves.
  With([land](Call& call) { call.Own<db::UserQuest>(land).status = 1; });
  Do(op::QuestCollectUserQuestReward{land});
  // Complete from its first moment: when a quest opens, it looks at the present state and doesn't
  // wait for another departure.
  EXPECT_EQ(Find<db::UserQuest>(uid, caves)->status, 1);
}

TEST_F(Quests, ANewcomerJoinsAnAllianceAndSummonsABeast) {
  uid = AddPlayer(Account::New);
  // Meant for quests that the player has a row for, as the result of Find is used without asking
  // whether it is there.
  const auto isDone = [this](const char* quest) {
    return Find<db::UserQuest>(uid, IdOf<table::QuestMain>(quest))->status == 1;
  };
  EXPECT_FALSE(isDone("quest_alliance"));
  With([](Call& call) { Admit(call, AlliancesIn(call, 1).front()->alliance_id); });
  EXPECT_TRUE(isDone("quest_alliance"));
  With([](Call& call) {
    // A newcomer isn't this far yet, so the row is made by hand, with the type that decides which
    // deeds count and the number needed.
    auto& quest = call.Own<db::UserQuest>(IdOf<table::QuestMain>("quest_beast"));
    quest.type = "taming";
    quest.show_need_total_num = 1;
    OfferBeast(call, IdOf<table::Beast>("beast_triceratops"));
  });
  // Being offered a beast isn't enough; the quest counts when the beast is unlocked.
  EXPECT_FALSE(isDone("quest_beast"));
  Do(op::BeastUnlock{IdOf<table::Beast>("beast_triceratops")});
  EXPECT_TRUE(isDone("quest_beast"));
}

TEST_F(Quests, AHeroCountsHoweverHeHasCome) {
  uid = AddPlayer(Account::New);
  const int64_t id = IdOf<table::QuestMain>("quest_hero");
  With([id](Call& call) {
    auto& quest = call.Own<db::UserQuest>(id);
    quest.type = "hiring";
    quest.show_need_total_num = 1;
  });
  EXPECT_EQ(Find<db::UserQuest>(uid, id)->status, 0);
  // The hero arrives as an item that is given, with no summoning involved, and still completes the
  // quest.
  Give("item_hero_tarek", 1);
  EXPECT_EQ(Find<db::UserQuest>(uid, id)->status, 1);
}

TEST_F(Quests, AClaimedChapterOpensTheNextOne) {
  uid = AddPlayer(Account::New);
  With([](Call& call) {
    // Quests of a chapter belong to no chain and lie in the same rows as the others, so chain 0
    // picks them out. They become complete (1), but not yet claimed.
    for (const db::UserQuest* quest : call.All<db::UserQuest>(call.uid)) {
      if (quest->chain == 0) {
        call.Edit(*quest).status = 1;
      }
    }
  });
  // Complete quests don't finish a chapter: its reward stays refused until the five below have
  // been claimed.
  EXPECT_TRUE(IsRefused(op::ChapterQuestCollectChapterReward{}, "This isn't finished yet."));
  for (const char* quest : {"chapter_quest_1_0", "chapter_quest_1_1", "chapter_quest_1_2",
                            "chapter_quest_1_3", "chapter_quest_1_25"}) {
    Do(op::ChapterQuestCollectQuestReward{IdOf<table::ChapterQuestMain>(quest)});
  }
  Do(op::ChapterQuestCollectChapterReward{});
  EXPECT_EQ(Find<db::ChapterQuestGroup>(uid)->i_chapter_quest_group,
            IdOf<table::ChapterQuestGroup>("chapter_2"));
  // With the reward the rows are exchanged: quests of chapter 2 are there, and those of chapter 1
  // are gone.
  EXPECT_TRUE(Find<db::UserQuest>(uid, IdOf<table::ChapterQuestMain>("chapter_quest_2_1")));
  EXPECT_FALSE(Find<db::UserQuest>(uid, IdOf<table::ChapterQuestMain>("chapter_quest_1_1")));
}

/// Stored worlds have players in the middle of a chapter that has got other quests since.
TEST_F(Quests, AChapterThatHasChangedGoesOn) {
  uid = AddPlayer(Account::New);
  constexpr int64_t Active = 0, Complete = 1, Claimed = 2;
  const auto idOf = [](const char* quest) { return IdOf<table::ChapterQuestMain>(quest); };
  // Puts the player into a chapter with a given status and leaves its quests as they are, so that
  // the login hooks have to fill in what is missing.
  const auto login = [this](const char* chapter, int64_t status) {
    With([=](Call& call) {
      auto& row = call.Own<db::ChapterQuestGroup>();
      row.i_chapter_quest_group = IdOf<table::ChapterQuestGroup>(chapter);
      row.status = status;
      RunLoginHooks(call);
    });
  };
  // In a chapter that is still running, a missing quest comes as an open one.
  login("chapter_2", Active);
  EXPECT_EQ(Find<db::UserQuest>(uid, idOf("chapter_quest_2_0"))->status, Active);
  login("chapter_3", Complete);
  // In a chapter that is already complete, an open quest would hold back a reward the player has
  // earned. It comes as claimed, with its counter filled up to the number needed.
  const auto late = Find<db::UserQuest>(uid, idOf("chapter_quest_3_0")).value();
  EXPECT_EQ(late.status, Claimed) << "the chapter's reward is ready";
  EXPECT_EQ(late.show_complete_num, late.show_need_total_num) << "so it shows no way to go";
  With([&](Call& call) {
    // The first pair spells out its type so that the second can be a plain list in braces.
    for (const auto& [quest, status] :
         {std::pair("chapter_quest_4_4", Active), {"chapter_quest_4_5", Complete}}) {
      auto& row = call.Own<db::UserQuest>(idOf(quest));
      // Both rows get a type that the quest no longer has. Login corrects it on the open one, as
      // the check for "forging" shows, and the complete one must still be payable.
      row.type = "exploring";
      row.status = status;
    }
  });
  login("chapter_4", Active);
  EXPECT_EQ(Find<db::UserQuest>(uid, idOf("chapter_quest_4_4"))->type, "forging");
  Do(op::ChapterQuestCollectQuestReward{idOf("chapter_quest_4_5")});
}

TEST_F(Quests, AChapterMayBringABeastOrGenesForOneThatIsThere) {
  const auto claim = [this] {
    // Puts the player at the end of chapter 4 each time, so that the same reward can be claimed
    // twice.
    With([](Call& call) {
      auto& chapter = call.Own<db::ChapterQuestGroup>();
      chapter.i_chapter_quest_group = IdOf<table::ChapterQuestGroup>("chapter_4");
      chapter.status = 1;
    });
    Do(op::ChapterQuestCollectChapterReward{});
  };
  const int64_t genes = Has("resource_beast_star_exp");
  EXPECT_FALSE(Find<db::Beast>(uid, IdOf<table::Beast>("beast_stegosaurus")));
  claim();
  EXPECT_TRUE(Find<db::Beast>(uid, IdOf<table::Beast>("beast_stegosaurus")));
  // The first claim brings the beast and no genes. The second finds it there already and brings
  // 200 genes in its place.
  EXPECT_EQ(Has("resource_beast_star_exp"), genes);
  claim();
  EXPECT_EQ(Has("resource_beast_star_exp"), genes + 200);
}

TEST_F(Quests, TheTutorialsCityIsThatOfTheDevice) {
  uid = AddPlayer(Account::New);
  // Run for a newcomer, this must leave the exact buildings and soldiers that the tutorial on the
  // device starts from.
  With(&RepeatTutorial);
  EXPECT_EQ(Find<db::CityTile>(uid, SlotOf("stronghold"))->level, 2);
  EXPECT_EQ(Find<db::CityTile>(uid, SlotOf("house"))->level, 1);
  EXPECT_EQ(Find<db::CityExt>(uid)->city_troop.Get(GoodsId("infantry_t1")), 200);
}

class ResistanceTasks : public ServerTest {
 protected:
  /// They are drawn by chance: goes on until it is this one.
  void Take(std::string_view id) {
    // The wait comes before the start, since even the first task isn't ready at once. Seven hours
    // are also enough for an unwanted task to run out, so the next start is accepted.
    do {
      Skip(7 * Hour);
      Do(op::TimerQuestStart{});
    } while (Own<db::TimerQuest>().i_timer_quest != IdOf<table::LimitTimeMissionMain>(id));
  }
  // A task that has been completed or has expired leaves 0 here.
  bool HasTask() { return Own<db::TimerQuest>().i_timer_quest != 0; }
};

TEST_F(ResistanceTasks, GoodsAreHandedInOnceAndInTime) {
  EXPECT_TRUE(IsRefused(op::TimerQuestStart{}, refusal::NotReady));
  Take("task_speedups");
  EXPECT_TRUE(IsRefused(op::TimerQuestStart{}, refusal::NotReady));
  // Empties the bag first, so that the count below is exact: of the 4 speedups given, the task
  // takes 3 and leaves 1.
  TakeAll("item_building_speedup_5m");
  EXPECT_TRUE(IsRefused(op::TimerQuestComplete{}, refusal::LackOfItems));
  Give("item_building_speedup_5m", 4);
  const int64_t reward = Has("item_training_speedup_15m");
  Do(op::TimerQuestComplete{});
  EXPECT_EQ(Has("item_building_speedup_5m"), 1);
  EXPECT_EQ(Has("item_training_speedup_15m"), reward + 2);
  // The task ended with its reward, so there is nothing left to hand in for, and no second
  // payment.
  EXPECT_TRUE(IsRefused(op::TimerQuestComplete{}, refusal::NotReady));

  Take("task_speedups");
  Skip(2 * Hour);
  EXPECT_FALSE(HasTask()) << "it is too late";
}

TEST_F(ResistanceTasks, TrainingTheWantedSoldiersEndsATaskByItself) {
  Take("task_recruits");
  // This kind can't be handed in by the player; it ends when the right soldiers have been trained.
  EXPECT_TRUE(IsRefused(op::TimerQuestComplete{}, refusal::NotAllowed));
  const auto train = [this](const char* troop) {
    Do(op::CityTrainTroop{GoodsId(troop), 100, SlotOf("barracks"), 500, true});
  };
  // Soldiers of the second tier don't count for it. The same number of the first tier ends it,
  // without any further operation.
  train("infantry_t2");
  EXPECT_TRUE(HasTask());
  train("infantry_t1");
  EXPECT_FALSE(HasTask());
}

}  // namespace
}  // namespace server
