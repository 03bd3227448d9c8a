// Attempts, time-outs and late answers.
#include "framework/service/http_requestor.h"

#include <algorithm>
#include <cmath>

#include "framework/core/n_logger.h"
#include "framework/core/server_time.h"
#include "framework/core/task_manager.h"
#include "framework/service/http_api.h"
#include "framework/service/network_agent.h"

namespace Brimwork {
namespace {

constexpr const char* Channel = "HttpRequestor";
constexpr LogColor Blue{0, 0, 255};
constexpr float FirstPause = 5;  // seconds between a failed attempt and the next one
/// How many time-outs an answer may take to arrive. A peer that sends a byte now and then would never end.
constexpr float LongestArrival = 30;

}  // namespace

HttpRequestor::HttpRequestor(std::shared_ptr<INetworkAgent> networkAgent, std::string rumServiceName,
                             std::string requestId)
    : _rumServiceName(std::move(rumServiceName)),
      _rumRequestId(std::move(requestId)),
      _requestIndex(_requestCounter++),
      _networkAgent(std::move(networkAgent)) {
  NLogger::TraceChannel(Channel, "HttpRequestor Consturctor: index {0} {1}", _requestIndex, _rumServiceName);
}

void HttpRequestor::DoRequest(std::shared_ptr<HttpRequestData> request,
                              std::shared_ptr<IRequestStrategy> strategy, Callback callback) {
  NLogger::TraceChannel(Channel, "HttpRequestor DoRequest: index {0} {1}", _requestIndex, _rumServiceName);
  _httpRequestData = std::move(request);
  _requestStrategy = std::move(strategy);
  _callback = std::move(callback);
  _maxWaitTime = 0;
  _alreadyTryTimes = 0;
  _deltaTime = 0;
  DoRequestInternal(_requestStrategy->GetRequestTimeOut(*this).timeOut, false, false);
}

void HttpRequestor::DoRequestInternal(float timeOut, bool reusePrevious, bool isRetry) {
  _working = true;
  ++_alreadyTryTimes;
  _maxWaitTime += timeOut;
  _timeOut = timeOut;
  if (!reusePrevious) {
    ++_validRequestNumber;
  }
  const int64_t sendTime = ServerTime::Instance().ServerTimestampInMilliseconds();
  _httpRequestData->headersDict["Request-Time"] = std::to_string(sendTime);
  _httpRequestData->headersDict["Request-Index"] = std::to_string(_requestIndex);
  if (isRetry) {
    _httpRequestData->headersDict["Client-Retry"] = "1";
  }
  if (_httpRequestData->method == HttpMethod::Get) {
    CancelTries();  // this one goes on where they have ended
  }
  _tries.push_back(_networkAgent->Http()->Send(
      *_httpRequestData, [self = Shared(this), number = _validRequestNumber, sendTime](
                             bool success, const std::shared_ptr<HttpResponseData>& response) {
        self->OnSent(number, sendTime, success, response);
      }));
}

void HttpRequestor::OnSent(int requestNumber, int64_t sendTime, bool success,
                           const std::shared_ptr<HttpResponseData>& response) {
  const int64_t receivedTime = ServerTime::Instance().ServerTimestampInMilliseconds();
  NLogger::TraceChannel(Channel, "HttpRequestor Response: index {0} {1}", _requestIndex, _rumServiceName);
  _requestStrategy->SendRumStatistics(
      {.rumServiceName = _rumServiceName,
       .url = _httpRequestData->url,
       .responseCode = response->responseCode,
       .lag = static_cast<int32_t>(receivedTime - sendTime),
       .requestSize = static_cast<int32_t>(_httpRequestData->requestContent.size()),
       .responseSize = static_cast<int32_t>(response->responseContent.size()),
       .rumRequestId = _rumRequestId,
       .sendTime = sendTime,
       .receivedTime = receivedTime});
  if (success && response->responseCode == HttpStatusOk) {
    OnResponse(requestNumber, response);
  } else if (requestNumber == _validRequestNumber) {
    // No answer will come any more, and a download would wait for two minutes: somebody may stand behind
    // clouds meanwhile. The pauses grow, so that a long loss of the connection uses up no tries.
    WaitForWhatArrives();  // now: the last bytes before the failure give it no more time
    const float pause =
        _requestStrategy->IsRetryImmediately() ? 0 : std::ldexp(FirstPause, _alreadyTryTimes - 1);
    _deltaTime = std::max(_deltaTime, _maxWaitTime - pause);  // the next tick takes it for a time-out
  }
}

void HttpRequestor::Tick(float delta) {
  if (!_working) {
    return;
  }
  _deltaTime += delta;
  WaitForWhatArrives();
  if (_deltaTime < _maxWaitTime) {
    return;
  }
  const auto next = _requestStrategy->GetRequestTimeOut(*this);
  if (next.needRetry) {
    DoRequestInternal(next.timeOut, next.reusePrevious, true);  // earlier attempts go on and may still answer
  } else {
    OnResponse(_validRequestNumber, nullptr);
  }
}

void HttpRequestor::WaitForWhatArrives() {
  int64_t received = 0;
  for (const auto& attempt : _tries) {
    received += attempt ? attempt->Received() : 0;
  }
  if (received > std::exchange(_received, received) && _deltaTime < _timeOut * LongestArrival) {
    _maxWaitTime = std::max(_maxWaitTime, _deltaTime + _timeOut);
  }
}

void HttpRequestor::CancelTries() {
  for (const auto& attempt : std::exchange(_tries, {})) {
    if (attempt) {
      attempt->Cancel();
    }
  }
}

void HttpRequestor::OnResponse(int requestNumber, const std::shared_ptr<HttpResponseData>& response) {
  if (!_working) {
    NLogger::LogChannel(Channel, "already have one response, skip this one");
    return;
  }
  if (requestNumber != _validRequestNumber) {
    NLogger::LogChannel(Channel, "abondand request, skip this one");
    return;
  }
  const int64_t responseCode = response ? response->responseCode : 0;
  // Without an answer there is nothing to read, and a detour would let the next tick give up once more.
  if (!response || !_requestStrategy->IsParseProtocolAsync()) {
    DoResponse(_requestStrategy->ParseProtocol(response), responseCode);
    return;
  }
  TaskManager::Instance().RunAsync(
      [self = Shared(this), strategy = _requestStrategy, requestNumber, response, responseCode] {
        const ProtocolPtr protocol = strategy->ParseProtocol(response);
        TaskManager::Instance().QueueOnMainThread([self, requestNumber, protocol, responseCode] {
          // Another answer may have come meanwhile.
          if (self->_working && requestNumber == self->_validRequestNumber) {
            self->DoResponse(protocol, responseCode);
          }
        });
      });
}

void HttpRequestor::DoResponse(const ProtocolPtr& protocol, int64_t responseCode) {
  if (_requestStrategy->IsLockTimeout(protocol, responseCode)) {
    NLogger::LogChannel(Blue, Channel, "Retry When Lock Timeout.");
    return;
  }
  if (_requestStrategy->FixServiceToken(protocol, responseCode)) {
    NLogger::LogChannel(Blue, Channel, "Retry After Service Token Fixed.");
    _requestStrategy->FixRequestToken(*_httpRequestData);
    DoRequest(_httpRequestData, _requestStrategy, _callback);
    return;
  }
  _working = false;
  CancelTries();  // their answers would only take up the line
  const Callback callback = std::exchange(_callback, {});
  callback(protocol, responseCode);
  Reset();
}

void HttpRequestor::Reset() {
  NLogger::TraceChannel(Channel, "HttpRequestor Reset: index {0} {1}", _requestIndex, _rumServiceName);
  _working = false;
  // An order may not have reached the server yet.
  if (_httpRequestData && _httpRequestData->method == HttpMethod::Get) {
    CancelTries();
  }
}

}  // namespace Brimwork
