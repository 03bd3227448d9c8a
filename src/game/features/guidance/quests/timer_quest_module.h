// TimerQuestModule: quests that are open for a while.
#pragma once

#include <cstdint>

#include "framework/core/module_manager.h"

class TimerQuestModule : public BaseModule {
 public:
  /// The stronghold level from which timer quests are open.
  int32_t UnlockLevel() const;
  bool IsTimerQuestUnlock() const;

 private:
  mutable int32_t _unlockLevel = -1;
};
