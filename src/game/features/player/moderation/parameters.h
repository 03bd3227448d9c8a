// What the moderators' windows are opened with.
#pragma once

#include <cstdint>

#include "framework/ui/kit/window_parameter.h"

// Ties each window to the type it is opened with: void where nothing is needed, ModTargetParameter
// where one player is meant.
DECLARE_WINDOW(ModMainPageUIMediator, void);
DECLARE_WINDOW(ModDutyUIMediator, void);
DECLARE_WINDOW(ModConcactListUIMediator, void);
DECLARE_WINDOW(ModSetLanguageUIMediator, void);

struct ModTargetParameter {
  int64_t uid = 0;
};
DECLARE_WINDOW(ModMuteUIMediator, ModTargetParameter);
DECLARE_WINDOW(ModReportUIMediator, ModTargetParameter);
