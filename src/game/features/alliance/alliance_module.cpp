// The player's membership, the rows of alliances, and who of the members is online.
#include "game/features/alliance/alliance_module.h"

#include <algorithm>

#include "data/config/game_configs.h"
#include "data/db/user_info.h"
#include "framework/core/n_logger.h"
#include "game/base/event_constant.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_catalogue.h"
#include "game/features/alliance/alliance_texts.h"
#include "game/features/military/wars/war_list_module.h"
#include "game/features/player/player_module.h"
#include "game/ui/kit.h"
#include "sdk/pl_social_helper.h"
#include "util/localization/text_helpers.h"

// Watches which alliance the player belongs to and turns changes into events, looks up alliance
// rows for other code, and keeps the online marks of members and applicants up to date. OnRegister
// starts two checks that run every frame: TrackMembership compares the current alliance with the
// remembered one, and TryQueryPlayerUpdateStatus asks for the online status at intervals while
// someone wants it. The event for joining comes back to this module as well, in OnJoinAlliance.
// The lookups read the local tables and send no request.
REGISTER_MODULE(AllianceModule, Wake::BeforeFirstData);

std::string AllianceModule::AllianceTitle::TitleToRank(int32_t title) {
  // LORD is R5 whatever its number is. The titles from VASSAL to DUKE are shown by their own
  // number, and everything else is R0.
  return Format("R{0}", title == LORD ? 5 : title >= VASSAL && title <= DUKE ? title : 0);
}

// The reverse of TitleToRank, found by trying each title, so the two can't drift apart. R0 and any
// unknown text give CANDIDATE.
int32_t AllianceModule::AllianceTitle::RankToTitle(std::string_view rank) {
  for (const int32_t title : {VASSAL, KNIGHT, BARON, DUKE, LORD}) {
    if (TitleToRank(title) == rank) {
      return title;
    }
  }
  return CANDIDATE;
}

void AllianceModule::OnRegister() {
  // Makes TrackMembership take its starting point afresh from the player's data.
  _inited = false;
  ListenToAnswers();
  ListenForBadges();
  Listen().EveryFrame(&Self::TryQueryPlayerUpdateStatus);
  Listen().EveryFrame(&Self::TrackMembership);
  Listen().Event(EventConstant::JOIN_ALLIANCE, &Self::OnJoinAlliance);
}

void AllianceModule::TrackMembership() {
  const PlayerModule& player = ModuleRefer::PlayerModule();
  // The first pass with the player's data only sets the starting point. A membership he already
  // has raises INIT_ALLIANCE and not JOIN_ALLIANCE, so the effects of joining don't run at each
  // login.
  if (!_inited) {
    if (!player.UserInfo()) {
      return;
    }
    _inited = true;
    _allianceId = player.AllianceID();
    if (_allianceId != 0) {
      RaiseEvent(EventConstant::INIT_ALLIANCE);
    }
  }
  // While the connection was down he may have left one alliance and joined another.
  const auto alliance = player.Alliance();
  const int64_t current = alliance ? alliance->alliance_id : 0;
  // Stores the new id before any event is raised, so a change is announced once and the next frame
  // compares with the new alliance.
  const int64_t former = std::exchange(_allianceId, current);
  if (current == former) {
    return;
  }
  // A change from 12 to 34 within one frame raises LEAVE_ALLIANCE and then JOIN_ALLIANCE. From 0
  // to 34 only the second is raised, from 12 to 0 only the first.
  if (former != 0) {
    RaiseEvent(EventConstant::LEAVE_ALLIANCE);
    // The help rows are released only when he is left without an alliance, not when he has moved
    // straight to another. The badge is counted after that, so it no longer includes them.
    if (current == 0) {
      DBRefer::AllianceHelpDatabase().Release();
    }
    TriggerRedPointEvent();
  }
  if (current != 0) {
    RaiseEvent(EventConstant::JOIN_ALLIANCE);
    PLSocialHelper::GetInstance().socialTraceCustomEvent(PLSocialHelper::JoinAlliance);
  }
}

void AllianceModule::OnJoinAlliance() {
  ModuleRefer::PlayerModule().AllianceJoined = true;
  ModuleRefer::WarListModule().LoadWarList({});
}

std::shared_ptr<AllianceDatabaseCell> AllianceModule::GetAllianceData(int64_t allianceId) const {
  return DBRefer::AllianceDatabase().FindCell(allianceId);
}

std::shared_ptr<AllianceExtDatabaseCell> AllianceModule::GetAllianceExtData(int64_t allianceId) const {
  return DBRefer::AllianceExtDatabase().FindCell(allianceId);
}

std::shared_ptr<AllianceInfoStatsDatabaseCell> AllianceModule::GetAllianceInfoStatsData(
    int64_t allianceId, const std::string& name) const {
  return DBRefer::AllianceInfoStatsDatabase().FindCell(allianceId, name);
}

// Gives 0 both for an invalid id and for an alliance that isn't in the table. Each case logs its
// own warning, so the 0 can be told apart in the log.
int32_t AllianceModule::GetAllianceSymbolCode(int64_t allianceId) const {
  if (allianceId <= 0) {
    NLogger::Warn("ERROR:allianceId is invalid !!!");
    return 0;
  }
  const auto alliance = GetAllianceData(allianceId);
  if (!alliance) {
    NLogger::Warn("ERROR:alliance not found in db. allianceId:{0}", allianceId);
  }
  return alliance ? alliance->symbol_code : 0;
}

AllianceModule::Members AllianceModule::GetAllAllianceMembers(int64_t allianceId) const {
  return DBRefer::AllianceRosterDatabase().GetAllAllianceMembers(allianceId);
}

AllianceModule::Members AllianceModule::GetAllAllianceMembersWithTitle(int64_t allianceId,
                                                                       int32_t allianceTitle) const {
  return DBRefer::AllianceRosterDatabase().GetAllAllianceMembersWithTitle(allianceId, allianceTitle);
}

std::shared_ptr<AllianceRosterDatabaseCell> AllianceModule::GetAllianceMemberData(int64_t allianceId,
                                                                                  int64_t uid) const {
  return DBRefer::AllianceRosterDatabase().FindCell(allianceId, uid);
}

int32_t AllianceModule::GetMemberTitle(int64_t allianceId, int64_t uid) const {
  const auto member = GetAllianceMemberData(allianceId, uid);
  // Someone who isn't on the alliance's roster counts as a CANDIDATE, so callers needn't check for
  // a missing row.
  return member ? member->title : AllianceTitle::CANDIDATE;
}

AllianceModule::Requests AllianceModule::GetAllApplyMember(int64_t allianceId) const {
  const auto& user = ModuleRefer::PlayerModule().UserInfo();
  return DBRefer::AllianceInviteApplyDatabase().All([&](const AllianceInviteApplyDatabaseCell& request) {
    // Keeps requests that are still ASKING and come from the player's own kid. Until his own row
    // is there, nothing matches and the result is empty.
    return user && request.alliance_id == allianceId && request.kid == user->kid &&
           request.status == static_cast<int32_t>(AllianceInviteApplyDatabaseCell::Status::ASKING);
  });
}

// Filters by player only, whatever the status, unlike GetAllApplyMember.
AllianceModule::Requests AllianceModule::GetAllInviteAndApply(int64_t uid) const {
  return DBRefer::AllianceInviteApplyDatabase().All(
      [uid](const AllianceInviteApplyDatabaseCell& request) { return request.uid == uid; });
}

bool AllianceModule::IsAllianceHelpRequested(int64_t allianceId, int64_t uid, int64_t jobId) const {
  return DBRefer::AllianceHelpDatabase().FindCell(allianceId, uid, jobId) != nullptr;
}

bool AllianceModule::IsLeaderAbsent() const {
  const auto alliance = ModuleRefer::PlayerModule().Alliance();
  const auto leader =
      alliance ? DBRefer::UserInfoDatabase().FindCell(alliance->alliance_creator_id) : nullptr;
  // The value is added to last_login as it is, so it counts in the same unit as the server's time.
  // If the table lacks it, it is 0.
  const int32_t seconds =
      ConfigRefer::GameConfigsConfig().GetIntValue(GameConfigNameConstant::CHANGE_OFFLINE_LEADER_DAY, 0);
  // With a last login at 1000 and a value of 500 the leader is absent from 1501 on, not yet at
  // 1500. Without an alliance or the leader's row the answer is false.
  return leader && ServerTime::Now() > leader->last_login + seconds;
}

// Counts those who want the status, so each call with true needs one with false later. The count
// doesn't go below 0. Setting the elapsed time to the full interval makes the next frame query at
// once if anyone still wants it.
void AllianceModule::SetQueryOnlineStatusEnabled(bool enabled) {
  _queryOnlineStatusDelta = QueryOnlineStatusIntervalue;
  _onlineStatusReaders = std::max(0, _onlineStatusReaders + (enabled ? 1 : -1));
}

void AllianceModule::TryQueryPlayerUpdateStatus(float delta) {
  // Time adds up only while there are readers, as the second half isn't evaluated without them.
  if (_onlineStatusReaders > 0 && (_queryOnlineStatusDelta += delta) >= QueryOnlineStatusIntervalue) {
    _queryOnlineStatusDelta = 0;
    QueryAllianceMemberOnlineStatus(ModuleRefer::PlayerModule().AllianceID());
  }
}

// Collects members and applicants whose user row is known; the others are passed over and keep no
// mark.
void AllianceModule::QueryAllianceMemberOnlineStatus(int64_t allianceId) const {
  std::vector<int64_t> channels;
  std::vector<std::shared_ptr<UserInfoDatabaseCell>> users;
  const auto collect = [&](const auto& rows) {
    for (const auto& row : rows) {
      if (const auto user = DBRefer::UserInfoDatabase().FindCell(row->uid)) {
        channels.push_back(user->chat_channel);
        users.push_back(user);
      }
    }
  };
  collect(GetAllAllianceMembers(allianceId));
  collect(GetAllApplyMember(allianceId));
  // The answer comes later, so the callback holds its own copy of the pointers, which keeps the
  // rows alive until then. It names the chat channels that are online, and each collected user is
  // set to true or false by his channel.
  ServiceManager::Instance().GetOnlineUsers(channels, [users](const std::vector<int64_t>& online) {
    for (const auto& user : users) {
      user->IsOnline = std::ranges::count(online, user->chat_channel) > 0;
    }
  });
}

// Returns the typed character to accept it and a null character to refuse it. The length is that
// of the name before the addition and without outer blanks, so it must still be below LongestName
// for one more to fit.
char16_t AllianceModule::AllianceNameValidator(const std::string& allianceName, int, char16_t addedChar) {
  const bool hasRoom = TrimBlanks(allianceName).size() < AllianceTexts::LongestName;
  return hasRoom && Utils::isValidateCharacter(addedChar) ? addedChar : u'\0';
}
