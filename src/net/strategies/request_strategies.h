// How long each kind of exchange waits, how often it tries, and what its giving up means for the game.
#pragma once

#include <cstdint>

#include "framework/service/request_strategy.h"

/// What state-changing requests and queries have in common.
class GameRequestStrategy : public IRequestStrategy {
 public:
  static constexpr float MAX_TIME_OUT = 5;
  static constexpr int MAX_RETRY_TIMES = 6;  // sends in all

  /// `code` and `message` go into the restart dialog when the last try has run out.
  GameRequestStrategy(int64_t code, const char* message) : _code(code), _message(message) {}

  TimeOut GetRequestTimeOut(const HttpRequestor& requestor) override;
  bool IsLockTimeout(const ProtocolPtr& protocol, int64_t responseCode) override;
  bool FixServiceToken(const ProtocolPtr& protocol, int64_t responseCode) override;
  bool IsRetryImmediately() override { return false; }
  bool IsParseProtocolAsync() override { return true; }
  ProtocolPtr ParseProtocol(const std::shared_ptr<HttpResponseData>& response) override;
  void FixRequestToken(HttpRequestData& request) override;
  void SendRumStatistics(const RumStatistics& statistics) override;
  void OnWaitChanged(bool isLong) override;
  void ProcessResponse(const std::shared_ptr<BaseServiceParameter>& parameter, const ProtocolPtr& protocol,
                       int64_t responseCode, const RequestCompletion& callback,
                       const std::any& userData) override;

 private:
  static inline bool _isWaitLong = false;  // orders wait in a row: the answer to one doesn't end the wait

  int64_t _code;
  const char* _message;
};

class RequestStrategy : public GameRequestStrategy {
 public:
  RequestStrategy() : GameRequestStrategy(10002, "ERROR_REQUEST_FAILED") {}
};

class LoaderStrategy : public GameRequestStrategy {
 public:
  LoaderStrategy() : GameRequestStrategy(10001, "ERROR_LOADER_FAILED") {}

  ProtocolPtr ParseProtocol(const std::shared_ptr<HttpResponseData>& response) override;
};

/// Downloads of assets and of configuration files. Their answers stay as they are.
class AssetStrategy : public IRequestStrategy {
 public:
  virtual int MAX_RETRY_TIMES() const { return 10; }
  virtual float MAX_TIME_OUT() const { return 120; }

  /// True while the game is loading: a failed try is then repeated at once, and giving up restarts the game.
  static inline bool InLoading = false;
  /// Unless whoever loads has something else to go on with.
  static inline bool CanGoOnWithout = false;

  TimeOut GetRequestTimeOut(const HttpRequestor& requestor) override;
  bool IsLockTimeout(const ProtocolPtr&, int64_t) override { return false; }
  bool FixServiceToken(const ProtocolPtr&, int64_t) override { return false; }
  bool IsRetryImmediately() override { return InLoading; }
  bool IsParseProtocolAsync() override { return false; }
  ProtocolPtr ParseProtocol(const std::shared_ptr<HttpResponseData>& response) override;
  void FixRequestToken(HttpRequestData&) override {}
  void SendRumStatistics(const RumStatistics& statistics) override;
  void ProcessResponse(const std::shared_ptr<BaseServiceParameter>& parameter, const ProtocolPtr& protocol,
                       int64_t responseCode, const RequestCompletion& callback,
                       const std::any& userData) override;
};

/// With the numbers of the manifest.
class CustomAssetStrategy : public AssetStrategy {
 public:
  CustomAssetStrategy(int maxRetryTimes, float maxTimeout)
      : _maxRetryTimes(maxRetryTimes), _maxTimeout(maxTimeout) {}
  int MAX_RETRY_TIMES() const override { return _maxRetryTimes; }
  float MAX_TIME_OUT() const override { return _maxTimeout; }

 private:
  int _maxRetryTimes;
  float _maxTimeout;
};
