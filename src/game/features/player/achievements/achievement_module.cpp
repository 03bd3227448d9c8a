// The server counts each group's progress; the tables say what a rank needs and gives.
#include "game/features/player/achievements/achievement_module.h"

#include <algorithm>

#include "data/config/achievement.h"
#include "data/config/game_configs.h"
#include "data/db/user_info_ext.h"
#include "data/db/user_job.h"
#include "framework/service/quiet_request.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/module_catalogue.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/player/player_module.h"
#include "game/features/shop/fly_in.h"
#include "game/ui/sound_when_done.h"
#include "net/requests/achievement.h"

// Answers where the player stands in each achievement group and in the achievement level, and
// sends the claims. Progress comes from the database rows and goals from the config tables, joined
// by group and rank at each call, so nothing is cached here. A claim or upgrade carries its config
// row along as user data, and the success handlers take the rewards to show from that row, not
// from the player's new state.
REGISTER_MODULE(AchievementModule);

void AchievementModule::OnRegister() {
  Listen().Success<AchievementGainRewardParameter>(&AchievementModule::OnRewardGained);
  Listen().Success<AchievementUpgradeLevelParameter>(&AchievementModule::OnLevelRaised);
}

const AchievementMainConfigCell* AchievementModule::GetAchievementMainConfig(int32_t groupId,
                                                                             int32_t rank) const {
  const auto& rows = ConfigRefer::AchievementMainConfig().Rows();
  // Ranks in the table start after the claimed ones: with 0 claimed this finds the row of rank 1.
  const auto next = std::ranges::find_if(
      rows, [=](const auto* row) { return row->Group == groupId && row->Rank == rank + 1; });
  return next == rows.end() ? nullptr : *next;
}

std::vector<std::shared_ptr<AchievementModule::Progress>> AchievementModule::GetActiveDBCells() const {
  auto rows = DBRefer::UserAchievementDatabase().All(
      [uid = ModuleRefer::PlayerModule().Uid()](const Progress& row) { return row.uid == uid; });
  // Sorts downwards by share done, then by whether a next rank exists. Finished groups have a
  // share of 0 like untouched ones, so the second key decides between them: (0.8, true), (0,
  // true), (0, false). The stable sort keeps the database's order among equals.
  std::ranges::stable_sort(rows, std::greater(), [this](const std::shared_ptr<Progress>& row) {
    return std::pair(OrderCAchievementData(*row), Find(row->i_group_id, row->rank + 1));
  });
  return rows;
}

float AchievementModule::OrderCAchievementData(const Progress& row) const {
  const auto* next = GetAchievementMainConfig(row.i_group_id, row.rank);
  // Not capped at 1: 30 of 20 gives 1.5, which sorts ahead of a goal just met. A finished group or
  // a goal of 0 gives 0 without dividing.
  return next && next->MaxCount() > 0
             ? static_cast<float>(row.complete_num) / static_cast<float>(next->MaxCount())
             : 0;
}

bool AchievementModule::CheckValidAchievementData(const Progress& row) const {
  const auto* next = GetAchievementMainConfig(row.i_group_id, row.rank);
  return next && row.complete_num >= next->MaxCount();
}

int32_t AchievementModule::GetAchievementCount() const {
  const auto isClaimable = [this](const Progress& row) { return CheckValidAchievementData(row); };
  return static_cast<int32_t>(DBRefer::UserAchievementDatabase().All(isClaimable).size());
}

AchievementLevel AchievementModule::Level() const {
  const auto& lord = ModuleRefer::PlayerModule().UserInfoExt();
  // Before the player's row is there, the default result has no rate, so CanUpgrade is false.
  if (!lord) {
    return {};
  }
  const AchievementRateConfig& rates = ConfigRefer::AchievementRateConfig();
  const int32_t level = lord->achievement_level;
  const bool isHighest =
      level == ConfigRefer::GameConfigsConfig().GetIntValue(GameConfigNameConstant::ACHIEVEMENT_RANK_MAX, 0);
  const auto* present = rates.Find(std::to_string(level));
  const auto* next = rates.Find(std::to_string(level + 1));
  // The experience asked for stands in the row of the level to be reached: at level 3 it is that
  // of row "4". Without a next row the present one serves, and without either the target is 0.
  const auto* goal = next ? next : present;
  // The values follow the order of AchievementLevel's fields, so a field added there must be added
  // here in the same place.
  return {level, lord->achievement_exp, goal ? goal->Experience : 0, isHighest, present};
}

void AchievementModule::SendGainReward(int64_t groupId, Lockable lockable,
                                       const AchievementMainConfigCell& row) {
  PlayWhenDone(PrefabPathConstant::SFX_CITY_TRADING_POST_BUY,
               SendRequest(AchievementGainRewardParameter(groupId), lockable, &row));
}

void AchievementModule::SendUpgradeLevel(Lockable lockable, const AchievementRateConfigCell& row) {
  PlayWhenDone(PrefabPathConstant::SFX_ARMORY_CHIP_UPGRADE,
               SendRequest(AchievementUpgradeLevelParameter(), lockable, &row));
}

/// The rewards come when the window has celebrated the level.
void AchievementModule::OnLevelRaised(const BaseServiceResponse& response) {
  constexpr float SecondsBeforeRewards = 0.6f;
  // This is the row of the level that was left, since the sender picks it before the upgrade. Its
  // type must match what SendUpgradeLevel passes.
  if (const auto* left = response.UserDataAs<const AchievementRateConfigCell*>()) {
    std::vector<Reward> chest = (*left)->RewardItem;
    std::ranges::copy((*left)->RewardResource, std::back_inserter(chest));
    // The list is captured by copy because it is gone when the delay ends.
    Listen().After(SecondsBeforeRewards, [chest] { FlyIn(chest); });
  }
}

void AchievementModule::OnRewardGained(const BaseServiceResponse& response) {
  if (const auto* claimed = response.UserDataAs<const AchievementMainConfigCell*>()) {
    FlyIn((*claimed)->Reward);
  }
}
