// StaminaModule: the lord's stamina, which grows back with time between what the server tells.
#pragma once

#include <cstdint>
#include <memory>

#include "framework/core/module_manager.h"
#include "framework/core/ticker.h"

class UserInfoExtDatabaseCell;

class StaminaModule : public BaseModule {
 public:
  int64_t GetCurrentStamina() const { return _currentValue; }
  int64_t GetMaxStamina() const { return _maxValue; }
  /// The value before the last change, to animate from.
  int64_t GetLastStamina() const { return _lastValue; }

  /// Share of the maximum at this moment; above 1 after a refill from items.
  float NormalizedValue() const;
  int64_t FullInSeconds() const;
  /// Seconds that one point takes.
  float RecoverSpeed() const;
  float CalculateCurrentValue() const;
  void SetCurrentValue(int64_t value);

  void OnRegister() override;

 private:
  void Tick();
  void OnUserInfoExtChanged(const std::shared_ptr<UserInfoExtDatabaseCell>& row);
  void Recompute() { SetCurrentValue(static_cast<int32_t>(CalculateCurrentValue())); }

  int64_t _maxValue = 0;
  int64_t _lastValue = 0;
  int64_t _currentValue = 0;
};
