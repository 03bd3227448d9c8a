// PlayerModule: who the player is, and which rows are the player's.
#include "data/database_world.h"
#include "data/db/kingdom_map.h"
#include "data/db/user_info.h"
#include "engine/system/preferences.h"
#include "game/base/module_refer.h"
#include "game/ui/notices/game_popup_module.h"
#include "util/format/player_prefs_ex.h"

namespace {

// Checks how PlayerModule connects the current uid with the rows of the databases: the user, his
// kingdom, his rank in the alliance and his buildings. The uid comes first and the rows may arrive
// later, so the module has to cope with missing rows and pick them up afterwards. Changing the
// user takes Release and then SetUid. Some answers depend on values kept on the device, which
// outlive the module's own state.
class PlayerIdentity : public DatabaseWorld {
 protected:
  static PlayerModule& Player() { return ModuleRefer::PlayerModule(); }
};

TEST_F(PlayerIdentity, FindsRowsThatArriveLaterAndForgetsThoseOfAnEarlierUser) {
  // These early questions matter for what follows: a lookup that found nothing must not be
  // remembered as the final answer.
  EXPECT_EQ(Player().UserInfo(), nullptr);
  EXPECT_EQ(Player().Kingdom(), nullptr);
  EXPECT_FALSE(Player().IsInAllince());
  // Without a stronghold tile the level is 1, not 0.
  EXPECT_EQ(Player().StrongholdLevel(), 1);

  Set("user_info", "{'uid':ME,'kid':2,'alliance_id':9,'is_pay':1},{'uid':7,'kid':3}");
  Set("kingdom_lookup", "{'kid':2},{'kid':3}");
  EXPECT_EQ(Player().Kingdom()->kid, 2);
  EXPECT_TRUE(Player().IsInAllince() && Player().IsPay());

  // Release comes before the new uid so that rows kept for the earlier user are dropped; otherwise
  // the kingdom could still be 2.
  Player().Release();
  Player().SetUid(7);
  EXPECT_EQ(Player().UserInfo()->uid, 7);
  EXPECT_EQ(Player().Kingdom()->kid, 3);
}

TEST_F(PlayerIdentity, KeepsTheLastIdsOnTheDevice) {
  // 9007199254740993 is 2^53 + 1, which a double can't hold, so the id must be stored without
  // passing through one.
  Player().SetKvid(9007199254740993);
  Player().OnRemove();
  EXPECT_EQ(Player().Uid(), 0);
  EXPECT_EQ(PlayerModule::CACHED_UID(), PlayerUid);
  EXPECT_EQ(PlayerModule::CACHED_KVID(), 9007199254740993);
  // Text that is no whole number gives 0, the same as no user; "1.5" is not cut to 1.
  for (const char* text : {"nobody", "1.5", ""}) {
    engine::Preferences::SetString("cached_uid", text);
    EXPECT_EQ(PlayerModule::CACHED_UID(), 0) << text;
  }
}

TEST_F(PlayerIdentity, LeadersSendLowerRanksHome) {
  Set("user_info", "{'uid':ME,'alliance_id':9}");
  // Titles from 4 and from 5 up set the two rank flags. Sending someone home needs at least 4 and
  // a title strictly above the other's: 4 over 0 may, 4 over 4 and 5 over 6 may not.
  const struct {
    int own, other;
    bool isR4, isR5, canRepatriate;
  } cases[] = {{3, 1, false, false, false}, {4, 0, true, false, true}, {4, 4, true, false, false},
               {4, 6, true, false, false},  {5, 6, true, true, false}, {6, 4, true, true, true}};
  for (const auto& [own, other, isR4, isR5, canRepatriate] : cases) {
    Set("alliance_roster", "{'alliance_id':9,'uid':ME,'title':" + std::to_string(own) +
                               "},{'alliance_id':9,'uid':7,'title':" + std::to_string(other) + "}");
    EXPECT_EQ(std::tuple(Player().IsR4orAbove(), Player().IsR5orAbove(), Player().CanRepatriateOther(7)),
              std::tuple(isR4, isR5, canRepatriate))
        << own << " over " << other;
  }
  // The player still has title 6 from the last case, so the refusal is due to user 8 having no
  // roster row.
  EXPECT_FALSE(Player().CanRepatriateOther(8)) << "no member";
}

TEST_F(PlayerIdentity, TellsOfTheOwnStrongholdOnly) {
  Table("building_type", "{'InternalId':1,'Id':'stronghold'},{'InternalId':2,'Id':'walls'}");
  int told = 0;
  Listen("cityStrongHold", [&](const IEvent&) { ++told; });
  // One row is a stronghold of another player, the other the player's own wall; neither may raise
  // the event.
  Set("city_tile",
      "{'uid':7,'i_slot':1,'i_building_type':1,'level':9},{'uid':ME,'i_slot':2,'i_building_type':2,'level':"
      "4}");
  EXPECT_EQ(told, 0);
  Set("city_tile", "{'uid':ME,'i_slot':1,'i_building_type':1,'level':6}");
  EXPECT_EQ(told, 1);
  EXPECT_EQ(Player().StrongholdLevel(), 6);
}

TEST_F(PlayerIdentity, IsAskedToBindTheAccountWithAWallOfLevelFive) {
  Table("building_type", "{'InternalId':2,'Id':'walls'}");
  // No window is registered here, so each try to open the guide leaves a line in the log.
  const auto triesAfter = [this](int level) {
    Set("city_tile", "{'uid':ME,'i_slot':2,'i_building_type':2,'level':" + std::to_string(level) + "}");
    ModuleRefer::GamePopupModule().ShowNextPopup();
    return log.Count("AccountBindGuideUIMediator");
  };
  // A value left on the device would hold back the guide, so the key is removed first.
  PlayerPrefsEx::DeleteKeyByUid("binding_guide");
  EXPECT_EQ(triesAfter(4), 0);
  EXPECT_EQ(triesAfter(5), 1);
  // The count runs on through the test, so 1 means that level 6 made no further try.
  EXPECT_EQ(triesAfter(6), 1);
  PlayerPrefsEx::SetIntByUid("binding_guide", 1);
  EXPECT_EQ(triesAfter(5), 1) << "the player has seen it";
}

}  // namespace
