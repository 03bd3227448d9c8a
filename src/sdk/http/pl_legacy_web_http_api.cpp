// Requests as behaviours on the kit's own object.
#include "sdk/http/pl_legacy_web_http_api.h"

#include "engine/web/web_client.h"
#include "sdk/pl_component_factory.h"

// Runs each request as a component of its own: Send adds it and fills it in, OnBegin starts the
// exchange, and OnFrame looks each frame whether it is done. Both setters must have run before
// OnBegin, which reads the request.
REGISTER_COMPONENT(LegacyWebHttp);

void PLLegacyWebHttpApi::Send(const PLHttpRequestData& request, Callback callback) {
  PLComponentFactory::AddComponent<LegacyWebHttp>().SetHttpRequest(request).SetResponseCallback(
      std::move(callback));
}

LegacyWebHttp& LegacyWebHttp::SetHttpRequest(PLHttpRequestData request) {
  _request = std::move(request);
  return *this;
}

LegacyWebHttp& LegacyWebHttp::SetResponseCallback(PLIHttpApi::Callback callback) {
  _callback = std::move(callback);
  return *this;
}

void LegacyWebHttp::OnBegin() {
  _exchange = engine::WebClient::Instance().Send({.url = _request.url,
                                                  .isPost = true,
                                                  .body = _request.requestContent,
                                                  .headers = {{"Content-Type", "application/json"}}});
}

void LegacyWebHttp::OnFrame() {
  if (!_exchange || !_exchange->IsDone()) {
    return;
  }
  // Taking the exchange out of the member makes the next OnFrame return early, so the callback
  // can't run twice.
  const auto exchange = std::exchange(_exchange, nullptr);
  const engine::WebResponse& response = exchange->Response();
  const bool isSuccess = response.status >= 200 && response.status < 300;
  engine::Destroy(Ref<engine::Component>(this));
  // The real status is reduced to two values: 204 arrives as 200, and 404 as 500 with an empty
  // body.
  _callback(isSuccess, {isSuccess ? 200 : 500, isSuccess ? response.body : "", _request.url});
}
