// A gate that sends nonsense, stalls or dies: what ends the connection, what doesn't, and that no thread is
// left.
#include <gtest/gtest.h>

#include "framework/realtime/lyr_client.h"
#include "framework/realtime/threads.h"
#include "realtime/support.h"
#include "server/realtime/frame.h"
#include "server/realtime/gate.h"

namespace {

using namespace std::chrono_literals;
using server::Frame;

// Wraps a payload in a sound frame, so that what is wrong in a case lies inside the payload unless
// the bytes are changed afterwards.
std::string Push(std::string payload) {
  return Frame{Frame::Push, 1, std::move(payload)}.Bytes();
}

/// A push "push_msg" with the text "hi"; `textLength` as it stands before the text.
std::string Message(uint32_t textLength = 2, const std::string& method = "push_msg") {
  // The length is given because the literal contains zero bytes, and a plain conversion would stop
  // at the first.
  std::string payload("\x80\x01\x00\x01\x00\x00\x00", 7);
  // One byte holds the length of the name, 8 for "push_msg", so a name can have at most 255
  // characters.
  payload += static_cast<char>(method.size());
  payload += method + std::string(4, '\0') + std::string("\x0B\x00\x03", 3);
  // The highest byte goes first: 1000 becomes 00 00 03 E8. The text that follows stays two bytes
  // long whatever is claimed here.
  for (int shift = 24; shift >= 0; shift -= 8) {
    payload += static_cast<char>(textLength >> shift);
  }
  return payload + "hi" + '\0';
}

// The bytes go out raw; isSurvived says whether a sound push right after them must still get
// through.
struct Case {
  const char* name;
  std::string bytes;
  bool isSurvived;
};

class BadInput : public testing::TestWithParam<Case> {};

// Survival is shown by the following push being heard, which is stronger than no disconnect being
// noticed for a while.
TEST_P(BadInput, EndsTheConnectionOrNot) {
  server::Gate gate;
  NotingApi anna;
  anna.api->Connect("127.0.0.1", gate.GatePort(), 1, Anna, "", true);
  ASSERT_TRUE(anna.Hears("connected"));
  std::string next = Message();
  // The second text has to differ, since the sound case delivers "hi" itself. It keeps its length
  // of two, so the length field stays right.
  next.replace(next.find("hi"), 2, "ho");
  // Both at once: this gate itself ends the connection when it hears an unknown magic confirmed.
  gate.SendRaw(Anna, GetParam().bytes + Push(next));
  if (GetParam().isSurvived) {
    EXPECT_TRUE(anna.Hears("received ho"));
  } else {
    EXPECT_TRUE(anna.Hears("disconnected LyrConnectionClosed"));
  }
  // The thread check must come after the disconnect, as a living connection still has its threads.
  anna.api->Disconnect();
  EXPECT_TRUE(Lyr::Rpc::WaitForThreads(5s));
}

// A payload that makes no sense is mostly skipped, as the frame's own length still shows where the
// next one begins. The exception is a text length of 0xFFFFFFFF, which is -1 when read as signed.
// A frame length that can't be right ends the connection: 9 is too short for the header, FF FF FF
// FF is negative, and 00 20 00 01 is 2097153, one byte more than 2 MB. The names become parts of
// test names, so they must be unique and without spaces.
INSTANTIATE_TEST_SUITE_P(
    Frames, BadInput,
    testing::Values(Case{"Sound", Push(Message()), true},
                    Case{"UnknownMagic", Push(Message()).replace(4, 2, "\x01\x02"), true},
                    Case{"UnknownMethod", Push(Message(2, "push_message")), true},
                    Case{"ReplyNobodyWaitsFor", Frame{Frame::Reply, 999, Message()}.Bytes(), true},
                    Case{"EmptyPayload", Push(""), true},
                    Case{"PayloadCutShort", Push(Message().substr(0, 20)), true},
                    Case{"TextLongerThanTheFrame", Push(Message(1000)), true},
                    Case{"TextOfNegativeLength", Push(Message(0xFFFFFFFF)), false},
                    Case{"FrameTooShortForItsHeader", std::string("\0\0\0\x09", 4) + "123456789", false},
                    Case{"FrameOfNegativeLength", std::string("\xFF\xFF\xFF\xFF", 4), false},
                    Case{"FrameBeyondTheCap", std::string("\0\x20\0\x01", 4), false}),
    [](const auto& info) { return info.param.name; });

/// Counts how its calls end.
struct Outcome : Lyr::Rpc::LyrClientCallback {
  void SendCallback(int32_t) override { ++succeeded; }
  void SendException(const Lyr::Rpc::LyrClientException& problem) override {
    code = problem.Code();
    thread = std::this_thread::get_id();
    // Counted last: a test that sees the failure reads code and thread right afterwards, and both
    // must be there by then.
    ++failed;
  }
  std::atomic<int> succeeded = 0;
  std::atomic<int> failed = 0;
  std::atomic<int32_t> code = 0;
  // Written on a thread of the client and read by the test, hence atomic like the counters.
  std::atomic<std::thread::id> thread;
};

struct Receiver : Lyr::Rpc::Adapter::LyrClientProcessor {
  void EventConnectionClosed() override { ++closed; }
  std::atomic<int> closed = 0;
};

class Connection : public testing::Test {
 protected:
  // The client takes the receiver as it is at this moment, so a test with a receiver of its own
  // must set it first. Small values such as 40, 100 and 250 let silence count within a test; 4000,
  // 5000 and 10000 keep it out of the way.
  std::unique_ptr<Lyr::Rpc::TLyrClient> Connect(int32_t timeout, int32_t pingInterval,
                                                int32_t maxReceiveInterval) {
    auto client = std::make_unique<Lyr::Rpc::TLyrClient>("127.0.0.1:" + std::to_string(gate.GatePort()),
                                                         receiver, timeout, pingInterval, maxReceiveInterval);
    client->Connect();
    return client;
  }

  // Members end after the local clients of a test, so the gate outlives the connections to it.
  server::Gate gate;
  std::shared_ptr<Receiver> receiver = std::make_shared<Receiver>();
  std::shared_ptr<Outcome> outcome = std::make_shared<Outcome>();
};

TEST_F(Connection, LivesQuietlyThoughNothingArrivesWithinTheReadTimeout) {
  const auto client = Connect(40, 100, 250);
  // One second is 25 read timeouts of 40 ms and four times the 250 ms of silence allowed, so the
  // connection lives only if its pings are answered.
  std::this_thread::sleep_for(1s);
  EXPECT_TRUE(client->CheckAlive());
  EXPECT_EQ(receiver->closed, 0);
}

TEST_F(Connection, EndsWhenTheGateStopsAnswering) {
  const auto client = Connect(40, 100, 250);
  // The gate stays open but says nothing more, so the end has to come from the client's own limit
  // of 250 ms.
  gate.Stall(true);
  EXPECT_TRUE(Soon([&] { return receiver->closed == 1; }, 2s));
  EXPECT_FALSE(client->Connected());
}

TEST_F(Connection, EndsWithoutAReceiptWhenAHandlerFails) {
  struct Failing : Receiver {
    void RecvMessage(int64_t, uint8_t, const std::string&, int64_t, int32_t) override {
      throw std::runtime_error("no room for it");
    }
  };
  receiver = std::make_shared<Failing>();
  const auto client = Connect(4000, 5000, 10000);
  client->Client().Auth(1, Anna, "", nullptr);
  // The login has no callback, so the test can't tell when it is through. It therefore pushes
  // again and again until one message reaches the failing handler.
  ASSERT_TRUE(Soon([&] {
    gate.Push(Anna, "hi");
    return receiver->closed == 1;
  }));
  EXPECT_EQ(gate.Acknowledged(), 0);
}

TEST_F(Connection, FailsAWaitingCallOnceHoweverItEnds) {
  // Fifty rounds let the closing thread and the call meet in different orders. Each round has its
  // own Outcome, so no late callback of an earlier one is counted.
  for (int round = 0; round < 50; ++round) {
    const auto client = Connect(4000, 5000, 10000);
    const auto each = std::make_shared<Outcome>();
    std::thread closer([&] { client->Close(); });
    client->Client().Send(Anna, 100, "hi", each);  // before, while or after the connection ends
    closer.join();
    EXPECT_TRUE(Soon([&] { return each->succeeded + each->failed == 1; }));
    // Once no thread is left, no second callback can come, which makes the count below final.
    ASSERT_TRUE(Lyr::Rpc::WaitForThreads(5s));
    EXPECT_EQ(each->succeeded + each->failed, 1);
  }
}

TEST_F(Connection, FailsACallWhoseReplyMakesNoSense) {
  const auto client = Connect(4000, 5000, 10000);
  client->Client().Auth(1, Anna, "", nullptr);
  // A receipt for a push shows that the login is through before the gate is stalled.
  ASSERT_TRUE(Soon([&] {
    gate.Push(Anna, "hi");
    return gate.Acknowledged() > 0;
  }));
  // The stalled gate doesn't answer the call itself, so the made-up reply below, with the call's
  // own sequence number, is the one that reaches it.
  gate.Stall(true);
  const int32_t sequence = client->Client().Send(Anna, 100, "hi", outcome);
  gate.SendRaw(Anna, Frame{Frame::Reply, sequence, "nonsense"}.Bytes());
  EXPECT_TRUE(Soon([&] { return outcome->failed == 1; }));
  EXPECT_TRUE(Soon([&] { return receiver->closed == 1; }));
}

TEST_F(Connection, ReportsASendAfterItsEndFromAnotherThread) {
  const auto client = Connect(4000, 5000, 10000);
  client->Close();
  client->Client().Send(Anna, 100, "hi", outcome);
  ASSERT_TRUE(Soon([&] { return outcome->failed == 1; }));
  EXPECT_EQ(outcome->code, 7000);
  // The callback doesn't run inside Send, so a caller isn't entered again while it is still
  // sending.
  EXPECT_NE(outcome->thread.load(), std::this_thread::get_id());
}

TEST_F(Connection, CanBeOpenedAgain) {
  const auto client = Connect(4000, 5000, 10000);
  client->Close();
  client->Connect();
  client->Client().Auth(1, Anna, "", nullptr);
  client->Client().Send(Anna, 100, "hi", outcome);
  EXPECT_TRUE(Soon([&] { return outcome->succeeded == 1; }));
  // The count is the one from Close; opening again adds none, and the client is still open here.
  EXPECT_EQ(receiver->closed, 1);
}

TEST_F(Connection, PairsRepliesOfManyThreads) {
  const auto client = Connect(4000, 5000, 10000);
  client->Client().Auth(1, Anna, "", nullptr);
  std::vector<std::thread> threads;
  // Four threads with 100 calls each make the 400 answers expected below. The notifications in
  // between have no callback and must not upset the pairing.
  for (int i = 0; i < 4; ++i) {
    threads.emplace_back([&] {
      for (int j = 0; j < 100; ++j) {
        client->Client().Send(77, 100, "hi", outcome);
        client->Client().Notify(77, 100, "hi");
      }
    });
  }
  for (std::thread& thread : threads) {
    thread.join();
  }
  EXPECT_TRUE(Soon([&] { return outcome->succeeded == 400; }));
}

/// Something that listens, keeps the login waiting, and then sends a byte of a frame now and then.
TEST(SlowPeer, LivesUntilItsFrameTakesForEver) {
  const int listener = ::socket(AF_INET, SOCK_STREAM, 0);
  // The port stays zero, so the system picks a free one, and getsockname below finds out which.
  sockaddr_in address = {};
  address.sin_family = AF_INET;
  address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  socklen_t length = sizeof address;
  ASSERT_EQ(::bind(listener, reinterpret_cast<sockaddr*>(&address), length), 0);
  ASSERT_EQ(::listen(listener, 1), 0);
  ::getsockname(listener, reinterpret_cast<sockaddr*>(&address), &length);

  const auto receiver = std::make_shared<Receiver>();
  Lyr::Rpc::TLyrClient client("127.0.0.1:" + std::to_string(ntohs(address.sin_port)), receiver, 50, 100, 300);
  client.Connect();
  const int peer = ::accept(listener, nullptr, nullptr);
  // This is half as long again as the 300 ms of silence allowed.
  std::this_thread::sleep_for(450ms);
  EXPECT_EQ(receiver->closed, 0) << "the login's answer may take longer than a silence later on";
  const auto start = std::chrono::steady_clock::now();
  ::send(peer, "\0\1\0\0", 4, MSG_NOSIGNAL);  // 64 KB will follow
  // At one byte every 20 ms the 65536 announced would take over twenty minutes, so only a limit on
  // the frame as a whole can end this within ten seconds. The client may close between two sends,
  // and without MSG_NOSIGNAL the next one would then kill the test with a signal.
  while (receiver->closed == 0 && std::chrono::steady_clock::now() - start < 10s) {
    ::send(peer, "\0", 1, MSG_NOSIGNAL);
    std::this_thread::sleep_for(20ms);
  }
  EXPECT_EQ(receiver->closed, 1);
  EXPECT_GT(std::chrono::steady_clock::now() - start, 2s) << "what arrives is a sign of life";
  ::close(peer);
  ::close(listener);
  EXPECT_TRUE(Lyr::Rpc::WaitForThreads(5s));
}

}  // namespace
