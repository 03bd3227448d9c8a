// HudActivitiesModule: remembers whether the wounded compensation runs, also while no main screen is open.
#pragma once

#include "framework/core/module_manager.h"

class HudActivitiesModule : public BaseModule {
 public:
  void OnRegister() override;

  bool IsWoundedCompensationOpen() const { return isCompensationOpen; }

 private:
  bool isCompensationOpen = false;
};
