// CinematicModule: whether the intro has been seen on this device.
#pragma once

#include "framework/core/module_manager.h"

class CinematicModule : public BaseModule {
 public:
  bool Completed() const;
  void SetCompleted(bool isCompleted);
};
