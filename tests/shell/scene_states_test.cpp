// From scene to scene, and the gates and constants that the shell answers for.
#include "data/db/city.h"
#include "data/db/city_tile.h"
#include "data/db/kingdom_map.h"
#include "framework/assets/sync/asset_bundle_synchro.h"
#include "game/base/map_constant.h"
#include "game/features/battle/battle_module.h"
#include "game/features/kingdom/grid/grid_map_system.h"
#include "game/features/kingdom/kingdom_scene.h"
#include "game/features/kingdom/mini_map/mini_map_scene.h"
#include "game/features/kingdom/tiles/map_tile.h"
#include "game/features/mail/parameters.h"
#include "game/features/map_actions/intelligence/intelligence_module.h"
#include "game/features/player/player_module.h"
#include "game/shell/client_config_module.h"
#include "game/shell/cloud_utils.h"
#include "game/shell/feature_open_module.h"
#include "game/shell/goto_utils.h"
#include "support/game_fixture.h"

namespace {

// The fixture gives short ways to the state machine and the clouds. Goto makes a journey and
// reports whether clouds came up during it, so the tests can tell a change of scene from a move
// within one. Most tests arrive in the city first, and tables that a test needs are packed before
// the game starts.
class SceneStatesTest : public GameTest {
 protected:
  static StateMachine& States() { return GameFacade::Instance().GameStateMachine(); }
  static bool AreCloudsUp() { return IsOpen(UINameConstant::HudCloudScreen); }

  /// Whether clouds were seen on the way.
  static bool Goto(void (*go)(Delegate<void()>)) {
    // Shared with the callback, which may still be held by the game after the wait has given up
    // and this function has returned.
    const auto isThere = std::make_shared<bool>(false);
    bool hadClouds = false;
    go([isThere] { *isThere = true; });
    EXPECT_TRUE(RunUntil([&] {
      // Looked at each time the condition is asked, since the clouds are gone again by the time
      // the callback has run.
      hadClouds |= AreCloudsUp();
      return *isThere;
    }));
    EXPECT_FALSE(AreCloudsUp());
    return hadClouds;
  }
};

TEST_F(SceneStatesTest, CloudsComeOnlyWithAnotherScene) {
  ASSERT_TRUE(StartAndArrive());
  EXPECT_FALSE(Goto(&GotoUtils::GotoCity));
  EXPECT_TRUE(Goto(&GotoUtils::GotoKingdom));
  EXPECT_TRUE(IsIn<KingdomState>());
  EXPECT_FALSE(Goto(&GotoUtils::GotoKingdom));

  // Set before the change of state, which hands it on to the mini map; the X read back below is
  // 30, the second of the three numbers.
  States().StateParams().SetObject(MiniMapConstant::PARAM_NAME, MiniMapParam{.returnLocation = {1, 30, 40}});
  States().ChangeState<MiniMapState>();
  ASSERT_TRUE(RunUntilOpen(UINameConstant::KingdomMiniMapMediator));
  EXPECT_EQ(SceneRefer::MiniMapScene()->MiniMapSystem()->Param().returnLocation.X, 30);
  // The way back from the mini map counts as staying in the kingdom, so it closes the window
  // without clouds.
  EXPECT_FALSE(Goto(&GotoUtils::GotoKingdom));
  EXPECT_FALSE(IsOpen(UINameConstant::KingdomMiniMapMediator));

  EXPECT_TRUE(Goto(&GotoUtils::GotoCity));
  EXPECT_TRUE(RunUntil(&HasArrived));
}

TEST_F(SceneStatesTest, TheCloudsWaitForTheLandButNotForEver) {
  ASSERT_TRUE(StartAndArrive());
  player.CloseWindows().Wait(2s).Hurry("Map:EnterKingdomBlock");
  GotoUtils::GotoKingdom();
  player.Wait(200ms).TapAt({644, 674});  // the shop's button, which they don't cover yet
  ASSERT_TRUE(RunUntil([] { return SceneRefer::KingdomScene()->Visible(); }));
  // The tap hit the button, but once the journey has begun it must not open the shop.
  EXPECT_FALSE(IsOpen(UINameConstant::CommonStoreMediator));
  // Counted from the moment the scene is visible: after 1.5 seconds the clouds still wait for the
  // land, and after three they have opened.
  player.Wait(1.5s);
  EXPECT_TRUE(AreCloudsUp()) << "they have opened on bare ground";
  player.Wait(1.5s);
  EXPECT_FALSE(AreCloudsUp());
  player.Calm();
}

TEST_F(SceneStatesTest, APlaceOnTheMapIsLoadedBeforeItsCallbackAndItsMarksGoWithTheMap) {
  ASSERT_TRUE(StartAndArrive());
  Coordinate place(1, 300, 300);
  bool isThere = false;
  GotoUtils::GotoMapLocation(place, [&isThere](const Coordinate&, engine::Vector3) { isThere = true; });
  bool hasAskedForHome = false;
  ASSERT_TRUE(RunUntil([&] {
    const GridMapSystem* map = SceneRefer::KingdomScene()->GridMap();
    // Notes whether the tile of the player's own city was ever loaded on the way. The map may
    // still be null while the scene loads.
    hasAskedForHome |= map && map->GetTileAt(ModuleRefer::PlayerModule().City()->Location());
    return isThere;
  }));
  EXPECT_FALSE(hasAskedForHome) << "he would wait for two answers in a row";
  // Takes the place by reference, so it follows when the loop below moves X.
  const auto typeAtPlace = [&place] {
    const MapTile* tile = SceneRefer::KingdomScene()->GridMap()->GetReferenceAt(place);
    return tile ? std::optional(tile->Type()) : std::nullopt;
  };
  // Walks along X to a tile of plain terrain. An empty optional compares less than any value, so
  // the loop also ends where no tile is loaded, and the assertion after it tells the two cases
  // apart.
  while (typeAtPlace() > TileType::Terrain) {
    ++place.X;
  }
  ASSERT_TRUE(typeAtPlace());
  ModuleRefer::IntelligenceModule().CreateBunkerAim(place, 7);
  EXPECT_EQ(typeAtPlace(), TileType::DigMonsterAim);
  Goto(&GotoUtils::GotoCity);
  // The mark put down above must leave no row in the database once the player is back in the city.
  EXPECT_EQ(DBRefer::KingdomMapDatabase().First([](const auto& row) { return row.resource_type == 10001; }),
            nullptr);
}

TEST_F(SceneStatesTest, AReplayReturnsToTheMailThatItCameFrom) {
  ASSERT_TRUE(StartAndArrive());
  for (const char* window : {UINameConstant::MailMainUIMediator, UINameConstant::ChatUIMediator,
                             UINameConstant::MailDetailUIMediator}) {
    UseStandIn(window);
  }
  BattleModule& battle = ModuleRefer::BattleModule();
  battle.StartFromMail = true;
  // The player's own mail comes first: the replay returns to the mail window with its reports. A
  // shared one returns to the chat with its war list, and the detail is marked as another user's.
  // StartFromMail is set only once and has to hold for both rounds.
  for (const bool isShared : {false, true}) {
    battle.IsShareMail = isShared;
    battle.PlayerInfo.defender.type = isShared ? "player" : "npc";
    States().ChangeState<BattleState>();
    // The detail window from the first round must be closed on entering the battle, or the wait
    // below would find the old one.
    EXPECT_FALSE(IsOpen(UINameConstant::MailDetailUIMediator));
    States().ChangeState<CityState>();
    ASSERT_TRUE(RunUntilOpen(UINameConstant::MailDetailUIMediator));
    const auto list = ParameterOf<MailMainParameter>(isShared ? UINameConstant::ChatUIMediator
                                                              : UINameConstant::MailMainUIMediator);
    ASSERT_TRUE(list);
    EXPECT_EQ(list->_startType, isShared ? MailModule::WAR : MailModule::REPORT);
    EXPECT_EQ(ParameterOf<MailDetailParameter>(UINameConstant::MailDetailUIMediator)->isOtherUser, isShared);
  }
}

TEST_F(SceneStatesTest, ASceneThatCannotBeDownloadedEndsInTheRestartDialog) {
  ASSERT_TRUE(StartAndArrive());
  Pass(2);  // the music has arrived
  auto bundles = AssetBundleSynchro::Instance().GetRemoteBundleMd5s("G");
  // The changed digest makes the bundle that is already here out of date, and whatever the server
  // sends can't match it either. The download must end in the dialog, and the cover must never
  // report that it is done.
  bundles["ota+music"] = "not the digest of the server's file";
  AssetBundleSynchro::Instance().SetRemoteBundleMd5s("G", bundles);
  bool isCovered = false;
  CloudUtils::Instance().StartCover({"ota+music"}).OnCoverDone([&isCovered] { isCovered = true; }).Play();
  EXPECT_TRUE(RunUntilOpen(RestartDialog));
  EXPECT_FALSE(isCovered);
}

TEST_F(SceneStatesTest, FeaturesOpenWithTheirProgress) {
  Pack("GameAssets/Config/function_open.json", R"([
      {"InternalId": 1, "Id": "map_switch", "Type": 1, "Param": "10"}, {"InternalId": 2, "Id": "reached", "Type": 1, "Param": "9"},
      {"InternalId": 3, "Id": "no_number", "Type": 1, "Param": "12.5"}, {"InternalId": 4, "Id": "other_type", "Type": 3, "Param": "1"},
      {"InternalId": 5, "Id": "profanity_filter", "Type": 1, "Param": "1"}])");
  ASSERT_TRUE(StartAndArrive());
  const FeatureOpenModule& gates = ModuleRefer::FeatureOpenModule();
  // The player has reached 9 but not 10. A parameter that is no whole number lets the feature
  // open, while another type, the profanity filter and a name without a row stay closed whatever
  // their number.
  for (const auto& [name, isOpen] : std::map<std::string, bool>{{"map_switch", false},
                                                                {"reached", true},
                                                                {"no_number", true},
                                                                {"other_type", false},
                                                                {"profanity_filter", false},
                                                                {"no_row", false}}) {
    EXPECT_EQ(gates.IsFeatureOpen(name), isOpen) << name;
  }
  // A feature can also be asked for by its InternalId; 2 is the row "reached".
  EXPECT_TRUE(gates.IsFeatureOpen(2));
  EXPECT_THAT(gates.GetCommonTips("map_switch"), testing::HasSubstr("10"));
  EXPECT_EQ(gates.GetCommonTips("no_row"), "");

  // The closed gate stops the journey before it begins: a toast comes up, but no clouds, and the
  // callback is never run.
  GotoUtils::GotoKingdom([] { ADD_FAILURE() << "the map is still closed"; });
  EXPECT_TRUE(RunUntilOpen(UINameConstant::SimpleToastMediator));
  EXPECT_FALSE(AreCloudsUp());

  const auto stronghold = ModuleRefer::PlayerModule().Stronghold();
  stronghold->level = 4;
  EXPECT_FALSE(gates.IsSecondBuildingQueueOpen());
  // Level four alone isn't enough. A job on the stronghold means that it is growing, and the level
  // it grows to counts already.
  stronghold->job_id = 8;
  EXPECT_TRUE(gates.IsSecondBuildingQueueOpen()) << "while the stronghold grows to level five";
}

TEST_F(SceneStatesTest, ClientConstantsAreReadByType) {
  Pack(
      "Resources/TextAsset/_Static/Battle/ClientConstant.json",
      R"([{"id": 1, "name": "speed", "value": "0.5"}, {"id": 2, "name": "count", "value": "12"}, {"id": 3, "name": "bad", "value": "12x"}])");
  StartGame();
  const ClientConfigModule& constants = ModuleRefer::ClientConfigModule();
  // The same constant can be found by name or by id.
  EXPECT_EQ(constants.GetParam("speed"), constants.GetParam(1));
  EXPECT_EQ(constants.GetFloatValue(1, 9), 0.5f);
  EXPECT_EQ(constants.GetIntValue(2, 42), 12);
  // A value that can't be read, "12x", gives 0 and not the default of 42. The default is only for
  // an id without a row, such as 4. Each case leaves one line in the log.
  EXPECT_EQ(constants.GetIntValue(3, 42), 0);
  EXPECT_EQ(constants.GetIntValue(4, 42), 42);
  EXPECT_EQ(log.Count("int parse constant id 3 failed"), 1);
  EXPECT_EQ(log.Count("can not find constant id 4"), 1);
}

}  // namespace
