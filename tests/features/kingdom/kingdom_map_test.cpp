// The kingdom map as a player sees it: what comes and goes as he moves, and as the rows change.
#include <filesystem>

#include "data/config/alliance_building.h"
#include "data/db/alliance_portal.h"
#include "data/db/city.h"
#include "data/db/kingdom_map.h"
#include "engine/frame.h"
#include "engine/input/input.h"
#include "engine/render/mesh_renderer.h"
#include "engine/web/web_client.h"
#include "framework/core/server_time.h"
#include "game/driver/replicas.h"
#include "game/features/kingdom/grid/block_data.h"
#include "game/features/kingdom/kingdom_mediator.h"
#include "game/ui/preview/model_preview.h"
#include "map_story.h"

namespace {

// Plays on the kingdom map with taps, drags and raw touches, while rows and server faults are
// changed underneath. Most checks compare three things: the rows the client holds, the tiles of
// the grid and the objects standing on the map. Many take a count first and compare with it later,
// because the world already has cities, shields and borders of its own. Stories about unfinished
// loading move the map directly, since the LookAt helper waits until everything is there.
size_t RowsOfTheMap() {
  return DBRefer::KingdomMapDatabase().All([](const auto&) { return true; }).size();
}

int64_t Me() {
  return ModuleRefer::PlayerModule().Uid();
}

using WayToTheMapStory = Story;

}  // namespace

TEST_F(WayToTheMapStory, WhoeverCantBeShownTheMapIsBackInHisCity) {
  // Without the stored bundle the map has to be downloaded, and the fault then answers each such
  // request with 404.
  std::filesystem::remove(Written("AssetBundle/G/Android/static+prefab_kingdom"));
  server.Faults(R"([{"kind": "status", "status": 404, "match": "/assets/bundle"}])");
  // Tapping a building and opening its window proves that the city works again and is not just
  // visible.
  player.Tap("p_btn_kingdom").Wait(40s).Arrive().TapBuilding("barracks").Sees("city_building_training");
  server.Faults("[]");
}

TEST_F(WayToTheMapStory, WhoeverHasASlowConnectionArrivesThere) {
  std::filesystem::remove(Written("AssetBundle/G/Android/static+prefab_kingdom"));
  player.Hurry("/assets/bundle").Tap("p_btn_kingdom").Wait(20s);
  // The wait is 40 seconds in all, as long as in the story before, but an answer half-way shows
  // that the connection is alive, so the player is not sent back.
  engine::WebClient::Instance().Send({.url = server.Address() + "/versions.json"});  // something arrives
  player.Wait(20s).Calm().Arrive().Sees("p_value_x");
}

TEST_F(MapStory, TheLandComesAndGoesAsThePlayerDrags) {
  ASSERT_FALSE(OnMap("kingdom_capital").empty());
  player.SeesNo("p_distance_marker");
  const auto rowsAtHome = RowsOfTheMap();

  // Each drag pulls the land 700 pixels to the left, so the view moves towards higher X.
  for (int i = 0; i < 14; ++i) player.DragAt({1000, 400}, {300, 400});
  AwaitMap();
  const Coordinate there = Map().LookAtLocation();
  EXPECT_GT(there.X, 140);
  // Asks the grid itself, because TileAt dereferences the result and land left behind has no tile.
  EXPECT_EQ(Map().GridMap()->GetTileAt(Coordinate(1, 99, 101)), nullptr);
  player.Sees("p_value_x", std::to_string(there.X)).Sees("p_text_distance", "* km");

  player.Tap("HudCityMarker/p_response");
  AwaitMap();
  EXPECT_EQ(TileAt(101, 100).OwnerID(), Me());
  // The same number as at the start: rows of the land visited in between were dropped, and none of
  // home are missing.
  EXPECT_EQ(RowsOfTheMap(), rowsAtHome);

  // A tap on any tile of a large object leads to the tile it is stored under, here (102, 106) for
  // a tap at (104, 108).
  player.TapTile(104, 108).Sees("p_text_coord", "X:102 Y:106");  // the far corner of a mountain
  // Exactly one mountain stands there, so coming back did not put a second on top of the first.
  EXPECT_EQ(std::ranges::count(OnMap("kingdom_mountain"), TileAt(102, 106).Position(),
                               [](const auto* object) { return object->Place().Position(); }),
            1);
}

TEST_F(MapStory, AfterAJumpMonstersHaveTheirNamesBeforeTheForestHasGrown) {
  // Moves the map directly: the helper would wait until the forest is complete, and the order of
  // appearance could no longer be seen.
  Map().LookAt(Map().ViewPointOf(Coordinate(1, 609, 635)));
  AwaitOnMap("kingdom_monster_banner", 8);
  const size_t oaks = OnMap("kingdom_oaks").size();
  AwaitMap();
  // More than twice as many oaks follow later, so the banners did not have to wait for them.
  EXPECT_GT(OnMap("kingdom_oaks").size(), 2 * oaks);
}

TEST_F(MapStory, AfterTwentyIdleMinutesTheMapIsAskedForAnew) {
  const size_t rows = RowsOfTheMap();
  const size_t borders = OnMap("kingdom_fortress_border").size();
  // One step of 1201 seconds, just over the 20 minutes. The rows are gone right after it, before
  // new ones have been asked for.
  engine::Step(1201);
  EXPECT_EQ(RowsOfTheMap(), 0u);
  player.Wait(0.1s);
  AwaitMap();
  EXPECT_EQ(RowsOfTheMap(), rows);
  EXPECT_EQ(TileAt(101, 100).OwnerID(), Me());
  // Equal counts show that the old objects were cleared away before the new ones came.
  EXPECT_EQ(OnMap("kingdom_capital").size(), 1u);
  EXPECT_EQ(OnMap("kingdom_fortress_border").size(), borders);
}

TEST_F(MapStory, APinchGoesBeyondTheWidestViewAndSpringsBack) {
  const KingdomCamera& camera = *Map().KingdomCamera();
  engine::InputQueue::TouchDown(0, {340, 400});
  engine::InputQueue::TouchDown(1, {940, 400});
  // The fingers start 600 pixels apart and end 100 apart, with one frame for every 10 pixels each
  // so that the camera follows the gesture.
  for (float step = 0; step <= 250; step += 10) {
    engine::InputQueue::TouchMove(0, {340 + step, 400});
    engine::InputQueue::TouchMove(1, {940 - step, 400});
    player.Frames().RunFrame();
  }
  // The pinch goes on after the limit is reached, but the size stops at maxSize plus the buffer.
  EXPECT_FLOAT_EQ(camera.Size(), camera.maxSize + camera.sizeBuffer);
  engine::InputQueue::TouchUp(0, {590, 400});
  engine::InputQueue::TouchUp(1, {690, 400});
  player.Wait(0.1s);
  // The view is moved while the size is still springing back. That motion may change the size
  // only, so the new place has to hold.
  const engine::Vector3 elsewhere = camera.GetLookAtPosition() + engine::Vector3(400, 0, 0);
  Map().KingdomCamera()->LookAt(elsewhere);
  player.Wait(2s);
  EXPECT_NEAR(camera.Size(), camera.maxSize, camera.zoomTolerance);
  EXPECT_LT(glm::distance(camera.GetLookAtPosition(), elsewhere), 20) << "nothing pulls the view back";
}

TEST_F(MapStory, AThumbThatRestsOnTheMapDisturbsNoTap) {
  constexpr int Thumb = 5;
  engine::InputQueue::TouchDown(Thumb, {300, 500});
  player.Wait(1s).TapTile(104, 108).Sees("p_text_coord", "X:102 Y:106");
  // Lifting the thumb must not count as a tap of its own, so the mountain stays selected.
  engine::InputQueue::TouchUp(Thumb, {300, 500});
  player.Wait(1s).Sees("p_text_coord", "X:102 Y:106");
}

TEST_F(MapStory, FireRunsOnceAlongEveryEdge) {
  // Many pieces of fire make up one line. The set keeps their distinct heights, so a line drawn a
  // second time at another z would show as an extra entry.
  const auto rowsOfFire = [] {
    std::set<float> rows;
    for (const auto* fire : OnMap("vfx_border_fire_horizional")) rows.insert(fire->Place().Position().z);
    return rows;
  };
  EXPECT_TRUE(rowsOfFire().empty());
  LookAt({1, 500, 998});  // kingdom 8 follows
  // The border lies at 1000 tiles of 10 units. Both kingdoms touch it, yet there is one line; the
  // outer edge of kingdom 8 is at twice that height.
  EXPECT_EQ(rowsOfFire(), std::set{10000.f});
  LookAt({8, 500, 998});  // the end of the world
  EXPECT_EQ(rowsOfFire(), std::set{20000.f});
  EXPECT_TRUE(OnMap("vfx_border_fire_vertical").empty());
  player.Sees("p_btn_my_city");
  // Pulls the land down, which would carry the view past the outer edge if nothing held it.
  player.DragAt({640, 200}, {640, 600}).Wait(1s);
  EXPECT_EQ(Map().LookAtLocation().K, 8) << "nothing lies behind it";
}

TEST_F(MapStory, ACityShowsItsShieldsAndItsFire) {
  const std::pair<const char*, const char*> effects[] = {
      {"peace_shield_job_id", "vfx_scene_citybuff_1"},
      {"be_controled_job_id", "vfx_scene_march_forbidden_1"},
      {"state", "vfx_tiles_city_impaired"}};
  for (const auto& [column, effect] : effects) {
    // Other cities in sight may have the same effect, so just one more is expected, and later one
    // less.
    const size_t others = OnMap(effect).size();
    player.Put("city", Json::Object({{"uid", Me()}, {column, 1}}));
    AwaitOnMap(effect, others + 1);
    player.Put("city", Json::Object({{"uid", Me()}, {column, 0}}));
    AwaitOnMap(effect, others);
  }
}

TEST_F(MapStory, APeaceShieldRaisesItsDomeUntilItEnds) {
  const size_t others = OnMap("vfx_scene_citybuff_1").size();
  player.TapTile(101, 100).Wait(3s);  // the guide's finger comes back meanwhile
  EXPECT_EQ(OnMap("kingdom_selection_highlight").size(), 1u);
  player.Tap("kingdom_castle_city_buff").Tap("p_btn_slot[Peace shield]").Tap("p_btn_use[Peace shield: 8 h]");
  EXPECT_TRUE(OnMap("kingdom_selection_highlight").empty());
  AwaitOnMap("vfx_scene_citybuff_1", others + 1);
  // Skips the full 8 hours of the item, and 2 seconds more so that the end has surely passed.
  player.Skip(8h).Wait(2s);
  AwaitOnMap("vfx_scene_citybuff_1", others);
}

TEST_F(MapStory, ACityThatHasFallenBurns) {
  const auto village = DBRefer::CityDatabase().First([](const auto& city) { return city.level == 1; });
  ASSERT_TRUE(village);
  LookAt(village->Location());
  player.TapTile(village->map_x, village->map_y).Tap("kingdom_castle_attack").Tap("p_btn_march_1");
  // The march is still on its way, so nothing may burn yet; ten minutes are enough for it to
  // arrive and win.
  EXPECT_TRUE(OnMap("vfx_tiles_city_impaired").empty());
  player.Skip(10min);
  AwaitOnMap("vfx_tiles_city_impaired", 1);
}

TEST_F(MapStory, ThePortalsBossStaysForAWhileAfterItsDeath) {
  const auto portal = DBRefer::AlliancePortalDatabase().FindCell(ModuleRefer::PlayerModule().AllianceID());
  ASSERT_TRUE(portal);
  LookAt(portal->Location());
  const auto* preview = engine::FindActive("p_monster")->Get<ModelPreview>();
  const auto setBoss = [&](int64_t boss, int64_t end) {
    player.Put("alliance_portal", Json::Object({{"alliance_id", portal->alliance_id},
                                                {"i_alliance_boss", boss},
                                                {"boss_end_time", end}}));
  };
  const int64_t later = ServerTime::Now() + 3600;
  setBoss(ConfigRefer::AllianceBossMainConfig().s2i("alliance_boss_3"), later);
  player.Until("the boss is there", [&] { return preview->Has3DModel(); });
  // The boss is gone from the row, but its model stays for about 15 seconds: still there after 14,
  // gone after 16.
  setBoss(0, later);
  player.Wait(14s);
  EXPECT_TRUE(preview->Has3DModel());
  player.Wait(2s);
  EXPECT_FALSE(preview->Has3DModel());
}

TEST_F(MapStory, ATileThatIsShownTwiceLeavesNothingBehind) {
  const size_t cities = OnMap("kingdom_capital").size();
  // Shows a tile that is already shown, which must not take a second capital from the pool.
  TileAt(101, 100).Show();
  player.Wait(1s);
  EXPECT_EQ(OnMap("kingdom_capital").size(), cities);

  // The clone has to keep its own data, because the tile it was made from is released when the
  // view moves away.
  const auto record = TileAt(101, 100).Clone();
  LookAt({1, 600, 600});
  EXPECT_EQ(record->Location(), Coordinate(1, 101, 100));
  EXPECT_EQ(record->OwnerID(), Me());
}

TEST_F(MapStory, ARebelCampHasItsBubbleWhileItHasKnightsAndAStrangeTileItsMarker) {
  const auto camp = DBRefer::GveCampDatabase().First([](const auto&) { return true; });
  ASSERT_TRUE(camp);
  const auto setKnights = [&](int count) {
    player.Put(
        "gve_camp",
        Json::Object({{"kid", 1}, {"map_x", camp->map_x}, {"map_y", camp->map_y}, {"knight_amount", count}}));
  };
  // The knights are removed before counting, so that this camp's own bubble is not among the
  // others.
  setKnights(0);
  LookAt({1, camp->map_x, camp->map_y});
  const size_t others = OnMap("kingdom_rebel_bubble").size();
  setKnights(2);
  AwaitOnMap("kingdom_rebel_bubble", others + 1);
  setKnights(0);
  AwaitOnMap("kingdom_rebel_bubble", others);

  // The camp's tile gets a type for which the map has no object of its own, and a marker takes its
  // place.
  player.Put(
      "kingdom_map",
      Json::Object({{"kid", 1}, {"map_x", camp->map_x}, {"map_y", camp->map_y}, {"resource_type", 8}}));
  AwaitOnMap("kingdom_unknown", 1);
}

TEST_F(MapStory, ADamagedBlockFileGivesPlainGround) {
  BlockData& block = TileAt(102, 106).Block();
  const auto file = [](int32_t references, size_t tiles) {
    // The header is 16 bytes long, and 2500 ids of two bytes follow, so the next part starts at 16
    // + 5000 = 5016. The ids repeat the tile's present terrain, so a file accepted by mistake
    // would show in its type.
    const int32_t header[] = {16, 2500, 5016, references};
    const std::vector<int16_t> ids(tiles, static_cast<int16_t>(TileAt(102, 106).TerrainTileID()));
    return std::string(reinterpret_cast<const char*>(header), sizeof(header)) +
           std::string(reinterpret_cast<const char*>(ids.data()), 2 * ids.size());
  };
  // An empty file, one with too few ids, one with far more references than it holds and one with a
  // negative number. All four are built before the first is parsed, while the tile still has its
  // terrain.
  for (const std::string& damaged : {std::string(), file(0, 700), file(1 << 30, 2500), file(-1, 2500)}) {
    EXPECT_FALSE(block.ParseBinary(damaged));
    EXPECT_EQ(TileAt(102, 106).Type(), TileType::None);
  }
}

TEST_F(MapStory, FreeLandIsNoLongerOfferedOnceACityHasComeThere) {
  player.TapTile(106, 104).Sees("kingdom_slot_occupy");
  // The city starts at (105, 103) and covers two by two tiles, so it takes in the tapped tile
  // (106, 104) without starting there.
  player.Put("kingdom_map", Json::Object({{"kid", 1},
                                          {"map_x", 105},
                                          {"map_y", 103},
                                          {"resource_type", static_cast<int>(TileType::City)},
                                          {"owner_id", 101},
                                          {"size_x", 2},
                                          {"size_y", 2}}));
  player.SeesNo("KingdomTouchCircleUIMediator");
}

TEST_F(MapStory, TheKingChoosesACityForHisSkill) {
  KingdomMediator::Find()->StartKingdomSkill(0);
  // A tap on the player's own city is not accepted as a target.
  player.SeesNo("p_btn_mini_map").TapTile(101, 100).Wait(0.5s).SeesNo("p_btn_use");  // his own
  constexpr int64_t Merlin = 101;
  const auto city = DBRefer::CityDatabase().FindCell(Merlin);
  // Cancelling drops the city but not the choosing: the next tap selects it again, and the usual
  // menu stays away.
  player.TapTile(city->map_x, city->map_y).Tap("p_btn_cancel").SeesNo("p_btn_use");
  player.TapTile(city->map_x, city->map_y).Sees("p_btn_use").SeesNo("KingdomTouchCircleUIMediator");
  KingdomMediator::Find()->StopKingdomSkill();
  player.SeesNo("p_btn_use").Sees("p_btn_mini_map");
}

TEST_F(MapStory, LandThatIsLeftAndSeenAgainBeforeTheAnswersComeIsWhole) {
  // The answers for land are not awaited, so home is left and entered again while the requests for
  // both places may still be open.
  player.Hurry("Map:EnterKingdomBlock");
  for (const Coordinate& place : {Coordinate(1, 300, 300), Coordinate(1, 101, 100)}) {
    Map().LookAt(Map().ViewPointOf(place));
    player.Wait(0.2s);
  }
  player.Calm();
  AwaitMap();
  EXPECT_EQ(TileAt(101, 100).OwnerID(), Me());
}

TEST_F(MapStory, ARefusedQuestionForLandIsAskedAgain) {
  server.Faults(R"([{"kind": "answer", "match": "Map:EnterKingdomBlock", "times": 1, "ok": 0, "code": 1}])");
  Map().LookAt(Map().ViewPointOf({1, 300, 300}));
  player.Wait(1s);
  // The fault refuses one request only. AwaitMap can then succeed only if the map asks again by
  // itself.
  EXPECT_FALSE(Map().IsVisibleBlocksLoaded());
  AwaitMap();
}

TEST_F(MapStory, WhatWasLeftIsForgottenAlsoWhenThatAnswerIsLostAndADayPasses) {
  player.Frames().SetImpatient(true);
  server.Faults(R"([{"kind": "cut", "match": "Map:EnterKingdomBlock", "times": 1}])");
  player.Tap("p_btn_city").Arrive().Skip(24h);
  player.Frames().SetImpatient(false);
  player.Wait(15s);
  // After the lost answer and the day in between, the client's rows must agree with what the
  // server holds for this player.
  EXPECT_EQ(DifferencesToServer(Me()), "");
}
