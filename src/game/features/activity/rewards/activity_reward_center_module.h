// ActivityRewardCenterModule: rewards that the server has put aside for the player to collect.
#pragma once

#include <memory>
#include <set>
#include <string>
#include <vector>

#include "base/ordered_map.h"
#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"
#include "game/base/generic_event.h"

class RewardCenterConfigCell;
class RewardCenterDatabaseCell;

class ActivityRewardCenterEvent_DataChanged : public NamedEvent<ActivityRewardCenterEvent_DataChanged> {
 public:
  static constexpr const char* NAME = "ActivityRewardCenterEvent_DataChanged";
};

class ActivityRewardCenterEvent_RewardTaken : public NamedEvent<ActivityRewardCenterEvent_RewardTaken> {
 public:
  static constexpr const char* NAME = "ActivityRewardCenterEvent_RewardTaken";
  explicit ActivityRewardCenterEvent_RewardTaken(OrderedMap<int32_t, int64_t> taken)
      : Rewards(std::move(taken)) {}

  OrderedMap<int32_t, int64_t> Rewards;  // amounts by item or resource
};

/// One reward of the player.
class ActivityRewardCenterData {
 public:
  explicit ActivityRewardCenterData(std::shared_ptr<RewardCenterDatabaseCell> cell);

  /// Whether it is still to be collected.
  bool CanTake() const;
  /// Seconds until it expires.
  int64_t RemainTime() const;
  int64_t RewardId() const;
  /// Amounts by item or resource.
  OrderedMap<int32_t, int64_t> Rewards() const;
  std::string Icon() const;
  std::string LocDesc() const;
  std::string LocTalk() const;
  std::string LocRewardTitle() const;

  /// Those to collect come first, and what expires soonest.
  static bool ComesBefore(const ActivityRewardCenterData& one, const ActivityRewardCenterData& other);

 private:
  std::shared_ptr<RewardCenterDatabaseCell> _cell;
  const RewardCenterConfigCell* _configCell;
};

class ActivityRewardCenterModule : public BaseModule {
 public:
  using List = std::vector<std::shared_ptr<ActivityRewardCenterData>>;

  void OnRegister() override;

  /// The player's rewards that haven't expired, in no order; collected ones stay until then.
  List GetRewards() const;
  /// Whether a reward is neither collected nor expired.
  bool HasActiveReward() const;
  void TakeReward(const ActivityRewardCenterData& data, const Lockable& locker);
  void TakeAllRewards(const Lockable& locker);
  /// Tells those who show the rewards that they have changed, as when one expires.
  void SetDirty();

 private:
  void Take(const List& rewards, const Lockable& locker);
  void OnGained(const BaseServiceResponse& response);

  std::set<int64_t> _asked;  // rewards whose request is under way
};
