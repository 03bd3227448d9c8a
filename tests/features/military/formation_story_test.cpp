// Saved formations, as the player edits them.
#include "support/story.h"

using FormationStory = Story;

// Tapping the cell again turns the beast off or on. Its bonus moves only the limit, 7,800 with it
// and 6,000 without, so the queued troops may stand above the limit, as in 7,800/6,000.
TEST_F(FormationStory, TheTroopsStayWhileTheBeastIsTakenOffAndOnAgain) {
  player.TapBuilding("parade").Tap("p_btn_formation#1").Tap("p_beast_table/DinosaurCell#1");
  player.Tap("p_btn_quick_queue").Sees("p_value_troop_amount", "7,800/7,800");
  player.Tap("p_beast_table/DinosaurCell#1").Sees("p_value_troop_amount", "7,800/6,000");
  player.Tap("p_beast_table/DinosaurCell#1").Sees("p_value_troop_amount", "7,800/7,800");
}

TEST_F(FormationStory, SavingOneKeepsThoseThatAreLocked) {
  // Reads the row afresh at each call, so the checks after the save see what the server holds
  // then.
  const auto stored = [this] { return server.Rows("city_ext", {Uid()})[0]["marshalling_troop"]; };
  Json formations = stored();
  Json locked = formations[0];
  // Only the index tells this copy from the first formation, and a save that writes just the
  // edited one would lose it.
  locked.Set("troopFormationIndex", 2);
  formations.Add(locked);
  player.Put("city_ext", Json::Object({{"uid", Uid()}, {"marshalling_troop", formations}}));
  player.TapBuilding("parade").Tap("p_btn_formation#1").Tap("p_btn_save").SeesNo("TroopFormationUIMediator");
  // Has to stop the test on failure, since the next line reads the second entry.
  ASSERT_EQ(stored().Size(), 2U);
  EXPECT_EQ(stored()[1].Write(), locked.Write());
}
