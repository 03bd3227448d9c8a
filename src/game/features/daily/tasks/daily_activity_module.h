// DailyActivityModule: points of the daily tasks.
#pragma once

#include <cstdint>
#include <memory>

#include "framework/core/module_manager.h"

class UserInfoExtDatabaseCell;

class DailyActivityModule : public BaseModule {
 public:
  /// Today's points of one type of task.
  int32_t GetScore(int32_t type) const;
  /// The chests that today's points open, and that are still shut.
  int32_t AmountCanClaim() const;

  void OnRegister() override;
  void OnRemove() override;

 private:
  void OnUserInfoExtChanged(const std::shared_ptr<UserInfoExtDatabaseCell>& row);
};
