// The war for the shrines, on the map.
#include "data/config/troops.h"
#include "data/db/march.h"
#include "data/db/wonder.h"
#include "features/kingdom/map_story.h"

class ShrineStory : public MapStory {
 protected:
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
  TapShrine().Tap("kingdom_slot_occupy");
  March();
  EXPECT_EQ(Shrine().owner_uid, uid);
  TapShrine().Tap("kingdom_alliance_building_callback").Tap("[id_uppercase_confirm]").Skip(1h).Wait(3s);
  EXPECT_EQ(Shrine().owner_uid, 0);
  TapShrine().Tap("kingdom_slot_occupy");
  March();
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
  const auto helpers = DBRefer::MarchDatabase().First(
      [](const MarchDatabaseCell& march) { return march.uid == Arwen && march.end_x == Shrine().map_x; });
  player.Put("march", Json::Object({{"kid", 1},
                                    {"uid", Arwen},
                                    {"march_id", helpers->march_id},
                                    {"troops", Json::Object({{soldier, 100'000}})}}));
  TapShrine().Tap("kingdom_castle_reinforce").Sees("[toast_alliance_vault_member_limit]");
  player.SeesNo("p_btn_march_1");

  player.Skip(48h).Wait(3s);
  EXPECT_EQ(Shrine().win_uid, uid);
  TapShrine().Tap("kingdom_alliance_building_view");
}
