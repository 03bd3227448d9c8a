// One map for all.
#include "server/features/kingdom/map.h"

#include "server/db/city.h"
#include "server/op/map.h"
#include "tests/server/server_test.h"

namespace server {
namespace {

using MapTest = ServerTest;

TEST_F(MapTest, PlayersSeeTheSameBlockAndEachOthersCities) {
  const int64_t first = uid;
  const auto home = Own<db::City>();
  const std::vector<int64_t> block{HomeKingdom, ViewersOf({home.kid, home.map_x, home.map_y}).block};
  Do(op::MapEnterKingdomBlock{.enter = {block}});
  const Json seenByFirst = Received()["data"]["set"]["kingdom_map"];
  EXPECT_GT(seenByFirst.Size(), 50u);

  uid = AddPlayer();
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

}  // namespace
}  // namespace server
