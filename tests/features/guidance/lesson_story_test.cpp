// The lessons that the tutorial gives when a feature is first met: each finds all that it points at.
#include "data/db/user_info_ext.h"
#include "features/guidance/follow_the_hand.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/features/guidance/guide/guide_module.h"
#include "game/features/guidance/tutorial/tutorial_data.h"

namespace {

/// The seasoned player, who has forgotten all lessons.
class LessonStory : public Story {
 protected:
  void SetUp() override {
    Story::SetUp();
    player.Put("user_info_ext", Json::Object({{"uid", 5001}, {"feature_tutorial", Json::Object()}}));
  }

  /// A lesson that misses a control gives its step up, and its last node is never saved.
  void TakesLesson(const std::string& name) {
    player.Until(name + " begins", [&] { return ModuleRefer::NewbieModule().CurrentSequence() == name; });
    FollowTheHand(player);
    std::string last;
    for (const auto& [step, data] : TutorialData::Instance().GetAllTutorialData()) {
      last = data.allNodes.front()->baseData.trigger == name ? data.allNodes.back()->baseData.id : last;
    }
    EXPECT_EQ(engine::Preferences::GetString("COMPLETE_STEP"), last);
    EXPECT_TRUE(ModuleRefer::NewbieModule().CheckFinished(name)) << name;
    player.Arrive().CloseWindows();
  }
  void Begin(const char* lesson) {
    EXPECT_TRUE(ModuleRefer::NewbieModule().Begin(lesson));
    TakesLesson(lesson);
  }
};

TEST_F(LessonStory, InTheCity) {
  player.TapBuilding("marketplace");
  TakesLesson("transaction");
  player.TapBuilding("forge");
  TakesLesson("arsenal");
  player.TapBuilding("barracks").Tap("city_building_training").Tap("p_btn_train");
  TakesLesson("train_speed_up");
  player.Tap("p_btn_alliance");
  TakesLesson("alliance");
  ModuleRefer::GuideModule().Execute("goto_talent");
  TakesLesson("talent");
  for (const char* lesson : {"collect_beast", "dugout", "second_queue", "resistance_donation"}) {
    Begin(lesson);
  }
}

TEST_F(LessonStory, OnTheWayHome) {
  player.Tap("city_expedition").Arrive();
  Begin("city_pve_out");
  player.Arrive().GoTo("KingdomScene");
  Begin("back_city");
}

}  // namespace
