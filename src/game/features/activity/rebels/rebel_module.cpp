// The phases of the rebels' event, and its waves.
#include "game/features/activity/rebels/rebel_module.h"

#include "data/config/fallen_knight.h"
#include "framework/core/data_utils.h"
#include "framework/core/n_logger.h"
#include "framework/core/server_time.h"
#include "framework/service/quiet_request.h"
#include "game/base/activity_constant.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_catalogue.h"
#include "game/base/push_constant.h"
#include "game/features/activity/center/activity_module.h"
#include "game/features/activity/rebels/parameters.h"
#include "game/ui/whereabouts.h"
#include "net/requests/activity.h"
#include "util/localization/i18n.h"
#include "util/localization/time_texts.h"
#include "util/ui/brim_gui_utils.h"
#include "util/ui/ui_utils.h"

// Follows the rebels' event through its phases and the waves of its fight. Activity entries,
// pushes and answers all write into _data; while that exists, Tick derives the state from it and
// the clock in every frame and announces changes. During the fight the client moves the waves on
// by its own clock and asks the server for the new place and the outcome, one question at a time.
// LoadRebelActivityData has to supply data before the other updates have anything to change.
REGISTER_MODULE(RebelModule);

namespace {

constexpr int64_t SecondsBeforeEnd = 12 * 3600;  // too late to start the invasion
constexpr float SecondsBetweenQuestions = 3;
constexpr float SecondsAfterRefusal = 60;

const EventFallenKnightMainConfig& Waves() {
  return ConfigRefer::EventFallenKnightMainConfig();
}

std::string Countdown(const char* key, int64_t seconds) {
  return Utils::I18N(key, "0", Utils::FormatSimpleTime(seconds));
}

/// The ranking that a player has asked for, and where.
struct HistoryQuestion {
  bool isAlliance = false;
  Whereabouts here;
};

std::string InRed(const std::string& text) {
  return BrimGUIUtils::GetColoredText(engine::Color(1, 0, 0), text);
}

}  // namespace

void RebelActivityData::ReadJson(const Json& token) {
  start_time = token["start_time"].AsLong();
  end_time = token["end_time"].AsLong();
  attack_time = token["attack_time"].AsLong();
  difficult = token["difficult"].AsInt();
  is_end = token["is_end"].AsInt();
  max_score = token["max_score"].AsLong();
  level = token["level"].AsInt();
  x = token["x"].AsInt();
  y = token["y"].AsInt();
}

void RebelRewardsParameter::ReadJson(const Json& token) {
  user_score = token["user_score"].AsInt();
  user_rank = token["user_rank"].AsInt();
  alliance_score = token["alliance_score"].AsInt();
  alliance_rank = token["alliance_rank"].AsInt();
}

void RebelHistoryRankSlot::ReadJson(const Json& token) {
  time = token["time"].AsLong();
  rank = DataUtils::ToObject<std::vector<std::string>>(token["rank"]);
}

void RebelModule::OnRegister() {
  using Self = RebelModule;
  Listen().Event(EventConstant::ACTIVITY_LIST_UPDATE, &Self::OnActivityListUpdate);
  Listen().Push(PushConstant::ACTIVITY_REBEL_START, &Self::OnStarted);
  Listen().Push(PushConstant::FALLEN_KNIGHT_NEXT_ATTACK, &Self::OnNextAttack);
  Listen().Answer<ActivityGetKnightInfoParameter>(&Self::OnKnightInfo);
  Listen().Success<ActivityGetKnightScoreAndRankParameter>(&Self::OnScoreAndRank);
  Listen().Success<ActivityGetKnightHistoryParameter>(&Self::OnHistory);
}

void RebelModule::Adopt(std::shared_ptr<::RebelActivityData> data) {
  _data = std::move(data);
  if (!_data) {
    // With the frames ended no Tick will correct the state any more, so it is reset by hand.
    _frames.End();
    _state = RebelState::NOTOPEN;
  } else {
    _frames.EveryFrame(&RebelModule::Tick);
  }
}

void RebelModule::LoadRebelActivityData(const std::shared_ptr<ActivityData>& activity) {
  if (!activity) {
    Adopt(nullptr);
    return;
  }
  const auto told = DataUtils::ToObject<std::shared_ptr<::RebelActivityData>>(activity->data);
  if (!_data) {
    // An entry without readable details still gets a default object, because the times below are
    // written through _data.
    Adopt(told ? told : std::make_shared<::RebelActivityData>());
  } else if (told) {
    // The exchange returns the old attack time, so the level is taken over only when that time
    // changed. Otherwise the level that the client has counted up itself is kept, since the
    // entry's may lag behind.
    if (std::exchange(_data->attack_time, told->attack_time) != told->attack_time) {
      _data->level = told->level;  // another alliance's invasion
    }
    _data->difficult = told->difficult;
    _data->is_end = told->is_end;
    _data->max_score = told->max_score;
    _data->x = told->x;
    _data->y = told->y;
  }
  // The times of the entry replace those parsed from its details, whichever branch was taken.
  _data->start_time = activity->start_time;
  _data->end_time = activity->end_time;
  _data->activityGroup = ConfigRefer::EventFallenKnightGroupConfig().Find(activity->i_activity_group);
}

int64_t RebelModule::CanRewardSecond() const {
  const auto* group = _data ? _data->activityGroup : nullptr;
  // The period for starting the invasion is the event's length less the closing hours: an
  // EventTime of 48 gives 172800 - 43200 = 129600 seconds. Without a group it is 0.
  return group ? int64_t{group->EventTime} * 3600 - SecondsBeforeEnd : 0;
}

RebelModule::RebelState RebelModule::GetActivityState() const {
  return GetActivityState(ServerTime::Now());
}

RebelModule::RebelState RebelModule::GetActivityState(int64_t utcTime) const {
  if (!_data || utcTime < _data->start_time) {
    return RebelState::NOTOPEN;
  }
  if (_data->attack_time <= 0) {
    // No attack time means the invasion has not been started. The limit itself still counts as
    // OPEN: with 129600 seconds, LOCK begins at 129601.
    return utcTime - _data->start_time > CanRewardSecond() ? RebelState::LOCK : RebelState::OPEN;
  }
  return _data->is_end == 1 || utcTime >= _data->end_time ? RebelState::CLOSE : RebelState::DOING;
}

std::string RebelModule::GetActivityStateTimeString() const {
  // This relies on the state kept by the last Tick or trigger, and computes no new one.
  return GetActivityStateTimeString(_state, ServerTime::Now());
}

std::string RebelModule::GetActivityStateTimeString(RebelState state, int64_t utcTime) const {
  if (!_data) {
    return "";
  }
  switch (state) {
    case RebelState::NOTOPEN:
      return Countdown("id_starts_in_num", _data->start_time - utcTime);
    case RebelState::OPEN: {
      const int64_t left = _data->start_time + CanRewardSecond() - utcTime;
      const std::string text = Countdown("id_finishes_in_num", left);
      return left <= Utils::HALFHOURBYSECOND ? InRed(text) : text;
    }
    case RebelState::DOING:
      // The fight is counted from the attack over the total time of the waves, whereas LOCK and
      // CLOSE below count to the end of the event.
      return InRed(Countdown("event_fallen_knight_countdown_num",
                             Waves().GetTotalTime() + _data->attack_time - utcTime));
    case RebelState::LOCK:
    case RebelState::CLOSE:
      return Countdown("id_rewards_countdown_num", _data->end_time - utcTime);
  }
  return "";
}

bool RebelModule::IsRebelStart() const {
  return _data && GetActivityState() != RebelState::NOTOPEN;
}

int32_t RebelModule::CurrentWave() const {
  // DOING implies that _data exists, because GetActivityState answers NOTOPEN without it.
  return GetActivityState() == RebelState::DOING ? _data->level : 0;
}

int64_t RebelModule::WaveLeftTime() const {
  const int32_t wave = CurrentWave();
  // With an attack at 1000, a total of 300, a wave time of 60 and a clock of 1340, 20 seconds are
  // left. A wave without a row gives -1, which an overdue wave can give as well, so callers must
  // test the row to tell them apart.
  return Waves().GetByWawe(wave) == nullptr ? -1
                                            : _data->attack_time + Waves().GetTotalTimeByWave(wave) +
                                                  Waves().GetTimeByWave(wave) - ServerTime::Now();
}

void RebelModule::Tick() {
  const RebelState state = GetActivityState();
  // The new state is stored while the old one is compared, so a change is announced once and not
  // in every frame.
  if (std::exchange(_state, state) != state) {
    TriggerRebelStateChange();
  }
  if (_data && _state == RebelState::DOING) {
    FollowWaves();
  }
}

/// The server tells where the next wave comes from, and when the last one is beaten.
void RebelModule::FollowWaves() {
  // The row is tested first because a missing one makes WaveLeftTime return -1, which would pass
  // for a finished wave and raise the level in every frame.
  if (Waves().GetByWawe(_data->level) != nullptr && WaveLeftTime() <= 0) {
    // One wave is added per call; if several have run out, the following frames catch up.
    ++_data->level;
    RaiseEvent(EventConstant::ACTIVITY_REBEL_WAVE_CHAGNE);
    SendGetKnightInfo();
  }
}

void RebelModule::TriggerRebelStateChange() {
  if (!_data) {
    NLogger::Error("Rebel : no activity data ... ");
    return;
  }
  // Pushes and answers arrive here without passing through Tick. Storing the state now keeps the
  // next Tick from announcing the same change again.
  _state = GetActivityState();
  const int32_t wave = _data->level;
  // A level without a row is corrected once the attack has begun. When the fight is over it
  // becomes one more than the number of rows, so 20 rows give 21; otherwise it is worked out from
  // the attack time.
  if (Waves().GetByWawe(wave) == nullptr && _data->attack_time > 0) {
    const bool isOver =
        _data->is_end == 1 || ServerTime::Now() >= _data->attack_time + Waves().GetTotalTime();
    _data->level =
        isOver ? static_cast<int32_t>(Waves().Rows().size()) + 1 : Waves().GetCurrentWave(_data->attack_time);
  }
  // The comparison is with the level found on entry, so this announces just the correction made
  // above.
  if (_data->level != wave) {
    RaiseEvent(EventConstant::ACTIVITY_REBEL_WAVE_CHAGNE);
  }
  // This is raised even when the state is the same, because callers also come here with a new
  // place or score.
  RaiseEvent(EventConstant::ACTIVITY_REBEL_STATE_CHANGE);
}

/// The list is also announced when only an event of the client has come or gone: then its entry is older than
/// what pushes have told.
void RebelModule::OnActivityListUpdate() {
  if (!ModuleRefer::ActivityModule().GetActivity(ActivityConstant::ACTIVITY_REBEL_EVENT)) {
    Adopt(nullptr);
  }
}

void RebelModule::OnStarted(const Json& payload) {
  const auto entry = DataUtils::ToObject<std::shared_ptr<ActivityData>>(payload);
  // The payload is a whole activity entry, and the rebels' details are parsed from the data inside
  // it.
  const auto told = entry ? DataUtils::ToObject<std::shared_ptr<::RebelActivityData>>(entry->data) : nullptr;
  if (!told) {
    return;
  }
  if (!_data) {
    // The first data has to go through the loader, which also sets the group and starts the
    // frames.
    LoadRebelActivityData(entry);
  } else {
    // Times already known are kept, and the push fills in only those that are still 0 or less.
    _data->start_time = _data->start_time > 0 ? _data->start_time : entry->start_time;
    _data->end_time = _data->end_time > 0 ? _data->end_time : entry->end_time;
    // The attack time is what moves the state from OPEN to DOING, so the trigger below can
    // announce the start at once.
    _data->attack_time = told->attack_time;
    _data->difficult = told->difficult;
    _data->level = told->level;
    _data->x = told->x;
    _data->y = told->y;
  }
  TriggerRebelStateChange();
}

void RebelModule::OnNextAttack(const Json& payload) {
  if (payload.IsNull()) {
    return;
  }
  // The place is updated only if the payload can be read and there is data to hold it; the trigger
  // runs in either case.
  if (const auto told = DataUtils::ToObject<std::shared_ptr<::RebelActivityData>>(payload); told && _data) {
    _data->x = told->x;
    _data->y = told->y;
  }
  TriggerRebelStateChange();
}

void RebelModule::SendGetKnightInfo() {
  // The exchange returns the former lock: the first call finds false and sends, and further calls
  // do nothing until OnKnightInfo releases it.
  if (!std::exchange(getKnightLock, true)) {
    SendQuietly(ActivityGetKnightInfoParameter());
  }
}

void RebelModule::OnKnightInfo(bool success, const BaseServiceResponse& response) {
  // The lock is released before anything else and after a failure too, or one refused question
  // would block all later ones.
  getKnightLock = false;
  const auto told = success ? response.Decode<::RebelActivityData>() : nullptr;
  if (told && _data) {
    _data->x = told->x;
    _data->y = told->y;
    _data->is_end = told->is_end;
    _data->max_score = told->max_score;
    TriggerRebelStateChange();
  }
  // This is evaluated after the trigger, which may have corrected the level.
  const bool isLastWaveFighting = _data && Waves().GetByWawe(_data->level) == nullptr;
  if (_data && _state == RebelState::DOING && (!success || isLastWaveFighting)) {
    // On a level without a row FollowWaves asks nothing more, so the outcome is asked for again
    // after 3 seconds. After a failure the pause is 60 seconds, whichever wave is being fought.
    _frames.After(success ? SecondsBetweenQuestions : SecondsAfterRefusal, &RebelModule::SendGetKnightInfo);
  }
}

void RebelModule::LoadScoreAndRank() {
  // The player's whereabouts travel with the request, so that the answer can tell whether the
  // player is still there.
  SendRequest(ActivityGetKnightScoreAndRankParameter(), Lockable::Screen(), Whereabouts());
}

/// The back key leads out of the window while it is locked.
void RebelModule::OnScoreAndRank(const BaseServiceResponse& response) {
  const auto* tapped = response.UserDataAs<Whereabouts>();
  // An answer that carries no whereabouts opens the window as well; one whose player has moved on
  // is dropped.
  if (response.payload.IsObject() && (!tapped || tapped->IsSame())) {
    Open<RebelRewardsUIMediator>(DataUtils::ToObject<RebelRewardsParameter>(response.payload));
  }
}

void RebelModule::LoadAllRank(bool isAlliance) {
  SendRequest(ActivityGetKnightHistoryParameter(), Lockable::Screen(), HistoryQuestion{.isAlliance = isAlliance, .here = {}});
}

void RebelModule::OnHistory(const BaseServiceResponse& response) {
  const auto* asked = response.UserDataAs<HistoryQuestion>();
  // Here the question itself is required, because it says which of the two histories to read.
  if (asked && asked->here.IsSame() && response.payload.IsObject()) {
    const Json& history = response.payload[asked->isAlliance ? "alliance_history" : "user_history"];
    Open<RebelRankUIMediator>(
        {.isAlliance = asked->isAlliance,
         .history = history.IsNull() ? std::vector<RebelHistoryRankSlot>()
                                     : DataUtils::ToObject<std::vector<RebelHistoryRankSlot>>(history)});
  }
}
