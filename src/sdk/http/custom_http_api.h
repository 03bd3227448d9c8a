// The kit's requests as the game sends them: with their own headers, and through a proxy when there is one.
#pragma once

#include "sdk/http/pl_http_api.h"

class CustomHttpApi : public PLIHttpApi {
 public:
  void Send(const PLHttpRequestData& request, Callback callback) override;
  bool IsThreadSupported() const override { return true; }

  /// Told of each failed request after its callback.
  Signal<const PLHttpResponseData&> OnError;

 private:
  void ApplyProxy() override;
};
