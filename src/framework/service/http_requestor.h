// One HTTP exchange from its first attempt to its one result.
#pragma once

#include <any>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "framework/service/http_api.h"
#include "framework/service/request_strategy.h"

namespace Brimwork {

class IHttpAsyncOperation;
class INetworkAgent;

class HttpRequestor : public Managed {
 public:
  using IRequestStrategy = Brimwork::IRequestStrategy;
  using Callback = Delegate<void(ProtocolPtr protocol, int64_t responseCode)>;

  /// `requestId` is empty for exchanges without a sequence number.
  HttpRequestor(std::shared_ptr<INetworkAgent> networkAgent, std::string rumServiceName,
                std::string requestId);

  void DoRequest(std::shared_ptr<HttpRequestData> request, std::shared_ptr<IRequestStrategy> strategy,
                 Callback callback);
  void Tick(float delta);
  /// Stops the exchange; its callback will not run.
  void Reset();

  /// Attempts made so far.
  int AlreadyTryTimes() const { return _alreadyTryTimes; }

 private:
  void DoRequestInternal(float timeOut, bool reusePrevious, bool isRetry);
  /// A slow line needs its time: what still arrives isn't asked for once more.
  void WaitForWhatArrives();
  void CancelTries();
  void OnSent(int requestNumber, int64_t sendTime, bool success,
              const std::shared_ptr<HttpResponseData>& response);
  void OnResponse(int requestNumber, const std::shared_ptr<HttpResponseData>& response);
  void DoResponse(const ProtocolPtr& protocol, int64_t responseCode);

  static inline int _requestCounter = 0;

  bool _working = false;
  std::shared_ptr<IRequestStrategy> _requestStrategy;
  float _deltaTime = 0;
  /// When the last attempt has had its time. The time-outs of all attempts together, unless an answer is
  /// arriving.
  float _maxWaitTime = 0;
  float _timeOut = 0;     // of the last attempt
  int64_t _received = 0;  // bytes, on all attempts that are under way
  std::vector<std::shared_ptr<IHttpAsyncOperation>> _tries;
  int _alreadyTryTimes = 0;
  int _validRequestNumber = 0;
  std::string _rumServiceName;
  std::string _rumRequestId;
  int _requestIndex;
  std::shared_ptr<INetworkAgent> _networkAgent;
  std::shared_ptr<HttpRequestData> _httpRequestData;
  Callback _callback;
};

}  // namespace Brimwork
