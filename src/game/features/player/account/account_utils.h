// AccountUtils: what the windows about the account share.
#pragma once

#include <cstdint>
#include <string>

#include "sdk/pl_user.h"

namespace AccountUtils {

/// Empty for an unknown platform.
std::string GetBrandIcon(PLAccountType type);
/// In the player's language.
std::string GetUnbindWarningTitle(PLAccountType type);

/// Tells the player what a code of the publisher's kit means, unless it is 0. Gives whether it has.
bool ToastIfFailed(int32_t code);
void SendAccountBindSuccess();
/// Restarts the game with the account that is bound to the player's identity on that platform.
void SwitchAccount(PLAccountType type);
/// Makes a fresh account the player's, for the restart that follows. False when its id is no number.
bool AdoptNewAccount(const PLUser& user);

}  // namespace AccountUtils
