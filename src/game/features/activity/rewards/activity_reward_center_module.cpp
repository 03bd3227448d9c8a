// Follows the player's rewards, among which those of the alliance count.
#include "game/features/activity/rewards/activity_reward_center_module.h"

#include "data/db/alliance_economy.h"
#include "data/db/quest.h"
#include "framework/core/server_time.h"
#include "game/base/listener_switch.h"
#include "game/base/module_catalogue.h"
#include "game/features/player/player_module.h"

REGISTER_MODULE(ActivityRewardCenterModule);

namespace {

std::shared_ptr<RewardCenterDatabaseCell> OwnCopyOf(const AllianceRewardCenterDatabaseCell& shared) {
  auto own = std::make_shared<RewardCenterDatabaseCell>();
  own->uid = ModuleRefer::PlayerModule().Uid();
  own->reward_id = shared.reward_id;
  own->i_reward_center = shared.i_reward_center;
  own->param = shared.param;
  own->reward = shared.reward;
  own->expiration_time = shared.expiration_time;
  own->expiration_date = shared.expiration_date;
  own->ctime = shared.ctime;
  own->mtime = shared.mtime;
  return own;
}

}  // namespace

void ActivityRewardCenterModule::OnRegister() {
  Listen(ListenerSwitch::On);
}
void ActivityRewardCenterModule::OnRemove() {
  Listen(ListenerSwitch::Off);
}

void ActivityRewardCenterModule::Listen(const ListenerSwitch& turn) {
  using Self = ActivityRewardCenterModule;
  turn.Change(DBRefer::RewardCenterDatabase().OnBatchChanged, To<&Self::OnRewardsChanged>(this));
  turn.Change(DBRefer::AllianceRewardCenterDatabase().OnBatchChanged,
              To<&Self::OnAllianceRewardsChanged>(this));
}

bool ActivityRewardCenterModule::HasActiveReward() const {
  const int64_t uid = ModuleRefer::PlayerModule().Uid();
  const int64_t now = ServerTime::Instance().ServerTimestampInSeconds();
  return DBRefer::RewardCenterDatabase().First([=](const RewardCenterDatabaseCell& reward) {
    return reward.uid == uid && reward.status == 0 && reward.expiration_time > now;
  }) != nullptr;
}

void ActivityRewardCenterModule::OnRewardsChanged(
    const std::vector<std::shared_ptr<RewardCenterDatabaseCell>>&) {
  EventManager::Instance().TriggerEvent(ActivityRewardCenterEvent_DataChanged());
}

void ActivityRewardCenterModule::OnAllianceRewardsChanged(
    const std::vector<std::shared_ptr<AllianceRewardCenterDatabaseCell>>& rows) {
  for (const auto& reward : rows) {
    if (reward->alliance_id == ModuleRefer::PlayerModule().AllianceID()) {
      DBRefer::RewardCenterDatabase().AddCell(OwnCopyOf(*reward));
    }
  }
  EventManager::Instance().TriggerEvent(ActivityRewardCenterEvent_DataChanged());
}
