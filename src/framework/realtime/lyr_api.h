// The client's whole view of the real-time messaging service: connect, talk to a user or a group, hear what
// arrives.
//
// Everything returns at once; outcomes come through callbacks and events, mostly on the service's own
// threads. The connector of the service layer drives it and brings what it hears to the main thread.
#pragma once

#include <atomic>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <vector>

#include "framework/core/brim_object.h"
#include "framework/realtime/listener_list.h"

namespace Lyr {

namespace Connection {
class MsgNum;
}
namespace Rpc {
class TDispatchClient;
class TLyrClient;
}  // namespace Rpc

enum class LyrState { Unconnected, Dispatching, Connecting, Connected, Authenticating, Ready };

enum class LyrError {
  DispatchError,
  SocketConnectionError,
  LyrConnectionError,
  AuthError,
  InvalidOperationError,
  SendError,
  SetConfigError,
  GetGroupHistoryError,
  GetP2pHistoryError,
  CheckUnreadError,
};
const char* ToText(LyrError error);

enum class LyrDisconnectionReason {
  DispatchFailure,
  ClientDisconnection,
  LyrConnectionFailure,
  LyrAuthFailure,
  SocketConnectionFailure,
  LyrConnectionClosed,
};
const char* ToText(LyrDisconnectionReason reason);

namespace LyrConstants {
constexpr uint8_t MTYPE_CHAT = 100;
constexpr uint8_t MTYPE_PUSH = 120;
constexpr int32_t SOCKET_CONNECTION_TIMEOUT = 20;  // seconds
// Milliseconds.
constexpr int32_t SOCKET_TIMEOUT = 4000;
constexpr int32_t PING_INTERVAL = 5000;
constexpr int32_t MAX_RECEIVE_INTERVAL = 10000;
}  // namespace LyrConstants

class ILyrApi : public virtual IObject {
 public:
  using SendCallback = Delegate<void(bool)>;

  /// A text and its type: MTYPE_CHAT when a player has sent it, who must not be taken for the server.
  ListenerList<const std::string&, uint8_t> OnReceived;
  ListenerList<> OnConnected;
  ListenerList<LyrDisconnectionReason> OnDisconnected;
  ListenerList<LyrError> OnError;
  /// Called before the state drops to Unconnected.
  ListenerList<> OnKickedOut;

  virtual LyrState State() const = 0;
  /// Ends an earlier connection first. With `direct`, host and port are the gate's own, else the dispatch
  /// service's.
  virtual void Connect(const std::string& dispatcherHost, int32_t dispatcherPort, int32_t projectId,
                       int64_t channelId, const std::string& token, bool direct) = 0;
  virtual void Disconnect() = 0;

  // All of these do nothing, and call nothing, while there is no connection.
  virtual void Send(int64_t id, const std::string& data, SendCallback callback) = 0;
  virtual void SendGroup(int64_t id, const std::string& data, SendCallback callback) = 0;
  virtual void JoinGroup(int64_t id, SendCallback callback) = 0;
  virtual void LeaveGroup(int64_t id, SendCallback callback) = 0;
  /// Stored messages before `offset` (-1: the newest) reach OnReceived by their time, then the callback.
  virtual void GetP2pHistory(int64_t id, uint8_t mtype, int64_t offset, int32_t count,
                             Delegate<void(bool, int64_t)> callback) = 0;
  virtual void GetGroupHistory(int64_t id, uint8_t mtype, int64_t offset, int32_t count,
                               SendCallback callback) = 0;
  virtual void GetOnlineUsers(const std::vector<int64_t>& uids,
                              Delegate<void(const std::vector<int64_t>&)> callback) = 0;

  /// False unless the connection is ready and something has arrived lately. A silent connection ends here.
  virtual bool CheckAlive() = 0;
};

/// Held by a shared_ptr, which its threads ask whether it still lives.
class LyrApi : public BrimObject, public ILyrApi {
 public:
  void Release() override;

  LyrState State() const override { return _state; }
  void Connect(const std::string& dispatcherHost, int32_t dispatcherPort, int32_t projectId,
               int64_t channelId, const std::string& token, bool direct) override;
  void Disconnect() override;
  void Send(int64_t id, const std::string& data, SendCallback callback) override;
  void SendGroup(int64_t id, const std::string& data, SendCallback callback) override;
  void JoinGroup(int64_t id, SendCallback callback) override;
  void LeaveGroup(int64_t id, SendCallback callback) override;
  void GetP2pHistory(int64_t id, uint8_t mtype, int64_t offset, int32_t count,
                     Delegate<void(bool, int64_t)> callback) override;
  void GetGroupHistory(int64_t id, uint8_t mtype, int64_t offset, int32_t count,
                       SendCallback callback) override;
  void GetOnlineUsers(const std::vector<int64_t>& uids,
                      Delegate<void(const std::vector<int64_t>&)> callback) override;
  bool CheckAlive() override;
  /// Unread counts; no list on failure.
  void CheckOfflineMsg(Delegate<void(bool, const std::vector<Connection::MsgNum>*)> callback);

  /// Logs in on the open connection.
  virtual void Auth();

 private:
  class LyrProcessor;

  /// Each Connect has a number. What the threads of an old one still bring is known by it and ignored.
  using Attempt = int;

  void DispatchGateServer(Attempt attempt, Rpc::TDispatchClient& dispatcher, const std::string& host,
                          int32_t port);
  void InternalConnect(Attempt attempt, const std::string& gateServer, int32_t port);
  void AsyncConnectCallback(Attempt attempt, bool success, const std::string& message);
  /// False when the attempt had been ended already.
  bool AuthCallback(Attempt attempt, bool success);
  void OnDisconnect(Attempt attempt, LyrDisconnectionReason reason);
  void OnKickOut(Attempt attempt);
  void InternalDisconnect(Attempt attempt, LyrDisconnectionReason reason);
  void FireOnDisconnectedEvent(LyrDisconnectionReason reason);
  void SetGroup(const char* command, int64_t id, SendCallback callback);

  Attempt CurrentAttempt() const;
  bool IsRunning(Attempt attempt) const;
  /// Moves a running attempt on; false when it isn't the current one.
  bool Enter(Attempt attempt, LyrState state);
  /// True for the first thread that comes to end this attempt: only that one reports it.
  bool BeginEnd(Attempt attempt);
  void Reset(Attempt attempt);
  std::shared_ptr<Rpc::TLyrClient> Client() const;

  std::atomic<LyrState> _state = LyrState::Unconnected;

  mutable std::mutex _lock;  // of everything below; no handler runs under it
  Attempt _attempt = 0;
  bool _isEnding = false;
  std::shared_ptr<Rpc::TLyrClient> _lyrClient;
  std::shared_ptr<LyrProcessor> _lyrProcessor;
  std::shared_ptr<Rpc::TDispatchClient> _dispatchWorker;
  std::string _token;
  int32_t _projectId = 0;
  int64_t _channelId = 0;
};

}  // namespace Lyr
