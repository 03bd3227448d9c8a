// Marches on the world's clock.
#include "server/db/march.h"

#include "server/db/city_ext.h"
#include "server/features/kingdom/map.h"
#include "server/op/march.h"
#include "tests/server/server_test.h"

namespace server {
namespace {

class MarchTest : public ServerTest {
 protected:
  static constexpr Tile Goal{HomeKingdom, 300, 300};

  op::MarchStartMarch Order(const char* type, int64_t soldiers = 10) {
    return {.x = Goal.x, .y = Goal.y, .troops = {{garrison.begin()->first, soldiers}}, .type = type};
  }
  void PutAtGoal(int64_t type) {
    With([&](Call& call) { PutOnMap(call, Goal, type); });
  }
  std::optional<db::KingdomMap> AtGoal() { return Find<db::KingdomMap>(Goal.kid, Goal.x, Goal.y); }
  int64_t SoldiersAway() { return Sum(garrison) - Sum(Own<db::CityExt>().city_troop); }

  const Amounts garrison = Own<db::CityExt>().city_troop;
};

TEST_F(MarchTest, TroopsKillAMonsterAndComeHomeUnasked) {
  PutAtGoal(tile_type::Monster);
  Do(Order("attack"));
  EXPECT_EQ(SoldiersAway(), 10);
  Skip(Hour);
  EXPECT_FALSE(AtGoal());
  EXPECT_EQ(SoldiersAway(), 0);
}

TEST_F(MarchTest, ACampStandsUntilItsOwnerRecallsIt) {
  Do(Order("encamp"));
  Skip(2 * Day);
  ASSERT_TRUE(AtGoal());
  const op::MarchRecallMarch recall{.k = HomeKingdom, .march_id = AtGoal()->march_id};
  const int64_t owner = std::exchange(uid, AddPlayer());
  EXPECT_TRUE(IsRefused(recall, refusal::NotFound));
  uid = owner;
  Do(recall);
  EXPECT_FALSE(AtGoal());
  Skip(Hour);
  EXPECT_EQ(SoldiersAway(), 0);
}

TEST_F(MarchTest, WhoComesSecondToAMineTurnsRound) {
  PutAtGoal(tile_type::Mine);
  Do(Order("gather"));
  Skip(1);
  Do(Order("gather"));
  Skip(Minute);
  EXPECT_EQ(AtGoal()->march_id, 1);
  EXPECT_EQ(Find<db::March>(HomeKingdom, uid, 2)->state, db::March::EnumState::goHome);
}

TEST_F(MarchTest, NeedsTroopsAndAFittingTarget) {
  EXPECT_TRUE(IsRefused(Order("encamp", 10'000'000), refusal::LackOfTroops));
  EXPECT_TRUE(IsRefused(Order("encamp", 0), refusal::BadArgument));
  EXPECT_TRUE(IsRefused(Order("gather"), "Your troops can't do that there."));
}

}  // namespace
}  // namespace server
