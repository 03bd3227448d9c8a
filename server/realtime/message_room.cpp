// Messages, groups and presence of the local gate.
#include "server/realtime/message_room.h"

#include <algorithm>
#include <charconv>
#include <chrono>

namespace server {
namespace {

using namespace Lyr::Connection;

constexpr int32_t NotLoggedIn = 401;
constexpr int32_t BadVariable = 402;
constexpr int32_t Silenced = 403;
constexpr int32_t NoMember = 404;

int32_t Seconds() {
  return static_cast<int32_t>(std::chrono::system_clock::to_time_t(std::chrono::system_clock::now()));
}

[[noreturn]] void Refuse(int32_t code, const std::string& reason) {
  lyrGatedException problem;
  problem.__set_code(code);
  problem.__set_reason(reason);
  throw problem;
}

// The histories of two people and of a group are sent alike, in records of their own.
template <class Line, class Content>
void Fill(Content& content, const Line& line) {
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

int64_t MessageRoom::Writer() const {
  const int64_t uid = Caller();
  if (isSilenced(uid)) {
    Refuse(Silenced, "a moderator has silenced you");
  }
  return uid;
}

void MessageRoom::RequireMember(int64_t group) const {
  if (!isMember(Caller(), group)) {
    Refuse(NoMember, "you are not in this group");
  }
}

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
  constexpr int8_t ChatType = 100;
  if (isSilenced(resident)) {
    return;
  }
  Client speaker{.uid = resident};
  Client* const before = std::exchange(_caller, &speaker);
  const int64_t mid = ++_lastId;
  if (isGroup) {
    Spread(to, mid, ChatType, message);
  } else {
    send_msg(to, mid, ChatType, message);
  }
  _caller = before;
}

bool MessageRoom::auth(int32_t, int64_t uid, const Text& token, const Text&, const std::map<Text, Text>&) {
  if (uid == 0 || !accepts(uid, token)) {
    return false;
  }
  for (Client* other : Clients(uid)) {
    if (other != _caller) {
      replace(*other);
    }
  }
  LogOut(*_caller);
  _caller->uid = uid;
  if (onPresence) {
    onPresence(uid, true);
  }
  return true;
}

void MessageRoom::add_variable(const std::map<Text, Text>& kv) {
  Caller();
  for (const auto& [name, value] : kv) {
    int64_t group = 0;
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

void MessageRoom::Restore(const Line& line) {
  Talk& talk = line.isGroup ? _groupTalks[line.to] : _privateTalks[std::minmax(line.from, line.to)];
  talk.push_back(line);
  if (talk.size() > KeptLines) {
    talk.erase(talk.begin());
  }
  _lastId = std::max(_lastId, line.id);
}

int32_t MessageRoom::Note(int64_t to, bool isGroup, int64_t mid, int8_t mtype, const Text& message) {
  Line line{++_lastId, Caller(), to, isGroup, mid, mtype, message, Seconds()};
  if (keep) {
    keep(line);
  }
  Restore(line);
  return line.time;
}

int32_t MessageRoom::send_msg(int64_t to, int64_t mid, int8_t mtype, const Text& message) {
  const int64_t from = Writer();
  const int32_t time = Note(to, false, mid, mtype, message);
  for (Client* client : Clients(to)) {
    deliver(*client, [&](Pusher& gate) { gate.send_push_msg(from, mtype, message, mid, time); });
  }
  const bool isClient = _clients.contains(_caller);  // and nobody for whom the server speaks
  if (heard && isClient && isResident(to)) {
    heard(from, to, message);
  }
  return time;
}

int32_t MessageRoom::send_msgs(const Ids& tos, int64_t mid, int8_t mtype, const Text& message) {
  for (const int64_t to : tos) {
    send_msg(to, mid, mtype, message);
  }
  return Seconds();
}

int32_t MessageRoom::send_group_msg(int64_t group, int64_t mid, int8_t mtype, const Text& message) {
  Writer();
  RequireMember(group);
  return Spread(group, mid, mtype, message);
}

int32_t MessageRoom::Spread(int64_t group, int64_t mid, int8_t mtype, const Text& message) {
  const int64_t from = Caller();
  const int32_t time = Note(group, true, mid, mtype, message);
  for (Client* client : _clients) {
    if (client->uid != from && client->groups.contains(group)) {
      deliver(*client,
              [&](Pusher& gate) { gate.send_push_group_msg(group, from, mtype, message, mid, time); });
    }
  }
  return time;
}

void MessageRoom::send_broadcast_group_msg(int64_t group, int64_t mid, int8_t mtype, const Text& message) {
  send_group_msg(group, mid, mtype, message);
}

void MessageRoom::send_note(int64_t to, int8_t mtype, const Text& message) {
  const int64_t from = Caller();
  for (Client* client : Clients(to)) {
    deliver(*client, [&](Pusher& gate) { gate.send_push_note(mtype, from, message, Seconds()); });
  }
}

void MessageRoom::send_notes(const Ids& tos, int8_t mtype, const Text& message) {
  for (const int64_t to : tos) {
    send_note(to, mtype, message);
  }
}

void MessageRoom::send_group_note(int64_t group, int8_t mtype, const Text& message) {
  const int64_t from = Caller();
  RequireMember(group);
  for (Client* client : _clients) {
    if (client != _caller && client->groups.contains(group)) {
      deliver(*client,
              [&](Pusher& gate) { gate.send_push_group_note(mtype, group, from, message, Seconds()); });
    }
  }
}

int64_t MessageRoom::create_group(int64_t group, const Text&) {
  Caller();
  return group != 0 ? group : ++_lastId;
}

int64_t MessageRoom::join_group(int64_t group) {
  RequireMember(group);
  _caller->groups.insert(group);
  return group;
}

void MessageRoom::delete_group(int64_t group) {
  Caller();
  _groupTalks.erase(group);
  for (Client* client : _clients) {
    client->groups.erase(group);
  }
}

void MessageRoom::group_changed(int8_t otype, int64_t group, const Ids& uids) {
  Caller();
  for (const int64_t uid : uids) {
    for (Client* client : Clients(uid)) {
      if (otype == 1) {
        client->groups.insert(group);
      } else {
        client->groups.erase(group);
      }
    }
  }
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
  const Talk& talk = _privateTalks[std::minmax(self, asked.from_uid)];
  std::vector<MsgContentP2P> messages;
  for (const Line* message : Page(talk, asked.local_id, std::max(asked.num, 0), asked.mtypes)) {
    MsgContentP2P& content = messages.emplace_back();
    content.__set_other_uid(asked.from_uid);
    content.__set_direction(message->from == self ? 1 : 2);
    Fill(content, *message);
  }
  FillHistory(result, messages);
}

void MessageRoom::get_group_history_msg_new(MsgResultGroup& result, const MsgParamGroup& asked) {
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

void MessageRoom::get_online_users(Ids& result, const Ids& uids) {
  std::copy_if(uids.begin(), uids.end(), std::back_inserter(result),
               [this](int64_t uid) { return uid != 0 && (!Clients(uid).empty() || isResident(uid)); });
}

void MessageRoom::get_group_online_users(Ids& result, int64_t group) {
  for (const Client* client : _clients) {
    if (client->groups.contains(group)) {
      result.push_back(client->uid);
    }
  }
}

}  // namespace server
