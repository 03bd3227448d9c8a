// Where things are on the map of kingdoms, and how far marches go through its black earth.
#include <gtest/gtest.h>

#include "base/json.h"
#include "game/features/kingdom/grid/kingdom_spiral.h"
#include "game/features/kingdom/map_utils.h"

namespace {

// Checks the arithmetic of the map without a scene or a server. The tests on MapUtils share a
// small terrain of 5 chunks, 4 blocks and 5 tiles a side, which makes 100 tiles per kingdom, each
// 2 units wide. Some of its numbers are given as text, which Read has to accept as well.
StaticTerrainCollection Map() {
  StaticTerrainCollection map;
  EXPECT_TRUE(
      map.Read(Json::Parse(R"({"CHUNKS":{"CHUNKS_X":5,"CHUNKS_Y":5},"BLOCKS":{"BLOCKS_X":4,"BLOCKS_Y":"4"},
    "TILES":{"TILES_X":5,"TILES_Y":5},"UNITS":{"UNITS_X":2,"UNITS_Y":2},"GROUND":"ground",
    "TILESET":[{"PREFAB":"tree","TILE_TYPE":1,"ID":"7","SIZE_X":1,"SIZE_Y":2}]})")));
  return map;
}

}  // namespace

TEST(KingdomSpiral, LeadsFromKingdomsToZonesAndBack) {
  const std::pair<int32_t, WorldCoordinate> zones[] = {{1, {0, 0}},   {2, {1, 0}},  {5, {-1, -1}},
                                                       {9, {1, 1}},   {10, {2, 1}}, {13, {2, -2}},
                                                       {21, {-2, 2}}, {25, {2, 2}}, {26, {3, 2}}};
  for (const auto& [kingdom, zone] : zones)
    EXPECT_EQ(HelixArrayCalaculater::GetCoordinate(kingdom), zone) << kingdom;
  // Going there and back has to give the same number for each kingdom, also where the spiral turns
  // a corner.
  for (int32_t kingdom = 1; kingdom < 20000; ++kingdom) {
    const WorldCoordinate zone = HelixArrayCalaculater::GetCoordinate(kingdom);
    ASSERT_EQ(HelixArrayCalaculater::GetIndex(zone.X, zone.Y), kingdom);
  }
  EXPECT_EQ(HelixArrayCalaculater::GetCoordinate(-3), WorldCoordinate());
}

TEST(MapUtils, FindsTilesAlsoLeftOfTheFirstKingdom) {
  const StaticTerrainCollection map = Map();
  ASSERT_EQ(map.TilesPerMapX, 100);
  // Division has to round down, not towards zero: tile -1 is the last tile, 99, of the zone at -1,
  // and zone (-1, -1) is kingdom 5.
  EXPECT_EQ(MapUtils::ConvertTileWorldCoordinateToCoordinate({-1, -1}, map), Coordinate(5, 99, 99));
  EXPECT_EQ(MapUtils::ConvertTileWorldCoordinateToCoordinate({100, 0}, map), Coordinate(2, 0, 0));
  // At 2 units per tile, -0.5 falls into tile -1 and 3 into tile 1.
  EXPECT_EQ(MapUtils::CalculatePositionToCoordinate({-0.5f, 0, 3}, map), Coordinate(6, 99, 1));
  EXPECT_EQ(MapUtils::CalculateRelativeCoordinate({-1, 7}, 10, 10), WorldCoordinate(9, 7));
  // The corner is at 10 * 2 = 20, and half of a building four tiles wide adds 4.
  EXPECT_EQ(MapUtils::CalculateBuildingCenterPosition(map, {1, 10, 10}, TileType::Wonder),
            engine::Vector3(24, 0, 24));
  // The upper bounds are exclusive: five kingdoms reach x = 1 and y = 0, and the range ends at 2
  // and 1.
  EXPECT_EQ(MapUtils::CalculateWorldSize(5), (CellRange{-1, -1, 2, 1}));
  EXPECT_EQ(MapUtils::CalculateWorldSize(0), CellRange());
  EXPECT_EQ(map.GetStaticTerrainData(7)->SizeY, 2);
}

TEST(MapUtils, MeasuresTheWayThroughBlackEarth) {
  using engine::Vector2;
  const auto share = MapUtils::GetMarchPercentInBlackEarth;
  EXPECT_FLOAT_EQ(share({850, 850}, {860, 860}), 1);
  // The way is 200 long and 99 of it count, from 800 to 899. The next one leaves at 899 too: 49 of
  // 100.
  EXPECT_FLOAT_EQ(share({700, 850}, {900, 850}), 0.495f);
  EXPECT_FLOAT_EQ(share({850, 850}, {950, 850}), 0.49f);
  EXPECT_FLOAT_EQ(share({0, 0}, {100, 100}), 0);
}
