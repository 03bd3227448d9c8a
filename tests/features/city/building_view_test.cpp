// What any building shows and does: lock, scaffolding, timer bar, level plate, preview.
#include <gmock/gmock.h>

#include "features/city/city_world.h"
#include "framework/ui/ui_manager.h"
#include "game/base/job_constant.h"
#include "game/base/module_refer.h"
#include "game/features/buildings/buildings_module.h"
#include "game/features/city/city_tile.h"
#include "game/features/city/views/building_tile_view.h"
#include "game/features/city/views/city_level_board.h"
#include "game/features/city/views/tile_view_factory.h"
#include "util/mesh/u2d_text_mesh.h"

using engine::FindActive;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// The count takes in all open windows of type SceneUI, not just timer bars. A circle menu open at
// the same time would be counted as well, so use this while no menu is up.
int OpenTimerBars() {
  return UIManager::Instance().IsOpened("CityTimerbarUIMediator")
             ? UIManager::Instance().GetAllOpenedUIMediatorCount(UIMediatorType::SceneUI)
             : 0;
}

}  // namespace

TEST(BuildingView, OnlyKnownBuildingsHaveOne) {
  CityWorld city;
  EXPECT_EQ(TileViewFactory::CreateCityTileView(123), nullptr);
  const auto tent = TileViewFactory::CreateCityTileView(CityWorld::BuildingId("military_tent"));
  // Applied to a reference to a polymorphic object, typeid gives the class of the object itself.
  // The comparison is exact, so a class derived from BuildingTileView would fail it.
  const CityTileView& view = *tent;
  EXPECT_EQ(typeid(view), typeid(BuildingTileView));
}

TEST(BuildingView, AnEmptySlotOffersToBuild) {
  CityWorld city;
  city.Enter();
  // Recording has to start before the tap, or the event would be missed.
  city.Watch("blankSlotClickEvent");
  city.Tap(engine::Vector3{-3, 0, 0});
  EXPECT_THAT(city.events, ElementsAre("blankSlotClickEvent"));
  EXPECT_EQ(city.Opened("BuildingSelectUIMediator"), 1);
}

TEST(BuildingView, ALockedBuildingOpensAtItsLevel) {
  // The preset ties slot 600001 to level 2, the level that the stronghold reaches further down.
  CityWorld city(
      {{"presets",
        R"([{"InternalId": 700001, "Id": "p", "Type": "building_locked", "SlotId": 600001, "UnlockLevel": 2}])"}});
  // Status 1 is the locked state. With no stronghold of level 2 yet, a tap gives a toast and sends
  // nothing.
  city.Put("military_tent", R"("status": 1)");
  city.Enter();
  EXPECT_TRUE(FindActive("vfx_scene_build_unlock_1"));
  city.TapSlot();
  EXPECT_THAT(city.Toast(), HasSubstr("id_stronghold_level_unlock"));
  EXPECT_THAT(city.TakeRequests(), IsEmpty());

  // The stronghold now meets UnlockLevel 2, so the lock changes its effect from 1 to 2 without a
  // tap.
  city.Put("stronghold", R"("level": 2)", CityWorld::secondSlot);
  EXPECT_FALSE(FindActive("vfx_scene_build_unlock_1"));
  EXPECT_TRUE(FindActive("vfx_scene_build_unlock_2"));
  city.TakeRequests();  // a new level has other offers
  city.TapSlot();
  EXPECT_THAT(city.TakeRequests(), ElementsAre(R"(City:UnlockBuild {"i_slot":600001})"));
  // The unlocking shows once the reply has set the status to 0. Effect 2 then gives way to effect
  // 3.
  city.Answer(
      R"({"ok": 1, "payload": {"i_slot": 600001}, "data": {"set": {"city_tile": [{"uid": 7, "i_slot": 600001, "status": 0}]}}})");
  EXPECT_FALSE(FindActive("vfx_scene_build_unlock_2"));
  EXPECT_TRUE(FindActive("vfx_scene_build_unlock_3"));
}

TEST(BuildingView, TheTradingPostOffersItsTutorialOnceItIsUnlocked) {
  CityWorld city;
  city.Put("marketplace", R"("status": 1)");
  city.Enter();
  city.TapSlot();
  EXPECT_EQ(city.Opened("TutorialUIMediator"), 0);
  // The row comes again without a status. The same tap that opened no tutorial before must now
  // open it, along with the menu.
  city.Put("marketplace");
  city.TapSlot();
  EXPECT_EQ(city.Opened("TutorialUIMediator"), 1);
  EXPECT_THAT(city.Menu(), testing::Contains("trading"));
}

TEST(BuildingView, ALockThatIsStillLoadingDoesNotOutliveItsReason) {
  CityWorld city;
  city.Put("military_tent");
  city.Enter();
  // No frame may run between these two rows: the lock's effect is still loading when the second
  // row takes its reason away. Settling in between would let the first load finish and test
  // nothing.
  city.Set("city_tile", R"("i_slot": 600001, "status": 1)");
  city.Set("city_tile", R"("i_slot": 600001, "status": 0)");
  city.Settle();
  EXPECT_FALSE(FindActive("vfx_scene_build_unlock_2"));
}

TEST(BuildingView, FromTheScaffoldToTheNextLevel) {
  CityWorld city;
  city.Enter();
  // The job is added first so that job_id 5 in the building's row finds it.
  city.AddJob(5, UserJobConstant::BUILDING_CONSTRUCTION, 3600);
  city.Put("military_tent", R"("job_id": 5)");
  city.Put("walls", "", CityWorld::secondSlot);  // makes all buildings show themselves anew
  EXPECT_TRUE(FindActive("scaffold"));
  EXPECT_EQ(OpenTimerBars(), 1);
  EXPECT_FALSE(city.View().GetInstance()->Place().Find("mesh_animation")->Object().ActiveSelf());

  // The message names the other slot, so the scaffold has to stay. The next one names this slot
  // and takes it down.
  city.Push("build_complete", R"({"i_slot": 600002})");
  EXPECT_TRUE(FindActive("scaffold"));
  city.Push("build_complete", R"({"i_slot": 600001})");
  EXPECT_FALSE(FindActive("scaffold"));
  EXPECT_TRUE(FindActive("vfx_scene_build_leveup"));
  // The new row names no job, which ends the timer bar, and the level plate takes its text from
  // it.
  city.Put("military_tent", R"("level": 2)");
  EXPECT_EQ(OpenTimerBars(), 0);
  EXPECT_EQ(city.View().GetCityLevelBoard()->Get<U2DTextMesh>()->text(), "2");
}

TEST(BuildingView, ATapFinishesWhatIsFreeAndWaitsForWhatWasJustAsked) {
  CityWorld city;
  city.Enter();
  // This request stays unanswered until Answer() below. Until then a tap on the same slot opens no
  // menu, even after four seconds.
  ModuleRefer::BuildingsModule().SendUpgrade(CityWorld::streetSlot, false, 0, {});
  city.Pass(4);  // the answer takes long
  city.TapSlot();
  EXPECT_THAT(city.Menu(), IsEmpty());
  city.Answer();
  // A job of zero seconds is over at once, so the tap asks to finish it for free instead of
  // opening the menu.
  city.AddJob(5, UserJobConstant::BUILDING_CONSTRUCTION, 0);
  city.Put("house", R"("job_id": 5)");
  city.TapSlot();
  EXPECT_THAT(city.TakeRequests(), testing::Contains(R"(City:FreeSpeedup {"job_id":5})"));
  EXPECT_THAT(city.Menu(), IsEmpty());
}

TEST(BuildingView, AMemberOfAnAllianceAsksItForHelpOnce) {
  CityWorld city;
  // Membership comes from this row. The help row in the answer below carries the same alliance,
  // player and job.
  city.Set("user_info", R"("alliance_id": 3)");
  city.AddJob(5, UserJobConstant::BUILDING_CONSTRUCTION, 3600);
  city.Put("house", R"("job_id": 5)");
  city.Enter();
  city.Put("walls", "", CityWorld::secondSlot);  // makes all buildings show themselves anew
  city.Press("p_btn_help");
  EXPECT_THAT(city.TakeRequests(), ElementsAre(R"(Alliance:AskHelp {"job_id":5})"));
  city.Answer(
      R"({"ok": 1, "data": {"set": {"alliance_help": [{"alliance_id": 3, "uid": 7, "job_id": 5}]}}})");
  EXPECT_THAT(city.Toast(), HasSubstr("toast_embassy_timer_help_request"));
  // The button is still there right after the answer, but a second press must not send the request
  // again.
  city.Press("p_btn_help");
  EXPECT_THAT(city.TakeRequests(), IsEmpty()) << "the button goes within a second";
  city.Pass(1);
  EXPECT_FALSE(FindActive("p_btn_help"));
}

TEST(BuildingView, APreviewShowsOnlyTheBuildingAndEverythingComesBackAfterIt) {
  CityWorld city;
  city.Enter();
  CityTile& tile = *city.Scene().CityTilesDict.at(CityWorld::streetSlot);
  // Level 2 picks the big model, hence citybuilding_walls_big below.
  tile.ShowPreviewTile(CityWorld::TypeId("walls"), 2);
  city.Pass(100);
  EXPECT_THAT(city.Buildings(), ElementsAre("citybuilding_walls_big"));
  EXPECT_FALSE(FindActive("board"));
  EXPECT_EQ(city.Bubble(), "");

  // The house's row changes while the preview hides it. Going back must show the house with this
  // new data, not with what it had before the preview.
  city.Put("house", R"("in_building": {"update_time": 1700000100})");
  tile.ResetToPreviousTile();
  city.Settle();
  EXPECT_THAT(city.Buildings(), ElementsAre("citybuilding_house"));
  EXPECT_TRUE(FindActive("board"));
  city.Pass(100);
  EXPECT_NE(city.Bubble(), "") << "it counts the seconds again";
}

TEST(BuildingView, WhatWasBuiltWhileThePlayerWasAwayIsCompleteWhenHeIsBack) {
  CityWorld city;
  city.Enter();
  // A soft leave keeps the city's objects. The changes that follow show no timer bar until the
  // player enters again.
  city.Leave(true);
  city.AddJob(5, UserJobConstant::TRAIN_TROOP, 3600);
  city.Put("barracks", R"("task_job_id": 5)");
  EXPECT_EQ(OpenTimerBars(), 0);
  city.Enter();
  EXPECT_EQ(OpenTimerBars(), 1);
  EXPECT_TRUE(FindActive("mesh_animation"));
}
