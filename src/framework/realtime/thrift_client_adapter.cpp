// Calls of the gate, written into the connection's packet.
#include "framework/realtime/thrift_client_adapter.h"

#include "framework/realtime/common_service.h"
#include "framework/realtime/gate_protocol.h"

namespace Lyr::Rpc::Adapter {

using namespace Connection;

// Members are initialised in the order of their declaration, _client before pkg. The protocol
// therefore gets its copy of the pointer before the move empties the parameter; declaring pkg
// first would hand it an empty one.
TThriftClientAdapter::TThriftClientAdapter(std::shared_ptr<Container::PacketBase> packet)
    : _client(std::make_shared<GateProtocol>(packet)), pkg(std::move(packet)) {}

// Flags, callback and label are single fields of the one packet that all calls share, so the lock
// covers setting them and writing the message. Otherwise two threads could send one call under the
// label and callback of the other. All three are set each time, so nothing carries over from the
// call before.
template <class Send>
int32_t TThriftClientAdapter::Write(int16_t flags, const char* label, Callback cb, Send send) {
  std::lock_guard lock(writeLocker);
  pkg->flags = flags;
  pkg->cb = std::move(cb);
  pkg->CallName = label;
  // Read under the lock and before sending, so the caller gets the number that the packet held for
  // this message, whatever sending does to it.
  const int32_t sequence = pkg->seqNum;
  // Runs before Write returns, which is why the lambdas below may capture their arguments by
  // reference. If it throws, the caller gets no number.
  send();
  return sequence;
}

// For calls with a reply. The label has to be one from the reply table, where it stands beside the
// handlers for the outcome.
template <class Send>
int32_t TThriftClientAdapter::Call(const char* label, Callback cb, Send send) {
  return Write(CommonService::TRANSPORT_CALL, label, std::move(cb), send);
}

// For messages without a reply: the null callback and the empty label also replace what the last
// call left in the packet.
template <class Send>
int32_t TThriftClientAdapter::Note(Send send) {
  return Write(CommonService::TRANSPORT_ONEWAY, "", nullptr, send);
}

// Like the other calls, it returns once the message is written, so a sequence number says nothing
// about success. Whether the gate accepted is known only when AuthCallback or AuthException runs.
int32_t TThriftClientAdapter::auth(int32_t project_id, int64_t uid, Text auth_token, Text version,
                                   Variables kv, Callback cb) {
  return Call("Auth", cb, [&] { _client.send_auth(project_id, uid, auth_token, version, kv); });
}

// Method and label differ here: the message is add_variable, while the outcome goes to
// SetConfigCallback or SetConfigException.
int32_t TThriftClientAdapter::add_variable(Variables kv, Callback cb) {
  return Call("SetConfig", cb, [&] { _client.send_add_variable(kv); });
}

int32_t TThriftClientAdapter::send_msg(int64_t to, int64_t mid, uint8_t mtype, Text message, Callback cb) {
  return Call("Send", cb, [&] { _client.send_send_msg(to, mid, mtype, message); });
}

// One message carries all the receivers, so there is one sequence number and one outcome for the
// whole list.
int32_t TThriftClientAdapter::send_msgs(Ids tos, int64_t mid, uint8_t mtype, Text message, Callback cb) {
  return Call("SendMulti", cb, [&] { _client.send_send_msgs(tos, mid, mtype, message); });
}

int32_t TThriftClientAdapter::send_group_msg(int64_t group_id, int64_t mid, uint8_t mtype, Text message,
                                             Callback cb) {
  return Call("SendGroup", cb, [&] { _client.send_send_group_msg(group_id, mid, mtype, message); });
}

int32_t TThriftClientAdapter::p(Callback cb) {
  return Call("Ping", cb, [&] { _client.send_p(); });
}

int32_t TThriftClientAdapter::bye(Callback cb) {
  return Call("Bye", cb, [&] { _client.send_bye(); });
}

int32_t TThriftClientAdapter::friend_changed(uint8_t otype,
                                             const std::vector<Connection::friendPair>& uid_pair,
                                             Callback cb) {
  return Call("FriendChange", cb, [&] { _client.send_friend_changed(otype, uid_pair); });
}

int32_t TThriftClientAdapter::create_group(int64_t group_id, Text group_name, Callback cb) {
  return Call("GroupCreate", cb, [&] { _client.send_create_group(group_id, group_name); });
}

// The outcome goes to the CreateJoinGroup handlers; those named GroupCreate belong to
// create_group.
int32_t TThriftClientAdapter::join_group(int64_t group_id, Callback cb) {
  return Call("CreateJoinGroup", cb, [&] { _client.send_join_group(group_id); });
}

int32_t TThriftClientAdapter::delete_group(int64_t group_id, Callback cb) {
  return Call("GroupDel", cb, [&] { _client.send_delete_group(group_id); });
}

int32_t TThriftClientAdapter::group_changed(uint8_t otype, int64_t group_id, Ids uids, Callback cb) {
  return Call("GroupChange", cb, [&] { _client.send_group_changed(otype, group_id, uids); });
}

// Answered through the CheckUnread handlers.
int32_t TThriftClientAdapter::check_offline_msg(Callback cb) {
  return Call("CheckUnread", cb, [&] { _client.send_check_offline_msg(); });
}

int32_t TThriftClientAdapter::get_history_msg(const Connection::MsgParam& param_list, Callback cb) {
  return Call("HistoryMsg", cb, [&] { _client.send_get_history_msg(param_list); });
}

int32_t TThriftClientAdapter::get_history_msg_new(const Connection::MsgParamNew& param_list, Callback cb) {
  return Call("HistoryMsgNew", cb, [&] { _client.send_get_history_msg_new(param_list); });
}

// Takes the same parameter type as get_history_msg, so the compiler won't notice if the two are
// mixed up; the message and the label alone keep them apart.
int32_t TThriftClientAdapter::get_p2p_history_msg(const Connection::MsgParam& param_list, Callback cb) {
  return Call("HistoryMsgP2P", cb, [&] { _client.send_get_p2p_history_msg(param_list); });
}

int32_t TThriftClientAdapter::get_p2p_history_msg_new(const Connection::MsgParamP2P& param_list,
                                                      Callback cb) {
  return Call("HistoryMsgP2PNew", cb, [&] { _client.send_get_p2p_history_msg_new(param_list); });
}

int32_t TThriftClientAdapter::get_group_history_msg_new(const Connection::MsgParamGroup& param_list,
                                                        Callback cb) {
  return Call("HistoryMsgGroupNew", cb, [&] { _client.send_get_group_history_msg_new(param_list); });
}

int32_t TThriftClientAdapter::get_online_users(Ids uids, Callback cb) {
  return Call("GetOnlineUsers", cb, [&] { _client.send_get_online_users(uids); });
}

int32_t TThriftClientAdapter::get_group_online_users(int64_t group_id, Callback cb) {
  return Call("GetGroupOnlineUsers", cb, [&] { _client.send_get_group_online_users(group_id); });
}

// Has a reply and handlers of its own, apart from those of send_group_msg, though both take the
// same arguments.
int32_t TThriftClientAdapter::send_broadcast_group_msg(int64_t group_id, int64_t mid, uint8_t mtype,
                                                       Text message, Callback cb) {
  return Call("SendBroadcastGroupMsg", cb,
              [&] { _client.send_send_broadcast_group_msg(group_id, mid, mtype, message); });
}

// Takes no callback and no mid, unlike send_msg. The number returned is that of the frame, and no
// handler will report on it.
int32_t TThriftClientAdapter::send_note(int64_t to, uint8_t mtype, Text message) {
  return Note([&] { _client.send_send_note(to, mtype, message); });
}

int32_t TThriftClientAdapter::send_notes(Ids tos, uint8_t mtype, Text message) {
  return Note([&] { _client.send_send_notes(tos, mtype, message); });
}

// A caller that must learn whether a group message was accepted needs send_group_msg instead.
int32_t TThriftClientAdapter::send_group_note(int64_t group_id, uint8_t mtype, Text message) {
  return Note([&] { _client.send_send_group_note(group_id, mtype, message); });
}

}  // namespace Lyr::Rpc::Adapter
