// What the gate lets a client do to others.
#include "server/realtime/message_room.h"

#include <gtest/gtest.h>

namespace {

using server::MessageRoom;

class MessageRoomTest : public testing::Test {
 protected:
  static constexpr int64_t Anna = 5001, Ben = 5002, Room = 900002;
  static constexpr int8_t Chat = 100, Push = 120;

  MessageRoomTest() {
    // The room is called directly, without sockets. Only deliveries to Ben are counted, as the
    // comparison adds 0 or 1.
    room.deliver = [this](MessageRoom::Client& receiver, const auto&) {
      bensMessages += receiver.uid == Ben;
    };
    room.isMember = [this](int64_t uid, int64_t) { return members.contains(uid); };
    for (MessageRoom::Client* client : {&anna, &ben}) {
      room.Enter(*client);
      // Serve() chooses the client on whose behalf the calls after it are made, so it must come
      // before auth() and join_group().
      room.Serve(*client);
      room.auth(1, client == &anna ? Anna : Ben, "", "", {});
      room.join_group(Room);
    }
    // Leaves Anna as the caller, so the tests speak for her unless they call Serve() again.
    room.Serve(anna);
  }

  std::set<int64_t> members{Anna, Ben};
  int bensMessages = 0;
  MessageRoom room;
  MessageRoom::Client anna, ben;
};

TEST_F(MessageRoomTest, NobodySpeaksForTheServer) {
  // Most of these fail for their type or their purpose. "many receivers" uses the permitted Chat
  // type, so its 5000 receivers are what is refused.
  const std::pair<const char*, std::function<void()>> calls[] = {
      {"a push", [this] { room.send_msg(Ben, 1, Push, "{}"); }},
      {"pushes", [this] { room.send_msgs({Ben}, 1, Push, "{}"); }},
      {"a push to a group", [this] { room.send_group_msg(Room, 1, Push, "{}"); }},
      {"another push to a group", [this] { room.send_broadcast_group_msg(Room, 1, Push, "{}"); }},
      {"many receivers", [this] { room.send_msgs(MessageRoom::Ids(5000, Ben), 1, Chat, "hello"); }},
      {"a new group", [this] { room.create_group(7, ""); }},
      {"the end of a group", [this] { room.delete_group(Room); }},
      {"others in a group", [this] { room.group_changed(1, Room, {Anna}); }},
      {"others out of a group", [this] { room.group_changed(2, Room, {Ben}); }},
  };
  for (const auto& [name, call] : calls) {
    EXPECT_THROW(call(), Lyr::Connection::lyrGatedException) << name;
  }
  // Since a note has no answer, no exception reports the refusal; only the count of zero shows it.
  room.send_note(Ben, Push, "{}");  // is never answered
  room.send_group_note(Room, Push, "{}");
  EXPECT_EQ(bensMessages, 0);
  // The same calls with the type Chat get through, which proves that the zero above wasn't due to
  // a broken setup.
  room.send_msg(Ben, 1, Chat, "hello");
  room.send_group_msg(Room, 1, Chat, "hello");
  EXPECT_EQ(bensMessages, 2);
}

TEST_F(MessageRoomTest, ALineThatIsSentAgainIsHeardOnce) {
  int answers = 0;
  room.isResident = [](int64_t uid) { return uid == Ben; };
  room.heard = [&answers](int64_t, int64_t, const std::string&) { ++answers; };
  for (int attempt = 1; attempt <= 2; ++attempt) {
    // The second round has a new number but the same text, so a repetition must be recognised by
    // more than its number.
    room.send_msg(Ben, attempt, Chat, "hello");
    room.send_group_msg(Room, attempt, Chat, "hello");
  }
  // One private and one group message reach Ben out of four calls, and `heard` is told once.
  EXPECT_EQ(bensMessages, 2);
  EXPECT_EQ(answers, 1);
}

TEST_F(MessageRoomTest, WhoHasLeftAGroupHearsNothingMore) {
  // Ben joined in the constructor and hasn't left the room there, so membership has to be asked
  // again when a message is delivered.
  members.erase(Ben);
  room.send_group_msg(Room, 1, Chat, "among ourselves");
  EXPECT_EQ(bensMessages, 0);
}

}  // namespace
