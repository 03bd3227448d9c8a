// ActivityRewardCenterModule: rewards that the server has put aside for the player to collect.
#pragma once

#include <memory>
#include <vector>

#include "framework/core/module_manager.h"
#include "game/base/generic_event.h"

class AllianceRewardCenterDatabaseCell;
class ListenerSwitch;
class RewardCenterDatabaseCell;

class ActivityRewardCenterEvent_DataChanged : public NamedEvent<ActivityRewardCenterEvent_DataChanged> {
 public:
  static constexpr const char* NAME = "ActivityRewardCenterEvent_DataChanged";
};

class ActivityRewardCenterModule : public BaseModule {
 public:
  /// Whether a reward is neither collected nor expired.
  bool HasActiveReward() const;

  void OnRegister() override;
  void OnRemove() override;

 private:
  void Listen(const ListenerSwitch& turn);
  void OnRewardsChanged(const std::vector<std::shared_ptr<RewardCenterDatabaseCell>>& rows);
  void OnAllianceRewardsChanged(const std::vector<std::shared_ptr<AllianceRewardCenterDatabaseCell>>& rows);
};
