// Every "go to" leads somewhere: the finger shows, or the guide ends and says why.
#include <map>
#include <set>

#include "data/city_constant.h"
#include "data/config/beast.h"
#include "data/config/building_type.h"
#include "data/config/dialog.h"
#include "data/config/quest.h"
#include "data/config/research.h"
#include "data/config/rural.h"
#include "data/db/city_tile.h"
#include "framework/ui/ui_manager.h"
#include "game/base/feature_name_constant.h"
#include "game/base/ui_name_constant.h"
#include "game/features/city/city_module.h"
#include "game/features/city/city_tile.h"
#include "game/features/dungeon/beast_dungeon_module.h"
#include "game/features/guidance/guide/guide_building_element.h"
#include "game/features/guidance/guide/guide_module.h"
#include "game/features/guidance/guide/guide_ui_button_element.h"
#include "game/features/hud/jobs/job_module.h"
#include "game/shell/feature_open_module.h"
#include "game/ui/toast_module.h"
#include "support/story.h"

namespace {

using GuideStory = Story;

// The finger has three windows, and which one shows it depends on what it points at, so a test
// that only wants to see a finger asks for all three.
bool IsFingerShown() {
  const auto& windows = UIManager::Instance();
  return windows.IsOpened("GuideUIMediator") || windows.IsOpened("GuideSceneUIMediator") ||
         windows.IsOpened("GuideHudUIMediator");
}

// The types of ways are dealt out to this many tests, so that no single one has to walk them all.
constexpr size_t WayShares = 6;

class WaysOfAllKinds : public Story, public testing::WithParamInterface<size_t> {};

/// One of each type: a way that goes on without a finger keeps the chapter's button from getting one.
TEST_P(WaysOfAllKinds, ComeToTheirEnd) {
  // A type that is in the set from the start is never new, so its ways are passed over.
  std::set<std::string> types = {"unlock_hero_mine"};  // only from within that window
  for (const auto* way : ConfigRefer::GotoConfig().Rows()) {
    // The insertion must come first: it succeeds only for the first row of a type, and the size
    // after it is that type's number. With one type in the set already, the first new one makes 2
    // and goes to share 2, the fifth makes 6 and goes to share 0. Each share walks the whole
    // table, so they agree on the numbers.
    if (types.insert(way->Type).second && types.size() % WayShares == GetParam()) {
      player.Follow(way->Id);
      EXPECT_FALSE(ModuleRefer::GuideModule().IsGuiding()) << way->Id;
      player.Arrive().CloseWindows();
    }
  }
}

// Parameters run from 0 to 5, names from Share1 to Share6.
INSTANTIATE_TEST_SUITE_P(, WaysOfAllKinds, testing::Range<size_t>(0, WayShares),
                         [](const auto& info) { return "Share" + std::to_string(info.param + 1); });

TEST_F(GuideStory, TheFingerLeadsToWhereTheThingIsDone) {
  // Only the first entry spells out std::pair. The type of the list is deduced from it, and the
  // braces after it are converted to that type.
  for (const auto& [way, window] : {std::pair("goto_buff", "CityBuffDetailsUIMediator"),
                                    {"goto_heroes", "HeroicSummonMainUIMediator"},
                                    {"goto_item_shop", "CommonStoreMediator"},
                                    {"goto_next_castle", "BuildingConstructionUIMediator"},
                                    {"goto_material", "[*Derelict material plant]"}}) {
    player.Follow(way).Sees(window).CloseWindows();
  }
}

/// Quests, level gifts and POWER UP lead to the stronghold's next level.
TEST_F(GuideStory, WhenTheStrongholdHasGotThereTheWayLeadsToWhatCanGrow) {
  const int32_t slot = DBRefer::CityTileDatabase().GetMaxLevelCell(CityConstant::STRONGHOLD)->i_slot;
  player.Put("city_tile", Json::Object({{"uid", Uid()}, {"i_slot", slot}, {"level", 30}}));
  // Checked before the way is followed, so that the busy queue afterwards can only come from the
  // way having started something.
  EXPECT_TRUE(ModuleRefer::JobModule().IsFreeBuildQueueIdle());
  player.Follow("goto_next_castle");
  EXPECT_FALSE(ModuleRefer::JobModule().IsFreeBuildQueueIdle()) << "something else grows";
}

TEST_F(GuideStory, WhoeverHasBuiltEverythingReadsSo) {
  const auto house = DBRefer::CityTileDatabase().GetMaxLevelCell(CityConstant::HOUSE);
  for (const auto* slot : ConfigRefer::RuralSlotConfig().Rows()) {
    Json tile = Json::Object({{"uid", Uid()}, {"i_slot", slot->InternalId}, {"level", 30}});
    // A slot without a tile has no building to raise, so it gets the type and building of the
    // house. The others keep what stands on them and change in level only.
    if (!DBRefer::CityTileDatabase().GetBySlotId(slot->InternalId)) {
      tile.Set("i_building_type", house->i_building_type);
      tile.Set("i_building", house->i_building);
    }
    player.Put("city_tile", tile);
  }
  // The same notice is expected twice in this test. The four seconds let the first one go, so that
  // the second check can't be met by it.
  player.Tap("p_btn_builder_original")
      .Sees("p_toast_content", "full level no key")
      .Wait(std::chrono::seconds(4));
  const int32_t forge = DBRefer::CityTileDatabase().GetMaxLevelCell(CityConstant::FORGE)->i_slot;
  player.Put("city_tile", Json::Object({{"uid", Uid()}, {"i_slot", forge}, {"level", 1}}));
  ModuleRefer::GuideModule().Execute("goto_speed_up");  // the forge has no button for builders
  player.Sees("p_toast_content", "full level no key");
}

TEST_F(GuideStory, AFingerInTheCityWaitsUntilAWindowAboveItHasClosed) {
  player.Open("DailySigninUIMediator");  // as it opens by itself on the player's way
  // The button lies in the city's own display, beneath the window just opened. The hint is
  // attached at once, but its finger may show only when nothing covers the button.
  ModuleRefer::GuideModule().AttachHint(
      *UIManager::Instance().FindGameObject("HudLowerRightMediator", "p_btn_quest"), GuideMode::Right, true);
  player.SeesNo("p_finger_icon").CloseWindows().Sees("p_finger_icon");
}

using YoungGuideStory = YoungStory;

/// The next chapter may hold a task that was done long ago.
TEST_F(YoungGuideStory, NoFingerPointsAtAChapterThatIsLocked) {
  const auto putChapter = [&](const char* id) {
    const int32_t chapter = ConfigRefer::ChapterQuestGroupConfig().s2i(id);
    player.Put("chapter_quest_group", Json::Object({{"uid", Uid()}, {"i_chapter_quest_group", chapter}}));
  };
  putChapter("chapter_6");
  const int32_t quest = ConfigRefer::ChapterQuestMainConfig().s2i("chapter_quest_3_1");
  player.Put("user_quest", Json::Object({{"uid", Uid()}, {"i_quest", quest}, {"status", 1}}));
  player.Tap("[Bag]").Back();  // it goes with the first window, and has pointed at the last chapter
  player.Wait(std::chrono::seconds(3)).SeesNo("p_finger_icon");
  // The quest's row stays untouched between the two checks and only the chapter changes. So the
  // finger that appears now shows that it was the chapter that held it back before.
  putChapter("chapter_3");
  player.Sees("p_finger_icon");
}

TEST_F(YoungGuideStory, WhatCantBeDoneYetIsPointedAtWhereItBegins) {
  const auto& tiles = DBRefer::CityTileDatabase();
  // Changes the tile where the building's highest level stands. The slot is looked up at the time
  // of the call, so the building must still be there.
  const auto put = [&](const char* building, Json change) {
    change.Set("uid", Uid());
    change.Set("i_slot", tiles.GetMaxLevelCell(building)->i_slot);
    player.Put("city_tile", change);
  };
  // Type, building and level 0 make the lot empty again, as if the centre had never been built.
  put(CityConstant::DINOSAUR_CENTER, Json::Object({{"i_building_type", 0}, {"i_building", 0}, {"level", 0}}));
  put(CityConstant::STRONGHOLD, Json::Object({{"level", 7}}));  // one less than land asks for
  for (const char* way : {"goto_beasts", "goto_land"}) {
    ModuleRefer::GuideModule().Execute(way);
    player.Wait(std::chrono::seconds(2)).Until(way, &IsFingerShown);
    // The finger alone isn't enough: the guide must still be under way, waiting for the player,
    // and not have given up with a notice.
    EXPECT_TRUE(ModuleRefer::GuideModule().IsGuiding()) << way;
    player.CloseWindows();
  }
}

/// The beasts' egg hangs before the first free lot. A small building costs nothing at once.
TEST_F(YoungGuideStory, ANewBuildingIsPointedAtWhereTheLotCanBeTouched) {
  player.Follow("goto_build_forge");
  const auto forge = DBRefer::CityTileDatabase().GetMaxLevelCell(CityConstant::FORGE);
  // Without a tile the next line would have nothing to read, so the test has to stop here.
  ASSERT_TRUE(forge);
  EXPECT_EQ(forge->level, 1);
}

TEST_F(YoungGuideStory, TheWayIntoTheCavesBeginsWithTheFirstBeast) {
  const int32_t beast = ConfigRefer::BeastConfig().s2i("beast_tyrannosaurus");
  player.Put("beast", Json::Object({{"uid", Uid()}, {"i_beast", beast}, {"is_unlock", 0}}));
  // The same way is followed twice. With the first beast locked it ends at the summoning; once
  // that is done, it goes through to the caves.
  player.Follow("goto_caves").Tap("p_btn_summon").Sees("BeastSummonUIMediator").CloseWindows();
  player.Follow("goto_caves").Sees("BeastDungeonEntryUIMediator");
  // The level is kept in two places, the module that the overview asks and the table of features
  // that guards the entry, and they must agree.
  EXPECT_EQ(ModuleRefer::BeastDungeonModule().RequiredShLvl(),
            ModuleRefer::FeatureOpenModule().GetFeatureLevel(FeatureNameConstant::DUNGEON))
      << "the overview says something else than the gate";
}

TEST_F(YoungGuideStory, AnotherLotDoesAsWell) {
  ModuleRefer::GuideModule().Execute("goto_build_energy_plant");
  player.Until("the finger points at a lot", &IsFingerShown);
  const auto* plant = ConfigRefer::BuildingTypeConfig().Find("energy_plant");
  std::vector<std::string> free;
  for (const auto* slot : ConfigRefer::RuralSlotConfig().Rows()) {
    // Lots count as free if they lie in the plant's zone and hold a blank tile. The tile is tested
    // first, since a slot may have none.
    const auto tile = ModuleRefer::CityModule().GeCityTile(slot->InternalId);
    if (slot->SlotType == plant->CityZone && tile && tile->IsBlankTile()) {
      free.push_back(slot->Id);
    }
  }
  // With a single free lot, the last would also be the first, and the test would touch no other
  // lot than the one the finger shows.
  ASSERT_GT(free.size(), 1U);
  player.TapBuilding(free.back()).Sees("BuildingSelectUIMediator/p_text_info_title", "Energy plant");
  player.Until("the finger points at the button", &IsFingerShown).Tap("p_btn_select").Sees("p_btn_build");
}

/// The last minutes cost nothing, so the touch that should open its menu finishes it.
TEST_F(YoungGuideStory, TheWayLeadsOnFromABuildingThatItsFirstTouchHasFinished) {
  player.Follow("goto_armor_t1", 2).Tap("p_btn_build");
  // The building is under construction, so no builder is idle. That makes the idle one at the end
  // proof that the touch has finished the work.
  EXPECT_FALSE(ModuleRefer::JobModule().HasIdleBuildQueue());
  ModuleRefer::GuideModule().Execute("goto_armor_t1");
  player.Sees("city_building_combine").Until("the finger points at the button", &IsFingerShown);
  EXPECT_TRUE(ModuleRefer::JobModule().HasIdleBuildQueue());
}

TEST_F(GuideStory, OfTwoEqualBuildingsTheOneUnderConstructionIsSpedUp) {
  const auto& tiles = DBRefer::CityTileDatabase();
  const auto first = tiles.GetBySlotId(ConfigRefer::RuralSlotConfig().s2i("1101"));
  const int32_t second = ConfigRefer::RuralSlotConfig().s2i("1201");
  // The second lot gets the level and building of the first, so that nothing but the construction
  // tells the two apart.
  player.Put(
      "city_tile",
      Json::Object(
          {{"uid", Uid()}, {"i_slot", second}, {"level", first->level}, {"i_building", first->i_building}}));
  player.TapBuilding("1201").Tap("city_building_upgrade").Tap("p_btn_build");
  // The job's number is 0 until the construction has begun. The tile is fetched anew at each look,
  // and the way is executed only once it bears a job.
  player.Until("it is being built", [&] { return tiles.GetBySlotId(second)->job_id != 0; }).CloseWindows();
  ModuleRefer::GuideModule().Execute("goto_speed_up");
  player.Sees("city_building_item_speedup").Until("the finger points at the button", &IsFingerShown);
}

/// Until its order is answered, a building opens no menu.
TEST_F(YoungGuideStory, TheWayToABuildingWaitsForItsOrder) {
  player.TapBuilding("barracks").Tap("city_building_upgrade").Hurry("City:").Tap("p_btn_build");
  // Executed while the order to build is unanswered. The way must hold on until the menu can open,
  // and then point at the button for speeding up.
  ModuleRefer::GuideModule().Execute("goto_barracks_10");
  player.Wait(std::chrono::seconds(1)).Calm().Sees("city_building_item_speedup");
  player.Until("the finger points at the button", &IsFingerShown);
}

TEST_F(YoungGuideStory, TheWayLeadsOnFromABuildingThatDiamondsAreFinishing) {
  // Each entry holds the building, the way that leads to it, and the button that must be reached
  // once the construction is finished.
  for (const auto& [building, way, button] :
       {std::tuple("university", "goto_university_12", "city_building_upgrade"),
        {"stronghold", "goto_buff", "city_building_city_buff"}}) {
    player.TapBuilding(building).Tap("city_building_upgrade").Tap("p_btn_build");
    player.TapBuilding(building).Tap("city_building_diamond_speedup").Hurry("City:SpeedUpByDiamond");
    player.Tap("DiamondConsumeUIMediator/p_btn_confirm");
    // The diamonds are paid but the answer is still out, so the menu first shows the construction.
    // After Calm the building is finished, and the way must move on to the button that has taken
    // its place.
    ModuleRefer::GuideModule().Execute(way);
    player.Sees("city_building_item_speedup").Wait(std::chrono::seconds(1)).Calm();
    player.Sees(button).Until("the finger points at the button", &IsFingerShown);
    player.CloseWindows();
  }
}

TEST_F(YoungGuideStory, ABuildingUnderConstructionIsFinishedInsteadOfBuiltTwice) {
  const JobModule& jobs = ModuleRefer::JobModule();
  // First the way that began the building is simply followed again, then another one,
  // goto_speed_up. Both must finish the running job, which frees the builder, rather than start
  // anything new.
  for (const auto& [building, way] :
       {std::pair("goto_armor_t1", "goto_armor_t1"), {"goto_light_weapon_t1", "goto_speed_up"}}) {
    player.Follow(building, 2).Tap("p_btn_build");
    EXPECT_FALSE(jobs.HasIdleBuildQueue()) << building;
    player.Follow(way);
    EXPECT_TRUE(jobs.HasIdleBuildQueue()) << way;
    player.CloseWindows();
  }
}

/// The walls need armour from their eleventh level on, and a young city has nobody who makes it.
TEST_F(YoungGuideStory, WhoeverLacksArmourIsLedToItsMaker) {
  // The walls stand at 10, so their next level is the eleventh, the first to need armour. The
  // stronghold is raised to 11 so that it doesn't hold them back.
  for (const auto& [building, level] : {std::pair("stronghold", 11), {"walls", 10}}) {
    const int32_t slot = DBRefer::CityTileDatabase().GetMaxLevelCell(building)->i_slot;
    player.Put("city_tile", Json::Object({{"uid", Uid()}, {"i_slot", slot}, {"level", level}}));
  }
  player.TapBuilding("walls").Tap("city_building_upgrade").Tap("p_btn_get_more");
  player.Sees("ResourceUseOrBuyUIMediator", "The Armourer makes it.").Tap("p_btn_bottom_goto");
  player.Until("the finger points at a lot", &IsFingerShown);
  EXPECT_EQ(ModuleRefer::GuideModule().RunningGoToID, ConfigRefer::GotoConfig().s2i("goto_armor_t1"));
}

TEST_F(GuideStory, AResearchIsPointedAtCellByCell) {
  ModuleRefer::GuideModule().Execute("goto_research");
  // Each window is checked together with the finger: it has to come back after every tap, first on
  // the tree, then on the research.
  player.Tap("city_building_research").Sees("ResearchMainMediator").Sees("GuideUIMediator");
  player.Tap("p_btn_tree[Economy]")
      .Sees("ResearchMediator")
      .Sees("GuideUIMediator")
      .Tap("p_btn_tech[Masonry]");
  player.Sees("ResearchDetailMediator");
}

TEST_F(GuideStory, AFullResearchIsLeftForTheNextOne) {
  // Masonry is put at its last level, so the way has to skip it and choose another research.
  player.Put("research",
             Json::Object({{"uid", Uid()},
                           {"i_research_group", ConfigRefer::ResearchGroupConfig().s2i("research_masonry")},
                           {"i_research", ConfigRefer::ResearchMainConfig().s2i("masonry_10")}}));
  player.Follow("goto_research").Sees("ResearchDetailMediator", "*Better kilns*").CloseWindows();

  std::map<int32_t, int32_t> last;
  for (const auto* research : ConfigRefer::ResearchMainConfig().Rows()) {
    // Later rows overwrite earlier ones, so each group ends up with its last row. This relies on
    // the table listing a group's levels from low to high.
    last[research->Group] = research->InternalId;
  }
  for (const auto& [group, research] : last) {
    player.Put("research",
               Json::Object({{"uid", Uid()}, {"i_research_group", group}, {"i_research", research}}));
  }
  // With every group at its end there is nothing to point at, so the way stops at the overview and
  // opens no tree.
  player.Follow("goto_research").Sees("ResearchMainMediator").SeesNo("ResearchMediator");
}

TEST_F(GuideStory, ABeastsRankIsPointedAtInItsWindow) {
  GuideModule& guide = ModuleRefer::GuideModule();
  guide.Execute("goto_beast_rank");
  player.Tap("city_building_beast_info").Sees("BeastMainPageUIMediator").Sees("GuideUIMediator");
  // Taps the very object that the guide has chosen, whichever beast that is. The finger has been
  // seen on the line before, so the target is set by then.
  player.Tap(*guide.CacheTarget).Sees("BeastDetailUIMediator").Sees("GuideUIMediator").Tap("p_btn_rank_up");
  player.Until("the way has ended", [&] { return !guide.IsGuiding(); });
}

TEST_F(GuideStory, ALevelOfTheExpeditionIsPointedAtOnItsMap) {
  // A building's menu is open when the way begins. It has to close first, and the finger then
  // points at the tent.
  player.TapBuilding("university").Sees("city_building_research");
  ModuleRefer::GuideModule().Execute("goto_expedition");
  player.SeesNo("city_building_research").Until("the finger points at the tent", &IsFingerShown);
  player.Tap("citybuilding_expedition")
      .Arrive()
      .Sees("p_text_chapter", "Expedition 2")
      .Sees("GuideUIMediator");
}

TEST_F(GuideStory, AWayWithoutARowLeadsToItsOwnButton) {
  // This way is put together in code and has no row in the table, so it is handed over as an
  // object instead of an id.
  const auto way = std::make_shared<GuideUIButtonElement>();
  way->SetData(UINameConstant::HudLowerRightMediator, "p_btn_alliance");
  GuideModule& guide = ModuleRefer::GuideModule();
  guide.Execute(way);
  player.Until("the finger points at the button", &IsFingerShown).Tap("p_btn_alliance");
  player.Until("the way has ended", [&] { return !guide.IsGuiding(); });
}

TEST_F(GuideStory, SoldiersWhoWaitAtABuildingDontEndTheWayToIt) {
  player.TapBuilding("barracks").Tap("city_building_training").Type("p_input_count", "5").Tap("p_btn_train");
  // The hour lets the five soldiers finish their training, so they are waiting at the barracks
  // when the way arrives there.
  player.SeesNo("TrainingUIMediator").Skip(std::chrono::hours(1));
  const auto way = std::make_shared<GuideBuildingElement>();
  way->SetData("barracks", 100);
  ModuleRefer::GuideModule().Execute(way);
  player.Sees("city_building_upgrade").Until("the finger points at the button", &IsFingerShown);
}

TEST_F(GuideStory, ASecondWayTakesOverAndKeepsItsFinger) {
  GuideModule& guide = ModuleRefer::GuideModule();
  guide.Execute("goto_train");
  player.Until("the first way begins", &IsFingerShown);
  guide.Execute("goto_forge");
  // The second wait is for the first way: if its end took the finger along, the finger of the new
  // way would be gone by now.
  player.Sees("city_building_forge").Wait(std::chrono::seconds(1));
  EXPECT_TRUE(IsFingerShown());
  ModuleRefer::ToastModule().AddBasicToast("sp_icon_gift", "id_uppercase_confirm", "id_uppercase_confirm");
  player.Sees("StandardToastMediator").Wait(std::chrono::seconds(2));
  EXPECT_TRUE(IsFingerShown()) << "a notice covers nothing";
  // The notice has come and the second way is still the one that runs.
  EXPECT_EQ(guide.RunningGoToID, ConfigRefer::GotoConfig().s2i("goto_forge"));
}

}  // namespace
