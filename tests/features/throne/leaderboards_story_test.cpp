// The leaderboards as a player finds them: from his profile to a category, and on to whoever has a place
// there.
#include "support/story.h"

namespace {

class LeaderboardsStory : public Story {
 protected:
  // The boards are reached through the player's own profile. The driver is returned so that a test
  // can continue the chain.
  Driver& OpenBoards() { return player.Tap("HudPlayerInfoMediator/p_btn_avatar").Tap("_leaderBoardButton"); }
};

TEST_F(LeaderboardsStory, FromATileToItsRankingAndToAPlayerAndAnAlliance) {
  OpenBoards()
      .Tap("LeaderBoardKindomUIMediator/[leaderboard_solo_battle]")
      .Sees("p_text_my_rank", "Your place: 1");
  // A ranking within one kingdom has no column for zones, while that of all kingdoms does.
  player.SeesNo("RankDetailUIMediator/[id_zone]").Tap("RankDetailUIMediator/[[RTB]Merlin]");
  player.Sees("LeaderBoardPlayerDetailsUIMediator/[Round Table]")
      .Tap("LeaderBoardPlayerDetailsUIMediator/p_btn_view");
  player.SeesNo("LeaderBoardPlayerDetailsUIMediator").Sees("PlayerProfileOtherUIMediator/[Merlin]").Back();
  player.Tap("RankDetailUIMediator/[[RTB]Merlin]").Tap("LeaderBoardPlayerDetailsUIMediator/p_btn_chat");
  player.Sees("ContactsChatUIMediator").Back();
  // The ranking must still be open beneath after a visit to the profile and another to the chat.
  player.Sees("RankDetailUIMediator/[[RTB]Merlin]").Tap("RankDetailUIMediator/p_comp_btn_close");
  player.Tap("LeaderBoardKindomUIMediator/[leaderboard_alliance_kills]")
      .Tap("RankDetailUIMediator/[[TWC]Thornwood Coven]");
  player.Sees("ViewAllianceUIMediator/[*Thornwood Coven*]").Back().Sees("RankDetailUIMediator");
}

TEST_F(LeaderboardsStory, ARankingShowsItsOwnPlacesThoughAnEarlierOneAnswersLater) {
  // The answer for the alliances is held back until another ranking is open. It must not fill that
  // one with alliances.
  OpenBoards().Hurry("Rank:GetAllianceRank").Tap("LeaderBoardKindomUIMediator/[leaderboard_alliance_kills]");
  player.Tap("RankDetailUIMediator/p_comp_btn_close");
  player.Tap("LeaderBoardKindomUIMediator/[leaderboard_solo_commander]").Calm();
  player.SeesNo("RankDetailUIMediator/[*Thornwood Coven]").Tap("RankDetailUIMediator/[[RTB]Merlin]");
  // The value in the details is compared with the second row of the ranking still open beneath, so
  // no number needs to be fixed here. For commanders it is labelled as a level, not as power.
  player.Sees("p_text_power", "id_level").Sees("p_value_power", player.Read("RankDetailUIMediator/p_value_1#2"));
}

TEST_F(LeaderboardsStory, TheBoardOfAllKingdomsLeavesThatOfTheKingdomAsItWas) {
  OpenBoards().Tap("p_btn_world").Sees("LeaderBoardWorldUIMediator/[Z2]");
  player.Tap("LeaderBoardWorldUIMediator/[leaderboard_solo_battle]").Sees("RankDetailUIMediator/[id_zone]");
  // The same player is first in his own kingdom but second among all, which tells the two rankings
  // apart.
  player.Sees("p_text_my_rank", "Your place: 2").Tap("RankDetailUIMediator/p_comp_btn_close");
  player.Tap("LeaderBoardWorldUIMediator/p_comp_btn_close").SeesNo("[Z2]");
  // One title belongs to the window and eight to its tiles, so none was lost or doubled.
  EXPECT_EQ(player.Count("LeaderBoardKindomUIMediator/p_text_title"), 1 + 8);
  player.Sees("LeaderBoardKindomUIMediator/[[RTB]Lord5001]");
}

}  // namespace
