// What the seasoned player does in the alliance that he leads.
#include "data/db/package.h"
#include "data/db/user_job.h"
#include "engine/input/input.h"
#include "framework/core/server_time.h"
#include "game/base/module_refer.h"
#include "game/base/red_point_events.h"
#include "game/features/alliance/alliance_module.h"
#include "game/features/alliance/help/speed_up_kinds.h"
#include "game/features/alliance/symbol/alliance_symbol.h"
#include "game/features/player/player_module.h"
#include "game/ui/hud_red_point_id.h"
#include "support/story.h"

using namespace std::chrono_literals;

// Plays the leader of an alliance whose members, settings, announcements and calls for help change
// while earlier commands are still running or while others act on the same rows. Hurry lets the
// player go on before a command is answered, KeepBusy puts a command in front of the next one, and
// Calm lets the waiting ones finish. Results are read from the windows and from Table(), which
// fetches the player's alliance on each call. Faults on the server stand for lost or refused
// answers.
class LeadingStory : public Story {
 protected:
  Driver& OpenMembers() { return player.Tap("p_btn_alliance").Tap("p_tab_2_nml"); }
  Driver& OpenManagement() { return player.Tap("p_btn_alliance").Tap("p_tab_3_nml"); }
  static constexpr const char* BackButton = "p_comp_btn_back_full_screen";
  Driver& Confirm() { return player.Tap("[id_uppercase_confirm]"); }
  static const AllianceDatabaseCell& Table() { return *ModuleRefer::PlayerModule().Alliance(); }
  /// One command runs at a time: others wait until Calm.
  Driver& KeepBusy() {
    // Hurry has to come before the message is sent, or the driver would wait for it and nothing
    // would be left to queue behind.
    player.Hurry("Alliance:EditAlliancePublicMsg");
    ModuleRefer::AllianceModule().SendEditAlliancePublicMessage(Table().alliance_id, "Busy", {});
    return player;
  }
};

TEST_F(LeadingStory, MembersAreManagedAndLogged) {
  OpenMembers().Sees("p_notification_2", "1").Tap("p_group_header[R0]").Tap("p_member_slot#2");
  player.Tap("p_btn_approve").SeesNo("AllianceMemberUIMediator").SeesNo("p_notification_2");
  // The same toast is expected in the tests below, where the applicant withdraws or another
  // officer decides.
  EXPECT_EQ(player.Count("[toast_alliance_application_closed]"), 0) << "he has decided himself";
  // Promotion, demotion and removal each ask first, so each Confirm answers the tap before it. The
  // demotion undoes the promotion before Bors is removed.
  player.Tap("p_group_header[R2]").Sees("p_text_status_online[Bors]").Tap("[Bors]").Tap("p_btn_promote");
  Confirm().Tap("p_btn_demote");
  Confirm().Tap("p_btn_kick_out");
  Confirm().SeesNo("AllianceMemberUIMediator").SeesNo("[Bors]");

  player.Tap("p_tab_3_nml").Tap("p_btn_invite").Type("p_comp_text_input_field", "bors").Tap("p_btn_search");
  player.Tap("[Bors]").Tap("[id_uppercase_yes]").Sees("[toast_alliance_invite_success_desc]");
  // A second tap on somebody who has just been invited must not ask again.
  player.Tap("[Bors]").SeesNo("MessageBoxTwoMediator").Tap(BackButton);
  player.Tap("p_btn_log")
      .Tap("p_tab_2_nml")
      .Sees("[* invited Bors.]")
      .Sees("[* removed Bors from the alliance.]");
  // An entry of the log is also a way to the members: the log closes and their groups appear.
  player.Tap("[* promoted Bors.]").SeesNo("AllianceLogUIMediator").Sees("p_group_header[R5]");
}

TEST_F(LeadingStory, ARankThatAnotherOfficerHasChangedIsNotChangedUnseen) {
  const auto setRank = [this](const char* title) {
    player.As("Merlin", "Alliance:SetMemberRank",
              Json::Object({{"alliance_id", Table().alliance_id}, {"member_uid", 103}, {"title", title}}));
  };
  const auto rank = [] {
    return ModuleRefer::AllianceModule().GetMemberTitle(ModuleRefer::PlayerModule().AllianceID(), 103);
  };
  OpenMembers().Tap("p_group_header[R2]").Tap("p_member_slot[Bors]").Tap("p_btn_promote");
  // Bors goes from rank 2 to 3 through Merlin while the player's own question about the same step
  // is open. The confirmation then has nothing left to do and must not complain.
  setRank("3");
  Confirm().Wait(1s).SeesNo("MessageBoxOneMediator");
  EXPECT_EQ(rank(), 3) << "both wanted the same";
  player.Tap("p_btn_promote");
  // The player was asked about a promotion from rank 3, but Merlin has made it 1. Confirming must
  // change nothing, so the rank stays 1.
  setRank("1");
  Confirm().Sees("[Bors has another rank by now*]");
  EXPECT_EQ(rank(), 1);

  player.Tap("p_btn_promote");
  // With this fault the player doesn't learn of Merlin's change, so his own check can't catch it.
  // The refusal has to come with the answer, and therefore has another wording and a message box.
  server.Faults(R"([{"kind": "miss"}])");  // he can't know it yet
  setRank("3");
  Confirm();
  server.Faults("[]");
  player.Sees("MessageBoxOneMediator/[This member has another rank by now.]").Tap("[id_uppercase_ok]");

  player.Tap("p_btn_promote");
  // The member can also be gone by the time the question is answered.
  player.As("Bors", "Alliance:LeaveAlliance", Json::Object({{"alliance_id", Table().alliance_id}}));
  Confirm().Sees("[Bors left the alliance.]");
}

TEST_F(LeadingStory, ASearchWaitsForThePageThatIsOnItsWay) {
  OpenManagement();
  server.Faults(R"([{"kind": "cut", "match": "Alliance:SearchUser"}])");  // it is asked for again
  // Impatient frames go on without waiting for the search, so both Enter keys fall into the time
  // when its page is still on the way.
  player.Frames().SetImpatient(true);
  player.Tap("p_btn_invite").Tap("p_comp_text_input_field");
  engine::InputQueue::Type("alwen");
  for (int i = 0; i < 2; ++i) {
    engine::InputQueue::KeyDown(engine::Key::Enter);
  }
  player.Wait(100ms);
  // The fault must end before the result is expected, or the repeated request would be cut as
  // well.
  server.Faults("[]");
  player.Frames().SetImpatient(false);
  player.Sees("AllianceInviteMemberItem/[Alwen]");
  // Two Enter keys and a repeated request could each add the same person again, so Alwen has to be
  // counted.
  EXPECT_EQ(player.Count("AllianceInviteMemberItem"), 1);
}

TEST_F(LeadingStory, WhoeverLeavesIsNoApplicant) {
  OpenMembers().Tap("p_group_header#4").Tap("p_member_slot[Bors]").Sees("p_btn_kick_out");
  player.As("Bors", "Alliance:LeaveAlliance", R"({"alliance_id": 1})");
  // Somebody who has left is no member, yet he hasn't applied either. The open window must drop
  // the officer's button without offering the approval instead.
  player.SeesNo("p_btn_kick_out").Sees("p_btn_send_mail").SeesNo("p_btn_approve");
  player.Tap("p_btn_player_details").Tap("_allianceInviteButton").Sees("MessageBoxTwoMediator/[*Bors*]");
}

TEST_F(LeadingStory, NothingIsLeftToDecideAboutWhoHasWithdrawnHisApplication) {
  OpenMembers().Tap("p_group_header[R0]").Tap("p_member_slot[Malwyn]").Sees("p_btn_approve");
  player.As("Malwyn", "Alliance:RevokeApply", R"({"alliance_id": 1})").SeesNo("p_btn_approve");
  player.Sees("[toast_alliance_application_closed]");
}

TEST_F(LeadingStory, WhoeverLooksAtAnApplicantReadsThatAnotherOfficerWasFaster) {
  OpenMembers().Tap("p_group_header[R0]").Tap("p_member_slot[Malwyn]").Sees("p_btn_approve");
  // The uid is that of the first application in the list, which has to be Malwyn's for the open
  // window to react.
  const int64_t applicant = ModuleRefer::AllianceModule().GetAllApplyMember(Table().alliance_id).front()->uid;
  player.As("Merlin", "Alliance:DenyOrAcceptApplyByAlliance",
            Json::Object({{"alliance_id", 1}, {"apply_uid", applicant}, {"type", "accept"}}));
  // The window stays open and turns from the view of an applicant into that of a member.
  player.Sees("[toast_alliance_application_closed]").SeesNo("p_btn_approve").Sees("p_btn_kick_out");
}

TEST_F(LeadingStory, TheLogIsPulledToItsSecondPage) {
  OpenManagement().Tap("p_btn_log").Tap("p_tab_2_nml").SeesNo("[Merlin joined the alliance.]");
  // Twelve pulls are meant to be more than enough to reach the end of the first page and load the
  // next.
  for (int pull = 0; pull < 12; ++pull) {
    player.Drag("p_item_table", {0, -250});
  }
  player.Sees("[Merlin joined the alliance.]");
  // Changing tabs puts the log back to its first page, so that the wheel has to load the second
  // one afresh.
  player.Tap("p_tab_1_nml").Tap("p_tab_2_nml").SeesNo("[Merlin joined the alliance.]");
  // The last tap left the pointer on a tab. It is moved to the right because the wheel turns what
  // lies under it.
  engine::InputQueue::MouseMove(engine::Input::PointerPosition() + engine::Vector2(400, 0));
  for (int turn = 0; turn < 12; ++turn) {
    engine::InputQueue::Scroll(-5);
    player.Wait(100ms);
  }
  player.Sees("[Merlin joined the alliance.]");
}

TEST_F(LeadingStory, ASettingThatIsStillBeingSavedOutlastsTheNextOne) {
  // Each section is opened from the management page, so the caller has to go back there before the
  // next call.
  const auto openSection = [this](const char* header) { player.Tap("p_btn_setting").Tap(header); };
  OpenManagement().Hurry("Alliance:Set");
  openSection("p_header_rank");
  player.Type("p_item_change_rank/p_input", "King").Tap("p_btn_change_rank").Tap(BackButton);
  openSection("p_header_rank");
  // The second name is ordered while the first is still being saved. It must not send the old
  // first name along and so undo "King".
  player.Type("p_item_change_rank/p_input#2", "Queen").Tap("p_btn_change_rank");
  // "Jack" is typed but not ordered. The saves that finish during Calm refresh the section and
  // must leave this text alone.
  player.Type("p_item_change_rank/p_input#3", "Jack").Calm().Sees("p_item_change_rank/p_input#3", "Jack");
  EXPECT_EQ(Table().GetTitleName(AllianceModule::AllianceTitle::LORD), "King");
  EXPECT_EQ(Table().GetTitleName(AllianceModule::AllianceTitle::DUKE), "Queen");

  player.Tap(BackButton).Hurry("Alliance:Set");
  openSection("p_header_requirement");
  player.Type("p_comp_text_input_field_stronghold", "12").Tap("p_btn_change_requirement").Tap(BackButton);
  openSection("p_header_requirement");
  // One button orders both limits, so the order for 777 must carry the 12 that is not saved yet,
  // and not the limit from before.
  player.Type("p_comp_text_input_field_power", "777").Tap("p_btn_change_requirement").Calm();
  player.Sees("p_comp_text_input_field_stronghold", "12");
  EXPECT_EQ(Table().level_limit, 12);
  EXPECT_EQ(Table().power_limit, 777);
}

TEST_F(LeadingStory, ASectionThatWasOpenedAgainTooEarlyShowsWhatIsSaved) {
  constexpr const char* Motto = "p_item_change_motto/p_comp_text_input_field";
  OpenManagement().Hurry("Alliance:EditAlliance").Tap("p_btn_setting").Tap("p_header_motto");
  player.Type(Motto, "Sit down").Tap("p_btn_change_motto").Tap("p_header_motto");
  player.Tap("p_header_recruitment").Tap("p_btn_switch").Tap("p_header_recruitment");
  player.Tap("p_header_tag").Type("p_item_change_tag/p_input", "LNG").Wait(2s).Tap("p_btn_change_tag");
  player.Tap(BackButton).Tap("p_btn_setting").Tap("p_header_tag");
  // The section first shows the old switch, because nothing has been saved yet. Only after Calm
  // must it turn on, along with the motto and the tag.
  player.Tap("p_header_recruitment").Tap("p_header_motto").Sees("p_switch_off").Calm();
  player.Sees("p_switch_on").Sees(Motto, "Sit down").Sees("p_item_change_tag/[LNG]");
}

TEST_F(LeadingStory, AnAnnouncementThatIsStillBeingSavedIsShownOnceItIs) {
  constexpr const char* Field = "AllianceAnnouncementEditUIMediator/p_input_field";
  player.Tap("p_btn_alliance").Tap("p_btn_motto").Type(Field, "Hunt at noon").Hurry("Alliance:Edit");
  // The window is opened again before the text is saved, and has to follow once it is.
  player.Tap("p_btn_confirm").Back().Tap("p_btn_motto").Calm().Sees(Field, "Hunt at noon");
}

TEST_F(LeadingStory, ANewAnnouncementWaitsForItsWriterUntilTheOldOneHasChanged) {
  constexpr const char* Field = "AllianceAnnouncementEditUIMediator/p_input_field";
  player.Tap("p_btn_alliance").Tap("p_btn_motto").Type(Field, "Hunt at no").Back().SeesNo(Field);
  // A text that was not confirmed is kept as a draft when the window closes. Emptying the field
  // gives the draft up, so the next opening shows the current announcement again.
  player.Tap("p_btn_motto").Sees(Field, "Hunt at no").Type(Field, "").Back().SeesNo(Field);
  player.Tap("p_btn_motto").Sees(Field, "Ask for help*").Type(Field, "Hunt at no").Back().SeesNo(Field);
  // The draft was written against the old announcement. When that changes, the new one is shown
  // instead of "Hunt at no".
  player.Put("alliance", Json::Object({{"alliance_id", 1}, {"announcement", "Stay at home"}}));
  player.Tap("p_btn_motto").Sees(Field, "Stay at home");
}

TEST_F(LeadingStory, ATagIsOnlyChangedAtThePriceThatTheLeaderHasSeen) {
  const int64_t diamonds = Diamonds();
  OpenManagement().Hurry("Alliance:EditAllianceAcronym");
  // Both tags are ordered before the first is saved. LNG is free, as the unchanged diamonds show,
  // but it changes the price of the next one, so XYZ is refused instead of being charged unseen.
  for (const char* tag : {"LNG", "XYZ"}) {
    player.Tap("p_btn_setting").Tap("p_header_tag").Type("p_item_change_tag/p_input", tag);
    player.Wait(2s).Tap("p_btn_change_tag").Tap(BackButton);
  }
  player.Calm().Sees("[toast_offer_changed]");
  EXPECT_EQ(Table().acronym, "LNG");
  EXPECT_EQ(Diamonds(), diamonds);
}

TEST_F(LeadingStory, ATagThatIsTypedBeforeTheOneBeforeIsSavedCanBeOrdered) {
  constexpr const char* Tag = "p_item_change_tag/p_input";
  OpenManagement().Tap("p_btn_setting").Tap("p_header_tag").Type(Tag, "LNG").Wait(2s);
  // XYZ is typed while LNG is still being saved. Once that is done, the button must work for the
  // text that is already in the field, without typing it again.
  player.Hurry("Alliance:EditAllianceAcronym").Tap("p_btn_change_tag").Type(Tag, "XYZ").Wait(2s).Calm();
  player.Tap("p_btn_change_tag");
  EXPECT_EQ(Table().acronym, "XYZ");
}

TEST_F(LeadingStory, EverySettingIsSaved) {
  OpenManagement().Tap("p_btn_setting");
  player.Tap("p_header_name").Type("p_item_change_name/p_input", "Long Table").Tap("p_btn_change_name");
  // The price of the next change appears only after the first name has been saved, so it also
  // shows that the order went through.
  player.Sees("p_btn_text_change_name_value", "1,000").Tap("p_header_name");
  player.Tap("p_header_tag").Type("p_item_change_tag/p_input", "TWC");
  player.Sees("p_text_tag_input_requirement_2", "Another alliance has this tag.");
  player.Type("p_item_change_tag/p_input", "LNG").Tap("p_btn_change_tag").Tap("p_header_tag");
  player.Tap("p_header_motto")
      .Type("p_item_change_motto/p_comp_text_input_field", "Sit down")
      .Tap("p_btn_change_motto")
      .Tap("p_header_motto");
  player.Tap("p_header_recruitment").Tap("p_switch_recruit").Tap("p_header_recruitment");
  // A stronghold level of 45 is beyond what is allowed and is saved as 30.
  player.Tap("p_header_requirement").Type("p_comp_text_input_field_stronghold", "45");
  // Twenty nines don't fit into 64 bits, whose signed maximum is about 9.2 quintillion. The field
  // has to cap the number instead of letting it overflow, and fifteen nines are saved.
  player.Type("p_comp_text_input_field_power", "99999999999999999999");
  player.Tap("p_btn_change_requirement").Tap("p_header_requirement");
  player.Tap("p_header_language")
      .Tap("[id_lang_all]")
      .Tap("[id_lang_de]")
      .Tap("[id_lang_all]")
      .Tap("p_header_language");
  player.Tap("p_header_rank").Type("p_item_change_rank/p_input", "King").Tap("p_btn_change_rank");
  player.Tap("p_btn_customize").Drag("p_banner_foreground_table", {-108, 0}).Tap("p_btn_ok");

  EXPECT_EQ(Table().NameWithAcronym(), "[LNG] Long Table");
  EXPECT_EQ(Table().public_message, "Sit down");
  EXPECT_EQ(Table().is_private, 0);
  EXPECT_EQ(Table().level_limit, 30);
  EXPECT_EQ(Table().power_limit, 999'999'999'999'999);
  EXPECT_EQ(Table().language, "all");
  EXPECT_EQ(Table().GetTitleName(AllianceModule::AllianceTitle::LORD), "King");
  EXPECT_EQ(Table().symbol_code, AllianceSymbol::GetSymbol(1, 0, 1));

  player.Tap(BackButton)
      .Tap("p_tab_1_nml")
      .Tap("p_btn_motto")
      .Type("AllianceAnnouncementEditUIMediator/p_input_field", " Hunt at dawn ");
  // The spaces around the announcement are cut off before it is shown.
  player.Tap("p_btn_confirm").Sees("p_text_input", "Hunt at dawn");
}

TEST_F(LeadingStory, ARefusedSwitchFallsBack) {
  OpenManagement().Tap("p_btn_setting").Tap("p_header_language");
  // The player loses his rank while the settings are open. The missing button shows that the
  // change has arrived before the language is tapped.
  player.Put("alliance_roster", Json::Object({{"alliance_id", 1}, {"uid", Uid()}, {"title", 1}}));
  player.SeesNo("p_btn_customize");
  player.Tap("[id_lang_de]").Sees("[Your rank in the alliance doesn't allow this.]").Back();
  // The tick must return to English after the refusal, and the count makes sure that German has
  // not kept one too.
  player.Sees("p_icon_language_check_tick[id_lang_en]");
  EXPECT_EQ(player.Count("p_icon_language_check_tick"), 1);
}

TEST_F(LeadingStory, AnOrderWaitsForTheOneBefore) {
  OpenManagement().Tap("p_btn_setting").Tap("p_header_recruitment").Sees("p_switch_off");
  // The switch is ordered behind the busy message and must neither be lost nor refused.
  KeepBusy().Tap("p_btn_switch").Calm();
  player.Sees("p_switch_on").Tap(BackButton).Tap("p_tab_1_nml").Tap("p_btn_motto");
  player.Type("AllianceAnnouncementEditUIMediator/p_input_field", "Hunt at dawn");
  KeepBusy().Tap("p_btn_confirm").Calm();
  player.SeesNo("AllianceAnnouncementEditUIMediator").Sees("p_text_input", "Hunt at dawn");
}

/// The windows that close with their command.
TEST_F(LeadingStory, AWindowStaysUntilItsCommandHasItsTurn) {
  // The last three cases open the throne's headquarters, for which the player is made king.
  player.Put("wonder", Json::Object({{"kid", 1}, {"king_uid", Uid()}, {"king_alliance_id", 1}}));
  player.Tap("p_btn_kingdom").Arrive().Skip(72h).Wait(3s);  // new members get no gifts
  constexpr const char* Yes = "MessageBoxTwoMediator/[id_uppercase_confirm]";
  // The way is tapped step by step until the window opens. The button is a name inside that
  // window, or Yes where a message box asks first.
  const struct {
    std::vector<const char*> way;
    const char* window;
    const char* button;
  } cases[] = {
      {{"p_btn_alliance", "p_btn_store", "p_tab_honor", "p_btn_slot[Peace*]"},
       "AllianceStorePurchaseUIMediator",
       "p_purchase"},
      {{"p_btn_alliance", "p_btn_alliance_package", "p_tab_1_nml", "[From Merlin]"},
       "AlliancePackageClaimMediator",
       "p_btn_claim"},
      {{"p_btn_alliance", "p_btn_alliance_trade", "p_tab_resources", "[Energy]", "p_btn_request"},
       "AllianceAidConfirmUIMediator",
       "p_btn_request"},
      {{"p_btn_alliance", "p_btn_tech", "p_btn_slot[Shared*]"},
       "AllianceTechDonateUIMediator",
       "p_btn_research"},
      {{"p_btn_throne_hq", "p_btn_deploy[Royal muster]", "KingdomSkillDetailUIMediator/p_btn_deploy"},
       "KingdomSkillDetailUIMediator",
       Yes},
      {{"p_btn_throne_hq", "p_flag_unselected", "p_toggle_flag#3", "p_btn_confirm"},
       "HeadquarterFlagUIMediator",
       Yes},
      {{"p_btn_throne_hq", "p_btn_titles", "p_btn_slot[Marshal]", "p_btn_remove"},
       "HeadquarterTitleInfoUIMediator",
       Yes},
  };
  for (const auto& [way, window, button] : cases) {
    SCOPED_TRACE(window);
    player.CloseWindows();
    for (const char* step : way) {
      player.Tap(step);
    }
    player.Sees(window);
    // The comparison is between pointers, not texts, so a case has to use Yes itself and not
    // repeat its words. Other buttons get their window as a prefix, such as
    // AllianceStorePurchaseUIMediator/p_purchase. After a second the window must still be open,
    // because its command waits behind the busy one.
    KeepBusy().Tap(button == Yes ? Yes : std::string(window) + "/" + button).Wait(1s).Sees(window).Calm();
    player.SeesNo(window);
  }
}

TEST_F(LeadingStory, ABenefitUnfoldsToAllItsSources) {
  OpenManagement()
      .Tap("p_btn_benefit_stats")
      .Tap("[Beds in the alliance hospital]")
      .Sees("[id_alliance_level]");
}

TEST_F(LeadingStory, HelpIsGivenAndFillsACharge) {
  // The score starts at 90 of 100. Helping with the two calls brings it to 110, which fills one
  // charge and leaves the 10/100 expected at the end.
  player.Put("user_info_ext",
             Json::Object({{"uid", Uid()}, {"alliance_speedup", Json::Object({{"score", 90}})}}));
  player.Tap("p_btn_alliance").Sees("p_notification_help", "2").Tap("p_btn_help_member").Sees("[Arwen]");
  player.Tap("p_btn_help_all")
      .Sees("[embassy_help_no_requests]")
      .Tap(BackButton)
      .SeesNo("p_notification_help/p_yellow_point");
  // The speed-ups don't come with the tap itself, so the test waits until three are held.
  player.Tap("p_btn_alliance_speed").Skip(3s).Until("the speed-ups have come", [] {
    return BuildingSpeedUps.Held() == 3;
  });
  player.Sees("p_text_value_times", "10/100");
}

TEST_F(LeadingStory, CallsThatEndWithThePlayersHelpAreNotCountedOn) {
  // The badge holds the last yellow count that was announced for the alliance. It stays at -1 if
  // no event comes, which the final comparison would reveal.
  struct Badge : Managed {
    int32_t yellow = -1;
    Listeners listeners{this};
  };
  const auto badge = std::make_shared<Badge>();
  // The handler writes through a reference into the badge, which is safe to use as long as the
  // shared pointer keeps the badge alive.
  badge->listeners.Event<PriorityPointEvent>([&seen = badge->yellow](const PriorityPointEvent& change) {
    seen = change.Id == HudPriorityPointId::ID_ALLIANCE ? change.Yellow : seen;
  });
  for (const auto& call : DBRefer::AllianceHelpDatabase().All()) {
    // With only 30 s left, these jobs can end through the help itself, so a call may vanish by two
    // ways at once and must not be counted wrongly.
    player.Put(
        "user_job",
        Json::Object({{"uid", call->uid}, {"job_id", call->job_id}, {"time_end", ServerTime::Now() + 30}}));
  }
  player.Tap("p_btn_alliance").Tap("p_btn_help_member").Tap("p_btn_help_all").Wait(1s);
  EXPECT_EQ(badge->yellow, ModuleRefer::AllianceModule().GetHudPriorityPointCount());
}

TEST_F(LeadingStory, HelpWaitsForItsTurn) {
  AllianceModule& alliances = ModuleRefer::AllianceModule();
  alliances.SendEditAlliancePublicMessage(Table().alliance_id, "Busy", {});  // one command runs at a time
  // This is sent directly after the other command, with no pause between them, so it has to wait
  // its turn instead of being dropped.
  alliances.SendAllianceHelpMembers({});
  player.Wait(1s);
  EXPECT_EQ(alliances.GetValidHelpCount(), 0);  // also on the server: the story's end compares the rows
}

TEST_F(LeadingStory, CallsForHelpComeBackWhenTheAnswerToThemIsRefused) {
  AllianceModule& alliances = ModuleRefer::AllianceModule();
  server.Faults(R"([{"kind": "answer", "match": "Alliance:HelpMembers", "ok": 0, "code": 1030}])");
  alliances.SendAllianceHelpMembers({});
  // The calls vanish as soon as help is sent, before any answer. The refusal must bring both back.
  EXPECT_EQ(alliances.GetValidHelpCount(), 0);
  player.Sees("[exception_1030]");
  EXPECT_EQ(alliances.GetValidHelpCount(), 2);
}

TEST_F(LeadingStory, AnAllyAnswersThePlayersCall) {
  // The level is read before building starts, because the message about Arwen's help has to name
  // the same one.
  const std::string next =
      player.TapBuilding("barracks").Tap("city_building_upgrade").Read("p_text_level_to");
  player.Tap("p_btn_build").Tap("p_btn_help[HELP]").As("Arwen", "Alliance:HelpMembers");
  player.Sees("[Arwen has helped to raise your Barracks to level " + next + ".]");
  // The player's own help is still unanswered when he looks at the barracks, where the button for
  // asking must not come back meanwhile.
  player.Tap("p_btn_alliance").Tap("p_btn_help_member").Hurry("Alliance:HelpMembers").Tap("p_btn_help_all");
  player.CloseWindows().Wait(1s).SeesNo("p_btn_help[HELP]").Calm();
  player.Tap("p_btn_alliance").Tap("p_btn_help_member").Sees("p_progress_bar_help_value", "1/*");
}

TEST_F(LeadingStory, ALetterThatIsBegunOutlastsTheApproval) {
  OpenMembers().Tap("p_group_header[R0]").Tap("p_member_slot#2");
  // The refusal is tapped while the approval is under way. It must have no effect and bring no
  // toast.
  player.Hurry("Alliance:DenyOrAcceptApply").Tap("p_btn_approve").Tap("p_btn_refuse");
  player.Tap("p_btn_send_mail").Calm().Wait(0.5s);
  EXPECT_EQ(player.Count("[toast_closed_too_soon]"), 0) << "he has decided with the first tap";
  // The approval closes the member's window, but the letter begun from it must stay open.
  player.Wait(0.5s).Sees("MailComposeUIMediator").SeesNo("AllianceMemberUIMediator");
}
