// Messages, groups and presence of the local gate.
#include "server/realtime/message_room.h"

#include <algorithm>
#include <charconv>
#include <chrono>

namespace server {
namespace {

using namespace Lyr::Connection;

// Keeps the connected clients and the latest lines of each talk, and answers the Thrift calls that
// the gate passes in. Caller turns the connection being served into a user, or refuses the call. A
// player's line goes through Signed, then FindLine catches repeats, then Whisper or Spread notes
// it and pushes it to the receivers through deliver. Who may log in, write or read a group is
// decided by callbacks. Nothing here locks, so all calls must come from one thread.
constexpr int32_t NotLoggedIn = 401;
constexpr int32_t BadVariable = 402;
constexpr int32_t Silenced = 403;
constexpr int32_t NoMember = 404;
constexpr int32_t NotAllowed = 405;
constexpr int32_t TooMany = 406;

/// Clients take messages of all other types for the server's.
constexpr int8_t ChatType = 100;
constexpr size_t MostUsers = 1000;  // that one call may name

int32_t Seconds() {
  return static_cast<int32_t>(std::chrono::system_clock::to_time_t(std::chrono::system_clock::now()));
}

[[noreturn]] void Refuse(int32_t code, const std::string& reason) {
  lyrGatedException problem;
  problem.__set_code(code);
  problem.__set_reason(reason);
  throw problem;
}

// Duplicates count as well: 1000 entries pass, 1001 are refused.
void RequireFew(const std::vector<int64_t>& uids) {
  if (uids.size() > MostUsers) {
    Refuse(TooMany, "too many users at once");
  }
}

// The histories of two people and of a group are sent alike, in records of their own.
template <class Line, class Content>
void Fill(Content& content, const Line& line) {
  // For optional fields the setters also mark them as present; without that Thrift wouldn't write
  // them.
  content.__set_id(line.id);
  content.__set_mid(line.mid);
  content.__set_mtype(line.type);
  content.__set_msg(line.text);
  content.__set_mtime(line.time);
}
template <class Result, class Content>
void FillHistory(Result& result, const std::vector<Content>& messages) {
  result.__set_num(static_cast<int32_t>(messages.size()));
  result.__set_last_id(messages.empty() ? 0 : messages.front().id);
  result.__set_msgs(messages);
}

}  // namespace

// Returns a list of its own, so callers may log clients out while they walk it. For 0 it would
// find those who aren't logged in.
std::vector<MessageRoom::Client*> MessageRoom::Clients(int64_t uid) const {
  std::vector<Client*> found;
  std::copy_if(_clients.begin(), _clients.end(), std::back_inserter(found),
               [uid](const Client* client) { return client->uid == uid; });
  return found;
}

void MessageRoom::Leave(Client& client) {
  LogOut(client);
  _clients.erase(&client);
}

// The uid is cleared first, so a client that is replaced and later leaves is reported absent only
// once.
void MessageRoom::LogOut(Client& client) {
  if (const int64_t uid = std::exchange(client.uid, 0); uid != 0 && onPresence) {
    onPresence(uid, false);
  }
}

int64_t MessageRoom::Caller() const {
  if (_caller == nullptr || _caller->uid == 0) {
    Refuse(NotLoggedIn, "log in first");
  }
  return _caller->uid;
}

// The type is checked before sign is asked, so only chat lines reach it. What sign returns, not
// what the client sent, is what gets kept and passed on.
MessageRoom::Text MessageRoom::Signed(int64_t to, bool isGroup, int8_t mtype, const Text& message) const {
  const int64_t from = Caller();
  if (isSilenced(from)) {
    Refuse(Silenced, "a moderator has silenced you");
  }
  const auto line = mtype == ChatType ? sign(from, to, isGroup, message) : std::nullopt;
  if (!line) {
    Refuse(NotAllowed, "this is no line for a chat");
  }
  return *line;
}

void MessageRoom::RequireMember(int64_t group) const {
  if (!isMember(Caller(), group)) {
    Refuse(NoMember, "you are not in this group");
  }
}

// These messages aren't noted, so they appear in no history. All receivers get the same mid.
void MessageRoom::Tell(int64_t channel, const Text& message) {
  constexpr int8_t ServerPush = 120;
  const int64_t mid = ++_lastId;
  for (Client* client : _clients) {
    if (client->uid == channel) {
      deliver(*client, [&](Pusher& gate) { gate.send_push_msg(0, ServerPush, message, mid, Seconds()); });
    } else if (client->groups.contains(channel)) {
      deliver(*client, [&](Pusher& gate) {
        gate.send_push_group_msg(channel, 0, ServerPush, message, mid, Seconds());
      });
    }
  }
}

void MessageRoom::Say(int64_t resident, int64_t to, bool isGroup, const Text& message) {
  // A resident doesn't repeat himself while the same text is still among the kept lines of that
  // talk.
  if (!isSilenced(resident) && !FindLine(resident, to, isGroup, message)) {
    // Note takes a further id for the line itself: after 40, the mid is 41 and the line's id 42.
    const int64_t mid = ++_lastId;
    isGroup ? Spread(resident, to, mid, message) : Whisper(resident, to, mid, message);
  }
}

bool MessageRoom::auth(int32_t, int64_t uid, const Text& token, const Text&, const std::map<Text, Text>&) {
  // 0 marks a client without a login, so nobody can log in as 0.
  if (uid == 0 || !accepts(uid, token)) {
    return false;
  }
  for (Client* other : Clients(uid)) {
    // The caller may log in again on the same connection without being kicked out.
    if (other != _caller) {
      replace(*other);
    }
  }
  // Reports the absence of whoever was logged in here before. Presence is reported last, so that
  // the same user ends up present after his older connections were replaced.
  LogOut(*_caller);
  _caller->uid = uid;
  if (onPresence) {
    onPresence(uid, true);
  }
  return true;
}

void MessageRoom::add_variable(const std::map<Text, Text>& kv) {
  // Called only to refuse a client that isn't logged in.
  Caller();
  for (const auto& [name, value] : kv) {
    int64_t group = 0;
    // Each value must start with a number other than 0, even under a name that is ignored below.
    // Entries handled before a refused one stay in effect.
    if (std::from_chars(value.data(), value.data() + value.size(), group).ec != std::errc() || group == 0) {
      Refuse(BadVariable, "no such room: " + value);
    }
    if (name == "enter_room") {
      RequireMember(group);
      _caller->groups.insert(group);
    } else if (name == "leave_room") {
      _caller->groups.erase(group);
    }
  }
}

MessageRoom::Talk& MessageRoom::TalkOf(int64_t from, int64_t to, bool isGroup) {
  // Both directions of a private talk share one key: 7 to 3 and 3 to 7 both give (3, 7). A missing
  // talk is created empty.
  return isGroup ? _groupTalks[to] : _privateTalks[std::minmax(from, to)];
}

// Compares the sender too, since a talk holds the lines of both sides. The pointer is good only
// until the talk changes.
const MessageRoom::Line* MessageRoom::FindLine(int64_t from, int64_t to, bool isGroup, const Text& message) {
  const Talk& talk = TalkOf(from, to, isGroup);
  const auto found =
      std::ranges::find_if(talk, [&](const Line& line) { return line.from == from && line.text == message; });
  return found == talk.end() ? nullptr : &*found;
}

// Appends, so lines must be restored from old to new; beyond KeptLines the oldest goes. Raising
// _lastId keeps a restored id from being given out again.
void MessageRoom::Restore(const Line& line) {
  Talk& talk = TalkOf(line.from, line.to, line.isGroup);
  talk.push_back(line);
  if (talk.size() > KeptLines) {
    talk.erase(talk.begin());
  }
  _lastId = std::max(_lastId, line.id);
}

int32_t MessageRoom::Note(Line line) {
  line.id = ++_lastId;
  line.type = ChatType;
  line.time = Seconds();
  if (keep) {
    // Gets the line by reference before it is stored, so whatever keep changes also shows in the
    // history.
    keep(line);
  }
  Restore(line);
  return line.time;
}

int32_t MessageRoom::Whisper(int64_t from, int64_t to, int64_t mid, const Text& message) {
  // Noted even when the receiver is away, so that he finds it in the history later.
  const int32_t time = Note({.from = from, .to = to, .isGroup = false, .mid = mid, .text = message});
  for (Client* client : Clients(to)) {
    deliver(*client, [&](Pusher& gate) { gate.send_push_msg(from, ChatType, message, mid, time); });
  }
  return time;
}

int32_t MessageRoom::Spread(int64_t from, int64_t group, int64_t mid, const Text& message) {
  const int32_t time = Note({.from = from, .to = group, .isGroup = true, .mid = mid, .text = message});
  for (Client* client : _clients) {
    if (client->uid == from || !client->groups.contains(group)) {
      continue;
    }
    // Having entered the group isn't enough: membership is asked again for each line, so somebody
    // removed since then gets nothing more.
    if (isMember(client->uid, group)) {
      deliver(*client,
              [&](Pusher& gate) { gate.send_push_group_msg(group, from, ChatType, message, mid, time); });
    } else {  // he was one when he came
      client->groups.erase(group);
    }
  }
  return time;
}

int32_t MessageRoom::send_msg(int64_t to, int64_t mid, int8_t mtype, const Text& message) {
  const Text line = Signed(to, false, mtype, message);
  // A client that sends a line again gets the time of the first one, and nothing is delivered
  // twice. The signed text is compared, as that is what talks hold.
  if (const Line* known = FindLine(Caller(), to, false, line)) {
    return known->time;
  }
  const int32_t time = Whisper(Caller(), to, mid, line);
  if (heard && isResident(to)) {
    heard(Caller(), to, line);
  }
  return time;
}

int32_t MessageRoom::send_msgs(const Ids& tos, int64_t mid, int8_t mtype, const Text& message) {
  RequireFew(tos);
  // The set drops duplicates and goes through the receivers in ascending order. When one is
  // refused, those before him already have the line.
  for (const int64_t to : std::set(tos.begin(), tos.end())) {
    send_msg(to, mid, mtype, message);
  }
  return Seconds();
}

int32_t MessageRoom::send_group_msg(int64_t group, int64_t mid, int8_t mtype, const Text& message) {
  RequireMember(group);
  const Text line = Signed(group, true, mtype, message);
  const Line* known = FindLine(Caller(), group, true, line);
  return known ? known->time : Spread(Caller(), group, mid, line);
}

void MessageRoom::send_broadcast_group_msg(int64_t group, int64_t mid, int8_t mtype, const Text& message) {
  send_group_msg(group, mid, mtype, message);
}

int64_t MessageRoom::join_group(int64_t group) {
  RequireMember(group);
  _caller->groups.insert(group);
  return group;
}

int64_t MessageRoom::create_group(int64_t, const Text&) {
  Refuse(NotAllowed, "only the server makes groups");
}

void MessageRoom::delete_group(int64_t) {
  Refuse(NotAllowed, "only the server closes groups");
}

void MessageRoom::group_changed(int8_t, int64_t, const Ids&) {
  Refuse(NotAllowed, "only the server changes groups");
}

std::vector<const MessageRoom::Line*> MessageRoom::Page(const Talk& talk, int64_t before, int32_t count,
                                                        const std::set<int8_t>& types) {
  std::vector<const Line*> page;
  for (auto message = talk.rbegin(); message != talk.rend() && page.size() < static_cast<size_t>(count);
       ++message) {
    if ((before < 0 || message->id < before) && (types.empty() || types.contains(message->type))) {
      page.push_back(&*message);
    }
  }
  std::reverse(page.begin(), page.end());
  return page;
}

void MessageRoom::get_p2p_history_msg_new(MsgResultP2P& result, const MsgParamP2P& asked) {
  const int64_t self = Caller();
  static const Talk none;
  // Uses find, so that asking about a stranger doesn't create an empty talk.
  const auto found = _privateTalks.find(std::minmax(self, asked.from_uid));
  const Talk& talk = found == _privateTalks.end() ? none : found->second;
  std::vector<MsgContentP2P> messages;
  // A negative num becomes 0 here; cast to size_t in Page it would be a huge count.
  for (const Line* message : Page(talk, asked.local_id, std::max(asked.num, 0), asked.mtypes)) {
    MsgContentP2P& content = messages.emplace_back();
    content.__set_other_uid(asked.from_uid);
    // 1 marks the asker's own lines, 2 those of the other.
    content.__set_direction(message->from == self ? 1 : 2);
    Fill(content, *message);
  }
  FillHistory(result, messages);
}

void MessageRoom::get_group_history_msg_new(MsgResultGroup& result, const MsgParamGroup& asked) {
  // Must come before the lookup below, which creates a talk for an unknown group.
  RequireMember(asked.group_id);
  std::vector<MsgContentGroup> messages;
  for (const Line* message :
       Page(_groupTalks[asked.group_id], asked.last_id, std::max(asked.num, 0), asked.mtypes)) {
    MsgContentGroup& content = messages.emplace_back();
    content.__set_from_uid(message->from);
    Fill(content, *message);
  }
  FillHistory(result, messages);
}

// Leaves out 0, which clients without a login carry. Residents count as online without any
// connection.
void MessageRoom::get_online_users(Ids& result, const Ids& uids) {
  RequireFew(uids);
  std::copy_if(uids.begin(), uids.end(), std::back_inserter(result),
               [this](int64_t uid) { return uid != 0 && (!Clients(uid).empty() || isResident(uid)); });
}

// Lists those who have entered the group on their connection; a member who is online but hasn't
// entered is missing.
void MessageRoom::get_group_online_users(Ids& result, int64_t group) {
  RequireMember(group);
  for (const Client* client : _clients) {
    if (client->groups.contains(group)) {
      result.push_back(client->uid);
    }
  }
}

}  // namespace server
