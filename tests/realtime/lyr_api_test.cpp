// The real-time API against the local gate, over real sockets.
#include "framework/realtime/lyr_api.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "framework/realtime/threads.h"
#include "realtime/support.h"
#include "server/realtime/gate.h"

namespace {

using Lyr::LyrState;
using testing::ElementsAre;

constexpr int64_t Ben = 5002;
constexpr int64_t Room = 900002;

class LyrApiTest : public testing::Test {
 protected:
  // Runs before the members are destroyed, so the gate is still there while both clients hang up.
  // Waiting for the threads here pins a leak on the test that caused it.
  ~LyrApiTest() override {
    anna.api->Disconnect();
    ben.api->Disconnect();
    EXPECT_TRUE(Lyr::Rpc::WaitForThreads(std::chrono::seconds(5))) << "a thread outlives its connection";
  }

  // Clears the notes at the end so that a test can compare All() with exactly what happened after
  // the login. The ASSERT leaves only this helper, so after a failed login the test itself runs
  // on.
  void LogIn(NotingApi& client, int64_t uid) {
    client.api->Connect("127.0.0.1", gate->DispatchPort(), 1, uid, "token", false);
    ASSERT_TRUE(client.Hears("connected"));
    client.notes->Clear();
  }

  void Join(NotingApi& client, int64_t room) {
    // The callback holds the notes by shared pointer, not the client, so an answer that comes late
    // still finds them alive.
    client.api->JoinGroup(
        room, [notes = client.notes](bool success) { notes->Add(success ? "joined" : "not joined"); });
    // Notes are compared as whole lines, so "not joined" doesn't pass for "joined"; a refusal
    // shows up as a timeout.
    ASSERT_TRUE(client.Hears("joined"));
    client.notes->Clear();
  }

  // Declared before the clients and therefore destroyed after them. A test that replaces the gate
  // must do so before LogIn(), which takes the port from the current one.
  std::unique_ptr<server::Gate> gate = std::make_unique<server::Gate>(
      server::Gate::Settings{.accepts = [](int64_t, const std::string& token) { return token == "token"; }});
  NotingApi anna;
  NotingApi ben;
};

TEST_F(LyrApiTest, TwoPlayersTalkInPrivateAndInARoom) {
  LogIn(anna, Anna);
  LogIn(ben, Ben);
  EXPECT_EQ(anna.api->State(), LyrState::Ready);
  EXPECT_TRUE(anna.api->CheckAlive());
  Join(anna, Room);
  Join(ben, Room);

  // Both sends share this callback, which is why two "sent" lines are awaited below.
  const auto sent = [notes = anna.notes](bool success) { notes->Add(success ? "sent" : "not sent"); };
  anna.api->Send(Ben, "hello Ben", sent);
  EXPECT_TRUE(ben.Hears("received hello Ben"));
  anna.api->SendGroup(Room, "hello all", sent);
  EXPECT_TRUE(ben.Hears("received hello all"));
  EXPECT_TRUE(Soon([&] { return anna.notes->Count("sent") == 2; }));
  // Each message is acknowledged to the gate.
  EXPECT_TRUE(Soon([&] { return gate->Acknowledged() == 2; }));

  gate->Push(Anna, "from the server");
  EXPECT_TRUE(anna.Hears("received from the server"));

  // Nobody is logged in as 77, so two of the three ids come back.
  ben.api->GetOnlineUsers({Anna, Ben, 77}, [notes = ben.notes](const std::vector<int64_t>& uids) {
    notes->Add("online " + std::to_string(uids.size()));
  });
  EXPECT_TRUE(ben.Hears("online 2"));
}

TEST_F(LyrApiTest, HistoryArrivesAsReceivedTextsBeforeItsCallback) {
  LogIn(anna, Anna);
  Join(anna, Room);
  // Ben is not connected yet, so what he reads below can only come from what the gate has stored.
  for (const char* text : {"1", "2", "3"}) {
    anna.api->SendGroup(Room, text, {});
    anna.api->Send(Ben, text, {});
  }
  LogIn(ben, Ben);
  // The limit of 2 picks the newest two of the three texts, and they still arrive oldest first.
  // The callback has to come last, so once "all" is heard the list is complete.
  ben.api->GetGroupHistory(Room, 100, -1, 2,
                           [notes = ben.notes](bool success) { notes->Add(success ? "all" : "none"); });
  ASSERT_TRUE(ben.Hears("all"));
  EXPECT_THAT(ben.notes->All(), ElementsAre("received 2", "received 3", "all"));

  ben.notes->Clear();
  // The limit of 10 is more than there is, so all three texts come. This callback is also told
  // whose history it was: 5001 is Anna.
  ben.api->GetP2pHistory(Anna, 100, -1, 10, [notes = ben.notes](bool success, int64_t id) {
    notes->Add((success ? "all of " : "none of ") + std::to_string(id));
  });
  ASSERT_TRUE(ben.Hears("all of 5001"));
  EXPECT_THAT(ben.notes->All(), ElementsAre("received 1", "received 2", "received 3", "all of 5001"));
}

TEST_F(LyrApiTest, ARefusedCallIsAFailureAlsoWhenItHasNoResult) {
  LogIn(anna, Anna);
  // The failed callback comes first and the error event second. The test waits for the later one,
  // so that both lines are there when they are compared.
  anna.api->JoinGroup(0,
                      [notes = anna.notes](bool success) { notes->Add(success ? "joined" : "not joined"); });
  ASSERT_TRUE(anna.Hears("error SetConfigError"));
  EXPECT_THAT(anna.notes->All(), ElementsAre("not joined", "error SetConfigError"));
}

TEST_F(LyrApiTest, AGroupIsForItsMembers) {
  // The new gate is built before the old one is destroyed, so for a moment both exist. No client
  // is connected yet, and both log in to the new one.
  gate = std::make_unique<server::Gate>(
      server::Gate::Settings{.isMember = [](int64_t uid, int64_t) { return uid == Ben; }});
  LogIn(anna, Anna);
  LogIn(ben, Ben);
  Join(ben, Room);
  const auto done = [notes = anna.notes](bool success) { notes->Add(success ? "let in" : "kept out"); };
  anna.api->JoinGroup(Room, done);
  anna.api->SendGroup(Room, "a rumour", done);
  anna.api->GetGroupHistory(Room, 100, -1, 2, done);
  // One refusal each for joining, sending and reading the history. Ben is in the room, so his
  // empty notes show that the rumour wasn't passed on.
  EXPECT_TRUE(Soon([&] { return anna.notes->Count("kept out") == 3; }));
  EXPECT_EQ(anna.notes->Count("let in"), 0);
  EXPECT_TRUE(ben.notes->All().empty());
}

TEST_F(LyrApiTest, NobodyHearsWhoeverIsSilenced) {
  gate = std::make_unique<server::Gate>(
      server::Gate::Settings{.isSilenced = [](int64_t uid) { return uid == Anna; }});
  LogIn(anna, Anna);
  LogIn(ben, Ben);
  Join(anna, Room);
  Join(ben, Room);
  const auto sent = [notes = anna.notes](bool success) { notes->Add(success ? "sent" : "not sent"); };
  anna.api->Send(Ben, "a secret", sent);
  anna.api->SendGroup(Room, "a rumour", sent);
  EXPECT_TRUE(Soon([&] { return anna.notes->Count("not sent") == 2; }));
  // The history is read as a second check: Ben's only line is "all", so the silenced texts were
  // neither delivered to him nor stored.
  ben.api->GetGroupHistory(Room, 100, -1, 2,
                           [notes = ben.notes](bool success) { notes->Add(success ? "all" : "none"); });
  ASSERT_TRUE(ben.Hears("all"));
  EXPECT_THAT(ben.notes->All(), ElementsAre("all"));
}

TEST_F(LyrApiTest, AResidentHearsWhoWritesToHimButNotWhatTheServerWrites) {
  // Shared with the gate's own callback, which may add lines from another thread.
  const auto heard = std::make_shared<Notes>();
  gate = std::make_unique<server::Gate>(server::Gate::Settings{
      .isResident = [](int64_t uid) { return uid == Ben; },
      .heard = [heard](int64_t, int64_t, const std::string& message) { heard->Add(message); }});
  // Said before Anna's own message, so if the server's words were passed to `heard` they would
  // stand in the list by the time "hello" does. Ben is a resident here and needs no connection.
  gate->Say(Anna, Ben, false, "as she once said");
  LogIn(anna, Anna);
  anna.api->Send(Ben, "hello", {});
  ASSERT_TRUE(Soon([&] { return heard->Count("hello") == 1; }));
  EXPECT_THAT(heard->All(), ElementsAre("hello"));
}

TEST_F(LyrApiTest, AWrongTokenIsAnAuthErrorAndEndsTheConnection) {
  // The last argument goes with the port: true with GatePort(), which skips the dispatch step, and
  // false with DispatchPort().
  anna.api->Connect("127.0.0.1", gate->GatePort(), 1, Anna, "wrong", true);
  ASSERT_TRUE(anna.Hears("disconnected LyrAuthFailure"));
  EXPECT_THAT(anna.notes->All(), ElementsAre("error AuthError", "disconnected LyrAuthFailure"));
  // The state may change a little after the event is told, so it is awaited and not read at once.
  EXPECT_TRUE(Soon([&] { return anna.api->State() == LyrState::Unconnected; }));
}

TEST_F(LyrApiTest, AKickOutIsToldWhileTheStateStillStands) {
  LogIn(anna, Anna);
  // Added after the handler that notes "kicked out", and handlers run in the order they were
  // added. The line "ready" proves that the state was unchanged while the event was being told.
  anna.api->OnKickedOut.Add(
      [this] { anna.notes->Add(anna.api->State() == LyrState::Ready ? "ready" : "late"); });
  LogIn(ben, Anna);  // the same player on another device
  ASSERT_TRUE(Soon([&] { return anna.api->State() == LyrState::Unconnected; }));
  // A kick-out replaces the usual event: no "disconnected" line may follow it.
  EXPECT_THAT(anna.notes->All(), ElementsAre("kicked out", "ready"));
  EXPECT_TRUE(Soon([&] { return gate->Acknowledged() == 1; })) << "the kick-out itself is acknowledged";
  EXPECT_EQ(ben.api->State(), LyrState::Ready);
}

TEST_F(LyrApiTest, ALostConnectionFailsWhatWaitsAndIsToldOnce) {
  LogIn(anna, Anna);
  // A stalled gate answers nothing, so the three sends below are still waiting when the connection
  // is dropped.
  gate->Stall(true);
  for (int i = 0; i < 3; ++i) {
    anna.api->Send(Ben, "lost",
                   [notes = anna.notes](bool success) { notes->Add(success ? "sent" : "not sent"); });
  }
  gate->Drop();
  ASSERT_TRUE(anna.Hears("disconnected LyrConnectionClosed"));
  // Counted without waiting, so the callbacks must have failed before the disconnection is told.
  EXPECT_EQ(anna.notes->Count("not sent"), 3u);
  EXPECT_EQ(anna.notes->Count("disconnected LyrConnectionClosed"), 1u);
  anna.notes->Clear();
  // Without a connection the callback isn't called at all, not even with false. Code that waits
  // for it has to look at the state first.
  anna.api->Send(Ben, "nowhere", [notes = anna.notes](bool) { notes->Add("called"); });
  EXPECT_THAT(anna.notes->All(), ElementsAre());
}

TEST_F(LyrApiTest, DisconnectingIsToldWithItsOwnReasonWhateverTheThreadsReport) {
  LogIn(anna, Anna);
  anna.api->Disconnect();
  EXPECT_EQ(anna.api->State(), LyrState::Unconnected);
  // The second call has nothing left to end and must not add a second line.
  anna.api->Disconnect();
  // Only when the threads have ended can the list be compared, since their own reports of the
  // closed connection would come until then.
  EXPECT_TRUE(Lyr::Rpc::WaitForThreads(std::chrono::seconds(5)));
  EXPECT_THAT(anna.notes->All(), ElementsAre("disconnected ClientDisconnection"));
}

TEST_F(LyrApiTest, ADisconnectDuringTheLoginIsNoError) {
  // Stalling before connecting holds the login at Authenticating, which would otherwise pass too
  // quickly to be caught.
  gate->Stall(true);
  anna.api->Connect("127.0.0.1", gate->GatePort(), 1, Anna, "token", true);
  ASSERT_TRUE(Soon([&] { return anna.api->State() == LyrState::Authenticating; }));
  anna.api->Disconnect();
  EXPECT_TRUE(Lyr::Rpc::WaitForThreads(std::chrono::seconds(5)));
  EXPECT_THAT(anna.notes->All(), ElementsAre("disconnected ClientDisconnection"));
}

TEST_F(LyrApiTest, AnOverriddenAttemptNeverComesBack) {
  gate->Stall(true);
  anna.api->Connect("127.0.0.1", gate->DispatchPort(), 1, Anna, "token", false);
  // The state is set before Connect() returns, so it can be read without waiting.
  EXPECT_EQ(anna.api->State(), LyrState::Dispatching);
  for (int i = 0; i < 20; ++i) {
    // Each call replaces the attempt before it, which is still stuck at the stalled gate.
    anna.api->Connect("127.0.0.1", gate->GatePort(), 1, Anna, "token", true);
  }
  gate->Stall(false);
  anna.notes->Clear();
  anna.api->Connect("127.0.0.1", gate->DispatchPort(), 1, Anna, "token", false);
  ASSERT_TRUE(anna.Hears("connected"));
  // Gives an overridden attempt time to report after all; a second "connected" would show up in
  // the count.
  std::this_thread::sleep_for(std::chrono::milliseconds(50));
  EXPECT_EQ(anna.notes->Count("connected"), 1u);
  EXPECT_EQ(anna.api->State(), LyrState::Ready);
}

TEST_F(LyrApiTest, NobodyThereIsAnErrorOfTheStepThatFailed) {
  // The ports are read while the gate still exists. Once it is gone nobody listens there, and
  // connecting fails.
  const int freePort = gate->GatePort();
  const int freeDispatchPort = gate->DispatchPort();
  gate = nullptr;
  anna.api->Connect("127.0.0.1", freePort, 1, Anna, "token", true);
  ASSERT_TRUE(anna.Hears("disconnected LyrConnectionFailure"));
  EXPECT_THAT(anna.notes->All(),
              ElementsAre("error LyrConnectionError", "disconnected LyrConnectionFailure"));

  anna.notes->Clear();
  anna.api->Connect("127.0.0.1", freeDispatchPort, 1, Anna, "token", false);
  // A failed dispatch ends without a "disconnected" line, so the state is awaited instead. The
  // error has to be noted before the state falls back, because the list is compared right after.
  ASSERT_TRUE(Soon([&] { return anna.api->State() == LyrState::Unconnected; }));
  EXPECT_THAT(anna.notes->All(), ElementsAre("error DispatchError"));
}

}  // namespace
