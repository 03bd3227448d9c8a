// Replays as a player watches them.
#include "data/config/rural.h"
#include "data/config/troops.h"
#include "engine/input/input.h"
#include "engine/platform/app_events.h"
#include "game/base/module_refer.h"
#include "game/base/scene_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/battle/actors/heroes.h"
#include "game/features/battle/battle_module.h"
#include "game/features/battle/effects/actor_projectile.h"
#include "game/features/battle/scene/battle_ex_scene.h"
#include "game/features/battle/scene/battle_scene.h"
#include "game/features/battle/scene/battle_scene_camera.h"
#include "game/features/battle/scene/troop.h"
#include "game/features/city/city_module.h"
#include "game/features/city/city_scene.h"
#include "game/features/city/city_utils.h"
#include "game/features/player/player_module.h"
#include "game/shell/goto_utils.h"
#include "support/story.h"

namespace {

using namespace std::chrono_literals;

// Runs whole replays through the player's windows. A test takes a log, often altered, and hands it
// to Watch, which starts the battle and waits for the field. WatchToTheEnd then lets it run until
// the result is shown. Field may be called only while the battle scene is there.
class ReplayStory : public Story {
 protected:
  static BattleScene& Field() { return *SceneRefer::BattleScene()->Field(); }

  template <class T>
  static size_t CountOf() {
    size_t count = 0;
    // Goes through the roots of the whole scene and not just the field, so that it also finds what
    // a replay left behind after its field is gone.
    for (const auto& root : engine::SceneRoots()) {
      count += root->GetAllInChildren<T>().size();
    }
    return count;
  }

  // Counts figures, not soldiers: one figure stands for many men, and a full side has 120 of them.
  static int Standing(int camp) {
    int count = 0;
    for (const Ref<Troop>& troop : Field().GetAllTroops()) {
      count += troop->Camp() == camp ? troop->GetMemberCount() : 0;
    }
    return count;
  }

  static bool AreCloudsThere() { return UIManager::Instance().IsOpened(UINameConstant::HudCloudScreen); }

  // Parses the text anew on each call, so a test can change its log without touching another's.
  static Json TestBattle() { return Json::Parse(AssetManager::Instance().LoadText("testbattle"))["data"]; }

  void Watch(const Json& log) {
    // A log that is refused ends the helper here, before the scene is changed.
    ASSERT_TRUE(ModuleRefer::BattleModule().InitializeBattle(log));
    GotoUtils::GotoBattleState();
    player.Until("the field is there", [] { return SceneRefer::BattleScene()->IsReady(); });
  }

  void WatchToTheEnd() {
    player
        .Until(
            "the battle ends", [] { return Field().IsEnd(); }, 120s)
        .Sees("BattleEndMediator");
  }
};

TEST_F(ReplayStory, ADefenderWatchesHisReportAndReturnsToIt) {
  player.Open("MailMainUIMediator").Tap("[War]").Tap("p_btn_slot[A raid was beaten off]").Tap("p_btn_replay");
  player.Sees("p_text_name_enemy", "Morgana").Sees("p_war_type_defender_player").Arrive();
  EXPECT_EQ(Standing(0), 120);
  EXPECT_EQ(Standing(1), 120);
  // The player's side is camp 0 even when he is the defender.
  EXPECT_EQ(Field().Object().GetInChildren<GroundHero>()->baseAI().Camp(), 0);
  EXPECT_EQ(Field().Object().GetInChildren<FlyingHero>()->Position().y, 20);

  const engine::Vector3 viewAtFirst = BattleSceneCamera::Main()->Place().Position();
  player.Until("the beasts' comets fly", [] { return CountOf<ActorProjectile>() >= 2; });
  EXPECT_NE(BattleSceneCamera::Main()->Place().Position(), viewAtFirst);
  player.Until("a buff spreads", [] { return static_cast<bool>(engine::FindActive("battle_buff_rage")); });

  // The beasts strike before the armies meet, so figures fall on both sides while the field itself
  // isn't ready yet. That is a different state from the scene's IsReady, on which Watch waits.
  player.Until("the comets kill", [] { return Standing(0) < 120 && Standing(1) < 120; });
  EXPECT_FALSE(Field().IsReady());

  player.Tap("p_btn_speed").Sees("p_speed_x1.5").Tap("p_btn_speed").Sees("p_speed_x2");
  EXPECT_EQ(Field().TimeScale(), 2);
  player.Until("the fight begins", [] { return Field().IsReady(); });
  // Follows the camera over 30 steps of 0.04 seconds at double speed. The change from the opening
  // to the fight must not move it by 2.5 units or more in one step.
  for (int picture = 0; picture < 30; ++picture) {
    const engine::Vector3 before = BattleSceneCamera::Main()->Place().Position();
    player.Wait(0.04s);
    EXPECT_LT(glm::distance(BattleSceneCamera::Main()->Place().Position(), before), 2.5f) << "the view leaps";
  }
  player.Wait(2s)
      .DragAt({640, 360}, {400, 420})
      .Sees("p_btn_view_manual")
      .Tap("p_btn_view_manual")
      .Sees("p_btn_view_auto");

  WatchToTheEnd();
  player.Sees("p_result_victory").Sees("p_value_kills_player", "4,725");  // three quarters of the raiders
  // With 4,725 fallen of 6,300 there are 1,575 left, so 500 are gunners. The 1,075 archers divided
  // by 75 give 14.3, which is rounded down to 14 figures.
  EXPECT_EQ(Standing(1), 20 + 14)
      << "all gunners, and a figure for each 75 of the 1,075 archers who are left";
  player.Until(
      "the beaten have fled", [] { return Standing(1) == 0; }, 15s);
  player.Tap("p_btn_leave").Arrive().Sees("MailDetailUIMediator");
}

TEST_F(ReplayStory, AReplayThatIsLeftHalfwayLeavesNothingBehind) {
  Watch(TestBattle());
  // Waits for a volley in the air, so that the replay is left with arrows still in flight.
  player.Until(
      "arrows fly", [] { return CountOf<ActorProjectile>() > 10; }, 20s);
  player.Tap("p_btn_end").Until("the field is gone", [] { return !SceneRefer::BattleScene()->IsReady(); });
  player.Arrive().SeesNo("BattleEndMediator").Sees("HudUpperLeftCityMediator");
  // Actors and projectiles must be gone entirely. Effects that are pooled may stay in memory, so
  // for those it is enough that none is active.
  EXPECT_EQ(CountOf<ActorProjectile>() + CountOf<BaseActor>(), 0u);
  EXPECT_FALSE(engine::FindActive("battle_arrow") || engine::FindActive("vfx_battle_fire_burst"));

  // The second replay has to begin with both sides at full strength and no arrow from the first.
  Watch(TestBattle());
  player.Arrive();
  EXPECT_EQ(Standing(0) + Standing(1), 240);
  EXPECT_EQ(CountOf<ActorProjectile>(), 0u);
}

TEST_F(ReplayStory, ItCanBeWatchedAgainAndTheTutorialsEndsByItself) {
  Json log = TestBattle();
  // Without rounds the fight is over almost at once, which keeps the test short.
  log.Find("battle_log")->Remove("round");
  Watch(log);
  player.Tap("p_btn_again").Until("the field is gone", [] { return !SceneRefer::BattleScene()->IsReady(); });
  // Set once the first field has gone, so it applies to the second run. No button is tapped after
  // this: the way back to the city must come by itself.
  ModuleRefer::BattleModule().AutoEnd = true;
  player.Sees("BattleEndMediator").Sees("HudUpperLeftCityMediator").Arrive();
}

TEST_F(ReplayStory, ItsEndOutlastsALostConnection) {
  Json log = TestBattle();
  log.Find("battle_log")->Remove("round");
  Watch(log);
  player.Sees("BattleEndMediator").Arrive();
  engine::AppEvents::Focus()(false);  // offers greet who comes back, but not here
  server.Control("gate", Json::Object({{"action", "drop"}, {"uid", Uid()}}));
  const auto isConnected = [] { return ServiceManager::Instance().IsLyrReady(); };
  // The loss has to be seen first. Otherwise the wait for the connection below would succeed at
  // once, on the old one.
  player.Until("the loss is noticed", [=] { return !isConnected(); });
  engine::AppEvents::Focus()(true);
  player.Until("it is back", isConnected).Wait(1s);
  EXPECT_FALSE(UIManager::Instance().IsOpened(UINameConstant::DailySigninUIMediator));
  // The result's button must still lead home after the reconnection.
  player.Tap("p_btn_leave").Sees("HudUpperLeftCityMediator");
}

TEST_F(ReplayStory, OddLogsEnd) {
  // Builds a fight from two armies and the attacker's kills. Two empty rounds come first, then the
  // same kills twice, so 25 stands for 50 in all.
  const auto logOf = [](const char* attackers, const char* defenders, const char* kills) {
    Json log = TestBattle();
    const Json troops =
        Json::Object({{"attacker", Json::Parse(attackers)}, {"defender", Json::Parse(defenders)}});
    const Json round = Json::Object({{"attacker", Json::Object({{"army_kill", Json::Parse(kills)}})}});
    log.Find("battle_log")->Set("start_troops", troops);
    log.Find("battle_log")->Set("round", Json::Array({Json::Object(), Json::Object(), round, round}));
    return log;
  };
  const char* archers = R"({"ranged_sniper": 3})";
  // The cases are an army of an unknown unit alone, an unknown unit beside a known one that takes
  // all the losses, and kills of 9,000 where 3 stand, along with a unit that isn't there at all.
  // Each must still reach its result and let the player leave.
  for (const Json& log : {logOf(R"({"wizards": 50})", archers, archers),
                          logOf(archers, R"({"wizards": 50, "infantry_commando": 2})", R"({"wizards": 25})"),
                          logOf(archers, archers, R"({"ranged_sniper": 9000, "ranged_artilleryman": 4})")}) {
    Watch(log);
    WatchToTheEnd();
    player.Tap("p_btn_leave").Sees("HudUpperLeftCityMediator").Arrive();
  }
}

TEST_F(ReplayStory, AnOldLogIsRefusedAndItsMailStays) {
  const Json mails = server.Rows("mail", {ModuleRefer::PlayerModule().Uid()});
  for (Json mail : mails.Items()) {
    if (Json banner = mail["data"][0]; banner["type"].Text() == "battle_replay") {
      // A replay without its overview counts as an old one. The shortened entry is then written
      // back as the mail's only content.
      banner.Find("data")->Remove("overview");
      mail.Set("data", Json::Array({banner}));
      player.Put("mail", mail);
    }
  }
  player.Open("MailMainUIMediator").Tap("[War]").Tap("p_btn_slot[A raid was beaten off]");
  // The error is announced before the tap that raises it. The wait shows that nothing opens later
  // either.
  player.ExpectError("old battle log,not support").Tap("p_btn_replay").Wait(3s);
  player.Sees("MailDetailUIMediator").SeesNo("BattleReplayMediator");
  // The refusal comes before the change of scene, so no clouds may be left covering the screen.
  EXPECT_FALSE(AreCloudsThere());
}

TEST_F(ReplayStory, LeavingJustBeforeItEndsByItselfLeavesOnce) {
  Json log = TestBattle();
  log.Find("battle_log")->Remove("round");
  Watch(log);
  player.Arrive().Tap("p_btn_again");
  ModuleRefer::BattleModule().AutoEnd = true;
  // The tap comes shortly before the window would close by itself, so both ways of leaving are
  // under way together.
  player.Sees("BattleEndMediator").Wait(1.7s).Tap("p_btn_leave");
  player.Sees("HudUpperLeftCityMediator").Until("the clouds are gone", [] { return !AreCloudsThere(); });
  // A second departure would bring the clouds back after they had gone, hence the short wait and
  // the second look.
  player.Wait(0.2s);
  EXPECT_FALSE(AreCloudsThere());
}

TEST_F(ReplayStory, AZoomBeyondTheLimitSpringsBackWhileTheViewFollows) {
  Watch(TestBattle());
  player.Arrive().Wait(4s);
  engine::InputQueue::TouchDown(0, {600, 360});
  engine::InputQueue::TouchDown(1, {680, 360});
  // The fingers move apart from 120 to 400 pixels in eight steps, with a pause before each so that
  // the camera sees them one by one. They are lifted at 440 and 840, where the last step left
  // them, so letting go adds no movement.
  for (float spread = 60; spread <= 200; spread += 20) {
    player.Wait(0.05s);
    engine::InputQueue::TouchMove(0, {640 - spread, 360});
    engine::InputQueue::TouchMove(1, {640 + spread, 360});
  }
  player.Wait(0.05s);
  engine::InputQueue::TouchUp(0, {440, 360});
  engine::InputQueue::TouchUp(1, {840, 360});
  const BattleSceneCamera& camera = *BattleSceneCamera::Main();
  // Measured right after the release, while the size is still past the limit. This proves that
  // there is something to spring back from.
  EXPECT_LT(camera.Size(), camera.minSize - 1);
  // The button for the automatic view is still there, so pinching, unlike dragging, doesn't stop
  // the camera from following.
  player.Wait(2s).Sees("p_btn_view_auto");
  EXPECT_NEAR(camera.Size(), camera.minSize, 0.1f);
}

TEST_F(ReplayStory, TheFightForAnAreaIsShownAndReturnsToTheCity) {
  const int32_t swamp = ConfigRefer::RuralSlotGroupConfig().s2i("area_swamp");
  Json areas = Json::Object();
  for (const char* open : {"area_town", "area_fields", "area_forest", "area_hills"}) {
    areas.Set(std::to_string(ConfigRefer::RuralSlotGroupConfig().s2i(open)), 200);
  }
  areas.Set(std::to_string(swamp), 100);
  player.Put("city_ext", Json::Object({{"uid", Uid()}, {"block_info", areas}}));
  // Sends the given number of each unit against the swamp and returns once the field can be
  // watched. The table of troops is keyed by the unit's number written as text.
  const auto attack = [&](const std::vector<const char*>& units, int count) {
    Json troops = Json::Object();
    for (const char* unit : units) {
      troops.Set(std::to_string(ConfigRefer::UnitStatsConfig().s2i(unit)), count);
    }
    player.CloseWindows();  // whoever is doing something else isn't taken to the fight
    ModuleRefer::CityModule().SendUnlockSlotByMonster(swamp, troops, 0, {});
    player.Until("the clouds come", &AreCloudsThere);
    // The area must still be among the city's slots while the clouds close, even if the server has
    // already decided the fight, or the city would give away the result.
    EXPECT_TRUE(SceneRefer::CityScene()->CitySlotGroupsDict.contains(swamp)) << "it tells who wins";
    player.Until("the field is there", [] { return SceneRefer::BattleScene()->IsReady(); });
  };
  const auto isHeld = [&] { return !CityUtils::IsAreaOpen(swamp); };

  // Three quarters of a beaten army fall, rounded up.
  for (const auto& [unit, count, fallen] :
       {std::tuple("infantry_t1", 400, "300"), {"ranged_t1", 1, "1"}, {"cavalry_t1", 27, "21"}}) {
    // 400 lose exactly 300. A single man loses 0.75, which becomes 1, and 27 lose 20.25, which
    // becomes 21. The trace names the unit in a failure, as the three runs share their checks.
    SCOPED_TRACE(unit);
    attack({unit}, count);
    player.Sees("p_text_name_enemy", "Woolly mammoth");
    WatchToTheEnd();
    player.Sees("p_result_defeat").Sees("p_value_kills_enemy", fallen);
    // This fight was started from the city and not from a mail, so leaving must lead to the city
    // with no mail opened.
    player.Tap("p_btn_leave").Sees("HudUpperLeftCityMediator").Arrive().SeesNo("MailDetailUIMediator");
    EXPECT_TRUE(isHeld());
  }

  // Four units of 1,300 each are enough to win. The replay is skipped halfway and the area is open
  // all the same, so the outcome doesn't depend on watching to the end.
  attack({"infantry_t2", "infantry_t3", "ranged_t3", "ranged_t1"}, 1300);
  player.Arrive().Tap("p_btn_end").Sees("HudUpperLeftCityMediator").Arrive();
  EXPECT_FALSE(isHeld());
}

}  // namespace
