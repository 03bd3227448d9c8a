// The course of a real-time connection: dispatch, connect, log in, talk, end.
#include "framework/realtime/lyr_api.h"

#include "framework/core/n_logger.h"
#include "framework/realtime/dispatch_client.h"
#include "framework/realtime/lyr_client.h"
#include "framework/realtime/lyr_result_callbacks.h"
#include "framework/realtime/record_text.h"
#include "framework/realtime/threads.h"

namespace Lyr {

using namespace LyrConstants;

// Takes a connection from dispatch to a logged-in state and carries messages over it. Connect
// draws an attempt number and reaches InternalConnect directly or through the dispatch thread;
// AsyncConnectCallback, Auth and AuthCallback then move the state on to Ready. Steps run on
// several threads, so they carry that number and check it against `_attempt` under `_lock`. An
// ending is claimed through BeginEnd, reported, and finished by Reset, which raises the number so
// that late callbacks no longer match. Requests work on a client copied out under the lock.
const char* ToText(LyrError error) {
  static constexpr const char* Names[] = {"DispatchError",   "SocketConnectionError", "LyrConnectionError",
                                          "AuthError",       "InvalidOperationError", "SendError",
                                          "SetConfigError",  "GetGroupHistoryError",  "GetP2pHistoryError",
                                          "CheckUnreadError"};
  return Names[static_cast<int>(error)];
}

// The value of the enum is the index, so the names must keep the order of the declaration:
// LyrAuthFailure is 3 and finds the fourth name. A new reason needs its name at the same place.
const char* ToText(LyrDisconnectionReason reason) {
  static constexpr const char* Names[] = {"DispatchFailure",         "ClientDisconnection",
                                          "LyrConnectionFailure",    "LyrAuthFailure",
                                          "SocketConnectionFailure", "LyrConnectionClosed"};
  return Names[static_cast<int>(reason)];
}

/// Hears the pushes of one connection and the end of it.
class LyrApi::LyrProcessor : public Rpc::Adapter::LyrClientProcessor {
 public:
  using Received = Delegate<void(const std::string&, uint8_t)>;
  using Disconnected = Delegate<void(LyrDisconnectionReason)>;
  using KickOut = Delegate<void()>;

  LyrProcessor(Received received, Disconnected disconnected, KickOut kickOut)
      : _received(std::move(received)),
        _disconnected(std::move(disconnected)),
        _kickOut(std::move(kickOut)) {}

  /// From now on late events reach nobody.
  void Release() {
    std::lock_guard lock(_lock);
    _received = nullptr;
    _disconnected = nullptr;
    _kickOut = nullptr;
  }

  void EventConnectionClosed() override { Copy(_disconnected)(LyrDisconnectionReason::LyrConnectionClosed); }
  void KickedOut() override { Copy(_kickOut)(); }
  // The three kinds of push end in the same listener call, with ids and times dropped and the text
  // put before the type. A listener can't tell a group message from a direct one.
  void RecvMessage(int64_t, uint8_t mtype, const std::string& message, int64_t, int32_t) override {
    Copy(_received)(message, mtype);
  }
  void RecvMessageGroup(int64_t, int64_t, uint8_t mtype, const std::string& message, int64_t,
                        int32_t) override {
    Copy(_received)(message, mtype);
  }
  void RecvMessageBroadcast(int64_t, uint8_t mtype, const std::string& message, int64_t, int32_t) override {
    Copy(_received)(message, mtype);
  }

 private:
  // Copies under the lock and lets the caller run the copy after it is freed. A kick-out handler
  // leads through Reset to Release, which takes this same mutex; calling it while locked would
  // deadlock.
  template <class T>
  T Copy(const T& callback) const {
    std::lock_guard lock(_lock);
    return callback;
  }

  mutable std::mutex _lock;
  Received _received;
  Disconnected _disconnected;
  KickOut _kickOut;
};

// Disconnects while the listeners are still in place, so that they hear the end of a running
// connection, and empties the lists afterwards.
void LyrApi::Release() {
  Disconnect();
  OnReceived.Clear();
  OnConnected.Clear();
  OnDisconnected.Clear();
  OnError.Clear();
  OnKickedOut.Clear();
}

void LyrApi::Connect(const std::string& dispatcherHost, int32_t dispatcherPort, int32_t projectId,
                     int64_t channelId, const std::string& token, bool direct) {
  // Raises the number even when idle. On a new object Disconnect resets attempt 0 to 1, and the
  // increment below makes this attempt 2.
  Disconnect();
  const auto dispatcher =
      direct ? nullptr : std::make_shared<Rpc::TDispatchClient>(dispatcherHost, dispatcherPort);
  Attempt attempt;
  {
    std::lock_guard lock(_lock);
    attempt = ++_attempt;
    _token = token;
    _projectId = projectId;
    _channelId = channelId;
    // Kept so that Reset can cancel a dispatch request that is still under way; null for a direct
    // connection.
    _dispatchWorker = dispatcher;
    _state = direct ? LyrState::Connecting : LyrState::Dispatching;
  }
  if (direct) {
    InternalConnect(attempt, dispatcherHost, dispatcherPort);
    return;
  }
  // The thread owns both the API and the dispatcher. Reset may drop `_dispatchWorker` meanwhile,
  // and the reference passed on must stay valid.
  Rpc::RunThread("lyr dispatch", [self = Shared(this), attempt, dispatcher, dispatcherHost, dispatcherPort] {
    self->DispatchGateServer(attempt, *dispatcher, dispatcherHost, dispatcherPort);
  });
}

void LyrApi::DispatchGateServer(Attempt attempt, Rpc::TDispatchClient& dispatcher, const std::string& host,
                                int32_t port) {
  NLogger::TraceChannel("LyrApi", "[LyrApi]DispatchGateServer: Host = {0}, Port = {1}", host, port);
  try {
    const auto [gate, gatePort] = Rpc::SplitAddress(dispatcher.Get(Rpc::TDispatchClient::DISPATCH_TYPE));
    InternalConnect(attempt, gate, gatePort);
  } catch (const std::exception& problem) {
    // Disconnecting cancels the dispatcher, and an exception that comes of it finds the attempt
    // already over. It is then neither logged nor reported.
    if (IsRunning(attempt)) {
      NLogger::WarnChannel("LyrApi", problem.what());
      OnError(LyrError::DispatchError);
      InternalDisconnect(attempt, LyrDisconnectionReason::DispatchFailure);
    }
  }
}

// Builds the connection without the lock and publishes it if the attempt is still the current one.
// Runs on the dispatch thread, or on Connect's caller when direct.
void LyrApi::InternalConnect(Attempt attempt, const std::string& gateServer, int32_t port) {
  const auto socketClient = std::make_shared<Rpc::TSocketClient>(gateServer, port, SOCKET_TIMEOUT);
  socketClient->SetConnectionTimeout(SOCKET_CONNECTION_TIMEOUT);
  // The connection's threads must not keep the API alive.
  const std::weak_ptr<LyrApi> self = Shared(this);
  const auto processor = std::make_shared<LyrProcessor>(
      OnReceived.Frozen(),
      [self, attempt](LyrDisconnectionReason reason) {
        if (const auto api = self.lock()) {
          api->OnDisconnect(attempt, reason);
        }
      },
      [self, attempt] {
        if (const auto api = self.lock()) {
          api->OnKickOut(attempt);
        }
      });
  const auto client = std::make_shared<Rpc::TLyrClient>(socketClient, processor, SOCKET_TIMEOUT,
                                                        PING_INTERVAL, MAX_RECEIVE_INTERVAL);
  {
    std::lock_guard lock(_lock);
    // The attempt was ended while the parts were being built. They are dropped here without having
    // connected.
    if (attempt != _attempt) {
      return;
    }
    // Must be set before AsyncConnect, whose callback runs on another thread and may come at once:
    // Auth needs `_lyrClient`, and a later write here would overwrite Connected.
    _state = LyrState::Connecting;
    _lyrProcessor = processor;
    _lyrClient = client;
  }
  client->AsyncConnect([self, attempt](bool success, const std::string& message) {
    if (const auto api = self.lock()) {
      api->AsyncConnectCallback(attempt, success, message);
    }
  });
}

void LyrApi::AsyncConnectCallback(Attempt attempt, bool success, const std::string& message) {
  if (!IsRunning(attempt)) {
    return;
  }
  NLogger::TraceChannel("LyrApi", "[LyrApi]AsyncConnectCallback: success = {0}, message = {1}", success,
                        message);
  if (success) {
    // Checks again under the lock, since the attempt may have ended after IsRunning answered.
    if (Enter(attempt, LyrState::Connected)) {
      Auth();
    }
    return;
  }
  // The error goes out first, then the disconnection, while the attempt still counts as running.
  OnError(LyrError::LyrConnectionError);
  OnDisconnect(attempt, LyrDisconnectionReason::LyrConnectionFailure);
}

// Checks the state and takes the login data in one locked step, so that they belong to the same
// attempt.
void LyrApi::Auth() {
  Attempt attempt;
  std::shared_ptr<Rpc::TLyrClient> client;
  std::string token;
  int32_t projectId;
  int64_t channelId;
  {
    std::lock_guard lock(_lock);
    attempt = _attempt;
    client = _lyrClient;
    token = _token;
    projectId = _projectId;
    channelId = _channelId;
    // Only Connected may go on to Authenticating. A second call, or one before the connection is
    // open, leaves the state alone and ends in InvalidOperationError.
    if (_state == LyrState::Connected) {
      _state = LyrState::Authenticating;
    } else {
      client = nullptr;
    }
  }
  if (!client) {
    OnError(LyrError::InvalidOperationError);
    return;
  }
  NLogger::TraceChannel(
      "LyrApi", "[LyrApi]AsyncConnectCallback: Begin Auth - projectId = {0}, channelId = {1}, token = {2}",
      projectId, channelId, "***");
  const std::weak_ptr<LyrApi> self = Shared(this);
  // Shared by the two handlers: onResult notes whether the attempt was still running when the
  // answer came, and onError uses it to decide whether the error is worth telling.
  const auto isReported = std::make_shared<bool>(false);
  const auto onResult = [self, attempt, isReported](bool isAccepted) {
    const auto api = self.lock();
    *isReported = api && api->AuthCallback(attempt, isAccepted);
  };
  // A login that was cut off because the client itself disconnected is no error.
  const auto onError = [self, attempt, isReported, listeners = OnError.Frozen()](LyrError error) {
    const auto api = self.lock();
    // The connection broke during the login and nobody has ended the attempt yet, so this handler
    // has to report it and end it.
    if (error == LyrError::LyrConnectionError && api && api->IsRunning(attempt)) {
      listeners(error);
      api->InternalDisconnect(attempt, LyrDisconnectionReason::LyrConnectionFailure);
    } else if (*isReported) {
      listeners(error);
    }
  };
  client->Client().Auth(projectId, channelId, token, std::make_shared<LyrAuthCallback>(onResult, onError));
}

// OnConnected is fired here, after the login, and not when the socket opens; a listener may
// therefore send at once. True means the outcome belonged to a running attempt, also when the
// login was refused.
bool LyrApi::AuthCallback(Attempt attempt, bool success) {
  if (!IsRunning(attempt)) {
    return false;
  }
  NLogger::TraceChannel("LyrApi", "[LyrApi]AuthCallback: success = {0}", success);
  if (!success) {
    OnError(LyrError::AuthError);
    InternalDisconnect(attempt, LyrDisconnectionReason::LyrAuthFailure);
  } else if (Enter(attempt, LyrState::Ready)) {
    OnConnected();
  }
  return true;
}

// If another thread connects anew after the number is read, the old number matches nothing and the
// new connection stays.
void LyrApi::Disconnect() {
  InternalDisconnect(CurrentAttempt(), LyrDisconnectionReason::ClientDisconnection);
}

void LyrApi::InternalDisconnect(Attempt attempt, LyrDisconnectionReason reason) {
  if (BeginEnd(attempt)) {
    // Without a client, as when idle, there is nothing to close and no event. Close comes after
    // BeginEnd, so a closing event it causes can't report the same end twice.
    if (const auto client = Client()) {
      client->Close();
      FireOnDisconnectedEvent(reason);
    }
  }
  // Runs even if another caller has claimed the end. A listener of OnDisconnected may call
  // Connect: with attempt 2 ending, this makes it 3, Connect makes it 4, and the outer Reset(2)
  // then does nothing.
  Reset(attempt);
}

// For a connection that failed or closed by itself, so it isn't closed here. Whoever comes second
// leaves the reset to the first.
void LyrApi::OnDisconnect(Attempt attempt, LyrDisconnectionReason reason) {
  if (BeginEnd(attempt)) {
    FireOnDisconnectedEvent(reason);
    Reset(attempt);
  }
}

// A kick-out is told through OnKickedOut instead of OnDisconnected; having claimed the end, it
// also silences the closing that may follow.
void LyrApi::OnKickOut(Attempt attempt) {
  if (BeginEnd(attempt)) {
    OnKickedOut();
    Reset(attempt);
  }
}

void LyrApi::FireOnDisconnectedEvent(LyrDisconnectionReason reason) {
  // Another thread may have finished the reset since the end was claimed; then the event is left
  // out.
  if (_state != LyrState::Unconnected) {
    OnDisconnected(reason);
  }
}

// The answer can be outdated as soon as the lock is freed. Use Enter or BeginEnd where a change
// depends on it, as they check and change in one step.
bool LyrApi::IsRunning(Attempt attempt) const {
  std::lock_guard lock(_lock);
  return attempt == _attempt && !_isEnding;
}

LyrApi::Attempt LyrApi::CurrentAttempt() const {
  std::lock_guard lock(_lock);
  return _attempt;
}

bool LyrApi::Enter(Attempt attempt, LyrState state) {
  std::lock_guard lock(_lock);
  if (attempt != _attempt || _isEnding) {
    return false;
  }
  _state = state;
  return true;
}

bool LyrApi::BeginEnd(Attempt attempt) {
  std::lock_guard lock(_lock);
  // The number is compared first, so a late caller of an old attempt doesn't set the flag for the
  // current one. Of two threads ending the same attempt, the first finds false and wins.
  return attempt == _attempt && !std::exchange(_isEnding, true);
}

void LyrApi::Reset(Attempt attempt) {
  // Declared outside the locked block, so that what they take over is destroyed after the lock is
  // freed. Destroying the client abandons its connection.
  std::shared_ptr<Rpc::TLyrClient> client;
  std::shared_ptr<LyrProcessor> processor;
  std::shared_ptr<Rpc::TDispatchClient> dispatcher;
  {
    std::lock_guard lock(_lock);
    if (attempt != _attempt) {
      return;
    }
    // From here the callbacks of the ended attempt no longer match, which is why the flag can be
    // cleared for the next one.
    ++_attempt;
    _isEnding = false;
    client.swap(_lyrClient);
    processor.swap(_lyrProcessor);
    dispatcher.swap(_dispatchWorker);
    _token.clear();
    _channelId = 0;
    _state = LyrState::Unconnected;
  }
  if (processor) {
    processor->Release();
  }
  if (dispatcher) {
    dispatcher->Cancel();
  }
}

// The caller's copy keeps the client alive through its call, even if Reset drops the member
// meanwhile.
std::shared_ptr<Rpc::TLyrClient> LyrApi::Client() const {
  std::lock_guard lock(_lock);
  return _lyrClient;
}

bool LyrApi::CheckAlive() {
  const auto client = Client();
  // The order matters: the client's own check can end a silent connection, so it is asked only
  // once the login is done.
  return client && _state == LyrState::Ready && client->CheckAlive();
}

void LyrApi::Send(int64_t id, const std::string& data, SendCallback callback) {
  if (const auto client = Client()) {
    // A failure is told to the error listeners present at the time of this call.
    client->Client().Send(id, MTYPE_CHAT, data,
                          std::make_shared<LyrSendCallback>(callback, OnError.Frozen()));
  }
}

void LyrApi::SendGroup(int64_t id, const std::string& data, SendCallback callback) {
  if (const auto client = Client()) {
    client->Client().SendBroadcastGroup(
        id, MTYPE_CHAT, data, std::make_shared<LyrSendBroadcastGroupCallback>(callback, OnError.Frozen()));
  }
}

void LyrApi::JoinGroup(int64_t id, SendCallback callback) {
  SetGroup("enter_room", id, callback);
}

void LyrApi::LeaveGroup(int64_t id, SendCallback callback) {
  SetGroup("leave_room", id, callback);
}

// Joining and leaving are settings with one entry: JoinGroup(42) sends "enter_room" with the text
// "42".
void LyrApi::SetGroup(const char* command, int64_t id, SendCallback callback) {
  if (const auto client = Client()) {
    client->Client().SetConfig({{command, std::to_string(id)}}, std::make_shared<LyrSetConfigCallback>(
                                                                    command, id, callback, OnError.Frozen()));
  }
}

namespace {

/// Hands stored messages to the listeners in the order of their time.
template <class Messages>
void Replay(const Messages& messages, const ListenerList<const std::string&, uint8_t>& listeners) {
  // Sorts pointers to spare copying the messages, which must outlive the calls below.
  std::vector<const typename Messages::value_type*> sorted;
  for (const auto& message : messages) {
    sorted.push_back(&message);
  }
  // Stable, so messages of equal time keep the order they came in: times 30, 10, 10 are replayed
  // as the first 10, the second 10, then 30.
  std::stable_sort(sorted.begin(), sorted.end(),
                   [](const auto* a, const auto* b) { return a->mtime < b->mtime; });
  for (const auto* message : sorted) {
    listeners(message->msg, static_cast<uint8_t>(message->mtype));
  }
}

}  // namespace

void LyrApi::GetP2pHistory(int64_t id, uint8_t mtype, int64_t offset, int32_t count,
                           Delegate<void(bool, int64_t)> callback) {
  const auto client = Client();
  if (!client) {
    return;
  }
  Connection::MsgParamP2P query;
  query.__set_from_uid(id);
  query.__set_num(count);
  query.__set_direction(0);
  query.__set_local_id(offset);
  query.__set_local_time(-1);
  query.__set_local_mid(-1);
  // The query takes signed bytes: a type of 200 travels as -56, and the cast in Replay turns it
  // back into 200. 100 and 120 are unchanged.
  query.__set_mtypes({static_cast<int8_t>(mtype)});
  // Holds the API strongly, so it lives until the answer has been handled. The result is read on
  // success only.
  const auto onResult = [self = Shared(this), id, callback, query](bool success,
                                                                   const Connection::MsgResultP2P* result) {
    if (success) {
      // Uses the live list, unlike pushes, so listeners added after connecting hear history too.
      // They have had every message when the callback runs.
      Replay(result->msgs, self->OnReceived);
    } else {
      NLogger::WarnChannel("LYR", "no history for {0}", Connection::ToText(query));
    }
    callback(success, id);
  };
  client->Client().HistoryMsgP2PNew(query,
                                    std::make_shared<LyrP2pHistoryCallback>(onResult, OnError.Frozen()));
}

// Works like GetP2pHistory, but the callback isn't told the id; a caller with several requests
// must bind it.
void LyrApi::GetGroupHistory(int64_t id, uint8_t mtype, int64_t offset, int32_t count,
                             SendCallback callback) {
  const auto client = Client();
  if (!client) {
    return;
  }
  Connection::MsgParamGroup query;
  query.__set_group_id(id);
  query.__set_num(count);
  query.__set_last_id(offset);
  query.__set_mtypes({static_cast<int8_t>(mtype)});
  const auto onResult = [self = Shared(this), callback, query](bool success,
                                                               const Connection::MsgResultGroup* result) {
    if (success) {
      Replay(result->msgs, self->OnReceived);
    } else {
      NLogger::WarnChannel("LYR", "no history for {0}", Connection::ToText(query));
    }
    callback(success);
  };
  client->Client().HistoryMsgGroupNew(query,
                                      std::make_shared<LyrGroupHistoryCallback>(onResult, OnError.Frozen()));
}

void LyrApi::GetOnlineUsers(const std::vector<int64_t>& uids,
                            Delegate<void(const std::vector<int64_t>&)> callback) {
  if (const auto client = Client()) {
    // Passes no error listeners, unlike the other requests, so OnError isn't given this failure.
    client->Client().GetOnlineUsers(uids, std::make_shared<LyrOnlineUserCallback>(callback, nullptr));
  }
}

void LyrApi::CheckOfflineMsg(Delegate<void(bool, const std::vector<Connection::MsgNum>*)> callback) {
  if (const auto client = Client()) {
    client->Client().CheckUnread(std::make_shared<LyrCheckUnreadCallback>(callback, OnError.Frozen()));
  }
}

}  // namespace Lyr
