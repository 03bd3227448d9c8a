// SendQuietly: for what the game asks by itself. It keeps no order of the player's from being sent at once.
#pragma once

#include "framework/service/send_request.h"

namespace Brimwork {

/// A refusal opens no message, for the player hasn't asked.
template <std::derived_from<BaseServiceParameter> Request>
SentRequest SendQuietly(Request request, std::any userData = {}) {
  return SendRequest(std::move(request), {}, RequestInTurn{std::move(userData), true});
}

}  // namespace Brimwork
