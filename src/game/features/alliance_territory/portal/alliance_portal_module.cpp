/*
 * Answers questions about the portal of the player's own alliance and the boss at it, sends the
 * requests that change them and opens the windows that show them. Energy, cooldown and boss are
 * read from the portal's database row on every call, so an answer is as fresh as that row. The
 * single thing kept here is the table of bosses by difficulty, filled on first use. A player
 * without an alliance or a portal gets defaults such as zero energy or AllianceBossStatus::None,
 * but GetMyAlliancePortal itself returns null then.
 */
#include "game/features/alliance_territory/portal/alliance_portal_module.h"

#include <algorithm>
#include <limits>

#include "data/config/alliance_building.h"
#include "data/config/game_configs.h"
#include "data/config/map.h"
#include "data/db/alliance.h"
#include "data/db/alliance_portal.h"
#include "data/db/alliance_roster.h"
#include "data/db/kingdom_map.h"
#include "framework/core/n_logger.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/module_catalogue.h"
#include "game/base/ui_name_constant.h"
#include "game/features/alliance/alliance_module.h"
#include "game/features/alliance_territory/parameters.h"
#include "game/features/player/player_module.h"
#include "game/ui/kit.h"
#include "game/ui/message_boxes.h"
#include "net/requests/alliance_boss.h"
#include "net/requests/alliance_building.h"

REGISTER_MODULE(AlliancePortalModule);

// An alliance id of 0 means no alliance and skips the lookup. Check the result for null before
// using it.
std::shared_ptr<AlliancePortalDatabaseCell> AlliancePortalModule::GetMyAlliancePortal() const {
  const int64_t alliance = ModuleRefer::PlayerModule().AllianceID();
  return alliance != 0 ? DBRefer::AlliancePortalDatabase().FindCell(alliance) : nullptr;
}

// A complete_time of 0 means unfinished. The comparison is strict: with complete_time 1000 the
// portal is unfinished at 1000 and complete at 1001.
bool AlliancePortalModule::IsAlliancePortalBuildComplete() const {
  const auto portal = GetMyAlliancePortal();
  return portal && portal->complete_time > 0 && portal->complete_time < ServerTime::Now();
}

int64_t AlliancePortalModule::CurrentDonation() const {
  const auto portal = GetMyAlliancePortal();
  return portal ? portal->energy : 0;
}

// Without the config row the need is the largest int64, so missing data keeps a portal short of
// energy instead of making it look full.
int64_t AlliancePortalModule::MaxDonation() const {
  const auto* donation = DonateConfigCell();
  return donation ? donation->PowerMax : std::numeric_limits<int64_t>::max();
}

// The divisor is at least 1, so a PowerMax of 0 can't divide by zero. 450 of 600 gives 0.75, and
// 700 of 600 is clamped to 1.
float AlliancePortalModule::DonationPercent() const {
  const auto most = static_cast<double>(std::max<int64_t>(1, MaxDonation()));
  return static_cast<float>(std::clamp(static_cast<double>(CurrentDonation()) / most, 0.0, 1.0));
}

const AlliancePortalDonateConfigCell* AlliancePortalModule::DonateConfigCell() const {
  return ConfigRefer::AlliancePortalDonateConfig().Find("alliance_portal_donate_1");
}

AllianceBossStatus AlliancePortalModule::BossStatus() const {
  return GetBossStatus(ServerTime::Now());
}

// A boss that is present outranks any cooldown. With no boss and a cd_time of 500, the status is
// CDWait at 499 and CDReady at 500. CDReady says nothing about energy, which callers have to
// compare themselves.
AllianceBossStatus AlliancePortalModule::GetBossStatus(int64_t utcTime) const {
  const auto portal = GetMyAlliancePortal();
  if (!portal) return AllianceBossStatus::None;
  if (portal->i_alliance_boss > 0) return AllianceBossStatus::Fighting;
  const bool isCoolingDown = portal->i_alliance_boss == 0 && utcTime < portal->cd_time;
  return isCoolingDown ? AllianceBossStatus::CDWait : AllianceBossStatus::CDReady;
}

// Without an alliance every boss is locked. A boss of level 3 opens once the alliance's boss_level
// is 3.
bool AlliancePortalModule::IsBossLocked(const AllianceBossMainConfigCell& cell) const {
  const auto alliance = ModuleRefer::PlayerModule().Alliance();
  return !alliance || alliance->boss_level < cell.BossLevel;
}

const std::map<int32_t, AlliancePortalModule::Bosses>& AlliancePortalModule::BossListByLevel() {
  if (_bossListByLevel.empty()) {
    for (const auto* boss : ConfigRefer::AllianceBossMainConfig().Rows()) {
      _bossListByLevel[boss->DifficultyLevel].push_back(boss);
    }
    for (auto& [level, bosses] : _bossListByLevel) {
      // Bosses with the same Index keep the order of the config table.
      std::ranges::stable_sort(bosses, {}, &AllianceBossMainConfigCell::Index);
    }
  }
  return _bossListByLevel;
}

AlliancePortalModule::Bosses AlliancePortalModule::GetBossListByLevel(int32_t level) {
  const auto found = BossListByLevel().find(level);
  return found == BossListByLevel().end() ? Bosses() : found->second;
}

// With 24 hours required and a join_time of 1000, the player may fight from 1000 + 86400 = 87400
// on. A missing member row counts as too new. The toast is shown here, so a caller just stops on
// false.
bool AlliancePortalModule::JoinAllianceValid() const {
  const PlayerModule& player = ModuleRefer::PlayerModule();
  const auto member = ModuleRefer::AllianceModule().GetAllianceMemberData(player.AllianceID(), player.Uid());
  const int64_t hours = ConfigRefer::GameConfigsConfig().GetIntValue(
      GameConfigNameConstant::ALLIANCE_BOSS_NEED_JOIN_ALLIANCE_TIME, 0);
  if (member && ServerTime::Now() >= member->join_time + hours * 3600) return true;
  Toast("toast_alliance_portal_new_member_wait");
  return false;
}

SentRequest AlliancePortalModule::SendGetBossInfo() const {
  return SendRequest(AllianceBossGetInfoParameter());
}

SentRequest AlliancePortalModule::SendDonateMsg(const Lockable& lockable) const {
  return SendRequest(AllianceBossDonateParameter(), lockable);
}

SentRequest AlliancePortalModule::SendClearDonateCD() const {
  return SendRequest(AllianceBossClearDonateCdParameter(), Lockable::Screen());
}

SentRequest AlliancePortalModule::SendGetRankData() const {
  return SendRequest(AllianceBossGetDamageRankParameter());
}

SentRequest AlliancePortalModule::ReqeustSummonBoss(int64_t i_alliance_boss) const {
  return SendRequest(AllianceBossSummonBossParameter(i_alliance_boss), Lockable::Screen());
}

SentRequest AlliancePortalModule::SendTakeBackAllianceBuild(int64_t map_x, int64_t map_y) const {
  return SendRequest(AllianceBuildingTakeBackPortalParameter(map_x, map_y), Lockable::Screen());
}

// The window opens whether the request succeeds or fails, in the latter case with what the row
// already holds. The reply comes after this method has returned, so the lambda keeps its own
// shared_ptr. mapTile must not be null.
void AlliancePortalModule::ShowDetailInfo(const std::shared_ptr<KingdomMapDatabaseCell>& mapTile) {
  const auto open = [mapTile] { Open<AllianceBuildingDetailsUIMediator>({.mapTileParam = mapTile}); };
  SendRequest(AllianceBuildingGetInfoParameter(mapTile->kid, mapTile->map_x, mapTile->map_y),
              Lockable::Screen())
      .Then(this, open)
      .Else(this, open);
}

// The window is given the boss that the portal's row names at this moment; without one an error is
// logged and nothing opens.
void AlliancePortalModule::OpenBossRally() const {
  const auto portal = GetMyAlliancePortal();
  if (!portal || portal->i_alliance_boss <= 0) {
    NLogger::Error(" Alliance boss id is zero ....");
    return;
  }
  Open<AllianceBossRallyMediator>({.i_boss_id = portal->i_alliance_boss});
}

void AlliancePortalModule::ShowAlliancePortalException() const {
  const Delegate<void()> leave = [] {
    UIManager::Instance().CloseAll(UIMediatorType::Dialog | UIMediatorType::Popup);
  };
  // Both callbacks are the same, so closing the box and confirming it alike close the dialogs and
  // popups.
  Open<MessageBoxOneMediator>({.Title = Utils::I18N("id_uppercase_oops"),
                               .Content = Utils::I18N("alliance_portal_data_issue_tip"),
                               .ButtonText = Utils::I18N("id_uppercase_ok"),
                               .CloseCallback = leave,
                               .ConfirmCallback = leave});
}
