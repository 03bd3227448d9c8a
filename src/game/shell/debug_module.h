// DebugModule: hands every deep link that reaches the game to the developers' switches.
#pragma once

#include "framework/core/module_manager.h"

class DebugModule : public BaseModule {
 public:
  void OnRegister() override;
  void OnRemove() override;

 private:
  void OnDeeplinkUpdate();
};
