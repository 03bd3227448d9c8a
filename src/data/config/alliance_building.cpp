// Rewards of the alliance's boss, and the state of its ceremony's chests.
#include "data/config/alliance_building.h"

#include "game/base/module_refer.h"
#include "game/features/alliance_territory/ceremony/alliance_ceremony_module.h"
#include "util/localization/i18n.h"
#include "util/ui/ui_utils.h"

std::vector<RewardEx> AllianceBossMainConfigCell::GetRandomRewards() const {
  std::vector<RewardEx> rewards;
  for (const RandomReward& possible : RewardCollect) {
    RewardEx& reward = rewards.emplace_back();
    reward.i_id = possible.i_id;
    reward.num = possible.max_num;
    reward.customNum = possible.CountStr();
  }
  return rewards;
}

bool AllianceCeremonyRewardConfigCell::IsActivityClaimed() const {
  return ModuleRefer::AllianceCeremonyModule().IsActivityClaimed(InternalId);
}

bool AllianceCeremonyRewardConfigCell::IsActivityCanClaim() const {
  AllianceCeremonyModule& ceremony = ModuleRefer::AllianceCeremonyModule();
  return ceremony.GetAlliancePoint() >= ScoreAlliance && ceremony.GetPersonalPoint() >= ScorePerson &&
         !IsActivityClaimed();
}

std::string AllianceCeremonyRewardConfigCell::GetStateHint() const {
  AllianceCeremonyModule& ceremony = ModuleRefer::AllianceCeremonyModule();
  if (IsActivityClaimed()) return Utils::I18N("id_uppercase_claimed");
  if (IsActivityCanClaim()) return Utils::I18N("alliance_ceremony_rewards_can_claim");
  if (ceremony.GetAlliancePoint() < ScoreAlliance)
    return Utils::I18N("alliance_ceremony_not_enough_activity");
  const std::string points = UIUtils::Colorful(std::to_string(ceremony.GetPersonalPoint()), "#FF0000FF");
  return Utils::I18N("alliance_ceremony_chest_activity_require", "0", points, "1", ScorePerson);
}

std::vector<IActivityProgressItem*> AllianceCeremonyRewardConfig::GetAllianceReward() const {
  return {Rows().begin(), Rows().end()};
}
