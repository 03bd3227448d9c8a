// The heroes' mine, from its second mine to its last crystal.
#include "features/hero/hero_story.h"
#include "game/features/beast/military/beast_military_module.h"

using MineStory = HeroStory;

// One pass through the life of a mine, in the order the game demands: a floor is unlocked before
// it is led, and a mine is exhausted before it can be rebuilt.
TEST_F(MineStory, AMineIsOpenedWidenedLedAndRebuilt) {
  AtMine().Tap("p_btn_next").Tap("p_btn_reset").Sees("_mineName", "Mine 2").Sees("p_mine_floor[Floor 1]");
  player.Tap("p_btn_last").Tap("p_btn_unlock").Sees("[hero_mine_unlocking]");
  player.Sees("_totalValueTxt", "*+*");  // what the manager adds to the floors that dig
  player.Tap("p_mine_floor[Floor 2]/p_btn_supervisor").Tap("p_btn_hero[Mira]").Tap("p_btn_appoint");
  player.Sees("p_mine_floor[Floor 2]", "*Mira*").Tap("[Sharp eyes]").Sees("[toast_hero_mine_skill_success]");
  // Ninety minutes carry the clock past the unlocking, after which the third floor stands at level
  // 1.
  player.Skip(90min).Sees("p_mine_floor[Floor 3]", "*Level 1*").Tap("p_mine_floor[Floor 1]/p_btn_upgrade");
  player.Sees("p_mine_floor[Floor 1]", "*Level 2*");

  player.Tap("p_btn_admin").Tap("p_btn_remove").Sees("[hero_mine_no_manager]");
  player.Tap("p_btn_admin").Tap("p_btn_hero[Tarek]").Tap("p_btn_appoint").Sees("p_btn_admin", "*Tarek*");

  const int64_t crystals = Amount("resource_beast_mine");
  player.Skip(10min);
  EXPECT_GT(Amount("resource_beast_mine"), crystals);
  // Ten days are enough to exhaust the mine. Rebuilding must take the notice away.
  player.Skip(10 * 24h).Sees("[hero_mine_exhausted]").Tap("p_btn_rebuild").SeesNo("[hero_mine_exhausted]");
}

// The question is asked for each benefit by itself. At rank 5 no later rank adds a mine, while
// overseers still increase, so the answer can't simply be whether a higher rank exists.
TEST_F(MineStory, NoFurtherMineIsPromisedOnceNoHigherRankOpensOne) {
  const BeastMilitaryModule& ranks = ModuleRefer::BeastMilitaryModule();
  EXPECT_TRUE(ranks.IsRaisedLater("beast_mine_num"));
  player.Put("beast_altar", Json::Object({{"uid", Uid()}, {"military", 5}})).Wait(1s);
  EXPECT_FALSE(ranks.IsRaisedLater("beast_mine_num"));
  EXPECT_TRUE(ranks.IsRaisedLater("mine_overseer_num"));
}

// The skill of the former overseer is tapped while his replacement is still under way. Mira's own
// skill must come out of it unused, still shown by name; only the tap on that name starts its
// countdown, which reads 05:59.
TEST_F(MineStory, ASkillIsLeftAloneOnceItsFloorHasPassedToAnother) {
  AtMine().Tap("p_mine_floor[Floor 1]/_heroIcon").Hurry("BeastMine:ReplaceSupervisor");
  player.Tap("p_btn_hero[Mira]").Tap("p_btn_replace").Back().Tap("[Keen nose]").Calm();
  player.Sees("p_mine_floor[Floor 1]", "*Mira Sharp eyes*").Tap("[Sharp eyes]");
  player.Sees("p_mine_floor[Floor 1]", "*Mira 05:59*");
}

// The manager is removed in a window that was opened before the replacement was answered. The
// removal means the one before, so Tarek must still hold the post afterwards.
TEST_F(MineStory, WhoHasJustGotAPostKeepsItWhenTheOneBeforeIsRelieved) {
  AtMine().Tap("p_btn_admin").Hurry("BeastMine:ReplaceManager").Tap("p_btn_hero[Tarek]").Tap("p_btn_replace");
  player.Back().Tap("p_btn_admin").Tap("p_btn_remove").Calm().Back().Sees("p_btn_admin", "*Tarek*");
}
