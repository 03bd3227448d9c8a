// The policy of an HTTP exchange: time-outs, retries, how an answer is read and what it does.
#pragma once

#include <any>
#include <cstdint>
#include <memory>
#include <string>

#include "base/delegate.h"
#include "base/json.h"
#include "framework/core/brim_object.h"

namespace Brimwork {

class BaseServiceParameter;
class BaseServiceResponse;
class HttpRequestData;
class HttpRequestor;
class HttpResponseData;

/// A decoded answer: JSON for a game operation, the raw record for a download.
struct Protocol {
  Json answer;
  std::shared_ptr<HttpResponseData> download;
  bool isQuiet = false;  // the game has asked by itself: a refusal opens no message
  Json beginning = {};   // data that is applied a frame earlier, as the whole would take too long for one
};

/// Empty when an exchange ended without an answer that could be read.
using ProtocolPtr = std::shared_ptr<const Protocol>;

/// Tells the end of one request, after everything else in its answer has been applied.
using RequestCompletion =
    Delegate<void(bool result, const BaseServiceResponse& response, const ProtocolPtr& protocol)>;

/// The statistics of one attempt.
struct RumStatistics {
  std::string rumServiceName;
  std::string url;
  int64_t responseCode = 0;
  int32_t lag = 0;  // milliseconds
  int32_t requestSize = 0;
  int32_t responseSize = 0;
  std::string rumRequestId;
  int64_t sendTime = 0;
  int64_t receivedTime = 0;
};

class IRequestStrategy {
 public:
  struct TimeOut {
    bool needRetry = true;
    float timeOut = 0;           // seconds for the attempt that follows
    bool reusePrevious = false;  // a late answer to an earlier attempt still counts
  };

  virtual ~IRequestStrategy() = default;

  /// Asked when an exchange starts, and again whenever an attempt has run out of time.
  virtual TimeOut GetRequestTimeOut(const HttpRequestor& requestor) = 0;
  /// The server is busy with this player: the answer doesn't count, the next attempt comes in its time.
  virtual bool IsLockTimeout(const ProtocolPtr& protocol, int64_t responseCode) = 0;
  /// The answer brought a new session token: the exchange starts over.
  virtual bool FixServiceToken(const ProtocolPtr& protocol, int64_t responseCode) = 0;
  virtual bool IsRetryImmediately() = 0;
  virtual bool IsParseProtocolAsync() = 0;
  /// May run on the background worker. `response` is empty when the exchange was given up.
  virtual ProtocolPtr ParseProtocol(const std::shared_ptr<HttpResponseData>& response) = 0;
  virtual void FixRequestToken(HttpRequestData& request) = 0;
  virtual void SendRumStatistics(const RumStatistics& statistics) = 0;
  /// An order of the player's has been under way for long, or none is any more.
  virtual void OnWaitChanged(bool /*isLong*/) {}
  virtual void ProcessResponse(const std::shared_ptr<BaseServiceParameter>& parameter,
                               const ProtocolPtr& protocol, int64_t responseCode,
                               const RequestCompletion& callback, const std::any& userData) = 0;
};

}  // namespace Brimwork
