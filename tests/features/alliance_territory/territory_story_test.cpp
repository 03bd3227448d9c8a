// The alliance's territory as its leader sees it: the seasoned player leads the Round Table, which holds land
// already.
#include "data/config/alliance_building.h"
#include "data/db/alliance_fortress.h"
#include "data/db/alliance_hospital.h"
#include "data/db/alliance_portal.h"
#include "data/db/city_ext.h"
#include "data/db/march.h"
#include "data/db/super_mine.h"
#include "features/kingdom/map_story.h"
#include "game/features/alliance_territory/hospital/alliance_hospital_module.h"
#include "game/features/alliance_territory/portal/alliance_portal_module.h"
#include "game/features/alliance_territory/vault/alliance_vault_module.h"

namespace {

// Follows the alliance's buildings on the map: towers, the portal with its boss, the super mine,
// the vault and the hospital. The player taps places and windows as the leader, and allies join by
// requests sent in their names. Most steps wait for marches, so time is skipped before the result
// is read, either from a window or from the database. The numbers here are the uids of the two
// allies who help.
constexpr int64_t Merlin = 101;
constexpr int64_t Arwen = 102;

// Collects the steps that the tests repeat on the map. TapPlace comes first, and March or
// CallRally ends a choice that the windows have already begun.
class TerritoryStory : public MapStory {
 protected:
  static int64_t AllianceId() { return ModuleRefer::PlayerModule().AllianceID(); }
  // Adds up the units in the player's city over all kinds, so that healed troops can be counted
  // when they are back.
  static int64_t TroopsAtHome() {
    int64_t sum = 0;
    for (const auto& [unit, count] : ModuleRefer::PlayerModule().CityExt()->GetCityTroop()) sum += count;
    return sum;
  }

  // Open windows would catch the tap, and the place has to be in view, so both are seen to before
  // the tile is tapped.
  Driver& TapPlace(const Coordinate& place) {
    player.CloseWindows();
    LookAt(place);
    return player.TapTile(place.X, place.Y);
  }
  /// The troops are chosen by themselves, and have arrived afterwards.
  void March() { player.Tap("p_btn_march_1").SeesNo("p_btn_march_1").Skip(5min).Wait(3s); }
  // Takes the first kind of troops that the ally has in his city, read from the server's own rows.
  // He must have some, and enough for the count. The march still needs time, so callers skip it
  // before they look for him.
  void SendAlly(int64_t uid, const char* type, const Coordinate& goal, int64_t count = 200) {
    const Json troops = server.Rows("city_ext", {uid})[0]["city_troop"];
    player.As(std::to_string(uid), "March:StartMarch",
              Json::Object({{"x", goal.X},
                            {"y", goal.Y},
                            {"type", type},
                            {"troops", Json::Object({{troops.Members().front().Key(), count}})}}));
  }
  void CallRally() { player.Tap("p_btn_set").Tap("p_btn_march_1").SeesNo("p_btn_march_1"); }

  // Goes down the column from the given place until a tile is neither occupied itself nor part of
  // something larger beside it. There is no limit to the search, so free land has to lie below,
  // and the map there should be in view.
  static Coordinate FreeLandAt(Coordinate place) {
    while (TileAt(place.X, place.Y).Type() != TileType::None || TileAt(place.X, place.Y).UseReference())
      --place.Y;
    return place;
  }
};

}  // namespace

TEST_F(TerritoryStory, TheLeaderPlacesATowerMembersRaiseItAndItIsTakenBack) {
  const int32_t kind = ConfigRefer::AllianceBuildingsConfig().s2i("alliance_tower_2");
  // Looks the tower up anew at each call, since its row doesn't exist before it is placed and is
  // gone in the end.
  const auto tower = [&] { return DBRefer::AllianceFortressDatabase().FindCell(AllianceId(), kind); };
  const Coordinate seat =
      DBRefer::AllianceFortressDatabase().GetAllianceFortressByAllianceId(AllianceId()).front()->Location();
  LookAt(seat);
  // The search starts two tiles below a building that the alliance already has, so that the tower
  // is placed near its land.
  const Coordinate free = FreeLandAt({1, seat.X, seat.Y - 2});
  TapPlace(free).Tap("kingdom_alliance_building_build").Sees("p_text_status", "Needs alliance level 6");
  player.Tap("p_btn_place").SeesNo("AllianceBuildingUIMediator").Sees("AllianceFortressPlaceBanner");
  player.Tap("p_btn_place").Tap("MessageBoxOneMediator/[id_uppercase_confirm]").SeesNo("p_btn_place");
  ASSERT_TRUE(tower());

  TapPlace(tower()->Location()).Tap("kingdom_alliance_building_info").Sees("p_text_status", "Not finished");
  player.Tap("p_btn_tap_to_join");
  March();
  TapPlace(tower()->Location()).Tap("kingdom_alliance_building_info").Sees("p_value_time");
  // The tower is already being built, so its durability is read before Arwen joins and has to
  // differ afterwards.
  const std::string before = player.Read("p_value_durability");
  SendAlly(Arwen, "build", tower()->Location());
  player.Wait(3s).Skip(3min).Sees("p_text_player_name", "Arwen");
  EXPECT_NE(player.Read("p_value_durability"), before);
  player.Skip(30min).Sees("p_text_status", "Garrisoned").Sees("p_value_durability", "20,000/20,000");
  player.SeesNo("p_text_player_name[Arwen]");  // neighbours go home when the work is done

  // Helping to build has ended with the work, so Arwen has to come again, now as a guard, before
  // she can be sent home.
  SendAlly(Arwen, "reinforce", tower()->Location());
  player.Skip(3min).Sees("p_text_player_name[Arwen]");
  player.Tap("p_slot_header").Sees("p_slot_expand");
  player.Tap("p_btn_repatriate")
      .Tap("MessageBoxTwoMediator/[id_uppercase_confirm]")
      .SeesNo("p_text_player_name[Arwen]");
  player.Tap("p_btn_take_back").Tap("MessageBoxTwoMediator/[id_uppercase_confirm]");
  player.Until("the tower is gone", [&] { return tower() == nullptr; });
}

TEST_F(TerritoryStory, ThePortalIsChargedABossComesAndTheAllianceFightsHim) {
  const auto portal = [] { return DBRefer::AlliancePortalDatabase().FindCell(AllianceId()); };
  TapPlace(portal()->Location()).Tap("kingdom_alliance_portal_donate").Sees("slider_text", "0/1,000");
  player.Tap("operation_button").Sees("slider_text", "100/1,000").Wait(3s);
  // Four donations are possible without paying. The fifth tap asks for diamonds, and the pauses
  // keep the taps from running into each other.
  player.Tap("operation_button").Wait(3s).Tap("operation_button").Wait(3s).Tap("operation_button").Wait(3s);
  player.Tap("operation_button").Sees("DiamondConsumeUIMediator");
  player.Tap("DiamondConsumeUIMediator/p_btn_confirm").Sees("cd_time", "");

  // Fills the portal at once, in place of the many further donations that 1,000 would take.
  player.Put("alliance_portal", Json::Object({{"alliance_id", AllianceId()}, {"energy", 1000}}))
      .Sees("cd_time", "id_maxed");
  TapPlace(portal()->Location()).Tap("kingdom_alliance_portal_trial").Tap("p_btn_header").Tap("p_btn_expand");
  // Sets how far the alliance has come with its bosses, which decides whether one can be called.
  const auto setBossLevel = [&](int level) {
    player.Put("alliance", Json::Object({{"alliance_id", AllianceId()}, {"boss_level", level}})).Wait(1s);
  };
  // At level 0 no boss is selected, so the button must not even ask for a confirmation. At level 1
  // the same button leads to it.
  setBossLevel(0);
  player.SeesNo("p_selected_border").Tap("p_btn_invoke").SeesNo("MessageBoxTwoMediator");
  setBossLevel(1);
  player.Tap("p_btn_header")
      .Tap("p_btn_invoke")
      .Tap("MessageBoxTwoMediator/[id_uppercase_confirm]")
      .SeesNo("AllianceBossListUIMediator");
  player.Wait(3s);

  TapPlace(portal()->Location()).Tap("kingdom_alliance_building_rally").Tap("rally_button");
  CallRally();
  // The rally has to gather, march and fight. Time is skipped in parts with pauses between, and
  // only then is the boss expected to have lost some of his 200,000 points.
  player.Skip(5min).Wait(12s).Skip(5min).Wait(12s);
  EXPECT_LT(portal()->boss_hp, 200000);
  player.CloseWindows().Open("AllianceBossRankUIMediator").Sees("p_text_player_name");
  player.Tap("show_reward_button").Sees("com_title");
}

// The drag leaves the first list scrolled. If the next tab took over that movement, its first cell
// would still shift during the second between the two measurements.
TEST_F(TerritoryStory, TheListOfAnotherTabBeginsAtItsTopAtOnce) {
  const auto place = [] { return engine::FindActive("AllianceFortressCell")->Place().Position().y; };
  player.Open("AllianceBuildingUIMediator").DragAt({640, 500}, {640, 200}).Wait(1s).Tap("[SERVICES]");
  const float first = place();
  player.Wait(1s);
  EXPECT_FLOAT_EQ(place(), first);
}

TEST_F(TerritoryStory, ARallyForAFreeMineIsNotCalledAgainstThoseWhoHaveTakenIt) {
  // An owner of 0 marks a mine that nobody has taken.
  const auto mine =
      DBRefer::SuperMineDatabase().First([](const auto& row) { return row.owner_alliance_id == 0; });
  TapPlace({1, mine->map_x, mine->map_y}).Tap("kingdom_slot_occupy").Tap("p_btn_attack").Tap("p_btn_set");
  // Alliance 2 takes the mine after the rally has been prepared but before it is sent. The march
  // must then be refused, as the player chose a free mine and not a fight against its owners.
  player.Put("super_mine", Json::Object({{"kid", 1},
                                         {"map_x", mine->map_x},
                                         {"map_y", mine->map_y},
                                         {"owner_alliance_id", 2},
                                         {"start_gather_time", ServerTime::Now()}}));
  player.Tap("p_btn_march_1").Sees("[Something else stands there now*]");
}

TEST_F(TerritoryStory, ASuperMineIsWonGuardedAndFillsTheVault) {
  const auto mine =
      DBRefer::SuperMineDatabase().First([](const auto& row) { return row.owner_alliance_id == 0; });
  const Coordinate place(1, mine->map_x, mine->map_y);
  TapPlace(place).Tap("kingdom_slot_occupy").Tap("p_btn_attack");
  CallRally();
  player.Skip(5min).Wait(12s).Skip(5min).Wait(12s);
  // The row found at the start follows later changes, so it shows the new owner without being
  // looked up again.
  ASSERT_EQ(mine->owner_alliance_id, AllianceId());
  // Gatherers and guards are separate: Arwen appears only among the gatherers, and the count of
  // guards reaches 2 of 5 with the player and Merlin.
  SendAlly(Arwen, "gather", place, 1000);
  player.Skip(30min);
  TapPlace(place).Tap("kingdom_slot_gather").Sees("[alliance_vault_send_defense_tip]");
  TapPlace(place).Tap("kingdom_alliance_building_info").Sees("p_text_player_status", "Garrisoned");
  player.Tap("p_slot_header").Sees("p_slot_expand").Tap("p_btn_reinforce");
  March();
  TapPlace(place).Tap("kingdom_alliance_building_info").Sees("p_value_guard_count", "1/5");
  SendAlly(Merlin, "reinforce", place);
  player.Skip(10min).Sees("p_text_player_name", "Merlin").Sees("p_value_guard_count", "2/5");
  player.Tap("[Gatherers]").Sees("p_text_player_name", "Arwen");
  const std::string gathered = player.Read("p_value_remain_resources");
  // Time passes and the tabs are changed and changed back before the amount is read again, so it
  // has to show what was gathered in between.
  player.Skip(10min).Tap("[Guards]").Tap("[Gatherers]");
  EXPECT_NE(player.Read("p_value_remain_resources"), gathered);

  player.CloseWindows().Tap("[Alliance]").Tap("p_btn_alliance_vault").Sees("p_value_guard", "2/5");
  player.Tap("p_btn_chest_reward#2").Tap("p_btn_reward").SeesNo("AllianceVaultRewardUIMediator").Wait(3s);
  player.Tap("p_btn_chest_package#1").Tap("AllianceVaultRewardUIMediator/p_btn_grant");
  player.Tap("[Knight]").Tap("p_member_slot[Arwen]");
  player.Tap("p_btn_grant").SeesNo("AllianceVaultGrantSelectUIMediator");
  player.Tap("p_btn_record").Sees("CommonLogUIMediator").CloseWindows();

  // Whoever watches the mine to its end only sees its window close.
  TapPlace(place).Tap("kingdom_alliance_building_info").Sees("SuperMineDetailUIMediator");
  // The mine ends during these nine hours. Its open window has to close without asking the server
  // for something that no longer exists, which would bring the error looked for below.
  player.Skip(9h).SeesNo("SuperMineDetailUIMediator");
  player.SeesNo("[That doesn't exist, or no longer does.]");
}

TEST_F(TerritoryStory, TheAlliancesHospitalHealsThePlayerAndHisAllies) {
  const auto wounded = [] { return ModuleRefer::AllianceHospitalModule().TotalWounded(); };
  const int64_t troops = TroopsAtHome();
  const auto hospital = DBRefer::AllianceHospitalDatabase().FindCell(AllianceId());
  TapPlace(hospital->Location()).Tap("alliance_hospital").Sees("p_value_selected", "370/370");
  // Sets the player's honour while the window is open, since the number of wounded selected
  // depends on what he can pay.
  const auto own = [this](int64_t honor) -> Driver& {
    return player.Put("user_info_ext", Json::Object({{"uid", Uid()}, {"honor", honor}}));
  };
  own(122).Sees("p_value_selected", "41/370");  // the 40 best ones come first
  own(100'000).Sees("p_value_selected", "370/370");
  // The button changes between all and none, so an extra tap is needed below before there is
  // anything to heal.
  player.Tap("p_btn_quick_select").Tap("p_btn_quick_select").Sees("p_value_selected", "0/370");
  player.Tap("p_btn_quick_select").Tap("p_btn_heal").Sees("p_text_ongoing");
  player.Tap("p_btn_cancel").Tap("MessageBoxTwoMediator/[id_uppercase_confirm]").Sees("p_btn_heal");
  player.Tap("p_btn_dismiss").Slide("p_slider_track", 1).Tap("DismissUIMediator/p_btn_dismiss");
  player.Tap("MessageBoxTwoMediator/[id_uppercase_confirm]").SeesNo("DismissUIMediator");
  // Dismissing takes 40 of the 370 away for good. The other 330 are healed at once, and exactly
  // these must come home.
  EXPECT_EQ(wounded(), 330);
  player.Tap("p_btn_instant").Tap("DiamondConsumeUIMediator/p_btn_confirm");
  player.Until("all are healed", [&] { return wounded() == 0; });
  EXPECT_EQ(TroopsAtHome(), troops + 330);

  player.Tap("[id_uppercase_alliance_hospital]").Tap("p_btn_view[Arwen]").Tap("p_btn_heal");
  // An ally's troops can't be healed the slow way, which gives only a message. Healing them
  // instantly works and takes the player's honour, as the confirmation says.
  player.Sees("[toast_cannot_use_allies_troops]").Tap("p_btn_instant");
  player.Sees("DiamondConsumeUIMediator/[*takes * of your honour.]");
  player.Tap("DiamondConsumeUIMediator/p_btn_confirm").SeesNo("AllianceHospitalHealUIMediator");
}

TEST_F(TerritoryStory, WhoIsPutOutWhileTheHospitalIsOfferedStaysOutside) {
  // He gives up the lead first, both to be able to leave and so that Merlin, who is member 101,
  // can throw him out.
  player.As(std::to_string(Uid()), "Alliance:TransferHighlord", Json::Object({{"to_uid", 101}}));
  player.Tap("p_btn_alliance").Tap("p_tab_3_nml").Tap("p_btn_leave");
  player.Sees("[alliance_hospital_quit_alliance_warning]");
  player.As("Merlin", "Alliance:KickUserFromAlliance",
            Json::Object({{"alliance_id", AllianceId()}, {"kick_uid", Uid()}}));
  // The way to the hospital was offered while he was still a member. It must now lead to the hint
  // for players without an alliance and not into a hospital that is no longer his.
  player.Tap("[alliance_hospital_go_to]").Sees("AllianceJoinHintMediator");
}
