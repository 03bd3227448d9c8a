// A player who taps on everything meets no error. `./play --offscreen --do "roam SEED COUNT"` goes other
// ways.
#include "game/driver/roaming.h"

#include "support/story.h"

namespace {

using Roaming = Story;

void ExpectNoError(const RoamingReport& report) {
  EXPECT_TRUE(report.errors.empty()) << report.ToString();
  EXPECT_GT(report.windows.size(), 15u) << "it has got stuck. " << report.ToString();
}

TEST_F(Roaming, MeetsNoError) {
  ExpectNoError(Roam(player, 1, 150));
}

/// He taps twice, and on while answers are under way.
TEST_F(Roaming, MeetsNoErrorInAHurry) {
  ExpectNoError(Roam(player, 1, 100, {.impatience = 0.5f}));
}

}  // namespace
