// Saved formations, as the player edits them.
#include "support/story.h"

using FormationStory = Story;

TEST_F(FormationStory, TheTroopsStayWhileTheBeastIsTakenOffAndOnAgain) {
  player.TapBuilding("parade").Tap("p_btn_formation#1").Tap("p_beast_table/DinosaurCell#1");
  player.Tap("p_btn_quick_queue").Sees("p_value_troop_amount", "7,800/7,800");
  player.Tap("p_beast_table/DinosaurCell#1").Sees("p_value_troop_amount", "7,800/6,000");
  player.Tap("p_beast_table/DinosaurCell#1").Sees("p_value_troop_amount", "7,800/7,800");
}
