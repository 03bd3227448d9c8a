// The war for the throne and the chief's government, as the leader of the Round Table plays them.
#include "data/db/city.h"
#include "data/db/rally.h"
#include "data/db/user_info.h"
#include "data/db/wonder.h"
#include "engine/ui/button.h"
#include "features/kingdom/map_story.h"
#include "game/features/throne/wonders/wonder_module.h"

namespace {

// The players by uid. The tests send requests in their names and compare these ids with the wonder
// row. Merlin and Arwen appear under the tag [RTB] and Morgana under [TWC], so a march of hers on
// the throne is a rival's.
constexpr int64_t Merlin = 101;
constexpr int64_t Arwen = 102;
constexpr int64_t Morgana = 104;

// The leader's own moves go through taps on the windows, while other players act by plain requests
// through As. Put writes rows directly where a test needs a situation that would take long to
// play. The expectations then read the wonder row that the client holds, so time has to be skipped
// or waited for before it is compared.
class ThroneStory : public MapStory {
 protected:
  using State = WonderDatabaseCell::EnumState;

  // Finds the cell anew at each call, so an expectation after a march reads the state of that
  // moment. The row of kingdom 1 must be there, since the pointer is followed unchecked.
  static WonderDatabaseCell& Throne() { return *DBRefer::WonderDatabase().FindCell(1); }

  // Open windows are closed first, because they would lie between the finger and the map. The
  // camera then moves to the throne, whose tiles must be in view to be tapped. The driver is
  // returned so that a menu entry can follow in the same chain.
  Driver& TapThrone() {
    player.CloseWindows();
    LookAt({1, Throne().map_x, Throne().map_y});
    return player.TapTile(Throne().map_x + 3, Throne().map_y + 3);  // its menu has room below the entries
  }
  /// The troops are chosen by themselves, and have arrived afterwards.
  void March() { player.Tap("p_btn_march_1").SeesNo("p_btn_march_1").Skip(1h).Wait(3s); }
  // The kind of troops comes from the server's row: the first key of city_troop, whatever it is.
  // With a count of 50 the result is one pair, that kind and 50. The player needs at least one
  // kind in the city, and the count isn't compared with what is there.
  Json SomeTroops(int64_t uid, int64_t count) const {
    const Json troops = server.Rows("city_ext", {uid})[0]["city_troop"];
    return Json::Object({{troops.Members().front().Key(), count}});
  }
  // The march has merely set out when this returns. A test that needs its result skips the time of
  // the way, and one that wants it still under way goes on at once.
  void Send(int64_t uid, const char* type, int64_t count) {
    player.As(std::to_string(uid), "March:StartMarch",
              Json::Object({{"x", Throne().map_x},
                            {"y", Throne().map_y},
                            {"type", type},
                            {"troops", SomeTroops(uid, count)}}));
  }
  // The condition accepts whichever rally comes first, so a test should have a single one running.
  // It must already be in the client's database, as its id is read from there.
  void Join(int64_t uid) {
    const auto rally = DBRefer::RallyDatabase().First([](const RallyDatabaseCell&) { return true; });
    player.As(std::to_string(uid), "Rally:JoinRally",
              Json::Object({{"rally_id", rally->rally_id}, {"troops", SomeTroops(uid, 100)}}));
  }
  // The protection gets an end five seconds ahead and ten are skipped, so the server itself passes
  // the end and starts the fights. The second of waiting lets the new state reach the client
  // before it is compared.
  void BeginFights() {
    player.Put("wonder", Json::Object({{"kid", 1}, {"protected_end_time", ServerTime::Now() + 5}}))
        .Skip(10s)
        .Wait(1s);
    ASSERT_EQ(Throne().state, State::fighting);
  }
  // Makes the player ruler by writing the row, without a fight or an assignment. The wait lets the
  // client learn of it before the headquarters opens and decides which buttons to show.
  void BecomeChief() {
    player.Put("wonder", Json::Object({{"kid", 1}, {"king_uid", Uid()}, {"king_alliance_id", 1}})).Wait(0.5s);
  }
};

}  // namespace

TEST_F(ThroneStory, ACitizenLooksAtTheHeadquartersAndFindsTheThrone) {
  player.Tap("p_btn_throne_hq")
      .Sees("p_text_zone", "Kingdom: Avalon#1")
      .Sees("p_text_zone_chief", "Ruler: [RTB] Merlin");
  // Merlin rules here, so the buttons for editing must be hidden from this player. The next test
  // expects p_btn_zone_edit once the player is the ruler.
  player.SeesNo("p_btn_zone_edit").SeesNo("p_btn_edit").SeesNo("p_btn_chief_edit");
  player.Tap("p_btn_titles").Sees("p_text_player_name", "[RTB] Arwen").Tap("[throne_title_negative_title]");
  player.Sees("p_text_player_name", "[TWC] Morgana").Back();
  player.Tap("p_btn_package")
      .Sees("p_text_count", "9/10")
      .SeesNo("p_btn_give")
      .Tap("p_btn_log")
      .Sees("p_text_content", "*Percival*")
      .Back()
      .Back();
  player.Tap("p_btn_skill_log").Sees("p_text_content", "Merlin has turned 500 throne coins*").Back();
  // The log is closed again while the answer to KingdomWar:Get may still be on its way. After Calm
  // and a second of waiting it must still be closed, so a late answer may not bring the window
  // back.
  player.Hurry("KingdomWar:Get").Tap("p_btn_skill_log").Back().Calm().Wait(1s).SeesNo("CommonLogUIMediator");
  player.Tap("p_btn_throne_hq");
  player.Tap("p_btn_go_to_throne").SeesNo("HeadquarterLobbyUIMediator");
  AwaitMap();

  player.TapTile(Throne().map_x, Throne().map_y)
      .Tap("kingdom_war_throne_state")
      .Sees("p_text_status", "At peace");
  player.Tap("[id_uppercase_war_history]")
      .Sees("p_text_description", "Merlin has beaten the garrison of Thornwood Coven.");
  player.Tap("[id_uppercase_chief_history]")
      .Sees("p_text_number", "Ruler 3")
      .Sees("p_text_alliance", "[RTB] Merlin");
}

TEST_F(ThroneStory, TheThroneIsTakenHeldAndGivenToTheWinnersLeader) {
  TapThrone().Tap("kingdom_war_attack_monster");
  // Read before the march and compared after it, so that the difference of one belongs to this
  // attack alone.
  const int32_t attacks = ModuleRefer::WonderModule().GetAttackTimesInfo().First;
  March();
  EXPECT_EQ(ModuleRefer::WonderModule().GetAttackTimesInfo().First, attacks - 1);

  // The fights begin only after the monster has been attacked, because the menu depends on the
  // state: it offered the attack on the monster before, and offers to occupy the throne now.
  BeginFights();
  TapThrone().Tap("kingdom_slot_occupy");
  March();
  ASSERT_EQ(Throne().owner_uid, Uid());
  // No time is skipped after this, so Morgana's march is still on its way when the radar lists it
  // and the throne counts as under attack.
  Send(Morgana, "attack", 50);
  player.Open("RadarMainUIMediator").Sees("p_text_player_name", "*Morgana");
  player.CloseWindows();
  TapThrone().Tap("kingdom_alliance_building_info").Sees("p_btn_call_back").Back();
  // The status window stays open while five hours pass, and must change from "Under attack" to "At
  // peace" without being opened again.
  TapThrone()
      .Tap("kingdom_war_throne_state")
      .Sees("p_text_status", "Under attack")
      .Skip(5h)
      .Sees("p_text_status", "At peace");
  player.Back();

  // The new ruler is picked from the members and confirmed by hand. The row is compared after the
  // assigning window has closed, when the choice has gone through.
  player.Tap("p_btn_throne_hq").Tap("p_btn_chief_edit").Tap("p_member_slot").Tap("[id_uppercase_confirm]");
  player.SeesNo("HeadquarterAssignChiefUIMediator");
  EXPECT_EQ(Throne().king_uid, Uid());
  player.Sees("p_btn_zone_edit");
}

TEST_F(ThroneStory, AlliesTakeTheThroneFromARivalAndHoldItTogether) {
  BeginFights();
  // The rival has to hold the throne first, since scouting and rallying are offered against an
  // enemy's building. The hour lets her march arrive.
  Send(Morgana, "attack", 50);
  player.Skip(1h).Wait(1s);
  ASSERT_EQ(Throne().owner_uid, Morgana);
  TapThrone().Tap("kingdom_alliance_building_scout").Sees("ScoutConfirmUIMediator").Tap("p_btn_scout");
  player.SeesNo("ScoutConfirmUIMediator").Skip(15min).Wait(1s);
  TapThrone()
      .Tap("kingdom_alliance_building_rally")
      .Tap("p_btn_set")
      .Tap("p_btn_equalize_1")
      .Tap("p_btn_march_1");
  player.SeesNo("MarchSoliderSelectUIMediator");
  // Both allies must join before the first skip. That one lets the rally set out, and the hour
  // after it lets the troops reach the throne.
  Join(Merlin);
  Join(Arwen);
  player.Skip(6min).Wait(1s).Skip(1h).Wait(3s);
  ASSERT_EQ(Throne().owner_uid, Uid());

  // The player's own troops are called back while those of Merlin and Arwen stay. The throne must
  // then pass to somebody else, and the menu offers to reinforce it, as it does for a building of
  // one's own side.
  TapThrone().Tap("kingdom_alliance_building_info").Sees("[Merlin]").Sees("[Arwen]").Tap("p_btn_call_back");
  player.Tap("[id_uppercase_confirm]").SeesNo("p_btn_call_back").Skip(1h).Wait(1s);
  ASSERT_NE(Throne().owner_uid, Uid());
  TapThrone().Tap("kingdom_castle_reinforce");
  March();
  TapThrone().Tap("kingdom_alliance_building_info").Sees("p_btn_call_back");
  // The throne changes hands while its details are open. The window must close by itself, because
  // its owner is now in the other alliance.
  player.Put("wonder", Json::Object({{"kid", 1}, {"owner_uid", Morgana}, {"owner_alliance_id", 2}}));
  player.SeesNo("KingdomBuildingDetailsUIMediator");
}

TEST_F(ThroneStory, TheMonstersOfTheLocksAreBeatenOneAfterTheOther) {
  // Takes the throne back to the time before its first ruler: no king, five locks, and opened just
  // now. Each monster beaten below takes one lock away, so lock_num goes from 5 to 4 and then to
  // 3.
  player.Put("wonder", Json::Object({{"kid", 1},
                                     {"state", 0},
                                     {"lock_num", 5},
                                     {"king_uid", 0},
                                     {"king_alliance_id", 0},
                                     {"open_time", ServerTime::Now()}}));
  // The first tower alone gets state 3, the others get 0, so the four start out unlike each other.
  for (int tower = 1; tower <= 4; ++tower) {
    player.Put("wonder_tower",
               Json::Object({{"kid", 1}, {"tower_id", tower}, {"state", tower == 1 ? 3 : 0}}));
  }
  player.Tap("p_btn_throne_hq").Tap("p_btn_go_to_throne").SeesNo("HeadquarterLobbyUIMediator");
  AwaitMap();
  player.TapTile(844, 844);
  player.Tap("kingdom_war_attack_boss_content").Tap("[id_uppercase_go_to_institute]");
  AwaitMap();
  player.TapTile(844, 844).Tap("kingdom_war_attack_claw");
  March();
  EXPECT_EQ(Throne().lock_num, 4);
  LookAt({1, 855, 844});
  player.TapTile(855, 844)
      .Tap("kingdom_war_rally_claw")
      .Wait(1s)
      .Tap("p_btn_set")
      .Tap("p_btn_equalize_1")
      .Tap("p_btn_march_1");
  // The same two steps as in the rally for the throne, but nobody joins: the player's own troops
  // are enough to take the next lock.
  player.Skip(6min).Wait(1s).Skip(1h).Wait(3s);
  EXPECT_EQ(Throne().lock_num, 3);
  LookAt({1, 844, 855});
  player.TapTile(844, 855);
  player.CloseWindows().Tap("p_btn_mail");
}

TEST_F(ThroneStory, TheChiefGivesAPlayerATitleAndAGift) {
  BecomeChief();
  player.Tap("p_btn_throne_hq")
      .Tap("p_btn_titles")
      .Tap("p_btn_search")
      .Type("p_comp_text_input_field", "Bors");
  player.Tap("ContactAddUIMediator/p_btn_search").Tap("p_btn_view").Tap("_throneTitlesButton");
  // Bors holds no title yet, so all seven titles offer a plus. Once he is the Scholar none of them
  // may, and the plus returns when the title is taken from him.
  EXPECT_EQ(player.Count("HeadquarterTitleUIMediator/p_icon_plus"), 7);
  player.Tap("p_btn_slot[Scholar]").Tap("p_btn_assign").Sees("p_text_player_name", "[RTB] Bors");
  player.SeesNo("HeadquarterTitleUIMediator/p_icon_plus").Tap("p_btn_slot[Scholar]").Tap("p_btn_remove");
  player.Tap("MessageBoxTwoMediator/[id_uppercase_confirm]")
      .Sees("HeadquarterTitleUIMediator/p_icon_plus")
      .Back();
  player.Tap("_kingGiftButton").Tap("p_btn_give#2").SeesNo("_kingGiftButton").Back().Back().Back();
  player.Tap("HeadquarterLobbyUIMediator/p_btn_package")
      .Sees("p_text_count", "4/5")
      .Tap("p_btn_log")
      .Sees("p_text_content", "*Bors*");
}

TEST_F(ThroneStory, TheChiefGoverns) {
  BecomeChief();
  player.Tap("p_btn_throne_hq").Tap("p_flag_unselected").Tap("p_toggle_flag#3").Tap("p_btn_confirm");
  player.Tap("MessageBoxTwoMediator/[id_uppercase_confirm]").SeesNo("HeadquarterFlagUIMediator");
  player.Tap("p_btn_zone_edit").Type("p_comp_text_input_field", "Camelot").Tap("p_btn_confirm");
  player.Tap("MessageBoxTwoMediator/[id_uppercase_confirm]").Sees("p_text_zone", "Kingdom: Camelot#1");
  // The text has 21 letters and 300 marks, 321 in all. The input keeps the first 300, so 279 of
  // the marks reach the announcement.
  const std::string board = "Long live the kingdom" + std::string(300, '!');  // the input stops in time
  player.Type("p_comp_text_input_field", board).Tap("p_btn_edit");
  EXPECT_EQ(Throne().announcement, board.substr(0, 300));
  // More is typed while the first text is being saved. The answer must not overwrite the input,
  // which keeps "Work and pray", while the row holds "Work", the text that was sent.
  player.Type("p_comp_text_input_field", "Work").Hurry("KingdomWar:SetAnnouncement").Tap("p_btn_edit");
  player.Type("p_comp_text_input_field", "Work and pray").Calm();
  player.Sees("p_comp_text_input_field", "Work and pray");
  EXPECT_EQ(Throne().announcement, "Work");

  player.Tap("p_btn_titles")
      .Tap("p_btn_slot[Marshal]")
      .Tap("p_btn_remove")
      .Tap("MessageBoxTwoMediator/[id_uppercase_confirm]");
  player.SeesNo("HeadquarterTitleInfoUIMediator").Tap("p_btn_search");
  player.Type("p_comp_text_input_field", "Arwen").Tap("ContactAddUIMediator/p_btn_search").Tap("[Arwen]");
}

TEST_F(ThroneStory, TheChiefCastsSkillsOnHimselfTheKingdomAPlayerAndACity) {
  BecomeChief();
  const int64_t coins = Throne().kingdom_coin;
  // Begins at the button of the HUD, so windows from an earlier step have to be closed before it
  // is used.
  const auto deploy = [&](const std::string& skill) {
    player.Tap("p_btn_throne_hq").Tap("p_btn_deploy[" + skill + "]");
  };
  const auto confirm = [&] {
    player.Tap("KingdomSkillDetailUIMediator/p_btn_deploy")
        .Tap("MessageBoxTwoMediator/[id_uppercase_confirm]");
    player.SeesNo("KingdomSkillDetailUIMediator");
  };
  deploy("Royal muster");
  confirm();
  EXPECT_EQ(Throne().kingdom_coin, coins - 2000);
  player.Sees("HeadquarterLobbyUIMediator")
      .Tap("p_btn_deploy[Royal muster]")
      .Sees("p_value_remaining", "1/2")
      .Sees("p_value_cd");
  player.CloseWindows();

  deploy("Manhunt");
  // Manhunt needs a player's name, so with an empty field the button must not take a tap.
  EXPECT_FALSE(Part<engine::Button>("KingdomSkillDetailUIMediator", "p_btn_deploy").IsEnabled());
  player.Type("KingdomSkillDetailUIMediator/p_comp_text_input_field", "Merlni")
      .Tap("KingdomSkillDetailUIMediator/p_btn_deploy")
      .Tap("MessageBoxTwoMediator/[id_uppercase_confirm]")
      .Tap("MessageBoxOneMediator/p_btn_confirm");  // nobody is called so; the name can be mended
  player.Type("KingdomSkillDetailUIMediator/p_comp_text_input_field", "Merlin");
  confirm();
  player.SeesNo("HeadquarterLobbyUIMediator");
  AwaitMap();
  const auto city = DBRefer::CityDatabase().FindCell(Merlin);
  // The map has moved to the target of the skill. One tile of difference is allowed between the
  // middle of the view and the city's place.
  EXPECT_NEAR(std::stoi(player.Read("p_value_x")), city->map_x, 1);

  // Stops just before the skill is used, so that one round can be given up and the next one
  // carried out.
  const auto aimAtMerlin = [&] {
    deploy("Royal fire");
    player.Tap("KingdomSkillDetailUIMediator/p_btn_deploy").Sees("KingdomSkillChooseCastleUIMediator");
    player.TapTile(city->map_x + 1, city->map_y + 1).Sees("p_btn_use");
  };
  aimAtMerlin();
  // Going back leads out in steps: the first time it drops the chosen castle and keeps the
  // choosing open, and further below it ends the choosing, without a question.
  player.Back().SeesNo("p_btn_use").Sees("KingdomSkillChooseCastleUIMediator");
  // These are points of the screen, not tiles. The drag of 280 pixels and the tap after it belong
  // together: the tap must hit a castle where it lies now, as the cancel button belongs to the
  // window of a chosen one.
  player.DragAt({300, 300}, {300, 580}, 2s);  // so slowly that the map doesn't glide on
  player.TapAt({640, 640});                   // the view makes room for the buttons below it
  player.Tap("KingdomSkillChooseCastleTouchUIMediator/p_btn_cancel").SeesNo("p_btn_use");
  player.Back().SeesNo("KingdomSkillChooseCastleUIMediator").SeesNo("MessageBoxTwoMediator");
  aimAtMerlin();
  player.Tap("p_btn_use").Tap("MessageBoxTwoMediator/[id_uppercase_confirm]");
  player.SeesNo("KingdomSkillChooseCastleUIMediator");
  // The three skills cost 4500 together, each paid once. The name that nobody has and the aim that
  // was given up must therefore have cost nothing.
  EXPECT_EQ(Throne().kingdom_coin, coins - 2000 - 1000 - 1500);
  player.Tap("p_btn_throne_hq")
      .Tap("p_btn_skill_log")
      .Sees("p_text_content", "* has used Royal fire on Merlin.");
}
