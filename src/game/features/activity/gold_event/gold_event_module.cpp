// The player's state in the gold event, and its stages.
#include "game/features/activity/gold_event/gold_event_module.h"

#include <algorithm>

#include "data/config/scored_event.h"
#include "data/db/row_time.h"
#include "framework/core/data_utils.h"
#include "framework/core/server_time.h"
#include "framework/service/quiet_request.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_catalogue.h"
#include "game/ui/hud_red_point_id.h"
#include "game/ui/red_point_module.h"
#include "net/requests/activity.h"
#include "util/ui/ui_utils.h"

// Fetches the player's run of the gold event and its two rankings, keeps the latest answers and
// raises an event for each, upon which windows read them again. The two ways of loading the run
// share one flag, so a single such request is under way at a time. Decoding sorts the stages, so a
// stage's index is its place in time; the lookups pass that index on, with -1 for no stage.
REGISTER_MODULE(GoldEventModule);

void GoldEventData::StageData::ReadJson(const Json& token) {
  i_activity = token["i_activity"].AsInt();
  start_time = token["start_time"].AsInt();
  end_time = token["end_time"].AsInt();
}

int64_t GoldEventData::StageData::LeftTime() const {
  return RowTime::Until(end_time);
}

void GoldEventData::ReadJson(const Json& token) {
  start_time = token["start_time"].AsInt();
  end_time = token["end_time"].AsInt();
  i_activity_group = token["i_activity_group"].AsInt();
  event_name = token["event_name"].AsText();
  score = token["score"].AsInt();
  rank = token["rank"].AsInt();
  tot_rank = token["tot_rank"].AsInt();
  stronghold_level = token["stronghold_level"].AsInt();
  // Anything but an array, a missing field included, becomes a run without stages.
  stages = token["stages"].IsArray() ? DataUtils::ToObject<std::vector<StageData>>(token["stages"])
                                     : std::vector<StageData>();
  // CurStageIndex and the "stage 2 of 5" title rely on this order. Stages with the same start keep
  // the order in which they were sent.
  std::ranges::stable_sort(stages, {}, &StageData::start_time);
}

int32_t GoldEventData::CurStageIndex() const {
  return GetStateIndexByUtc(ServerTime::Now());
}

// A stage owns its start but not its end: with stages 100 to 200 and 200 to 300, the time 200
// gives index 1. If stages overlap, the earlier one in the list wins.
int32_t GoldEventData::GetStateIndexByUtc(int64_t utc) const {
  const auto running = std::ranges::find_if(
      stages, [utc](const StageData& stage) { return stage.start_time <= utc && utc < stage.end_time; });
  return running == stages.end() ? -1 : static_cast<int32_t>(running - stages.begin());
}

// Also empty when the stage exists but its activity has no config row.
std::string GoldEventData::GetStageName(int32_t index) const {
  const StageData* stage = GetStageData(index);
  const auto* row = stage ? ConfigRefer::ActivityScoreMainConfig().Find(stage->i_activity) : nullptr;
  return row ? row->LocName() : "";
}

// The range test comes before the cast, which would turn -1 into a huge index. The pointer leads
// into the vector, so don't keep it longer than the run it came from.
const GoldEventData::StageData* GoldEventData::GetStageData(int32_t index) const {
  return index >= 0 && index < TotalStage() ? &stages[static_cast<size_t>(index)] : nullptr;
}

void GoldEventRankData::ReadJson(const Json& token) {
  rank = token["rank"].AsInt();
  name = token["name"].AsText();
  acronym = token["acronym"].AsText();
}

std::string GoldEventRankData::Fullname() const {
  return UIUtils::GetPlayerDisplayName(acronym, name);
}

void GoldEventModule::OnRegister() {
  // Takes refusals as well, unlike the two rankings, because the loading flag has to be freed
  // either way.
  Listen().Answer<ActivityGetGoldEventParameter>(&GoldEventModule::OnGetGoldEventCallback);
  Listen().Success<ActivityGetGoldEventRankParameter>(&GoldEventModule::OnGetGoldEventRankCallback);
  Listen().Success<ActivityGetGoldEventTotRankParameter>(&GoldEventModule::OnGetGoldEventTotRankCallback);
}

void GoldEventModule::LoadGoldEventData(int32_t i_activity_group, const Lockable& lockable) {
  // exchange sets the flag and returns its old value: the first call sees false and sends, and a
  // second one before the answer sees true and does nothing.
  if (!std::exchange(isLoadingGoldEventData, true)) {
    SendRequest(ActivityGetGoldEventParameter(i_activity_group), lockable);
  }
}

void GoldEventModule::LoadNextStage(int32_t i_activity_group) {
  // The same flag as above, so the window may call this each second without piling up requests.
  if (!std::exchange(isLoadingGoldEventData, true)) {
    SendQuietly(ActivityGetGoldEventParameter(i_activity_group));
  }
}

void GoldEventModule::RequestGoldEventHistoryRank() {
  SendRequest(ActivityGetGoldEventRankParameter(), Lockable::Screen());
}

void GoldEventModule::RequestGoldEventChampionRank() {
  SendRequest(ActivityGetGoldEventTotRankParameter(), Lockable::Screen());
}

void GoldEventModule::CheckGoldEventRedPoint() const {
  const auto* stage =
      _goldEventData ? _goldEventData->GetStageData(_goldEventData->CurStageIndex()) : nullptr;
  if (stage) {
    // The stage's start serves as the mark: it stays equal through the stage and differs for the
    // next one.
    ModuleRefer::RedPointModule().UpdateRedPoint(HudRedPointId::ID_GOLD_EVENT_STAGE,
                                                 static_cast<uint64_t>(stage->start_time));
  }
}

void GoldEventModule::OnGetGoldEventCallback(bool ret, const BaseServiceResponse& response) {
  // Comes before the test of ret; otherwise one refusal would block every later load.
  isLoadingGoldEventData = false;
  if (!ret) {
    return;
  }
  // The leading :: is needed, since inside the class the method GoldEventData hides the type. A
  // new object replaces the old one, so pages that still hold the old run keep it unchanged.
  _goldEventData = response.Decode<::GoldEventData>();
  RaiseEvent(EventConstant::GOLD_EVENT_DATA_UPDATE);
  CheckGoldEventRedPoint();
}

void GoldEventModule::OnGetGoldEventRankCallback(const BaseServiceResponse& response) {
  _historyRankings = DataUtils::ToObject<Rankings>(response.payload);
  RaiseEvent(EventConstant::GOLD_EVENT_HISTORY_RANK_UPDATE);
}

void GoldEventModule::OnGetGoldEventTotRankCallback(const BaseServiceResponse& response) {
  _championRankings = DataUtils::ToObject<Rankings>(response.payload);
  RaiseEvent(EventConstant::GOLD_EVENT_CHAMPION_RANK_UPDATE);
}
