// How a march on the map follows its row, and the geometry of its way and of its fight.
#include "game/features/march/map/march_phase.h"

#include <gtest/gtest.h>

#include "game/features/march/march_utils.h"
#include "game/features/march/units/march_target_data.h"

namespace {

using enum MarchPhase;
using RowState = MarchDatabaseCell::EnumState;
using RowType = MarchDatabaseCell::EnumType;

// A case that names only a state leaves the other facts at their defaults, so goHome alone has no
// result to show and leads straight to GoHome. With a Win or Defeat and a row that is goHome or
// done, the march passes through Fighting and goes on to GoHome once isShowTimeOver is set. A
// Return result skips the fight, and a winning scout just keeps marching.
TEST(MarchPhases, FollowTheRowUnlessAFightOrARallyIsStillShown) {
  const struct {
    MarchPhase from;
    MarchFacts facts;
    MarchPhase to;
  } cases[] = {
      {Unknown, {RowState::goHome}, GoHome},
      {Unknown, {RowState::done}, Unknown},
      {Marching, {RowState::dig}, Marching},
      {Marching, {RowState::goHome, RowType::attack}, GoHome},
      {Marching, {RowState::goHome, RowType::attack, MarchResult::Win}, Fighting},
      {Marching, {RowState::done, RowType::dig, MarchResult::Defeat}, Fighting},
      {Marching, {RowState::goHome, RowType::wonder_monster_attack, MarchResult::Win}, Fighting},
      {Marching, {RowState::marching, RowType::attack, MarchResult::Return}, GoHome},
      {Marching, {RowState::encamping, RowType::attack, MarchResult::Win}, Encamping},
      {Marching, {RowState::marching, RowType::scout, MarchResult::Win}, Marching},
      {Fighting, {RowState::goHome}, Fighting},
      {Fighting, {.state = RowState::goHome, .isShowTimeOver = true}, GoHome},
      {Fighting, {.state = RowState::defending, .isShowTimeOver = true}, Defending},
      {Fighting, {.state = RowState::marching, .isShowTimeOver = true}, Fighting},
      {RallyAttacking, {.state = RowState::goHome, .isRallyAttackDrawn = true}, RallyAttacking},
      {RallyAttacking, {RowState::goHome}, GoHome},
      {Rallying, {RowState::done}, Rallying},
      {Building, {RowState::defending}, Defending},
      {GoHome, {RowState::marching}, GoHome},
  };
  for (const auto& [from, facts, to] : cases) {
    EXPECT_EQ(NameOf(NextPhase(from, facts)), NameOf(to))
        << "from " << NameOf(from) << " with " << int(facts.state);
  }
}

TEST(MarchWays, CrossAlsoWhereTheyOnlyTouch) {
  // The ways share the single point (1, 1), the end of one and the start of the other, which is
  // enough to count as crossing. The next pair runs parallel, one unit apart.
  EXPECT_TRUE(MarchUtils::CheckCross({0, 0}, {1, 1}, {1, 1}, {2, 0}));
  EXPECT_FALSE(MarchUtils::CheckCross({0, 0}, {1, 0}, {0, 1}, {1, 1}));
}

TEST(MarchTarget, TurnsTheCornerThatLiesInADirectionToTheMarch) {
  const auto cornerTowards = [](engine::Vector3 direction, bool is2D) {
    // Both lines meet in one corner, half a unit from the middle on each axis it uses. Doubling
    // gives whole numbers to compare: (0.5, 0, -0.5) becomes (1, 0, -1).
    const auto [ending, starting] = MarchTargetData::Instance().GetTwoLine(direction, is2D);
    EXPECT_EQ(ending.right, starting.left);
    return starting.left * 2.0F;
  };
  EXPECT_EQ(cornerTowards({1, 0, 0}, false), engine::Vector3(1, 0, -1));
  EXPECT_EQ(cornerTowards({-1, 0, -1}, false), engine::Vector3(-1, 0, -1));
  // In 2D the corner lies in x and y, and z stays zero.
  EXPECT_EQ(cornerTowards({0, 1, 0}, true), engine::Vector3(1, 1, 0));
}

}  // namespace
