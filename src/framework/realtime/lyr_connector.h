// Keeps the one connection to the real-time service up for as long as the game asks for it: tries again when
// a strategy says so, tells the game about the connection's life, and brings everything to the main thread.
#pragma once

#include <atomic>
#include <cstdint>
#include <deque>
#include <functional>
#include <memory>
#include <mutex>
#include <string>
#include <vector>

#include "framework/core/brim_object.h"
#include "framework/core/state_machine.h"
#include "framework/core/ticker.h"
#include "framework/realtime/lyr_api.h"
#include "framework/service/network_agent.h"

namespace Brimwork {

/// When to connect, when to give up, and what to do with received texts.
class ILyrConnectStrategy {
 public:
  enum class ConnectOperation { Connect, HoldOn, Break };

  virtual ~ILyrConnectStrategy() = default;
  /// Starts counting afresh.
  virtual void Reset() = 0;
  /// Asked in every tick while connecting; `dt` in seconds.
  virtual ConnectOperation GetConnectOperation(float dt) = 0;
  /// An attempt has failed. Comes from any thread.
  virtual void OnError() = 0;
  /// One text of the server, in order, on the main thread.
  virtual void ProcessResponse(const std::string& received) = 0;
  /// One text that a player has sent.
  virtual void ProcessChat(const std::string& received) = 0;
};

class LyrConnector : public BrimObject {
 public:
  using ConnectOperation = ILyrConnectStrategy::ConnectOperation;
  using Listener = Delegate<void()>;
  using Action = std::function<void()>;

  /// `receivedCallback` gets every received text and its type, on the thread that received it; `onMainThread`
  /// runs an action on the main thread, after all texts that came before it.
  LyrConnector(std::shared_ptr<INetworkAgent> networkAgent,
               Delegate<void(const std::string&, uint8_t)> receivedCallback,
               Delegate<void(Action)> onMainThread);
  ~LyrConnector() override;
  /// Listens to the real-time API; once, after construction.
  void Initialize();
  void Release() override;

  std::shared_ptr<Lyr::ILyrApi> LyrApi() const { return _networkAgent->Lyr(); }
  void SetRequestStrategy(std::shared_ptr<ILyrConnectStrategy> strategy) {
    _connectStrategy = std::move(strategy);
  }
  const std::shared_ptr<ILyrConnectStrategy>& GetStrategy() const { return _connectStrategy; }

  /// Both take effect in the next tick.
  void Connect(const std::string& host, int32_t port, int32_t projectId, int64_t channelId,
               const std::string& token, bool direct);
  void Disconnect() { _requestDisconnect = true; }
  bool IsLyrReady() const;
  bool CheckLyrAlive() { return LyrApi()->CheckAlive(); }
  void Tick(float delta) { _stateMachine->Tick(delta); }

  // Callbacks come on the main thread; none comes while there is no connection.
  void Send(int64_t id, const std::string& data, Delegate<void(bool)> callback);
  void SendGroup(int64_t id, const std::string& data, Delegate<void(bool)> callback);
  void JoinGroup(int64_t id, Delegate<void(bool)> callback);
  void LeaveGroup(int64_t id, Delegate<void(bool)> callback);
  void GetP2pHistory(int64_t uid, uint8_t mtype, int64_t offset, int32_t count,
                     Delegate<void(bool, int64_t)> callback);
  void GetGroupHistory(int64_t id, uint8_t mtype, int64_t offset, int32_t count,
                       Delegate<void(bool)> callback);
  void GetOnlineUsers(const std::vector<int64_t>& uids, Delegate<void(const std::vector<int64_t>&)> callback);

  void AddLyrConnectCallback(Listener callback) { _connectionEvent.Add(std::move(callback)); }
  void RemoveLyrConnectCallback(const Listener& callback) { _connectionEvent.Remove(callback); }
  void AddLyrConnectFailedCallback(Listener callback) { _connectFailedEvent.Add(std::move(callback)); }
  void RemoveLyrConnectFailedCallback(const Listener& callback) { _connectFailedEvent.Remove(callback); }
  void AddLyrKickOutCallback(Listener callback) { _kickOutEvent.Add(std::move(callback)); }
  void RemoveLyrKickOutCallback(const Listener& callback) { _kickOutEvent.Remove(callback); }
  void AddLyrDisconnectCallback(Listener callback) { _disconnectEvent.Add(std::move(callback)); }
  void RemoveLyrDisconnectCallback(const Listener& callback) { _disconnectEvent.Remove(callback); }

 private:
  class BaseLyrConnectorState;
  class IdleState;
  class ConnectState;
  class WorkingState;
  class KickOutState;
  class DisconnectState;
  class BaseLyrConnectorCondition;

  void DoConnect();
  void DoDisconnect();
  void Reset();
  template <class... A>
  Delegate<void(A...)> OnMainThread(Delegate<void(A...)> callback) const;

  // What the API tells, on its own threads.
  void OnReceived(const std::string& received, uint8_t mtype) { _receivedCallback(received, mtype); }
  void OnConnected();
  void OnDisconnected(Lyr::LyrDisconnectionReason reason);
  void OnKickedOut();
  void OnError(Lyr::LyrError error);

  std::string _host;
  int32_t _port = 0;
  int32_t _projectId = 0;
  int64_t _channelId = 0;
  std::string _token;
  bool _direct = false;

  Lyr::ListenerList<> _connectionEvent;
  Lyr::ListenerList<> _kickOutEvent;
  Lyr::ListenerList<> _disconnectEvent;
  Lyr::ListenerList<> _connectFailedEvent;
  Delegate<void(const std::string&, uint8_t)> _receivedCallback;
  Delegate<void(Action)> _onMainThread;

  std::atomic<bool> _isKickout = false;
  std::atomic<bool> _requestConnect = false;
  std::atomic<bool> _requestDisconnect = false;

  std::shared_ptr<ILyrConnectStrategy> _connectStrategy;
  const std::shared_ptr<INetworkAgent> _networkAgent;
  std::shared_ptr<StateMachine> _stateMachine;
};

/// The service manager's processor for the real-time service: ticks the connector, then hands the texts that
/// have arrived to the strategy.
class LyrServiceProcessor : public BrimObject, public ITicker {
 public:
  explicit LyrServiceProcessor(std::shared_ptr<INetworkAgent> networkAgent)
      : _networkAgent(std::move(networkAgent)) {}

  void Initialize();
  void Reset() { _lyrConnector->Disconnect(); }
  void Release() override;
  void Tick(float delta) override;

  LyrConnector& Connector() const { return *_lyrConnector; }
  void SetRequestStrategy(std::shared_ptr<ILyrConnectStrategy> strategy) {
    _lyrConnector->SetRequestStrategy(std::move(strategy));
  }

 private:
  void OnReceived(const std::string& received, uint8_t mtype);
  void InsertResponse(LyrConnector::Action response);
  void TickResponse();

  std::shared_ptr<INetworkAgent> _networkAgent;
  std::shared_ptr<LyrConnector> _lyrConnector;
  std::mutex _responseLock;
  std::deque<LyrConnector::Action> _responseQueue;
};

}  // namespace Brimwork
