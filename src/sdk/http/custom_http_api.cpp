// Requests of the publisher's kit over the engine's web client.
#include "sdk/http/custom_http_api.h"

#include "engine/web/web_client.h"

namespace {

// Translates the kit's requests into the engine's and sorts the answers: a status from 200 to 299
// is a success and passes on status and body, anything else is a failure with code 0 and the
// status text. The proxy is set on the shared web client, so it isn't limited to this object's
// requests.
constexpr int Timeout = 30;  // seconds: a login or an order must not hang on a dead connection

}  // namespace

void CustomHttpApi::Send(const PLHttpRequestData& request, Callback callback) {
  engine::WebRequest sent{.url = request.url,
                          .isPost = request.method == PLHttpRequestData::HttpMethod::Post,
                          .body = request.requestContent,
                          .headers = request.headersDict,
                          .timeoutSeconds = Timeout};
  // The lambda captures no `this`, so an answer may arrive after this object is gone.
  engine::WebClient::Instance().Send(
      std::move(sent), [callback, onError = OnError, url = request.url](const engine::WebResponse& response) {
        if (response.status >= 200 && response.status < 300) {
          callback(true, {response.status, response.body, url});
          return;
        }
        const PLHttpResponseData failure{0, response.statusText, url};
        callback(false, failure);
        onError(failure);
      });
}

void CustomHttpApi::ApplyProxy() {
  // All three conditions must hold; a port of 0, for example, sends an empty text even with the
  // proxy enabled.
  const bool isUsable = _enableProxy && !_proxyIP.empty() && _proxyPort > 0;
  engine::WebClient::Instance().SetProxy(isUsable ? "http://" + _proxyIP + ":" + std::to_string(_proxyPort)
                                                  : "");
}
