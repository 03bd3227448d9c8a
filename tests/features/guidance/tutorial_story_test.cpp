// The first minutes of a new player: he taps only where the hand points, and what he has done stays done.
#include "data/db/city_ext.h"
#include "data/db/city_tile.h"
#include "data/db/march.h"
#include "features/guidance/new_player.h"
#include "game/features/player/player_module.h"

namespace {

using TutorialStory = NewPlayerStory;

TEST_F(TutorialStory, TheHandLeadsFromAnEmptyPlotToTheFirstMarch) {
  player.Tap("p_btn_skip");
  FollowTheHand();
  player.Arrive();
  const auto& city = ModuleRefer::PlayerModule().CityExt();
  ASSERT_TRUE(city);
  EXPECT_EQ(ModuleRefer::PlayerModule().StrongholdLevel(), 2);
  EXPECT_TRUE(DBRefer::MarchDatabase().First([](const auto& march) {
    return march.uid == ModuleRefer::PlayerModule().Uid();
  })) << "the first march";
  EXPECT_EQ(DBRefer::CityTileDatabase().All([](const auto& tile) { return tile.uid == 0; }).size(), 0)
      << "what the device had made up is gone";
}

}  // namespace
