// The transports over the engine's web client.
#include "framework/service/http_transports.h"

#include "engine/web/web_client.h"

namespace Brimwork {
namespace {

constexpr int PolledFailure = -100;

engine::WebRequest ToWebRequest(const HttpRequestData& request) {
  engine::WebRequest web;
  web.url = request.url;
  web.isPost = request.method == HttpMethod::Post;
  web.body = request.requestContent;
  web.headers.assign(request.headersDict.begin(), request.headersDict.end());
  web.isRetry = request.headersDict.contains("Client-Retry");
  return web;
}

}  // namespace

bool PackageHttpOperation::IsDone() const {
  return _request->IsDone();
}
float PackageHttpOperation::Progress() const {
  return _request->Progress();
}
int64_t PackageHttpOperation::Received() const {
  return _request->Received();
}
void PackageHttpOperation::Cancel() {
  _request->Cancel();
}

std::shared_ptr<IHttpAsyncOperation> PackageHttpApi::Send(const HttpRequestData& request, Callback callback) {
  const auto self = Shared(this);
  return std::make_shared<PackageHttpOperation>(engine::WebClient::Instance().Send(
      ToWebRequest(request),
      [self, url = request.url, callback = std::move(callback)](const engine::WebResponse& response) {
        self->OnResponse(url, response, callback);
      }));
}

void PackageHttpApi::OnResponse(const std::string& url, const engine::WebResponse& response,
                                const Callback& callback) {
  const auto data = std::make_shared<HttpResponseData>();
  data->url = url;
  const bool isSuccess = (response.status >= 200 && response.status < 300) || response.status == 304;
  if (isSuccess) {
    data->responseCode = response.status;
    data->responseContent = response.body;
    for (const auto& [name, value] : response.headers) {
      data->headers[name].push_back(value);
    }
  } else {
    data->responseContent = response.statusText;
  }
  callback(isSuccess, data);
  if (!isSuccess) {
    OnError(*data);
  }
}

void PackageHttpApi::SetEnableProxy(bool isEnabled) {
  _enableProxy = isEnabled;
  UpdateProxy();
}

void PackageHttpApi::SetProxyIP(const std::string& address) {
  _proxyIP = address;
  UpdateProxy();
}

void PackageHttpApi::SetProxyPort(int port) {
  _proxyPort = port;
  UpdateProxy();
}

void PackageHttpApi::UpdateProxy() {
  const bool isAddress = !_proxyIP.empty() && _proxyIP.find_first_of(" /\\?#@") == std::string::npos &&
                         _proxyPort > 0 && _proxyPort <= 65535;
  engine::WebClient::Instance().SetProxy(
      _enableProxy && isAddress ? "http://" + _proxyIP + ":" + std::to_string(_proxyPort) : std::string());
}

std::shared_ptr<IHttpAsyncOperation> PolledHttpApi::Send(const HttpRequestData& request, Callback callback) {
  if (_requestDict.empty()) {
    GameFacade::Instance().AddTicker(this);  // only while there is something to look at
  }
  auto exchange = engine::WebClient::Instance().Send(ToWebRequest(request));
  _requestDict.push_back({request.url, exchange, std::move(callback)});
  return std::make_shared<PackageHttpOperation>(std::move(exchange));
}

void PolledHttpApi::Tick(float) {
  std::vector<Pending> finished;
  std::erase_if(_requestDict, [&finished](Pending& pending) {
    const bool isDone = pending.request->IsDone();
    if (isDone && !pending.request->IsCancelled()) {
      finished.push_back(std::move(pending));
    }
    return isDone;
  });
  for (const Pending& pending : finished) {  // a callback may send the next request
    Finish(pending);
  }
}

void PolledHttpApi::Finish(const Pending& pending) {
  const engine::WebResponse& response = pending.request->Response();
  const auto data = std::make_shared<HttpResponseData>();
  data->url = pending.url;
  const bool isAnswered = response.status != 0;
  data->responseCode = isAnswered ? response.status : PolledFailure;
  data->responseContent = isAnswered ? response.body : response.error;
  pending.callback(isAnswered, data);
  if (!isAnswered) {
    OnError(*data);
  }
}

void PolledHttpApi::Release() {
  GameFacade::Instance().RemoveTicker(this);
  for (const Pending& pending : _requestDict) {
    pending.request->Cancel();
  }
  _requestDict.clear();
}

std::shared_ptr<IHttpAsyncOperation> LegacyWebHttpApi::Send(const HttpRequestData& request,
                                                            Callback callback) {
  HttpRequestData sent = request;
  sent.method = request.requestContent.empty() ? HttpMethod::Get : HttpMethod::Post;
  return PolledHttpApi::Send(sent, std::move(callback));
}

}  // namespace Brimwork
