/*
 * Keeps a parsed copy of the ceremony data in the player's row and answers from it how much time
 * is left and which chests were taken, while points are read straight from the player's and the
 * alliance's rows. Each batch of changes to either table rebuilds the copy and recounts the
 * claimable chests, and the alliance's red point is triggered only if that count differs from the
 * last one. Points, claims and the count hold through the ceremony and its cool-down, then fall to
 * zero or false. The copy is null without a player row, and each query allows for that.
 */
#include "game/features/alliance_territory/ceremony/alliance_ceremony_module.h"

#include "data/config/alliance_building.h"
#include "data/config/game_configs.h"
#include "data/db/alliance.h"
#include "data/db/user_info.h"
#include "framework/core/data_utils.h"
#include "framework/core/server_time.h"
#include "framework/service/service_manager.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/module_catalogue.h"
#include "game/features/activity/compensation/parameters.h"
#include "game/features/alliance/alliance_module.h"
#include "game/features/hud/hud_item_collection_mediator.h"
#include "game/features/player/player_module.h"
#include "net/requests/alliance_ceremony.h"

REGISTER_MODULE(AllianceCeremonyModule);

// A gained_reward_list that is not an object is passed over, which leaves the map of a fresh
// object empty: no chest taken yet.
void AllianceCeremonyData::ReadJson(const Json& token) {
  start_time = token["start_time"].AsLong();
  end_time = token["end_time"].AsLong();
  self_can_get_score = token["self_can_get_score"].AsInt();
  if (token["gained_reward_list"].IsObject())
    gained_reward_list = DataUtils::ToObject<OrderedMap<int32_t, int32_t>>(token["gained_reward_list"]);
}

void AllianceCeremonyModule::OnRegister() {
  Listen().Answer<AllianceCeremonyGainRewardParameter>(&Self::OnGainCeremonyReward);
  Listen().On(DBRefer::UserInfoDatabase().OnBatchChanged, &Self::CountChests);
  Listen().On(DBRefer::AllianceExtDatabase().OnBatchChanged, &Self::CountChests);
  // Fills the copy but does not count yet: _claimable stays 0 until the first batch, so chests
  // that are ready by then trigger the red point once.
  RefreshAllianceCeremonyData();
}

/// Members earn points wherever the player is: the alliance's button counts the chests that they open.
void AllianceCeremonyModule::CountChests() {
  RefreshAllianceCeremonyData();
  // The new count is stored before the comparison, so the next batch is measured against it: 0 to
  // 2 triggers, 2 to 2 stays quiet, 2 to 1 triggers again.
  if (const int32_t count = GetAllActivityCanClaim(); std::exchange(_claimable, count) != count) {
    ModuleRefer::AllianceModule().TriggerRedPointEvent();
  }
}

/// The chest's window closes in any case.
void AllianceCeremonyModule::OnGainCeremonyReward(bool success, const BaseServiceResponse& response) const {
  CloseWindow<WoundedCompensationRewardUIMediator>();
  // The ceremony window attaches the chest's ID to its request as user data, and this reads it
  // back. A failed request, a missing ID or an unknown chest shows no gains.
  const auto* id = response.UserDataAs<int32_t>();
  const auto* chest = success && id ? ConfigRefer::AllianceCeremonyRewardConfig().Find(*id) : nullptr;
  if (!chest) return;
  HudItemCollectionParameter gains;
  for (const Reward& reward : chest->RewardItem) gains.AddItem(reward.i_id, reward.num);
  for (const Reward& reward : chest->RewardResource) gains.AddResource(reward.i_id, reward.num);
  Open<HudItemCollectionMediator>(std::move(gains));
}

void AllianceCeremonyModule::RefreshAllianceCeremonyData() {
  const auto& player = ModuleRefer::PlayerModule().UserInfo();
  _cacheCeremonyData =
      player ? DataUtils::ToObject<std::shared_ptr<AllianceCeremonyData>>(player->alliance_ceremony)
             : nullptr;
}

bool AllianceCeremonyModule::IsCeremonyGoing() const {
  return _cacheCeremonyData && ServerTime::Now() < _cacheCeremonyData->end_time;
}

// Goes below zero after the end, and GetCoolDownLeftTime counts on that; clamping here would
// stretch the cool-down for ever.
int64_t AllianceCeremonyModule::GetCeremonyLeftTime() const {
  return _cacheCeremonyData ? _cacheCeremonyData->end_time - ServerTime::Now() : 0;
}

// Measured from the end of the ceremony: with a cool-down of 2 hours, 1800 seconds after the end
// it is -1800 + 7200 = 5400. While the ceremony still has 600 seconds to go it is 7800, so
// IsCeremonyCoolDown is true then as well.
int64_t AllianceCeremonyModule::GetCoolDownLeftTime() const {
  if (!_cacheCeremonyData) return 0;
  const float hours =
      ConfigRefer::GameConfigsConfig().GetFloatValue(GameConfigNameConstant::ALLIANCE_CEREMONY_RESET_CD, 0);
  return std::max<int64_t>(0, GetCeremonyLeftTime() + static_cast<int64_t>(hours * 3600.0));
}

int64_t AllianceCeremonyModule::GetPersonalPoint() const {
  const auto& player = ModuleRefer::PlayerModule().UserInfo();
  return player && Counts() ? player->alliance_ceremony_point : 0;
}

int64_t AllianceCeremonyModule::GetAlliancePoint() const {
  const auto alliance = ModuleRefer::PlayerModule().AllianceExt();
  return alliance && Counts() ? alliance->alliance_ceremony_point : 0;
}

bool AllianceCeremonyModule::IsActivityClaimed(int32_t internalId) const {
  // Counts has to be asked first: it is false when the copy is null, which guards the access after
  // it.
  return Counts() && _cacheCeremonyData->gained_reward_list.contains(internalId);
}

int32_t AllianceCeremonyModule::GetAllActivityCanClaim() const {
  if (!ModuleRefer::PlayerModule().IsInAllince() || !Counts()) return 0;
  const auto chests = ConfigRefer::AllianceCeremonyRewardConfig().All(
      [](const AllianceCeremonyRewardConfigCell& chest) { return chest.IsActivityCanClaim(); });
  return static_cast<int32_t>(chests.size());
}

// Does not look at the player's rank; the window's OnStartClick does so before it calls this.
void AllianceCeremonyModule::SendCeremonyStart() const {
  SendRequest(AllianceCeremonyStartActivityParameter(), Lockable::Screen());
}
