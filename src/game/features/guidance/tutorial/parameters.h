// What the windows of scripted dialogs are opened with.
#pragma once

#include "base/delegate.h"
#include "framework/ui/kit/window_parameter.h"

struct TalkDialogParameter {
  int32_t i_dialog = 0;     // a row of DialogGroupConfig
  int32_t currentStep = 1;  // the line to begin with, from 1
  Delegate<void()> completeCallBack;
};
DECLARE_WINDOW(TalkDialogUIMediator, TalkDialogParameter);
