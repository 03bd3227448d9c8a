// Squads and potentials, by taps.
#include "features/beast/beast_story.h"

TEST_F(BeastStory, AnAssignedBeastLearnsAPotentialThatWasMadeForIt) {
  AtAltar("study").Tap("p_btn_slot[Predator]").Tap("BeastPotentialSquadAssignUIMediator/p_btn_assign");
  player.Tap("p_base_item_atlas/p_item_slot#2")
      .Tap("p_btn_forge_2")
      .Tap("p_btn_operatiion")
      .Sees("[beast_equipped]");
  player.Tap("p_comp_btn_back_full_screen").Sees("p_left_case_1", "*Attack +2.0%*");
  EXPECT_EQ(Owned("item_beast_essence"), 6);
  // This squad has no drawing to forge from, so the window says so and offers no way on.
  player.Tap("p_btn_slot[Charger]")
      .Sees("BeastPotentialSquadAssignUIMediator/[beast_squad_no_drawing]")
      .SeesNo("BeastPotentialSquadAssignUIMediator/p_btn_go_to");
}

TEST_F(BeastStory, ALearnedPotentialIsRaisedWithDiamondsAndItsBeastReplaced) {
  const int64_t diamonds = Diamonds();
  AtAltar("study")
      .Tap("p_btn_slot[Guardian]")
      .Tap("p_btn_enhance_1")
      .Tap("ResourceNotEnoughMediator/p_btn_confirm");
  player.Sees("ItemViewUpgradeUIMediator")
      .Tap("p_btn_continue")
      .Sees("p_text_name_top_right", "Guardian's instinct II");
  // Five diamonds make up for what is lacking, and they are taken once the player has agreed.
  EXPECT_EQ(Diamonds(), diamonds - 5);
  player.Tap("p_content_left/p_btn_replace")
      .Tap("p_btn_candidate[Stegosaurus]")
      .Tap("BeastPotentialSquadAssignUIMediator/p_btn_replace");
  // What the former beast had learned brings the squad nothing once the Stegosaurus has taken its
  // place.
  player.Tap("p_comp_btn_back_full_screen").Sees("[id_no_benefits]");
}

TEST_F(BeastStory, WhoHasJustJoinedASquadStaysWhenTheOneBeforeIsRemoved) {
  AtAltar("study").Tap("p_btn_slot[Guardian]").Tap("p_content_left/p_btn_replace");
  player.Hurry("BeastStudy:Assign").Tap("p_btn_candidate[Stegosaurus]");
  player.Tap("BeastPotentialSquadAssignUIMediator/p_btn_replace").Back();
  // The window still offers to dismiss the former beast, whose replacement is under way. The
  // dismissal must not hit the Stegosaurus that has just joined.
  player.Tap("p_content_left/p_btn_replace").Tap("p_btn_dismiss").Calm();
  player.Sees("p_btn_candidate[Stegosaurus]", "*In the squad*");
}

TEST_F(BeastStory, ASparePotentialStaysChosenWhileNotesArriveAndIsRaised) {
  const int64_t learned = Beast("stegosaurus").i_study;
  AtAltar("study").Tap("p_btn_slot[Guardian]").Tap("p_owner_item_atlas/p_item_slot#2");
  // The missing remove button shows that this is the spare potential and not the one that the
  // beast has learned.
  player.Sees("p_text_name_top_right", "Guardian's mastery").SeesNo("p_btn_remove");
  // Writing this row refreshes the page from outside. The choice must survive it, or the next tap
  // would raise another potential than the one that was chosen.
  player.Put("beast_altar", Json::Object({{"uid", Uid()}, {"study_exp", 5'000}}));
  player.Sees("p_text_name_top_right", "Guardian's mastery").Tap("p_btn_enhance_2").Tap("p_btn_continue");
  player.Sees("p_text_name_top_right", "Guardian's mastery I").SeesNo("p_btn_remove");
  // The beast still has the potential it had before, for it was the spare one that was raised.
  EXPECT_EQ(Beast("stegosaurus").i_study, learned);
}

TEST_F(BeastStory, WhoeverBreaksDownAPotentialThatWasJustReplacedHearsOfIt) {
  AtAltar("study").Tap("p_btn_slot[Guardian]").Tap("p_owner_item_atlas/p_item_slot#2");
  // The replacement is still under way when the potential in the first slot is picked to be broken
  // down. By the time of the confirmation it is no longer the one in place, and the player has to
  // be told instead of losing something else.
  player.Hurry("BeastStudy:").Tap("p_content_right/p_btn_replace").Tap("p_owner_item_atlas/p_item_slot#1");
  player.Tap("p_btn_decompose").Wait(1s).Tap("ItemDecomposeUIMediator/p_btn_confirm").Calm();
  player.Sees("[toast_item_replaced_meanwhile]");
}

TEST_F(BeastStory, TheStoreAwakensAndSellsPotentials) {
  const int64_t diamonds = Diamonds();
  AtAltar("study").Tap("p_btn_potential").Tap("p_btn_plus_currency").Close("ResourceUseOrBuyUIMediator");
  player.Tap("item_potential_defense_mastery_0").Tap("p_btn_wake");
  player.Tap("ResourceNotEnoughMediator/p_btn_confirm")
      .Sees("[beast_potential_awakened_title]")
      .Tap("p_btn_confirm");
  // The five diamonds pay for the awakening; closing the currency window before it has cost
  // nothing.
  EXPECT_EQ(Diamonds(), diamonds - 5);
  player.Sees("p_text_item_name_main", "Guardian's mastery I")
      .Tap("item_potential_defense_mastery_0")
      .Tap("p_btn_sell");
  player.Type("p_input_count", "2")
      .Tap("BeastPotentialSellUIMediator/p_btn_sell")
      .Sees("p_value_study_exp", "400");
  EXPECT_EQ(Owned("item_potential_defense_mastery_0"), 1);
  player.Tap("p_btn_handbook").Sees("[Hunter's mastery III]");
}

TEST_F(BeastStory, NewsOfAPotentialDoNotFollowThePlayer) {
  AtAltar("study").Tap("p_btn_slot[Predator]").Tap("BeastPotentialSquadAssignUIMediator/p_btn_assign");
  player.Tap("p_base_item_atlas/p_item_slot#2").Hurry("BeastStudy:").Tap("p_btn_forge_2").Back();
  // The page is left before the answer arrives. The extra second gives a late window time to show
  // up, so that its absence means something.
  player.SeesNo("p_btn_forge_2").Calm().Wait(1s).SeesNo("ItemViewForgeUIMediator");
}
