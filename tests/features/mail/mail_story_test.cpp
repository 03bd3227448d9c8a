// Mails as the player finds, empties, reads and shares them.
#include "base/format.h"
#include "data/config/resources.h"
#include "data/db/mail.h"
#include "engine/input/input.h"
#include "engine/screen.h"
#include "framework/core/server_time.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/mail/mail_module.h"
#include "game/features/mail/parameters.h"
#include "game/features/player/player_module.h"
#include "game/startup/login_popup_module.h"
#include "support/story.h"

namespace {

using MailStory = Story;

// Plays the mail windows as a player does and checks the outcome on screen, in the module's lists
// or in the server's rows. Many stories name a request with Hurry, act while its answer is still
// due, and look at the result after Calm; the order of these steps is what they test. Amounts of
// gold and numbers of rows are read beforehand and compared as differences, so the stories don't
// depend on what the account starts with. The later stories follow letters from the first typed
// name to delivery, including drafts that outlive their window.
int64_t Gold() {
  return ModuleRefer::ResourceModule().GetResourceAmount(
      ConfigRefer::ResourceMainConfig().s2i("resource_gold"));
}

TEST_F(MailStory, GiftsAreCreditedOnceAloneAndTogether) {
  const int64_t gold = Gold();
  player.Tap("p_btn_mail")
      .Tap("[id_system]")
      .Tap("p_btn_slot[A gift for your city]")
      .Tap("[id_uppercase_collect]");
  EXPECT_EQ(Gold(), gold + 5000);
  // Opening the mail anew must show the gift as collected instead of offering it again.
  player.CloseWindows().Tap("p_btn_mail").Tap("[id_system]").Tap("p_btn_slot[A gift for your city]");
  player.Sees("[id_reward_collected]").Wait(1s).Back();
  player.Tap("p_btn_select_single[A new version is here]").Tap("p_btn_receive_gift");
  // The second mail brings 1000. Were the first gift credited again along with it, the sum would
  // be 11000.
  EXPECT_EQ(Gold(), gold + 6000);
}

TEST_F(MailStory, OlderMailsComeWhenTheListIsDraggedPastItsEnd) {
  const auto reports = [] { return ModuleRefer::MailModule().GetMailList(MailModule::REPORT); };
  const size_t known = reports().size();
  for (int64_t id = 1; id <= 12; ++id) {
    player.Put("mail", Json::Object({{"uid", Uid()},
                                     {"mail_id", id},
                                     {"category", 4},
                                     {"i_mail", reports().front()->GetMailConfigId()},
                                     {"favorite", id == 5 ? 1 : 0},
                                     {"is_old", 1}}));
  }
  EXPECT_EQ(reports().size(), known) << "they wait on the server";
  // This asks for a mail outside the paging of the list, and must not move the point from which
  // older reports are fetched.
  ModuleRefer::MailModule().SendGetMailRequest(2, {});  // as for the last report of a place
  player.Tap("p_btn_mail").Hurry("Mail:GetList").Tap("[id_favorites]").Wait(1s);
  EXPECT_EQ(player.Count("[mail_no_mail_tip]"), 0) << "the server hasn't told yet";
  player.Tap("[id_reports]").Calm();
  // One drag may only reach the end of what is loaded, so it is repeated until the older pages
  // have had their chance to come.
  for (int i = 0; i < 6; ++i) {
    player.Drag("p_item_table", {0, -500});
  }
  player.Wait(1s);
  // Mail 5 may already have come with the favourites. Had the reports gone on from there, mails 6
  // to 12 would be missing.
  EXPECT_EQ(reports().size(), known + 12);
}

/// Enough for a second page of them. Tells how many reports there are then.
size_t PutOlderReports(Driver& player, int64_t uid) {
  constexpr int64_t Older = 45;
  // At least one report has to be there already, as the older ones borrow its config id. The list
  // is taken before the rows are put, so its size does not include them.
  const auto reports = ModuleRefer::MailModule().GetMailList(MailModule::REPORT);
  for (int64_t id = 1; id <= Older; ++id) {
    player.Put("mail", Json::Object({{"uid", uid},
                                     {"mail_id", id},
                                     {"category", 4},
                                     {"i_mail", reports.front()->GetMailConfigId()},
                                     {"is_old", 1}}));
  }
  return reports.size() + Older;
}

TEST_F(MailStory, TheWheelReachesTheOldestMailAndThenAsksNoMore) {
  const size_t all = PutOlderReports(player, Uid());
  player.Tap("p_btn_mail").Tap("[id_reports]");
  // After the tap the pointer still rests on the tab. The wheel turns what lies under it, so it is
  // moved over to the list.
  engine::InputQueue::MouseMove(engine::Input::PointerPosition() + engine::Vector2(400, 0));
  const auto turn = [this](int times) {
    // Each call has its own capture, so the requests of the first 30 turns don't count in the
    // later 5.
    const LogCapture log;
    for (int i = 0; i < times; ++i) {
      engine::InputQueue::Scroll(-5);
      player.Wait(100ms);
    }
    return log.Count("Mail:GetList");
  };
  EXPECT_GT(turn(30), 1);
  EXPECT_EQ(ModuleRefer::MailModule().GetMailList(MailModule::REPORT).size(), all);
  // With everything loaded, further turns at the end of the list must not send requests in vain.
  EXPECT_EQ(turn(5), 0);
}

TEST_F(MailStory, OlderMailsAlsoComeByADragWhereTheFirstOnesFitIntoTheWindow) {
  // The window is tall enough for the whole first page, so there is nothing to scroll and the drag
  // itself has to ask for more.
  engine::Screen::SetSize(960, 1016);
  const size_t all = PutOlderReports(player, Uid());
  player.Tap("p_btn_mail").Tap("[id_reports]").Wait(1s).Drag("p_item_table", {0, -300}).Wait(1s);
  engine::Screen::SetSize(1280, 720);
  // More than half is enough to prove that a page has come: with 5 known reports there would be 50
  // in all, and 26 of them must be loaded.
  EXPECT_GT(ModuleRefer::MailModule().GetMailList(MailModule::REPORT).size(), all / 2);
}

TEST_F(MailStory, AllMeansThoseOnTheServerToo) {
  const auto reports = [] { return ModuleRefer::MailModule().GetMailList(MailModule::REPORT); };
  const size_t all = PutOlderReports(player, Uid());
  player.Tap("p_btn_mail").Tap("[id_reports]").Tap("p_btn_select_single#1").Tap("p_btn_select_all");
  // Only a first page is loaded at this point, yet the number on the button must include those
  // still on the server.
  player.Sees("p_value_detele", std::to_string(all));
  player.Tap("p_btn_delete").Tap("[id_uppercase_yes]").Sees("[mail_no_mail_tip]");
  EXPECT_TRUE(reports().empty());
}

TEST_F(MailStory, TheFirstTabIsNotAnEmptyOneWhileOthersHaveUnreadMails) {
  Json letters = Json::Array();
  for (const auto& letter : ModuleRefer::MailModule().GetMailList(MailModule::MESSAGE)) {
    letters.Add(letter->GetMailId());
  }
  // The messages are deleted by a direct request in the player's name, not through the windows, so
  // the mail window first opens with that category already empty.
  player.As(std::to_string(Uid()), "Mail:BatchDeleteMail",
            Json::Object({{"mails", letters}, {"category", int64_t{MailModule::MESSAGE}}}));
  // No tab is tapped: the window has to choose the one with the raid report by itself.
  player.Tap("p_btn_mail").Sees("p_btn_slot[A raid was beaten off]");
}

TEST_F(MailStory, OfMailsThatComeTogetherTheNewestStandsOnTop) {
  player.Tap("p_btn_mail").Tap("[id_war]");
  const auto reports = ModuleRefer::MailModule().GetMailList(MailModule::WAR);
  Json rows = Json::Array();
  for (const auto& report : {reports.front(), reports.back()}) {
    // The ids are 100 and 101 above the newest known one, because the number of rows grows by one
    // each time. The copy of the last report thus gets the higher id and belongs on top.
    rows.Add(Json::Object({{"uid", Uid()},
                           {"mail_id", reports.front()->GetMailId() + 100 + std::ssize(rows.Items())},
                           {"category", report->GetMailCategory()},
                           {"i_mail", report->GetMailConfigId()}}));
  }
  // Both rows are received before the changes are handled, so the window learns of them together
  // and can't rely on the order of arrival.
  DBRefer::MailDatabase().ReceiveData(rows, ServerTime::Instance().ServerTimestampInMilliseconds());
  DBRefer::MailDatabase().HandleDataChanges();
  player.Sees("p_text_mail_title#1", reports.back()->GetLocTitle());
  player.Sees("p_text_mail_title#2", reports.front()->GetLocTitle());
}

TEST_F(MailStory, AReportIsSharedInTheAlliancesChat) {
  player.Tap("p_btn_mail").Tap("[id_war]").Tap("p_btn_slot[A raid was beaten off]");
  player.Tap("p_btn_mail_share").Sees("[toast_chat_share_success]");
  // Sharing again at once is refused with the time that is left.
  player.Tap("p_btn_mail_share").Sees("[You can share the next report in 5 min.]");
  player.CloseWindows().Tap("p_chat_channel_controller").Tap("[chat_share_view_report]");
  // The shared view is somebody's report seen from the chat, so the buttons that act on one's own
  // mail are absent, even for the one who shared it.
  player.Sees("MailDetailUIMediator").SeesNo("p_btn_mail_delete").SeesNo("p_btn_mail_share");
}

TEST_F(MailStory, WhoComesBackFromAReplayIsGreetedOnceHeHasReadHisMail) {
  player.Tap("p_btn_mail").Tap("[id_war]").Tap("p_btn_slot[A raid was beaten off]").Tap("p_btn_replay");
  player.Arrive();
  ModuleManager::Instance().RemoveModule(
      typeid(LoginPopupModule));  // a newcomer's first greeting is still due
  // The way back from the replay reopens the mail. The greeting, though due, must not cover it.
  player.Tap("p_btn_end").Arrive().Wait(1s).SeesNo("DailySigninUIMediator").Sees("MailDetailUIMediator");
  // One step back closes the mail and one the list; only then is the greeting's turn.
  player.Back().Back().Sees("DailySigninUIMediator");
}

TEST_F(MailStory, AKeptMailIsAmongTheFavouritesUntilItIsDeleted) {
  player.Tap("p_btn_mail")
      .Tap("p_btn_slot[Message from Merlin]")
      .Tap("p_btn_mail_lock")
      .SeesNo("p_btn_mail_delete");
  player.Tap("p_comp_btn_back_full_screen").Tap("[id_favorites]").Tap("p_btn_slot[Message from Merlin]");
  // A kept mail offers no deletion, so the mark has to go first. Deleting then closes the mail but
  // leaves the list open.
  player.Tap("p_btn_mail_unlock")
      .Tap("p_btn_mail_delete")
      .Tap("[id_uppercase_yes]")
      .SeesNo("MailDetailUIMediator")
      .Sees("MailMainUIMediator");
  player.Tap("[id_messages]").SeesNo("p_btn_slot[Message from Merlin]");
}

TEST_F(MailStory, AMailThatIsKeptRightBeforeSaysWhyItIsNotDeleted) {
  // The mark is still on its way when the deletion is asked for, so the answer decides what the
  // deletion finds.
  player.Tap("p_btn_mail").Tap("p_btn_slot[Message from Merlin]").Hurry("Mail:TagFavorite");
  // The window's name is part of the path, since the list behind it has buttons of the same names.
  player.Tap("MailDetailUIMediator/p_btn_mail_lock").Tap("MailDetailUIMediator/p_btn_mail_delete");
  player.Wait(1s).Tap("[id_uppercase_yes]").Calm().Sees("[mail_delete_attachments_not_deleted_notice]");
}

TEST_F(MailStory, AMailThatIsBeingDeletedIsNeitherKeptNorShared) {
  player.Tap("p_btn_mail").Tap("[id_war]").Tap("p_btn_slot[A raid was beaten off]");
  player.Tap("MailDetailUIMediator/p_btn_mail_delete").Hurry("Mail:BatchDeleteMail");
  // The deletion is confirmed but unanswered here. Keeping and sharing must both come to nothing,
  // without a message box about a mail that is gone.
  player.Tap("[id_uppercase_yes]").Wait(1s).Tap("MailDetailUIMediator/p_btn_mail_lock");
  player.Tap("p_btn_mail_share").Calm();
  player.SeesNo("MailDetailUIMediator").Wait(1s).SeesNo("MessageBoxOneMediator");
}

TEST_F(MailStory, AMailWhoseGiftIsCollectedRightBeforeCanBeDeleted) {
  // The prefix covers all mail requests, so both the collecting and what follows it are slow.
  player.Tap("p_btn_mail").Tap("[id_system]").Tap("p_btn_slot[A gift for your city]").Hurry("Mail:");
  // The deletion is tapped while the gift is still being collected. Its question may be answered
  // only after Calm, when the mail no longer has a gift to protect it.
  player.Tap("[id_uppercase_collect]").Tap("p_btn_mail_delete").Wait(1s).Calm().Tap("[id_uppercase_yes]");
  player.SeesNo("MailDetailUIMediator").SeesNo("p_btn_slot[A gift for your city]");
}

TEST_F(MailStory, WhatIsDoneRightAfterADeletionHoldsForTheRest) {
  const int64_t gold = Gold();
  player.Tap("p_btn_mail").Tap("[id_system]").Tap("p_btn_select_single#1").Tap("p_btn_select_all");
  player.Hurry("Mail:BatchDeleteMail").Tap("p_btn_delete").Wait(1s).Tap("[id_uppercase_yes]").Wait(1s);
  // Mails with a gift outlast the deletion, and collecting right after it must still reach them;
  // the gold below shows that it did.
  player.Tap("MessageBoxOneMediator/[id_uppercase_yes]").Wait(1s).Tap("p_btn_receive_gift").Calm().Wait(1s);
  player.SeesNo("MessageBoxOneMediator");
  EXPECT_GT(Gold(), gold);

  player.CloseWindows().Tap("p_btn_mail").Tap("[id_war]").Tap("p_btn_mail_lock[Victory over wolves]");
  // Among the favourites the delete button only takes the mark away. The mark is tapped once more
  // while that request is open, and the mail must still leave the tab.
  player.Tap("[id_favorites]").Tap("p_btn_select_single#1").Hurry("Mail:BatchUnTagFavorite");
  player.Tap("p_btn_delete").Wait(1s).Tap("p_btn_mail_lock[Victory over wolves]").Calm().Wait(1s);
  player.SeesNo("p_btn_slot[Victory over wolves]");
}

TEST_F(MailStory, ATabThatTheServerKeepsBackIsNotCalledEmpty) {
  player.Tap("p_btn_mail");
  // Exactly one request for a list is refused. The next one is answered as usual, which the last
  // step relies on.
  server.Faults(R"([{"kind": "answer", "match": "Mail:GetList", "times": 1, "ok": 0, "code": 1030}])");
  player.Tap("[id_favorites]").Tap("[id_uppercase_ok]").Wait(1s);
  // A refused request says nothing about the number of mails, so the tab may not claim that there
  // are none.
  EXPECT_EQ(player.Count("[mail_no_mail_tip]"), 0);
  // Leaving the tab and coming back asks again, and now the emptiness is known.
  player.Tap("[id_messages]").Tap("[id_favorites]").Sees("[mail_no_mail_tip]");
}

TEST_F(MailStory, FavouritesThatAreReadTogetherCountInTheirOwnCategory) {
  player.Tap("p_btn_mail").Sees("CatalogCell#2/p_notification_value", "4").Tap("[id_war]");
  player.Tap("p_btn_mail_lock[A raid was beaten off]").Tap("p_btn_mail_lock[Victory over wolves]");
  player.Tap("[id_favorites]").Tap("p_btn_select_single#1").Tap("p_btn_select_all").Tap("p_btn_read");
  // Two war reports are read from the favourites tab, and the badge of the war category drops by
  // them: 4 - 2 = 2.
  player.Sees("CatalogCell#2/p_notification_value", "2");
}

TEST_F(MailStory, WhoOpensATickedMailFindsHisChoiceAsItWas) {
  player.Tap("p_btn_mail").Tap("[id_war]").Tap("p_btn_select_single#1").Tap("p_btn_select_single#2");
  // Opening the first mail must neither untick it nor lose the other tick.
  player.Sees("p_value_detele", "2").Tap("p_btn_slot#1").Back().Wait(1s);
  player.Sees("p_value_detele", "2").Sees("p_icon_selected_single#2");
  // A third mail is ticked while the two are still being marked as read. The answer clears only
  // the two it was for, which leaves 1.
  player.Hurry("Mail:BatchTagRead").Tap("p_btn_read").Tap("p_btn_select_single#3").Calm();
  player.Sees("p_value_detele", "1");
}

TEST_F(MailStory, FavouritesThatAreDeletedLeaveTheListAtOnce) {
  player.Tap("p_btn_mail").Tap("[id_war]").Hurry("Mail:TagFavorite");
  player.Tap("p_btn_mail_lock[A raid was beaten off]").Tap("p_btn_mail_lock[Victory over wolves]");
  // The tab is opened before the marks are answered, so both mails must show up there without a
  // second visit.
  player.Tap("[id_favorites]").Wait(1s).Calm();
  player.Tap("p_btn_select_single[A raid was beaten off]").Tap("p_btn_delete");
  player.Sees("[toast_favorite_delete]").SeesNo("p_btn_slot[A raid was beaten off]");
  // Only the mark was removed: the mail itself is still in its own category, and the other
  // favourite is untouched.
  player.Sees("p_btn_slot[Victory over wolves]").Tap("[id_war]").Sees("p_btn_slot[A raid was beaten off]");
}

TEST_F(MailStory, AMailGoesToAnAllyAndNotToAnUnknownName) {
  const size_t before = server.Rows("mail", {101}).Size();
  player.Open("MailComposeUIMediator")
      .Tap("p_btn_select_recipient")
      .Tap("p_btn_select[R4 - Merlin]")
      .Tap("p_btn_confirm");
  player.Type("p_comp_text_input_field_recipient", "Nobody").Tap("p_recipient_optional[Nobody]");
  player.Type("p_comp_text_input_field_content", "See you at the gate.").Tap("p_btn_send");
  player.Sees("[mail_failure_pop_up_title]").Tap("[id_uppercase_confirm]");
  // One unknown name holds back the whole letter, so Merlin, who was chosen correctly, gets
  // nothing yet either.
  EXPECT_EQ(server.Rows("mail", {101}).Size(), before);
  // The unknown name stands in the second cell. Emptying it takes that recipient away and leaves
  // Merlin in the first.
  player.Type("MailComposeRecipientCell#2/p_comp_text_input_field_recipient", "");
  const size_t lettersToBors = server.Rows("mail", {103}).Size();
  player.Type("p_comp_text_input_field_recipient", "Bors").Tap("p_btn_send").SeesNo("MailComposeUIMediator");
  EXPECT_EQ(server.Rows("mail", {101}).Size(), before + 1);
  EXPECT_EQ(server.Rows("mail", {103}).Size(), lettersToBors + 1) << "typed, and not confirmed";
}

TEST_F(MailStory, RecipientsAreTypedOneAfterTheOther) {
  player.Open("MailComposeUIMediator").Tap("p_comp_text_input_field_recipient");
  for (const char* name : {"Merlin", "Bors"}) {
    engine::InputQueue::Type(name);
    // Enter confirms the name and leads on to the next free cell, which is why Bors lands in the
    // second without a tap.
    engine::InputQueue::KeyDown(engine::Key::Enter);
    player.Wait(100ms);
  }
  EXPECT_EQ(player.Read("MailComposeRecipientCell#2/p_comp_text_input_field_recipient"), "Bors");
  // Tab leaves the recipients and goes to the text, so the following letters belong there.
  engine::InputQueue::KeyDown(engine::Key::Tab);
  engine::InputQueue::Type("To both of you");
  player.Wait(100ms).Sees("p_comp_text_input_field_content", "To both of you");
}

TEST_F(MailStory, NoMoreRecipientsAreChosenThanAMessageCanHave) {
  player.Open("MailComposeUIMediator");
  // 19 of the 20 places are filled by typing. In the list of players the first choice takes the
  // last place and the second is refused.
  for (int i = 0; i < 19; ++i) {
    player.Type("p_comp_text_input_field_recipient", Format("Knight {0}", i)).Tap("p_recipient_optional#1");
  }
  player.Tap("p_btn_select_recipient").Tap("p_btn_select#1").Tap("p_btn_select#2");
  player.Sees("[A message can go to 20 players at most.]").SeesNo("p_icon_selected#2");
}

TEST_F(MailStory, ALetterGoesOutAsItWasSentThoughItsWriterWritesTheNextOne) {
  const auto write = [this](const char* recipient, const char* text) {
    player.Open("MailComposeUIMediator").Type("p_comp_text_input_field_recipient", recipient);
    player.Type("p_comp_text_input_field_content", text);
  };
  const auto letters = [this](int64_t uid) { return server.Rows("mail", {uid}).Size(); };
  const size_t toMerlin = letters(101);
  const size_t toBors = letters(103);
  // The check of the recipient is slowed down, so Merlin's letter is still on its way when its
  // window closes and the next one opens.
  player.Hurry("Mail:ValidateRecipient");
  write("Merlin", "My wall is yours.");
  player.Tap("p_btn_send").Back();
  write("Bors", "Keep away!");
  // The late answer belongs to the first letter and may neither close the second window nor touch
  // its text.
  player.Calm().Sees("p_comp_text_input_field_content", "Keep away!");
  EXPECT_EQ(letters(101), toMerlin + 1);
  EXPECT_EQ(letters(103), toBors);
  // The number of rows from before is the index of the first new one, provided that new mails are
  // appended.
  EXPECT_EQ(server.Rows("mail", {101})[toMerlin]["data"][0]["data"]["text"].AsText(), "My wall is yours.");
  player.Tap("p_btn_send").SeesNo("MailComposeUIMediator");
  EXPECT_EQ(letters(103), toBors + 1);
}

TEST_F(MailStory, ALetterThatWasNotDeliveredWaitsForItsRecipients) {
  const auto writeTo = [](int64_t uid, const char* name) {
    Open<MailComposeUIMediator>({.defaultContactDict = {{uid, name}}});
  };
  const auto writeToAll = [] {
    // The id -1 stands for the whole alliance here and goes together with the flag.
    Open<MailComposeUIMediator>({.defaultContactDict = {{-1, "All"}}, .isAllianceAllMail = true});
  };
  const auto written = [] {
    return Part<engine::InputField>("MailComposeUIMediator", "p_comp_text_input_field_content").GetText();
  };
  writeTo(101, "Merlin");
  player.Type("p_comp_text_input_field_content", "My wall is yours.");
  // The misspelt second name makes the check fail after the window is closed. This letter stays
  // behind as Merlin's draft until the end of the story.
  player.Type("p_comp_text_input_field_recipient", "Borz").Hurry("Mail:ValidateRecipient");
  player.Tap("p_btn_send").Back().Calm().Sees("[mail_failure_pop_up_title]").Tap("[id_uppercase_confirm]");
  player.Hurry("Mail:SendAllianceMail");
  writeToAll();
  player.Type("p_comp_text_input_field_content", "To the gate!").Tap("p_btn_send").Wait(3s).Back();
  writeToAll();
  // The second letter is sent while the first is unanswered, so it has to wait for it. Then the
  // connection is given up, and the game starts anew with both open.
  player.Type("p_comp_text_input_field_content", "To the wall!").ExpectError("parse server response error");
  player.Tap("p_btn_send").Wait(30s).Tap("[id_uppercase_reconnect]");
  ASSERT_TRUE(LeavesAndArrives());
  player.CloseWindows();
  writeToAll();
  EXPECT_EQ(written(), "To the wall!") << "it was to follow the other one, of which only the answer was lost";
  // The waiting letter is sent again and its answer is lost once more, but this time the letter
  // itself gets through.
  player.Tap("p_btn_send").Wait(35s).Tap("[id_uppercase_reconnect]");
  ASSERT_TRUE(LeavesAndArrives());
  player.Calm().CloseWindows();
  writeToAll();
  EXPECT_EQ(written(), "") << "both have arrived";
  player.Type("p_comp_text_input_field_content", "To the tower!").Hurry("Mail:SendAllianceMail");
  // The text is changed after sending. What was sent and what was written since must be kept
  // apart, or the later words would vanish with the delivered letter.
  player.Tap("p_btn_send").Type("p_comp_text_input_field_content", "To the tower, at dawn!").Wait(35s);
  player.Tap("[id_uppercase_reconnect]");
  ASSERT_TRUE(LeavesAndArrives());
  player.Calm().CloseWindows();
  writeToAll();
  EXPECT_EQ(written(), "To the tower, at dawn!") << "he had gone on writing";
  player.CloseWindows();
  // Drafts belong to their recipients: neither the alliance's nor Merlin's may appear in a letter
  // to Arwen.
  writeTo(102, "Arwen");
  EXPECT_EQ(written(), "");
  player.CloseWindows();
  writeTo(101, "Merlin");
  EXPECT_EQ(written(), "My wall is yours.");
  // The draft has survived the restarts, and with a valid second name it now goes to both.
  player.Type("p_comp_text_input_field_recipient", "Bors").Tap("p_btn_send").SeesNo("MailComposeUIMediator");
  EXPECT_NE(server.Rows("mail", {103}).Write().find("My wall is yours."), std::string::npos);
  writeTo(101, "Merlin");
  EXPECT_EQ(written(), "") << "it has gone out";
}

TEST_F(MailStory, ABegunLetterComesBackOnlyToExactlyItsRecipients) {
  const auto writeTo = [](int64_t uid, const char* name) {
    Open<MailComposeUIMediator>({.defaultContactDict = {{uid, name}}, .isAllianceAllMail = uid == -1});
  };
  const auto written = [] {
    return Part<engine::InputField>("MailComposeUIMediator", "p_comp_text_input_field_content").GetText();
  };
  const size_t toArwen = server.Rows("mail", {102}).Size();
  writeTo(101, "Merlin");
  // This draft belongs to Merlin and Arwen together, so a letter to Merlin alone has to start
  // empty.
  player.Type("p_comp_text_input_field_recipient", "Arwen").Tap("p_recipient_optional[Arwen]");
  player.Type("p_comp_text_input_field_content", "To both of you").Back();
  writeTo(101, "Merlin");
  EXPECT_EQ(written(), "");
  player.Type("p_comp_text_input_field_content", "Between us").Hurry("Mail:SendUserMail").Tap("p_btn_send");
  // These words are typed while the first text is being sent. The answer closes the window, yet
  // they stay as a draft for Merlin.
  player.Type("p_comp_text_input_field_content", "And another thing").Calm().SeesNo("MailComposeUIMediator");
  EXPECT_EQ(server.Rows("mail", {102}).Size(), toArwen);
  writeTo(101, "Merlin");
  EXPECT_EQ(written(), "And another thing") << "he had gone on writing";
  player.Type("p_comp_text_input_field_content", "");
  // With the field empty and Arwen added, the recipients are those of the first draft again, and
  // its text comes back without reopening the window.
  player.Type("p_comp_text_input_field_recipient", "Arwen").Tap("p_recipient_optional[Arwen]");
  EXPECT_EQ(written(), "To both of you");
  player.Type("p_comp_text_input_field_content", "").Back();

  writeTo(-1, "All");
  player.Type("p_comp_text_input_field_content", "To the gate!").Back();
  // The player's row is read before he changes sides, because his old alliance is needed to bring
  // him back.
  const Json own = server.Rows("user_info", {Uid()})[0];
  const auto join = [&](int64_t alliance) {
    player.CloseWindows().Put("user_info", Json::Object({{"uid", Uid()}, {"alliance_id", alliance}}));
    writeTo(-1, "All");
  };
  // The id -1 is the same in every alliance, so the draft must also remember which one it was
  // meant for.
  join(2);
  EXPECT_EQ(written(), "") << "that was for his former allies";
  join(own["alliance_id"].AsLong());
  EXPECT_EQ(written(), "To the gate!");
}

TEST_F(MailStory, ALetterWhoseOnlyRecipientIsUnknownComesBackInTheNextOnes) {
  const auto writeTo = [](int64_t uid, const char* name) {
    Open<MailComposeUIMediator>({.defaultContactDict = {{uid, name}}});
  };
  const auto written = [] {
    return Part<engine::InputField>("MailComposeUIMediator", "p_comp_text_input_field_content").GetText();
  };
  writeTo(101, "Merlin");
  // The path names the first cell, so Borz replaces Merlin instead of joining him, and the letter
  // is left without a known recipient.
  player.Type("MailComposeRecipientCell/p_comp_text_input_field_recipient", "Borz");
  player.Type("p_comp_text_input_field_content", "My wall is yours.").Tap("p_btn_send");
  player.Sees("[mail_failure_pop_up_title]").Tap("[id_uppercase_confirm]").Back();
  writeTo(102, "Arwen");
  EXPECT_EQ(written(), "My wall is yours.");
  // Looking at the text in Arwen's window doesn't bind it to her; it moves on to the next letter
  // until it is sent.
  player.Back();
  writeTo(103, "Bors");
  EXPECT_EQ(written(), "My wall is yours.") << "it wasn't for her";
  player.Tap("p_btn_send").SeesNo("MailComposeUIMediator");
  writeTo(102, "Arwen");
  EXPECT_EQ(written(), "");
}

TEST_F(MailStory, ALetterThatFillsItsFieldArrives) {
  constexpr size_t Bytes = 3;  // of each letter
  std::string typed;
  // 6000 letters are more than the field takes, so the text is cut at its limit of 5,400.
  for (int i = 0; i < 6000; ++i) {
    typed += "\u5B57";
  }
  player.Tap("[id_alliance]").Tap("p_btn_mail_all").Type("p_comp_text_input_field_content", "\U0001F409");
  // The dragon counts as one letter but takes two UTF-16 units, so the room shrinks by one: 1 of
  // 5,399.
  player.Sees("MailComposeUIMediator/text_room", "1/5,399").Type("p_comp_text_input_field_content", typed);
  player.Sees("MailComposeUIMediator/text_room", "5,400/5,400");
  player.Tap("p_btn_send").SeesNo("MailComposeUIMediator");
  // The length is in bytes: 5400 letters of 3 bytes are 16200, and each of them has to arrive.
  EXPECT_NE(server.Rows("mail", {101}).Write().find(typed.substr(0, 5400 * Bytes)), std::string::npos);
}

TEST_F(MailStory, WhoHasAMouseWritesAtOnceAndEscapeLeavesAnUntouchedLetter) {
  constexpr const char* Letter = "MailComposeUIMediator/p_comp_text_input_field_content";
  const auto type = [this](const char* text) -> Driver& {
    engine::InputQueue::Type(text);
    return player.Wait(100ms);
  };
  const auto write = [this]() -> Driver& {
    return player.Tap("p_btn_mail_all").Sees("MailComposeUIMediator");
  };
  player.Tap("[id_alliance]");
  write();
  // Without a mouse the field has no focus when the window opens, so the typed words go nowhere
  // and the placeholder stays.
  type("Nobody hears").Sees(Letter, "Write your message*").Back();  // phones open their keyboard when asked
  // Moving the pointer shows that there is a mouse; from now on the window opens with the field
  // ready for typing.
  engine::InputQueue::MouseMove({1, 1});
  write().Back().SeesNo("MailComposeUIMediator");
  write();
  // Once something is typed, the first step back only leaves the field and the second closes the
  // window. An untouched letter needs just one, also when it reopens with its draft.
  type("To the gate!").Back().Sees(Letter, "To the gate!").Back().SeesNo("MailComposeUIMediator");
  write().Back().SeesNo("MailComposeUIMediator");
  player.Open("MailComposeUIMediator");
  // A letter without recipients begins with the name, not with the text.
  type("Merlin").Sees("p_comp_text_input_field_recipient", "Merlin");
}

/// Nothing tells an open window of a game that is killed.
TEST_F(MailStory, ALetterIsKeptWhileItIsWritten) {
  const auto kept = [] { return MailModule().Drafts(); };  // as the next start reads them
  player.Open("MailComposeUIMediator").Type("p_comp_text_input_field_recipient", "Merlin");
  player.Type("p_comp_text_input_field_content", "My wall is yours.");
  // The assertion ends the test here if nothing was kept, as front() needs an entry.
  ASSERT_EQ(kept().size(), 1U);
  EXPECT_EQ(kept().front()->text, "My wall is yours.");
  EXPECT_EQ(kept().front()->names, std::vector<std::string>{"Merlin"});
  const int64_t writer = Uid();
  ModuleRefer::PlayerModule().SetUid(102);  // who plays on the same device
  // Drafts are kept per player, so another account on the device sees none of them.
  EXPECT_TRUE(kept().empty());
  ModuleRefer::PlayerModule().SetUid(writer);
  player.Hurry("Mail:SendUserMail").Tap("p_btn_send").Wait(1s);
  // Sending alone doesn't remove the draft. It goes when the answer has come, which is checked
  // after Calm.
  ASSERT_EQ(kept().size(), 1U);
  EXPECT_EQ(kept().front()->sentText, "My wall is yours.") << "its answer may never come";
  player.Calm().SeesNo("MailComposeUIMediator");
  EXPECT_TRUE(kept().empty());
}

TEST_F(MailStory, ALetterToAllGoesToNobodyElseAndItsWriterCannotAnswerHimself) {
  player.Tap("[id_alliance]").Tap("p_btn_mail_all").SeesNo("MailComposeUIMediator/p_btn_select_recipient");
  player.Type("p_comp_text_input_field_content", "To the gate!").Tap("p_btn_send");
  // The writer finds his own letter among the alliance's mails, where he would otherwise be
  // offered a reply to himself.
  player.CloseWindows().Tap("p_btn_mail").Tap("CatalogCell/[id_alliance]").Tap("p_btn_slot#1");
  player.Sees("MailDetailUIMediator/[*To the gate!]").SeesNo("[id_uppercase_reply]").SeesNo("p_btn_reply");
}

}  // namespace
