// The sending end of the gate's calls: each writes its message into the connection's packet and goes on at
// once. The outcome reaches the handlers of the given callback later. Safe from any thread.
#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <vector>

#include "framework/realtime/lyrGatedService.h"
#include "framework/realtime/lyr_client_callback.h"
#include "framework/realtime/packet_base.h"

namespace Lyr::Rpc::Adapter {

/// All calls return the sequence number of their frame.
class TThriftClientAdapter {
 public:
  using Callback = std::shared_ptr<_LyrClientCallBack>;
  using Text = const std::string&;
  using Ids = const std::vector<int64_t>&;
  using Variables = const std::map<std::string, std::string>&;

  explicit TThriftClientAdapter(std::shared_ptr<Container::PacketBase> packet);

  int32_t auth(int32_t project_id, int64_t uid, Text auth_token, Text version, Variables kv,
               Callback cb = {});
  int32_t add_variable(Variables kv, Callback cb = {});
  int32_t send_msg(int64_t to, int64_t mid, uint8_t mtype, Text message, Callback cb = {});
  int32_t send_msgs(Ids tos, int64_t mid, uint8_t mtype, Text message, Callback cb = {});
  int32_t send_group_msg(int64_t group_id, int64_t mid, uint8_t mtype, Text message, Callback cb = {});
  int32_t p(Callback cb = {});
  int32_t bye(Callback cb = {});
  int32_t friend_changed(uint8_t otype, const std::vector<Connection::friendPair>& uid_pair,
                         Callback cb = {});
  int32_t create_group(int64_t group_id, Text group_name, Callback cb = {});
  int32_t join_group(int64_t group_id, Callback cb = {});
  int32_t delete_group(int64_t group_id, Callback cb = {});
  int32_t group_changed(uint8_t otype, int64_t group_id, Ids uids, Callback cb = {});
  int32_t check_offline_msg(Callback cb = {});
  int32_t get_history_msg(const Connection::MsgParam& param_list, Callback cb = {});
  int32_t get_history_msg_new(const Connection::MsgParamNew& param_list, Callback cb = {});
  int32_t get_p2p_history_msg(const Connection::MsgParam& param_list, Callback cb = {});
  int32_t get_p2p_history_msg_new(const Connection::MsgParamP2P& param_list, Callback cb = {});
  int32_t get_group_history_msg_new(const Connection::MsgParamGroup& param_list, Callback cb = {});
  int32_t get_online_users(Ids uids, Callback cb = {});
  int32_t get_group_online_users(int64_t group_id, Callback cb = {});
  int32_t send_broadcast_group_msg(int64_t group_id, int64_t mid, uint8_t mtype, Text message,
                                   Callback cb = {});

  // Nobody answers these.
  int32_t send_note(int64_t to, uint8_t mtype, Text message);
  int32_t send_notes(Ids tos, uint8_t mtype, Text message);
  int32_t send_group_note(int64_t group_id, uint8_t mtype, Text message);

 private:
  /// Writes one message by `send`, marked with what the packet needs to pair its reply.
  template <class Send>
  int32_t Write(int16_t flags, const char* label, Callback cb, Send send);
  template <class Send>
  int32_t Call(const char* label, Callback cb, Send send);
  template <class Send>
  int32_t Note(Send send);

  Connection::lyrGatedServiceClient _client;
  std::mutex writeLocker;
  std::shared_ptr<Container::PacketBase> pkg;
};

}  // namespace Lyr::Rpc::Adapter
