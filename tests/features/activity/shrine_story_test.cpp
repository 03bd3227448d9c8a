// The war for the shrines, on the map.
#include "data/db/wonder.h"
#include "features/kingdom/map_story.h"

class ShrineStory : public MapStory {
 protected:
  static const MiniWonderDatabaseCell& Shrine() { return **DBRefer::MiniWonderDatabase().Rows().begin(); }

  Driver& TapShrine() {
    player.CloseWindows();
    LookAt({1, Shrine().map_x, Shrine().map_y});
    return player.TapTile(Shrine().map_x, Shrine().map_y);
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
  TapShrine().Tap("kingdom_alliance_building_info").Sees("p_btn_call_back").Back();
  player.Skip(48h).Wait(3s);
  EXPECT_EQ(Shrine().win_uid, uid);
  TapShrine().Tap("kingdom_alliance_building_view");
}
