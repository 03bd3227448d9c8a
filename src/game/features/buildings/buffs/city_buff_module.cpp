#include "game/features/buildings/buffs/city_buff_module.h"

#include <algorithm>

#include "data/city_constant.h"
#include "data/config/city_buff.h"
#include "data/config/items.h"
#include "data/db/city.h"
#include "data/db/city_ext.h"
#include "data/db/march.h"
#include "data/db/rally.h"
#include "data/db/rewards.h"
#include "data/job.h"
#include "data/tile_type.h"
#include "framework/core/server_time.h"
#include "game/base/module_catalogue.h"
#include "game/features/hud/jobs/job_module.h"
#include "game/features/march/march_module.h"
#include "game/features/player/player_module.h"
#include "game/features/player/vip/vip_module.h"
#include "game/ui/message_box_utils.h"
#include "net/requests/city_buff.h"

REGISTER_MODULE(CityBuffModule);

namespace {

bool IsRunning(int64_t jobId) {
  const auto job = ModuleRefer::JobModule().GetUserJob(jobId);
  return job && job->LeftTime() > 0;
}

/// A rally's members are on the attack from the moment at which they join it, unless they go to a super mine
/// that monsters hold.
bool IsInHostileRally(const MarchDatabaseCell& march) {
  const auto rally = march.Rally();
  return rally && march.state != MarchDatabaseCell::EnumState::goHome &&
         (static_cast<TileType>(rally->opp_resource_type) != TileType::SuperMine ||
          rally->opp_alliance_id != 0);
}

bool GoesToAttackOrScout(const MarchDatabaseCell& march) {
  using Kind = MarchDatabaseCell::EnumSubType;
  static constexpr Kind kinds[] = {Kind::city_attack,        Kind::encamp_attack,
                                   Kind::gather_attack,      Kind::scout,
                                   Kind::wonder_attack,      Kind::alliance_building_attack,
                                   Kind::mini_wonder_attack, Kind::super_mine_attack};
  if (march.sub_type == Kind::rally) {
    return march.type == MarchDatabaseCell::EnumType::rally && IsInHostileRally(march);
  }
  return march.state == MarchDatabaseCell::EnumState::marching &&
         std::ranges::find(kinds, march.sub_type) != std::end(kinds);
}

/// An empty list is sent as no value.
Json ListOrNothing(const std::vector<int32_t>& ids) {
  Json list;
  for (const int32_t id : ids) {
    list.Add(id);
  }
  return list;
}

}  // namespace

bool IsPeaceShieldGroup(const CityBuffGroupConfigCell* group) {
  return group != nullptr && group->Id == CityBuffConstant::CITY_BUFF_GROUP_PEACE_SHIELD;
}

const CityBuffMainConfigCell* CityBuffModule::GetBuffMainConfig(int32_t itemId) const {
  const ItemlistConfigCell* item = ConfigRefer::ItemlistConfig().Find(itemId);
  return item && !item->Para1.empty() ? ConfigRefer::CityBuffMainConfig().Find(item->Para1) : nullptr;
}

bool CityBuffModule::IsVipLocked(const CityBuffMainConfigCell& buff) const {
  const VipModule& vip = ModuleRefer::VipModule();
  return buff.VipLevel > 0 && (vip.UserVipLevel() < buff.VipLevel || !vip.IsVipActive());
}

int64_t CityBuffModule::GetJobId(int32_t groupId) const {
  return DBRefer::CityExtDatabase().GetMyBuffDatas().Get(groupId).job_id;
}

int32_t CityBuffModule::GetActiveBuffMainId(int32_t groupId) const {
  return DBRefer::CityExtDatabase().GetMyBuffDatas().Get(groupId).i_city_buff;
}

bool CityBuffModule::IsBuffInProgress(int32_t groupId) const {
  return IsRunning(GetJobId(groupId));
}

bool CityBuffModule::CheckBuffInProgressWithItemId(int32_t itemId) const {
  const CityBuffMainConfigCell* buff = GetBuffMainConfig(itemId);
  return buff && IsBuffInProgress(buff->Group);
}

bool CityBuffModule::IsPeaceShield(int32_t itemId) const {
  const CityBuffMainConfigCell* buff = GetBuffMainConfig(itemId);
  return buff && IsPeaceShieldGroup(buff->Group2Cell());
}

bool CityBuffModule::IsPeaceShieldBuffInProgress() const {
  const auto& city = ModuleRefer::PlayerModule().City();
  return city && IsRunning(city->peace_shield_job_id);
}

int64_t CityBuffModule::GetPeaceShiledCDLeftTime() const {
  const auto& city = ModuleRefer::PlayerModule().City();
  return !city || city->peace_shield_cd_time == 0 || IsPeaceShieldBuffInProgress()
             ? 0
             : city->peace_shield_cd_time - ServerTime::Now();
}

bool CityBuffModule::HasAttackOrScoutMarch() const {
  const int64_t player = ModuleRefer::PlayerModule().Uid();
  return ModuleRefer::MarchModule().GetMyMarchCount() > 0 &&
         DBRefer::MarchDatabase().Any([player](const MarchDatabaseCell& march) {
           return march.uid == player && GoesToAttackOrScout(march);
         });
}

bool CityBuffModule::CanRaiseShield() const {
  return GetPeaceShiledCDLeftTime() <= 0 && !HasAttackOrScoutMarch();
}

void CityBuffModule::ShowPeaceShieldWarning(const Delegate<void()>& confirm,
                                            const Delegate<void()>& cancel) const {
  if (IsPeaceShieldBuffInProgress()) {
    MessageBoxUtils::ShowPeaceShieldWarning(confirm, cancel);
  } else if (confirm) {
    confirm();
  }
}

std::vector<int32_t> CityBuffModule::CustomBuffItems() const {
  const auto& city = ModuleRefer::PlayerModule().CityExt();
  return city ? city->CustomBuffItems() : std::vector<int32_t>();
}

CustomBuffState CityBuffModule::GetCustomBuffState() const {
  if (!DBRefer::UserMonthCardDatabase().HaveValidMonthCard()) {
    return CustomBuffState::NeedMonthCard;
  }
  const std::vector<int32_t> items = CustomBuffItems();
  if (items.empty()) {
    return CustomBuffState::NeedConfigure;
  }
  const bool replaces =
      std::ranges::any_of(items, [this](int32_t item) { return CheckBuffInProgressWithItemId(item); });
  return replaces ? CustomBuffState::HaveOverride : CustomBuffState::NoOverride;
}

SentRequest CityBuffModule::SaveCustomBuffs(const std::vector<int32_t>& itemIds, Lockable lockable) {
  return SendRequest(CityBuffSetBuffParameter(ListOrNothing(itemIds)), lockable);
}

SentRequest CityBuffModule::UseCustomBuffs(const std::vector<int32_t>& itemIds,
                                           const std::vector<int32_t>& shopIds, Lockable lockable) {
  return SendRequest(CityBuffUseBuffParameter(ListOrNothing(itemIds), ListOrNothing(shopIds)), lockable);
}
