// The receivers of a call's outcome: for each call one handler of its success and one of its failure.
// Derive from LyrClientCallback and override the pair that the call needs. They run on the receive thread.
#pragma once

#include <cstdint>
#include <vector>

#include "framework/realtime/lyr_client_exception.h"
#include "framework/realtime/lyr_types.h"

namespace Lyr::Rpc {

// Gives a caller's handler object one overridable pair of methods per call, one for its result and
// one for a LyrClientException. The bodies are empty, so a derived class overrides just the pair
// of the call it is passed to, and an outcome it doesn't override is dropped silently. As the
// handlers run on the receive thread, a slow one holds up what arrives after it.
class _LyrClientCallBack {
 public:
  using Exception = const LyrClientException&;
  using Ids = const std::vector<int64_t>&;

  // Lets a handler be deleted through a pointer to this base.
  virtual ~_LyrClientCallBack() = default;

  // Reports the server's decision: false is a refused login, while AuthException tells of a call
  // that failed.
  virtual void AuthCallback(bool) {}
  virtual void AuthException(Exception) {}
  virtual void SetConfigCallback() {}
  virtual void SetConfigException(Exception) {}
  virtual void SendCallback(int32_t) {}
  virtual void SendException(Exception) {}
  virtual void SendMultiCallback(int32_t) {}
  virtual void SendMultiException(Exception) {}
  virtual void SendGroupCallback(int32_t) {}
  virtual void SendGroupException(Exception) {}
  virtual void PingCallback() {}
  virtual void PingException(Exception) {}
  virtual void ByeCallback() {}
  virtual void ByeException(Exception) {}
  virtual void FriendChangeCallback() {}
  virtual void FriendChangeException(Exception) {}
  virtual void GroupCreateCallback(int64_t) {}
  virtual void GroupCreateException(Exception) {}
  virtual void CreateJoinGroupCallback(int64_t) {}
  virtual void CreateJoinGroupException(Exception) {}
  virtual void GroupDelCallback() {}
  virtual void GroupDelException(Exception) {}
  virtual void GroupChangeCallback() {}
  virtual void GroupChangeException(Exception) {}
  // Lists and results come by reference; copy what is needed beyond the call.
  virtual void CheckUnreadCallback(const std::vector<Connection::MsgNum>&) {}
  virtual void CheckUnreadException(Exception) {}
  virtual void HistoryMsgCallback(const Connection::MsgResult&) {}
  virtual void HistoryMsgException(Exception) {}
  virtual void HistoryMsgNewCallback(const Connection::MsgResult&) {}
  virtual void HistoryMsgNewException(Exception) {}
  virtual void HistoryMsgP2PCallback(const Connection::MsgResult&) {}
  virtual void HistoryMsgP2PException(Exception) {}
  virtual void HistoryMsgP2PNewCallback(const Connection::MsgResultP2P&) {}
  virtual void HistoryMsgP2PNewException(Exception) {}
  virtual void HistoryMsgGroupNewCallback(const Connection::MsgResultGroup&) {}
  virtual void HistoryMsgGroupNewException(Exception) {}
  virtual void GetOnlineUsersCallback(Ids) {}
  virtual void GetOnlineUsersException(Exception) {}
  virtual void GetGroupOnlineUsersCallback(Ids) {}
  virtual void GetGroupOnlineUsersException(Exception) {}
  // Carries no value, so being called is itself the sign of success.
  virtual void SendBroadcastGroupMsgCallback() {}
  virtual void SendBroadcastGroupMsgException(Exception) {}
};

class LyrClientCallback : public _LyrClientCallBack {
 public:
  // Does nothing unless overridden; a handler that holds something can let go of it here.
  virtual void Release() {}
};

}  // namespace Lyr::Rpc
