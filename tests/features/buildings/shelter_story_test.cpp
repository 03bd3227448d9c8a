// The wall, the dugout, the hospital and the recycling centre.
#include "data/config/troops.h"
#include "data/db/city.h"
#include "data/db/city_ext.h"
#include "game/base/module_refer.h"
#include "game/features/buildings/dugout/dugout_module.h"
#include "game/features/city/city_utils.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/player/player_module.h"
#include "support/story.h"

// Plays the buildings that shelter troops and goods: wall, dugout, hospital and recycling centre.
// The tests tap through the windows and compare troop counts, resources and diamonds before and
// after. City() and Owned() read the current state at the time of the call, so a count that is
// needed later is stored first. Fires and a burnt-down wall are set up by putting jobs into
// user_job, whose times are laid around the test's clock.
class ShelterStory : public Story {
 protected:
  static const CityExtDatabaseCell& City() { return *ModuleRefer::PlayerModule().CityExt(); }
  // In this class the name is that of a resource; the other stories use Owned for items of the
  // bag.
  static int64_t Owned(const char* resource) {
    return ModuleRefer::ResourceModule().GetResourceAmount(std::string(resource));
  }
  void SetWallOnFire() {
    // The job goes in before the city row that refers to it, and both carry 9001. It has burnt for
    // 600 s and has 3,600 s to go, so the fire does not end by itself during the test.
    player.Put("user_job", Json::Object({{"uid", Uid()},
                                         {"job_id", 9001},
                                         {"event_type", 9},
                                         {"time_start", StartTime - 600},
                                         {"time_end", StartTime + 3600},
                                         {"trace", Json::Object({{"burning_speed", 10}})}}));
    player.Put("city_ext", Json::Object({{"uid", Uid()}, {"fire_job_id", 9001}}));
  }
};

TEST_F(ShelterStory, ABurningWallIsRepairedAndPutOutAndABeastStandsOnIt) {
  SetWallOnFire();
  player.TapBuilding("walls")
      .Tap("city_building_wall")
      .Sees("p_progress_bar_wall_defense_value", "*6,8*/7,000");
  player.Tap("p_btn_increase_defense").Sees("p_text_increase_defense", "00:29:*");
  // Stored before the fire is put out: without an extinguisher that costs 50 diamonds.
  const int64_t diamonds = ModuleRefer::ResourceModule().Diamond();
  player.Tap("p_btn_extinguish").Sees("p_text_hint_broken_not_on_fire");
  EXPECT_EQ(ModuleRefer::ResourceModule().Diamond(), diamonds - 50);
  Own("item_extinguisher", 1);
  // The second fire finds an extinguisher in the bag, so the balance must stay where the first one
  // left it.
  SetWallOnFire();
  player.Tap("p_btn_extinguish").Sees("p_text_hint_broken_not_on_fire");
  EXPECT_EQ(ModuleRefer::ResourceModule().Diamond(), diamonds - 50) << "what he has needn't be bought";
  player.Tap("p_btn_select_beast").Tap("p_btn_select[Triceratops]").Close("WallSelectBeastUIMediator");
  // Tapping the slot takes the beast off the wall again, and the choice of a beast is offered
  // anew.
  player.Tap("p_slot_dot").Sees("p_btn_select_beast");
}

TEST_F(ShelterStory, ACityWhoseWallHasBurntDownGetsANewPlace) {
  // Looks the city up at each call, and the pair differs as soon as one coordinate does.
  const auto place = [] {
    const auto city = ModuleRefer::PlayerModule().City();
    return std::pair(city->map_x, city->map_y);
  };
  const auto before = place();
  // The job ends 30 s from now, and the minute skipped below carries the clock past that.
  player.Put("user_job", Json::Object({{"uid", Uid()},
                                       {"job_id", 9002},
                                       {"event_type", 20},
                                       {"time_start", Now()},
                                       {"time_end", Now() + 30}}));
  player.Skip(1min).Sees("[wall_defense_destroyed_description]");
  player.Tap("MessageBoxOneMediator/p_btn_confirm").Arrive().Sees("HudCoordinateMediator");
  EXPECT_NE(place(), before);
  EXPECT_EQ(ModuleRefer::PlayerModule().City()->clear_away, 0);
}

TEST_F(ShelterStory, TroopsHideAndAreRecalledOrComeBackByThemselves) {
  const int64_t atHome = City().GetTroopCountInCity();
  player.TapBuilding("dugout")
      .Tap("city_building_dugout_hide")
      .Tap("p_btn_quick_queue")
      .Tap("p_btn_time[8 hours]");
  player.Tap("p_btn_hide").Sees("DugoutBubbleUIMediator");
  CityUtils::ReloadCity();  // as after a lost connection
  EXPECT_GT(ModuleRefer::DugoutModule().GetLeftTimeForDugout(), 0);
  player.Wait(1s).Sees("DugoutBubbleUIMediator");
  const int64_t hidden = City().GetTroopCountInDugout();
  // Nobody is lost or counted twice: those at home and those in the dugout add up to the number
  // before.
  EXPECT_EQ(City().GetTroopCountInCity(), atHome - hidden);
  player.TapBuilding("dugout").Tap("city_building_dugout_recall").Tap("p_btn_recall");
  EXPECT_EQ(City().GetTroopCountInCity(), atHome);
  player.TapBuilding("dugout").Tap("city_building_dugout_hide").Tap("p_btn_quick_queue");
  // The window is closed and opened again while the order to hide is under way. It still shows
  // p_btn_hide then and has to drop it once the order has gone through.
  player.Hurry("City:HideTroop").Tap("p_btn_hide").Back().TapBuilding("dugout");
  player.Tap("city_building_dugout_hide").Sees("p_btn_hide").Calm().SeesNo("p_btn_hide");
  // No time is chosen for this second stay, and three hours are enough to bring the troops home
  // without a recall.
  player.TapBuilding("dugout").Tap("city_building_dugout_recall").Sees("p_text_cd", "*00:09:*").Skip(3h);
  player.Sees("p_value_time", "00:00:00").SeesNo("DugoutBubbleUIMediator");
  EXPECT_EQ(City().GetTroopCountInCity(), atHome);
}

TEST_F(ShelterStory, HealingCanBeCancelledAndDoneAtOnceAndSomeAreDismissed) {
  // Healing is ordered and, before that is settled, ordered again as an instant one. The second
  // order is refused, and the first goes on, as the reopened window shows.
  player.TapBuilding("hospital").Tap("city_building_healing").Hurry("City:HealTroop").Tap("p_btn_heal");
  player.Tap("p_btn_instant").Tap("DiamondConsumeUIMediator/p_btn_confirm").Calm();
  player.Sees("[exception_1050]").Tap("[id_uppercase_ok]").SeesNo("HospitalUIMediator");
  player.TapBuilding("hospital").Tap("city_building_healing").Sees("p_text_ongoing");
  player.Tap("p_btn_cancel").Tap("MessageBoxTwoMediator/[id_uppercase_confirm]").Sees("p_btn_heal");
  player.Tap("p_btn_dismiss[Archer]").Type("p_input_count", "30").Tap("DismissUIMediator/p_btn_dismiss");
  // 170 wounded are left after the 30 have been dismissed.
  player.Tap("MessageBoxTwoMediator/[id_uppercase_confirm]").Sees("p_value_selected", "*/170");
  // The rows name troops by their number written as text, so the config id has to be turned into a
  // string for the key.
  const std::string archer = std::to_string(ConfigRefer::UnitStatsConfig().s2i("ranged_t1"));
  const Json more = Json::Object({{archer, Json::Object({{"total", 400}})}});
  player.Put("city_ext", Json::Object({{"uid", Uid()}, {"hospital_troop", more}}));
  player.Sees("p_value_selected", "400/400");  // until the player chooses otherwise
  player.Tap("p_btn_instant").Tap("p_btn_confirm").Sees("[hospital_no_troops_description]");
  EXPECT_EQ(City().GetTroopCountInHospital(), 0);
}

TEST_F(ShelterStory, DamagedResourcesAreRepaired) {
  // Taken before the repair. The check at the end is a lower bound, so whatever else comes in
  // during the three hours does not upset it.
  const int64_t material = Owned("resource_material");
  player.TapBuilding("recycling_centre").Tap("city_building_recycling").Tap("p_btn_quick_select");
  player.Tap("p_btn_heal").Sees("p_text_ongoing");
  player.SeesNo("p_btn_dismiss").Sees("p_value_selected", "4,060/4,060");  // they are at work on all of them
  player.Skip(3h).Sees("p_value_capacity", "0/*");
  EXPECT_GE(Owned("resource_material"), material + 4000);
}
