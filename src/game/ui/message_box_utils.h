// MessageBoxUtils: warnings that several features share.
#pragma once

#include "base/delegate.h"

namespace MessageBoxUtils {

/// Asks before a march ends the player's peace shield. The safe answer is the highlighted one.
void ShowPeaceShieldWarning(Delegate<void()> confirmCallBack, Delegate<void()> cancelCallBack);

}  // namespace MessageBoxUtils
