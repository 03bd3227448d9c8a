// Keeps the last state of the vault.
#include "game/features/alliance_territory/vault/alliance_vault_module.h"

#include <algorithm>

#include "data/config/alliance_level.h"
#include "data/db/super_mine.h"
#include "game/base/module_catalogue.h"
#include "game/base/push_constant.h"
#include "game/features/alliance/alliance_module.h"
#include "game/features/player/player_module.h"
#include "net/requests/alliance_vault.h"

REGISTER_MODULE(AllianceVaultModule);

namespace {

AllianceVaultSlotState VaultSlotState(bool isOpened, bool isReached) {
  using enum AllianceVaultSlotState;
  return isOpened ? Slot_Opened : isReached ? Slot_WatiOpen : Slot_close;
}

std::shared_ptr<SuperMineDatabaseCell> MineOfOwnAlliance() {
  return DBRefer::SuperMineDatabase().GetSuperMineDatabaseCell(ModuleRefer::PlayerModule().AllianceID());
}

}  // namespace

AllianceVaultParameter AllianceVaultParameter::Of(const Json& info) {
  AllianceVaultParameter vault{.point = info["point"].AsLong(),
                               .package = info["package"],
                               .expire_time = info["expire_time"].AsLong()};
  for (const Json& stage : info["stage_reward"].Items()) {
    vault.stageReward.push_back(stage.AsInt());
  }
  return vault;
}

AllianceVaultSlotState AllianceVaultParameter::GetStageState(int32_t index, int64_t levelMax) const {
  return VaultSlotState(std::ranges::count(stageReward, index) > 0, point >= levelMax);
}

AllianceVaultSlotState AllianceVaultParameter::GetPackageState(int32_t index, int64_t levelMax) const {
  return VaultSlotState(package.Has("index_" + std::to_string(index)), point >= levelMax);
}

void AllianceVaultModule::OnRegister() {
  Listen().Success<AllianceVaultGetInfoParameter>(&Self::OnVaultInfo);
  Listen().Push(PushConstant::ALLIANCE_VAULT, &Self::OnVaultPushed);
  Listen().On(DBRefer::SuperMineDatabase().OnBatchChanged,
              [] { ModuleRefer::AllianceModule().TriggerRedPointEvent(); });
}

SentRequest AllianceVaultModule::SendGetAllianceVaultInfo(const Lockable& lockable) const {
  return SendRequest(AllianceVaultGetInfoParameter(), lockable);
}

void AllianceVaultModule::OnVaultInfo(const BaseServiceResponse& response) {
  _vaultInfoCached = response.payload.IsObject() ? std::optional(AllianceVaultParameter::Of(response.payload))
                                                 : std::nullopt;
  _pushVaultPoint = _vaultInfoCached ? _vaultInfoCached->point : 0;
}

void AllianceVaultModule::OnVaultPushed(const Json& payload) {
  if (payload.IsObject()) {
    _pushVaultPoint = payload["point"].AsLong();
    ModuleRefer::AllianceModule().TriggerRedPointEvent();
  }
}

bool AllianceVaultModule::HasVaultValid() const {
  if (!_vaultInfoCached || !ModuleRefer::PlayerModule().Alliance()) {
    return false;
  }
  if (_pushVaultPoint > _vaultInfoCached->point) {
    return true;
  }
  const auto* stages = GetUserAllianceLevelRobConfig();
  for (int32_t i = 0; stages && i < std::ssize(stages->ScoreReq); ++i) {
    constexpr auto waits = AllianceVaultSlotState::Slot_WatiOpen;
    const int64_t needed = stages->ScoreReq[static_cast<size_t>(i)];
    if (_vaultInfoCached->GetStageState(i, needed) == waits ||
        (_vaultInfoCached->GetPackageState(i, needed) == waits && IsAllianceCreator())) {
      return true;
    }
  }
  return false;
}

bool AllianceVaultModule::HasSuperMine() const {
  return MineOfOwnAlliance() != nullptr;
}

bool AllianceVaultModule::HasTroopInMine() const {
  const auto mine = MineOfOwnAlliance();
  const int64_t uid = ModuleRefer::PlayerModule().Uid();
  return mine && (mine->GetGuardTroops().contains(uid) || mine->GetGatherTroops().contains(uid));
}

bool AllianceVaultModule::IsAllianceCreator() const {
  return ModuleRefer::PlayerModule().IsR5orAbove();
}

const AllianceLevelRobConfigCell* AllianceVaultModule::GetUserAllianceLevelRobConfig() const {
  const auto alliance = ModuleRefer::PlayerModule().Alliance();
  const auto* level =
      alliance ? ConfigRefer::AllianceLevelsConfig().GetByAllianceLevel(alliance->level) : nullptr;
  return level ? ConfigRefer::AllianceLevelRobConfig().Find(std::to_string(level->InternalId)) : nullptr;
}
