// Areas that aren't open yet: their cover, taps on it, and how it goes.
#include <gmock/gmock.h>

#include "features/city/city_world.h"
#include "game/base/module_refer.h"
#include "game/features/battle/battle_module.h"
#include "game/features/city/city_module.h"
#include "game/features/city/city_tile.h"

using engine::FindActive;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// The hills need two things at once, the stronghold's level and the wood opened before them. Each
// is missing once here, so a rule that looked at only one would fail.
TEST(Areas, OpenOneAfterTheOtherEachAtItsLevel) {
  CityWorld city;
  const auto canOpen = [](int area) {
    return ModuleRefer::CityModule().IsSlotGroupUnlockConditionSatisfied(area);
  };
  EXPECT_TRUE(canOpen(CityWorld::wood));
  city.Put("stronghold", R"("level": 2)");
  EXPECT_FALSE(canOpen(CityWorld::hills)) << "the wood comes first";
  // 200 is the state that a successful unlock brings; 100, used further down, comes earlier, when
  // only the cloud goes.
  city.Set("city_ext", R"("block_info": {"1000001": 200, "1000002": 200})");
  EXPECT_TRUE(canOpen(CityWorld::hills));
  city.Put("stronghold");
  EXPECT_FALSE(canOpen(CityWorld::hills));
}

TEST(Areas, ATapBelowTheLevelOnlyTellsIt) {
  CityWorld city;
  city.Enter();
  EXPECT_TRUE(FindActive("cloud_lock_hills"));
  city.Watch("ruralSlotGroupClick");
  city.Tap("tree_unlock_hills");
  EXPECT_THAT(city.events, ElementsAre("ruralSlotGroupClick"));
  // The refusal is decided on the client, so nothing goes to the server.
  EXPECT_THAT(city.TakeRequests(), IsEmpty());
  EXPECT_THAT(city.Toast(), HasSubstr("toast_stronghold_level_unlock"));
}

TEST(Areas, FromTheCloudToTheOpenLand) {
  CityWorld city;
  city.Enter();
  // The same tree is tapped twice in this test. Under the cloud the tap asks the server; once the
  // answer has raised the wood to 100, it opens the window instead.
  city.Tap("tree_unlock_wood");
  EXPECT_THAT(city.TakeRequests(), ElementsAre(R"(City:BlockCanUnlock {"i_slot_group":1000002})"));
  city.Answer(
      R"({"ok": 1, "data": {"set": {"city_ext": [{"uid": 7, "block_info": {"1000001": 200, "1000002": 100}}]}}})");
  EXPECT_TRUE(FindActive("cloud_unlock_wood")) << "it fades for a second";
  city.Pass(1);
  EXPECT_FALSE(FindActive("cloud_unlock_wood"));
  EXPECT_TRUE(FindActive("cloud_lock_hills"));

  city.Tap("tree_unlock_wood");
  EXPECT_EQ(city.Opened("RuralResUnlockUIMediator"), 1);
  // Calls the module directly in place of a button in the window. The answer then brings both the
  // success and the state 200, and the area leaves the scene's dictionary.
  ModuleRefer::CityModule().SendUnlockSlotByResource(CityWorld::wood, 0, {});
  city.Settle();
  city.Answer(R"({"ok": 1, "payload": {"success": true, "i_slot_group": 1000002},
                  "data": {"set": {"city_ext": [{"uid": 7, "block_info": {"1000001": 200, "1000002": 200}}]}}})");
  EXPECT_FALSE(city.Scene().CitySlotGroupsDict.contains(CityWorld::wood));
  EXPECT_FALSE(FindActive("tree_unlock_wood"));
  EXPECT_TRUE(FindActive("vfx_scene_Coveringdisappear_leaves_small"))
      << "the effect outlives the area's view";
  EXPECT_NE(city.Scene().CityTilesDict.at(CityWorld::woodSlot)->GetView(), nullptr);
}

TEST(Areas, OneThatCameWithinReachMeanwhileHasOnlyItsNewCloud) {
  CityWorld city;
  city.Enter();
  city.Leave(true);
  // Both conditions come true while the city is left, so entering must choose the cloud from the
  // state as it is then.
  city.Put("stronghold", R"("level": 2)");
  city.Set("city_ext", R"("block_info": {"1000001": 200, "1000002": 200})");
  city.Enter();
  EXPECT_FALSE(FindActive("cloud_lock_hills"));
  EXPECT_TRUE(FindActive("cloud_unlock_hills"));
}

TEST(Areas, TheLockOfAnAreaForItemsOpensOnceAndStaysOpen) {
  CityWorld city;
  city.Put("stronghold", R"("level": 2)");
  city.Set("city_ext", R"("block_info": {"1000001": 200, "1000003": 100})");
  city.Enter();
  EXPECT_TRUE(FindActive("vfx_scene_Coveringdisappear_leaves_lock"));
  // The order matters: 200 opens the wood and with it the lock, then 0 takes the wood back, and
  // the lock must not close again.
  for (const char* wood : {"200", "0"}) {
    city.Set("city_ext",
             std::string(R"("block_info": {"1000001": 200, "1000003": 100, "1000002": )") + wood + "}");
    city.Settle();
    EXPECT_FALSE(FindActive("vfx_scene_Coveringdisappear_leaves_lock"));
    EXPECT_TRUE(FindActive("vfx_scene_Coveringdisappear_leaves_unlock"));
  }
}

TEST(Areas, AFightForOneIsReplayedThoughItWasLost) {
  CityWorld city;
  city.Enter();
  // The mail must be there before the answer, which names it only by mail_id 9. The battle is in
  // its second part, behind one of plain text.
  city.Set("mail", R"("mail_id": 9, "data": [{"template": "text"}, {"template": "banner", "data": {
    "battle_log": {"start_troops": {}, "end_troops": {}}, "overview": {"attacker": {"uid": 7}, "defender": {"name": "Wolves"}}}}])");
  ModuleRefer::CityModule().SendUnlockSlotByMonster(CityWorld::wood, Json::Parse(R"({"401": 5})"), 0, {});
  city.Settle();
  city.Answer(R"({"ok": 1, "payload": {"success": false, "i_slot_group": 1000002, "mail_id": 9}})");
  EXPECT_TRUE(city.Scene().CitySlotGroupsDict.contains(CityWorld::wood));
  // The attacker's uid 7 is the player's own, hence MeIsAttacker below.
  EXPECT_EQ(ModuleRefer::BattleModule().PlayerInfo.defender.name, "Wolves");
  EXPECT_TRUE(ModuleRefer::BattleModule().MeIsAttacker());
  EXPECT_TRUE(FindActive("HudCloudScreen")) << "on the way to the battle";
}
