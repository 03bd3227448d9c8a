// The connector keeps the connection up, and brings everything to the thread that ticks it.
#include "framework/realtime/lyr_connector.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "framework/realtime/threads.h"
#include "realtime/support.h"
#include "server/realtime/gate.h"

namespace {

using namespace std::chrono_literals;
using testing::ElementsAre;

class Agent : public INetworkAgent {
 public:
  std::shared_ptr<IHttpApi> Http() override { return nullptr; }
  std::shared_ptr<Lyr::ILyrApi> Lyr() override { return _api; }

 private:
  // One API for the life of the agent, so the connector and the test look at the same state.
  std::shared_ptr<Lyr::LyrApi> _api = std::make_shared<Lyr::LyrApi>();
};

/// Tries at once, as often as it is allowed to, and notes what is received.
class EagerStrategy : public ILyrConnectStrategy {
 public:
  void Reset() override { _isTrying = false; }
  // Answers Connect once and then HoldOn until OnError() or Reset() clears the flag. With `tries`
  // at 2 and an error after each attempt, the answers are Connect, Connect, Break. Reset() doesn't
  // refill `tries`.
  ConnectOperation GetConnectOperation(float) override {
    if (_isTrying.exchange(true)) {
      return ConnectOperation::HoldOn;
    }
    return tries-- > 0 ? ConnectOperation::Connect : ConnectOperation::Break;
  }
  void OnError() override { _isTrying = false; }
  void ProcessResponse(const std::string& text) override {
    // Throws before the text is noted, which lets a test interrupt the delivery in the middle of a
    // queue.
    if (text == "broken") {
      throw std::runtime_error(text);
    }
    received.push_back(text);
  }

  void ProcessChat(const std::string& text) override { received.push_back(text); }

  int tries = 1000000;
  std::vector<std::string> received;

 private:
  std::atomic<bool> _isTrying = false;
};

class LyrConnectorTest : public testing::Test {
 protected:
  struct Client {
    // The callbacks hold `this`, so a Client must stay where it was made. They write to a plain
    // vector without a lock, which relies on the connector calling them on the ticking thread.
    explicit Client(int64_t uid) : uid(uid) {
      processor->Initialize();
      processor->SetRequestStrategy(strategy);
      LyrConnector& connector = processor->Connector();
      connector.AddLyrConnectCallback([this] { events.push_back("connected"); });
      connector.AddLyrDisconnectCallback([this] { events.push_back("lost"); });
      connector.AddLyrKickOutCallback([this] { events.push_back("kicked out"); });
      connector.AddLyrConnectFailedCallback([this] { events.push_back("given up"); });
    }
    // The processor goes first because it works on the API that is released after it.
    ~Client() {
      processor->Release();
      agent->Lyr()->Release();
    }
    // Only names the goal; the attempts are made by the ticks that follow.
    void Connect(const server::Gate& gate, const std::string& token = "token") {
      processor->Connector().Connect("127.0.0.1", gate.DispatchPort(), 1, uid, token, false);
    }
    // Ticks before every look at the condition, since the connector's state and events move only
    // with its ticks. Other clients stand still meanwhile.
    template <class Condition>
    bool Until(Condition condition) {
      return Soon([&] {
        processor->Tick(0.02f);
        return condition();
      });
    }
    bool IsReady() const { return processor->Connector().IsLyrReady(); }

    int64_t uid;
    std::shared_ptr<Agent> agent = std::make_shared<Agent>();
    std::shared_ptr<EagerStrategy> strategy = std::make_shared<EagerStrategy>();
    std::shared_ptr<LyrServiceProcessor> processor = std::make_shared<LyrServiceProcessor>(agent);
    std::vector<std::string> events;
  };

  server::Gate::Settings settings{
      .accepts = [](int64_t, const std::string& token) { return token == "token"; }};
  std::unique_ptr<server::Gate> gate = std::make_unique<server::Gate>(settings);
};

TEST_F(LyrConnectorTest, TwoClientsTalkThroughAGateThatIsKilledAndRestartedTwentyTimes) {
  Client anna(5001), ben(5002);
  // Writes the ports of the first gate into the settings, so that each later gate opens at the
  // same place. The clients are told the address only once.
  settings.dispatchPort = gate->DispatchPort();
  settings.gatePort = gate->GatePort();
  anna.Connect(*gate);
  ben.Connect(*gate);
  for (int round = 0; round < 20; ++round) {
    ASSERT_TRUE(anna.Until([&] { return anna.IsReady(); })) << round;
    ASSERT_TRUE(ben.Until([&] { return ben.IsReady(); })) << round;
    const std::string text = "round " + std::to_string(round);
    bool isSent = false;
    anna.processor->Connector().Send(ben.uid, text, [&](bool success) { isSent = success; });
    // Only Ben ticks here. Anna's callback needs ticks of her own, which she gets two lines below,
    // while `isSent` still exists.
    ASSERT_TRUE(ben.Until([&] { return !ben.strategy->received.empty(); })) << round;
    EXPECT_THAT(ben.strategy->received, ElementsAre(text));
    EXPECT_TRUE(anna.Until([&] { return isSent; }));
    ben.strategy->received.clear();
    // The old gate must be gone before the new one is built, because both use the same ports. Each
    // client also has to notice the loss, or the next round would take the old connection for
    // ready.
    gate = nullptr;
    ASSERT_TRUE(anna.Until([&] { return !anna.IsReady(); }));
    ASSERT_TRUE(ben.Until([&] { return !ben.IsReady(); }));
    gate = std::make_unique<server::Gate>(settings);
  }
  EXPECT_EQ(std::count(anna.events.begin(), anna.events.end(), "lost"), 20);
  EXPECT_EQ(std::count(anna.events.begin(), anna.events.end(), "given up"), 0);
}

TEST_F(LyrConnectorTest, AKickOutEndsInIdle) {
  Client anna(5001);
  anna.Connect(*gate);
  ASSERT_TRUE(anna.Until([&] { return anna.IsReady(); }));
  gate->KickOut(anna.uid);
  ASSERT_TRUE(anna.Until([&] { return !anna.IsReady(); }));
  // Twenty seconds of game time in which a connector that hadn't stopped could add "lost" or
  // "given up".
  for (int i = 0; i < 20; ++i) {
    anna.processor->Tick(1);
  }
  EXPECT_THAT(anna.events, ElementsAre("connected", "kicked out"));
}

TEST_F(LyrConnectorTest, ARefusedLoginGivesUpAtOnceOnTheTickingThread) {
  Client anna(5001);
  const auto here = std::this_thread::get_id();
  std::thread::id there;
  anna.processor->Connector().AddLyrConnectFailedCallback([&] { there = std::this_thread::get_id(); });
  // The strategy would allow a million attempts, so giving up here comes from the refusal itself.
  anna.Connect(*gate, "wrong");
  ASSERT_TRUE(anna.Until([&] { return !anna.events.empty(); }));
  EXPECT_EQ(there, here);
  // One more tick shows that the failure is told only once.
  anna.processor->Tick(0);
  EXPECT_THAT(anna.events, ElementsAre("given up"));
}

TEST_F(LyrConnectorTest, AnAttemptThatEndsWithoutAnErrorIsFollowedByTheNext) {
  Client anna(5001);
  anna.Connect(*gate);
  anna.processor->Tick(0);  // starts connecting
  anna.processor->Tick(0);  // first attempt
  // Waits without ticking, so the API is ready while the connector doesn't know it yet.
  ASSERT_TRUE(Soon([&] { return anna.agent->Lyr()->State() == Lyr::LyrState::Ready; }));
  gate->Drop(anna.uid);  // before anybody has seen it ready
  ASSERT_TRUE(Soon([&] { return anna.agent->Lyr()->State() == Lyr::LyrState::Unconnected; }));
  // The strategy says HoldOn until it is reset or told of an error, so the connector has to do one
  // of these although the API reported no error.
  EXPECT_TRUE(anna.Until([&] { return anna.IsReady(); }));
}

TEST_F(LyrConnectorTest, AFailingTextKeepsThoseBehindItForTheNextTick) {
  Client anna(5001);
  anna.Connect(*gate);
  ASSERT_TRUE(anna.Until([&] { return anna.IsReady(); }));
  for (const char* text : {"first", "broken", "second"}) {
    gate->Push(anna.uid, text);
  }
  // Three acknowledgements mean that all texts have arrived, and as nobody has ticked since, they
  // wait together for the next tick.
  ASSERT_TRUE(Soon([&] { return gate->Acknowledged() == 3; }));
  EXPECT_THROW(anna.processor->Tick(0), std::runtime_error);
  EXPECT_THAT(anna.strategy->received, ElementsAre("first"));
  // The text that failed must be gone from the queue, or this tick would throw again and "second"
  // would not get through.
  anna.processor->Tick(0);
  EXPECT_THAT(anna.strategy->received, ElementsAre("first", "second"));
}

TEST_F(LyrConnectorTest, GivesUpWhenTheStrategySaysSo) {
  Client anna(5001);
  anna.strategy->tries = 2;
  anna.Connect(*gate);
  // Connect() has read the port but no tick has run, so every attempt meets a closed port.
  gate = nullptr;
  // Calls Soon() itself because Until() takes no limit, and failing twice may need more than the
  // usual ten seconds.
  ASSERT_TRUE(Soon(
      [&] {
        anna.processor->Tick(0.02f);
        return !anna.events.empty();
      },
      30s));
  EXPECT_THAT(anna.events, ElementsAre("given up"));
  EXPECT_TRUE(Lyr::Rpc::WaitForThreads(5s));
}

}  // namespace
