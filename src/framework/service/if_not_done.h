// IfNotDone: takes back what was shown before the server has agreed.
//
//   _switch->Show(isOn);
//   IfNotDone(SendRequest(...), this, &Self::ShowWhatHolds);
#pragma once

#include "framework/service/send_request.h"

namespace Brimwork {

/// Calls the handler when the server refuses a command, and at once for one that is ignored because the same
/// is under way.
template <class Handler>
const SentRequest& IfNotDone(const SentRequest& request, Managed* owner, Handler handler) {
  if (request.Result() == ServiceResult::Sent) {
    return request.Else(owner, std::move(handler));
  }
  Weakly<const BaseServiceResponse&>(owner, std::move(handler))(BaseServiceResponse());
  return request;
}

}  // namespace Brimwork
