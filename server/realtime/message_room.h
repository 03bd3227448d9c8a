// Who is connected to the gate, who sits in which group, and what was said there. Knows no sockets: whatever
// must reach a client goes through the callbacks. Used by the gate's thread alone.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "framework/realtime/lyrGatedPushService.h"
#include "framework/realtime/lyrGatedService.h"

namespace server {

class MessageRoom : public Lyr::Connection::lyrGatedServiceNull {
 public:
  using Pusher = Lyr::Connection::lyrGatedPushServiceClient;
  using Text = std::string;
  using Ids = std::vector<int64_t>;

  struct Client {
    int64_t uid = 0;  // 0 until it has logged in
    std::set<int64_t> groups = {};
  };

  /// A message of a chat's history.
  struct Line {
    int64_t id = 0;
    int64_t from = 0;
    int64_t to = 0;
    bool isGroup = false;
    int64_t mid = 0;
    int8_t type = 0;
    Text text = {};
    int32_t time = 0;
  };
  static constexpr size_t KeptLines = 500;  // of each talk

  /// Whether a user may log in with a token.
  std::function<bool(int64_t uid, const Text& token)> accepts = [](int64_t, const Text&) { return true; };
  /// Whether a moderator has silenced a user. What he writes all the same is refused.
  std::function<bool(int64_t uid)> isSilenced = [](int64_t) { return false; };
  /// What others get of a user's line, once the server has filled in who writes it; none if it may not go
  /// there.
  std::function<std::optional<Text>(int64_t from, int64_t to, bool isGroup, const Text& line)> sign =
      [](int64_t, int64_t, bool, const Text& line) { return line; };
  /// Whether a user belongs to a group. Others neither hear nor write there.
  std::function<bool(int64_t uid, int64_t group)> isMember = [](int64_t, int64_t) { return true; };
  /// Writes one push to a client: `call` makes it, by one of the send_ functions.
  std::function<void(Client& receiver, const std::function<void(Pusher&)>& call)> deliver;
  /// Another login of the same user takes a client's place.
  std::function<void(Client&)> replace;

  /// A user has logged in, or his connection has ended.
  std::function<void(int64_t uid, bool isPresent)> onPresence;
  /// Stores a new line, whose time it may correct.
  std::function<void(Line&)> keep;

  void Enter(Client& client) { _clients.insert(&client); }
  void Leave(Client& client);
  void LogOut(Client& client);
  /// Takes a line of an earlier run; the oldest of each talk comes first.
  void Restore(const Line& line);
  /// The client whose call is served next.
  void Serve(Client& client) { _caller = &client; }
  std::vector<Client*> Clients(int64_t uid) const;

  /// Whether a user is there without a client.
  std::function<bool(int64_t uid)> isResident = [](int64_t) { return false; };
  /// Hears clients' private messages to a resident.
  std::function<void(int64_t from, int64_t resident, const Text& message)> heard;

  /// A message of the server itself to a user or to everybody in a group.
  void Tell(int64_t channel, const Text& message);
  /// A resident's message to a user or to a group.
  void Say(int64_t resident, int64_t to, bool isGroup, const Text& message);

  bool auth(int32_t project_id, int64_t uid, const Text& auth_token, const Text& version,
            const std::map<Text, Text>& kv) override;
  void add_variable(const std::map<Text, Text>& kv) override;
  int32_t send_msg(int64_t to, int64_t mid, int8_t mtype, const Text& message) override;
  int32_t send_msgs(const Ids& tos, int64_t mid, int8_t mtype, const Text& message) override;
  int32_t send_group_msg(int64_t group_id, int64_t mid, int8_t mtype, const Text& message) override;
  void send_broadcast_group_msg(int64_t group_id, int64_t mid, int8_t mtype, const Text& message) override;
  int64_t join_group(int64_t group_id) override;
  // Groups are the server's: these refuse everybody.
  int64_t create_group(int64_t group_id, const Text& group_name) override;
  void delete_group(int64_t group_id) override;
  void group_changed(int8_t otype, int64_t group_id, const Ids& uids) override;
  void get_p2p_history_msg_new(Lyr::Connection::MsgResultP2P& result,
                               const Lyr::Connection::MsgParamP2P& param_list) override;
  void get_group_history_msg_new(Lyr::Connection::MsgResultGroup& result,
                                 const Lyr::Connection::MsgParamGroup& param_list) override;
  void get_online_users(Ids& result, const Ids& uids) override;
  void get_group_online_users(Ids& result, int64_t group_id) override;

 private:
  using Talk = std::vector<Line>;

  Talk& TalkOf(int64_t from, int64_t to, bool isGroup);
  /// A client that has missed the answer sends its line again, with the time of the first attempt in it. Nobody
  /// needs to hear it twice.
  const Line* FindLine(int64_t from, int64_t to, bool isGroup, const Text& message);

  int64_t Caller() const;
  void RequireMember(int64_t group) const;
  /// The caller's line as others get it. Refuses what he may not write.
  Text Signed(int64_t to, bool isGroup, int8_t mtype, const Text& message) const;
  // Both keep a line, send it, and return its time.
  int32_t Whisper(int64_t from, int64_t to, int64_t mid, const Text& message);
  int32_t Spread(int64_t from, int64_t group, int64_t mid, const Text& message);
  int32_t Note(Line line);
  /// The newest messages before `before` (-1 for all), at most `count`, of the given types, oldest first.
  static std::vector<const Line*> Page(const Talk& talk, int64_t before, int32_t count,
                                       const std::set<int8_t>& types);

  std::set<Client*> _clients;
  Client* _caller = nullptr;
  std::map<std::pair<int64_t, int64_t>, Talk> _privateTalks;  // by both users, the smaller one first
  std::map<int64_t, Talk> _groupTalks;
  int64_t _lastId = 0;
};

}  // namespace server
