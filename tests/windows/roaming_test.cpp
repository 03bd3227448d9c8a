// A player who taps on everything meets no error. `./play --offscreen --do "roam SEED COUNT"` goes other
// ways.
#include "game/driver/roaming.h"

#include "support/story.h"

namespace {

using Roaming = Story;

TEST_F(Roaming, MeetsNoError) {
  const RoamingReport report = Roam(player, 1, 150);
  EXPECT_TRUE(report.errors.empty()) << report.ToString();
  EXPECT_GT(report.windows.size(), 15u) << "it has got stuck. " << report.ToString();
}

}  // namespace
