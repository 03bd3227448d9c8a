// How the publisher's kit sends its HTTP requests.
#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "base/delegate.h"

struct PLHttpRequestData {
  enum class HttpMethod { Post = 0, Get = 1 };

  std::string url;
  HttpMethod method = HttpMethod::Post;
  std::vector<std::pair<std::string, std::string>> headersDict = {};
  std::string requestContent = {};
};

struct PLHttpResponseData {
  int64_t responseCode = 0;     // the HTTP status, 0 when none is known
  std::string responseContent;  // the body, or on failure what the server said about it
  std::string url;
};

class PLIHttpApi {
 public:
  using Callback = Delegate<void(bool success, const PLHttpResponseData& response)>;

  virtual ~PLIHttpApi() = default;

  /// The callback runs once, on the main thread.
  virtual void Send(const PLHttpRequestData& request, Callback callback) = 0;
  virtual bool IsThreadSupported() const = 0;

  bool EnableProxy() const { return _enableProxy; }
  const std::string& ProxyIP() const { return _proxyIP; }
  int32_t ProxyPort() const { return _proxyPort; }
  void SetEnableProxy(bool isEnabled) {
    _enableProxy = isEnabled;
    ApplyProxy();
  }
  void SetProxyIP(std::string ip) {
    _proxyIP = std::move(ip);
    ApplyProxy();
  }
  void SetProxyPort(int32_t port) {
    _proxyPort = port;
    ApplyProxy();
  }

 protected:
  static constexpr const char* DEFAULT_IP = "127.0.0.1";
  static constexpr int32_t DEFAULT_PORT = 8888;

  virtual void ApplyProxy() {}

  bool _enableProxy = false;
  std::string _proxyIP = DEFAULT_IP;
  int32_t _proxyPort = DEFAULT_PORT;
};
