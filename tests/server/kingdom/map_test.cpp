// One map for all.
#include "server/features/kingdom/map.h"

#include "server/db/city.h"
#include "server/db/wonder.h"
#include "server/op/map.h"
#include "tests/server/server_test.h"

namespace server {
namespace {

using MapTest = ServerTest;

// Checks the map that players share, both by what a client is sent and by the rows on the server.
// ViewersOf() turns a place into its block number wherever a test enters a block. Orders go
// through Do() and their updates are read with Received(), while With() and Ask() reach the
// server's own functions for what no order shows.
TEST_F(MapTest, PlayersSeeTheSameBlockAndEachOthersCities) {
  const int64_t first = uid;
  const auto home = Own<db::City>();
  const std::vector<int64_t> block{HomeKingdom, ViewersOf({home.kid, home.map_x, home.map_y}).block};
  Do(op::MapEnterKingdomBlock{.enter = {block}});
  const Json seenByFirst = Received()["data"]["set"]["kingdom_map"];
  EXPECT_GT(seenByFirst.Size(), 50u);

  uid = AddPlayer();
  // The new city may have been founded in the very block that is watched. This is 1 if so and
  // otherwise 0, which keeps the count below exact in both cases.
  const size_t newCities = Ask([&](Call& call) {
    const auto& city = call.Get<db::City>(uid);
    return size_t{ViewersOf({city.kid, city.map_x, city.map_y}).block == block[1]};
  });
  Do(op::MapEnterKingdomBlock{.enter = {block}});
  const Json seenBySecond = Received()["data"]["set"];
  EXPECT_EQ(seenBySecond["kingdom_map"].Size(), seenByFirst.Size() + newCities);
  EXPECT_TRUE(std::ranges::any_of(seenBySecond["user_info"].Items(),
                                  [&](const Json& user) { return user["uid"].AsLong() == first; }));

  Do(op::MapEnterKingdomBlock{.leave = {block}});
  EXPECT_EQ(Received()["data"]["del"]["kingdom_map"].Size(), seenBySecond["kingdom_map"].Size());
  EXPECT_TRUE(IsRefused(op::MapEnterKingdomBlock{.enter = {{HomeKingdom, 401}}}, refusal::BadArgument));
}

TEST_F(MapTest, NothingStandsOnMountainsOrLakes) {
  const Tile mountain{HomeKingdom, FirstPlayersSite.x + 2, FirstPlayersSite.y + 7};
  // The tile is picked by its offset from the players' site. If it were open ground, the checks
  // below would prove nothing, so the test stops here.
  ASSERT_TRUE(IsBlockedGround(mountain));
  Do(op::MapEnterKingdomBlock{.enter = {{HomeKingdom, ViewersOf(mountain).block}}});
  With([&](Call& call) {
    EXPECT_FALSE(IsFree(call, mountain, 1));
    EXPECT_TRUE(IsFree(call, FreeSiteNear(call, mountain, 2).value(), 2));
    for (const db::KingdomMap* thing : call.All<db::KingdomMap>(HomeKingdom)) {
      // The corner opposite to map_x, map_y: a thing of size 2 at 10 ends on 11. ThingAt() has to
      // find the thing from there too.
      const Tile last{thing->kid, thing->map_x + thing->size_x - 1, thing->map_y + thing->size_y - 1};
      EXPECT_FALSE(IsBlockedGround({thing->kid, thing->map_x, thing->map_y}) || IsBlockedGround(last))
          << thing->map_x << ", " << thing->map_y;
      EXPECT_EQ(ThingAt(call, last), thing);
    }
  });
}

/// He always hunts what is nearest.
TEST_F(MapTest, AHuntersLandStaysRich) {
  constexpr int64_t Reach = 15;
  const auto monsters = [](Call& call) {
    const auto& city = call.Get<db::City>(call.uid);
    auto near = ThingsAround(call, {city.kid, city.map_x, city.map_y}, Reach);
    std::erase_if(near, [](const auto* thing) { return thing->resource_type != tile_type::Monster; });
    // Distance is the larger of the two offsets, so a monster 3 to the side and 5 down is 5 away.
    std::ranges::sort(near, {}, [&](const auto* thing) {
      return std::max(std::abs(thing->map_x - city.map_x), std::abs(thing->map_y - city.map_y));
    });
    return near;
  };
  const size_t before = Ask(monsters).size();
  for (int hunt = 0; hunt < 300; ++hunt) {
    // The list is made anew for each hunt, since the one replaced before must not be hunted again.
    // front() needs at least one monster within reach.
    With([&](Call& call) { ReplaceOnMap(call, *monsters(call).front()); });
  }
  // Whole numbers: with 20 monsters at first the limit is 13, so at least 14 must be left.
  EXPECT_GT(Ask(monsters).size(), before * 2 / 3);
}

TEST_F(MapTest, TheWorldMapListsAllKingdomsOrThoseAskedFor) {
  const Json world = Do(op::MapGetWorldMap{});
  EXPECT_EQ(world["max_kid"].AsLong(), 12);
  EXPECT_EQ(world["map"].Size(), 12u);

  With([](Call& call) { call.Edit<db::Wonder>(7).name = "Renamed"; });
  // Kingdom 99 is left out of the answer and doesn't make the order fail.
  const Json one = Do(op::MapGetWorldMap{.kids = {7, 99}});
  ASSERT_EQ(one["map"].Size(), 1u);
  EXPECT_EQ(one["map"][0]["name"].AsText(), "Renamed");
}

TEST_F(MapTest, TheLandmarksOfAnotherKingdomRiseOnceWhoeverLooksFirst) {
  // Drops what was sent before, so that the next Received() holds the answer to this order alone.
  Received();
  Do(op::MapGetMiniMapData{.kingdom_id = 7});
  const size_t mines = Received()["data"]["set"]["super_mine"].Size();
  EXPECT_GT(mines, 0u);

  const auto throne = Find<db::Wonder>(7).value();
  Do(op::MapEnterKingdomBlock{.enter = {{7, ViewersOf({7, throne.map_x, throne.map_y}).block}}});
  EXPECT_EQ(Find<db::KingdomMap>(7, throne.map_x, throne.map_y)->resource_type, tile_type::Wonder);
  Received();
  Do(op::MapGetMiniMapData{.kingdom_id = 7});
  // The kingdom has now been looked at both by its small map and by a block. The same number of
  // mines shows that the second look added none.
  EXPECT_EQ(Received()["data"]["set"]["super_mine"].Size(), mines);
  EXPECT_TRUE(IsRefused(op::MapGetMiniMapData{.kingdom_id = 13}, "There is no such kingdom."));
}

}  // namespace
}  // namespace server
