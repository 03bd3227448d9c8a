// Who has which place on the leaderboards.
#include "server/db/city.h"
#include "server/db/user_info.h"
#include "server/db/user_info_ext.h"
#include "server/features/military/troops.h"
#include "server/op/rank.h"
#include "tests/server/server_test.h"

namespace server {
namespace {

using LeaderboardsTest = SeasonedServerTest;

// Asks for the leaderboards as a client does, and compares them with each other and with the
// player's row. Numbers takes one field out of each place of a board, so that a whole board can be
// checked for its order or its kingdoms. Kingdom boards show a change at once, whereas world
// boards keep their places until the clock has passed noon.
std::vector<int64_t> Numbers(const Json& places, const char* key) {
  std::vector<int64_t> numbers;
  for (const Json& place : places.Items()) {
    numbers.push_back(place[key].AsLong());
  }
  return numbers;
}

TEST_F(LeaderboardsTest, ANewArmyLiftsItsOwnerInHisKingdomAtOnceAndInTheWorldAtNoon) {
  const auto power = [&] { return Own<db::UserInfoExt>().battle_power; };
  const auto inKingdom = [&] { return Do(op::RankGetUserRank{.category = "battle_power"}); };
  const auto inWorld = [&] { return Do(op::RankGetUserRankForGlobal{.category = "battle_power"}); };

  const Json before = inWorld();
  // If the player led from the start, his first place at the end would prove nothing, so the test
  // stops here.
  ASSERT_GT(before["mine"]["rank"].AsLong(), 1) << "somebody abroad is stronger";
  EXPECT_THAT(Numbers(inKingdom()["ranks"], "kid"), testing::Each(1));
  EXPECT_THAT(Numbers(before["ranks"], "kid"), testing::Contains(testing::Ne(1)));

  Give("infantry_t5", 100000);
  EXPECT_EQ(inKingdom()["mine"]["score"].AsLong(), power());
  EXPECT_EQ(inKingdom()["ranks"][0]["uid"].AsLong(), uid);
  EXPECT_EQ(inWorld()["mine"], before["mine"]);
  // A whole day is sure to contain a noon, whatever the hour at which the test begins.
  Skip(Day);
  EXPECT_EQ(inWorld()["mine"]["rank"].AsLong(), 1);
  EXPECT_EQ(inWorld()["mine"]["score"].AsLong(), power());
}

TEST_F(LeaderboardsTest, EveryBoardIsSortedAndItsLeaderIsInTheOverview) {
  for (const bool isWorld : {false, true}) {
    const Json leaders = isWorld ? Do(op::RankGetAllRankForGlobal{}) : Do(op::RankGetAllRank{});
    EXPECT_EQ(leaders["alliance"].Size(), 3u);
    EXPECT_EQ(leaders["user"].Size(), 5u);
    for (const char* kind : {"alliance", "user"}) {
      // The keys of the overview are the categories that can be asked for, so each board it names
      // is fetched in full.
      for (const Json::Member& leader : leaders[kind].Members()) {
        const std::string category(leader.Key());
        const bool isUser = std::string_view(kind) == "user";
        const Json board = isUser && isWorld ? Do(op::RankGetUserRankForGlobal{.category = category})
                           : isUser          ? Do(op::RankGetUserRank{.category = category})
                           : isWorld         ? Do(op::RankGetAllianceRankForGlobal{.category = category})
                                             : Do(op::RankGetAllianceRank{.category = category});
        const auto scores = Numbers(board["ranks"], "score");
        EXPECT_TRUE(std::ranges::is_sorted(scores, std::greater())) << kind << " " << category;
        // The overview has the whole entry of the leader, not just his score.
        EXPECT_EQ(board["ranks"][0], leader.value);
      }
    }
  }
  EXPECT_TRUE(IsRefused(op::RankGetUserRank{.category = "beauty"}, refusal::BadArgument));
  // "lord_level" is a category of players only.
  EXPECT_TRUE(IsRefused(op::RankGetAllianceRank{.category = "lord_level"}, refusal::BadArgument));
}

}  // namespace
}  // namespace server
