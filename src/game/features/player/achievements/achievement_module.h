// AchievementModule: long-running goals in groups of five ranks, and the level that their rewards add up to.
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"

class AchievementMainConfigCell;
class AchievementRateConfigCell;
class UserAchievementDatabaseCell;

/// Where the player stands on the way to the next achievement level.
struct AchievementLevel {
  int32_t level = 0;
  int64_t experience = 0;
  int64_t target = 0;
  bool isHighest = false;
  const AchievementRateConfigCell* rate = nullptr;  // of `level`; null when the table lacks it

  bool CanUpgrade() const { return rate != nullptr && !isHighest && experience >= target; }
};

class AchievementModule : public BaseModule {
 public:
  using Progress = UserAchievementDatabaseCell;

  /// The row that follows `rank` claimed ranks; null when the group is finished.
  const AchievementMainConfigCell* GetAchievementMainConfig(int32_t groupId, int32_t rank) const;
  /// Whether the group has that very rank.
  bool Find(int32_t groupId, int32_t rank) const { return GetAchievementMainConfig(groupId, rank - 1); }

  /// The player's groups: those nearest to a reward first, finished ones last.
  std::vector<std::shared_ptr<Progress>> GetActiveDBCells() const;
  /// The share of the next rank that is done.
  float OrderCAchievementData(const Progress& row) const;
  /// Whether the next rank can be claimed.
  bool CheckValidAchievementData(const Progress& row) const;
  int32_t GetAchievementCount() const;

  AchievementLevel Level() const;
  /// 1 while the level can be raised, for red points.
  int32_t GetAchievementLevel() const { return Level().CanUpgrade() ? 1 : 0; }

  void SendGainReward(int64_t groupId, Lockable lockable, const AchievementMainConfigCell& row);
  void SendUpgradeLevel(Lockable lockable, const AchievementRateConfigCell& row);

  void OnRegister() override;

 private:
  void OnRewardGained(const BaseServiceResponse& response);
  void OnLevelRaised(const BaseServiceResponse& response);
};
