// RebelModule: the event in which rebels attack the alliance.
#pragma once

#include "framework/core/module_manager.h"

class RebelModule : public BaseModule {
 public:
  /// Whether the event has begun; it stays so until it leaves the list of events.
  bool IsRebelStart() const;
  /// Counted from 1; 0 without the event.
  int32_t CurrentWave() const;
  /// Seconds until the current wave ends; negative when none runs.
  int64_t WaveLeftTime() const;
};
