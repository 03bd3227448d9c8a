// Keeps the last state of the vault.
#include "game/features/alliance_territory/vault/alliance_vault_module.h"

#include <algorithm>

#include "data/config/alliance_level.h"
#include "data/config/game_configs.h"
#include "data/db/alliance_roster.h"
#include "data/db/super_mine.h"
#include "framework/service/quiet_request.h"
#include "game/base/event_constant.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/module_catalogue.h"
#include "game/base/push_constant.h"
#include "game/features/alliance/alliance_module.h"
#include "game/features/alliance_territory/super_mine/super_mine_module.h"
#include "game/features/player/player_module.h"
#include "game/shell/goto_utils.h"
#include "game/ui/windows/common_log_window.h"
#include "net/requests/alliance_vault.h"
#include "util/localization/i18n.h"

REGISTER_MODULE(AllianceVaultModule, Wake::BeforeFirstData);

namespace {

// Opened wins over reached, so a stage already taken stays opened even if the points are below its
// need.
AllianceVaultSlotState VaultSlotState(bool isOpened, bool isReached) {
  using enum AllianceVaultSlotState;
  return isOpened ? Slot_Opened : isReached ? Slot_WatiOpen : Slot_close;
}

/// A mine that nobody holds belongs to no alliance, as a player without one does.
std::shared_ptr<SuperMineDatabaseCell> MineOfOwnAlliance() {
  const PlayerModule& player = ModuleRefer::PlayerModule();
  return player.IsInAllince() ? DBRefer::SuperMineDatabase().GetSuperMineDatabaseCell(player.AllianceID())
                              : nullptr;
}

/// New members have to wait before they take their share.
bool MayClaimRewards() {
  const PlayerModule& player = ModuleRefer::PlayerModule();
  const auto member = ModuleRefer::AllianceModule().GetAllianceMemberData(player.AllianceID(), player.Uid());
  const int64_t minutes =
      ConfigRefer::GameConfigsConfig().GetIntValue(GameConfigNameConstant::ALLIANCE_ROB_JOIN_TIME_MIN, 0);
  // The setting is in minutes, the times in seconds: with 60 minutes, a member who joined at 1000
  // may claim from 4600 on. A missing setting means no wait, and so does a missing member record.
  return !member || ServerTime::Now() >= member->join_time + minutes * 60;
}

/// A package that the leader has granted.
struct PackageReceiver : ICommonLogItemCellData {
  std::string highlord;
  std::string member;
  std::string time;

  CommonLogItemStyle GetStyle() const override { return CommonLogItemStyle::Text; }
  std::string GetDisplayTitle() const override { return time; }
  std::string GetDisplayContent() const override {
    return Utils::I18N("alliance_vault_rewards_history_description", "0", highlord, "1", member);
  }
};

struct PackageLogTitle : ICommonLogDelegate {
  std::string GetDisplayTitle() const override { return Utils::I18N("alliance_vault_rewards_history_title"); }
};

}  // namespace

AllianceVaultParameter AllianceVaultParameter::Of(const Json& info) {
  // Anything but an object becomes an empty object, so that SetPackageOpened can add keys to it
  // later.
  AllianceVaultParameter vault{.point = info["point"].AsLong(),
                               .package = info["package"].IsObject() ? info["package"] : Json::Object(),
                               .expire_time = info["expire_time"].AsLong()};
  for (const Json& stage : info["stage_reward"].Items()) {
    vault.stageReward.push_back(stage.AsInt());
  }
  return vault;
}

AllianceVaultSlotState AllianceVaultParameter::GetStageState(int32_t index, int64_t levelMax) const {
  // With 500 points, a stage that needs 400 waits to be opened, unless its index is in the list of
  // claimed stages; one that needs 600 is closed.
  return VaultSlotState(std::ranges::count(stageReward, index) > 0, point >= levelMax);
}

AllianceVaultSlotState AllianceVaultParameter::GetPackageState(int32_t index, int64_t levelMax) const {
  // The key alone marks a package as granted, even if its list of receivers is empty.
  return VaultSlotState(package.Has(KeyOfPackage(index)), point >= levelMax);
}

std::vector<int64_t> AllianceVaultParameter::GetPackageReceiver(int32_t index) const {
  std::vector<int64_t> uids;
  for (const Json& uid : package[KeyOfPackage(index)].Items()) uids.push_back(uid.AsLong());
  return uids;
}

void AllianceVaultParameter::SetPackageOpened(int32_t index, int64_t receiver) {
  // A package already marked keeps its receivers. A receiver of 0 means that nobody is named: the
  // empty list still counts as opened.
  if (package.Has(KeyOfPackage(index))) return;
  package.Set(KeyOfPackage(index), receiver != 0 ? Json::Array({receiver}) : Json::Array());
}

void AllianceVaultModule::OnRegister() {
  // Takes the answer whoever sent the request, which is why the quiet requests below need no
  // handler of their own.
  Listen().Success<AllianceVaultGetInfoParameter>(&Self::OnVaultInfo);
  Listen().Push(PushConstant::ALLIANCE_VAULT, &Self::OnVaultPushed);
  // Its badge tells what waits there before anybody has looked.
  for (const char* event : {EventConstant::INIT_ALLIANCE, EventConstant::JOIN_ALLIANCE}) {
    Listen().Event(event, [] { SendQuietly(AllianceVaultGetInfoParameter()); });
  }
  // Without the cache HasVaultValid is false at once. The pushed points may stay, as the next
  // answer overwrites them.
  Listen().Event(EventConstant::LEAVE_ALLIANCE, [this] { _vaultInfoCached.reset(); });
  // WantsAttention also depends on the alliance's mine and the troops in it, so a change in those
  // rows has to renew the badges too.
  Listen().On(DBRefer::SuperMineDatabase().OnBatchChanged,
              [] { ModuleRefer::AllianceModule().TriggerRedPointEvent(); });
}

SentRequest AllianceVaultModule::SendGetAllianceVaultInfo(const Lockable& lockable) const {
  return SendRequest(AllianceVaultGetInfoParameter(), lockable);
}

SentRequest AllianceVaultModule::SendGetClaimReward(const Lockable& lockable, int32_t index) const {
  return SendRequest(AllianceVaultClaimRewardParameter(index), lockable);
}

SentRequest AllianceVaultModule::SendAllianceSendPackage(const Lockable& lockable, int64_t oppUid,
                                                         int32_t index) const {
  return SendRequest(AllianceVaultSendPackageParameter(oppUid, index), lockable);
}

SentRequest AllianceVaultModule::SendGetPackageLog(const Lockable& lockable) const {
  return SendRequest(AllianceVaultGetPackageLogParameter(), lockable);
}

void AllianceVaultModule::OpenPackageLog(const Json& entries) const {
  std::vector<std::shared_ptr<PackageReceiver>> log;
  for (const Json& entry : entries.Items()) {
    // The reference is to the entry itself, which the shared pointer owns, so it stays valid when
    // the vector grows.
    PackageReceiver& grant = *log.emplace_back(std::make_shared<PackageReceiver>());
    grant.highlord = entry["highlord"].AsText();
    grant.member = entry["member"].AsText();
    grant.time = entry["time"].AsText();
  }
  CommonLogUIMediator::Show(log, std::make_shared<PackageLogTitle>(), CommonLogItemStyle::Text);
}

void AllianceVaultModule::OnVaultInfo(const BaseServiceResponse& response) {
  // An answer without an object empties the cache: the vault then counts as unknown, not as one
  // with 0 points.
  _vaultInfoCached = response.payload.IsObject() ? std::optional(AllianceVaultParameter::Of(response.payload))
                                                 : std::nullopt;
  // Brings both figures level, which ends the sign for new points in HasVaultValid.
  _pushVaultPoint = _vaultInfoCached ? _vaultInfoCached->point : 0;
  ModuleRefer::AllianceModule().TriggerRedPointEvent();
}

void AllianceVaultModule::OnVaultPushed(const Json& payload) {
  if (payload.IsObject()) {
    // Only the pushed figure changes here; the cached points stay behind on purpose of the
    // comparison in HasVaultValid. With 500 cached, a push of 620 means new points, while a push
    // of 0 asks for the whole state again.
    _pushVaultPoint = payload["point"].AsLong();
    if (_vaultInfoCached && _pushVaultPoint < _vaultInfoCached->point) {
      SendQuietly(
          AllianceVaultGetInfoParameter());  // it has been emptied, and what was opened is closed again
    }
    ModuleRefer::AllianceModule().TriggerRedPointEvent();
  }
}

bool AllianceVaultModule::HasVaultValid() const {
  // Nothing can be told before the first answer or without an alliance.
  if (!_vaultInfoCached || !ModuleRefer::PlayerModule().Alliance()) {
    return false;
  }
  // More points were pushed than the last full answer held. This counts for every member, before
  // any stage is looked at.
  if (_pushVaultPoint > _vaultInfoCached->point) {
    return true;
  }
  const auto* stages = GetUserAllianceLevelRobConfig();
  const bool mayClaim = MayClaimRewards();
  // Without stages for the alliance's level the loop doesn't run, and the result is false.
  for (int32_t i = 0; stages && i < std::ssize(stages->ScoreReq); ++i) {
    constexpr auto waits = AllianceVaultSlotState::Slot_WatiOpen;
    const int64_t needed = stages->ScoreReq[static_cast<size_t>(i)];
    // A reward counts for a member whose wait is over, a package only for the leader. With 500
    // points and needs of 200 and 800, only the first stage can wait here; once its reward is
    // claimed, it still counts for a leader who hasn't granted its package.
    if ((mayClaim && _vaultInfoCached->GetStageState(i, needed) == waits) ||
        (_vaultInfoCached->GetPackageState(i, needed) == waits && IsAllianceCreator())) {
      return true;
    }
  }
  return false;
}

std::shared_ptr<SuperMineData> AllianceVaultModule::GetSuperMine() const {
  const auto mine = MineOfOwnAlliance();
  // Two sources have to agree: the database must have a row for the alliance, and SuperMineModule
  // must know a mine at that place. Either one missing gives null.
  return mine ? ModuleRefer::SuperMineModule().GetMineData(mine->kid, mine->map_x, mine->map_y) : nullptr;
}

bool AllianceVaultModule::HasTroopInMine(bool& isGurad, bool& isGather) const {
  const auto mine = MineOfOwnAlliance();
  const int64_t uid = ModuleRefer::PlayerModule().Uid();
  // Both results are written in every case, also without a mine, so callers needn't set them
  // before.
  isGurad = mine && mine->GetGuardTroops().contains(uid);
  // Guarding shuts out gathering, so at most one of the two is true.
  isGather = !isGurad && mine && mine->GetGatherTroops().contains(uid);
  return isGurad || isGather;
}

bool AllianceVaultModule::WantsAttention() const {
  // The mine only counts while the player can go to the kingdom and has no troops there yet, as
  // guard or gatherer.
  return HasVaultValid() || (MineOfOwnAlliance() && GotoUtils::IsGotoKingdomActive() && !HasTroopInMine());
}

bool AllianceVaultModule::HasTroopInMine() const {
  // Left unset, since the other overload writes both before anything reads them.
  bool isGurad, isGather;
  return HasTroopInMine(isGurad, isGather);
}

void AllianceVaultModule::SetCacheRewardOpened(int32_t index) {
  // Marks the stage at once, so the badge goes without waiting for the next full answer. Without a
  // cache there is nothing to mark, but the badges are still renewed.
  if (_vaultInfoCached) _vaultInfoCached->SetRewardOpened(index);
  ModuleRefer::AllianceModule().TriggerRedPointEvent();
}

void AllianceVaultModule::SetCachePackageOpened(int32_t index) {
  // Gives no receiver here, so the package counts as granted with an empty list until an answer
  // names the member.
  if (_vaultInfoCached) _vaultInfoCached->SetPackageOpened(index);
  ModuleRefer::AllianceModule().TriggerRedPointEvent();
}

bool AllianceVaultModule::IsAllianceCreator() const {
  // Goes by rank: R5 or above counts as the leader throughout the vault.
  return ModuleRefer::PlayerModule().IsR5orAbove();
}

const AllianceLevelRobConfigCell* AllianceVaultModule::GetUserAllianceLevelRobConfig() const {
  const auto alliance = ModuleRefer::PlayerModule().Alliance();
  const auto* level =
      alliance ? ConfigRefer::AllianceLevelsConfig().GetByAllianceLevel(alliance->level) : nullptr;
  // Two steps: the alliance's level finds the row of that level, and the id of this row, as text,
  // is the key of the stages. A miss at either step gives null, which callers must check.
  return level ? ConfigRefer::AllianceLevelRobConfig().Find(std::to_string(level->InternalId)) : nullptr;
}
