// Loading, learning and using talents. The queries about trees and levels are in talent_queries.cpp.
#include "game/features/inventory/talents/lord_talent_module.h"

#include <algorithm>

#include "base/parse_number.h"
#include "data/config/lord.h"
#include "data/db/lord.h"
#include "data/db/row_time.h"
#include "data/db/user_info.h"
#include "framework/core/n_logger.h"
#include "game/base/economy_events.h"
#include "game/base/module_catalogue.h"
#include "game/features/hud/hud_item_collection_mediator.h"
#include "game/features/hud/jobs/job_module.h"
#include "game/features/inventory/talents/parameters.h"
#include "game/features/player/player_module.h"
#include "net/requests/talent.h"

// Keeps the lord's talents in step with the server and sends the requests to learn, use and switch
// them. Windows ask for the data and are answered by events, raised at once when the data has been
// fetched before and otherwise on the reply. Changed rows and a changed scheme become events too,
// so windows redraw from those and not from their own requests. Timers of skills come from the
// user's row and the job module.
REGISTER_MODULE_WITHOUT_ACCESSOR(LordTalentModule);

LordTalentModule& ModuleRefer::TalentModule() {
  return ModuleManager::Instance().RetrieveModule<LordTalentModule>();
}

namespace {

ActiveTalentInfo TimesOf(int32_t talentId) {
  const auto& player = ModuleRefer::PlayerModule().UserInfo();
  return player ? player->GetTalentInfo(talentId).value_or(ActiveTalentInfo()) : ActiveTalentInfo();
}

// A job id of 0 or below means that no effect was started, so the job module isn't asked.
int64_t EffectTimeLeft(int32_t talentId) {
  const int64_t job = TimesOf(talentId).job_id;
  return job > 0 ? ModuleRefer::JobModule().GetJobLeftTime(job) : 0;
}

}  // namespace

void LordTalentModule::OnRegister() {
  ConfigRefer::LordTalentMainConfig().CreateTreeData();
  Listen().On(DBRefer::UserTalentDatabase().OnChanged,
              [this](const std::shared_ptr<UserTalentDatabaseCell>& row) {
                if (row) {
                  TellChanged(static_cast<int32_t>(row->i_talent));
                }
              });
  Listen().Success<TalentGetTalentParameter>(&LordTalentModule::OnFecthData);
  Listen().Success<TalentPlaySkillParameter>(&LordTalentModule::OnActiveSkill);
  Listen().On(DBRefer::UserInfoDatabase().OnModify, [this] {
    // The exchange stores the new scheme and yields the old one, so the event is raised once for a
    // change and not again when the user's row is modified for some other reason.
    if (std::exchange(_scheme, SchemeInForce()) != SchemeInForce()) {  // the end of VIP changes it, too
      RaiseEvent(TalentEvent(TalentEvent::TALENT_GROUP_CHANGED));
    }
  });
}

// Once the data is there the event is raised inside this call, so a caller must be listening
// before it calls.
void LordTalentModule::FetchData(Lockable lockable) {
  if (_dataIsReady) {
    TellDataReady();
  } else {
    SendRequest(TalentGetTalentParameter(), lockable);
  }
}

void LordTalentModule::OpenTalent(Lockable lockable, int32_t treeId) {
  _treeId = treeId;
  _asked = Whereabouts();
  FetchData(lockable);
}

void LordTalentModule::OnFecthData() {
  _dataIsReady = true;
  TellDataReady();
}

/// The window opens after the event, not inside it: it asks for the data itself, which raises the event
/// again.
void LordTalentModule::TellDataReady() {
  RaiseEvent(TalentEvent(TalentEvent::TALENT_DATA_READY));
  // The exchange empties _treeId before the window opens. The window's own fetch comes back here,
  // and would open the window again if the tree were still noted. The request is dropped as well
  // when the player has moved elsewhere in the meantime.
  if (const auto tree = std::exchange(_treeId, std::nullopt); tree && _asked == Whereabouts()) {
    Open<LordTalentMediator>({.TreeId = *tree});
  }
}

void LordTalentModule::TellChanged(int32_t talentId) const {
  TalentEvent event(TalentEvent::TALENT_CHANGED);
  event.TalentId = talentId;
  event.TalentGroupId = GetTalentGroupId(talentId);
  event.TreeId = GetTreeId(event.TalentGroupId);
  RaiseEvent(event);
}

// ---- Learning ----

void LordTalentModule::Upgrade(int32_t groupId, Lockable lockable) {
  LearnLevels(groupId, 1, lockable);
}

void LordTalentModule::UpgradeToMaxLevel(int32_t groupId, Lockable lockable) {
  LearnLevels(groupId, UnspentPoints(), lockable);
}

// Takes the lowest levels not yet learned, limited by count, by the unspent points and by what is
// left of the group. With 3 points and 5 levels ahead, a count of 1 sends one talent and
// UpgradeToMaxLevel sends three. A negative number becomes 0, and then nothing is sent. The limit
// by size is needed because first() may not reach past the end of the span.
void LordTalentModule::LearnLevels(int32_t groupId, int32_t count, Lockable lockable) {
  const auto ahead = LevelsAhead(groupId);
  Json talents = Json::Array();
  for (const int32_t talentId :
       ahead.first(std::min<size_t>(ahead.size(), std::max(std::min(count, UnspentPoints()), 0)))) {
    talents.Add(talentId);
  }
  if (!talents.Items().empty()) {
    Upgrade(talents, lockable);
  }
}

void LordTalentModule::Upgrade(const Json& talents, Lockable lockable) {
  NLogger::Assert(!talents.Items().empty(), "Upgrade skill array is empty!");
  SendRequest(TalentActiveTalentParameter(talents, false), lockable);
}

SentRequest LordTalentModule::ChangeGroup(int32_t scheme, Lockable lockable) {
  return SendRequest(TalentChangeTalentGroupParameter(scheme), lockable);
}

// ---- Skills ----

std::vector<int32_t> LordTalentModule::GetTotalActiveTalents() const {
  auto skills = ConfigRefer::LordTalentActiveConfig().All([](const auto&) { return true; });
  // The sort alone puts unlearned skills first, as CompareActive does. The stable partition then
  // moves the learned ones to the front and keeps the order by Priority within both halves.
  std::ranges::stable_sort(skills,
                           [this](const auto* a, const auto* b) { return CompareActive(*a, *b) < 0; });
  std::ranges::stable_partition(
      skills, [this](const auto* skill) { return IsLearn(GetTalentGroupId(skill->TalentId)); });
  std::vector<int32_t> talents;
  std::ranges::transform(skills, std::back_inserter(talents), &LordTalentActiveConfigCell::TalentId);
  return talents;
}

// A learned skill against an unlearned one gives 1 - 0 = 1, so the learned one goes behind
// whatever the priorities are. If both are learned, priorities 10 and 20 give -10 and the first
// stays in front.
int32_t LordTalentModule::CompareActive(const LordTalentActiveConfigCell& cellA,
                                        const LordTalentActiveConfigCell& cellB) const {
  const int32_t learned =
      IsLearn(GetTalentGroupId(cellA.TalentId)) - IsLearn(GetTalentGroupId(cellB.TalentId));
  return learned != 0 ? learned : cellA.Priority - cellB.Priority;
}

int64_t LordTalentModule::GetJobId(int32_t talentId) const {
  return TimesOf(talentId).job_id;
}

int64_t LordTalentModule::GetActiveTime(int32_t talentId) const {
  return TimesOf(talentId).active_time;
}

bool LordTalentModule::IsHadDurationTime(int32_t talentId) const {
  return EffectTimeLeft(talentId) > 0;
}

// With 30 seconds of effect and 600 of cool-down left this gives 30, and turns to the cool-down
// when the effect is over.
int64_t LordTalentModule::GetRemainTime(int32_t talentId) const {
  if (const int64_t effect = EffectTimeLeft(talentId); effect > 0) {
    return effect;
  }
  return RowTime::Until(GetActiveTime(talentId));
}

SentRequest LordTalentModule::ActiveSkill(int32_t talentId, Lockable lockable) {
  // The talent's id travels along as user data, for OnActiveSkill to read from the response.
  return SendRequest(TalentPlaySkillParameter(talentId), lockable, talentId);
}

void LordTalentModule::OnActiveSkill(const BaseServiceResponse& response) {
  if (const auto* talentId = response.UserDataAs<int32_t>()) {
    TellChanged(*talentId);
  }
  // The members are keyed by the resource's number, with the amount as the value. A skill that
  // yields no resources opens no window.
  HudItemCollectionParameter gains;
  for (const Json::Member& gain : response.payload["talent_data"].Members()) {
    gains.AddResource(ParseInt(gain.Key()), gain.value.AsLong());
  }
  if (!gains.allResources.empty()) {
    Open<HudItemCollectionMediator>(std::move(gains));
  }
}
