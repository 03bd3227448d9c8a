// Replies of the gate and their handlers.
#include "framework/realtime/reply_table.h"

#include "framework/realtime/lyrGatedService.h"

namespace Lyr::Rpc {
namespace {

using apache::thrift::TApplicationException;
using apache::thrift::protocol::TProtocol;
using Handlers = _LyrClientCallBack;
using namespace Connection;

// The fields that Result has decide at compile time which branches exist. A success that is set
// goes first, then an ex that is set, wrapped for Failure. With neither set, a Result that has a
// success field counts as a broken answer and goes to Failure, while one without it belongs to a
// call that returns nothing, so Success is called without arguments. One handler runs for each
// reply, unless reading it throws before.
template <class Result, auto Success, FailureHandler Failure>
void ReadReply(const ReplyEntry& entry, TProtocol& input, Handlers& callback) {
  Result result;
  result.read(&input);
  // The message is read to its end before a handler is called, so a handler that throws leaves no
  // half-read reply in the input.
  input.readMessageEnd();
  if constexpr (requires { result.success; }) {
    // That the field exists proves nothing: __isset tells whether the reply carried it. Without
    // the check a default value would pass for an answer.
    if (result.__isset.success) {
      return (callback.*Success)(result.success);
    }
  }
  if constexpr (requires { result.ex; }) {
    if (result.__isset.ex) {
      return (callback.*Failure)(LyrClientException(result.ex));
    }
  }
  if constexpr (requires { result.success; }) {
    // For auth the text becomes "auth failed: unknown result", with the method name and not the
    // label.
    const TApplicationException missing(TApplicationException::MISSING_RESULT,
                                        std::string(entry.method) + " failed: unknown result");
    (callback.*Failure)(LyrClientException(missing));
  } else {
    (callback.*Success)();
  }
}

// Failure goes into the row as well as into its reader, so whoever holds the row can report a
// failure to the same handler without a reply to read.
template <class Result, auto Success, FailureHandler Failure>
constexpr ReplyEntry Entry(std::string_view method, std::string_view label) {
  return {method, label, Failure, &ReadReply<Result, Success, Failure>};
}

// The labels are the words that TThriftClientAdapter passes for the same calls: add_variable
// stands here as SetConfig, and so it does there, so change both together. Calls sent through Note
// have no row. All failure handlers share one type, so the compiler doesn't notice when a row
// names that of another call.
constexpr ReplyEntry Table[] = {
    Entry<lyrGatedService_auth_result, &Handlers::AuthCallback, &Handlers::AuthException>("auth", "Auth"),
    Entry<lyrGatedService_add_variable_result, &Handlers::SetConfigCallback, &Handlers::SetConfigException>(
        "add_variable", "SetConfig"),
    Entry<lyrGatedService_send_msg_result, &Handlers::SendCallback, &Handlers::SendException>("send_msg",
                                                                                              "Send"),
    Entry<lyrGatedService_send_msgs_result, &Handlers::SendMultiCallback, &Handlers::SendMultiException>(
        "send_msgs", "SendMulti"),
    Entry<lyrGatedService_send_group_msg_result, &Handlers::SendGroupCallback, &Handlers::SendGroupException>(
        "send_group_msg", "SendGroup"),
    Entry<lyrGatedService_p_result, &Handlers::PingCallback, &Handlers::PingException>("p", "Ping"),
    Entry<lyrGatedService_bye_result, &Handlers::ByeCallback, &Handlers::ByeException>("bye", "Bye"),
    Entry<lyrGatedService_friend_changed_result, &Handlers::FriendChangeCallback,
          &Handlers::FriendChangeException>("friend_changed", "FriendChange"),
    Entry<lyrGatedService_create_group_result, &Handlers::GroupCreateCallback,
          &Handlers::GroupCreateException>("create_group", "GroupCreate"),
    Entry<lyrGatedService_join_group_result, &Handlers::CreateJoinGroupCallback,
          &Handlers::CreateJoinGroupException>("join_group", "CreateJoinGroup"),
    Entry<lyrGatedService_delete_group_result, &Handlers::GroupDelCallback, &Handlers::GroupDelException>(
        "delete_group", "GroupDel"),
    Entry<lyrGatedService_group_changed_result, &Handlers::GroupChangeCallback,
          &Handlers::GroupChangeException>("group_changed", "GroupChange"),
    Entry<lyrGatedService_check_offline_msg_result, &Handlers::CheckUnreadCallback,
          &Handlers::CheckUnreadException>("check_offline_msg", "CheckUnread"),
    Entry<lyrGatedService_get_history_msg_result, &Handlers::HistoryMsgCallback,
          &Handlers::HistoryMsgException>("get_history_msg", "HistoryMsg"),
    Entry<lyrGatedService_get_history_msg_new_result, &Handlers::HistoryMsgNewCallback,
          &Handlers::HistoryMsgNewException>("get_history_msg_new", "HistoryMsgNew"),
    Entry<lyrGatedService_get_p2p_history_msg_result, &Handlers::HistoryMsgP2PCallback,
          &Handlers::HistoryMsgP2PException>("get_p2p_history_msg", "HistoryMsgP2P"),
    Entry<lyrGatedService_get_p2p_history_msg_new_result, &Handlers::HistoryMsgP2PNewCallback,
          &Handlers::HistoryMsgP2PNewException>("get_p2p_history_msg_new", "HistoryMsgP2PNew"),
    Entry<lyrGatedService_get_group_history_msg_new_result, &Handlers::HistoryMsgGroupNewCallback,
          &Handlers::HistoryMsgGroupNewException>("get_group_history_msg_new", "HistoryMsgGroupNew"),
    Entry<lyrGatedService_get_online_users_result, &Handlers::GetOnlineUsersCallback,
          &Handlers::GetOnlineUsersException>("get_online_users", "GetOnlineUsers"),
    Entry<lyrGatedService_get_group_online_users_result, &Handlers::GetGroupOnlineUsersCallback,
          &Handlers::GetGroupOnlineUsersException>("get_group_online_users", "GetGroupOnlineUsers"),
    Entry<lyrGatedService_send_broadcast_group_msg_result, &Handlers::SendBroadcastGroupMsgCallback,
          &Handlers::SendBroadcastGroupMsgException>("send_broadcast_group_msg", "SendBroadcastGroupMsg"),
};

}  // namespace

// The array is constant and has static storage, so the span stays valid for the whole run and
// needs no lock.
std::span<const ReplyEntry> ReplyTable() {
  return Table;
}

}  // namespace Lyr::Rpc
