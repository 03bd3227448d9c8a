// VipModule: the player's VIP level, which counts only while VIP is active.
#pragma once

#include <cstdint>

#include "framework/core/module_manager.h"

class UserProfileDatabaseCell;

class VipModule : public BaseModule {
 public:
  int64_t UserVipPoints() const;
  int32_t UserVipLevel() const;
  bool IsVipActive() const { return VipActiveLeftTime() > 0; }
  int64_t VipActiveLeftTime() const;  // seconds
  int32_t MaxVipLevel() const;
  static constexpr int32_t MinVipLevel = 1;

  /// Days without a break on which the player has logged in, as the server counts them.
  int64_t ConsecutiveLoginDays = 0;
  /// Points that the present row of days brings.
  int64_t ConsecutiveLoginRewards() const;

  void OnRegister() override;

 private:
  void OnProfileChanged(const std::shared_ptr<UserProfileDatabaseCell>& profile);

  int32_t VipBasePointReward = 0;
  int32_t VipIncrementalPointReward = 0;
  int32_t VipMaxPointReward = 0;
};
