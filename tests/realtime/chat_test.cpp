// Chat and pushes as the game has them: the real modules here, another player's client there, a gate between
// them.
#include "game/features/chat/chat_module.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "data/db/alliance.h"
#include "data/db/contact.h"
#include "data/db/db_refer.h"
#include "data/db/kingdom_map.h"
#include "data/db/user_info.h"
#include "engine/frame.h"
#include "framework/core/game_facade.h"
#include "framework/realtime/threads.h"
#include "framework/service/config_manager.h"
#include "framework/service/database_manager.h"
#include "framework/service/io_manager.h"
#include "framework/service/service_manager.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_catalogue.h"
#include "game/features/chat/contacts/contacts_chat_module.h"
#include "game/features/chat/emoji/emoji_module.h"
#include "game/features/player/player_module.h"
#include "game/startup/call_init_module.h"
#include "game/startup/push_channel_modules.h"
#include "net/requests/call.h"
#include "net/strategies/lyr_connect_strategy.h"
#include "realtime/support.h"
#include "server/realtime/gate.h"
#include "support/log_capture.h"
#include "support/tables_folder.h"
#include "util/format/player_prefs_ex.h"

namespace {

using testing::ElementsAre;

constexpr int64_t Self = 5001;
constexpr int64_t Other = 5002;
// Must equal the kingdom's chat_channel in the data that the fixture loads, or the lines would not
// count as kingdom chat.
constexpr int64_t KingdomChat = 900002;

// Builds the text as it travels: a "cmds" array with one chat packet, in which ids and time are
// strings. The tests send it through the gate or take the payload out and hand it to a module
// directly.
std::string Chat(int64_t from, int64_t channel, const std::string& text, int64_t time = 1) {
  ChatMessageResponse message;
  message.uid = std::to_string(from);
  message.target_channel = std::to_string(channel);
  message.timestamp = std::to_string(time);
  message.text = text;
  return Json::Object({{"cmds", Json::Array({ChatHelper::ChatPacket{message}.Write()})}}).Write();
}

/// Doesn't wait between attempts.
class QuickStrategy : public LyrConnectStrategy {
 public:
  // The argument is dropped and the base class asked with 60 instead, so its answer doesn't depend
  // on the time that Until steps through.
  ConnectOperation GetConnectOperation(float) override { return LyrConnectStrategy::GetConnectOperation(60); }
};

// Raised by a test to make the modules join their groups once more on a connection that already
// stands.
CallInitEvent Login() {
  CallInitEvent event;
  event.param = std::make_shared<CallInitParameter>(1, 1, "", "en", Json(), false, false);
  return event;
}

class ChatTest : public testing::Test {
 protected:
  // The order matters. The tables are written before the ConfigManager starts, the databases are
  // registered before they receive data, and the player and his kingdom are known before the push
  // modules come in.
  ChatTest() {
    tables.WriteAllEmpty();
    tables.Write("game_configs",
                 R"([{"InternalId": 1, "Id": "channel_kingdom_chat_max_send_in_10_seconds", "Value": "3"}])");
    ConfigManager::Instance().Initialize(nullptr);
    DatabaseManager::Instance().Initialize(nullptr);
    DatabaseRegister::RegisterAllDatabase();
    ModuleManager::Instance().Initialize(nullptr);
    ModuleRefer::PlayerModule().SetUid(Self);
    // The number at the end is the time of the data. Later data in these tests has a greater one,
    // such as 1100 or 2000.
    DatabaseManager::Instance().ReceiveData(
        Json::Parse(R"({"set": {"user_info": [{"uid": 5001, "kid": 1, "name": "Anna", "chat_channel": 5001}],
                                "kingdom_lookup": [{"kid": 1, "push_channel": 900001, "chat_channel": 900002}]}})"),
        1000);
    const auto config = std::make_shared<ServiceManagerConfig>();
    // The IOManager is a singleton, so the pointer gets a deleter that does nothing.
    config->NetworkAgent = std::shared_ptr<INetworkAgent>(&IOManager::Instance(), [](INetworkAgent*) {});
    config->LyrConnectStrategy = std::make_shared<QuickStrategy>();
    services.Initialize(config);
    ModuleManager::Instance().RegisterModule<KingdomPushModule>();
    ModuleManager::Instance().RegisterModule<PushServerModule>();
    // Lines left by an earlier test would spoil the counts, which start from none.
    chat().ClearHistory(ChatChannel::Kingdom);
    for (const char* name : {EventConstant::LYR_CONNECTED, EventConstant::LYR_RECONNECTED}) {
      // The listeners hold this fixture, so the destructor resets the EventManager before the
      // members are gone.
      EventManager::Instance().AddListener(name, [this, name](const IEvent&) { events.push_back(name); });
    }
  }
  // The other player leaves first, then the managers are released, roughly in the reverse of their
  // setup. The threads are checked last, when neither side should have a connection left.
  ~ChatTest() override {
    other.api->Disconnect();
    GameFacade::Instance().SetGamePause(false);
    ModuleManager::Instance().Release();
    EventManager::Instance().Reset();
    services.Release();
    IOManager::Instance().Release();
    DBRefer::Reset();
    DatabaseManager::Instance().Release();
    ConfigRefer::Reset();
    ConfigManager::Instance().Release();
    EXPECT_TRUE(Lyr::Rpc::WaitForThreads(std::chrono::seconds(5)));
  }

  template <class Condition>
  bool Until(Condition condition) {
    // The game's modules move on only when they are stepped, so each look at the condition is
    // preceded by one small step of engine and game. A plain wait would leave what has arrived
    // unhandled.
    return Soon([&] {
      engine::Step(0.01f);
      GameFacade::Instance().Tick(0.01f);
      return condition();
    });
  }

  std::vector<std::string> KingdomLines() {
    std::vector<std::string> lines;
    for (ChatMessageResponse& message : chat().GetChannelHistory(ChatChannel::Kingdom)) {
      // GetText gives the line as it is shown, which for a system notice differs from the stored
      // text.
      lines.push_back(message.GetText());
    }
    return lines;
  }

  // This only begins to connect; the tests wait for IsLyrReady or for a first line before they
  // rely on it.
  void Connect() { services.ConnectLyr("127.0.0.1", gate->DispatchPort(), 1, Self, "token", 20, false); }

  TablesFolder tables;
  // Kept beside the gate and declared before it, because a test starts a second gate from the same
  // settings.
  server::Gate::Settings settings;
  std::unique_ptr<server::Gate> gate = std::make_unique<server::Gate>(settings);
  ServiceManager& services = ServiceManager::Instance();
  /// Not before the tables are there: it reads its limits from them.
  ChatModule& chat() { return ModuleRefer::ChatModule(); }
  std::vector<std::string> events;
  NotingApi other;
};

TEST_F(ChatTest, LinesOfBeforeAndOfNowArriveAndALostGateIsNoLostChat) {
  other.api->Connect("127.0.0.1", gate->DispatchPort(), 1, Other, "", false);
  ASSERT_TRUE(other.Hears("connected"));
  other.api->JoinGroup(KingdomChat, {});
  // Self isn't connected yet, so this line can reach him only through the group's history.
  other.api->SendGroup(KingdomChat, Chat(Other, KingdomChat, "before", 1), {});
  Connect();
  ASSERT_TRUE(Until([&] { return KingdomLines().size() == 1; }));
  other.api->SendGroup(KingdomChat, Chat(Other, KingdomChat, "now", 2), {});
  ASSERT_TRUE(Until([&] { return KingdomLines().size() == 2; }));
  EXPECT_THAT(KingdomLines(), ElementsAre("before", "now"));

  chat().SendMessage(KingdomChat, "hello", ChatMessageResponse::ModType::Normal);
  // The player's own line is listed at once, with no step in between and no answer from the gate.
  EXPECT_EQ(KingdomLines().back(), "hello");
  ASSERT_TRUE(Until([&] {
    const auto notes = other.notes->All();
    return !notes.empty() && notes.back().find("\"text\":\"hello\"") != std::string::npos;
  }));

  // Also when it dies while groups are still being joined: the next connection joins them.
  settings.dispatchPort = gate->DispatchPort();
  // The next gate must listen on the ports of the old one, since the client tries again where it
  // was connected.
  settings.gatePort = gate->GatePort();
  // Stalled first, the gate takes the next line without answering it, and then dies. The line is
  // thus still unconfirmed when the connection ends.
  gate->Stall(true);
  chat().SendMessage(KingdomChat, "is anybody there?", ChatMessageResponse::ModType::Normal);
  // The old gate has to be gone before the new one can take its ports.
  gate = nullptr;
  ASSERT_TRUE(Until([&] { return !services.IsLyrReady(); }));
  gate = std::make_unique<server::Gate>(settings);
  ASSERT_TRUE(Until([&] { return events.size() == 3; }));
  // The first connection raises one event and the second raises two, connected and then
  // reconnected.
  EXPECT_THAT(events, ElementsAre("lyrConnected", "lyrConnected", "lyrReconnected"));

  // What was lost with the old connection goes out with the new one.
  other.api->Connect("127.0.0.1", gate->DispatchPort(), 1, Other, "", false);
  // When the line is sent again isn't known, so the history is asked for at each step until its
  // newest answer contains it.
  EXPECT_TRUE(Until([&] {
    other.api->GetGroupHistory(KingdomChat, 100, -1, 10, {});
    return other.notes->All().back().find("is anybody there?") != std::string::npos;
  }));
  EXPECT_NE(other.notes->All().back().find("first_timestamp"), std::string::npos) << "its time is a new one";
}

TEST_F(ChatTest, TheServerChangesDataAndAnotherPlayerDoesNot) {
  Connect();
  ASSERT_TRUE(Until([&] { return services.IsLyrReady(); }));
  other.api->Connect("127.0.0.1", gate->DispatchPort(), 1, Other, "", false);
  ASSERT_TRUE(other.Hears("connected"));
  // The time of 2000 is later than the 1000 of the loaded data, so an update isn't passed over for
  // being old.
  const auto power = [](int level) {
    return R"({"time": 2000, "data": {"set": {"user_info": [{"uid": 5001, "level": )" +
           std::to_string(level) + "}]}}}";
  };
  other.api->Send(Self, power(99), {});
  // Sent after the data on the same way, this line marks the point at which the data has been
  // handled. Once it is listed, a level of still 0 shows that the other player's change was
  // ignored and isn't merely late.
  other.api->Send(Self, Chat(Other, KingdomChat, "after it"), {});
  ASSERT_TRUE(Until([&] { return KingdomLines().size() == 1; }));
  EXPECT_EQ(ModuleRefer::PlayerModule().UserInfo()->level, 0);
  // The same kind of data takes effect when the gate itself pushes it.
  gate->Push(Self, power(7));
  EXPECT_TRUE(Until([&] { return ModuleRefer::PlayerModule().UserInfo()->level == 7; }));
}

TEST_F(ChatTest, OnlyARefusedPushGroupRestartsTheGame) {
  LogCapture log;
  ModuleRefer::RestartErrorPopupModule();
  // The dialog isn't opened for real here; its name in the log tells that it was asked for.
  const auto dialogs = [&log] { return log.Count("MessageBoxOneTopmostMediator"); };
  Connect();
  ASSERT_TRUE(Until([&] { return services.IsLyrReady(); }));
  gate->Stall(true);
  RaiseEvent(Login());  // joins again, and waits for the answers
  // The joins are still unanswered when the connection drops, so they fail without having been
  // refused. That must not bring up the dialog.
  gate->Drop();
  gate->Stall(false);
  // One event from the first connection and two from the next: by now the groups have had their
  // second chance, and a count of zero dialogs means something.
  ASSERT_TRUE(Until([&] { return events.size() == 3; }));
  EXPECT_EQ(dialogs(), 0);

  DatabaseManager::Instance().ReceiveData(  // the gate knows no group 0
      Json::Parse(R"({"set": {"kingdom_lookup": [{"kid": 1, "push_channel": 0}]}})"), 2000);
  RaiseEvent(Login());
  EXPECT_TRUE(Until([&] { return dialogs() > 0; }));
}

TEST_F(ChatTest, KeepsTheNewestLinesByTheirTimeAndDropsWhatItDoesNotKnow) {
  // The lines come in newest first, so their order in the list can't be that of arrival. Of 60 the
  // 50 newest stay, which are 11 to 60.
  for (int i = 60; i > 0; --i) {
    chat().ProcessMessage(ChatMessageResponse::Read(
        Json::Parse(Chat(Other, KingdomChat, std::to_string(i), i))["cmds"][0]["payload"]));
  }
  const auto lines = KingdomLines();
  ASSERT_EQ(lines.size(), 50u);
  EXPECT_EQ(lines.front(), "11");
  EXPECT_EQ(lines.back(), "60");

  ChatMessageResponse notice;
  notice.is_system = true;
  notice.target_channel = std::to_string(KingdomChat);
  notice.timestamp = "99";
  notice.text = R"({"cmd": "something_new", "param": {}})";
  chat().ProcessMessage(notice);
  // The unknown notice isn't listed, yet the oldest line had to make room for it: 50 - 1 = 49.
  EXPECT_EQ(KingdomLines().size(), 49u);
  // A notice of a known kind is listed, and its text is the key from its parameters.
  notice.text = R"({"cmd": "alliance_rank", "param": {"key": "id_x", "param": ["a"], "uid": 5}})";
  chat().ProcessMessage(notice);
  EXPECT_EQ(KingdomLines().back(), "id_x");
}

TEST_F(ChatTest, RefusesRepeatedAndTooManyLines) {
  // Returns how many lines were added: 1 for a line that was taken, 0 for one that was refused.
  // This works without a connection because a line is listed as soon as it is sent.
  const auto send = [&](const char* text) {
    const size_t before = KingdomLines().size();
    chat().SendMessage(KingdomChat, text, ChatMessageResponse::ModType::Normal);
    return KingdomLines().size() - before;
  };
  EXPECT_EQ(send("a"), 1u);
  EXPECT_EQ(send("a"), 0u);
  EXPECT_EQ(send("b"), 1u);
  // Only the line just before counts as a repetition, so "a" is taken again after "b". It is the
  // third line taken, the refused one not counted, and the fixture's limit of 3 then stops "c".
  EXPECT_EQ(send("a"), 1u);
  EXPECT_EQ(send("c"), 0u) << "three lines in ten seconds";
}

class PrivateChatTest : public ChatTest {
 protected:
  static constexpr auto Normal = ChatMessageResponse::ModType::Normal;

  PrivateChatTest() {
    PlayerPrefsEx::DeleteAll();  // what earlier tests have read and deleted
    DatabaseManager::Instance().ReceiveData(
        Json::Parse(
            R"({"set": {"user_info": [{"uid": 5002, "kid": 1, "name": "Bert", "chat_channel": 5002}]}})"),
        1100);
  }

  // Writes the same contact row with another status. The time grows before each use, from 2000 to
  // 2100 and on, so a later status replaces the one before.
  void Relate(ContactStatus status) {
    DatabaseManager::Instance().ReceiveData(
        Json::Parse(R"({"set": {"contact": [{"uid": 5001, "contact_uid": 5002, "status": )" +
                    std::to_string(static_cast<int>(status)) + "}]}}"),
        _time += 100);
  }
  // Unlike a line in the kingdom's chat, a private one is addressed to the player's own channel
  // and also names the channel it comes from.
  std::string FromOther(const std::string& text, int64_t time) {
    ChatMessageResponse message;
    message.uid = message.source_channel = std::to_string(Other);
    message.target_channel = std::to_string(Self);
    message.timestamp = std::to_string(time);
    message.text = text;
    return Json::Object({{"cmds", Json::Array({ChatHelper::ChatPacket{message}.Write()})}}).Write();
  }
  std::vector<std::string> Lines() {
    std::vector<std::string> lines;
    // Without a history there are simply no lines. value_or returns a copy that lives until the
    // loop ends, so the references into it hold.
    for (ChatMessageResponse& message :
         contacts.GetPrivateHistoryMessages(Other, Normal).value_or(Messages())) {
      lines.push_back(message.GetText());
    }
    return lines;
  }

  using Messages = PrivateChatHisotryCache::Messages;
  // Fetched after the base class has been constructed, when the tables and the database are ready.
  ContactsChatModule& contacts = ModuleRefer::ContactsChatModule();
  int64_t _time = 2000;
};

TEST_F(PrivateChatTest, LinesOfBeforeAndOfNowArriveAndAnswersGoBack) {
  other.api->Connect("127.0.0.1", gate->DispatchPort(), 1, Other, "", false);
  ASSERT_TRUE(other.Hears("connected"));
  // The receiver is still offline, so this line has to come from the history.
  other.api->Send(Self, FromOther("before", 10), {});
  Relate(ContactStatus::FRIEND);
  Connect();
  ASSERT_TRUE(Until([&] { return services.IsLyrReady(); }));
  contacts.LoadAllP2PHistory();
  ASSERT_TRUE(Until([&] { return contacts.IsAllHistoryLoaded(); }));
  // "now" goes out twice with the same time, and the later "after" shows when both copies have
  // been handled.
  for (const auto& [text, time] : {std::pair("now", 20), {"now", 20}, {"after", 30}}) {
    other.api->Send(Self, FromOther(text, time), {});
  }
  // back() is allowed here because the loaded history has already brought "before".
  ASSERT_TRUE(Until([&] { return Lines().back() == "after"; }));
  EXPECT_THAT(Lines(), ElementsAre("before", "now", "after")) << "a repeated line is listed once";
  // The line from the history counts as unread too: "before", "now" and "after" make three, and
  // the repeated one adds nothing.
  EXPECT_EQ(contacts.GetTotalUnreadCount(), 3);
  contacts.UpdateLastReadTime(Other, Normal);
  EXPECT_EQ(contacts.GetTotalUnreadCount(), 0);
  contacts.LoadAllP2PHistory();
  // The read time is set while the history is still on its way. Lines that come back later but are
  // older than it must not turn unread again.
  contacts.UpdateLastReadTime(Other, Normal);  // the window is closed before the lines are back
  ASSERT_TRUE(Until([&] { return Lines().size() == 3; }));
  EXPECT_EQ(contacts.GetTotalUnreadCount(), 0);

  contacts.SendPrivateMessage(Other, "hello", Normal);
  EXPECT_EQ(Lines().back(), "hello");
  EXPECT_EQ(contacts.GetTotalUnreadCount(), 0);
  ASSERT_TRUE(Until([&] {
    const auto notes = other.notes->All();
    return !notes.empty() && notes.back().find("\"text\":\"hello\"") != std::string::npos;
  }));
  // Whether the other player is online is asked from the gate, so the answer takes some steps to
  // arrive.
  EXPECT_TRUE(Until([&] { return contacts.IsUserOnline(Other); }));

  contacts.DeletePrivateChats(Other, Normal);
  EXPECT_TRUE(Lines().empty());
  EXPECT_TRUE(contacts.GetAllLatestChatMessages(Normal).empty());
}

TEST_F(PrivateChatTest, RelationsDecideWhatIsOffered) {
  // Turns six answers into one text, in a fixed order, so a single comparison also catches an
  // offer that shouldn't be there.
  const auto offers = [&] {
    return std::string(contacts.CanChat(Other) ? "chat " : "") +
           (contacts.IsBlocked(Other) ? "refused " : "") + (contacts.CanAddContacts(Other) ? "add " : "") +
           (contacts.CanBlock(Other) ? "block " : "") + (contacts.CanCancelBlock(Other) ? "unblock " : "") +
           (contacts.IsTempContact(Other) ? "stranger" : "");
  };
  // No contact row exists yet, and the two are treated as strangers who may chat.
  EXPECT_EQ(offers(), "chat add block stranger");
  // The two directions of blocking differ. Whoever blocks can only unblock, while whoever is
  // blocked is refused but may still add or block the other. An open invitation changes nothing
  // against having no relation at all.
  const std::pair<ContactStatus, const char*> cases[] = {
      {ContactStatus::BLOCK, "unblock "},
      {ContactStatus::BE_BLOCKED, "refused add block "},
      {ContactStatus::INVITE, "chat add block stranger"},
      {ContactStatus::BE_INVITE, "chat add block stranger"},
      {ContactStatus::FRIEND, "chat block "}};
  for (const auto& [status, expected] : cases) {
    Relate(status);
    EXPECT_EQ(offers(), expected) << static_cast<int>(status);
  }
}

TEST_F(PrivateChatTest, StrangersAreListedUntilTheyAreBlocked) {
  // Hands the line straight to the module, so no connection is needed and the result is there at
  // once.
  const auto receive = [&](const char* text, int64_t time) {
    contacts.ProcessMessage(
        ChatMessageResponse::Read(Json::Parse(FromOther(text, time))["cmds"][0]["payload"]));
  };
  receive("hi", 10);
  EXPECT_EQ(contacts.GetAllLatestChatMessages(Normal).size(), 1u);
  EXPECT_EQ(contacts.GetTotalUnreadCount(), 1);
  Json again = Json::Parse(FromOther("hi", 15))["cmds"][0]["payload"];
  // The line has a new time of 15, but its first one of 10 is that of the line already listed, and
  // by this it is recognised.
  again.Set("first_timestamp", "10");
  contacts.ProcessMessage(ChatMessageResponse::Read(again));
  EXPECT_EQ(contacts.GetTotalUnreadCount(), 1) << "it had arrived, and was sent once more";
  Relate(ContactStatus::BLOCK);
  EXPECT_TRUE(contacts.GetAllLatestChatMessages(Normal).empty());
  receive("are you there?", 20);
  // Blocking takes the contact off the list but keeps the old lines. What comes in afterwards is
  // dropped, and the player's own line below isn't listed either.
  EXPECT_THAT(Lines(), ElementsAre("hi"));
  contacts.SendPrivateMessage(Other, "no", Normal);
  EXPECT_THAT(Lines(), ElementsAre("hi"));
}

TEST_F(ChatTest, PicturesTakeThePlaceOfCodesOutsideOfTags) {
  // A code is the sign with exactly three digits: of "#0001" the first three make the picture and
  // the 1 stays as text, while "#01" is too short. A colour inside a tag looks like a code and
  // must stay, and so does the code between the bold tags.
  const std::pair<const char*, const char*> cases[] = {
      {"hi #001<b>#999</b>", "hi <quad name=#001 size=28 width=1 /><b>#999</b>"},
      {"#0001", "<quad name=#000 size=28 width=1 />1"},
      {"<color=#000000>x</color> a < #01 b", "<color=#000000>x</color> a < #01 b"}};
  for (const auto& [text, expected] : cases) {
    EXPECT_EQ(ModuleRefer::EmojiModule().ConvertEmoji(text, 28), expected);
  }
  EmojiModule& emoji = ModuleRefer::EmojiModule();
  // Four attempts leave two entries, newest first. "#500" isn't taken, and the second "#003"
  // neither adds an entry nor moves the old one to the front.
  for (const char* id : {"#003", "#500", "#004", "#003"}) {
    emoji.AddToCommon(id);
  }
  ASSERT_EQ(emoji.GetCommonList().size(), 2u);
  EXPECT_EQ(emoji.GetCommonList().front().id, "#004");
}

}  // namespace
