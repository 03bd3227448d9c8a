// Timed events as a player meets them, against the local server.
#include "data/config/items.h"
#include "data/config/resources.h"
#include "data/db/march.h"
#include "data/db/package.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/base/resource_constant.h"
#include "game/features/activity/rebels/rebel_module.h"
#include "game/features/activity/rebels/rebel_utils.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/march/parameters.h"
#include "game/features/player/player_module.h"
#include "support/story.h"

using namespace std::chrono_literals;

// Plays through the windows as a player would, step by step in one chain. Time is moved on with
// Skip and the server's rows are changed with Put, so events of several days run within one test.
class EventsStory : public Story {
 protected:
  // Starts from the main view, where the button of the event centre is, so open windows have to be
  // closed first.
  Driver& OpenEvent(const std::string& name) {
    return player.Tap("p_btn_event_center").Tap("p_event_button[" + name + "]");
  }
  // The count is text because it is typed into the field. The windows are closed at the end, which
  // leaves the main view ready for the next step.
  Driver& TrainSoldiers(const char* count) {
    player.TapBuilding("barracks").Tap("city_building_training").Tap("p_btn_troop[Spearman]");
    return player.Type("p_input_count", count).Tap("_buttonInstantTrain").CloseWindows();
  }
};

TEST_F(EventsStory, TroopsScoreInTheGoldEventAndTheNextStageCountsAfresh) {
  // Comes before the window is opened, so that the first stage already has points to show and to
  // lose.
  TrainSoldiers("300");
  OpenEvent("Golden harvest").Sees("p_text_title", "Stage 1 of 4*").Sees("p_tab_1_nml", "*150");
  player.Tap("p_tab_2_nml").Tap("p_btn_stage_rank_view_rewards").Sees("GoldEventRewardsUIMediator");
  player.Back()
      .Tap("p_tab_3_nml")
      .Tap("p_btn_overall_rank_champion_history")
      .Sees("GoldEventRankingsUIMediator");
  // Two days later the second stage runs and the 150 points are gone from the same tab.
  player.Back().Skip(48h).Sees("p_text_title", "Stage 2 of 4*").SeesNo("p_tab_1_nml[*150]");
}

TEST_F(EventsStory, RewardsWaitInTheirHallAndAreCollectedOnce) {
  // The player may own some already, so what counts is the difference.
  const int64_t before = Owned("item_diamond_100");
  player.TapBuilding("delivery_hall").Tap("city_building_reward_centre");
  player.Sees("[The alliance's feast]").Hurry("RewardCenter").Tap("p_btn_claim[Our apologies]");
  player.CloseWindows().Calm().Sees("HudItemCollectionMediator");
  EXPECT_EQ(Owned("item_diamond_100"), before + 2);
  player.TapBuilding("delivery_hall").Tap("city_building_reward_centre").Sees("[COLLECTED]");
  player.Tap("[id_uppercase_collect_all]").SeesNo("[id_uppercase_collect]");
  // Collecting everything takes in the rewards that are left and leaves this item at the same
  // number: the one claimed before isn't paid again.
  EXPECT_EQ(Owned("item_diamond_100"), before + 2);
}

TEST_F(EventsStory, AnOfficerChallengesTheRebelsWhoComeWaveAfterWave) {
  OpenEvent("The rebels return").Tap("p_btn_start_event").Tap("[id_uppercase_confirm]");
  player.Sees("p_text_invasion_wave", "Wave 1");
  RaiseEvent(EventConstant::ACTIVITY_LIST_UPDATE);  // as when an event of the client comes or goes
  // A second is enough for a wrong refresh to show up. The running invasion must not fall back to
  // its start.
  player.Wait(1s).Sees("p_text_invasion_wave", "Wave 1").Tap("p_btn_battle_details").Tap("[EVENT 1]");
  player.Sees("[Rebels, wave 1]").Back();
  player.Skip(5min).Sees("p_text_invasion_wave", "Wave 2");
  // Twenty minutes after the start the waves are over, and the view offers rewards in their place.
  // The report then waits in the delivery hall.
  player.Skip(15min).Tap("[id_uppercase_view_rewards]").Sees("[My alliance's rank]");
  player.CloseWindows().TapBuilding("delivery_hall").Tap("city_building_reward_centre");
  player.Sees("[The invasion is over]");
}

TEST_F(EventsStory, TheRebelsRankingsDoNotFollowThePlayer) {
  // The window is left while its request may still be under way. The late answer must not open the
  // rankings over whatever the player sees by then.
  OpenEvent("The rebels return").Hurry("Activity:GetKnight").Tap("[id_uppercase_view_rewards]").Back();
  player.Calm().Wait(1s).SeesNo("RebelRewardsUIMediator");
}

TEST_F(EventsStory, TheNextRebelsAreAnnouncedWhenTheLastHaveGone) {
  OpenEvent("The rebels return").Sees("p_btn_start_event");
  const int64_t end = ModuleRefer::RebelModule().RebelActivityData()->end_time;
  // Skips exactly to the end of the run, as both times are in seconds of the server. The view has
  // to switch to the announcement without being opened again.
  player.Skip(std::chrono::seconds(end - ServerTime::Now()));
  player.Sees("RebelUIMediator/p_text_time", "Begins in*");
}

TEST_F(EventsStory, TheLastRebelsMayFightOnAfterTheirTime) {
  // One more than the "Wave 4" that the view shows in the same state.
  constexpr int32_t AfterTheLastWave = 5;
  OpenEvent("The rebels return").Tap("p_btn_start_event").Tap("[id_uppercase_confirm]").Skip(16min);
  // Changes one column of the invasion that belongs to the player's alliance. The run and the
  // alliance are sent along to name the row.
  const auto putInvasion = [this](const char* column, int64_t value) {
    const Json invasions = server.Rows("rebel_invasion");
    for (const Json& invasion : invasions.Items()) {
      if (invasion["alliance_id"].AsLong() == ModuleRefer::PlayerModule().AllianceID()) {
        player.Put("rebel_invasion", Json::Object({{"run_id", invasion["run_id"]},
                                                   {"alliance_id", invasion["alliance_id"]},
                                                   {column, value}}));
      }
    }
  };
  // An hour ahead, far beyond the five minutes skipped next, so the invasion stays where it is
  // although its planned time has passed.
  putInvasion("next_time", ServerTime::Now() + 3600);
  player.Skip(5min);
  // Twenty looks over two seconds, because a level that flickers between two values could pass a
  // single one.
  for (int look = 0; look < 20; ++look) {
    player.Wait(100ms);
    ASSERT_EQ(ModuleRefer::RebelModule().RebelActivityData()->level, AfterTheLastWave);
  }
  player.Sees("p_text_invasion_wave", "Wave 4");
  // The end comes from the server's mark and not from the clock.
  putInvasion("is_end", 1);
  player.SeesNo("p_text_invasion_wave");
}

TEST_F(EventsStory, ARecordOpensAStrongerInvasion) {
  // A finished invasion with a score, which is the record that unlocks the next difficulty.
  player.Put("rebel_invasion", Json::Object({{"run_id", 0},
                                             {"alliance_id", ModuleRefer::PlayerModule().AllianceID()},
                                             {"score", 900},
                                             {"is_end", 1}}));
  OpenEvent("The rebels return").Tap("p_btn_next").Sees("p_comp_text_input_field", "2");
  // Goes back to 1 by typing and up again with the button, so both ways of choosing are used
  // before the start. The invasion should then have difficulty 2.
  player.Type("p_comp_text_input_field", "1").Sees("p_comp_text_input_field", "1").Tap("p_btn_next");
  player.Tap("p_btn_start_event").Tap("[id_uppercase_confirm]").Sees("p_text_invasion_wave", "Wave 1");
  EXPECT_EQ(ModuleRefer::RebelModule().RebelActivityData()->difficult, 2);
  const auto rebels = DBRefer::MarchDatabase().All(
      [](const MarchDatabaseCell& march) { return RebelUtils::IsRebel(march.uid); });
  // Has to stop the test when it fails, since front() on an empty list is undefined.
  ASSERT_EQ(rebels.size(), 1u);
  // Opens the window directly with the march found above instead of looking for it on the map.
  Open<MarchDetailRebelUIMediator>({.marchCell = rebels.front()});
  player.Sees("p_text_total_troops", "3,000 troops").Close("MarchDetailRebelUIMediator");
  player.Skip(5min).Sees("p_text_invasion_wave", "Wave 2");
}

TEST_F(EventsStory, AParcelForTheResistanceCountsForThePlayerAndHisAlliance) {
  // Waits until a number is shown before it is read. std::stoi takes the digits at the front and
  // ignores the word behind them.
  OpenEvent("Gifts for the resistance").Sees("p_text_alliance_points", "* points");
  const int before = std::stoi(player.Read("p_text_alliance_points"));
  player.Tap("p_btn_energy[10 left]")
      .Sees("[9 left]")
      .Sees("ResistanceDonationUIMediator/p_text_points", "*10*");
  // The alliance's total may follow later than the player's own points, so it is read again until
  // it has grown by the 10 of this parcel.
  player.Until("the alliance has the points",
               [&] { return std::stoi(player.Read("p_text_alliance_points")) == before + 10; });
  player.CloseWindows().Hurry("ResistanceDonation:GetInfo");
  OpenEvent("Gifts for the resistance").Tap("p_btn_energy[9 left]").Sees("[8 left]").Calm();
  player.Wait(1s).Sees("[8 left]");  // what was asked for before the second parcel doesn't count
  player.SeesNo("HudItemCollectionMediator").Hurry("ResistanceDonation:Subsidize");
  player.Tap("p_btn_energy[8 left]").Back().Calm();
  player.Sees("HudItemCollectionMediator");  // whoever has left the window also sees his gains
  player.Tap("p_event_button[Gifts for the resistance]").Sees("[7 left]");

  // Sets the player's energy on the server. Keys in JSON are strings, so the number of the
  // resource is turned into one.
  const auto own = [this](int64_t energy) {
    const auto id = std::to_string(ConfigRefer::ResourceMainConfig().s2i(ResourceConstant::ENERGY));
    player.Put("city_ext", Json::Object({{"uid", Uid()}, {"basic_resource", Json::Object({{id, energy}})}}));
  };
  own(0);
  player.Hurry("City:CollectResources");
  ModuleRefer::ResourceModule().CollectResources(0);
  // The player has no energy at this moment, but a collection is under way. The parcel has to wait
  // for it instead of offering a purchase.
  player.Tap("p_btn_energy[7 left]").Wait(1s).SeesNo("ResourceNotEnoughMediator");
  own(2000);  // what was collected just before needn't be bought
  player.Calm().Sees("[6 left]").SeesNo("ResourceNotEnoughMediator");
  // On the next day the reward for the rank is handed out and the ten parcels are available again.
  player.Skip(24h).Tap("BeastDungeonRankRewardUIMediator/[id_uppercase_collect]");
  player.SeesNo("BeastDungeonRankRewardUIMediator").Sees("[10 left]");
}

TEST_F(EventsStory, HeavyLossesBringTasksWhoseRewardsAreClaimedUntilTheDayIsOver) {
  const int64_t uid = ModuleRefer::PlayerModule().Uid();
  const int64_t now = ServerTime::Now();
  player.Put("recent_losses", Json::Object({{"uid", uid}, {"since", now}, {"troops", 1000}}));
  // Sent straight to the server in the player's name, without going through the event's window.
  player.As(std::to_string(uid), "Activity:StartKnight", Json::Object({{"difficult", 1}}));
  // Leaving the city and coming back is what brings up the window, while the button is there
  // before that.
  player.Skip(4min).Sees("p_btn_wounded_compensation").GoTo("KingdomScene").GoTo("CityScene");
  player.Sees("WoundedCompensationUIMediator").Sees("p_btn_wounded_compensation").CloseWindows();
  // Fulfils the task that is claimed below.
  TrainSoldiers("250");
  const int64_t before = Owned("item_healing_speedup_1h");
  player.Tap("p_btn_wounded_compensation").Tap("p_btn_goto").Tap("p_btn_slot[50]");
  player.Tap("p_btn_claim").SeesNo("WoundedCompensationRewardUIMediator");
  EXPECT_EQ(Owned("item_healing_speedup_1h"), before + 3);
  // The day is over, so the open window has to close by itself and the button goes with it.
  player.Sees("WoundedCompensationActivityUIMediator").Skip(24h);
  player.SeesNo("WoundedCompensationActivityUIMediator").SeesNo("WoundedCompensationUIMediator");
  player.SeesNo("p_btn_wounded_compensation");
}
