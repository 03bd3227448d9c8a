// Points from the server's raw progress, and rewards that grow with the stronghold.
#include "game/features/daily/tasks/daily_activity_module.h"

#include <cmath>
#include <map>

#include "data/config/daily_reward.h"
#include "data/db/rewards.h"
#include "data/db/user_info_ext.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_catalogue.h"
#include "game/features/player/player_module.h"
#include "game/features/shop/fly_in.h"
#include "net/requests/daily_reward.h"

// Works out the points of daily tasks, the chests that can be claimed and what each chest holds
// for this player. Scores are derived from database progress and config rules at each call, so no
// copy of them has to be kept up to date here. Opening a chest sends its id along with the
// request, and the answer uses that id to let the rewards fly. A change in the player's own row is
// passed on as an event.
REGISTER_MODULE(DailyActivityModule, Wake::AtFirstScene);

namespace {

using RatioList = std::vector<double> DailyRewardLevelRatioConfigCell::*;

/// The server multiplies in single precision, too. A reward without a ratio keeps its number.
Amounts Scaled(const std::vector<Reward>& rewards, const DailyRewardConfigCell& chest, RatioList list) {
  const auto* ratios = ConfigRefer::DailyRewardLevelRatioConfig().GetByLevelAndType(
      ModuleRefer::PlayerModule().StrongholdLevel(), chest.InternalId);
  // The same item may be listed more than once, and the amounts are added up: 10 and 5 of one id
  // become 15. Writing straight into the result would keep only the last.
  std::map<int32_t, int64_t> sums;
  for (size_t index = 0; index < rewards.size(); ++index) {
    // Ratios belong to rewards by position, and their list may be shorter than the rewards or
    // missing altogether.
    const bool isScaled = ratios && index < (ratios->*list).size();
    const float ratio = isScaled ? static_cast<float>((ratios->*list)[index]) : 1;
    // Fractions are cut off: 5 at a ratio of 1.5 is 7.5 and gives 7. One at 0.5 gives 0, and is
    // then left out instead of being listed with nothing.
    const auto amount = static_cast<int64_t>(std::floor(ratio * static_cast<float>(rewards[index].num)));
    if (amount > 0) {
      sums[rewards[index].i_id] += amount;
    }
  }
  Amounts scaled;
  for (const auto& [id, amount] : sums) {
    scaled[id] = amount;
  }
  return scaled;
}

}  // namespace

void DailyActivityModule::OnRegister() {
  Listen().On(DBRefer::UserInfoExtDatabase().OnChanged, &DailyActivityModule::OnUserInfoExtChanged);
  Listen().Success<DailyRewardOpenChestParameter>(&DailyActivityModule::OnChestOpened);
}

void DailyActivityModule::OnUserInfoExtChanged(const std::shared_ptr<UserInfoExtDatabaseCell>& row) {
  // Rows of other players can change as well, and don't concern this player's points.
  if (row->uid == ModuleRefer::PlayerModule().Uid()) {
    RaiseEvent(EventConstant::DAILY_ACTIVIEY_CHANGED);
  }
}

int32_t DailyActivityModule::GetScore(int32_t type) const {
  const int64_t uid = ModuleRefer::PlayerModule().Uid();
  const auto task = DBRefer::DailyRewardDatabase().First(
      [=](const DailyRewardDatabaseCell& row) { return row.i_type == type && row.uid == uid; });
  const auto progress = static_cast<int32_t>(task ? task->progress : 0);
  const auto* rule = ConfigRefer::DailyRewardTypeConfig().Find(type);
  // Each Value of progress earns Score points, up to MaxScore: with 5, 2 and 20, a progress of 10
  // gives 4, and 60 would give 24 but is held at 20. Without a rule, or with a Value below 1, the
  // raw progress is the score, which also keeps the division from meeting zero.
  return rule && rule->Value >= 1 ? std::min(progress / rule->Value * rule->Score, rule->MaxScore) : progress;
}

int32_t DailyActivityModule::AmountCanClaim() const {
  const auto& user = ModuleRefer::PlayerModule().UserInfoExt();
  const auto chests = ConfigRefer::DailyRewardConfig().All([&user](const DailyRewardConfigCell& chest) {
    // A chest counts from the very point it requires until it is claimed. While the player's row
    // is missing, none count.
    return user && chest.ReqScore <= user->UserDailyPoint() && !user->IsDailyRewardClaimed(chest.InternalId);
  });
  return static_cast<int32_t>(chests.size());
}

Amounts DailyActivityModule::GetRewardItems(const DailyRewardConfigCell& chest) const {
  return Scaled(chest.ItemReward, chest, &DailyRewardLevelRatioConfigCell::ItemRatio);
}

Amounts DailyActivityModule::GetRewardResources(const DailyRewardConfigCell& chest) const {
  return Scaled(chest.ResourceReward, chest, &DailyRewardLevelRatioConfigCell::ResourceRatio);
}

Amounts DailyActivityModule::GetCollectRewards(const DailyRewardConfigCell& chest) const {
  return Scaled(chest.RewardCollect, chest, &DailyRewardLevelRatioConfigCell::RewardCollectRatio);
}

void DailyActivityModule::LoadDailyRewardGetList() {
  SendRequest(DailyRewardGetListParameter(), Lockable::Screen());
}

SentRequest DailyActivityModule::RequestDailyRewardOpenChest(int64_t i_chest, Lockable lockable) {
  // The id is given twice: once for the server, and once as user data that comes back with the
  // answer. OnChestOpened reads it as int64_t, so the type here must stay the same.
  return SendRequest(DailyRewardOpenChestParameter(i_chest), lockable, i_chest);
}

void DailyActivityModule::OnChestOpened(const BaseServiceResponse& response) {
  const auto* id = response.UserDataAs<int64_t>();
  // Without the id, or with one that has no config row, nothing flies.
  const auto* chest = id ? ConfigRefer::DailyRewardConfig().Find(static_cast<int32_t>(*id)) : nullptr;
  if (chest != nullptr) {
    // What flies is worked out from the config and the stronghold level at the time of the answer,
    // not read from the answer itself.
    FlyIn({GetRewardItems(*chest), GetCollectRewards(*chest), GetRewardResources(*chest)});
  }
}
