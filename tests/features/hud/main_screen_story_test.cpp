// The main screen tells what is idle, and leads there.
#include "data/config/items.h"
#include "data/db/city.h"
#include "data/db/city_ext.h"
#include "data/db/march.h"
#include "data/db/package.h"
#include "data/db/user_job.h"
#include "engine/ui/widgets.h"
#include "features/kingdom/map_story.h"
#include "framework/core/server_time.h"
#include "framework/ui/ui_manager.h"
#include "game/driver/screen_reading.h"
#include "game/features/buildings/construction/parameters.h"
#include "game/features/city/city_module.h"
#include "game/features/daily/packages/daily_package_module.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/hud/idle/idle_queue_module.h"
#include "game/features/hud/jobs/job_module.h"
#include "game/features/player/player_module.h"

namespace {

using namespace IdleQueueConstant;
using namespace std::chrono_literals;

using MainScreenStory = Story;

// The three ways to hire are gone through in the order of their price: free, with the one item
// owned, and for 250 diamonds. Each time the window is opened again before the order is answered,
// still showing the old price, and must close by itself with the answer.
TEST_F(MainScreenStory, ABuilderIsNoLongerOfferedOnceHeIsHired) {
  // The free queue is marked as unused and a single item is given, so that each round uses up its
  // way to hire and leaves the next one to follow.
  player.Put("user_status", Json::Object({{"uid", Uid()}, {"early_free_build_queue", 0}}));
  ModuleRefer::CityModule().FirstUsingExtraBuildingQueue = true;
  Own("item_build_queue_middle", 1);
  const std::pair<const char*, const char*> orders[] = {
      {"City:EarlyFreeQueue", "FREE"}, {"Item:UseItem", "1"}, {"Item:BuyAndUseGoods", "250"}};
  for (const auto& [order, price] : orders) {
    // The last one has just closed there: nobody has seen this one yet.
    player.Hurry(order).Open("ExtraBuilderUIMediator").Wait(1s).Tap("p_btn_hire").Back();
    player.Open("ExtraBuilderUIMediator")
        .Sees("p_text_hire_cost", price)
        .Calm()
        .SeesNo("ExtraBuilderUIMediator");
  }

  Own("item_build_queue_middle", 1);
  const int64_t diamonds = Diamonds();
  // The builder is asked for until three days after his present term ends. The item is owned but
  // does not reach that far, so the hire must be paid with diamonds.
  Open<ExtraBuilderUIMediator>(
      {.requireTime = ModuleRefer::JobModule().GetPaidBuildQueueValidTime() + 3 * 86400});
  player.Tap("p_btn_hire").SeesNo("ExtraBuilderUIMediator");
  EXPECT_EQ(Diamonds(), diamonds - 250) << "the item isn't enough for three days";
}

// Follows one reminder from the bubble to the building site, and then checks that hiring the
// second builder quiets it until the timer runs out again.
TEST_F(MainScreenStory, ABuilderIsMentionedUntilSeenAndFindsWorkAndIsFoundAtIt) {
  IdleQueueModule& reminders = ModuleRefer::IdleQueueModule();
  // The reminder for supplies would take the bubble first, so it is marked as seen beforehand.
  reminders.MarkTip({LIMITED_TIME_CHEST, ""});
  Own("item_master_plan", 1);  // for the stronghold
  player.Sees("p_text_bubble", "activity_overview_idle_building_prompt").Tap("p_btn_bubble");
  player.Sees("p_highlight")
      .Tap("p_btn_goto#1")
      .Tap("city_building_upgrade")
      .Tap("p_btn_build")
      .CloseWindows();
  EXPECT_FALSE(ModuleRefer::JobModule().IsFreeBuildQueueIdle());
  player.Sees("p_text_bubble", "activity_overview_idle_training_prompt");

  player.Tap("p_btn_builder_original").Sees("city_building_item_speedup");
  player.Tap("p_btn_builder_extra").Tap("p_btn_hire").SeesNo("ExtraBuilderUIMediator").SeesNo("p_btn_bubble");
  player.Back().SeesNo(
      "city_building_item_speedup");  // the building's menu, which takes the reminder's place
  EXPECT_TRUE(reminders.IsTipMarked({BUILD, SUB_BUILD_PAID, true}));  // builders share one mark
  // Setting the timer to its threshold stands in for waiting; the marks are then due to be
  // forgotten and the reminder returns.
  reminders.IdleQueueTimer = IdleQueueModule::THRESHOLD;
  player.Sees("p_text_bubble", "activity_overview_idle_building_prompt");
}

// The label with the collected amount is followed from frame to frame on its way up, and
// afterwards the icon is checked to be back in place.
TEST_F(MainScreenStory, WhatWasCollectedRisesToItsAmountWhilePicturesFlyIn) {
  player.CloseWindows();
  ModuleRefer::ResourceModule().CollectResources(0);
  player.Sees("resource_add_label");
  // The reference turns false when the label is destroyed, and that is what ends the loop below.
  const Ref<engine::SceneObject> label = engine::FindActive("resource_add_label");
  const auto middleOf = [](const engine::SceneObject& object) {
    return ScreenReading::RectOnScreen(object).Center();
  };
  // The target is measured before the loop, while the label still exists to lead to its parent.
  const engine::Vector2 amount = middleOf(label->Place().Parent()->Find("p_value_ammo")->Object());
  float last = 0;
  for (int pictures = 0; label; ++pictures) {
    const engine::Vector2 middle = middleOf(*label);
    // The label may move straight up only: it keeps to the middle of the amount within 1, and its
    // height may not fall from one sample to the next.
    ASSERT_NEAR(middle.x, amount.x, 1) << pictures;
    ASSERT_GE(middle.y, last) << pictures;
    last = middle.y;
    player.Wait(0.04s);
  }
  // The last sample is taken up to 0.04 seconds before the label disappears, so it may fall a
  // little short of the amount.
  EXPECT_NEAR(last, amount.y, 4);

  player.Wait(2s);  // each picture makes the icon bounce that it hits
  auto& icon = *engine::FindActive("p_icon_gold")->Get<engine::Graphic>();
  const engine::Rect rect = icon.Rectangle().GetRect();
  // The rectangle must be centred on its own origin for the next check to make sense: a picture 40
  // wide then has its corners at -20 and 20, and each lies half the width from the middle.
  ASSERT_NEAR(rect.Center().x, 0, 0.01) << "it has bounced";
  for (const engine::Vertex& vertex : icon.Mesh().Vertices()) {
    EXPECT_NEAR(std::abs(vertex.position.x), rect.width / 2, 4) << "it is drawn over its amount";
  }
}

// Opening the bubble marks the reminder as seen. The mark must not outlive its occasion: when the
// next supplies arrive, the same text has to show again.
TEST_F(MainScreenStory, AReminderThatWasSeenComesBackWithTheNextOccasion) {
  constexpr const char* Supplies = "activity_overview_supplies_arrive_status";
  player.Sees("p_text_bubble", Supplies).Tap("p_btn_bubble").CloseWindows();
  EXPECT_TRUE(ModuleRefer::IdleQueueModule().IsTipMarked({LIMITED_TIME_CHEST, ""}));
  // The clock is moved in two steps with a pause between them, so that the game runs for a while
  // at the time in between.
  player.Skip(1h).Wait(2s).Skip(3h).CloseWindows().Sees("p_text_bubble", Supplies);
}

// A queue that is free but can't be paid for is no reason to call the player. The building
// reminder is seen first, to prove that it is the lack of resources that removes it.
TEST_F(MainScreenStory, NobodyIsCalledIdleWhoLacksResourcesForHisWork) {
  ModuleRefer::IdleQueueModule().MarkTip({LIMITED_TIME_CHEST, ""});
  player.Sees("p_text_bubble", "activity_overview_idle_building_prompt");
  Json nothing = Json::Object();
  // The names are taken from the player's own record, so each resource he has is set to 0 and none
  // is left to pay with.
  for (const Json::Member& owned : ModuleRefer::PlayerModule().CityExt()->basic_resource.Members()) {
    nothing.Set(owned.Key(), 0);
  }
  player.Put("city_ext", Json::Object({{"uid", Uid()}, {"basic_resource", nothing}}));
  // The pause gives reminders of the other kinds time to move up into the empty bubble before they
  // are ruled out.
  player.SeesNo("[activity_overview_idle_building_prompt]").Wait(2s);
  player.SeesNo("[activity_overview_idle_training_prompt]")
      .SeesNo("[activity_overview_idle_research_prompt]");
}

// When the last item of a kind is used, the choice moves by itself to the next shorter one. A
// second quick tap was meant for the old item and must not spend the new one.
TEST_F(MainScreenStory, TheNearestEarlierSpeedUpFollowsTheLastOfItsKind) {
  Own("item_building_speedup_5m", 3);
  Own("item_building_speedup_15m", 3);
  Own("item_building_speedup_1h", 1);
  player.TapBuilding("embassy").Tap("city_building_upgrade").Tap("p_btn_build").CloseWindows();
  player.Tap("p_btn_builder_original").Tap("city_building_item_speedup");
  player.Tap("SpeedupUIMediator/p_item_frame#4").Hurry("Nothing").Tap("p_btn_use").Tap("p_btn_use").Calm();
  player.Sees("p_slot_selected[Building: 15 min]");
  EXPECT_EQ(Owned("item_building_speedup_15m"), 3) << "the second tap came too soon to mean them";

  Own("item_building_speedup_1h", 1);
  Own("item_building_speedup_5m", 1);
  // Here the player picks the item himself after a move of that sort, so his next tap counts at
  // once, without a pause.
  player.Tap("p_btn_slot[Building: 5 min]").Wait(1s).Tap("p_btn_use");
  player.Tap("p_btn_slot[Building: 1 h]").Tap("p_btn_use");
  EXPECT_EQ(Owned("item_building_speedup_1h"), 0) << "he has chosen it himself";
}

// The second order is given before the first is answered, and its amount must already allow for
// the first. The four items of 15 minutes take an hour; nine of 5 minutes cover the rest. Without
// that allowance the hour would be counted again, at twelve more items.
TEST_F(MainScreenStory, NoMoreSpeedUpsAreUsedThanTheOrderBeforeHasLeftToDo) {
  Own("item_building_speedup_5m", 40);
  Own("item_building_speedup_15m", 4);
  player.TapBuilding("barracks").Tap("city_building_upgrade").Tap("p_btn_build").CloseWindows();
  // The window is opened anew for each item, since the amount to use is worked out for the job as
  // it stands then.
  const auto use = [this](const char* item) {
    player.Tap("p_btn_builder_original").Tap("city_building_item_speedup").Tap(item);
    player.Tap("SpeedupUIMediator/p_btn_use");
  };
  player.Hurry("Item:UseItem");
  use("p_btn_slot[Building: 15 min]");
  player.Back();
  use("p_btn_slot[Building: 5 min]");
  player.Calm().SeesNo("SpeedupUIMediator");
  EXPECT_EQ(Owned("item_building_speedup_5m"), 40 - 9) << "of less than two hours, one was done already";
}

// The first order, 15 items of 5 minutes, takes 75 minutes off and leaves a rest that can be
// finished for free. The hour items are tapped before its answer, and none of them may be spent on
// that rest.
TEST_F(MainScreenStory, NoSpeedUpIsUsedForTheRestThatCostsNothing) {
  Own("item_building_speedup_5m", 40);
  Own("item_building_speedup_1h", 4);
  player.TapBuilding("embassy").Tap("city_building_upgrade").Tap("p_btn_build").Hurry("Item:UseItem");
  for (const char* item : {"p_btn_slot[Building: 5 min]", "p_btn_slot[Building: 1 h]"}) {
    player.CloseWindows().Tap("p_btn_builder_original").Tap("city_building_item_speedup").Tap(item);
    player.Tap("SpeedupUIMediator/p_btn_use");
  }
  player.Calm().SeesNo("SpeedupUIMediator");
  EXPECT_EQ(Owned("item_building_speedup_5m"), 40 - 15);
  EXPECT_EQ(Owned("item_building_speedup_1h"), 4) << "only the free minutes were left";
}

// Choosing an item and using it follow each other with no frame between them, quicker than the
// driver would tap. The amount must belong to the item just chosen and not to the one chosen
// before.
TEST_F(MainScreenStory, AnItemThatIsUsedWhileTheSliderTurnsOverIsSpentInItsOwnAmount) {
  const auto stock = [] { return Owned("item_building_speedup_1h"); };
  player.TapBuilding("barracks").Tap("city_building_upgrade").Tap("p_btn_build").CloseWindows();
  player.Tap("p_btn_builder_original").Tap("city_building_item_speedup").Sees("p_btn_slot[Building: 1 h]");
  std::vector<engine::Button*> buttons;
  for (auto* button : UIManager::Instance()
                          .FindUIMediator("SpeedupUIMediator")
                          ->Object()
                          .GetAllInChildren<engine::Button>()) {
    // The buttons come in the order of the window's children: three items, then the one that uses
    // them. The indexes below rely on this, so the number is asserted first.
    const std::string& name = button->Object().Name();
    if (name == "p_btn_slot" || name == "p_btn_use") buttons.push_back(button);
  }
  ASSERT_EQ(buttons.size(), 4u) << "three items and the button that uses them";
  const int64_t before = stock();
  buttons[2]->onClick();
  buttons[3]->onClick();
  player.Until("an item is spent", [&] { return stock() != before; });
  // The job takes more than one hour and less than two, so two items of an hour are the right
  // amount.
  EXPECT_EQ(stock(), before - 2) << "the job takes less than two hours";
}

// With the last allied builders gone, another item is chosen, and the button has to use that one.
// It must not go on opening the window for allied builders.
TEST_F(MainScreenStory, AfterTheLastAlliedBuildersTheNextItemCanBeUsed) {
  Own("item_alliance_building_speedup", 1);
  player.TapBuilding("barracks").Tap("city_building_upgrade").Tap("p_btn_build").CloseWindows();
  player.Tap("p_btn_builder_original").Tap("city_building_item_speedup");
  player.Tap("p_btn_slot[Allied builders*]").Tap("p_btn_use");
  EXPECT_EQ(Owned("item_alliance_building_speedup"), 0);
  // The pause is needed, since a tap right after the choice has moved on is ignored.
  player.Wait(1s).Tap("p_btn_use");
  EXPECT_EQ(player.Count("AllianceSpeedUIMediator"), 0);
}

// The courier is due in 60 seconds, and the clock skips two minutes with the overview open. He
// must be listed without its being opened again.
TEST_F(MainScreenStory, TheOverviewListsACourierAsSoonAsHeIsBack) {
  player.Put("intelligence", Json::Object({{"uid", Uid()}, {"active_time", ServerTime::Now() + 60}}));
  player.Tap("p_btn_idle_queue").SeesNo("IdleQueueUIMediator/[id_courier]").Skip(2min);
  player.Sees("IdleQueueUIMediator/[id_courier]");
}

// The war for the throne is open and its guards are shown to a member. When he loses his alliance
// with the overview still open, the entry must change under his eyes.
TEST_F(MainScreenStory, TheOverviewSendsOnlyMembersOfAnAllianceToTheThronesGuards) {
  player.Put(
      "wonder",
      Json::Object(
          {{"kid", 1}, {"state", 0}, {"lock_num", 5}, {"king_uid", 0}, {"open_time", ServerTime::Now()}}));
  player.Tap("p_btn_idle_queue").Sees("_kingdomWarLayout", "*Guards*5/5*");
  player.Put("user_info", Json::Object({{"uid", Uid()}, {"alliance_id", 0}}));
  player.Sees("_kingdomWarLayout/[id_no_alliance]");
}

TEST_F(MainScreenStory, AGiftFromAnAllyIsCountedWhenItComes) {
  constexpr int64_t Day = 24 * 3600;
  const int64_t now = ServerTime::Now();
  // Delivers a gift that lasts for a day and returns the number on the alliance button. std::stoi
  // throws if no number is there, so the badge has to be showing already.
  const auto receive = [&](int64_t gift) {
    player.Put(
        "alliance_iap_gift_received",
        Json::Object({{"uid", Uid()}, {"alliance_iap_gift_id", gift}, {"expiration_time", now + Day}}));
    return std::stoi(player.Read("p_notification_alliance"));
  };
  const int asNewMember = receive(997);
  EXPECT_EQ(receive(998), asNewMember) << "he can't open it yet";
  // Dating his entry back by four days lets him open gifts. The number is read afresh after that,
  // because the two gifts from before may now count as well; only the step from 999 to 1000 is
  // compared.
  player.Put("alliance_roster", Json::Object({{"alliance_id", ModuleRefer::PlayerModule().AllianceID()},
                                              {"uid", Uid()},
                                              {"join_time", now - 4 * Day}}));
  const int before = receive(999);
  EXPECT_EQ(receive(1000), before + 1);
}

// Seven days on, the old offers have run out and both requests for new ones are refused. The
// player may not be troubled with a message about it, and once the refusals end, a minute must be
// enough for the next attempt.
TEST_F(MainScreenStory, WhatFollowsAnOfferIsAskedForOnceAMinuteWhileTheServerRefuses) {
  server.Faults(R"([{"kind": "answer", "match": "DailyIap:GetTodayPayment", "ok": 0, "code": 1030},
                    {"kind": "answer", "match": "Player:GetIapPackages", "ok": 0, "code": 1030}])");
  player.Skip(7 * 24h).Wait(4s);
  EXPECT_EQ(player.Count("MessageBoxOneMediator"), 0) << "the player has asked for nothing";
  server.Faults("[]");
  player.CloseWindows().Skip(1min).Until("new packages are on offer", [] {
    return ModuleRefer::DailyPackageModule().RefreshTime() > ServerTime::Now();
  });
}

using MarchOverviewStory = MapStory;

TEST_F(MarchOverviewStory, AMarchIsFoundFromTheCity) {
  // The search for a tile begins seven to the side of the city and moves on along the row until it
  // finds one that is empty and not covered by something larger, so that it can be occupied.
  const Coordinate home = ModuleRefer::PlayerModule().City()->Location();
  int x = home.X + 7;
  while (TileAt(x, home.Y).Type() != TileType::None || TileAt(x, home.Y).UseReference()) ++x;
  // The view returns to the city after the march has set out; the overview must then lead back to
  // the map and hold on to the march, not merely show the place it was at.
  player.TapTile(x, home.Y).Tap("kingdom_slot_occupy").Tap("p_btn_march_1").Tap("p_btn_city").Arrive();
  player.Tap("p_btn_idle_queue").Tap("p_btn_goto[To X:*]").Arrive();
  player.Until("the view follows the march", [] { return Map().KingdomCamera()->FollowTarget() != nullptr; });
}

}  // namespace
