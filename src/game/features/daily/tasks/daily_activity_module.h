// DailyActivityModule: the points of the daily tasks, and the chests that they open.
#pragma once

#include <cstdint>
#include <memory>

#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"
#include "game/base/amounts.h"

class DailyRewardConfigCell;
class UserInfoExtDatabaseCell;

class DailyActivityModule : public BaseModule {
 public:
  /// Today's points of one type of task.
  int32_t GetScore(int32_t type) const;
  /// The chests that today's points open, and that are still shut.
  int32_t AmountCanClaim() const;

  // What a chest holds at the present level of the stronghold, in the order of the ids.
  Amounts GetRewardItems(const DailyRewardConfigCell& chest) const;
  Amounts GetRewardResources(const DailyRewardConfigCell& chest) const;
  Amounts GetCollectRewards(const DailyRewardConfigCell& chest) const;

  void LoadDailyRewardGetList();
  /// What the chest holds flies in, wherever the player is by then.
  SentRequest RequestDailyRewardOpenChest(int64_t i_chest, Lockable lockable);

  void OnRegister() override;

 private:
  void OnChestOpened(const BaseServiceResponse& response);
  void OnUserInfoExtChanged(const std::shared_ptr<UserInfoExtDatabaseCell>& row);
};
