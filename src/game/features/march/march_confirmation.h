// The two questions with which the server may answer a march or a rally in place of starting it.
#pragma once

#include <string_view>

#include "framework/core/n_logger.h"
#include "framework/service/send_request.h"
#include "framework/service/service_response.h"
#include "game/ui/message_box_utils.h"

/// Asks whether the troops shall go all the same. `goOn` must own what it needs: the selection is closed by
/// then.
void WarnBeforeMarch(std::string_view content, Delegate<void()> goOn);

/// Whether the answer is about the player's peace shield. If he gives it up, the request is sent again with
/// the same user data.
template <class Request>
bool HandlePeaceShield(const BaseServiceResponse& response) {
  if (!response.payload.Has("break_shield")) {
    return false;
  }
  if (response.payload["break_shield"].AsInt() == 1) {
    const auto sendAgain = [request = response.ParamAs<Request>(), userData = response.GetUserData()] {
      if (!request) {
        return NLogger::Error("response.param as {0} is null:", TypeName<Request>());
      }
      request->confirm = true;
      SentRequest(request, Lockable::Screen(), userData);
    };
    MessageBoxUtils::ShowPeaceShieldWarning(sendAgain, {});
  }
  return true;
}
