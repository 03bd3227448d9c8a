// A player who taps on everything meets no error. `./play --offscreen --do "roam SEED COUNT"` goes other ways.
#include "game/driver/roaming.h"

#include "support/story.h"
#include "windows/known_faults.h"

namespace {

using Roaming = Story;

TEST_F(Roaming, MeetsNoError) {
  RoamingReport report = Roam(player, 1, 150);
  const KnownFaults known;
  std::erase_if(report.errors,
                [&known](const auto& error) { return known.Has("roaming error: " + error.text); });
  EXPECT_TRUE(report.errors.empty()) << report.ToString();
  EXPECT_GT(report.windows.size(), 15u) << "it has got stuck. " << report.ToString();
}

}  // namespace
