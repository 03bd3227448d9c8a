// KeepAliveModule: lets the game server hear from the client while the player sends nothing.
#pragma once

#include <cstdint>

#include "framework/core/module_manager.h"
#include "framework/core/ticker.h"

class KeepAliveModule : public BaseModule, public ISecondTicker {
 public:
  void OnRegister() override;
  void OnRemove() override;
  void Tick(float delta) override;

 private:
  int64_t _lastPingTime = 0;
};
