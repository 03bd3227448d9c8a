// The war for the shrines, on the map.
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
  void March() {
    player.Tap("p_btn_quick_queue_1").Tap("p_btn_march_1").SeesNo("p_btn_march_1").Skip(1h).Wait(3s);
  }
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
  player.Skip(48h).Wait(3s);
  EXPECT_EQ(Shrine().win_uid, uid);
  TapShrine().Tap("kingdom_alliance_building_view");
}
