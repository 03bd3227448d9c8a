// Scouts, the radar, rallies and the war list, as a player meets them.
#include "data/db/city.h"
#include "data/db/city_ext.h"
#include "data/db/kingdom_map.h"
#include "data/db/march.h"
#include "data/db/rally.h"
#include "data/db/user_info.h"
#include "features/kingdom/map_story.h"
#include "framework/ui/ui_manager.h"
#include "game/driver/inspection.h"
#include "game/driver/screen_reading.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/guidance/guide/guide_module.h"
#include "game/features/military/rally/rally_module.h"
#include "game/ui/restart_dialogs.h"

namespace {

// Uids of other lords on the local server. The player acts for them under the uid written as text
// or under the name. Two tests also use 103, which has no constant here.
constexpr int64_t Merlin = 101;
constexpr int64_t Arwen = 102;
constexpr int64_t Morgana = 104;
constexpr int64_t Percival = 105;

using SubType = MarchDatabaseCell::EnumSubType;
using State = MarchDatabaseCell::EnumState;

// Lets other lords march, rally and join through the server while the player watches his own
// windows. Commands given for a lord go through the server's rules; rows that are put, as by
// PutMarch, skip them and can set up states that would take long to reach. Checks read the game's
// own database where they ask what the client knows, and the server's rows where it may not know
// yet.
class WarStory : public MapStory {
 protected:
  // Asks the server, because the client need not have loaded a city that lies far from the view.
  // The kingdom is taken to be 1.
  Coordinate CityOf(int64_t uid) const {
    const Json city = server.Rows("city", {uid})[0];
    return {1, city["map_x"].AsInt(), city["map_y"].AsInt()};
  }
  // Takes the first kind of troops that the lord has in his city and names the wanted count
  // without comparing it with his stock. He must have at least one kind.
  Json SomeTroops(int64_t uid, int64_t count) const {
    const Json troops = server.Rows("city_ext", {uid})[0]["city_troop"];
    return Json::Object({{troops.Members().front().Key(), count}});
  }
  Driver& TapCity(int64_t uid) {
    const Coordinate city = CityOf(uid);
    // The map has to show the city before its tile can be tapped.
    LookAt(city);
    return player.TapTile(city.X, city.Y);
  }
  void March(int64_t uid, const char* type, const Coordinate& goal) {
    player.As(std::to_string(uid), "March:StartMarch",
              Json::Object(
                  {{"x", goal.X},
                   {"y", goal.Y},
                   {"type", type},
                   {"troops", std::string_view(type) == "scout" ? Json::Object() : SomeTroops(uid, 100)}}));
  }
  void CallRally(int64_t uid, const Coordinate& goal) {
    player.As(
        std::to_string(uid), "Rally:StartRally",
        Json::Object({{"x", goal.X}, {"y", goal.Y}, {"rally_time", 300}, {"troops", SomeTroops(uid, 200)}}));
  }
  // Joins whatever rally the client's database yields first. One must be known there already,
  // since the pointer is not checked, and with several the caller has to know which comes first.
  void Join(int64_t uid) {
    player.As(std::to_string(uid), "Rally:JoinRally",
              Json::Object({{"rally_id", Rally()->rally_id}, {"troops", SomeTroops(uid, 200)}}));
  }
  // Writes a march straight into the table, under way for an hour from now and aimed at the
  // player's alliance whoever the opponent is. The id depends on the uid alone, so 104 gives
  // 900104, and a second call for the same lord changes his march instead of adding one.
  void PutMarch(int64_t uid, int64_t opponent, const Coordinate& goal, SubType subType, State state) {
    const int64_t now = ServerTime::Now();
    player.Put("march", Json::Object({{"kid", 1},
                                      {"uid", uid},
                                      {"march_id", 900'000 + uid % 1000},
                                      {"type", static_cast<int>(MarchDatabaseCell::EnumType::attack)},
                                      {"sub_type", static_cast<int>(subType)},
                                      {"state", static_cast<int>(state)},
                                      {"opp_uid", opponent},
                                      {"opp_alliance_id", ModuleRefer::PlayerModule().AllianceID()},
                                      {"start_x", goal.X - 20},
                                      {"start_y", goal.Y},
                                      {"end_x", goal.X},
                                      {"end_y", goal.Y},
                                      {"start_time", now},
                                      {"end_time", now + 3600}}));
  }
  // Starts from the open details of a war. The selection must close without a message, and the
  // march must then be known to the client as a reinforcement of the player's own.
  void ReinforceFromWarList() {
    player.Tap("p_btn_reinforce").Tap("p_btn_equalize_1").Tap("p_btn_march_1");
    player.SeesNo("MarchSoliderSelectUIMediator").SeesNo("MessageBoxOneMediator");
    EXPECT_TRUE(DBRefer::MarchDatabase().Any([](const MarchDatabaseCell& march) {
      return march.uid == Uid() && march.type == MarchDatabaseCell::EnumType::reinforce;
    }));
  }
  // Null when the client knows of no rally, so it also serves as a yes or no. The tests that read
  // its fields call one first.
  static std::shared_ptr<RallyDatabaseCell> Rally() {
    return DBRefer::RallyDatabase().First([](const RallyDatabaseCell&) { return true; });
  }
  static Coordinate Home() { return ModuleRefer::PlayerModule().City()->Location(); }
};

TEST_F(WarStory, AScoutFliesAndHisReportCanBeReadAtTheCity) {
  const int64_t gold = ModuleRefer::ResourceModule().Gold();
  // With no gold the scout cannot be paid, so the tap leads to the offer of resources. Going back
  // from there must return to the confirmation, where the same button works once the gold is
  // restored.
  player.Put("city_ext", Json::Object({{"uid", Uid()}, {"gold", 0}}));
  TapCity(Morgana).Tap("kingdom_common_scout").Sees("p_text_player_name", "*Morgana");
  player.Tap("p_btn_scout").Sees("ResourceUseOrBuyUIMediator").Back().Sees("ScoutConfirmUIMediator");
  player.Put("city_ext", Json::Object({{"uid", Uid()}, {"gold", gold}}));
  player.Tap("p_btn_scout").SeesNo("ScoutConfirmUIMediator");
  // Shows that the second tap was charged for, while the first only opened the offer.
  EXPECT_LT(ModuleRefer::ResourceModule().Gold(), gold);
  // The minutes cover the flight, and the short wait gives the report time to arrive before the
  // city is tapped again.
  player.Skip(5min).Wait(2s);
  TapCity(Morgana).Tap("kingdom_common_scout").Sees("p_text_last_scout");
  player.Tap("p_btn_last_scout").Sees("MailDetailUIMediator").Sees("[id_uppercase_tech]");
}

TEST_F(WarStory, AnAttacksReportTellsOfBothSidesAndLeadsBackToTheCity) {
  TapCity(Morgana)
      .Tap("kingdom_castle_attack")
      .Tap("p_btn_equalize_1")
      .Tap("p_btn_march_1")
      .Skip(1h)
      .Wait(2s);
  player.CloseWindows().Tap("p_btn_mail").Tap("[id_war]").Tap("p_btn_slot#1").Sees("p_btn_replay");
  player.Tap("[id_uppercase_battle_details]").Sees("MailBattleDetailUIMediator").Sees("[Morgana]").Back();
  // Following the coordinates leads to the map, so the report has to close by itself.
  player.Tap("p_btn_coord#2").SeesNo("MailDetailUIMediator");
}

TEST_F(WarStory, TheRadarShowsIgnoresAndSendsBack) {
  // A rally, a scout and a reinforcement all head for the player's city, and each must get its own
  // row: that is the 3 counted below.
  CallRally(Morgana, Home());
  March(Morgana, "scout", Home());
  March(Arwen, "reinforce", Home());
  player.Tap("p_btn_city").Arrive();
  // Refuses the first request only. The radar must not take the refusal for an empty list, and
  // opening it again gets the real one.
  server.Faults(R"([{"kind": "answer", "match": "Pvp:GetIncoming", "times": 1, "ok": 0, "code": 1}])");
  player.TapBuilding("watchtower").Tap("city_building_watchtower").Sees("RadarMainUIMediator").Wait(1s);
  EXPECT_EQ(player.Count("[watchtower_no_incoming_description]"), 0) << "nobody has said that";
  player.CloseWindows().TapBuilding("watchtower").Tap("city_building_watchtower");
  player.Sees("p_btn_repatriate").Sees("p_btn_ignore_all");
  EXPECT_EQ(player.Count("RadarInfoTableCell"), 3);
  player.Tap("p_btn_slot#1").Sees("RadarDetailUIMediator/p_text_player_name", "*Morgana").Back();
  player.Tap("p_btn_slot[*Arwen]").Sees("RadarDetailUIMediator/_progressText", "*00:00:*");
  // The open details show less than a minute to go. Moving the arrival to 7,200 seconds from now
  // must change them to just under two hours, without the window being opened again.
  Json reinforcement = server.Rows("march", {1, Arwen})[0];
  reinforcement.Set("end_time", ServerTime::Now() + 7200);
  player.Put("march", reinforcement).Sees("RadarDetailUIMediator/_progressText", "*01:59:*");
  // Calling the rally off takes the rows from 3 to 2, and a new one brings them back to 3, while
  // the radar stays open.
  player.Back().As("Morgana", "Rally:CancelRally", Json::Object({{"rally_id", Rally()->rally_id}}));
  player.Until("the rally is off", [&] { return player.Count("RadarInfoTableCell") == 2; });
  CallRally(Morgana, Home());
  player.Until("it is called again", [&] { return player.Count("RadarInfoTableCell") == 3; });
  player.Tap("p_btn_ignore#1").Tap("p_btn_ignore_all").SeesNo("p_btn_ignore_all");
  player.Hurry().Tap("p_btn_repatriate").Wait(1s).Tap("p_btn_repatriate").Calm();
  player.SeesNo("p_btn_repatriate").SeesNo("RadarDetailUIMediator");
  // Now the same words are right, because the server has answered and the remaining marches are
  // over.
  player.Skip(10min).Sees("[watchtower_no_incoming_description]");
}

TEST_F(WarStory, AnAllyWhoHasJustMovedUnderTheFingerIsNotSentBack) {
  March(Arwen, "reinforce", Home());
  // The pauses keep the three allies apart, so they are listed in the order of their arrival and
  // Arwen leaves the list alone.
  player.Skip(10s);
  March(Merlin, "reinforce", Home());
  player.Skip(10s);
  March(103, "reinforce", Home());
  // Looks the march up anew at each call, so its state is the present one. It gives null once the
  // march is gone, and must be asked for Arwen while she is still on her way.
  const auto way = [](int64_t uid) {
    return DBRefer::MarchDatabase().First([uid](const MarchDatabaseCell& march) { return march.uid == uid; });
  };
  player.Tap("p_btn_city").Arrive().TapBuilding("watchtower").Tap("city_building_watchtower");
  player.Sees("RadarInfoTableCell#1/p_text_player_name", "*Arwen");
  // Stops three seconds before her arrival. The rest passes in Until, which returns as soon as the
  // rows fall from 3 to 2, so the next tap comes right after the list has moved up.
  player.Skip(std::chrono::seconds(way(Arwen)->end_time - ServerTime::Now() - 3));
  player.Until("she has arrived", [&] { return player.Count("RadarInfoTableCell") == 2; });
  // The finger meets the row that was Arwen's and is now Merlin's. The toast takes the place of
  // the order, and his march goes on.
  player.Tap("p_btn_repatriate").Sees("[toast_radar_list_changed]");
  EXPECT_EQ(way(Merlin)->state, State::marching);
  // After a second the list counts as seen, and the two taps send back the two allies who are
  // left.
  player.Wait(1s).Tap("p_btn_repatriate").Tap("p_btn_repatriate").SeesNo("p_btn_repatriate");
}

TEST_F(WarStory, AlliesJoinTheRallyAndAllReturn) {
  // Taken before any troops leave, as the measure for how many have returned at the end.
  const int64_t troops = ModuleRefer::PlayerModule().CityExt()->GetTroopCountInCity();
  TapCity(Morgana).Tap("kingdom_castle_rally").Tap("p_btn_set");
  player.Tap("p_btn_equalize_1").Tap("p_btn_march_1").SeesNo("MarchSoliderSelectUIMediator");
  // A second rally against the same city is not offered; a tip appears in place of the selection.
  TapCity(Morgana).Tap("kingdom_castle_rally").Sees("[one_rally_target_tip]").Tap("[id_uppercase_confirm]");
  Join(Merlin);
  Join(Arwen);
  player.Tap("p_btn_alliance").Tap("p_btn_war_list").Sees("WarListUIMediator");
  // The player leads and Merlin and Arwen have joined, which makes 3. Sending one of them home
  // leaves 2.
  player.Tap("p_btn_view_detail").Sees("p_value_members", "3");
  player.Tap("p_slot_header#2").Sees("p_btn_repatriate");
  player.Tap("p_btn_repatriate").Tap("[id_uppercase_confirm]").Sees("p_value_members", "2");
  // The gathering is over after five minutes, and the rally can then be called back instead of
  // disbanded.
  player.Skip(5min).Sees("p_btn_call_back");
  player.Skip(20min).SeesNo("RallyDetailMediator");
  player.Skip(20min);
  EXPECT_FALSE(Rally());
  // The battle may cost some, so the exact number is left open, but troops that never came back
  // would show here.
  EXPECT_GT(ModuleRefer::PlayerModule().CityExt()->GetTroopCountInCity(), troops / 2);
  player.CloseWindows().Tap("p_btn_city").Arrive().CloseWindows();
  player.TapBuilding("auction_house").Tap("city_building_markplace_pension").Sees("PensionItemCell");
  // The window takes the new value while open and shortens it: 12,345 is shown as 12.3K.
  player.Put("city_ext", Json::Object({{"uid", Uid()}, {"killing_reward", 12'345}}))
      .Sees("p_value_kills", "12.3K");
  player.Tap("p_btn_claim").Sees("[pension_no_gold]");
}

TEST_F(WarStory, AlliesHelpToHoldTheThrone) {
  const Coordinate throne(1, 848, 848);
  player.Skip(7 * 24h).CloseWindows();
  // Merlin takes the throne first, so that Morgana's rally is aimed at a place that an ally holds.
  March(Merlin, "attack", throne);
  player.Skip(2h).CloseWindows();
  CallRally(Morgana, throne);
  DBRefer::KingdomMapDatabase().Release();  // as when nobody has moved the map for long
  player.Tap("p_btn_alliance").Tap("p_btn_war_list").Tap("p_btn_view_detail");
  // The 100 are those that March gives him, here set against the 100,000 that the throne can hold.
  // They must be found although the map data has been released.
  player.Sees("p_slot_joined/p_text_player_name", "*Merlin").Sees("p_value_troops", "100/100,000");
  ReinforceFromWarList();
}

TEST_F(WarStory, AlliesHelpToHoldATower) {
  const Json fortress = server.Rows("alliance_fortress", {ModuleRefer::PlayerModule().AllianceID()})[0];
  const Coordinate place{1, fortress["map_x"].AsInt(), fortress["map_y"].AsInt()};
  // Turns the tile of the alliance's own fortress into a tower, which gives a valid place without
  // building one.
  player.Put("kingdom_map", Json::Object({{"kid", 1},
                                          {"map_x", place.X},
                                          {"map_y", place.Y},
                                          {"resource_type", static_cast<int>(TileType::AllianceTower)}}));
  CallRally(Morgana, place);
  player.Tap("p_btn_alliance").Tap("p_btn_war_list").Tap("p_btn_view_detail");
  // The player goes back before the information about the building has come. Its late arrival must
  // not open the selection of troops over the war list, but the same way must work when he tries
  // again.
  player.Hurry("Map:GetBuildingInfo").Tap("p_btn_reinforce").Back().Sees("WarListUIMediator").Calm();
  player.Wait(1s).SeesNo("MarchSoliderSelectUIMediator").Tap("p_btn_view_detail");
  ReinforceFromWarList();
}

TEST_F(WarStory, WhoGuardsASuperMineIsNamedThoughItsConquerorHasLeftTheAlliance) {
  const Json mine = server.Rows("super_mine", {1})[0];
  const Coordinate place{1, mine["map_x"].AsInt(), mine["map_y"].AsInt()};
  // Arwen holds the mine as a reinforcement, while the row below gives Percival as its owner. The
  // alliance is written there separately, so the mine still counts as the player's.
  PutMarch(Arwen, 0, place, SubType::super_mine_reinforce, State::holding_super_mine);
  // Guards are stored as uid and march id, so the id is taken from the march just put and the two
  // rows agree.
  const Json guards =
      Json::Object({{std::to_string(Arwen), server.Rows("march", {1, Arwen})[0]["march_id"]}});
  player.Put("super_mine", Json::Object({{"kid", 1},
                                         {"map_x", place.X},
                                         {"map_y", place.Y},
                                         {"owner_uid", Percival},
                                         {"owner_alliance_id", ModuleRefer::PlayerModule().AllianceID()},
                                         {"troops", guards}}));
  CallRally(Morgana, place);
  player.Tap("p_btn_alliance").Tap("p_btn_war_list").Tap("p_btn_view_detail");
  player.Sees("p_slot_joined/p_text_player_name", "*Arwen");
}

TEST_F(WarStory, AlliesInTheCityAreNamedAmongItsDefenders) {
  March(Arwen, "reinforce", Home());
  // Arwen is inside the walls before the rally is called, so she has to be found among the troops
  // in the city and not among the marches that are on their way.
  player.Skip(10min);
  CallRally(Morgana, Home());
  player.Tap("p_btn_alliance").Tap("p_btn_war_list").Tap("p_btn_view_detail");
  player.Sees("p_slot_joined/p_text_player_name", "*Arwen");
}

TEST_F(WarStory, TheDefenderWhoIsNamedIsSentBackThoughAnotherHasTakenHisPlaceInTheList) {
  constexpr int64_t Bors = 103;
  // Five minutes after each departure let Merlin and Arwen arrive in turn. Bors starts last and is
  // still marching, so the defenders stand as Merlin, Arwen, Bors.
  for (const int64_t ally : {Merlin, Arwen}) {
    March(ally, "reinforce", Home());
    player.Skip(5min);
  }
  March(Bors, "reinforce", Home());
  CallRally(Morgana, Home());
  // True for a lord without a march and for one whose march has turned back. Being on the way home
  // is enough.
  const auto isHome = [](int64_t uid) {
    return !DBRefer::MarchDatabase().Any(
        [uid](const MarchDatabaseCell& march) { return march.uid == uid && march.state != State::goHome; });
  };
  player.Tap("p_btn_alliance").Tap("p_btn_war_list").Tap("p_btn_view_detail");
  player.Tap("p_slot_header#3").Tap("p_slot_header#2").Tap("p_btn_repatriate#1");
  // Sends Merlin back while the question about Arwen is open. The list moves up and Bors now
  // stands second, so a confirmation that went by position would send him home in her place.
  player.As(std::to_string(Uid()), "City:SendEmbassyTroopBack", Json::Object({{"back_uid", Merlin}}));
  player.Tap("[id_uppercase_confirm]").Wait(1s);
  EXPECT_TRUE(isHome(Arwen));
  EXPECT_FALSE(isHome(Bors));
}

TEST_F(WarStory, WhoKeepsHisPeaceShieldKeepsTheTroopsThatHeHasChosen) {
  // Gives the city a running shield, so that marching brings up a question first.
  player.Put("city", Json::Object({{"uid", Uid()}, {"peace_shield_job_id", 999}}));
  TapCity(Morgana).Tap("kingdom_castle_rally").Tap("p_btn_set").Tap("p_btn_march_1");
  // Saying no must leave the selection open and no rally called. The second tap then goes on from
  // the same window with the troops as they were.
  player.Tap("MessageBoxTwoMediator/[id_uppercase_cancel]").Sees("MarchSoliderSelectUIMediator");
  EXPECT_FALSE(Rally());
  player.Tap("p_btn_march_1").Tap("MessageBoxTwoMediator/[id_uppercase_confirm]");
  player.SeesNo("MarchSoliderSelectUIMediator");
  EXPECT_TRUE(Rally());
}

TEST_F(WarStory, ARallyIsNotAimedAtAnotherLordWhoHasComeToTheSamePlace) {
  const Coordinate place = CityOf(Morgana);
  TapCity(Morgana).Tap("kingdom_castle_rally").Tap("p_btn_set");
  // The tile changes its owner after the target was chosen and before the march is sent. The
  // coordinates still match, so only the comparison of the lord can stop the rally.
  player.Put("kingdom_map",
             Json::Object({{"kid", 1}, {"map_x", place.X}, {"map_y", place.Y}, {"owner_id", Percival}}));
  player.Tap("p_btn_march_1").Sees("[That city has moved away*]");
  EXPECT_FALSE(Rally());
}

TEST_F(WarStory, ARallyIsDisbandedAndAnotherRecalled) {
  TapCity(Morgana).Tap("kingdom_castle_rally").Tap("p_btn_set").Tap("p_btn_equalize_1").Tap("p_btn_march_1");
  player.Tap("p_btn_alliance").Tap("p_btn_war_list").Tap("p_btn_view_detail");
  // Before it sets off, a rally is disbanded. The second one below has already left and needs an
  // item to be recalled, so the two take different ways.
  player.Tap("p_btn_disband").Tap("[id_uppercase_confirm]").SeesNo("RallyDetailMediator").CloseWindows();
  EXPECT_FALSE(Rally());
  player.Skip(1min);
  TapCity(Morgana).Tap("kingdom_castle_rally").Tap("p_btn_set").Tap("p_btn_equalize_1").Tap("p_btn_march_1");
  // One second more than the gathering takes, so the rally is surely on its way when its goal is
  // read.
  player.Skip(301s);
  const Coordinate goal = CityOf(Morgana);
  EXPECT_EQ(player.Read("p_text_discription"),
            "To X:" + std::to_string(goal.X) + " Y:" + std::to_string(goal.Y));
  player.Tap("p_btn_alliance").Tap("p_btn_war_list").Tap("p_btn_view_detail").Tap("p_btn_call_back");
  // The minutes leave time for the way back, after which the client no longer knows of the rally.
  player.Tap("SingleItemUseOrBuyMediator/p_btn_use").Skip(10min);
  EXPECT_FALSE(Rally());
}

TEST_F(WarStory, ARallyThatEndsBelowAnotherWindowIsGoneWhenThatCloses) {
  TapCity(Morgana).Tap("kingdom_castle_rally").Tap("p_btn_set").Tap("p_btn_equalize_1").Tap("p_btn_march_1");
  player.Tap("p_btn_alliance").Tap("p_btn_war_list").Tap("p_btn_view_detail").Sees("RallyDetailMediator");
  UIManager::Instance().Open(UINameConstant::SettingMainPageUIMediator);
  // The rally ends while its details are covered by the settings. Going back must uncover the war
  // list and skip the details, which have nothing left to show.
  player.SeesNo("RallyDetailMediator")
      .As(std::to_string(Uid()), "Rally:CancelRally", Json::Object({{"rally_id", Rally()->rally_id}}));
  player.Back().Sees("WarListUIMediator").SeesNo("RallyDetailMediator");
}

TEST_F(WarStory, AnAllysRallyIsJoinedAndAnEnemysIsMetWithReinforcements) {
  // Two rallies follow: the ally's is the first in the list and the enemy's the second. Join below
  // also relies on Merlin's being first, and the 2 members show that it was.
  CallRally(Merlin, CityOf(Morgana));
  CallRally(Morgana, CityOf(Arwen));
  March(Morgana, "attack", CityOf(Merlin));
  player.Tap("p_btn_alliance").Tap("p_btn_war_list").Sees("[id_uppercase_defense]");
  player.Tap("p_btn_view_detail#1").Tap("p_slot_header#1");
  Join(Arwen);
  player.Sees("[*Arwen]").Sees("p_slot_expand").Back().Sees("p_value_members", "2");
  player.Tap("p_btn_view_detail#1").Tap("p_btn_tap_to_join#1").Tap("p_btn_equalize_1").Tap("p_btn_march_1");
  player.SeesNo("MarchSoliderSelectUIMediator");
  EXPECT_TRUE(
      DBRefer::RallyDatabase().Any([](const RallyDatabaseCell& rally) { return rally.IsJoin(Uid()); }));
  player.Tap("p_btn_alliance").Tap("p_btn_war_list").Tap("p_btn_view_detail#2");
  // Looked for before he marches, so that his name further down can only come from the
  // reinforcement. The open window has to add him and his 100 troops by itself.
  player.SeesNo("p_slot_joined/[*Merlin]");
  March(Merlin, "reinforce", CityOf(Arwen));
  player.Sees("p_slot_joined/p_text_player_name", "*Merlin").Sees("p_value_troops", "100/*");
  player.Tap("p_btn_reinforce").Tap("MarchReinforceConfirmMediator/p_btn_cancel").Sees("RallyDetailMediator");
  player.Tap("p_btn_reinforce").Sees("MarchSoliderSelectUIMediator");
  player.CloseWindows()
      .Tap("p_btn_alliance")
      .Tap("p_btn_war_list")
      .Tap("[SOLO 1]")
      .Sees("WarListOneVSOneSlot");
}

/// Allies attack what the player has never seen on his map.
TEST_F(WarStory, TheWarListShowsEveryTargetFromTheCity) {
  player.Tap("p_btn_city").Arrive();
  const Json tiles = server.Rows("kingdom_map", {1});
  // Collects the places of one type that do not belong to the player's alliance, from the server's
  // map and not from what the client has seen.
  const auto targets = [&tiles](TileType type) {
    std::vector<Coordinate> places;
    for (const Json& tile : tiles.Items()) {
      if (tile["resource_type"].AsInt() == static_cast<int>(type) &&
          tile["alliance_id"].AsLong() != ModuleRefer::PlayerModule().AllianceID()) {
        places.emplace_back(1, tile["map_x"].AsInt(), tile["map_y"].AsInt());
      }
    }
    return places;
  };
  const std::vector<Coordinate> fortresses = targets(TileType::AllianceFortress);
  const std::vector<Coordinate> mines = targets(TileType::SuperMine);
  // Both lists are read at the front next, which is not allowed when they are empty.
  ASSERT_FALSE(fortresses.empty() || mines.empty());
  CallRally(Merlin, fortresses.front());
  CallRally(Arwen, mines.front());
  player.Tap("p_btn_alliance").Tap("p_btn_war_list").Sees("WarListRallySlot#2").Wait(1s);
  for (const UIMediator* window : ScreenReading::OpenWindows()) {
    // The inspection returns its complaints, so an empty result means that an open window has
    // none.
    EXPECT_THAT(InspectWindow(*window), testing::IsEmpty());
  }
  for (const char* target : {"p_btn_view_detail#1", "p_btn_view_detail#2"}) {
    player.Tap(target).Sees("RallyDetailMediator");
    // The name must be found though the player has not been near the target, for the fortress as
    // well as for the mine.
    EXPECT_NE(player.Read("p_text_target_name"), "");
    player.Back();
  }
}

TEST_F(WarStory, MembersReachTheirLeaderInTheTimeThatTheSelectionShows) {
  const Coordinate throne(1, 848, 848);  // its monsters are marched against at a speed of their own
  for (const Coordinate& target : {CityOf(Morgana), throne}) {
    CallRally(Merlin, target);
    player.Tap("p_btn_alliance").Tap("p_btn_war_list").Tap("p_btn_view_detail").Tap("p_btn_tap_to_join#1");
    // Read before the march is sent, because that closes the selection.
    const std::string shown = player.Tap("p_btn_equalize_1").Read("p_value_march_1");
    player.Tap("p_btn_march_1").SeesNo("MarchSoliderSelectUIMediator").CloseWindows();
    const auto march = DBRefer::MarchDatabase().GetRallyMarch(Rally()->rally_id, Uid());
    // The real duration goes through a formatter before it is compared with the text, so the two
    // are equal to the precision that the player sees.
    EXPECT_EQ(Utils::FormatSimpleTime(march->Duration()), shown) << "rally of type " << Rally()->type;
    // Clears the rally and lets the troops come home. In the second round Rally() would otherwise
    // still find the old one.
    player.As("Merlin", "Rally:CancelRally", Json::Object({{"rally_id", Rally()->rally_id}})).Skip(1h);
  }
}

TEST_F(WarStory, ARallyThatHasSetOffTakesNoMoreTroops) {
  CallRally(Merlin, CityOf(Morgana));
  player.Tap("p_btn_alliance").Tap("p_btn_war_list").Tap("p_btn_view_detail").Tap("p_btn_tap_to_join#1");
  // The selection was opened while the rally was gathering and stays open past its 300 seconds.
  // The server's refusal must be told, and the selection must close.
  player.Skip(301s).Tap("p_btn_march_1").Sees("[toast_rally_finished]");
  player.SeesNo("MarchSoliderSelectUIMediator");
}

TEST_F(WarStory, RebelsAreSeenByTheWatchtowerAndInTheWarList) {
  // Rebels have no lord of their own; the number added to the base uid decides what they are
  // called. An offset of 3 is shown as wave 3.
  constexpr int64_t SingleAttack = 1, AttackOnCity = 3;
  PutMarch(UserInfoDatabaseCell::NPC_BASE_UID + SingleAttack, Uid(), Home(), SubType::city_attack,
           State::marching);
  PutMarch(UserInfoDatabaseCell::NPC_BASE_UID + AttackOnCity, Uid(), Home(), SubType::city_attack,
           State::marching);
  player.Tap("p_btn_city").Arrive().TapBuilding("watchtower").Tap("city_building_watchtower");
  player.Sees("p_text_player_name#2", "Rebels, wave 3").Tap("p_btn_slot#1").Sees("RadarDetailUIMediator");
  // Both attacks are counted as events, next to the rallies and not among them.
  player.Back().Tap("p_btn_help_ally").Tap("[EVENT 2]").SeesNo("p_btn_history").Sees("_march");
  player.Tap("p_btn_view_detail").Sees("[rally_no_defenders]");
  March(Arwen, "reinforce", Home());
  player.Tap("p_slot_header").Tap("p_btn_repatriate").Tap("[id_uppercase_confirm]");  // who is on his way
  // The first reinforcement turned back on its way. The minutes let it get home before Arwen sets
  // out once more, and this time she arrives and is listed.
  player.SeesNo("p_slot_joined").Skip(10min);
  March(Arwen, "reinforce", Home());
  player.Skip(10min).Sees("p_slot_joined/p_text_player_name", "*Arwen");
  // Same uid, same march id: the attack that is being shown turns for home, and its details must
  // close by themselves.
  PutMarch(UserInfoDatabaseCell::NPC_BASE_UID + AttackOnCity, Uid(), Home(), SubType::city_attack,
           State::goHome);
  player.SeesNo("RallyDetailMediator").Sees("WarListUIMediator");
}

TEST_F(WarStory, ADemolitionIsShownAsARallyUntilTheEnemiesLeave) {
  const Json fortress = server.Rows("alliance_fortress", {ModuleRefer::PlayerModule().AllianceID()})[0];
  const Coordinate place{1, fortress["map_x"].AsInt(), fortress["map_y"].AsInt()};
  LookAt(place);
  // Two separate marches at one building must appear together as a single entry, in the manner of
  // a rally with two members.
  PutMarch(Morgana, 0, place, SubType::alliance_building_attack, State::demolishing);
  PutMarch(Percival, 0, place, SubType::alliance_building_attack, State::demolishing);
  player.Tap("p_btn_alliance").Tap("p_btn_war_list").Sees("[id_uppercase_being_sabotaged]");
  const auto members = UIManager::Instance().FindGameObject("WarListUIMediator", "_subMemberContainer");
  const auto* face = members->GetInChildren<engine::Image>();
  // The first image among the members has to be a portrait. Its name is printed on failure, to
  // tell what was drawn instead.
  EXPECT_TRUE(face->GetSprite()->Name().starts_with("sp_portrait")) << face->GetSprite()->Name();
  player.Tap("p_btn_view_detail").Sees("p_value_troops", "0/100,000");
  // With one enemy gone the demolition still goes on, so both marches are turned home before the
  // entry has to vanish.
  PutMarch(Morgana, 0, place, SubType::alliance_building_attack, State::goHome);
  PutMarch(Percival, 0, place, SubType::alliance_building_attack, State::goHome);
  player.SeesNo("RallyDetailMediator").Sees("WarListUIMediator").Sees("[war_list_no_rallies]");
  player.Tap("p_btn_history").Sees("MailMainUIMediator");
}

TEST_F(WarStory, AnAllysTroopsAreSentHomeFromABuilding) {
  const Json fortress = server.Rows("alliance_fortress", {ModuleRefer::PlayerModule().AllianceID()})[0];
  const Coordinate place{1, fortress["map_x"].AsInt(), fortress["map_y"].AsInt()};
  PutMarch(Arwen, 0, place, SubType::alliance_building_reinforce, State::reinforcing);
  // Asked for at the module, without the windows that usually lead there. It still puts its
  // question first and acts only when that is confirmed.
  ModuleRefer::RallyModule().RepatriatedBuildingTroops(place, Arwen, {});
  player.Tap("[id_uppercase_confirm]");
  const Json marches = server.Rows("march", {1, Arwen});  // none, once they are home: it takes a second
  EXPECT_TRUE(marches.Size() == 0 || marches[0]["state"] == Json(12)) << marches.Write();
}

TEST_F(WarStory, AFormationIsSavedAndFillsAMarch) {
  player.Tap("p_btn_city")
      .Arrive()
      .TapBuilding("parade")
      .Sees("ParadeGroundUIMediator")
      .Tap("p_btn_formation[2]");
  // The second formation is locked and only tells how to get it; after going back, the first one
  // opens.
  player.Sees("[troop_formation_unlock_method_3]").Back().Tap("p_btn_formation[1]");
  player.Tap("p_beast_table/DinosaurCell#1").Tap("p_btn_quick_queue");
  player.Sees("p_value_troop_amount", "7,800/7,800").Tap("p_btn_save").Sees("ParadeGroundUIMediator");
  // A restart drops what the game holds in memory, so the formation found afterwards must have
  // come from the server.
  Utils::RestartGame();
  ASSERT_TRUE(LeavesAndArrives());
  // The game starts anew, so the connection, its first windows and the way to the map have to be
  // passed again before a city can be tapped.
  player.Until("the game is connected", &IsConnected).CloseWindows().Tap("p_btn_kingdom").Arrive();
  AwaitMap();
  TapCity(Morgana).Tap("kingdom_castle_attack").Tap("p_btn_formation#1");
  // The formation asks for 7,800, but 40 of one kind cannot march, so 7,760 are filled in while
  // the limit stays as it was.
  player.Sees("p_value_troop_amount", "7,760/7,800");  // forty lancers are wounded
  player.Tap("p_btn_march_1").SeesNo("MarchSoliderSelectUIMediator");
}

TEST_F(WarStory, TheGuideLeadsToTheCampsNearby) {
  // The finger first points at the search button, then at the tab within the window. Opening the
  // tab is the last step and ends the guide.
  ModuleRefer::GuideModule().ExecuteByType("gve");
  player.Sees("p_finger_icon").Tap("p_btn_quick_search").Sees("QuickSearchUIMediator").Sees("p_finger_icon");
  player.Tap("p_tab_gve").SeesNo("p_finger_icon");
  EXPECT_FALSE(ModuleRefer::GuideModule().IsGuiding());
}

TEST_F(WarStory, ARallysDetailsDoNotFollowThePlayer) {
  CallRally(Merlin, CityOf(Morgana));
  // The details are asked for and not waited for, and the player leaves the war list meanwhile.
  // When the answer comes, it must not open a window that he no longer wants.
  player.Tap("p_btn_alliance").Tap("p_btn_war_list").Hurry("Alliance:GetWarDetail").Tap("p_btn_view_detail");
  player.Back().Sees("p_btn_war_list").Calm().Wait(1s).SeesNo("RallyDetailMediator");
}

}  // namespace
