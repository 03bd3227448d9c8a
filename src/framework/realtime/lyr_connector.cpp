// States of the real-time connection, and the way of its texts to the main thread.
#include "framework/realtime/lyr_connector.h"

#include "framework/core/game_facade.h"
#include "framework/core/n_logger.h"

namespace Brimwork {

using Lyr::LyrDisconnectionReason;
using Lyr::LyrError;
using Lyr::LyrState;

class LyrConnector::BaseLyrConnectorState : public State {
 public:
  explicit BaseLyrConnectorState(LyrConnector* context) : _context(context) {}
  void Enter() override {}
  void Tick(float) override {}
  void Exit() override { _context->Reset(); }

 protected:
  LyrConnector* const _context;
};

class LyrConnector::IdleState : public BaseLyrConnectorState {
 public:
  using BaseLyrConnectorState::BaseLyrConnectorState;
  void Enter() override {
    if (_context->LyrApi()->State() != LyrState::Unconnected) {
      _context->DoDisconnect();
    }
  }
};

class LyrConnector::ConnectState : public BaseLyrConnectorState {
 public:
  using BaseLyrConnectorState::BaseLyrConnectorState;

  void Enter() override {
    _isTrying = false;
    _context->LyrApi()->OnError.Add(To<&ConnectState::OnError>(this));
    _context->_connectStrategy->Reset();
  }

  void Tick(float dt) override {
    // An attempt may end without an error: kicked out, or closed before anybody saw it ready.
    if (_context->LyrApi()->State() == LyrState::Unconnected && _isTrying.exchange(false)) {
      _context->_connectStrategy->OnError();
    }
    switch (_context->_connectStrategy->GetConnectOperation(dt)) {
      case ConnectOperation::Connect:
        _isTrying = true;
        _context->DoConnect();
        break;
      case ConnectOperation::HoldOn:
        break;
      case ConnectOperation::Break:
        GiveUp();
        break;
    }
  }

  void Exit() override {
    BaseLyrConnectorState::Exit();
    _context->LyrApi()->OnError.Remove(To<&ConnectState::OnError>(this));
    _context->_connectStrategy->Reset();
  }

 private:
  /// On the thread that failed.
  void OnError(LyrError error) {
    NLogger::TraceChannel("ConnectState", "[ConnectState]OnError: Error = {0}", Lyr::ToText(error));
    _isTrying = false;
    if (error != LyrError::AuthError) {
      _context->_connectStrategy->OnError();
      return;
    }
    _context->_onMainThread([self = Shared(this)] {
      if (self->_context->_stateMachine->CurrentState() == self) {
        self->GiveUp();
      }
    });
  }

  void GiveUp() {
    _context->_connectFailedEvent();
    _context->_requestDisconnect = true;
  }

  std::atomic<bool> _isTrying = false;
};

class LyrConnector::WorkingState : public BaseLyrConnectorState {
 public:
  using BaseLyrConnectorState::BaseLyrConnectorState;
  void Enter() override { _context->_connectionEvent(); }
};

class LyrConnector::KickOutState : public BaseLyrConnectorState {
 public:
  using BaseLyrConnectorState::BaseLyrConnectorState;
  void Enter() override { _context->_kickOutEvent(); }
};

class LyrConnector::DisconnectState : public BaseLyrConnectorState {
 public:
  using BaseLyrConnectorState::BaseLyrConnectorState;
  void Enter() override { _context->_disconnectEvent(); }
};

/// Asks the connector; one function for each condition.
class LyrConnector::BaseLyrConnectorCondition : public BaseCondition {
 public:
  using Question = bool (*)(const LyrConnector&);
  BaseLyrConnectorCondition(const LyrConnector* context, Question question)
      : _context(context), _question(question) {}
  bool IsSatisfied() override { return _question(*_context); }

 private:
  const LyrConnector* const _context;
  const Question _question;
};

LyrConnector::LyrConnector(std::shared_ptr<INetworkAgent> networkAgent,
                           Delegate<void(const std::string&, uint8_t)> receivedCallback,
                           Delegate<void(Action)> onMainThread)
    : _receivedCallback(std::move(receivedCallback)),
      _onMainThread(std::move(onMainThread)),
      _networkAgent(std::move(networkAgent)),
      _stateMachine(std::make_shared<StateMachine>()) {
  _stateMachine->AddState(std::make_shared<IdleState>(this));
  _stateMachine->AddState(std::make_shared<ConnectState>(this));
  _stateMachine->AddState(std::make_shared<WorkingState>(this));
  _stateMachine->AddState(std::make_shared<KickOutState>(this));
  _stateMachine->AddState(std::make_shared<DisconnectState>(this));

  const auto when = [this](BaseLyrConnectorCondition::Question question) {
    return std::make_shared<BaseLyrConnectorCondition>(this, question);
  };
  const auto requestConnect = [](const LyrConnector& self) { return self._requestConnect.load(); };
  const auto requestDisconnect = [](const LyrConnector& self) { return self._requestDisconnect.load(); };
  const auto connectReady = [](const LyrConnector& self) {
    return self.LyrApi()->State() == LyrState::Ready;
  };
  // The state first: a kick-out is marked before the state drops.
  const auto disconnected = [](const LyrConnector& self) {
    return self.LyrApi()->State() == LyrState::Unconnected && !self._isKickout;
  };
  const auto kickOut = [](const LyrConnector& self) { return self._isKickout.load(); };
  const auto reconnect = [](const LyrConnector&) { return true; };

  _stateMachine->AddTransition<IdleState, ConnectState>(when(requestConnect));
  _stateMachine->AddTransition<ConnectState, WorkingState>(when(connectReady));
  _stateMachine->AddTransition<WorkingState, DisconnectState>(when(disconnected));
  _stateMachine->AddTransition<WorkingState, KickOutState>(when(kickOut));
  _stateMachine->AddTransition<DisconnectState, ConnectState>(when(reconnect));
  _stateMachine->AddTransition<ConnectState, IdleState>(when(requestDisconnect));
  _stateMachine->AddTransition<WorkingState, IdleState>(when(requestDisconnect));
  _stateMachine->AddTransition<KickOutState, IdleState>(when(reconnect));
  _stateMachine->ChangeState<IdleState>();
}

LyrConnector::~LyrConnector() = default;

void LyrConnector::Initialize() {
  const auto api = LyrApi();
  api->OnReceived.Add(To<&LyrConnector::OnReceived>(this));
  api->OnConnected.Add(To<&LyrConnector::OnConnected>(this));
  api->OnError.Add(To<&LyrConnector::OnError>(this));
  api->OnDisconnected.Add(To<&LyrConnector::OnDisconnected>(this));
  api->OnKickedOut.Add(To<&LyrConnector::OnKickedOut>(this));
}

void LyrConnector::Release() {
  const auto api = LyrApi();
  api->OnReceived.Remove(To<&LyrConnector::OnReceived>(this));
  api->OnConnected.Remove(To<&LyrConnector::OnConnected>(this));
  api->OnError.Remove(To<&LyrConnector::OnError>(this));
  api->OnDisconnected.Remove(To<&LyrConnector::OnDisconnected>(this));
  api->OnKickedOut.Remove(To<&LyrConnector::OnKickedOut>(this));
  _connectionEvent.Clear();
  _kickOutEvent.Clear();
  _disconnectEvent.Clear();
  _connectFailedEvent.Clear();
}

void LyrConnector::Connect(const std::string& host, int32_t port, int32_t projectId, int64_t channelId,
                           const std::string& token, bool direct) {
  _host = host;
  _port = port;
  _projectId = projectId;
  _channelId = channelId;
  _token = token;
  _direct = direct;
  _requestConnect = true;
}

bool LyrConnector::IsLyrReady() const {
  return _stateMachine->IsIn<WorkingState>();
}

void LyrConnector::DoConnect() {
  const auto api = LyrApi();
  api->Disconnect();
  api->Connect(_host, _port, _projectId, _channelId, _token, _direct);
}

void LyrConnector::DoDisconnect() {
  LyrApi()->Disconnect();
  _requestDisconnect = false;
}

void LyrConnector::Reset() {
  _requestDisconnect = false;
  _isKickout = false;
  _requestConnect = false;
}

void LyrConnector::OnConnected() {
  NLogger::Log("[LyrServiceProcessor] LYR Connected");
}

void LyrConnector::OnDisconnected(LyrDisconnectionReason reason) {
  NLogger::Log(std::string("[LyrServiceProcessor] LYR OnDisconnected: ") + Lyr::ToText(reason));
}

void LyrConnector::OnKickedOut() {
  NLogger::Log("[LyrServiceProcessor] LYR OnKickedOut");
  _isKickout = true;
}

void LyrConnector::OnError(LyrError error) {
  NLogger::Log(std::string("[LyrServiceProcessor] LYR Error: ") + Lyr::ToText(error));
}

template <class... A>
Delegate<void(A...)> LyrConnector::OnMainThread(Delegate<void(A...)> callback) const {
  if (!callback) {
    return callback;
  }
  return [callback, queue = _onMainThread](A... arguments) {
    queue(
        [callback, values = std::tuple<std::decay_t<A>...>(arguments...)] { std::apply(callback, values); });
  };
}

void LyrConnector::Send(int64_t id, const std::string& data, Delegate<void(bool)> callback) {
  LyrApi()->Send(id, data, OnMainThread(std::move(callback)));
}

void LyrConnector::SendGroup(int64_t id, const std::string& data, Delegate<void(bool)> callback) {
  LyrApi()->SendGroup(id, data, OnMainThread(std::move(callback)));
}

void LyrConnector::JoinGroup(int64_t id, Delegate<void(bool)> callback) {
  LyrApi()->JoinGroup(id, OnMainThread(std::move(callback)));
}

void LyrConnector::LeaveGroup(int64_t id, Delegate<void(bool)> callback) {
  LyrApi()->LeaveGroup(id, OnMainThread(std::move(callback)));
}

void LyrConnector::GetP2pHistory(int64_t uid, uint8_t mtype, int64_t offset, int32_t count,
                                 Delegate<void(bool, int64_t)> callback) {
  LyrApi()->GetP2pHistory(uid, mtype, offset, count, OnMainThread(std::move(callback)));
}

void LyrConnector::GetGroupHistory(int64_t id, uint8_t mtype, int64_t offset, int32_t count,
                                   Delegate<void(bool)> callback) {
  LyrApi()->GetGroupHistory(id, mtype, offset, count, OnMainThread(std::move(callback)));
}

void LyrConnector::GetOnlineUsers(const std::vector<int64_t>& uids,
                                  Delegate<void(const std::vector<int64_t>&)> callback) {
  LyrApi()->GetOnlineUsers(uids, OnMainThread(std::move(callback)));
}

void LyrServiceProcessor::Initialize() {
  _lyrConnector = std::make_shared<LyrConnector>(_networkAgent, To<&LyrServiceProcessor::OnReceived>(this),
                                                 To<&LyrServiceProcessor::InsertResponse>(this));
  _lyrConnector->Initialize();
  GameFacade::Instance().AddTicker(this);
}

void LyrServiceProcessor::Release() {
  GameFacade::Instance().RemoveTicker(this);
  _lyrConnector->Disconnect();
  _lyrConnector->Release();
}

void LyrServiceProcessor::Tick(float delta) {
  _lyrConnector->Tick(delta);
  TickResponse();
}

void LyrServiceProcessor::OnReceived(const std::string& received, uint8_t mtype) {
  InsertResponse([this, received, mtype] {
    NLogger::TraceChannel("LyrServiceProcessor", "[LyrServiceProcessor] Response: {0}", received);
    ILyrConnectStrategy& strategy = *_lyrConnector->GetStrategy();
    if (mtype == Lyr::LyrConstants::MTYPE_CHAT) {
      strategy.ProcessChat(received);
    } else {
      strategy.ProcessResponse(received);
    }
  });
}

void LyrServiceProcessor::InsertResponse(LyrConnector::Action response) {
  std::lock_guard lock(_responseLock);
  _responseQueue.push_back(std::move(response));
}

void LyrServiceProcessor::TickResponse() {
  // One at a time and without the lock: when a handler fails, the rest stays for the next tick.
  for (;;) {
    LyrConnector::Action response;
    {
      std::lock_guard lock(_responseLock);
      if (_responseQueue.empty()) {
        return;
      }
      response = std::move(_responseQueue.front());
      _responseQueue.pop_front();
    }
    response();
  }
}

}  // namespace Brimwork
