// The war for the shrines, on the map.
#include "data/config/troops.h"
#include "data/db/march.h"
#include "data/db/wonder.h"
#include "features/kingdom/map_story.h"

// Follows the ownership of two shrines on the map: the player occupies the first, gives it up,
// occupies it again and holds it until it is won. TapShrine closes windows and moves the map
// before it taps, and March lets an hour pass so that the troops have arrived. The helpers look
// the shrine up anew on each call, so an expectation after a march reads the current owner.
class ShrineStory : public MapStory {
 protected:
  // The filter accepts each row, so the index counts rows in the table's own order. The index has
  // to exist, since the cell is dereferenced at once.
  static const MiniWonderDatabaseCell& Shrine(size_t index = 0) {
    return *DBRefer::MiniWonderDatabase().All([](const MiniWonderDatabaseCell&) { return true; }).at(index);
  }

  Driver& TapShrine(size_t index = 0) {
    const MiniWonderDatabaseCell& shrine = Shrine(index);
    player.CloseWindows();
    LookAt({1, shrine.map_x, shrine.map_y});
    return player.TapTile(shrine.map_x, shrine.map_y);
  }
  void March() { player.Tap("p_btn_march_1").SeesNo("p_btn_march_1").Skip(1h).Wait(3s); }
};

TEST_F(ShrineStory, AShrineIsTakenLeftTakenAgainAndWon) {
  const int64_t uid = ModuleRefer::PlayerModule().Uid();
  const int64_t now = ServerTime::Now();
  // This scout of the player's own heads for the second shrine and is still under way when the
  // first is tapped. His 1800 s end within the hour that March skips.
  player.Put("march", Json::Object({{"kid", 1},
                                    {"uid", uid},
                                    {"march_id", 900'000},
                                    {"type", static_cast<int>(MarchDatabaseCell::EnumType::scout)},
                                    {"state", static_cast<int>(MarchDatabaseCell::EnumState::marching)},
                                    {"opp_id", Shrine(1).i_mini_wonder_id},
                                    {"opp_resource_type", static_cast<int>(TileType::MiniWonder)},
                                    {"end_x", Shrine(1).map_x},
                                    {"end_y", Shrine(1).map_y},
                                    {"start_time", now},
                                    {"end_time", now + 1800}}));
  TapShrine().Tap("kingdom_slot_occupy");
  March();
  EXPECT_EQ(Shrine().owner_uid, uid) << "a scout on his way to another shrine fights for none";
  // Giving up is not checked at once: an hour passes before the owner is expected to be 0.
  TapShrine().Tap("kingdom_alliance_building_callback").Tap("[id_uppercase_confirm]").Skip(1h).Wait(3s);
  EXPECT_EQ(Shrine().owner_uid, 0);
  TapShrine().Tap("kingdom_slot_occupy");
  March();
  // While the first shrine is held, a march to the second only brings a message, and the troops at
  // the first can still be called back.
  TapShrine(1).Tap("kingdom_slot_occupy").Tap("p_btn_march_1").Sees("[event_facility_join_description]");
  player.Tap("[id_uppercase_okay]").SeesNo("p_btn_march_1");
  TapShrine().Tap("kingdom_alliance_building_info").Sees("p_btn_call_back").Back();

  constexpr int64_t Arwen = 102;
  const std::string soldier = std::to_string(ConfigRefer::UnitStatsConfig().s2i("infantry_t1"));
  player.As("Arwen", "March:StartMarch",
            Json::Object({{"x", Shrine().map_x},
                          {"y", Shrine().map_y},
                          {"type", "reinforce"},
                          {"troops", Json::Object({{soldier, 10}})}}));
  // The march is needed for its id, so that the next row changes Arwen's march instead of adding
  // another. It must have started by now, because the result is used without a check.
  const auto helpers = DBRefer::MarchDatabase().First(
      [](const MarchDatabaseCell& march) { return march.uid == Arwen && march.end_x == Shrine().map_x; });
  // Arwen's 10 soldiers become 100,000, which leaves no room for the player's own reinforcements.
  player.Put("march", Json::Object({{"kid", 1},
                                    {"uid", Arwen},
                                    {"march_id", helpers->march_id},
                                    {"troops", Json::Object({{soldier, 100'000}})}}));
  TapShrine().Tap("kingdom_castle_reinforce").Sees("[toast_alliance_vault_member_limit]");
  player.SeesNo("p_btn_march_1");
  TapShrine().Tap("kingdom_alliance_building_info").Sees("MiniWonderDetailUIMediator");
  const auto giveTo = [](int64_t alliance) {
    return Json::Object(
        {{"kid", 1}, {"i_mini_wonder_id", Shrine().i_mini_wonder_id}, {"owner_alliance_id", alliance}});
  };
  // Another alliance takes the shrine while its window is open, which must close it. The next row
  // gives the shrine back before the 48 hours that decide the winner.
  player.Put("mini_wonder", giveTo(2)).SeesNo("MiniWonderDetailUIMediator");
  player.Put("mini_wonder", giveTo(ModuleRefer::PlayerModule().AllianceID()));

  player.Skip(48h).Wait(3s);
  EXPECT_EQ(Shrine().win_uid, uid);
  TapShrine().Tap("kingdom_alliance_building_view");
}
