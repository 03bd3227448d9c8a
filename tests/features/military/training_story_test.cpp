// Training as the player does it: in the barracks' window, against the local server.
#include "data/config/resources.h"
#include "data/config/troops.h"
#include "data/db/city_ext.h"
#include "data/db/city_tile.h"
#include "engine/frame.h"
#include "engine/system/files.h"
#include "framework/ui/ui_manager.h"
#include "game/base/module_refer.h"
#include "game/driver/screen_reading.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/guidance/guide/guide_module.h"
#include "game/features/hud/jobs/job_module.h"
#include "game/features/march/details/own_troop_parts.h"
#include "game/features/military/training/training_module.h"
#include "game/features/player/player_module.h"
#include "game/startup/settings/setting_module.h"
#include "game/ui/amount_format.h"
#include "support/story.h"

using namespace std::chrono_literals;

// Drives the barracks' window through the player and compares what it shows with the game's own
// modules. The tests count troops and diamonds before they act and check the difference, so they
// do not depend on what the city starts with.
class TrainingStory : public Story {
 protected:
  Driver& OpenBarracks() { return player.TapBuilding("barracks").Tap("city_building_training"); }

  Driver& ChooseSpearmen() { return OpenBarracks().Tap("p_btn_troop[Spearman]"); }

  // The window calls this kind Spearman, the configuration infantry_t2. Only those in the city are
  // counted, so a batch in training does not show here.
  static int64_t Spearmen() {
    return ModuleRefer::TrainingModule().GetUnitCountInCity(
        ConfigRefer::UnitStatsConfig().s2i("infantry_t2"));
  }
  // Troops reach the game some time after the tap, so this polls. The count must match exactly: a
  // batch that is credited twice does not pass as success.
  void AwaitSpearmen(int64_t count) {
    player.Until("the city has its spearmen", [count] { return Spearmen() == count; });
  }

  // The commas have to go because stoll stops at the first character that is no digit: "1,234"
  // would be read as 1. A text that does not begin with a number throws and fails the test.
  int64_t ReadPrice(std::string_view target) {
    std::string digits = player.Read(target);
    std::erase(digits, ',');
    return std::stoll(digits);
  }
  void PutOwn(const char* table, const char* column, const Json& value) {
    player.Put(table, Json::Object({{"uid", Uid()}, {column, value}}));
  }
  // One column holds the stock of several resources by their ids, so the present stock is taken
  // and only its energy is replaced. Putting energy alone would leave the others out.
  void LeaveEnergy(int64_t amount) {
    Json stock = ModuleRefer::PlayerModule().CityExt()->basic_resource;
    stock.Set(std::to_string(ConfigRefer::ResourceMainConfig().s2i("resource_energy")), amount);
    PutOwn("city_ext", "basic_resource", stock);
  }
};

// The guide to testing prints this story, and the next test compares the two texts. Change both
// together, and keep the taps written out here instead of using the helpers.
TEST_F(TrainingStory, ABatchIsUnderWay) {
  player.TapBuilding("barracks").Tap("city_building_training").Tap("p_btn_troop[Spearman]");
  player.Type("p_input_count", "40").Tap("p_btn_train").SeesNo("TrainingUIMediator");
  player.TapBuilding("barracks").Tap("city_building_training").Sees("_textTrainingDetail", "*Spearman x 40");
}

TEST(TrainingGuide, ShowsAStoryThatIsPlayedHere) {
  const std::string guide = engine::ReadWholeFile(SOURCE_FOLDER "/docs/testing.md").value();
  const size_t start = guide.find("TEST_F(TrainingStory");
  // Cuts from the first story of this fixture to the end of its code block. If the guide shows
  // none, start is npos and substr throws, which fails the test too.
  const std::string story = guide.substr(start, guide.find("```", start) - start);
  const auto tests = engine::ReadWholeFile(SOURCE_FOLDER "/tests/features/military/training_story_test.cpp");
  // The comparison is literal, so a different indent or line break is enough to fail it.
  EXPECT_THAT(tests.value(), testing::HasSubstr(story));
}

TEST_F(TrainingStory, TroopsAreTrainedAndCollected) {
  const int64_t before = Spearmen();
  ChooseSpearmen().Type("p_input_count", "40").Tap("p_btn_train");
  // An hour is longer than the batch takes, and the tap on the building then collects the troops.
  player.SeesNo("TrainingUIMediator").Skip(1h).TapBuilding("barracks");
  AwaitSpearmen(before + 40);
}

TEST_F(TrainingStory, TheGameAsksAfterTroopsWhoseEndOfTrainingItHasMissed) {
  const int64_t before = Spearmen();
  ChooseSpearmen().Type("p_input_count", "40").Tap("p_btn_train").SeesNo("TrainingUIMediator");
  // Set only after the training has begun, so that the news of its start still arrives and just
  // that of its end is lost.
  server.Faults(R"([{"kind": "miss"}])");
  const JobModule& jobs = ModuleRefer::JobModule();
  player.Skip(std::chrono::seconds(jobs.GetJobLeftTime(jobs.GetJobId(UserJobConstant::TRAIN_TROOP))));
  // Makes sure that the game still believes in the batch. Without this the test would also pass
  // when the push had come through.
  EXPECT_TRUE(jobs.HasTrainJob()) << "the push was lost";
  player.Wait(4s).TapBuilding("barracks");
  AwaitSpearmen(before + 40);
}

TEST_F(TrainingStory, DiamondsTrainAtOnceAndTheChosenCountStays) {
  const int64_t before = Spearmen();
  ChooseSpearmen().Type("p_input_count", "40").Tap("_buttonInstantTrain");
  AwaitSpearmen(before + 40);
  player.Sees("p_input_count", "40");
}

TEST_F(TrainingStory, ATypedCountStaysWhileResourcesComeAndGo) {
  ChooseSpearmen().Type("p_input_count", "40");
  // First plenty, then nothing. The requirement is awaited before the count is checked, so the
  // window has already taken in the new stock when it must still show 40.
  for (const int64_t energy : {7'000'000, 0}) {
    LeaveEnergy(energy);
    player.Sees("_resourceRequirementItem", "*/" + AmountFormat::Short(energy) + "*");
    player.Sees("p_input_count", "40");
  }
}

TEST_F(TrainingStory, ReservistsWhoComeMeanwhileCanBeTrained) {
  // With the counting set to this moment and none in stock, whoever is found later must have come
  // during the ten minutes that are skipped.
  PutOwn("city_ext", "reservists_counted", ServerTime::Now());
  PutOwn("city_ext", "reservist", 0);
  ModuleRefer::GuideModule().TargetCount = 40;  // a task has led here
  OpenBarracks().Sees("p_input_count", "0").Skip(10min);
  player.Until("some have come", [] { return ModuleRefer::ResourceModule().Reservist() > 0; });
  // The module knows of the newcomers first; the window gets a little over a second to raise its
  // count from 0 before the tap.
  player.Wait(1100ms).Tap("p_btn_train").SeesNo("TrainingUIMediator");
}

TEST_F(TrainingStory, WhatIsLackingIsBoughtWithTheTraining) {
  const int64_t diamonds = Diamonds();
  // Without energy the window proposes 0 troops but still shows the 44 that one costs. The forty
  // typed below need 40 x 44 = 1,760, which the offer has to cover.
  LeaveEnergy(0);
  ChooseSpearmen().Sees("p_input_count", "0").Sees("_resourceRequirementItem", "*44/0*");  // what one costs
  player.Type("p_input_count", "40").Tap("p_btn_train");
  // Declining the offer must leave the training window usable, with its count, so that the same
  // tap brings the offer again.
  player.Tap("ResourceNotEnoughMediator/p_btn_close").Tap("p_btn_train");
  const int64_t price = ReadPrice("p_text_diamond_cost");
  EXPECT_GT(price, 0);
  player.Tap("ResourceNotEnoughMediator/p_btn_confirm").SeesNo("TrainingUIMediator");
  EXPECT_EQ(Diamonds(), diamonds - price);
  OpenBarracks().Sees("_textTrainingDetail", "*Spearman x 40");
}

TEST_F(TrainingStory, DiamondsFinishABatch) {
  const int64_t before = Spearmen();
  const int64_t diamonds = Diamonds();
  ChooseSpearmen().Type("p_input_count", "40").Tap("p_btn_train").SeesNo("TrainingUIMediator");
  OpenBarracks();
  const int64_t price = ReadPrice("_buttonInstantFinish/p_value_price");
  player.Tap("_buttonInstantFinish").Tap("DiamondConsumeUIMediator/p_btn_confirm");
  player.SeesNo("TrainingUIMediator").TapBuilding("barracks");
  AwaitSpearmen(before + 40);
  EXPECT_GT(price, 1);
  // The price is read before the tap and may drop by one until it is confirmed. It must be above
  // 1, or a batch finished for nothing would lie within the tolerance.
  EXPECT_NEAR(diamonds - Diamonds(), price, 1) << "the price falls while the player decides";
}

TEST_F(TrainingStory, ABatchThatEndsBeforeItsDiamondsAreSpentNeedsNoWord) {
  const int64_t diamonds = Diamonds();
  ChooseSpearmen().Type("p_input_count", "40").Tap("p_btn_train").SeesNo("TrainingUIMediator");
  OpenBarracks().Hurry("Player:SetSetting");
  // Another request is under way when the diamonds are confirmed, so the hour passes and the batch
  // ends before they are spent. The player must then see no complaint and pay nothing.
  ModuleRefer::SettingModule().SetDisplayEquipment(true, {});
  player.Tap("_buttonInstantFinish").Tap("DiamondConsumeUIMediator/p_btn_confirm").Skip(1h);
  player.SeesNo("DiamondConsumeUIMediator").Calm().Wait(0.5s);
  EXPECT_EQ(player.Count("[toast_closed_too_soon]"), 0);
  EXPECT_EQ(Diamonds(), diamonds);
}

TEST_F(TrainingStory, ATapThatWasMeantForTheBatchBeforeTrainsNoOtherOne) {
  ChooseSpearmen().Type("p_input_count", "40").Tap("p_btn_train").SeesNo("TrainingUIMediator");
  OpenBarracks().Sees("_textTrainingDetail");
  const int64_t job = DBRefer::CityTileDatabase().GetMaxLevelCell("barracks")->task_job_id;
  // Finishes the batch on the server in the player's own name but past the window, which therefore
  // still offers what belonged to the old batch.
  player.As(std::to_string(Uid()), "City:SpeedUpByDiamond",
            Json::Object({{"job_id", job}, {"diamond", 900}}));
  // Counted after the speed-up, whose own cost must not be mistaken for that of the tap below.
  const int64_t diamonds = Diamonds();
  engine::Step(0.25f, 2);  // a long frame shows nothing new
  player.Tap("_buttonInstantTrain").Sees("[toast_offer_changed]");
  EXPECT_EQ(Diamonds(), diamonds);
  // Once the new offer has been visible for a second, a tap counts again.
  player.Wait(1s).Tap("p_btn_train").SeesNo("TrainingUIMediator");
}

TEST_F(TrainingStory, WorkThatIsFinishedElsewhereLeavesTheWindowOpen) {
  player.TapBuilding("treasury").Tap("city_building_upgrade").Tap("p_btn_build");
  // The speed-up of the treasury is still on its way while the barracks are opened and a count is
  // typed. Its late answer must neither close that window nor reset the count.
  player.TapBuilding("treasury").Tap("city_building_diamond_speedup").Hurry("City:SpeedUpByDiamond");
  player.Tap("DiamondConsumeUIMediator/p_btn_confirm");
  ChooseSpearmen().Type("p_input_count", "40").Calm().Sees("p_input_count", "40");
}

TEST_F(TrainingStory, WithoutDiamondsNothingIsTrainedAtOnce) {
  const int64_t before = Spearmen();
  PutOwn("user_info_ext", "diamond", 0);
  ChooseSpearmen().Tap("_buttonInstantTrain").Sees("[id_uppercase_insufficient_diamonds]");
  EXPECT_EQ(Spearmen(), before);
}

TEST_F(TrainingStory, AGuideChoosesTheKindAndLimitsTheCountOnce) {
  GuideModule& guide = ModuleRefer::GuideModule();
  guide.TargetType = "infantry_t1";
  guide.TargetCount = 7;
  // Neither a kind nor a count is chosen by hand, so both can only come from the guide.
  OpenBarracks().Tap("p_btn_train").SeesNo("TrainingUIMediator");
  const std::string name = ConfigRefer::UnitStatsConfig().Find("infantry_t1")->LocName();
  OpenBarracks().Sees("_textTrainingDetail", "*" + name + " x 7");
  // The target is used up by the first training and stands at -1 afterwards, so it does not limit
  // the next visit.
  EXPECT_EQ(guide.TargetCount, -1);
}

TEST_F(TrainingStory, ABatchIsCancelled) {
  ChooseSpearmen().Type("p_input_count", "40").Tap("p_btn_train").SeesNo("TrainingUIMediator");
  OpenBarracks().Sees("_textTrainingDetail", "*Spearman x 40");
  player.Tap("id_uppercase_cancel").Tap("_buttonConfirm");
  player.Tap("p_btn_train").SeesNo("TrainingUIMediator");  // another one begins at once
}

TEST_F(TrainingStory, TroopsAreDismissedOnlyAfterAQuestion) {
  const int64_t before = Spearmen();
  ChooseSpearmen().Tap("id_uppercase_info").Type("TrainingTroopInfoUIMediator/p_input_count", "25");
  // The refusal comes first and must keep the typed 25. The exact count awaited below shows that
  // only the second question dismissed anybody.
  player.Tap("_buttonDismiss").Tap("MessageBoxTwoMediator/[id_uppercase_cancel]");
  player.Tap("_buttonDismiss").Tap("MessageBoxTwoMediator/[id_uppercase_confirm]");
  AwaitSpearmen(before - 25);
  player.Sees("TrainingTroopInfoUIMediator/p_input_count", "0");
}

TEST_F(TrainingStory, ALockedKindLeadsToItsBuilding) {
  OpenBarracks().Tap("p_btn_troop[Royal guard]").Sees("_textUnlockCondition", "Needs Barracks at level *");
  player.Tap("id_uppercase_go_to").SeesNo("TrainingUIMediator").Sees("city_building_training");
}

TEST_F(TrainingStory, TheParadeGroundLeadsToTheTroopsOfOneKind) {
  player.Open("ParadeGroundUIMediator").Tap("p_value_troop_type_1#3").Wait(1s);
  const auto* window = UIManager::Instance().FindUIMediator("ParadeGroundUIMediator");
  // The index counts from 0 and the selector above from 1, so 2 and #3 mean the same kind.
  const auto& riders = window->Object().GetAllInChildren<TroopDetailComponent>().at(2)->Object();
  // Compares the y maxima of the visible area and of the riders' block. At least 0 means that the
  // block is not cut off at that edge, below 20 that the list has been scrolled until it lies
  // close to it.
  const float gap = ScreenReading::ClipOf(riders).YMax() - ScreenReading::RectOnScreen(riders).YMax();
  EXPECT_GE(gap, 0);
  EXPECT_LT(gap, 20);
}
