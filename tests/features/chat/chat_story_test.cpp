// Talking with neighbours: in the kingdom's chat, in private, and as or with a moderator.
#include "base/format.h"
#include "data/db/user_info.h"
#include "engine/input/input.h"
#include "engine/ui/button.h"
#include "game/base/module_refer.h"
#include "game/driver/target.h"
#include "game/features/chat/chat_module.h"
#include "game/features/chat/contacts/contacts_chat_module.h"
#include "game/features/chat/parameters.h"
#include "game/features/player/player_module.h"
#include "game/ui/restart_dialogs.h"
#include "support/story.h"
#include "util/platform/device_utils.h"

using namespace std::chrono_literals;

// Plays conversations in the chat windows, with neighbours who speak through the server. A test
// writes with Write(), lets others speak with Hear() or As(), and checks what the windows, the
// chat modules or the server's tables hold afterwards. Both chats use the same name for their
// input field, so patterns name the window where it matters. Much of the work lies in the order of
// events: connections are stalled or dropped by server.Control("gate"), and Restart() begins a new
// session to show what outlasts the old one.
class ChatStory : public Story {
 protected:
  Driver& OpenKingdomChat() { return player.Tap("p_chat_channel_controller").Tap("id_uppercase_zone_chat"); }
  Driver& OpenContacts() { return player.Tap("HudLowerRightMediator/[id_contacts]"); }
  Driver& Write(const char* line) { return player.Type("p_comp_text_input_field", line).Tap("p_btn_send"); }
  // Left at 0, to_uid sends the line to the kingdom's chat; with Uid() it becomes a private line
  // to the player.
  Driver& Hear(const char* neighbour, const std::string& line, int64_t to = 0) {
    return player.As(neighbour, "Neighbour:Say", Json::Object({{"to_uid", to}, {"text", line}}));
  }
  // Returns void because ASSERT_TRUE can be used in no other kind of function. It waits for the
  // connection before closing windows, so that a test goes on from the main screen with a working
  // game.
  void Restart() {
    Utils::RestartGame();
    ASSERT_TRUE(LeavesAndArrives());
    player.Until("the game is connected", &IsConnected).CloseWindows();
  }
};

TEST_F(ChatStory, TheNewestLineStandsLowestOnTheMainScreen) {
  player.Sees("p_mini_chat_message_1_content", "Welcome, *");
  player.Sees("p_mini_chat_message_2_content", "* leads *");
  player.Tap("p_chat_channel_controller").Tap("p_comp_text_input_field");
  // The second line begins like the first, and the pattern "Good" below has no star: it matches
  // the shorter line alone, which makes the order certain.
  for (const char* line : {"Good", "Good morning"}) {  // at a keyboard
    engine::InputQueue::Type(line);
    engine::InputQueue::KeyDown(engine::Key::Enter);
    player.Wait(1s);
  }
  player.CloseWindows().Sees("p_mini_chat_message_2_content", "Good morning");
  player.Sees("p_mini_chat_message_1_content", "Good");

  const auto& name = Part<engine::Text>("HudMiniChatMediator", "p_mini_chat_message_2_name");
  // Measured with the old name, to be compared once a line has been sent under the new one; a name
  // broken into two lines would be taller.
  const float lineHeight = name.PreferredHeight();
  player.Put("user_info",
             Json::Object({{"uid", Uid()}, {"name", "\u0633\u0644\u064A\u0645 \u0639\u0644\u064A"}}));
  player.Tap("p_chat_channel_controller");
  Write("Good night").CloseWindows().Sees("p_mini_chat_message_2_content", "Good night");
  EXPECT_FLOAT_EQ(name.PreferredHeight(), lineHeight) << "an Arabic name of two words stands in one line";

  // Four emoji joined by U+200D, which are drawn as one. Cutting a long line between them would
  // leave a broken family.
  const std::string family = "\U0001F468\u200D\U0001F469\u200D\U0001F467\u200D\U0001F466";  // one emoji
  std::string families;
  for (int i = 0; i < 12; ++i) {
    families += family;
  }
  OpenKingdomChat().CloseWindows();
  // Twelve families are too many for the preview. What is kept must end with a whole one before
  // the dots.
  Hear("Merlin", families).Sees("p_mini_chat_message_2_content", "*" + family + "...");
  // A line that runs from right to left, with digits and brackets in it. When it is cut, its
  // beginning is kept and the dots stand at the end of the text.
  Hear("Merlin", "שלום לכולם, היום בשעה 12:30 נצא (כולנו) לקרב גדול")
      .Sees("p_mini_chat_message_2_content", "שלום*...");
}

TEST_F(ChatStory, AnAllianceHearsOfItsMembers) {
  player.Tap("p_chat_channel_controller").Tap("ChatUIMediator/[id_uppercase_alliance]");
  player.As("Rogar", "Alliance:LeaveAlliance", Json::Object({{"alliance_id", 1}}));
  player.Tap("p_message_function[Rogar left the alliance.]").Sees("_allianceInviteButton");
  // Rogar asks first, so the player's tap on the add button answers him and the button goes.
  player.As("Rogar", "Contact:Add", Json::Object({{"contact_uid", Uid()}}));
  player.Tap("_addContactButton").SeesNo("_addContactButton");
  // Once he is in another alliance there is nothing to invite him to, and the notice that is
  // already on the screen has to follow.
  player.As("Rogar", "Alliance:JoinAlliance", Json::Object({{"alliance_id", 3}}));
  player.Sees("_allianceName", "*Open Road").SeesNo("_allianceInviteButton");
}

TEST_F(ChatStory, ALineStandsAsItWasWrittenAndAReportHidesIt) {
  // The first star stands for the opening bracket, the second for the rest from the closing
  // bracket to the end tag. The pattern is found only if the tag is shown as text and not obeyed.
  constexpr const char* Line = "ChatUIMediator/[Buy *size=900* here]";
  OpenKingdomChat();
  Hear("Bors", "Buy <size=900>gold</size> here").Tap(Line).Tap("p_btn_copy");
  EXPECT_EQ(ClipboardBridge::Value(), "Buy <size=900>gold</size> here");
  // Begun before the report, to show that hiding the reported line does not disturb the input.
  player.Type("p_comp_text_input_field", "Beware of");
  player.Tap(Line).Tap("p_btn_report").Tap("[id_uppercase_yes]");
  player.SeesNo(Line).Sees("p_comp_text_input_field", "Beware of");
}

TEST_F(ChatStory, WhoReadsOlderLinesKeepsHisPlaceUntilTheirWriterIsBlocked) {
  ChatModule& chat = ModuleRefer::ChatModule();
  // Takes a well-formed message for the kingdom's channel as a mould; hearLines then changes
  // writer, text and time and feeds it straight to the module.
  ChatMessageResponse line = ChatHelper::MakeChatPacket(chat.KingdomChannel(), "", false, {}).payload;
  int lines = 0;
  const auto hearLines = [&](int count) {
    for (line.uid = "103"; count > 0; --count) {
      line.text = Format("Line {0}", ++lines);
      // One more than the line before, so that the order by time is the order of the numbers. The
      // counter also runs on across calls: 60 lines, then 61 to 63, then 64 to 66.
      line.timestamp = std::to_string(line.Timestamp() + 1);
      chat.ProcessMessage(line);
    }
    player.Wait(1s);
  };
  const auto placeOf = [](const char* text) {
    const auto found = Target(Format("ChatUIMediator/[{0}]", text)).Find();
    // Gives 0 unless exactly one line matches, so a missing or doubled line shows up as a wrong
    // place.
    return found.size() == 1 ? engine::RectOf(*found.front())->WorldCorners()[0].y : 0;
  };
  OpenKingdomChat();
  hearLines(60);
  // Sixty lines have come, and 11 to 60 make fifty.
  EXPECT_TRUE(Target("ChatUIMediator/[Line 10]").Find().empty()) << "fifty are enough";
  const float newest = placeOf("Line 60");
  player.CloseWindows();
  Open<ChatUIMediator>();
  EXPECT_FALSE(Target("p_btn_send").Find().front()->Get<engine::Button>()->IsEnabled())
      << "not only with the next frame: the picture may come first";
  engine::Step(0.04f);
  EXPECT_NEAR(placeOf("Line 60"), newest, 0.01f) << "it stands there in the first picture";
  // Dragged away from the newest line. From here on new lines must not move the view, but be
  // announced by p_btn_reminder.
  player.SeesNo("p_btn_reminder").Drag("ChatUIMediator/p_scroll_view", {0, 300}).Wait(1s);
  const float place = placeOf("Line 56");
  hearLines(3);
  EXPECT_NEAR(placeOf("Line 56"), place, 0.01f);
  player.Sees("p_btn_reminder");
  for (int i = 0; i < 15; ++i) {
    player.Drag("ChatUIMediator/p_scroll_view", {0, 400});
  }
  player.Wait(1s).Sees("ChatUIMediator/[Line 14]");
  const float oldest = placeOf("Line 14");
  // With 66 lines, a strict limit of fifty would drop 14 to 16. They stay as long as the player is
  // reading there.
  hearLines(3);
  EXPECT_NEAR(placeOf("Line 14"), oldest, 0.01f) << "nobody loses what he reads";
  player.As(std::to_string(Uid()), "Contact:Block", Json::Object({{"contact_uid", 103}}));
  player.SeesNo("ChatUIMediator/[Line *]").CloseWindows().SeesNo("p_mini_chat_message_2_content[Line *]");
}

TEST_F(ChatStory, ALineThatIsRefusedStaysInTheInput) {
  OpenKingdomChat();
  // Two spaces are no message, so the button to send stays disabled.
  player.Type("p_comp_text_input_field", "  ").Wait(1s);
  EXPECT_FALSE(Part<engine::Button>("ChatUIMediator", "p_btn_send").IsEnabled());
  Write("Hello");
  // Sending the same line twice in a row is refused, and the text must not be lost with it.
  Write("Hello").Sees("[toast_chat_duplicate_messages]").Sees("p_comp_text_input_field", "Hello");
  player.CloseWindows();
  // Muted until a day after the start, the player cannot send in a private chat either, and keeps
  // his line there too.
  player.Put("user_info", Json::Object({{"uid", Uid()}, {"mute_time", StartTime + 86400}}));
  OpenContacts().Tap("p_btn_slot[*Merlin*]");
  Write("Hello").Sees("ContactsChatUIMediator/p_comp_text_input_field", "Hello");
}

TEST_F(ChatStory, AMessageThatTheHistoryBringsAgainStandsOnce) {
  OpenKingdomChat();
  Hear("Bors", "Is anybody there?");
  player.Sees("ChatUIMediator/[Is anybody there?]");
  ChatModule& chat = ModuleRefer::ChatModule();
  // Counted with the new line already in it. The history brings that line once more, and the
  // number has to stay the same.
  const size_t messages = chat.GetChannelHistory(ChatChannel::Kingdom).size();
  bool isAnswered = false;
  chat.GetRemoteHistory(chat.CurrentChannelId(), [&isAnswered](bool) { isAnswered = true; });
  // The answer sets a local variable through a reference, so the test must not go on to its end
  // before it has come.
  player.Until("the history has come", [&isAnswered] { return isAnswered; }).Wait(1s);
  EXPECT_EQ(chat.GetChannelHistory(ChatChannel::Kingdom).size(), messages);
}

TEST_F(ChatStory, OnlyTheServersNoticesAreLinks) {
  OpenKingdomChat();
  // A player types what looks like a command. It has to appear as plain text, and a tap opens the
  // text instead of a place on the map.
  Hear("Bors", R"({"cmd":"share_coordinate","param":{"kid":1,"map_x":5,"map_y":5}})");
  player.Tap("ChatUIMediator/[*share_coordinate*]").Sees("ChatTextUIMediator").Back();
  // The same kind of notice made by the server is a link: the tap closes the chat and leads out of
  // the city.
  player.As("Arwen", "Neighbour:SharePosition")
      .Tap("ChatUIMediator/[I have shared a place*]")
      .SeesNo("ChatUIMediator");
  player.Arrive();
  EXPECT_FALSE(IsIn<CityState>());
}

TEST_F(ChatStory, TheFilterMasksALineAndDoesNotEchoIt) {
  ModuleRefer::PlayerModule().ProfanityFilter = true;
  OpenKingdomChat();
  Write("Only a Fool attacks me");
  // Waits until the masked line is in the server's table, so that its echo has had its chance to
  // arrive before the lines are counted.
  player.Until("the line has passed", [this] {
    return server.Rows("chat_line").Write().find("Only a **** attacks me") != std::string::npos;
  });
  Hear("Bors", "Indeed").Sees("ChatUIMediator/[Indeed]");
  // The pattern fits the line as it was typed and as it was masked; shown in both forms it would
  // count two.
  EXPECT_EQ(player.Count("ChatUIMediator/[Only a *]"), 1);
}

TEST_F(ChatStory, ALineStaysInTheInputWhileTheConnectionIsAway) {
  OpenKingdomChat();
  player.Type("p_comp_text_input_field", "Hello");
  // Drops the player's connection at the server. The tap follows as soon as the game has noticed,
  // and the line must be kept and not count as sent.
  server.Control("gate", Json::Object({{"action", "drop"}, {"uid", Uid()}}));
  player.Until("the loss is noticed", [] { return !IsConnected(); }).Tap("p_btn_send");
  player.Sees("[network_error_description]").Sees("p_comp_text_input_field", "Hello");
}

TEST_F(ChatStory, WhoHasAMouseTypesAtOnceAndEscapeLeadsOut) {
  constexpr const char* Field = "ChatUIMediator/p_comp_text_input_field";
  const auto type = [this](const char* text) -> Driver& {
    engine::InputQueue::Type(text);
    return player.Wait(100ms);
  };
  OpenKingdomChat();
  // No mouse has moved yet, so typing without tapping the field must have no effect, and the field
  // still shows its hint.
  type("Nobody hears")
      .Sees(Field, "Write a message*")
      .CloseWindows();  // phones open their keyboard when asked
  // From the first movement of the mouse the field listens as soon as the chat opens.
  engine::InputQueue::MouseMove({1, 1});
  player.Tap("p_chat_channel_controller");
  type("Hello ").Tap("p_btn_emoji").Tap("EmojiUIMediator/p_btn_emoji#3");
  // Undo takes back the emoji that was just put in and leaves the typed word.
  engine::InputQueue::KeyDown(engine::Key::Undo);
  player.Wait(100ms).Sees(Field, "Hello ").Tap("EmojiUIMediator/p_btn_emoji#2");
  // Back closes the emoji window first, and the next characters still reach the field.
  type(" all").Sees(Field, "Hello #001 all").Back().SeesNo("EmojiUIMediator");
  type("!").Sees(Field, "Hello #001 all!");
  engine::InputQueue::KeyDown(engine::Key::Enter);
  player.Wait(1s).Sees(Field, "Write a message*").Back().SeesNo("ChatUIMediator");
  player.Tap("p_chat_channel_controller");
  // With a line begun, the first Back leaves the chat open and the second closes it.
  type("Hm").Back().Sees("ChatUIMediator").Back().SeesNo("ChatUIMediator");

  OpenContacts().Tap("p_btn_slot[*Merlin*]");
  // Tapping a message takes the keyboard away from the field, so the words typed next are lost.
  // After copying, and after choosing the same partner again, typing goes on where it stopped.
  type("One").Tap("ContactsChatUIMediator/[I will. Bring Bors, too, *]");
  type("nobody hears").Tap("p_btn_copy");
  type(" two").Tap("p_btn_slot[*Merlin*]");
  type(" three").Sees("ContactsChatUIMediator/p_comp_text_input_field", "One two three");
  player.Tap("p_btn_slot[*Merlin*]").Back().SeesNo("ContactsChatUIMediator");
  player.Tap("p_btn_add_contact");
  type("morg");
  // In the search for contacts Enter starts the search instead of sending a line.
  engine::InputQueue::KeyDown(engine::Key::Enter);
  player.Sees("p_btn_apply");
}

TEST_F(ChatStory, ALineThatWasBegunWaitsInItsOwnChat) {
  OpenKingdomChat();
  player.Type("p_comp_text_input_field", "Who has ");
  // Asked while the window is still open: the draft is kept as it is typed and does not wait for
  // the window to close.
  EXPECT_EQ(ChatModule::Draft(ModuleRefer::ChatModule().KingdomChannel()), "Who has ")
      << "nothing tells the window of a game that is killed";
  player.CloseWindows();
  // Another chat must begin with an empty field and its hint, not with the kingdom's draft.
  OpenContacts()
      .Tap("p_btn_slot[*Merlin*]")
      .Sees("p_comp_text_input_field", "Write a message*")
      .CloseWindows();
  OpenKingdomChat().Sees("ChatUIMediator/p_comp_text_input_field", "Who has ");
}

TEST_F(ChatStory, WhatWasWrittenIsThereAgainAfterARestart) {
  constexpr auto Normal = ChatMessageResponse::ModType::Normal;
  constexpr int64_t Merlin = 101;
  OpenKingdomChat();
  player.Type("p_comp_text_input_field", "Who has ").CloseWindows();
  OpenContacts().Tap("p_btn_slot[*Merlin*]").Type("p_comp_text_input_field", "I have ");

  const auto steer = [this](const char* action) {
    server.Control("gate", Json::Object({{"action", action}}));
  };
  // The gate no longer answers, so the two messages below are sent but not confirmed when the game
  // is restarted.
  steer("stall");
  player.Frames().SetImpatient(true);
  ChatModule& chat = ModuleRefer::ChatModule();
  chat.SendMessage(chat.KingdomChannel(), "Where is everybody?", Normal);
  ModuleRefer::ContactsChatModule().SendPrivateMessage(Merlin, "And where are you?", Normal);
  player.Wait(1s);
  Utils::RestartGame();
  // The gate answers again only after the old session has left, so the messages have to be carried
  // over into the new one.
  ASSERT_TRUE(RunUntil([] { return !HasArrived(); }));
  steer("answer");
  ASSERT_TRUE(LeavesAndArrives());
  player.Frames().SetImpatient(false);

  // Counts the server's rows that contain the text. One row each means that a message was neither
  // lost nor sent a second time.
  const auto timesHeard = [this](const std::string& line) {
    const Json lines = server.Rows("chat_line");
    return std::ranges::count_if(lines.Items(), [&line](const Json& row) {
      return row["text"].AsText().find(line) != std::string::npos;
    });
  };
  player.Until("the game is connected", &IsConnected).Wait(3s).CloseWindows();
  EXPECT_EQ(timesHeard("Where is everybody?"), 1);
  EXPECT_EQ(timesHeard("And where are you?"), 1);
  OpenKingdomChat().Sees("ChatUIMediator/[Where is everybody?]").Sees("p_comp_text_input_field", "Who has ");
  player.CloseWindows();
  OpenContacts().Tap("p_btn_slot[*Merlin*]").Sees("ContactsChatUIMediator/[And where are you?]");
  player.Sees("ContactsChatUIMediator/p_comp_text_input_field", "I have ");
}

TEST_F(ChatStory, AConversationOutlastsTheAllianceAndTheFriendship) {
  const auto rogar = DBRefer::UserInfoDatabase().First([](const auto& user) { return user.name == "Rogar"; });
  Open<ContactsChatUIMediator>({.targetChannel = rogar->chat_channel, .targetUid = rogar->uid});
  // The title carries the alliance's tag before the name; after Rogar has left, the open window
  // must show the name alone.
  Write("Stay with us!").Sees("ContactsChatUIMediator/[[RTB] Rogar]");
  player.As("Rogar", "Alliance:LeaveAlliance", Json::Object({{"alliance_id", 1}}));
  player.Sees("ContactsChatUIMediator/[Rogar]").CloseWindows();
  // Percival becomes a friend when his request is accepted, and ends the friendship at once. What
  // remains is a conversation with someone who is no contact.
  player.As("Percival", "Contact:Add", Json::Object({{"contact_uid", Uid()}}));
  OpenContacts().Tap("ContactsMainUIMediator/p_tab_3").Tap("p_tab_3_nml").Tap("p_btn_accept[*Percival*]");
  player.As("Percival", "Contact:Remove", Json::Object({{"contact_uid", Uid()}}));
  // Both partners must still be in the list and be able to get a line, one after leaving the
  // alliance, the other after ending the friendship.
  for (const char* partner : {"Rogar", "Percival"}) {
    player.Tap("ContactsMainUIMediator/p_tab_1").Tap(Format("p_btn_slot[*{0}*]", partner));
    Write("Why?").Sees("ContactsChatUIMediator/[Why?]").Back();
  }
}

TEST_F(ChatStory, FriendsAreWrittenToWhereverTheyLive) {
  const auto merlin = Json::Object({{"uid", 101}, {"pl_tag", 77}});
  // Changes pl_tag on Merlin's row; a line to him must go through all the same.
  player.Put("user_info", merlin);
  OpenContacts().Tap("p_btn_slot[*Merlin*]");
  Write("How is it there?").Sees("ContactsChatUIMediator/[How is it there?]");
}

TEST_F(ChatStory, EachListOfContactsBeginsAtItsTopAtOnce) {
  OpenContacts().Tap("ContactsMainUIMediator/p_tab_3").Tap("p_tab_2_nml");
  // The list is scrolled down before the change of tab, for otherwise the next one would begin at
  // its top in any case.
  player.DragAt({800, 600}, {800, 300}).Wait(1s).Tap("p_tab_1_nml");
  const auto place = [] { return engine::FindActive("ContactOperationItem")->Place().Position().y; };
  const float first = place();
  player.Wait(1s);
  EXPECT_FLOAT_EQ(place(), first);
}

TEST_F(ChatStory, WhoIsPutOutOfHisAllianceSeesTheKingdomsChat) {
  player.Tap("p_chat_channel_controller").Sees("ChatUIMediator/[Welcome, *]");
  // The player hands the lead to Merlin (101) first, so that Merlin can put him out.
  player.As(std::to_string(Uid()), "Alliance:TransferHighlord", Json::Object({{"to_uid", 101}}));
  player.As("Merlin", "Alliance:KickUserFromAlliance",
            Json::Object({{"alliance_id", 1}, {"kick_uid", Uid()}}));
  // The welcome of the alliance goes with the membership, and the alliance's button now leads to
  // the window for joining one.
  player.SeesNo("ChatUIMediator/[Welcome, *]").Tap("ChatUIMediator/[id_uppercase_alliance]");
  player.Sees("JoinAllianceUIMediator");
}

TEST_F(ChatStory, WhoIsPutOutWhileHisConnectionIsDownGoesOnWithoutARestart) {
  player.As(std::to_string(Uid()), "Alliance:TransferHighlord", Json::Object({{"to_uid", 101}}));
  // Stalled before it is dropped, so that the game cannot come back until Merlin has acted. The
  // player then learns of it with the new connection and not from a message.
  server.Control("gate", Json::Object({{"action", "stall"}}));
  server.Control("gate", Json::Object({{"action", "drop"}, {"uid", Uid()}}));
  player.Frames().SetImpatient(true);
  player.Until("the loss is noticed", [] { return !IsConnected(); });
  server.Control("act", Json::Object({{"as", "Merlin"},
                                      {"op", "Alliance:KickUserFromAlliance"},
                                      {"args", Json::Object({{"alliance_id", 1}, {"kick_uid", Uid()}})}}));
  server.Control("gate", Json::Object({{"action", "answer"}}));
  // The game gets up to 60 s to come back, and must do so without asking for a restart.
  player.Until("the game is connected", &IsConnected, 60s).Wait(3s).SeesNo(RestartDialog);
  EXPECT_FALSE(ModuleRefer::PlayerModule().IsInAllince());
}

TEST_F(ChatStory, WhoFindsHimselfInAnotherAllianceHearsItsChat) {
  constexpr int64_t Other = 2;
  // Membership stands in two tables, the roster and the player's own row, and both have to name
  // the other alliance.
  player.Put("alliance_roster", Json::Object({{"alliance_id", Other}, {"uid", Uid()}, {"title", 1}}));
  player.Put("user_info", Json::Object({{"uid", Uid()}, {"alliance_id", Other}}));
  player.Tap("p_chat_channel_controller").Tap("ChatUIMediator/[id_uppercase_alliance_chat]");
  const Json members = server.Rows("alliance_roster", {Other});
  // Picks someone other than the player with a title below 5. Alliance 2 must have such a member,
  // for the result is used at once.
  const Json& member = *std::ranges::find_if(members.Items(), [](const Json& row) {
    return row["title"].AsInt() < 5 && row["uid"].AsLong() != Uid();
  });
  player.As(member["uid"].AsText(), "Alliance:LeaveAlliance", Json::Object({{"alliance_id", Other}}));
  player.Sees("ChatUIMediator/[* left the alliance.]");
}

TEST_F(ChatStory, InvitationsAreAcceptedIgnoredAndSent) {
  OpenContacts().Tap("ContactsMainUIMediator/p_tab_3").Tap("p_tab_3_nml");
  // One request is accepted and one ignored; with both dealt with, the list shows its tip.
  player.Tap("p_btn_accept[*Arwen*]").Tap("p_btn_ignore[*Bors*]").Sees("[chat_contacts_add_tip]");
  player.Tap("ContactsMainUIMediator/p_tab_1").Sees("[chat_contacts_new_contact_welcome]");
  player.Tap("p_btn_add_contact")
      .Type("p_comp_text_input_field", "morg")
      .Tap("p_btn_search")
      .Tap("p_btn_apply");
  EXPECT_TRUE(ModuleRefer::ContactsChatModule().IsInInviting(104));
}

TEST_F(ChatStory, AlliesAreCountedAsTheyAreOnline) {
  OpenContacts().Tap("ContactsMainUIMediator/p_tab_3").Wait(6s);
  player.Sees("[Allies 6/6]").Tap("p_tab_2_nml").Sees("p_btn_manage[*Bors*]");
  // The name is typed and the field tapped again, because Enter reaches the field that has the
  // keyboard. Afterwards the list holds Merlin but no longer Bors.
  player.Type("p_comp_text_input_field", "Merlin").Tap("p_comp_text_input_field");
  engine::InputQueue::KeyDown(engine::Key::Enter);
  player.SeesNo("p_btn_manage[*Bors*]").Sees("p_btn_manage[*Merlin*]");
}

TEST_F(ChatStory, WhoAppliesToAPlayerThatHasInvitedHimIsHisFriend) {
  constexpr const char* Name = "\u83AB\u7518";  // two letters are a name here
  player.Put("user_info", Json::Object({{"uid", 104}, {"name", Name}}));
  // The invitation from 104 is there before the player applies. Applying must then make them
  // friends instead of leaving two open requests.
  player.As("104", "Contact:Add", Json::Object({{"contact_uid", Uid()}}));
  OpenContacts().Tap("p_btn_add_contact").Tap("ContactAddUIMediator/p_comp_text_input_field");
  engine::InputQueue::Type(Name);
  engine::InputQueue::KeyDown(engine::Key::Enter);
  player.Tap(Format("p_btn_apply[*{0}*]", Name));
  EXPECT_FALSE(ModuleRefer::ContactsChatModule().CanAddContacts(104));
}

TEST_F(ChatStory, AddContactOnTheCardOfWhoHasInvitedThePlayerAcceptsTheInvitation) {
  player.As("Morgana", "Contact:Add", Json::Object({{"contact_uid", Uid()}}));
  OpenKingdomChat();
  // The pattern below leaves out the first letter of the notice, so it fits whether that is
  // written large or small. The notice must not come, as this tap accepts and does not invite.
  Hear("Morgana", "Well?")
      .Tap("p_place_holder[*Morgana*]")
      .Tap("p_btn_add_contact")
      .SeesNo("[*nvitation sent*]");
  player.CloseWindows();
  OpenContacts().Sees("p_btn_slot[*Morgana*]", "chat_contacts_new_contact_welcome");
}

TEST_F(ChatStory, WhoWasBlockedBeforeTheLoginIsBackWithHisLinesOnceHeIsUnblocked) {
  player.As(std::to_string(Uid()), "Contact:Block", Json::Object({{"contact_uid", 101}}));
  // The new session starts with Merlin blocked, so his conversation has not been seen in it when
  // he is released.
  Restart();
  OpenContacts().SeesNo("p_btn_slot[*Merlin*]").Tap("p_tab_4").Tap("p_btn_remove[*Merlin*]").Tap("p_tab_1");
  // An old line of Merlin's has to be back as well, and not just his name in the list.
  player.Tap("p_btn_slot[*Merlin*]").Sees("ContactsChatUIMediator/[I will. Bring Bors, too, *]");
}

TEST_F(ChatStory, WhoHadBlockedThePlayerBeforeTheLoginIsBackWithTheirChatOnceHeHasThoughtBetterOfIt) {
  const Json self = Json::Object({{"contact_uid", Uid()}});
  player.As("Merlin", "Contact:Block", self);
  Restart();
  // Here the block is Merlin's, and the player's list has to react when it is lifted without
  // anything being tapped.
  OpenContacts().SeesNo("p_btn_slot[*Merlin*]");
  player.As("Merlin", "Contact:UnBlock", self);
  player.Tap("p_btn_slot[*Merlin*]").Sees("ContactsChatUIMediator/[I will. Bring Bors, too, *]");
}

TEST_F(ChatStory, WhoTalksWithOneFriendSeesThatAnotherWrites) {
  OpenContacts().Tap("p_btn_slot[*Merlin*]");
  Hear("Arwen", "Are you there?", Uid());
  // The chat with Merlin stays open; the shortcut beside it counts the one unread line from Arwen.
  player.Sees("_shortcut/p_btn_slot[*Arwen*]/p_text_red_point", "1");
}

TEST_F(ChatStory, AStrangersConversationHasHisNameAndOutlastsARestart) {
  Hear("Percival", "Spare some food?", Uid());
  OpenContacts().Tap("p_btn_slot[*Percival*]").Type("p_comp_text_input_field", "Of cour");
  // A request from someone else arrives while the player is typing. It must not empty the field.
  player.As("Morgana", "Contact:Add", Json::Object({{"contact_uid", Uid()}}));
  player.Sees("p_comp_text_input_field", "Of cour");
  // He was a friend, and has ended that while the player was away.
  const auto& settings =
      ModuleRefer::ContactsChatModule().GetChatSettings(ChatMessageResponse::ModType::Normal);
  // These settings are left over from the friendship. After the restart the conversation of a
  // stranger must show neither of the two marks.
  settings.SetMute(105, true);
  settings.SetStickyTop(105, true);
  Restart();
  OpenContacts().Sees("p_btn_slot[*Percival*]", "Spare some food?");
  player.SeesNo("p_icon_mute").SeesNo("p_base_slot_top_sticky");
}

TEST_F(ChatStory, TheCardInAPrivateChatLeadsBackToItAndNotToASecondOne) {
  OpenContacts().Tap("p_btn_slot[*Merlin*]").Type("p_comp_text_input_field", "Is your wall ");
  // The chat button on the partner's card leads to the chat that is already open, with its draft.
  // One step back then reaches the list; a second window on top would take two.
  player.Tap("ContactsChatUIMediator/p_place_holder#1").Tap("p_btn_chat");
  player.Sees("ContactsChatUIMediator/p_comp_text_input_field", "Is your wall ")
      .Tap("ContactsChatUIMediator/p_comp_btn_back_full_screen");
  player.SeesNo("ContactsChatUIMediator").Sees("ContactsMainUIMediator");
}

TEST_F(ChatStory, AnAnswerStandsOnceAndBelowItsQuestionHoweverTheChatIsLoaded) {
  constexpr const char* Answer = "Hello neighbour!";
  // The neighbours now answer by themselves, which gives three messages: Percival's question, the
  // player's reply and his answer.
  server.Control("neighbours", Json::Object({{"still", false}}));
  Hear("Percival", "Spare some food?", Uid());
  OpenContacts().Tap("p_btn_slot[*Percival*]");
  Write("Of course").Sees(Format("ContactsChatUIMediator/[{0}]", Answer));
  player.Tap("ContactsChatUIMediator/p_comp_btn_back_full_screen");
  player.Sees("p_btn_slot[*Percival*]", Answer).Tap("p_btn_slot[*Percival*]");
  player.Sees("ContactsChatUIMediator/p_text_message#3", Answer);
  // Loads the history once more over what is already shown. A message that came both ways would
  // make the count four or more.
  ModuleRefer::ContactsChatModule().LoadAllP2PHistory();
  player.Wait(2s);
  EXPECT_EQ(player.Count("ContactsChatUIMediator/p_text_message"), 3);
}

TEST_F(ChatStory, APrivateChatFollowsNewLinesAlsoAfterItsWidthHasChanged) {
  OpenContacts().Tap("p_btn_slot[*Merlin*]");
  for (int i = 0; i < 6; ++i) {
    // Long enough to be broken into several rows, so a change of width also changes the height of
    // the messages.
    Hear("Merlin",
         Format("{0}. A wall needs stones, wood, many hands, a good cook, and a roof over its gate.", i),
         Uid());
  }
  // Folding the list away and back changes the chat's width twice. The next line must still be in
  // view, which the missing reminder shows.
  player.Tap("p_btn_collapse").Wait(1s).Tap("p_btn_expand").Wait(1s);
  Hear("Merlin", "Look to the east!", Uid()).Wait(1s).SeesNo("p_btn_reminder");
}

TEST_F(ChatStory, MutedPinnedAndClearedConversationsStaySoAfterARestart) {
  const auto openSettings = [this](const char* partner) -> Driver& {
    return player.Tap(Format("ContactsMainUIMediator/p_btn_slot[*{0}*]", partner))
        .Tap("p_btn_private_chat_settings");
  };
  Hear("Merlin", "Have you got any wood?", Uid());
  player.Put("contact", Json::Object({{"uid", Uid()}, {"contact_uid", 105}, {"status", 30}}));
  Hear("Percival", "Spare some food?", Uid());
  OpenContacts();
  // Merlin is muted and pinned, while Percival's conversation is cleared. After the restart the
  // first must still stand on top with its mark and the second must stay away.
  openSettings("Merlin").Tap("p_switch_mute_notifications").Tap("p_switch_top_sticky");
  player.Tap("PrivateChatSettingUIMediator/p_comp_btn_back_full_screen");
  player.Tap("ContactsChatUIMediator/p_comp_btn_back_full_screen");
  openSettings("Percival").Tap("p_btn_clear_history").Tap("[id_uppercase_clear]");
  player.Sees("ContactsMainUIMediator/p_btn_slot#1", "Have you*").SeesNo("p_btn_slot[*Percival*]");
  Restart();
  OpenContacts().Sees("p_btn_slot[*Merlin*]/p_icon_mute").Sees("p_btn_slot#1", "Have you*");
  player.SeesNo("p_btn_slot[*Percival*]");
  Hear("Percival", "Nothing to eat?", Uid());
  player.Tap("p_btn_slot[*Percival*]");
  // A new line has brought the conversation back. Loading the history must not bring the cleared
  // lines with it.
  ModuleRefer::ContactsChatModule().LoadAllP2PHistory();
  player.Wait(2s).SeesNo("ContactsChatUIMediator/[Spare some food?]");
  player.Tap("ContactsChatUIMediator/p_comp_btn_back_full_screen");
  // With the friendship the pin and the mute go too, so Percival's newer line moves up to the
  // first place.
  player.As("Merlin", "Contact:Remove", Json::Object({{"contact_uid", Uid()}}));
  player.Sees("p_btn_slot#1", "Nothing to eat?").SeesNo("p_icon_mute");
}

TEST_F(ChatStory, ModeratorConversationsAreReadAndClearedOnTheirOwn) {
  using enum ChatMessageResponse::ModType;
  constexpr int64_t Merlin = 101;
  ContactsChatModule& chats = ModuleRefer::ContactsChatModule();
  // The packet is made as if from the player to Merlin. Swapping the channels and setting Merlin
  // as writer turns it into a line from him to the player.
  ChatMessageResponse line = ChatHelper::MakeChatPacket(Merlin, "", false, AsMod).payload;
  std::swap(line.source_channel, line.target_channel);
  line.uid = std::to_string(Merlin);
  chats.ProcessMessage(line);
  // The usual conversation needs something unread beforehand, or the comparison at the end would
  // prove nothing.
  const int unread = chats.GetUnreadCount(Merlin, Normal);
  ASSERT_GT(unread, 0);
  // Reading and deleting are done for ToMod alone. That conversation must be empty afterwards, and
  // the unread lines of the Normal one untouched.
  chats.UpdateLastReadTime(Merlin, ToMod);
  chats.DeletePrivateChats(Merlin, ToMod);
  EXPECT_FALSE(chats.GetLatestPrivateMessage(Merlin, ToMod));
  EXPECT_EQ(chats.GetUnreadCount(Merlin, Normal), unread);
}

TEST_F(ChatStory, APartnerIsReportedWithHisLatestLine) {
  player.Open("ContactsChatUIMediator").Tap("p_btn_private_chat_settings").Tap("p_btn_avatar");
  player.Tap("p_btn_report_chat").Tap("[id_uppercase_yes]").Sees("[toast_chat_report_success]");
  // The report has to carry the latest line of the partner's chat, word for word.
  EXPECT_EQ(server.Rows("player_report", {Uid()})[0]["content"].AsText(),
            "I will. Bring Bors, too, he likes a good fight.");
}

TEST_F(ChatStory, ALineIsTranslatedAndBack) {
  OpenKingdomChat();
  // The translation fails with status 500 at first. After the faults are cleared the same button
  // must work, so a failure may not be remembered as the result.
  server.Faults(R"([{"kind": "status", "status": 500, "match": "/api/v2/translate"}])");
  Hear("Bors", "Guten Morgen").Tap("p_btn_translate[Guten Morgen]").Sees("[toast_translation_failed]");
  server.Faults("[]");
  player.Tap("p_btn_translate[Guten Morgen]")
      .Sees("ChatUIMediator/[Translated from English*]")
      .Tap("ChatUIMediator/[Translated from English*]");
  // A tap on the translation brings the original back.
  player.Sees("ChatUIMediator/[Guten Morgen]");
}

TEST_F(ChatStory, WhoIsBlockedFromTheSettingsOfHisChatIsNoLongerAContactThere) {
  OpenContacts().Tap("p_btn_slot[*Merlin*]").Tap("p_btn_private_chat_settings").Sees("p_btn_delete");
  player.Tap("p_btn_avatar")
      .Tap("ChatAvatarUIMediator/[id_uppercase_block]")
      .Tap("MessageBoxTwoMediator/[id_uppercase_block]");
  // The settings stay open after the block, but he can be neither deleted nor added there.
  player.Sees("PrivateChatSettingUIMediator").SeesNo("p_btn_delete").SeesNo("p_btn_add_contact");
}

TEST_F(ChatStory, NothingOpensOverTheChatOfAContactWhoIsBeingDeleted) {
  OpenContacts().Tap("p_btn_slot[*Merlin*]").Tap("p_btn_private_chat_settings").Tap("p_btn_delete");
  // The avatar is tapped while the deletion is under way. Nothing may open, for the chat below is
  // about to close.
  player.Hurry("Contact:Remove").Tap("MessageBoxTwoMediator/[id_uppercase_delete]").Tap("p_btn_avatar");
  player.SeesNo("ChatAvatarUIMediator")
      .Calm()
      .SeesNo("ContactsChatUIMediator")
      .Sees("ContactsMainUIMediator");
}

TEST_F(ChatStory, ABlockIsLiftedInTheProfile) {
  OpenContacts().Tap("p_tab_4").Tap("p_btn_view").SeesNo("_chatButton");
  // Lifting the block in the open profile has to bring the chat button at once.
  player.Tap("_cancelBlockButton").Tap("_chatButton").Sees("ContactsChatUIMediator");
}

TEST_F(ChatStory, ABlockIsAlsoLiftedWhileAnotherCommandIsUnderWay) {
  OpenContacts().Tap("p_tab_3").Tap("p_tab_3_nml");
  // The request is still being denied when the block is lifted. The second command must not be
  // swallowed by the first.
  player.Hurry("Contact:Deny").Tap("p_btn_ignore").Tap("p_tab_4").Tap("p_btn_remove");
  player.Calm().SeesNo("p_btn_remove");
}

TEST_F(ChatStory, AModeratorMutesAndUnmutes) {
  player.Put("user_info", Json::Object({{"uid", Uid()}, {"is_mod", 1}, {"mod_name", "Warden Elk"}}));
  // Two quick taps on the same head must open one card.
  OpenKingdomChat().TapTwice("p_place_holder[*Percival*]").Sees("ChatAvatarUIMediator");
  EXPECT_EQ(player.Count("ChatAvatarUIMediator"), 1);
  player.Tap("p_btn_mute").SeesNo("_btnRemove");
  // A time above the limit is cut down to 4320. The field is emptied again so that the fixed
  // choice below counts.
  player.Type("_inputField", "99999").Sees("_inputField", "4320").Type("_inputField", "");
  // The second choice is an hour, of which 59 minutes and some seconds are left when it is read.
  player.Tap("_selectedButton#2").Tap("_btnConfirm").Sees("_valueTime", "00:59:*");
  player.Tap("_btnRemove").SeesNo("_valueTime");
}

TEST_F(ChatStory, AModeratorSeesWhoAsksForTheFirstTime) {
  player.Put("user_info", Json::Object({{"uid", Uid()}, {"is_mod", 1}, {"mod_name", "Warden Elk"}}));
  OpenContacts().Tap("p_btn_contact_player").Sees("[xx_no_mod]");
  // The list was empty when it was opened, and the player who asks now has to appear in it.
  player.As("Percival", "Player:ContactModerator", Json::Object({{"to_uid", Uid()}}));
  player.Tap("_clickArea[*Percival*]").Sees("ContactsChatUIMediator");
}

TEST_F(ChatStory, AModeratorOfTheChosenLanguageAnswersAndIsReported) {
  // Lets the neighbours answer, for the moderator's reply is needed to open his card.
  server.Control("neighbours", Json::Object({{"still", false}}));
  player.Tap("city_helper/sign").Tap("_modButton").Tap("_btnReplace").Tap("[id_lang_de]").Tap("_btnConfirm");
  player.Tap("_btnMod").Tap("_clickArea[Warden Fox]");
  Write("Hello?").Tap("p_place_holder[Thank you for writing*]");
  player.Sees("ChatAvatarUIMediator/_textName", "Warden Fox").Tap("p_btn_report_mod");
  // A text of 20,000 characters must still lead to a successful report, and to a single row at the
  // server.
  player.Type("_inputField", std::string(20'000, 'x')).Tap("_btnConfirm").Sees("[toast_mod_report_success]");
  EXPECT_EQ(server.Rows("player_report", {Uid()}).Size(), 1u);
}

TEST_F(ChatStory, TheCommunitysGiftIsClaimedOnce) {
  player.Open("CommunityUIMediator");
  // The gift cannot be claimed until one of the community's pages has been opened.
  EXPECT_FALSE(Part<engine::Button>("CommunityUIMediator", "p_btn_claim").IsInteractable());
  player.Tap("p_btn_instagram").Tap("p_btn_claim").Sees("HudItemCollectionMediator").SeesNo("p_slot_rewards");
  // A new session must not offer the gift again.
  Restart();
  player.Open("CommunityUIMediator").SeesNo("p_slot_rewards");
}
