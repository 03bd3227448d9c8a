// The gate's calls as the application uses them. None waits for its reply: the callback gets it later, on the
// receive thread, or may be absent.
#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "framework/realtime/thrift_client_adapter.h"

namespace Lyr::Rpc::Adapter {

/// All calls return the sequence number of their frame.
class TThriftClientImpl {
 public:
  using Callback = TThriftClientAdapter::Callback;
  using Text = const std::string&;
  using Ids = const std::vector<int64_t>&;
  using Pairs = const std::vector<Connection::friendPair>&;

  /// What `auth` tells about this client: platform, version and build date.
  static const std::string version;

  // Hands its share of `pkg` on to the adapter, through which all calls below go out. The const
  // `settings` rules out assigning one client to another.
  explicit TThriftClientImpl(std::shared_ptr<Container::PacketBase> pkg) : adp(std::move(pkg)) {}

  int32_t Auth(int32_t project_id, int64_t uid, Text auth_token, Callback cb);
  int32_t SetConfig(const std::map<std::string, std::string>& kv, Callback cb) {
    // Goes out on its own and leaves `settings` as it is, so a later Auth doesn't repeat these
    // values.
    return adp.add_variable(kv, cb);
  }
  int32_t Ping(Callback cb) { return adp.p(cb); }
  int32_t Logout(Callback cb) { return adp.bye(cb); }
  int32_t GetOnlineUsers(Ids uids, Callback cb) { return adp.get_online_users(uids, cb); }

  int32_t Send(int64_t to, uint8_t mtype, Text message, Callback cb);
  int32_t SendMulti(Ids tos, uint8_t mtype, Text message, Callback cb);
  int32_t SendGroup(int64_t to, uint8_t mtype, Text message, Callback cb);
  int32_t SendBroadcastGroup(int64_t to, uint8_t mtype, Text message, Callback cb);
  // The three Notify calls take no callback, so the returned sequence number is all that the
  // caller gets. Unlike the Send calls, they pass no message id either.
  int32_t Notify(int64_t to, uint8_t mtype, Text message) { return adp.send_note(to, mtype, message); }
  int32_t NotifyMulti(Ids tos, uint8_t mtype, Text message) { return adp.send_notes(tos, mtype, message); }
  int32_t NotifyGroup(int64_t to, uint8_t mtype, Text message) {
    return adp.send_group_note(to, mtype, message);
  }

  // Adding and removing share one call of the gate, told apart by the first argument: 1 here, 2 in
  // FriendRemove. GroupJoin and GroupLeave work the same way.
  int32_t FriendAdd(Pairs uid_pair, Callback cb) { return adp.friend_changed(Add, uid_pair, cb); }
  int32_t FriendRemove(Pairs uid_pair, Callback cb) { return adp.friend_changed(Remove, uid_pair, cb); }
  // Without a number from the caller, 0 goes out in its place.
  int32_t GroupCreate(Callback cb) { return GroupCreate(0, cb); }
  // The empty text is a fixed argument that callers can't set.
  int32_t GroupCreate(int64_t group_id, Callback cb) { return adp.create_group(group_id, "", cb); }
  int32_t GroupDel(int64_t group_id, Callback cb) { return adp.delete_group(group_id, cb); }
  int32_t GroupJoin(int64_t group_id, Ids uids, Callback cb) {
    return adp.group_changed(Add, group_id, uids, cb);
  }
  int32_t GroupLeave(int64_t group_id, Ids uids, Callback cb) {
    return adp.group_changed(Remove, group_id, uids, cb);
  }
  // Sends join_group alone: no create_group goes before it, and no users are named, as they are in
  // GroupJoin.
  int32_t GroupCreateJoin(int64_t group_id, Callback cb) { return adp.join_group(group_id, cb); }
  int32_t GetGroupOnlineUsers(int64_t group_id, Callback cb) {
    return adp.get_group_online_users(group_id, cb);
  }

  int32_t CheckUnread(Callback cb) { return adp.check_offline_msg(cb); }
  // HistoryMsgP2P takes the same record type, so the compiler won't notice when one of the two is
  // called in place of the other.
  int32_t HistoryMsg(const Connection::MsgParam& param, Callback cb) {
    return adp.get_history_msg(param, cb);
  }
  int32_t HistoryMsgNew(const Connection::MsgParamNew& param, Callback cb) {
    return adp.get_history_msg_new(param, cb);
  }
  int32_t HistoryMsgP2P(const Connection::MsgParam& param, Callback cb) {
    return adp.get_p2p_history_msg(param, cb);
  }
  int32_t HistoryMsgP2PNew(const Connection::MsgParamP2P& param, Callback cb) {
    return adp.get_p2p_history_msg_new(param, cb);
  }
  int32_t HistoryMsgGroupNew(const Connection::MsgParamGroup& param, Callback cb) {
    return adp.get_group_history_msg_new(param, cb);
  }

 private:
  // Kinds of change of friends and groups.
  static constexpr uint8_t Add = 1;
  // Both numbers are sent as the first argument of friend_changed and group_changed, so they must
  // stay in step with what the gate expects.
  static constexpr uint8_t Remove = 2;

  // Const and without an initial value, so it stays empty for the client's whole life.
  const std::map<std::string, std::string> settings;
  TThriftClientAdapter adp;
};

}  // namespace Lyr::Rpc::Adapter
