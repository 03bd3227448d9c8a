// The records of one HTTP exchange and the interface of what carries them.
#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "base/delegate.h"
#include "framework/core/brim_object.h"
#include "framework/service/service_parameter.h"

namespace Brimwork {

inline constexpr int64_t HttpStatusOk = 200;

enum class HttpMethod { Post = 0, Get = 1 };

class HttpRequestData : public BrimObject {
 public:
  std::string url;
  HttpMethod method = HttpMethod::Post;
  std::string requestContent;
  HttpHeaders headersDict;
};

class HttpResponseData : public BrimObject {
 public:
  int64_t responseCode = 0;     // the HTTP status; 0 or -100 when no answer arrived
  std::string responseContent;  // the body, or why there is none
  std::string url;
  std::map<std::string, std::vector<std::string>> headers;
};

/// A request under way.
class IHttpAsyncOperation {
 public:
  virtual ~IHttpAsyncOperation() = default;
  /// Bytes of the answer that have arrived.
  virtual int64_t Received() const = 0;
  /// Ends it; its callback will not run.
  virtual void Cancel() = 0;
};

class IHttpApi : public virtual IObject {
 public:
  using Callback = Delegate<void(bool success, std::shared_ptr<HttpResponseData> data)>;

  /// Sends a request. The callback runs exactly once, on the main thread, unless it is cancelled or the
  /// transport is released first.
  virtual std::shared_ptr<IHttpAsyncOperation> Send(const HttpRequestData& request, Callback callback) = 0;
  /// Whether Send may be called from other threads.
  virtual bool IsThreadSupported() const = 0;

  // An HTTP proxy for later requests.
  virtual void SetEnableProxy(bool isEnabled) = 0;
  virtual void SetProxyIP(const std::string& address) = 0;
  virtual void SetProxyPort(int port) = 0;
};

}  // namespace Brimwork
