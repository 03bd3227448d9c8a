// Transports, downloads and the whole road against a real server, also one in trouble.
#include <arpa/inet.h>
#include <sys/socket.h>

#include <map>

#include "engine/web/arrivals.h"
#include "engine/web/web_client.h"
#include "framework/core/event_manager.h"
#include "framework/core/n_logger.h"
#include "framework/service/asset_service_processor.h"
#include "framework/service/http_transports.h"
#include "framework/service/io_exception_event.h"
#include "game/base/io_constant.h"
#include "net/requests/upload_icon_parameter.h"
#include "service/service_fixture.h"
#include "support/local_server.h"
#include "support/silent_address.h"
#include "support/temporary_folder.h"

namespace {

using testing::ElementsAre;

// Ask notes the end of each download in heard, and SentNames shows what has really gone out. The
// difference between the two shows waiting, joining and repeating.
class DownloadsTest : public ServiceTest {
 protected:
  // Without a path the content goes to the handler alone; most tests here look only at order and
  // timing.
  void Ask(const std::string& name, bool isUrgent = false, const std::string& path = {}) {
    services.DownloadAsset(
        "http://server/" + name, path,
        [this, name](bool success, const std::shared_ptr<HttpResponseData>&) {
          heard.push_back(name + (success ? " ok" : " failed"));
        },
        isUrgent);
  }

  std::string SentNames() const {
    std::string names;
    for (const auto& exchange : agent->api->sent) {
      names += exchange.request.url.substr(exchange.request.url.rfind('/') + 1) + " ";
    }
    return names;
  }
};

TEST_F(DownloadsTest, UrgentOnesPassAndEachFileLoadsOnce) {
  // The second "a" joins the first instead of loading again, which leaves five files for three
  // ordinary places: d and e have to wait.
  for (const char* name : {"a", "b", "c", "d", "e", "a"}) {
    Ask(name);
  }
  Run(0.05f);
  EXPECT_EQ(SentNames(), "a b c ");  // two places are held back
  // Urgent requests may use the places held back. The later one, e, even goes out before f, and d
  // stays behind both.
  Ask("f", true);
  Ask("e", true);  // was waiting in turn
  Ask("e");
  Run(0.05f);
  EXPECT_EQ(SentNames(), "a b c e f ");
  // Index 3 is e, asked for three times by now, and index 0 is a, asked for twice. One answer must
  // reach every handler of its file, hence three notes and then two.
  agent->api->Answer(3, "content");
  agent->api->Answer(0, "content");
  Run(0.05f);
  EXPECT_THAT(heard, ElementsAre("e ok", "e ok", "e ok", "a ok", "a ok"));
  agent->api->Answer(1, "content");
  agent->api->Answer(2, "content");
  agent->api->Answer(4, "content");
  Run(0.05f);
  // The last in turn goes out when places are free. It is never answered here; the reset in
  // TearDown drops it.
  EXPECT_EQ(SentNames(), "a b c e f d ");
}

TEST_F(DownloadsTest, ARestartForgetsWhoHasAsked) {
  Ask("running");
  Run(0.05f);
  // No frame runs between this and the reset, so it is still unsent and must not appear later.
  Ask("urgent", true);
  services.Reset();
  // Were the earlier request remembered, this one would join it and wait for an answer that no
  // longer counts. It has to go out anew.
  Ask("running");
  Run(0.05f);
  EXPECT_EQ(SentNames(), "running running ");
  // This answers the request from before the restart; its handler may not be called. Only the
  // second exchange reaches a handler.
  agent->api->Answer(0, "content");
  Run(0.05f);
  EXPECT_THAT(heard, ElementsAre());
  agent->api->Answer(1, "content");
  Run(0.05f);
  EXPECT_THAT(heard, ElementsAre("running ok"));
}

TEST_F(DownloadsTest, FileIsWrittenWholeOrReported) {
  const TemporaryFolder folder;
  int failures = 0;
  // The listener holds a reference to a local variable in a manager that outlives the test, so the
  // Reset at the end has to come before failures goes out of scope.
  EventManager::Instance().AddListener("IOExceptionEvent", [&failures](const IEvent&) { ++failures; });
  // Neither of the two folders exists yet; they have to be made on the way.
  Ask("good", false, folder.path + "/new/folder/file");
  folder.Write("taken", "a file where a folder is needed");
  Ask("bad", false, folder.path + "/taken/file");
  Run(0.05f);
  agent->api->Answer(0, "content");
  agent->api->Answer(1, "content");
  Run(0.05f);
  EXPECT_EQ(folder.Read("new/folder/file"), "content");
  // The file that could not be written reaches its handler neither as a success nor as a failure.
  // The event alone tells of it.
  EXPECT_THAT(heard, ElementsAre("good ok"));
  EXPECT_EQ(failures, 1);
  EventManager::Instance().Reset();
}

TEST_F(DownloadsTest, WhatHasFailedIsTriedAgainSoon) {
  // With 120 seconds allowed for a try, none can run out during the 17 seconds of this test. Each
  // repetition is thus due to the failure, not to the clock.
  struct TwoMinutes : DownloadStrategy {
    TimeOut GetRequestTimeOut(const HttpRequestor&) override {
      return {.timeOut = 120, .reusePrevious = true};
    }
  };
  services.SetAssetStrategy(std::make_shared<TwoMinutes>());
  Ask("a", true);
  Run(0.05f);
  agent->api->sent[0].operation->received = 1000;
  // After the first failure six seconds are enough for a new try. After the second they are not,
  // but eleven are.
  agent->api->Answer(0, "", 404);
  Run(6);
  ASSERT_EQ(SentNames(), "a a ");
  agent->api->Answer(1, "", 404);
  Run(6);
  EXPECT_EQ(SentNames(), "a a ") << "the pauses grow";
  Run(5);
  EXPECT_EQ(SentNames(), "a a a ");
  agent->api->Answer(2, "content");
  Run(0.05f);
  EXPECT_THAT(heard, ElementsAre("a ok"));
}

TEST_F(DownloadsTest, WhatStillArrivesIsNotAskedForOnceMore) {
  // Refers to the list and not to an element, so it stays valid when a retry is appended.
  const auto& sent = agent->api->sent;
  Ask("large");
  // Forty seconds pass, far more than the five allowed for a try, but never more than four without
  // new bytes. Progress has to start the wait afresh.
  for (int i = 1; i <= 10; ++i) {
    Run(4);
    sent[0].operation->received += 1000;
  }
  Run(4);
  EXPECT_EQ(SentNames(), "large ");
  // Together with the four seconds before, this makes six without a byte, which is past the limit
  // of five. The old operation must then be cancelled, or both would load the same file.
  Run(2);  // silence
  EXPECT_EQ(SentNames(), "large large ");
  EXPECT_TRUE(sent[0].operation->isCancelled);
  EXPECT_FALSE(sent[1].operation->isCancelled);
  services.Reset();
  EXPECT_TRUE(sent[1].operation->isCancelled) << "it would go on beside those that follow";
}

TEST_F(DownloadsTest, WhatArrivesForEverIsGivenUp) {
  Ask("endless");
  // Fifty rounds of four seconds are 200 seconds with one byte in each. Silence never lasts five
  // seconds, so something other than the silence limit has to end it.
  for (int i = 0; i < 50; ++i) {
    Run(4);
    ++agent->api->sent[0].operation->received;
  }
  EXPECT_TRUE(agent->api->sent[0].operation->isCancelled);
}

class TransportTest : public ServiceTest {
 protected:
  static const LocalServer& Server() {
    // Started at first use and then shared by the tests of this process. Its journal and faults
    // outlast a test, which is why others clear the faults or remember the size of the journal.
    static const LocalServer server;
    return server;
  }

  /// Sends one request and tells its end as "success, code, body".
  std::string Get(IHttpApi& api, const std::string& url) {
    HttpRequestData request;
    request.url = url;
    request.method = HttpMethod::Get;
    std::string told;
    api.Send(request, [&told](bool success, const std::shared_ptr<HttpResponseData>& data) {
      // Never empty, even for an empty body, since it begins with "true " or "false ". An empty
      // string can thus stand for an answer that has not come.
      told =
          (success ? "true " : "false ") + std::to_string(data->responseCode) + " " + data->responseContent;
    });
    RunUntil([&told] { return !told.empty(); });
    return told;
  }
};

TEST_F(TransportTest, EachTellsTheEndInItsWay) {
  const auto package = std::make_shared<PackageHttpApi>();
  const auto polled = std::make_shared<EngineHttpApi>();
  const auto legacy = std::make_shared<LegacyWebHttpApi>();
  const std::string page = Server().Address() + "/index.html";
  const std::string missing = Server().Address() + "/missing";
  EXPECT_EQ(Get(*package, page), "true 200 ok");
  // This transport makes a failure of an error page, with code 0 and the reason as its text. The
  // other two report success and leave the 404 to the caller.
  EXPECT_EQ(Get(*package, missing), "false 0 Not Found");
  EXPECT_EQ(Get(*polled, page), "true 200 ok");
  EXPECT_EQ(Get(*polled, missing), "true 404 ");
  EXPECT_EQ(Get(*legacy, missing), "true 404 ");  // an error page must not pass for a file
  // Nothing is expected to listen on port 1, so the connection itself fails, which has a code of
  // its own apart from any HTTP status.
  EXPECT_THAT(Get(*polled, "http://127.0.0.1:1/"), testing::StartsWith("false -100 "));
  // A local file must not be readable through an address.
  EXPECT_THAT(Get(*package, "file:///etc/hostname"), testing::StartsWith("false 0"));
  for (const auto& api : std::initializer_list<std::shared_ptr<IHttpApi>>{polled, legacy}) {
    api->Release();
  }
}

TEST_F(TransportTest, ADownloadThatBreaksOffGoesOnWhereItHasEnded) {
  const auto api = std::make_shared<PackageHttpApi>();
  const std::string file = Server().Address() + "/versions.json";
  const std::string content = Get(*api, file);
  // The counter runs on for the whole process, so only its growth from here on can be compared.
  const int64_t before = engine::DownloadedBytes();
  const auto breakOff = [&] {
    // The fault strikes once: this try loses its end, and the next one meets a sound server. The
    // caller gets no part of the body, only the failure.
    Server().Faults(R"([{"kind": "truncate", "match": "/versions.json", "times": 1}])");
    EXPECT_EQ(Get(*api, file), "false 0 ");
  };
  breakOff();
  EXPECT_EQ(Get(*api, file), content);
  // Get puts "true 200 " before the body, nine characters that were never loaded. For a file of
  // 500 bytes content has 509, and the broken try and the one after it must together load exactly
  // 500: no byte twice.
  EXPECT_EQ(engine::DownloadedBytes() - before, content.size() - std::string("true 200 ").size());

  breakOff();
  // Now the remainder does not fit the part that was kept. Joining them would give a damaged file,
  // so the try has to fail, and the one after it must deliver the whole file again.
  Server().Faults(R"([{"kind": "garble", "match": "/versions.json", "times": 1}])");
  EXPECT_EQ(Get(*api, file), "false 0 ") << "the rest of another version";
  EXPECT_EQ(Get(*api, file), content);
}

/// A server whose clients can be moved to another network: on connections from before, it falls silent.
class MovingServer {
 public:
  // Port 0 lets the system choose a free one, and getsockname reads which it was. The thread
  // starts last, when the socket already listens and the address is complete.
  MovingServer() {
    sockaddr_in address{
        .sin_family = AF_INET, .sin_port = 0, .sin_addr = {htonl(INADDR_LOOPBACK)}, .sin_zero = {}};
    socklen_t size = sizeof address;
    auto* const place = reinterpret_cast<sockaddr*>(&address);
    if (bind(_listener, place, size) != 0 || listen(_listener, 10) != 0) {
      throw std::runtime_error("no port");
    }
    getsockname(_listener, place, &size);
    _address = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port)) + "/";
    _serving = std::jthread([this] { Serve(); });
  }
  ~MovingServer() {
    // The order matters. Shutting the listener down ends accept, and after the join no connection
    // can be added. Shutting the connections down then ends each recv, and clearing _answering
    // joins those threads. Descriptors are closed only afterwards, since a closed number could be
    // given out again while a thread still uses it.
    shutdown(_listener, SHUT_RDWR);
    _serving.join();
    for (const int connection : _connections) shutdown(connection, SHUT_RDWR);
    _answering.clear();
    for (const int connection : _connections) close(connection);
    close(_listener);
  }
  const std::string& Address() const { return _address; }
  // Connections keep the number that was current when they were accepted, so raising it makes all
  // of them outdated at once, while new ones are answered.
  void ChangeNetwork() { ++_network; }

 private:
  void Serve() {
    for (int client; (client = accept(_listener, nullptr, nullptr)) >= 0;) {
      _connections.push_back(client);
      // The network is copied into the thread here; reading it later would let an old connection
      // pass for a new one.
      _answering.emplace_back([this, client, network = _network.load()] {
        constexpr std::string_view Answer = "HTTP/1.1 200 OK\r\nContent-Length: 2\r\n\r\nok";
        // Each read is taken for one whole request, so clients have to send short ones and wait
        // for the answer.
        for (char request[4096]; recv(client, request, sizeof request, 0) > 0;) {
          // An outdated connection is still read but not closed, so the client sees no error, only
          // silence. MSG_NOSIGNAL keeps a client that has left from ending the process with a
          // signal.
          if (network == _network) send(client, Answer.data(), Answer.size(), MSG_NOSIGNAL);
        }
      });
    }
  }

  int _listener = socket(AF_INET, SOCK_STREAM, 0);
  std::string _address;
  std::atomic<int> _network = 0;
  // This list and _answering are changed by the serving thread alone until the destructor has
  // joined it, and so need no lock.
  std::vector<int> _connections;
  std::vector<std::jthread> _answering;
  std::jthread _serving;
};

TEST_F(TransportTest, AfterAChangeOfNetworkARetryIsAnsweredAndAllThatFollows) {
  MovingServer server;
  const auto api = std::make_shared<PackageHttpApi>();
  const auto answers = std::make_shared<int>(0);  // requests without one end after this test
  const auto ask = [&](int count, bool isRetry = false) {
    HttpRequestData request;
    request.url = server.Address();
    request.headersDict = isRetry ? HttpHeaders{{"Client-Retry", "1"}} : HttpHeaders{};
    for (int i = 0; i < count; ++i) {
      api->Send(request,
                [answers](bool success, const std::shared_ptr<HttpResponseData>&) { *answers += success; });
    }
  };
  // Three at once can leave several connections open for reuse, all of which the change of network
  // then silences.
  ask(3);
  ASSERT_TRUE(RunUntil([&] { return *answers == 3; }));
  std::this_thread::sleep_for(std::chrono::milliseconds(2100));  // their age is counted in whole seconds
  server.ChangeNetwork();
  ask(1);
  // An ordinary request may take an old connection and gets no answer within 100 frames. This
  // shows that the server really is silent before the retry is tried.
  EXPECT_FALSE(RunUntil([&] { return *answers == 4; }, 100));
  ask(1, true);
  EXPECT_TRUE(RunUntil([&] { return *answers == 4; }));
  ask(3);
  // Three before the change, the retry and three after it make seven. The one that met silence is
  // not among them, and the last three must not use an old connection again.
  EXPECT_TRUE(RunUntil([&] { return *answers == 7; }));
}

// The sanitizer tells of it when the process has ended.
TEST_F(TransportTest, ARequestThatIsUnderWayAtTheEndLeavesNothing) {
  for (const std::string& url : {SilentAddress(), std::string("http://127.0.0.1:1/")}) {  // fails at once
    // The handler holds the pointer that holds the exchange, so the two can keep each other alive.
    // The client has to let go of the handler at the end, whether the request has failed or is
    // still waiting.
    const auto exchange = std::make_shared<std::shared_ptr<engine::WebExchange>>();
    *exchange = engine::WebClient::Instance().Send({.url = url}, [exchange](const engine::WebResponse&) {});
  }
  // Real time passes without a Step: the second request can fail meanwhile, but no frame runs here
  // to deliver it.
  std::this_thread::sleep_for(std::chrono::milliseconds(100));
}

/// The game's own envelope against the server, encrypted and plain.
class ServerTest : public TransportTest {
 protected:
  void SetUp() override {
    TransportTest::SetUp();
    // The server is shared, so faults set by an earlier test would still strike here, even at the
    // login.
    Server().Faults("[]");
    IOManager::Instance().Initialize(nullptr);
    const auto config = std::make_shared<ServiceManagerConfig>();
    // The base has already set the services up with the manual agent. They are released and
    // started again with the real transports.
    services.Release();
    // The manager is a singleton that nobody may delete, hence a deleter that does nothing.
    config->NetworkAgent = std::shared_ptr<INetworkAgent>(&IOManager::Instance(), [](INetworkAgent*) {});
    config->UILocker = locker;
    config->RequestStrategy = strategy;
    config->LoaderStrategy = strategy;
    config->AssetStrategy = downloads;
    config->ConfigStrategy = downloads;
    services.Initialize(config);
    Login();
  }

  void TearDown() override {
    // A static switch, turned off here so that it also ends with a test that fails. The services
    // are then taken down before the IOManager, which is their agent.
    ServiceParameter::Encrypt = false;
    TransportTest::TearDown();
    IOManager::Instance().Release();
  }

  void Login() {
    services.AddResponseCallback("Call:Init", [this](bool result, const BaseServiceResponse& response) {
      EXPECT_TRUE(result);
      // Later requests need this token, so Login waits until it is set.
      services.Token = response.payload["token"].AsText();
    });
    services.Send(std::make_shared<InitParameter>(Server().Address() + "/api/"));
    ASSERT_TRUE(RunUntil([this] { return !services.Token.empty(); }));
  }

  // The number comes back in the journal under args, which lets a test recognise its command
  // there.
  std::shared_ptr<NumberParameter> Make(ServiceType type, const std::string& method, int64_t number) {
    return std::make_shared<NumberParameter>(Server().Address() + "/api/", type, method, number);
  }

  struct InitParameter : ServiceParameter {
    explicit InitParameter(const std::string& url) : ServiceParameter("Call", "Init", url) {}
    std::string GetServiceEventName() const override { return "Call:Init"; }
    ServiceType GetServiceType() const override { return ServiceType::LOADER; }
    void WriteArguments(Json& arguments) const override { arguments.Set("kvid", 1001); }
  };
};

TEST_F(ServerTest, ALoginThatComesTwiceIsTheSameOne) {
  // Goes past the services and straight to the transport, so that the test decides what counts as
  // a retry and which run it belongs to. The index is 7 each time and cannot tell two requests
  // apart. The body is parsed again to set one key, which needs Encrypt to be off.
  const auto ask = [&](const ServiceParameter& question, bool isRetry, const char* key, const char* run) {
    HttpRequestData request;
    request.url = question.GetUrl();
    Json envelope = Json::Parse(question.Encode(0));
    envelope.Find("param")->Set(key, run);
    request.requestContent = envelope.Write();
    request.headersDict["Request-Index"] = "7";
    if (isRetry) {
      request.headersDict["Client-Retry"] = "1";
    }
    std::string answer;
    IOManager::Instance().Http()->Send(
        request,
        [&answer](bool, const std::shared_ptr<HttpResponseData>& data) { answer = data->responseContent; });
    EXPECT_TRUE(RunUntil([&answer] { return !answer.empty(); }));
    return Json::Parse(answer);
  };
  const auto logIn = [&](bool isRetry, const char* run = "") {
    return ask(InitParameter(Server().Address() + "/api/"), isRetry, "lanuch_id", run)["payload"].Write();
  };
  const std::string first = logIn(false);
  // A repeated attempt must get the answer of the first, token included. Without the header the
  // same body is a new login.
  EXPECT_EQ(logIn(true), first);
  EXPECT_NE(logIn(false), first) << "the game has started again, and sends the same";
  // Here the retry arrives first and opens the session. The original of the same run comes after
  // it and must not open another, or the token just given out would be outdated.
  const std::string overtaking = logIn(true, "second run");
  EXPECT_EQ(logIn(false, "second run"), overtaking) << "the first attempt was held up on the way";

  // The question has to be encoded with the token of the newest login. The former one is kept to
  // be put back below.
  const std::string earlier = std::exchange(services.Token, Json::Parse(overtaking)["token"].AsText());
  const auto question = Make(ServiceType::LOADER, "Get", 1);
  const Json answer = ask(*question, true, "session_id", "since the login");
  // Compares the whole answer and not only the payload, so an answer worked out afresh would show.
  EXPECT_EQ(ask(*question, false, "session_id", "since the login"), answer) << "with the same time";
  // Back to the token from SetUp, which the logins above have replaced on the server. A request
  // that carries it has to be refused.
  services.Token = earlier;

  Listen("Test:Get");
  services.Send(Make(ServiceType::LOADER, "Get", 1));
  ASSERT_TRUE(RunUntil([this] { return heard.size() == 1; }));
  EXPECT_EQ(heard.front(), "Test:Get failed null") << "the token of an earlier session";
}

TEST_F(ServerTest, EncryptedBodiesReadTheSame) {
  ServiceParameter::Encrypt = true;
  Listen("Test:Set");
  // The journal also holds commands of earlier tests, so the entry of this one is found at the
  // size it has now.
  const size_t before = Server().Journal().Size();
  services.Send(Make(ServiceType::REQUEST, "Set", 12));
  ASSERT_TRUE(RunUntil([this] { return heard.size() == 1; }));
  EXPECT_EQ(heard.front(), "Test:Set ok {}");
  EXPECT_EQ(Server().Journal()[before]["args"]["number"].AsLong(), 12);
}

TEST_F(ServerTest, PortraitGoesAsAForm) {
  // The upload is given no address of its own, so this global sends it to the local server. It is
  // cleared at the end for the tests that follow.
  IOConstant::Redirect = Server().Address() + "/";
  Listen("Callback:UploadIcon");
  services.Send(std::make_shared<UploadIconParameter>("\x89PNG\r\n\x1A\n and the picture"));
  ASSERT_TRUE(RunUntil([this] { return heard.size() == 1; }));
  EXPECT_EQ(heard.front(), "Callback:UploadIcon ok {}");  // the server knew the token and the operation
  IOConstant::Redirect.clear();
}

/// Thousands of requests through delays, cuts, halves and repetitions: every command is carried out exactly
/// once, every request ends, and nothing stays locked.
TEST_F(ServerTest, NothingIsLostOrDoneTwiceOnABadNetwork) {
  constexpr int Commands = 1000;
  constexpr int Queries = 1000;
  const size_t before = Server().Journal().Size();
  Server().Faults(
      R"([{"kind":"delay","share":0.02,"ms":150},{"kind":"lose","share":0.02},{"kind":"cut","share":0.02},
                      {"kind":"truncate","share":0.02},{"kind":"repeat","share":0.05},{"kind":"expire","share":0.02},
                      {"kind":"status","share":0.02,"status":502},{"kind":"answer","share":0.02,"ok":4}])",
      7);
  // A busy machine may answer late, and nothing more goes out once a request is given up.
  strategy->mostTries = 1000;
  NLogger::SetSeverity(static_cast<int>(LogSeverity::Error));
  using Clock = std::chrono::steady_clock;
  Clock::time_point lastAnswer = Clock::now();
  int answered = 0;
  int failed = 0;
  // One counter for both operations: the loop ends at 2000 answers, and a failed one counts as
  // answered too.
  const ServiceResponseCallback count = [&](bool result, const BaseServiceResponse&) {
    lastAnswer = Clock::now();
    ++answered;
    failed += !result;
  };
  services.AddResponseCallback("Test:Set", count);
  services.AddResponseCallback("Test:Get", count);
  int sent = 0;
  for (int i = 0; i < Queries; ++i) {
    // Queries may all be under way together, so they go out at once. Commands are refused while
    // another is running and are fed in one by one below.
    services.SendWithFullScreenLock(Make(ServiceType::LOADER, "Get", i));
  }
  Clock::time_point last = Clock::now();
  // A lost request shows as silence. How long the whole takes says only how busy the machine is.
  while (answered < Commands + Queries && Clock::now() - lastAnswer < std::chrono::seconds(30)) {
    // A command that is not accepted is offered again in the next round under the same number.
    // Since sent rises only on success, the numbers 0 to 999 are each accepted once, and any
    // double in the journal comes from the way to the server.
    if (sent < Commands &&
        services.SendWithFullScreenLock(Make(ServiceType::REQUEST, "Set", sent)) == ServiceResult::Sent) {
      ++sent;
    }
    const Clock::time_point now = Clock::now();
    // Tries wait 0.1 s, not 5.
    Step(std::chrono::duration<float>(now - std::exchange(last, now)).count() * 50);
  }
  ASSERT_EQ(answered, Commands + Queries);
  EXPECT_EQ(failed, 0);
  // Every request took a lock on the full screen, so one that had ended without releasing it would
  // show here.
  EXPECT_EQ(locker->locks, 0);
  NLogger::SetSeverity(static_cast<int>(LogSeverity::Trace));

  const Json journal = Server().Journal();
  std::map<int64_t, int> times;
  for (size_t i = before; i < journal.Size(); ++i) {
    // Queries carry the numbers 0 to 999 as well, so the counts below come out right only because
    // the journal keeps commands and not queries.
    ++times[journal[i]["args"]["number"].AsLong()];
  }
  // A command that was lost leaves its number out and the map one short, at 999. One carried out
  // twice keeps the size but has a count of two, which the loop finds.
  EXPECT_GE(times.size(), static_cast<size_t>(Commands));
  for (const auto& [number, count] : times) {
    EXPECT_EQ(count, 1) << "command " << number;
  }
}

}  // namespace
