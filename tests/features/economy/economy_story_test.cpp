// The treasury, the workshops and the reservists, by taps.
#include <chrono>

#include "data/config/research.h"
#include "data/config/resources.h"
#include "data/db/city_ext.h"
#include "data/db/city_tile.h"
#include "game/base/module_refer.h"
#include "game/features/economy/benefits/benefit_module.h"
#include "game/features/economy/research/research_module.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/guidance/guide/guide_module.h"
#include "game/features/player/player_module.h"
#include "support/story.h"

using EconomyStory = Story;

namespace {

// Works the treasury, workshop, dugout and university by taps and compares the client's amounts
// before and after. Amount reads what the client holds at that moment, so a test calls it before
// the step that it measures. Several tests send an order with Hurry, act while its answer is out,
// and let Calm bring it in, to see that windows follow the new state and take nothing that was not
// meant.
int64_t Amount(const char* resource) {
  return ModuleRefer::ResourceModule().GetResourceAmount(resource);
}

}  // namespace

TEST_F(EconomyStory, ADepositMaturesWhileItsWindowIsOpen) {
  player.TapBuilding("treasury").Tap("city_building_treasury").Tap("p_btn_vault[30-day deposit]");
  player.Sees("MessageBoxOneMediator").Close("MessageBoxOneMediator").Tap("p_btn_vault[3-day deposit]");
  const int64_t before = Amount("resource_diamond");
  // The deposit is 500 and returns 502, which gives the two sums below: 500 less while it lies
  // there, 2 more in the end.
  player.Sees("p_value_return", "502").Hurry("Vault:Deposit").Tap("p_btn_deposit");
  // While the first order is out the other scheme still offers its button; the answer replaces it
  // with the tip.
  player.Close("VaultDetailUIMediator").Tap("p_btn_vault[7-day deposit]").Sees("p_btn_deposit").Calm();
  player.Sees("[treasury_other_scheme_tip]").Close("VaultDetailUIMediator");
  EXPECT_EQ(Amount("resource_diamond"), before - 500);
  player.Tap("p_btn_vault[3-day deposit]")
      .Sees("p_btn_withdraw_early")
      .Skip(std::chrono::hours(72))
      .Tap("p_btn_claim");
  player.SeesNo("VaultDetailUIMediator");
  EXPECT_EQ(Amount("resource_diamond"), before + 2);
}

TEST_F(EconomyStory, AWorkshopTakesBackItsOrderAndMakesAnother) {
  player.TapBuilding("light_weapon_factory").Tap("city_building_combine");
  player.Drag("p_table_resources", {280, 0}).Sees("p_text_name", "Short swords");
  player.Wait(1s).DragAt({400, 625}, {330, 625}, 100ms).TapAt({330, 625});  // it stays with what is tapped
  // The two seconds let the flick run out, so a table that rolled on would show another name by
  // now.
  player.Wait(2s).Sees("p_text_name", "Short swords");
  player.Type("p_input_count", "5");
  player.Tap("p_btn_composite").SeesNo("ResourceCompositeUIMediator");
  player.TapBuilding("light_weapon_factory").Tap("city_building_combine");
  player.Tap("p_btn_cancel").Tap("p_btn_yes").Tap("p_btn_composite").SeesNo("ResourceCompositeUIMediator");
  player.TapBuilding("light_weapon_factory").Tap("city_building_combine");
  // Taken from the building, since the order just given again has a new job.
  const int64_t job = DBRefer::CityTileDatabase().GetMaxLevelCell("light_weapon_factory")->task_job_id;
  // Finishes the job on the server's side, past the window, which was opened for a job still in
  // work.
  player.As(std::to_string(Uid()), "City:SpeedUpByDiamond",
            Json::Object({{"job_id", job}, {"diamond", 900}}));
  // Read after the job was sped up, so what follows counts only the taps below.
  const int64_t owned = Amount("resource_light_weapon_t1");
  // The button was drawn for finishing the job. With the job gone the same tap would order
  // something new, so it is turned down and nothing is made.
  player.Tap("p_btn_instant").Sees("[toast_offer_changed]").Wait(1s);  // what stood there before was meant
  EXPECT_EQ(Amount("resource_light_weapon_t1"), owned);
  player.Tap("p_btn_resource[Short swords]")
      .Type("p_input_count", "3")
      .Tap("p_btn_instant")
      .Sees("p_btn_composite");
  EXPECT_EQ(Amount("resource_light_weapon_t1"), owned + 3);
}

TEST_F(EconomyStory, AWorkshopOffersWhatComesAlsoToOneWhomATaskHasLedThere) {
  const Json stock = ModuleRefer::PlayerModule().CityExt()->basic_resource;
  const std::string needed = std::to_string(ConfigRefer::ResourceMainConfig().s2i("resource_energy"));
  const auto leaveEnergy = [&](int64_t amount) {
    // The whole column is written, so the other resources are copied along and only energy
    // changes.
    Json changed = stock;
    changed.Set(needed, amount);
    player.Put("city_ext", Json::Object({{"uid", Uid()}, {"basic_resource", changed}}));
  };
  leaveEnergy(0);
  // Stands for a task that asks for 5 swords. With no energy the form still starts at 0 and not at
  // 5.
  ModuleRefer::GuideModule().TargetType = "resource_light_weapon_t1";
  ModuleRefer::GuideModule().TargetCount = 5;
  player.TapBuilding("light_weapon_factory").Tap("city_building_combine").Sees("p_input_count", "0");
  // Energy arrives while the form is open; the order below goes through without a count being
  // typed.
  leaveEnergy(10'000);
  player.Tap("p_btn_composite").SeesNo("ResourceCompositeUIMediator");
}

TEST_F(EconomyStory, AWorkshopThatMakesNothingYetShowsNoOrderForm) {
  const int32_t slot = DBRefer::CityTileDatabase().GetMaxLevelCell("light_weapon_factory")->i_slot;
  // Level 0 stands for a workshop that is not built yet.
  player.Put("city_tile", Json::Object({{"uid", Uid()}, {"i_slot", slot}, {"level", 0}}));
  // The error has to be announced before the window opens, because opening is what logs it.
  player.ExpectError("selected cellData is null").Open("ResourceCompositeUIMediator").SeesNo("p_input_count");
  player.Tap("p_btn_resource[Short swords]").Sees("p_text_locked");
}

TEST_F(EconomyStory, ReservistsAreCalledForDiamonds) {
  player.Open("ReservistDetialUIMediator")
      .Tap("p_btn_instant")
      .Tap("p_btn_confirm")
      .SeesNo("DiamondConsumeUIMediator");
  EXPECT_EQ(ModuleRefer::ResourceModule().Reservist(), ModuleRefer::ResourceModule().ReservistMax());
}

TEST_F(EconomyStory, ReservistsWhoHaveComeStayWhenTheCityChanges) {
  player.Wait(std::chrono::minutes(1));
  const int64_t come = Amount("resource_reservist");
  player.TapBuilding("dugout").Tap("city_building_dugout_hide").Tap("p_btn_quick_queue").Tap("p_btn_hide");
  player.Sees("DugoutBubbleUIMediator");
  // More may come in the meantime, so the amount may grow but not fall.
  EXPECT_GE(Amount("resource_reservist"), come);
}

TEST_F(EconomyStory, AFinishedResearchMakesBuildingFaster) {
  // Applies the player's benefits to a base of 1000, so a shorter building time shows as a smaller
  // number.
  const auto buildingTime = [] {
    return ModuleRefer::BenefitModule().GetValue("calc_building_time_cost", 1000);
  };
  const double before = buildingTime();
  player.TapBuilding("university").Tap("city_building_research");
  player.Tap("p_btn_recommend[Masonry]").Tap("p_btn_research").Sees("p_btn_speed_up");
  player.Tap("p_btn_cancel").Tap("p_btn_confirm_red").Sees("p_btn_recommend[Masonry]");
  player.Tap("p_btn_tree[Economy]").Tap("p_btn_tech[Masonry]").Hurry("Research:Start").Tap("p_btn_research");
  // The start is still out when the player agrees to pay for research at once. By the time it is
  // answered the research is in work, so that offer no longer holds.
  player.Tap("p_btn_tech[Masonry]").Tap("p_btn_instant").Tap("p_btn_confirm").Calm();
  player.Sees("[toast_offer_changed]").Back();
  player.Tap("p_btn_tech[Masonry]").Sees("ResearchingMediator").Tap("p_btn_instant").Tap("p_btn_confirm");
  player.SeesNo("ResearchingMediator").Sees("ResearchMediator/p_btn_tech[Masonry]");
  EXPECT_LT(buildingTime(), before);
}

TEST_F(EconomyStory, TheWayToAMissingBuildingLeadsFromTheMapToTheCity) {
  const ResearchModule& research = ModuleRefer::ResearchModule();
  // Looks for a group whose next level asks for a building the player lacks; groups without a next
  // level are passed over.
  const auto* locked = ConfigRefer::ResearchGroupConfig().First([&](const ResearchGroupConfigCell& group) {
    const auto* next = research.GetRequireData(group.InternalId);
    return next && !next->BuildingReq.empty() && !research.GroupCanResearch(group.InternalId);
  });
  // Stops here if the tables have no such group, since the pointer is used below.
  ASSERT_NE(locked, nullptr);
  // Starting on the map makes the way change the scene before it can point at the building.
  player.GoTo("KingdomScene");
  research.OpenGroup(locked->InternalId);
  player.Tap("p_btn_get_more[University level *]")
      .Arrive()
      .SeesNo("ResearchDetailMediator")
      .Sees("CityTouchCircleUIMediator");
}
