// What other features need in order to open the mail's windows.
#pragma once

#include "base/json.h"
#include "framework/ui/kit/window_parameter.h"

struct MailBattleDetailParameter {
  Json rawData;  // of the report's button
};
DECLARE_WINDOW(MailBattleDetailUIMediator, MailBattleDetailParameter);
