// What the server makes of the lines that clients write.
#include "server/db/alliance.h"
#include "server/db/kingdom_lookup.h"
#include "server/db/user_info.h"
#include "server/features/chat/chat.h"
#include "tests/server/server_test.h"

namespace server {
namespace {

// Chat messages as a client would send them are handed to SignedLine, and the tests look at what
// it returns. Write builds the envelope around a payload, lets the given columns overwrite the
// default text, and turns a rejected line into a null Json. What a sender claims about himself is
// replaced from his stored data, and a line is accepted just for a channel he may write to.
class LinesTest : public ServerTest {
 protected:
  Json Write(std::initializer_list<std::pair<const char*, Json>> columns, int64_t channel,
             bool isGroup = false) {
    Json payload = Json::Object({{"text", "Hello"}});
    for (const auto& [name, value] : columns) {
      payload.Set(name, value);
    }
    const Json command = Json::Object({{"cmd", "chat_message"}, {"payload", payload}});
    const Json message = Json::Object({{"cmds", Json::Array({command})}});
    return Ask([&](Call& call) { return SignedLine(call, channel, isGroup, message).value_or(Json()); });
  }
};

TEST_F(LinesTest, TheServerSaysWhoWrites) {
  const int64_t other = AddPlayer();
  const std::string name = Own<db::UserInfo>().name;
  // The columns claim another sender, another name, system and moderator rights and a time far
  // ahead. None of these may survive.
  Json line = Write({{"uid", std::to_string(other)},
                     {"name", "King Arthur"},
                     {"full_name", "King Arthur"},
                     {"is_system", true},
                     {"mod_type", 1},
                     {"timestamp", "99999999999999"}},
                    other);
  EXPECT_EQ(line["uid"].AsLong(), uid);
  EXPECT_EQ(line["name"].AsText(), name);
  EXPECT_EQ(line["full_name"].AsText(), name);
  EXPECT_FALSE(line["is_system"].AsBool());
  EXPECT_EQ(line["mod_type"].AsInt(), 0);
  // The line carries milliseconds, while Now() counts seconds.
  EXPECT_EQ(line["timestamp"].AsLong() / 1000, Now());
  EXPECT_EQ(line["text"].AsText(), "Hello");

  With([&](Call& call) {
    call.Own<db::UserInfo>().is_mod = 1;
    call.Own<db::UserInfo>().mod_name = "Warden";
  });
  line = Write({{"mod_type", 1}, {"timestamp", "5000"}}, other);
  EXPECT_EQ(line["name"].AsText(), "Warden");
  EXPECT_EQ(line["timestamp"].AsLong(), 5000) << "by which his client knows it again";
  uid = other;
  // The value 2 is kept for a player whom this test never made a moderator, whereas 1 was reset to
  // 0 above.
  EXPECT_EQ(Write({{"mod_type", 2}}, 5001)["mod_type"].AsInt(), 2);
}

TEST_F(LinesTest, OnlyALineForSomebodyIsOne) {
  const int64_t kingdom =
      Ask([&](Call& call) { return call.Get<db::KingdomLookup>(call.Own<db::UserInfo>().kid).chat_channel; });
  const int64_t foreign = Ask([](Call& call) { return call.All<db::Alliance>().front()->chat_channel; });
  const struct {
    std::string text;
    int64_t channel;
    bool isGroup;
    bool isTaken;
  } cases[] = {
      {"Hello", kingdom, true, true},   {"Hello", foreign, true, false},
      {"Hello", kingdom, false, false}, {"Hello", 987654, false, false},
      {"", kingdom, true, false},       {std::string(3000, 'x'), kingdom, true, false},
  };
  for (const auto& [text, channel, isGroup, isTaken] : cases) {
    EXPECT_EQ(Write({{"text", text}}, channel, isGroup).IsObject(), isTaken) << text.size() << ' ' << channel;
  }
}

}  // namespace
}  // namespace server
