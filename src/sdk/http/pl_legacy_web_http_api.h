// The kit's own requests, before the game gives it better ones: always a POST of JSON, one behaviour for
// each.
#pragma once

#include <memory>

#include "engine/scene/component.h"
#include "sdk/http/pl_http_api.h"

namespace engine {
class WebExchange;
}

class PLLegacyWebHttpApi : public PLIHttpApi {
 public:
  void Send(const PLHttpRequestData& request, Callback callback) override;
  bool IsThreadSupported() const override { return false; }
};

/// One request. It is gone when its callback has run.
class LegacyWebHttp : public engine::Component {
 public:
  LegacyWebHttp& SetHttpRequest(PLHttpRequestData request);
  LegacyWebHttp& SetResponseCallback(PLIHttpApi::Callback callback);
  void OnBegin() override;
  void OnFrame() override;

 private:
  PLHttpRequestData _request;
  PLIHttpApi::Callback _callback;
  std::shared_ptr<engine::WebExchange> _exchange;
};
