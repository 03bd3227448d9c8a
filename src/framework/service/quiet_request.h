// SendQuietly: for what the game asks by itself. A refusal opens no message, for the player hasn't asked.
#pragma once

#include "framework/service/send_request.h"

namespace Brimwork {

/// Marks such a request on its way to the service manager, which hands on only what it holds.
struct QuietRequest {
  std::any userData;
};

template <std::derived_from<BaseServiceParameter> Request>
SentRequest SendQuietly(Request request, std::any userData = {}) {
  return SendRequest(std::move(request), {}, QuietRequest{std::move(userData)});
}

}  // namespace Brimwork
