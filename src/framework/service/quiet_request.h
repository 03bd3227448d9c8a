// Requests that never get in the way of the player's orders. An order of his is ignored while another one is
// under way; these wait for their turn, however many there are, and no order is ignored because of them.
#pragma once

#include "framework/service/send_request.h"

namespace Brimwork {

/// Marks such a request on its way to the service manager, which hands on only what it holds.
struct RequestInTurn {
  std::any userData;
  bool isQuiet = false;
};

/// For what the game asks by itself. A refusal opens no message, for the player hasn't asked.
template <std::derived_from<BaseServiceParameter> Request>
SentRequest SendQuietly(Request request, std::any userData = {}) {
  return SendRequest(std::move(request), {}, RequestInTurn{std::move(userData), true});
}

/// For what gives the player something and costs him nothing: he may tap several such buttons at once. Asked
/// for the same thing again before the answer, it is ignored.
template <std::derived_from<BaseServiceParameter> Request>
SentRequest SendInTurn(Request request, const Lockable& lockable = {}, std::any userData = {}) {
  return SendRequest(std::move(request), lockable, RequestInTurn{std::move(userData)});
}

}  // namespace Brimwork
