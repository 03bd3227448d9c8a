// The three transports. The package transport is the default; the polled ones look at their requests once a
// frame.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "framework/core/game_facade.h"
#include "framework/service/http_api.h"

namespace engine {
class WebExchange;
struct WebResponse;
}  // namespace engine

namespace Brimwork {

class PackageHttpOperation : public IHttpAsyncOperation {
 public:
  explicit PackageHttpOperation(std::shared_ptr<engine::WebExchange> request)
      : _request(std::move(request)) {}
  bool IsDone() const;
  float Progress() const;
  int64_t Received() const override;
  void Cancel() override;

 private:
  std::shared_ptr<engine::WebExchange> _request;
};

class PackageHttpApi : public BrimObject, public IHttpApi {
 public:
  static constexpr const char* DEFAULT_IP = "127.0.0.1";
  static constexpr int DEFAULT_PORT = 8888;

  /// Raised after the callback of every failed request.
  Signal<const HttpResponseData&> OnError;

  std::shared_ptr<IHttpAsyncOperation> Send(const HttpRequestData& request, Callback callback) override;
  bool IsThreadSupported() const override { return true; }
  void SetEnableProxy(bool isEnabled) override;
  void SetProxyIP(const std::string& address) override;
  void SetProxyPort(int port) override;

 private:
  void OnResponse(const std::string& url, const engine::WebResponse& response, const Callback& callback);
  void UpdateProxy();

  std::string _proxyIP = DEFAULT_IP;
  int _proxyPort = DEFAULT_PORT;
  bool _enableProxy = false;
};

/// What the two polled transports have in common. They keep their proxy settings to themselves.
class PolledHttpApi : public BrimObject, public IHttpApi, public ITicker {
 public:
  Signal<const HttpResponseData&> OnError;

  std::shared_ptr<IHttpAsyncOperation> Send(const HttpRequestData& request, Callback callback) override;
  bool IsThreadSupported() const override { return false; }
  void SetEnableProxy(bool isEnabled) override { EnableProxy = isEnabled; }
  void SetProxyIP(const std::string& address) override { ProxyIP = address; }
  void SetProxyPort(int port) override { ProxyPort = port; }
  void Tick(float delta) override;
  void Release() override;

  bool EnableProxy = false;
  std::string ProxyIP;
  int ProxyPort = 0;

 private:
  struct Pending {
    std::string url;
    std::shared_ptr<engine::WebExchange> request;
    Callback callback;
  };

  void Finish(const Pending& pending);

  std::vector<Pending> _requestDict;
};

class EngineHttpApi : public PolledHttpApi {};

/// The older web request of the engine. It posts whatever has a body and gets everything else.
class LegacyWebHttpApi : public PolledHttpApi {
 public:
  std::shared_ptr<IHttpAsyncOperation> Send(const HttpRequestData& request, Callback callback) override;
};

}  // namespace Brimwork
