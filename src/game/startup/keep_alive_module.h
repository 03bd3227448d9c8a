// KeepAliveModule: lets the game server hear from the client while the player sends nothing.
#pragma once

#include <cstdint>

#include "framework/core/module_manager.h"

class KeepAliveModule : public BaseModule {
 public:
  void OnRegister() override;
  void OnRemove() override;

 private:
  void Tick();

  int64_t _lastPingTime = 0;
};
