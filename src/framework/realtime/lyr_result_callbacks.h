// Turn the outcomes of gate calls into the callbacks and errors of the real-time API. On failure the caller
// hears first, then whoever listens for errors.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "framework/core/n_logger.h"
#include "framework/realtime/lyr_api.h"
#include "framework/realtime/lyr_client_callback.h"

namespace Lyr {

using Rpc::LyrClientException;
using ErrorCallback = Delegate<void(LyrError)>;

/// What all of them share: a callback of the caller and one for errors.
template <class... Result>
class LyrResultCallback : public Rpc::LyrClientCallback {
 public:
  LyrResultCallback(Delegate<void(Result...)> callback, ErrorCallback onError)
      : _callback(std::move(callback)), _onError(std::move(onError)) {}
  void Release() override {
    _callback = nullptr;
    _onError = nullptr;
  }

 protected:
  Delegate<void(Result...)> _callback;
  ErrorCallback _onError;
};

class LyrAuthCallback : public LyrResultCallback<bool> {
 public:
  using LyrResultCallback::LyrResultCallback;
  void AuthCallback(bool result) override { _callback(result); }
  void AuthException(const LyrClientException& e) override {
    NLogger::Log("[LyrAuthCallback]AuthException: Error {0} - {1}", e.Code(), e.Reason());
    constexpr int32_t AlreadyLoggedIn = 8601;
    constexpr int32_t ConnectionBroken = 7000;
    if (e.Code() == ConnectionBroken) {
      _onError(LyrError::LyrConnectionError);  // the next one may get an answer
      return;
    }
    const bool isAccepted = e.Code() == AlreadyLoggedIn;
    _callback(isAccepted);
    if (!isAccepted) {
      _onError(LyrError::AuthError);
    }
  }
};

class LyrCheckUnreadCallback : public LyrResultCallback<bool, const std::vector<Connection::MsgNum>*> {
 public:
  using LyrResultCallback::LyrResultCallback;
  void CheckUnreadCallback(const std::vector<Connection::MsgNum>& list) override { _callback(true, &list); }
  void CheckUnreadException(const LyrClientException& e) override {
    NLogger::ErrorChannel("LYR", "[LyrCheckUnreadCallback]CheckUnreadException: " + e.Reason());
    _callback(false, nullptr);
    _onError(LyrError::CheckUnreadError);
  }
};

class LyrGroupHistoryCallback : public LyrResultCallback<bool, const Connection::MsgResultGroup*> {
 public:
  using LyrResultCallback::LyrResultCallback;
  void HistoryMsgGroupNewCallback(const Connection::MsgResultGroup& result) override {
    _callback(true, &result);
  }
  void HistoryMsgGroupNewException(const LyrClientException&) override {
    _callback(false, nullptr);
    _onError(LyrError::GetGroupHistoryError);
  }
};

class LyrP2pHistoryCallback : public LyrResultCallback<bool, const Connection::MsgResultP2P*> {
 public:
  using LyrResultCallback::LyrResultCallback;
  void HistoryMsgP2PNewCallback(const Connection::MsgResultP2P& result) override { _callback(true, &result); }
  void HistoryMsgP2PNewException(const LyrClientException&) override {
    _callback(false, nullptr);
    _onError(LyrError::GetP2pHistoryError);
  }
};

class LyrOnlineUserCallback : public Rpc::LyrClientCallback {
 public:
  LyrOnlineUserCallback(Delegate<void(const std::vector<int64_t>&)> callback,
                        Delegate<void(const LyrClientException&)> exceptionCallback)
      : _callback(std::move(callback)), _exceptionCallback(std::move(exceptionCallback)) {}
  void Release() override {
    _callback = nullptr;
    _exceptionCallback = nullptr;
  }
  void GetOnlineUsersCallback(const std::vector<int64_t>& list) override { _callback(list); }
  void GetOnlineUsersException(const LyrClientException& e) override { _exceptionCallback(e); }

 private:
  Delegate<void(const std::vector<int64_t>&)> _callback;
  Delegate<void(const LyrClientException&)> _exceptionCallback;
};

class LyrSendCallback : public LyrResultCallback<bool> {
 public:
  using LyrResultCallback::LyrResultCallback;
  void SendCallback(int32_t) override { _callback(true); }
  void SendException(const LyrClientException&) override {
    _callback(false);
    _onError(LyrError::SendError);
  }
};

class LyrSendBroadcastGroupCallback : public LyrResultCallback<bool> {
 public:
  using LyrResultCallback::LyrResultCallback;
  void SendBroadcastGroupMsgCallback() override { _callback(true); }
  void SendBroadcastGroupMsgException(const LyrClientException&) override {
    _callback(false);
    _onError(LyrError::SendError);
  }
};

class LyrSetConfigCallback : public LyrResultCallback<bool> {
 public:
  LyrSetConfigCallback(std::string cmd, int64_t id, Delegate<void(bool)> callback, ErrorCallback onError)
      : LyrResultCallback(std::move(callback), std::move(onError)), _cmd(std::move(cmd)), _id(id) {}
  void SetConfigCallback() override { _callback(true); }
  void SetConfigException(const LyrClientException& e) override {
    NLogger::WarnChannel("LYR", "{0} {1}: {2}", _cmd, _id, e.Reason());
    _callback(false);
    _onError(LyrError::SetConfigError);
  }

 private:
  std::string _cmd;
  int64_t _id;
};

}  // namespace Lyr
