// Quests count the deeds that other features report.
#include "server/op/city.h"
#include "server/op/quest.h"
#include "server/table/quest_main.h"
#include "tests/server/server_test.h"

namespace server {
namespace {

using Quests = ServerTest;

TEST_F(Quests, OneIsPaidOnceWhenItsCountIsReached) {
  const op::QuestCollectUserQuestReward claim{IdOf<table::QuestMain>("quest_train")};
  const op::CityTrainTroop fifty{GoodsId("infantry_t1"), 50, SlotOf("barracks"), 100, true};
  const int64_t speedUps = Has("item_training_speedup_15m");
  Do(fifty);
  EXPECT_TRUE(IsRefused(claim, "This isn't finished yet."));
  Do(fifty);
  Do(claim);
  EXPECT_EQ(Has("item_training_speedup_15m"), speedUps + 3);
  EXPECT_TRUE(IsRefused(claim, refusal::NotFound));
}

}  // namespace
}  // namespace server
