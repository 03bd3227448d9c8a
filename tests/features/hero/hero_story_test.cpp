// Heroes are summoned, composed, raised, seated and dismissed, by taps.
#include "features/hero/hero_story.h"
#include "data/config/hero.h"
#include "data/config/hero_recruit.h"
#include "data/config/items.h"
#include "data/db/package.h"
#include "game/driver/screen_reading.h"
#include "game/features/hero/parts/hero_skeleton.h"
#include "game/features/hero/summon/summon_items.h"
#include "game/features/player/player_module.h"
#include "game/ui/restart_dialogs.h"

namespace {

// The result of the lookup is dereferenced at once, so the window must be open before this is
// called. The figure belongs to the window and should not be used after that has closed.
HeroSkeletonController& FigureOf(const char* window) {
  return *UIManager::Instance()
              .FindUIMediator<UIMediator>(window)
              ->Object()
              .GetInChildren<HeroSkeletonController>();
}

}  // namespace

// One free card, then ten that are watched to the end, then ten that are skipped, until the
// letters run out. The free button has to give way to a countdown of just under eight hours.
TEST_F(HeroStory, SummonedCardsTurnOneAfterAnotherAndEachHeroMakesHisEntry) {
  AtHall("city_building_hero_summon").Tap("p_comp_free").Sees("p_btn_continue").Tap("p_btn_continue");
  player.Tap("p_comp_btn_back_full_screen")
      .Sees("_textFreeCd", "Cooldown left: 07:59:*")
      .SeesNo("p_comp_free");
  player.Tap("p_pool[The tavern]/p_comp_ten_times").Sees("p_btn_skip");
  // This condition also acts: whenever a hero's entry offers to continue, it taps and returns
  // false, so that the screen is judged afresh at the next poll and not in the middle of a change.
  const auto haveTurned = [&] {  // a hero's entry covers the button
    if (player.Count("p_btn_continue") > 0) {
      player.Tap("p_btn_continue");
      return false;
    }
    // Both halves are needed: the button for skipping must be gone and the one for another round
    // must be there, or a moment between two cards could pass for the end.
    return player.Count("p_btn_skip") == 0 && player.Count("p_comp_again") > 0;
  };
  player.Until("all cards have turned", haveTurned, 90s);
  // The second round of ten is paid here; the pauses leave the buttons time to settle before they
  // are tapped again.
  player.Wait(3s).Tap("p_comp_again").Sees("p_btn_skip").Tap("p_btn_skip").SeesNo("p_btn_skip").Wait(3s);
  player.Tap("p_comp_again").Sees("[toast_hero_insufficient_recruit_items]").Back();  // letters are on offer
  player.Tap("p_comp_btn_back_full_screen").Tap("p_btn_more").Sees("[hero_type_rare]");
}

// Both summons are tapped before either result has been looked at. The results are told apart by
// their buttons: a single card offers only to continue, ten cards can be skipped. So the skip
// button must stay away until the first result has been closed.
TEST_F(HeroStory, OfTwoSummonsInARowTheFirstOneIsSeenFirst) {
  AtHall("city_building_hero_summon").Hurry().Tap("p_comp_free").Tap("p_pool[The tavern]/p_comp_ten_times");
  player.Calm().Sees("p_btn_continue").Wait(3s).SeesNo("p_btn_skip").Tap("p_btn_continue").Sees("p_btn_skip");
}

// A player who taps on at the place of the skip button must not pay for another round. The test
// checks this by clicking, and then by comparing where the buttons lie.
TEST_F(HeroStory, WhoeverClicksOnBuysNoMoreCards) {
  const auto place = [](const char* window, const char* button) {
    return ScreenReading::RectOnScreen(*UIManager::Instance().FindGameObject(window, button));
  };
  Own("item_hero_letter", 100);
  AtHall("city_building_hero_summon").Sees("p_comp_ten_times");
  const engine::Rect summon = place("HeroicSummonMainUIMediator", "p_comp_ten_times");
  player.Tap("p_pool[The tavern]/p_comp_ten_times").Sees("p_btn_skip");
  const engine::Rect skip = place("HeroicSummonResultUIMediator", "p_btn_skip");
  for (int click = 0; click < 10; ++click) {
    // Rectangles and taps count their height from opposite edges of a screen 720 high, so a centre
    // at y = 100 is tapped at 620.
    player.TapAt({skip.Center().x, 720 - skip.Center().y}).Wait(400ms);
  }
  // Of 100 letters the one round paid on purpose took ten. A second round, bought by a stray
  // click, would leave 80.
  EXPECT_EQ(Owned("item_hero_letter"), 90);
  const engine::Rect again = ScreenReading::RectOnScreen(*engine::FindActive("p_comp_again"));
  EXPECT_FALSE(again.Overlaps(skip)) << "a hand is not that steady";
  // The button for another round must end to the left of where the summon button begins. Comparing
  // heights would prove nothing, as scrolling changes them.
  EXPECT_LT(again.XMax(), summon.x) << "the pools can be scrolled to any height";
}

// Within 300 ms of the tap the button must be gone, before a second tap could pay for ten more
// cards.
TEST_F(HeroStory, AgainTurnsToItsCardsBeforeItCanBePaidTwice) {
  Own("item_hero_letter", 100);
  AtHall("city_building_hero_summon").Tap("p_pool[The tavern]/p_comp_ten_times").Tap("p_btn_skip");
  player.Tap("p_comp_again").Wait(300ms);
  EXPECT_EQ(player.Count("p_comp_again"), 0);
}

TEST_F(HeroStory, APoolLeavesTheListWithTheLastSecondOfItsWeek) {
  AtHall("city_building_hero_summon").Sees("p_pool[Festival of stars]");
  const auto& pools = ModuleRefer::HeroModule().SummonItems();
  // The iterator is dereferenced below without a check; that the festival was seen in the list
  // beforehand is what vouches for a pool with a period.
  const auto festival = std::ranges::find_if(pools, [](const auto& pool) { return pool->IsPeriod(); });
  // The clock stops two seconds short of the end: with 600 seconds remaining it skips 598. The
  // pool must still be listed then, and the five seconds of waiting carry it past its end while
  // the list stays open.
  player.Skip(std::chrono::seconds((*festival)->RemainTime() - 2)).Sees("p_pool[Festival of stars]");
  player.Wait(5s).SeesNo("p_pool[Festival of stars]").Sees("p_pool[The tavern]");
}

TEST_F(HeroStory, AHeroAnswersATapAndAChipStandsStillUntilItIsComposed) {
  AtHall("city_building_heroes").Sees("p_hero_preview");
  HeroSkeletonController& figure = FigureOf("HeroMainUIMediator");
  // The figure exists before its animation does, so the test waits for the animation before it
  // reads a state from it.
  player.Until("he has come", [&] { return static_cast<bool>(figure.SkeletonAnimation()); });
  player.Tap("p_hero_preview");
  // The state is read straight after the tap, since the answer to it is short: three seconds later
  // the figure must be idle again.
  EXPECT_EQ(figure.SkeletonAnimation()->StateName(), "Click");
  player.Wait(3s);
  EXPECT_EQ(figure.SkeletonAnimation()->StateName(), "Idle");

  player.Tap("[hero_recruitment_chip]").Sees("_valueFragment", "23/20");
  // A speed of 0 is how a chip's figure stands still, and 1 is how a composed hero moves. The
  // animation is tested for null at each poll because the figure may be without one while it
  // changes.
  player.Until("the figure is frozen",
               [&] { return figure.SkeletonAnimation() && figure.SkeletonAnimation()->speed == 0; });
  player.Tap("p_btn_synthesize").Wait(4s).Tap("p_btn_continue").Sees("p_hero_preview", "*Cipher*");
  player.Until("she moves",
               [&] { return figure.SkeletonAnimation() && figure.SkeletonAnimation()->speed == 1; });

  const int64_t experience = Amount("resource_hero_exp");
  player.Tap("p_btn_level_up").Tap("[hero_upgrade_5_levels]").Tap("HeroUpgradeUIMediator/p_btn_level_up");
  player.Sees("[hero_level_up_success]").Tap("p_btn_confirm");
  // Five levels cost 60 * 2 * 6 * 5 = 3,600 experience in all. The amount is compared once the
  // success message has been seen, when the payment has arrived.
  EXPECT_EQ(Amount("resource_hero_exp"), experience - 60 * 2 * 6 * 5);
  // Experience is topped up so that the second five levels can't fail for want of it. Two rounds
  // of five make level 11, so the composed hero began at level 1.
  player.Put("hero_parliament", Json::Object({{"uid", Uid()}, {"hero_xp", 100'000}}));
  player.Tap("HeroUpgradeUIMediator/p_btn_level_up").Tap("p_btn_confirm").Tap("p_comp_btn_back_full_screen");
  player.Sees("p_hero_preview", "*Cipher*11*");  // five levels again

  player.Tap("p_btn_handbook").Tap("p_hero_cell[Zahra]").Sees("p_hero_preview", "*Zahra*15*");
  player.Tap("p_btn_next").Sees("p_hero_preview", "*Bjorn*");
}

// The gain shown before dismissing must be what is paid out. Lowering the chips to 5 lowers it by
// 180, from 3,760 to 3,580, and of 14 chips 9 must be left.
TEST_F(HeroStory, HeroesAndChipsAreDismissedForExperience) {
  const int64_t experience = Amount("resource_hero_exp");
  AtHall("city_building_heroes")
      .Tap("p_btn_add_res")
      .Tap("p_btn_bottom_goto")
      .Sees("HeroDecomposeUIMediator");
  player.Tap("p_hero_cell[Level 3]").Tap("p_hero_cell[14/10]").Sees("_valueGain", "3,760");
  player.Type("p_table_chosen/p_input_count", "5").Sees("_valueGain", "3,580");
  // The gain falls back to 0 when the selection is gone; waiting for that keeps the amounts below
  // from being read too early.
  player.Tap("p_btn_dismantle").Tap("[id_uppercase_confirm]").Sees("_valueGain", "0");
  EXPECT_EQ(Amount("resource_hero_exp"), experience + 3580);
  EXPECT_EQ(Owned("item_hero_chip_bjorn"), 9);

  // The hero of level 6 calls for a confirmation before he can be chosen. Once it is given, the
  // next tap on him has to count, with 4,400 as his gain.
  player.Wait(3s).Tap("p_hero_cell[Level 6]").Sees("[hero_dismiss_confirm]").Tap("[id_uppercase_confirm]");
  player.Tap("p_hero_cell[Level 6]").Sees("_valueGain", "4,400");
}

// Ten experience are too few for a level, which opens the way to more. That way leads to the
// dismissal of the very hero whose upgrade window lies underneath, so going back must pass over
// that window to the main one.
TEST_F(HeroStory, AHeroWhoIsDismissedOnTheWayToMoreExperienceIsNotRaised) {
  player.Put("hero_parliament", Json::Object({{"uid", Uid()}, {"hero_xp", 10}}));
  AtHall("city_building_heroes")
      .Tap("p_hero_cell[Level 3]")
      .Tap("p_btn_level_up")
      .Tap("[id_uppercase_get_more]");
  player.Tap("p_btn_bottom_goto")
      .Tap("p_hero_cell[Level 3]")
      .Tap("p_btn_dismantle")
      .Tap("[id_uppercase_confirm]");
  player.Wait(3s)
      .Tap("p_comp_btn_back_full_screen")
      .Sees("HeroMainUIMediator")
      .SeesNo("HeroUpgradeUIMediator");
}

// Two upgrades of one hero are ordered in a hurry, and another hero's window is open by the time
// they are answered. Neither the success message nor the new level may appear in that window.
TEST_F(HeroStory, AHigherLevelIsShownOnlyForTheHeroWhoHasReachedIt) {
  AtHall("city_building_heroes").Tap("p_hero_cell[Level 3]").Tap("p_btn_level_up");
  player.Hurry().Tap("HeroUpgradeUIMediator/p_btn_level_up").Back();
  player.Tap("p_btn_level_up").Tap("[hero_upgrade_5_levels]").Tap("HeroUpgradeUIMediator/p_btn_level_up");
  player.Back();  // five levels would cost more after the first one
  player.Tap("p_hero_cell[Level 11]").Tap("p_btn_level_up").Sees("HeroUpgradeUIMediator").Calm();
  player.Sees("[hero_upgrade_1_level]").SeesNo("[hero_level_up_success]").Back();
  // The missing level 3 shows that the first order went through. Level 9 would be 3 + 1 + 5, so
  // its absence shows that the second was refused and the hero stands at 4.
  player.Sees("HeroMainUIMediator").SeesNo("p_hero_cell[Level 3]").SeesNo("p_hero_cell[Level 9]");
}

// A seat is passed on, emptied and filled again, and the skill must come and go with the one who
// holds it: [Attack] is there with Honjo and gone with nobody.
TEST_F(HeroStory, TheCouncilIsSeatedAndItsSkillsAreUsed) {
  AtHall("city_building_hero_council").Tap("p_btn_slot[Captain]").Sees("p_btn_relieved");
  player.Tap("p_btn_hero_slot[Honjo]").Tap("p_btn_replace").SeesNo("HeroicParliamentAssignUIMediator");
  player.Sees("p_btn_slot[Captain]", "*Honjo*").Sees("[Attack]");
  player.Tap("p_btn_slot[Captain]").Tap("p_btn_relieved").Tap("[id_uppercase_confirm]");
  player.Sees("p_btn_slot[Captain]", "*Nobody*").SeesNo("[Attack]");
  // The seat's window is opened anew while the order to assign is still under way. After the
  // answer it must offer to relieve him, not to assign him once more.
  player.Tap("p_btn_slot[Captain]").Hurry().Tap("p_btn_assign").Back().Tap("p_btn_slot[Captain]").Calm();
  player.Sees("p_btn_relieved").Back().Sees("p_btn_slot[Captain]", "*Honjo*");  // not offered to him again

  // One skill is refused as no research is running, the other succeeds. The steward's seat must
  // then show a countdown between 07:50 and 07:59.
  player.Tap("[Quick study]").Tap("p_btn_use").Sees("[toast_hero_skill_no_research]").CloseWindows();
  AtHall("city_building_hero_council").Tap("[Harvest]").Tap("p_btn_use").Sees("[hero_skill_gains]");
  player.Tap("[id_uppercase_confirm]").Wait(3s).Sees("p_btn_slot[Steward]", "*07:5*");
}

// Hurry names only the order that replaces, so the seat's window is opened again before that order
// is answered. Relieving then means the captain who was shown, and Honjo, who has taken the seat
// in the meantime, must keep it.
TEST_F(HeroStory, WhoHasJustBeenSeatedIsNotRelievedInAnothersPlace) {
  AtHall("city_building_hero_council").Tap("p_btn_slot[Captain]").Hurry("Hero:ParliamentTitleReplace");
  player.Tap("p_btn_hero_slot[Honjo]").Tap("p_btn_replace").Back().Tap("p_btn_slot[Captain]");
  player.Tap("p_btn_relieved").Tap("[id_uppercase_confirm]").Calm().Back();
  player.Sees("p_btn_slot[Captain]", "*Honjo*");
}

TEST_F(HeroStory, ASkillIsLeftAloneOnceItsSeatHasPassedToAnother) {
  // The training gives the skill something to shorten; without it, using the skill could not
  // succeed.
  player.TapBuilding("barracks").Tap("city_building_training").Tap("p_btn_train").CloseWindows();
  AtHall("city_building_hero_council").Tap("p_btn_slot[Captain]").Hurry("Hero:ParliamentTitleReplace");
  player.Tap("p_btn_hero_slot[Honjo]").Tap("p_btn_replace").Back().Tap("[Drill]");
  // The skill is tapped while its text still promises half an hour, and by the time of the answer
  // the seat is Honjo's, whose skill gives an hour and a half. The first tap must not spend his
  // skill; the second, made with the new text in view, does.
  player.Sees("_textSkill", "*by 0.5 h*").Tap("p_btn_use").Calm().Sees("_textSkill", "*by 1.5 h*");
  player.Tap("p_btn_use").Sees("[hero_skill_shortened]");
}

// The answer arrives while the mail is open. The second of waiting gives the message a chance to
// appear too early; it must hold back until the mail is closed.
TEST_F(HeroStory, WhatASkillHasDoneIsToldOnceThePlayerIsFree) {
  player.TapBuilding("barracks").Tap("city_building_training").Tap("p_btn_train").CloseWindows();
  AtHall("city_building_hero_council").Tap("[Drill]").Hurry("Hero:").Tap("p_btn_use").CloseWindows();
  player.Tap("[Mail]").Calm().Wait(1s).SeesNo("[hero_skill_shortened]").Back().Sees("[hero_skill_shortened]");
}

// The builder is composed first, as the seat needs someone to be assigned, and the construction is
// started before his skill is used, as the skill needs something to shorten.
TEST_F(HeroStory, AComposedBuilderShortensTheConstructionUnderWay) {
  AtHall("city_building_heroes").Tap("[hero_recruitment_chip]").Tap("p_btn_synthesize").Wait(4s);
  player.Tap("p_btn_continue").CloseWindows();
  player.TapBuilding("barracks").Tap("city_building_upgrade").Tap("p_btn_build").CloseWindows();
  AtHall("city_building_hero_council").Tap("p_btn_slot[Builder]").Tap("p_btn_assign").Tap("[Many hands]");
  player.Tap("p_btn_use").Sees("[hero_skill_shortened]").Sees("_valueBenefit0", "01:*");
  player.Sees("_valueBenefit1", "00:*");
}

// The summon is left before its answer comes, and the mail is open when it does. The cards may not
// break in on the mail, yet they must not be lost either: they follow as soon as it is closed.
TEST_F(HeroStory, WhoLeavesBeforeTheAnswerStillSeesWhoHasCome) {
  AtHall("city_building_hero_summon").Hurry("Hero:").Tap("p_comp_free").Back().Tap("[Mail]").Calm();
  player.Wait(1s).SeesNo("HeroicSummonResultUIMediator").Back().Sees("HeroicSummonResultUIMediator");
}

// Here the game itself is restarted before the answer. Nothing that the old run remembered can
// show the cards, so the new one has to learn of them by itself.
TEST_F(HeroStory, WhoMissesHisSummonThroughARestartStillSeesWhoHasCome) {
  AtHall("city_building_hero_summon").Hurry("Hero:").Tap("p_comp_free").Wait(1s);
  Utils::RestartGame();
  // Without a game that has come up again the next step would mean nothing, so the test ends here
  // on failure.
  ASSERT_TRUE(LeavesAndArrives());
  player.Calm().Sees("HeroicSummonResultUIMediator");
}

// Cards that have not all turned are shown again after a restart, and they outlast a lost
// connection as well. Once they have been skipped, another restart must not bring them back.
TEST_F(HeroStory, SummonedHeroesAreToldOfUntilAllCardsHaveTurned) {
  const auto restart = [] {
    Utils::RestartGame();
    return LeavesAndArrives();
  };
  AtHall("city_building_hero_summon").Tap("p_pool[The tavern]/p_comp_ten_times").Sees("p_btn_skip");
  ASSERT_TRUE(restart());
  player.Sees("p_btn_skip").Until("the game is connected", &IsConnected);
  server.Control("gate", Json::Object({{"action", "drop"}, {"uid", Uid()}}));  // this closes all windows
  // The loss has to be noticed first, or the old connection would be taken for the new one and the
  // test would go on too soon.
  player.Until("the loss is noticed", [] { return !IsConnected(); }).Until("it is back", &IsConnected);
  player.Tap("p_btn_skip").SeesNo("p_btn_skip");
  ASSERT_TRUE(restart());
  // The pause after connecting matters: straight away the window would be absent in any case.
  player.Until("the game is connected", &IsConnected).Wait(3s).SeesNo("HeroicSummonResultUIMediator");
}

// What holds for a summon holds for composing from chips too: the news waits behind the mail and
// then names the hero.
TEST_F(HeroStory, WhoLeavesBeforeTheAnswerStillHearsWhomHeHasCalled) {
  AtHall("city_building_heroes").Tap("[hero_recruitment_chip]").Hurry("Hero:").Tap("p_btn_synthesize").Back();
  player.Tap("[Mail]").Calm().Wait(1s).SeesNo("InventoryManifestMediator").Back();
  player.Sees("InventoryManifestMediator/[*Cipher*]");
}

// The hero comes from the server while the summon window is open, just as if he had been summoned
// there. The seat's window, reached by going back, must know him without being loaded anew.
TEST_F(HeroStory, ASummonedHeraldIsSeatedAtOnceAndCallsReservists) {
  AtHall("city_building_hero_council").Tap("p_btn_slot[Herald]").Tap("p_btn_goto");
  player.Sees("HeroicSummonMainUIMediator");
  player.Put("hero", Json::Object({{"uid", Uid()},
                                   {"hero_id", 900},
                                   {"i_hero", ConfigRefer::HeroConfig().s2i("zahra")},
                                   {"i_hero_main", ConfigRefer::HeroMainConfig().s2i("zahra_1")}}));
  // The amount is noted before the skill is used, and only a rise is asked for, so the test does
  // not depend on how many reservists a call brings.
  const int64_t reservists = Amount("resource_reservist");
  player.Tap("p_comp_btn_back_full_screen").Tap("p_btn_slot[Herald]").Tap("p_btn_assign");
  player.Tap("[Call to arms]");
  player.Tap("p_btn_use").Sees("[hero_skill_gains]");
  EXPECT_GT(Amount("resource_reservist"), reservists);
}
