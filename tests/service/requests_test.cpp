// The road of a request: its queue, its attempts, its envelope, and the order in which an answer takes
// effect.
#include "service/service_fixture.h"

#include "base/format.h"
#include "data/db/city.h"
#include "data/db/kingdom_map.h"
#include "framework/core/app_info_manager.h"
#include "framework/core/server_time.h"
#include "framework/service/quiet_request.h"
#include "net/strategies/request_strategies.h"

namespace {

using testing::ElementsAre;

constexpr const char* Url = "http://server/api/";

// Commands go out one at a time and carry a "seq".
std::shared_ptr<NumberParameter> Command(const std::string& method, int64_t number = 0) {
  return std::make_shared<NumberParameter>(Url, ServiceType::REQUEST, method, number);
}
// Queries have no "seq", and up to five of them run side by side.
std::shared_ptr<NumberParameter> Query(const std::string& method, int64_t number = 0) {
  return std::make_shared<NumberParameter>(Url, ServiceType::LOADER, method, number);
}

class RequestsTest : public ServiceTest {
 protected:
  // A reference to the live list: every attempt adds an entry, retries included, so an index
  // counts attempts and not requests.
  std::vector<ManualHttpApi::Exchange>& sent = agent->api->sent;

  Json Body(size_t index) const { return Json::Parse(agent->api->sent[index].request.requestContent); }
};

TEST_F(RequestsTest, CommandsGoOneAtATimeAndNumbersHaveNoGaps) {
  Listen("Test:First");
  // Sends from within the answer to "First". This is accepted only if the first command has given
  // up its turn before its listeners are called.
  services.AddResponseCallback("Test:First", [this](bool, const BaseServiceResponse&) {
    EXPECT_EQ(services.SendWithFullScreenLock(Command("Third")), ServiceResult::Sent);
  });
  EXPECT_EQ(services.SendWithFullScreenLock(Command("First")), ServiceResult::Sent);
  // An ignored command takes neither a lock nor a number, so "Third" gets 2.
  EXPECT_EQ(services.SendWithFullScreenLock(Command("Second")), ServiceResult::Ignored);
  EXPECT_EQ(locker->locks, 1);
  Run(0.1f);
  agent->api->Answer(0, R"({"ok":1,"payload":5})");
  ASSERT_TRUE(RunUntil([&] { return sent.size() == 2; }));
  EXPECT_THAT(heard, ElementsAre("Test:First ok 5"));
  EXPECT_EQ(Body(0)["seq"].AsLong(), 1);
  EXPECT_EQ(Body(1)["seq"].AsLong(), 2);
  EXPECT_EQ(Body(1)["param"]["op"].Text(), "Test:Third");
}

TEST_F(RequestsTest, OrdersWaitForTheirTurn) {
  const auto make = [](const std::string& method, int64_t number) { return *Command(method, number); };
  SendQuietly(make("Mark", 1));
  EXPECT_EQ(services.Send(Command("Join")), ServiceResult::Sent) << "behind the mark";
  EXPECT_EQ(SendRequest(make("Claim", 1)).Result(), ServiceResult::Sent);
  // Keeps a place in the row and decides only when its turn comes. By then one claim has been
  // heard, so the first "Buy" carries the number 1. Both purchases take this place, ahead of
  // "Claim" 2, which was ordered earlier than they were.
  services.SendWhenFree(Lockable::Screen().All(), [&] {
    EXPECT_THAT(heard, ElementsAre("Test:Claim ok null")) << "it decides by the answer before";
    SendRequest(make("Buy", static_cast<int64_t>(heard.size())));
    SendRequest(make("Buy", 7));
  });
  EXPECT_EQ(SendRequest(make("Claim", 2)).Result(), ServiceResult::Sent);
  // The same method with the same number is still waiting, so this is not queued again. "Claim" 2
  // differs by its number and was accepted.
  EXPECT_EQ(SendRequest(make("Claim", 1), Lockable::Screen()).Result(), ServiceResult::Ignored)
      << "a second tap";
  EXPECT_EQ(services.Send(Command("Leave")), ServiceResult::Ignored) << "who asks directly";
  EXPECT_EQ(locker->locks, 2) << "the second tap waits for the first one's answer, too";
  Listen("Test:Claim");
  std::string order;
  // Each round expects exactly one more request than the last, so nothing may leave before the
  // answer to the one ahead of it.
  for (size_t next = 0; next < 6; ++next) {
    ASSERT_TRUE(RunUntil([&] { return sent.size() == next + 1; })) << order;
    order += Body(next)["param"]["op"].AsText() + Body(next)["param"]["args"]["number"].Write() + " ";
    agent->api->Answer(next, R"({"ok":1})");
  }
  EXPECT_EQ(order, "Test:Mark1 Test:Join0 Test:Claim1 Test:Buy1 Test:Buy7 Test:Claim2 ");
  Run(0.1f);
  // Once its answer is in, the same order may be given again.
  EXPECT_EQ(SendRequest(make("Claim", 1)).Result(), ServiceResult::Sent);
}

TEST_F(RequestsTest, SeveralSlowOrdersShowThatTheGameWaits) {
  for (int64_t number = 0; number < 3; ++number) {
    SendRequest(*Command("Set", number));
  }
  for (size_t next = 0; next < 3; ++next) {
    // Three seconds stay below the five after which a request is tried again, so entry number next
    // is the only attempt of its order. The wait adds up over the row: about 3 s at the first
    // check, which is not yet long, and about 6 s at the second.
    Run(3);
    EXPECT_EQ(strategy->isWaitLong, next > 0) << next;  // three seconds each, and five for the second
    agent->api->Answer(next, R"({"ok":1})");
    Run(0.1f);
  }
  EXPECT_FALSE(strategy->isWaitLong);
}

TEST_F(RequestsTest, NothingGoesOutBehindTheLostConnection) {
  SendRequest(*Command("Set", 1));
  SendRequest(*Command("Set", 2), Lockable::Screen());
  // The first order uses up its six tries and the strategy gives up. The second must not follow,
  // so the count stays at 6 until Reset clears the way.
  ASSERT_TRUE(RunUntil([&] { return strategy->givenUp == 1; }));
  Run(1);
  EXPECT_EQ(sent.size(), 6u);
  services.Reset();
  SendRequest(*Command("Set", 3));
  Run(0.1f);
  EXPECT_EQ(sent.size(), 7u);
}

TEST_F(RequestsTest, FiveQueriesAtOnce) {
  for (int i = 0; i < 6; ++i) {
    services.Send(Query("Ask", i));
  }
  Run(0.1f);
  EXPECT_EQ(sent.size(), 5u);
  // The fourth query is answered, not the first: any free place lets the sixth one out.
  agent->api->Answer(3, R"({"ok":1})");
  EXPECT_TRUE(RunUntil([&] { return sent.size() == 6; }));
}

TEST_F(RequestsTest, EnvelopesHaveTheKeysOfTheServer) {
  services.Send(Command("Set", 7));
  services.Send(Query("Get", 8));
  Run(0.1f);
  std::vector<std::string> keys;
  // Empties the shared list at each call and returns a copy. ElementsAre then compares the order
  // of the keys as well as their names.
  const auto collect = [&keys](const Json& object) {
    keys.clear();
    for (const Json::Member& member : object.Members()) {
      keys.emplace_back(member.Key());
    }
    return keys;
  };
  EXPECT_THAT(collect(Body(0)), ElementsAre("service", "method", "param", "seq"));
  EXPECT_THAT(collect(Body(0)["param"]), ElementsAre("op", "args", "token", "client_version",
                                                     "config_version", "channel", "session_id", "lanuch_id"));
  // A command keeps its own values apart under "args", while a query puts them straight into
  // "param", next to the common keys.
  EXPECT_EQ(Body(0)["param"]["args"].Write(), R"({"number":7})");
  // The key is present even without a token; only its value is null.
  EXPECT_TRUE(Body(0)["param"]["token"].IsNull());
  EXPECT_TRUE(Body(0)["param"]["config_version"].IsNull()) << "before the manifest";
  EXPECT_THAT(collect(Body(1)), ElementsAre("method", "service", "param"));
  EXPECT_THAT(collect(Body(1)["param"]), ElementsAre("number", "token", "client_version", "config_version",
                                                     "channel", "session_id", "lanuch_id"));
  EXPECT_EQ(sent[0].request.headersDict.at("Content-Type"), "application/json");
}

TEST_F(RequestsTest, LateAnswerToAnEarlierTryCounts) {
  Listen("Test:Set");
  services.Send(Command("Set"));
  // An attempt without an answer is repeated after five seconds, so there are two by now.
  Run(5.1f);
  ASSERT_EQ(sent.size(), 2u);
  EXPECT_FALSE(sent[0].request.headersDict.contains("Client-Retry"));
  EXPECT_EQ(sent[1].request.headersDict.at("Client-Retry"), "1");
  // The whole body is the same, "seq" included; only the header marks the second try.
  EXPECT_EQ(sent[0].request.requestContent, sent[1].request.requestContent);
  agent->api->Answer(0, R"({"ok":1,"payload":"late"})");
  ASSERT_TRUE(RunUntil([&] { return !heard.empty(); }));
  // The request has already ended, so this second answer must not reach the listener again.
  agent->api->Answer(1, R"({"ok":1,"payload":"later"})");
  Run(0.2f);
  EXPECT_THAT(heard, ElementsAre(R"(Test:Set ok "late")"));
}

TEST_F(RequestsTest, AbandonedTryDoesNotCount) {
  // Now only the latest attempt counts. The same late answer that ended the request in the test
  // before is passed over here.
  strategy->reusePrevious = false;
  Listen("Test:Set");
  services.Send(Command("Set"));
  Run(5.1f);
  agent->api->Answer(0, R"({"ok":1,"payload":"old"})");
  Run(0.2f);
  agent->api->Answer(1, R"({"ok":1,"payload":"new"})");
  ASSERT_TRUE(RunUntil([&] { return !heard.empty(); }));
  EXPECT_THAT(heard, ElementsAre(R"(Test:Set ok "new")"));
}

TEST_F(RequestsTest, LockedPlayerIsTriedAgainInItsTime) {
  Listen("Test:Set");
  services.Send(Command("Set"));
  Run(1);
  // With "ok" 4 the request is not over but sent again later: not yet after 3.5 s, but within 4.5
  // s.
  agent->api->Answer(0, R"({"ok":4})");
  Run(3.5f);
  EXPECT_EQ(sent.size(), 1u);
  Run(1);
  ASSERT_EQ(sent.size(), 2u);
  // "ok" as text instead of a number ends the request, too.
  agent->api->Answer(1, R"({"ok":"1"})");
  EXPECT_TRUE(RunUntil([&] { return heard.size() == 1; }));
}

TEST_F(RequestsTest, NewTokenSendsTheRequestAgain) {
  services.Token = "old";
  Listen("Test:Set");
  services.Send(Command("Set", 3));
  Run(0.1f);
  // With "ok" 8 the "msg" is the new token. The body has to be written anew for the second try,
  // unlike after a timeout, where it is repeated unchanged.
  agent->api->Answer(0, R"({"ok":8,"msg":"new"})");
  ASSERT_TRUE(RunUntil([&] { return sent.size() == 2; }));
  EXPECT_EQ(services.Token, "new");
  EXPECT_EQ(Body(0)["param"]["token"].Text(), "old");
  EXPECT_EQ(Body(1)["param"]["token"].Text(), "new");
  EXPECT_EQ(Body(1)["param"]["args"].Write(), R"({"number":3})");
  agent->api->Answer(1, R"({"ok":1})");
  EXPECT_TRUE(RunUntil([&] { return heard.size() == 1; }));
}

TEST_F(RequestsTest, NoReadableAnswerEndsTheRequestAsFailed) {
  Listen("Test:Set");
  services.SendWithFullScreenLock(Command("Set"));
  Run(0.1f);
  // The text breaks off in the middle. This ends the request without another try and still frees
  // the screen.
  agent->api->Answer(0, R"({"ok":1,"payl)");
  ASSERT_TRUE(RunUntil([&] { return heard.size() == 1; }));
  EXPECT_EQ(locker->locks, 0);

  services.SendWithFullScreenLock(Command("Set"));
  ASSERT_TRUE(RunUntil([&] { return heard.size() == 2; }));  // nobody answers any of its six tries
  // One attempt for the first request and six for the second.
  EXPECT_EQ(sent.size(), 7u);
  EXPECT_EQ(strategy->givenUp, 1);
  EXPECT_EQ(locker->locks, 0);
  EXPECT_THAT(heard, ElementsAre("Test:Set failed null", "Test:Set failed null"));
}

TEST_F(RequestsTest, ResetFreesTheScreenAndForgetsAnswers) {
  Listen("Test:Set");
  services.SendWithFullScreenLock(Command("Set"));
  for (int i = 0; i < 7; ++i) {
    services.SendWithFullScreenLock(Query("Get"));
  }
  Run(0.1f);
  // One command and seven queries hold a lock each, although only five of the queries can be on
  // their way. Reset has to free all eight.
  EXPECT_EQ(locker->locks, 8);
  services.Reset();
  EXPECT_FALSE(sent[0].operation->isCancelled) << "the server may not have heard of it yet";
  EXPECT_EQ(locker->locks, 0);
  // Listens again after the reset, so that silence means the old answer was dropped and not that
  // nobody was listening.
  Listen("Test:Set");
  agent->api->Answer(0, R"({"ok":1})");
  Run(0.2f);
  EXPECT_TRUE(heard.empty());
  services.Send(Command("Set"));
  Run(0.1f);
  // Numbering starts over after a reset. The command is looked up from the end because the queries
  // lie between the two.
  EXPECT_EQ(Body(sent.size() - 1)["seq"].AsLong(), 1);
}

TEST_F(RequestsTest, FailureIsShownOnceAndConsumed) {
  Listen("Test:Set");
  isConsumed = true;
  services.SendWithFullScreenLock(Command("Set"));
  Run(0.1f);
  agent->api->Answer(0, R"({"ok":2,"msg":"0"})");
  // Nothing is heard of a consumed failure, so the freed lock is the sign that the request has
  // ended.
  EXPECT_TRUE(RunUntil([&] { return locker->locks == 0; }));
  EXPECT_TRUE(heard.empty());
}

TEST_F(RequestsTest, AnswerTakesEffectBeforeItsRequestEnds) {
  // 1,000,000 ms ahead, almost 17 minutes, so the clock can only have got there through the
  // answer.
  const int64_t time = ServerTime::Instance().ServerTimestampInMilliseconds() + 1'000'000;
  // The time must already be set when the uid is told.
  EventManager::Instance().AddListener(UIDSetEvent::Name, [&](const IEvent& event) {
    EXPECT_GE(ServerTime::Instance().ServerTimestampInMilliseconds(), time);
    heard.push_back("uid " + std::to_string(static_cast<const UIDSetEvent&>(event).uid));
  });
  Listen("push_a");
  Listen("push_b");
  Listen("Test:Set");
  services.Send(Command("Set"));
  Run(0.1f);
  // "uid" and "time" stand behind "cmds" and "payload" in the text but take effect first, so the
  // order is not that of the text. A failed request still hands on its payload, the 2.
  agent->api->Answer(
      0, R"({"cmds":[{"cmd":"push_a","payload":{"x":1}},{"cmd":"push_b"}],"payload":2,"uid":9,"time":)" +
             std::to_string(time) + R"(,"ok":0,"code":22})");
  ASSERT_TRUE(RunUntil([&] { return heard.size() == 4; }));
  EXPECT_THAT(heard, ElementsAre("uid 9", R"(push_a ok {"x":1})", "push_b ok null", "Test:Set failed 2"));
  // The listener above refers to locals of this test and must not outlive it.
  EventManager::Instance().Reset();
}

/// A query about the map, answered as the game reads it.
class MapQueryTest : public RequestsTest {
 protected:
  struct Strategy : PatientStrategy {
    // Only the reading of the answer is replaced; attempts and waiting stay those of
    // PatientStrategy.
    ProtocolPtr ParseProtocol(const std::shared_ptr<HttpResponseData>& response) override {
      return LoaderStrategy().ParseProtocol(response);
    }
  };
  MapQueryTest() { strategy = std::make_shared<Strategy>(); }

  void SetUp() override {
    RequestsTest::SetUp();
    DatabaseRegister::RegisterAllDatabase();
    DBRefer::Reset();
    // Listens before the query is sent and notes how many rows both tables hold at that moment.
    DBRefer::CityDatabase().OnBatchAdd.Add([this](const auto&) { Note("city"); });
    services.AddResponseCallback("Test:Enter", [this](bool, const BaseServiceResponse&) { Note("answer"); });
    services.Send(Query("Enter"));
    Run(0.1f);
  }
  void Note(const char* what) {
    heard.push_back(Format("{0}: {1} cities, {2} tiles", what, DBRefer::CityDatabase().Count(),
                           DBRefer::KingdomMapDatabase().Count()));
  }
  void Answer() {
    // The land stands before the city in the text, so a count of 0 tiles at the city's event
    // cannot come from the order of the text.
    agent->api->Answer(0, R"({"ok":1,"data":{"set":{"kingdom_map":[{"kid":1,"map_x":2,"map_y":3}],)"
                          R"("city":[{"uid":4}]}}})");
  }
};

TEST_F(MapQueryTest, InhabitantsComeBeforeTheirLand) {
  Answer();
  Run(0.1f);
  EXPECT_THAT(heard, ElementsAre("city: 1 cities, 0 tiles", "answer: 1 cities, 1 tiles"));
}

TEST_F(MapQueryTest, AResetInBetweenEndsTheAnswer) {
  // Added after the listener of SetUp, so the city is still noted before the reset. After it, the
  // answer's own listener is no longer called.
  DBRefer::CityDatabase().OnBatchAdd.Add([this](const auto&) { services.Reset(); });
  Answer();
  Run(0.1f);
  EXPECT_THAT(heard, ElementsAre("city: 1 cities, 0 tiles"));
}

TEST_F(RequestsTest, PushForNewerClientsOnlySetsTheTime) {
  Listen("push");
  AppInfoManager::Instance().AppVersion = "1.2.3";
  // Two versions are newer than 1.2.3, and their commands are dropped. An equal version passes,
  // and so does a text that is no version.
  for (const char* version : {"9.9.9", "1.2.4", "1.2.3", "no version"}) {
    ResponseProcessor::ProcessLyrResponse(R"({"cmds":[{"cmd":"push","payload":")" + std::string(version) +
                                          R"("}],"ver":")" + version + "\"}");
  }
  EXPECT_THAT(heard, ElementsAre(R"(push ok "1.2.3")", R"(push ok "no version")"));
}

TEST(EncryptorTest, BodiesAreWholeBlocksAndPlainOnesStay) {
  AesCoder::Initialize();
  // Padding always adds at least one byte, so a text of exactly one block of 16 grows to two.
  EXPECT_EQ(AesCoder::Encode(std::string(16, 'a')).size(), 32u);
  EXPECT_EQ(AesCoder::Decode(AesCoder::Encode("a text")), "a text");
  // A body that is already plain JSON comes back unchanged.
  EXPECT_EQ(Encryptor::Decode("{\"ok\":1}"), "{\"ok\":1}");
  AesCoder::Release();
  EXPECT_ANY_THROW(AesCoder::Encode("a text"));
}

}  // namespace
