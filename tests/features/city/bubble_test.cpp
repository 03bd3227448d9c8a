// The bubbles over buildings: when each shows, and what a tap on it does.
#include <gmock/gmock.h>

#include "features/city/city_world.h"
#include "game/base/job_constant.h"
#include "game/base/module_refer.h"
#include "game/features/city/overlays/city_bubble_view.h"
#include "game/startup/settings/setting_module.h"
#include "util/mesh/u2d_text_mesh.h"

using engine::FindActive;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr const char* bubble = "p_bubbleIcon";

// Gives a bare number, so it is pasted into the JSON without quotes: InSeconds(3600) is an hour
// after CityWorld::now.
std::string InSeconds(int seconds) {
  return std::to_string(CityWorld::now + seconds);
}

struct Notice {
  // Also becomes the name of the test case, so it must be unique and hold only letters, digits and
  // underscores.
  const char* type;
  std::string table;  // the row that brings the bubble
  std::string columns;
  const char* icon;
  const char* window;  // that a tap opens
};

class NoticeBubble : public testing::TestWithParam<Notice> {};

}  // namespace

// The setup serves all the cases: alliance 3 for the rows with that alliance_id, job 5 for the
// wall's fire_job_id, a chest at 10 points for the boat. None of it may bring a bubble before the
// case's own row arrives.
TEST_P(NoticeBubble, ComesWithItsNewsAndLeadsToThem) {
  const Notice& notice = GetParam();
  CityWorld city({{"daily_reward", R"([{"InternalId": 8600001, "Id": "chest", "ReqScore": 10}])"}});
  city.Set("user_info", R"("alliance_id": 3)");
  city.AddJob(5, 1, 3600);
  ModuleRefer::SettingModule().OpenMonthNotification = false;  // or the boat advertises
  city.Put(notice.type);
  city.Enter();
  EXPECT_EQ(city.Bubble(), "");
  // The row comes after entering, so the building has to react to the change and not just read the
  // tables when it is built.
  city.Set(notice.table, notice.columns);
  city.Settle();
  EXPECT_EQ(city.Bubble(), notice.icon);
  city.Tap(bubble);
  EXPECT_EQ(city.Opened(notice.window), 1);
}

// The boat's 10 points just reach the ReqScore of 10 from the setup, and none of the hospital's 5
// troops is being healed yet.
INSTANTIATE_TEST_SUITE_P(
    Buildings, NoticeBubble,
    testing::Values(
        Notice{"walls", "city_ext", R"("fire_job_id": 5)", "sp_icon_wall_fire", "WallDefenseUIMediator"},
        Notice{"hospital", "alliance_hospital",
               R"("alliance_id": 3, "hospital_troops": {"7": {"401": {"total": 5, "healing": 0}}})",
               "sp_alliance_hospital_to_heal", "AllianceHospitalUIMediator"},
        Notice{"delivery_hall", "alliance_reward_center",
               R"("alliance_id": 3, "reward_id": 1, "expiration_time": )" + InSeconds(3600),
               "sp_icon_scene_reward_centre", "ActivityRewardCenterMainUIMediator"},
        Notice{"boat", "user_info_ext",
               R"("daily_point": {"point": 10, "chest": [], "date": )" + InSeconds(0) + "}",
               "sp_icon_building_hint_daily_activity", "DailyActivityUIMediator"}),
    [](const auto& info) { return info.param.type; });

TEST(Bubbles, FaceTheCameraThatTheyAreGiven) {
  CityWorld city;
  city.Enter();
  const auto view = std::make_shared<CityBubbleView>();
  engine::Camera& camera = *city.Scene().EngineCamera();
  view->Create({.attach = &city.Scene().CityRoot->Place(), .lookAtCamera = &camera, .userdata = 5});
  city.Settle();
  // Turning the camera 30 degrees about z tilts its up vector, so a bubble that kept its own
  // rotation would fail the comparison.
  camera.Place().SetRotation(engine::Euler({0, 0, 30}));
  city.Settle();
  const engine::Vector3 up = view->Transform()->Rotation() * engine::up;
  EXPECT_TRUE(engine::IsNearlyEqual(up, camera.Place().Rotation() * engine::up));
  EXPECT_EQ(std::any_cast<int>(view->UserData()), 5);
  view->Release();
}

TEST(Bubbles, OneTapCollectsFromAllProducers) {
  CityWorld city;
  city.Put("house", R"("in_building": {"update_time": )" + InSeconds(0) + "}", CityWorld::secondSlot);
  city.Enter();
  EXPECT_EQ(city.Bubble(), "");
  city.Pass(61);
  EXPECT_NE(city.Bubble(), "");
  EXPECT_NE(city.Bubble(CityWorld::secondSlot), "");
  // A single request without a slot covers both producers, and the bubbles go within two seconds,
  // without waiting for the answer.
  city.Tap(bubble);
  EXPECT_THAT(city.TakeRequests(), ElementsAre("City:CollectResources"));
  city.Pass(2);
  EXPECT_FALSE(FindActive(bubble)) << "though the server hasn't answered";
  EXPECT_FALSE(FindActive("product_root"));
  city.Answer();

  city.Pass(61);
  // A tap on the building itself collects as well but still brings up the menu, unlike finished
  // work, which takes the menu's place.
  city.TapSlot();
  EXPECT_THAT(city.TakeRequests(), ElementsAre("City:CollectResources"));
  EXPECT_THAT(city.Menu(), testing::Contains("information"));
}

TEST(Bubbles, ABoostGlowsAndHasNoTimerBar) {
  CityWorld city;
  // The house finds its job through task_job_id 5. Though the job runs for an hour, a boost is
  // marked by the glow and not by a bar.
  city.AddJob(5, UserJobConstant::RESOURCE_GOLD_BOOST, 3600);
  city.Put("house", R"("task_job_id": 5)");
  city.Enter();
  city.Pass(1);
  EXPECT_TRUE(FindActive("vfx_root"));
  EXPECT_FALSE(FindActive("p_progress_bar_time"));
}

TEST(Bubbles, FinishedWorkIsCollectedInPlaceOfTheMenu) {
  for (const auto& [type, request] : {std::pair{"barracks", "City:CollectTroop"},
                                      {"armor_factory", "City:CollectCombinedResource"},
                                      {"forge", "Player:CollectEquipment"}}) {
    CityWorld city;
    city.Put(type, R"("in_building": {"401": 5})");
    city.Enter();
    const std::string expected = request + std::string(R"( {"i_slot":600001})");
    city.TapSlot();
    EXPECT_THAT(city.TakeRequests(), ElementsAre(expected));
    EXPECT_THAT(city.Menu(), IsEmpty());
    // A refused answer must end the busy sign and leave the bubble where it is, so that the player
    // can send the same request again.
    city.Answer(R"({"ok": 0, "code": 1})");
    EXPECT_FALSE(FindActive("p_busy")) << type;
    city.Tap(bubble);
    EXPECT_THAT(city.TakeRequests(), ElementsAre(expected));
  }
}

TEST(Bubbles, AnAnswerHidesOnlyTheBubbleThatHasAsked) {
  CityWorld city;
  // Both barracks hold the same finished troops, so an answer that hid bubbles by type or content
  // would take the second one too.
  city.Put("barracks", R"("in_building": {"401": 5})");
  city.Put("barracks", R"("in_building": {"401": 5})", CityWorld::secondSlot);
  city.Enter();
  city.TapSlot();
  EXPECT_TRUE(FindActive("p_busy"));
  city.Answer();
  EXPECT_EQ(city.Bubble(), "");
  EXPECT_EQ(city.Bubble(CityWorld::secondSlot), "sp_icon_troop_amount");
}

TEST(Bubbles, TheEmbassyHelpsThoseWhoStillNeedIt) {
  CityWorld city;
  city.Put("embassy");
  city.Enter();
  // Neither request counts: the first is the player's own, uid 7, and the help_log of the second
  // shows that 7 has helped already. The one from uid 9 below is neither, so it brings the bubble.
  city.Receive(R"({"set": {"alliance_help": [{"alliance_id": 3, "uid": 7, "job_id": 1, "help_available": 5},
    {"alliance_id": 3, "uid": 8, "job_id": 2, "help_available": 5, "help_log": {"7": 1}}]}})");
  city.Settle();
  EXPECT_EQ(city.Bubble(), "");
  city.Receive(
      R"({"set": {"alliance_help": [{"alliance_id": 3, "uid": 9, "job_id": 3, "help_available": 5}]}})");
  city.Settle();
  city.Tap(bubble);
  EXPECT_THAT(city.TakeRequests(), ElementsAre("Alliance:HelpMembers"));
  EXPECT_EQ(city.Bubble(), "");
}

TEST(Bubbles, TheTradePostAsksForItsNews) {
  CityWorld city;
  city.Put("marketplace");
  city.Enter();
  EXPECT_THAT(city.TakeRequests(), ElementsAre("Trade:GetBubbleStatus"));
  city.Answer(R"({"ok": 1, "payload": {"trade_status": 1}})");
  EXPECT_EQ(city.Bubble(), "sp_icon_trading_post_hint");
  city.Push("trade_sell", R"({"trade_status": 0})");
  EXPECT_EQ(city.Bubble(), "");
}

TEST(Bubbles, ThePensionsBubbleGoesWithTheClaim) {
  CityWorld city;
  city.Set("city_ext", R"("lose_reward": 10)");
  city.Put("auction_house");
  city.Enter();
  EXPECT_FALSE(FindActive("board"));
  city.Tap(bubble);
  EXPECT_EQ(city.Opened("PensionUIMediator"), 1);
  // The amount is already 0 when the claim's push arrives, so a look at the table at that moment
  // finds nothing left to collect.
  city.Set("city_ext", R"("lose_reward": 0)");
  city.Push("BloodMoney:Claim", "{}");
  EXPECT_EQ(city.Bubble(), "");
}

TEST(Bubbles, TheBoatCountsItsChestDownAndThenShowsTheNextOffer) {
  // With a ReqScore of 0 the daily offer is open from the start; the timed chest must take
  // precedence over it and give way when it expires.
  CityWorld city({{"daily_reward", R"([{"InternalId": 8600001, "Id": "chest", "ReqScore": 0}])"}});
  city.Put("boat");
  city.Enter();
  city.Push("big_timer_chest", R"({"drop_id": "d", "expiration_at": )" + InSeconds(3000) + "}");
  EXPECT_EQ(city.Bubble(), "sp_icon_timer_chest");
  // May be called only while the timer text is active, because it reads the colour straight from
  // the found object.
  const auto isRed = [] { return FindActive("p_timer_text")->Get<U2DTextMesh>()->color().r == 1; };
  city.Pass(1);
  EXPECT_FALSE(isRed());
  // Of the 3000 seconds 2999 were left before and 599 are now, so the text turns red somewhere
  // between. Another 600 make 3001, one past the end.
  city.Pass(2400);
  EXPECT_TRUE(isRed());
  city.Pass(600);
  EXPECT_EQ(city.Bubble(), "sp_icon_building_hint_daily_activity");
  EXPECT_FALSE(FindActive("p_timer_text"));
}

TEST(Bubbles, TheVaultCallsWheneverSomethingCanBeDone) {
  CityWorld city({{"vault", R"([{"InternalId": 13300001, "Id": "v", "DiamondMin": 20}])"}});
  city.Set("user_vault", R"("i_vault": 0)");
  // 19 is one short of the DiamondMin of 20, so the pair 19 and 20 pins the limit as inclusive.
  city.Set("user_info_ext", R"("diamond": 19)");
  city.Put("treasury");
  city.Enter();
  city.Pass(1);
  EXPECT_EQ(city.Bubble(), "") << "though there is nothing to lay in";
  city.Set("user_info_ext", R"("diamond": 20)");
  city.Pass(1);
  EXPECT_NE(city.Bubble(), "");
  EXPECT_FALSE(FindActive("vfx_citybuilding_treasury_working"));
  city.Set("user_vault", R"("i_vault": 1, "expire_time": )" + InSeconds(3600));
  city.Pass(1);
  EXPECT_EQ(city.Bubble(), "");
  EXPECT_TRUE(FindActive("vfx_citybuilding_treasury_working"));
  // The deposit ran for 3600 seconds and one has passed already, so its time is over and the
  // bubble returns, while i_vault is still 1.
  city.Pass(3600);
  EXPECT_NE(city.Bubble(), "") << "though the deposit is ripe";
}

TEST(Bubbles, TheUniversityFollowsTheResearchJob) {
  CityWorld city;
  city.Put("university");
  city.Enter();
  ModuleRefer::JobModule();
  const auto signs = [] {
    return std::vector<bool>{bool(FindActive("vfx_ui_build_idle")),
                             bool(FindActive("vfx_scene_citybuilding_university_study")),
                             bool(FindActive("p_progress_bar_time"))};
  };
  EXPECT_THAT(signs(), ElementsAre(true, false, false));
  city.Set("research", R"("i_research_group": 1, "job_id": 5)");
  city.AddJob(5, UserJobConstant::RESEARCH, 3600);
  city.Settle();
  EXPECT_THAT(signs(), ElementsAre(false, true, true));
  city.Receive(
      R"({"del": {"user_job": [{"uid": 7, "job_id": 5}], "research": [{"uid": 7, "i_research_group": 1}]}})");
  city.Settle();
  EXPECT_THAT(signs(), ElementsAre(true, false, false));
}

TEST(Bubbles, TheNoteOfTheGoldEventComesAndGoes) {
  CityWorld city({{"game_configs", R"([{"InternalId": 100001, "Id": "activity_tips_open", "Value": "1"},
    {"InternalId": 100002, "Id": "activity_tips_cd", "Value": "4"}, {"InternalId": 100003, "Id": "activity_tips_continue", "Value": "1"}])"}});
  ModuleRefer::ActivityModule();
  city.Push("Activity:GetList", R"([{"event_name": "GoldEvent", "start_time": )" + InSeconds(3600) +
                                    R"(, "end_time": )" + InSeconds(7200) + "}]");
  city.Put("delivery_hall");
  city.Enter();
  const auto isShown = [&] {
    return city.TextOf("p_text_discription").starts_with("event_scroll_gold_begin");
  };
  std::string shown;  // second by second
  // Takes ten samples, 51 frames apart. The note is up in one of four, with a cd of 4 and a
  // continue of 1; searching for a piece of the pattern leaves open where the cycle starts.
  for (int frame = 0; frame < 500; frame += 51) {
    city.world.Frames(51);
    shown += isShown() ? '#' : '.';
  }
  EXPECT_THAT(shown, testing::HasSubstr("#...#."));
  // Waits for the note to go, so that the rebuild below starts from a hidden one and would be
  // caught showing it out of turn.
  while (isShown()) {
    city.world.Frames(1);
  }
  city.Put("house", "", CityWorld::secondSlot);  // all buildings show themselves anew
  EXPECT_FALSE(isShown());
}

TEST(Bubbles, EachHintOfTheBeastAltarIsFollowedOnce) {
  // The rows hang together by number: type 15400001 joins the two study tables, and the Id 300001
  // is the item that the package row brings.
  CityWorld city(
      {{"function_open", R"([{"InternalId": 23200001, "Id": "beast_study", "Type": 1, "Param": "1"}])"},
       {"beast_study_type", R"([{"InternalId": 15400001, "Id": "claws"}])"},
       {"beast_study_main", R"([{"InternalId": 15200001, "Id": "300001", "Type": 15400001}])"}});
  city.Set("beast_altar", R"("squad": {"1": 44})");
  city.Put("dinosaur_center");
  city.Enter();
  EXPECT_EQ(city.Bubble(), "");
  city.Set("package", R"("i_item": 300001, "quantity": 1)");
  city.Settle();
  city.Tap(bubble);
  EXPECT_EQ(city.Opened("BeastPotentialSquadUIMediator"), 1);
  // More of the same item is no new hint: having been followed once, it must not bring the bubble
  // back.
  city.Set("package", R"("i_item": 300001, "quantity": 2)");
  EXPECT_EQ(city.Bubble(), "");
}

TEST(Bubbles, AHealedBeastIsCollected) {
  CityWorld city({{"beast", R"([{"InternalId": 44, "Id": "beast_wolf", "Name": "Wolf"}])"}});
  // The number 44 links the beast's config, its row and the building's content.
  city.Set("beast", R"("i_beast": 44, "is_healing": 1)");
  city.Put("dinosaur_hospital", R"("in_building": {"44": 1})");
  city.Enter();
  city.Tap(bubble);
  EXPECT_THAT(city.TakeRequests(), ElementsAre(R"(City:CollectBeast {"i_slot":600001})"));
  city.Answer();
  EXPECT_EQ(city.Bubble(), "");
  EXPECT_THAT(city.Toast(), testing::HasSubstr("toast_beast_recovery_already_restored"));
}
