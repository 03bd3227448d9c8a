// The rounds of the donation event and the player's part in them.
#include "game/features/economy/donation/resistance_donation_module.h"

#include <algorithm>

#include "data/config/alliance_level.h"
#include "data/config/game_configs.h"
#include "framework/core/data_utils.h"
#include "framework/core/game_facade.h"
#include "framework/core/server_time.h"
#include "game/base/event_constant.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_catalogue.h"
#include "game/features/dungeon_run/parameters.h"
#include "game/features/guidance/tutorial/newbie_module.h"
#include "game/features/hud/hud_item_collection_mediator.h"
#include "game/features/player/player_module.h"
#include "game/shell/scene_states.h"
#include "net/requests/resistance_donation.h"

// Keeps the standing in the donation rounds as the server last told it, and raises an event once a
// new record or ranking is stored. There are two sources of time: round numbers are computed from
// a fixed start and the configured length, while LeftTime uses the end time in the server's
// record. Donations and claimed rewards raise _changes, which travels with AskForInfo so that
// outdated answers can be dropped. The module also starts the event's guide when the player enters
// the city.
REGISTER_MODULE(ResistanceDonationModule, Wake::BeforeFirstData);

namespace {

constexpr int64_t FirstRound = 1414368000;  // Monday 27 October 2014, 00:00 UTC

}  // namespace

void ResistanceDonationInfo::ReadJson(const Json& token) {
  end_time = token["end_time"].AsInt();
  reward_id = token["reward_id"].AsInt();
  // Ranks begin at 1, so 1 is the fallback here, as in the struct's initial values.
  last_user_rank = token["last_user_rank"].AsInt(1);
  last_alliance_rank = token["last_alliance_rank"].AsInt(1);
  last_alliance_score = token["last_alliance_score"].AsLong();
  my_alliance_rank = token["my_alliance_rank"].AsInt();
  my_alliance_score = token["my_alliance_score"].AsLong();
  my_rank = token["my_rank"].AsInt();
  my_score = token["my_score"].AsLong();
  // The container is converted only if the field has the expected kind; otherwise it stays as it
  // was, which is empty in a new record. The same holds for alliance_ranks.
  if (token["subsidize_info"].IsObject()) {
    subsidize_info = DataUtils::ToObject<decltype(subsidize_info)>(token["subsidize_info"]);
  }
  if (token["alliance_ranks"].IsArray()) {
    alliance_ranks = DataUtils::ToObject<decltype(alliance_ranks)>(token["alliance_ranks"]);
  }
}

void ResistanceDonationModule::OnRegister() {
  using Self = ResistanceDonationModule;
  Listen().On(GameFacade::Instance().GameStateMachine().OnStateChanged, &Self::OnCityEnter);
  Listen().Success<ResistanceDonationGetInfoParameter>(&Self::OnGetResistanceDonationInfo);
  Listen().Success<ResistanceDonationGetHistoryRankParameter>(&Self::OnGetDonationHistoryRank);
  Listen().Success<ResistanceDonationGainRewardParameter>(&Self::OnCliamResistanceReward);
  // Stays true from then on. Entering the city before the login popups have ended does not start
  // the guide.
  Listen().Event(EventConstant::TUTORIAL_LOGIN_POPUP_END, [this] { isCanShowGuide = true; });
  // At least 1, because GetRoundFromStart divides by it.
  activityInternal = std::max(
      1, ConfigRefer::GameConfigsConfig().GetIntValue(GameConfigNameConstant::SUBSIDIZE_DEFIANCE_RANK_CD, 1));
}

bool ResistanceDonationModule::IsActivityEnable() const {
  return ModuleRefer::PlayerModule().IsInAllince();
}

// Integer division drops the begun part: with rounds of 100 seconds, 250 seconds after FirstRound
// lie in round 2. The time must not be before FirstRound, as division rounds towards zero and
// would give round 0 there too.
int64_t ResistanceDonationModule::GetRoundFromStart(int64_t utc) const {
  return (utc - FirstRound) / activityInternal;
}

int64_t ResistanceDonationModule::GetCurRoundFromStart() const {
  return GetRoundFromStart(ServerTime::Now());
}

int64_t ResistanceDonationModule::GetRoundStartTime(int64_t round) const {
  return FirstRound + round * activityInternal;
}

// With rounds of 100 seconds and 250 gone since FirstRound, round 3 starts at 300 and 50 seconds
// are left. In the first second of a round the result is its full length.
int64_t ResistanceDonationModule::GetActivityLeftTime() const {
  return GetRoundStartTime(GetCurRoundFromStart() + 1) - ServerTime::Now();
}

// A result of 0 means either that no record is known or that the round ends in this second;
// IsKnown tells the two apart.
int64_t ResistanceDonationModule::LeftTime() const {
  return _cacheDonationInfo.end_time == 0 ? 0 : _cacheDonationInfo.end_time - ServerTime::Now();
}

int32_t ResistanceDonationModule::DonatedTime(const std::string& internalId) const {
  return _cacheDonationInfo.subsidize_info.Get(internalId);
}

void ResistanceDonationModule::AskForInfo() {
  // The current counter goes along as user data, and OnGetResistanceDonationInfo compares it when
  // the answer comes.
  SendRequest(ResistanceDonationGetInfoParameter(), {}, _changes);
}

void ResistanceDonationModule::AddDonation(const std::string& internalId, int32_t rank, int64_t score) {
  // Answers to requests that were sent before this donation do not count it yet. Raising the
  // counter keeps them from overwriting the numbers set here.
  ++_changes;
  ++_cacheDonationInfo.subsidize_info[internalId];
  _cacheDonationInfo.my_rank = rank;
  _cacheDonationInfo.my_score = score;
}

bool ResistanceDonationModule::ShouldStartGuide() const {
  constexpr int32_t FromLevel = 10;
  const NewbieModule& tutorial = ModuleRefer::NewbieModule();
  return !tutorial.IsRunning() && ModuleRefer::PlayerModule().StrongholdLevel() >= FromLevel &&
         IsActivityEnable() && tutorial.ShouldOpen() && !tutorial.CheckFinished(Guide);
}

void ResistanceDonationModule::SkipGuide() const {
  NewbieModule& tutorial = ModuleRefer::NewbieModule();
  if (!tutorial.IsRunning() && !tutorial.CheckFinished(Guide)) {
    tutorial.SetFinished(Guide);
  }
}

void ResistanceDonationModule::OnCityEnter(const std::shared_ptr<State>&, const std::shared_ptr<State>& to) {
  if (isCanShowGuide && std::dynamic_pointer_cast<CityState>(to) && ShouldStartGuide()) {
    // The conditions are handed over as a function, so that they can be tested again at the time
    // the guide is to begin.
    ModuleRefer::NewbieModule().BeginInCity(Guide, [this] { return ShouldStartGuide(); });
  }
}

/// What was asked for before the last parcel or reward still offers it. The next answer is on its way then.
void ResistanceDonationModule::OnGetResistanceDonationInfo(const BaseServiceResponse& response) {
  const auto* changesThen = response.UserDataAs<int64_t>();
  // A request sent with counter 4 is outdated once a donation has made it 5, and its answer is
  // dropped. An answer without user data, as after the window's quiet request, has nothing to
  // compare and is taken.
  if (changesThen && *changesThen != _changes) {
    return;
  }
  _cacheDonationInfo = DataUtils::ToObject<ResistanceDonationInfo>(response.payload);
  // Raised after the record has been replaced, since listeners read it through Info().
  RaiseEvent(EventConstant::RESISTANCE_DONATION_UPDATE);
}

void ResistanceDonationModule::OnGetDonationHistoryRank(const BaseServiceResponse& response) {
  _cacheDonationHistory =
      DataUtils::ToObject<std::vector<AllianceBoardData>>(response.payload["alliance_ranks"]);
  RaiseEvent(EventConstant::RESISTANCE_DONATION_HISTORY_RANK_UPDATE);
}

void ResistanceDonationModule::OnCliamResistanceReward() {
  ++_changes;
  CloseWindow<BeastDungeonRankRewardUIMediator>();
  HudItemCollectionParameter gains;
  // The gains are looked up by the ranks in the cached record, not read from the answer. This must
  // happen before the record requested below replaces those ranks.
  if (const auto* row = ConfigRefer::SubsidizeDefianceRankConfig().GetRankConfigCell(
          _cacheDonationInfo.last_alliance_rank, _cacheDonationInfo.last_user_rank)) {
    gains.AddRewards(row->Reward);
    for (const RandomReward& reward : row->RewardCollect) {
      gains.AddReward(reward.i_id, reward.max_num);
    }
  }
  Open<HudItemCollectionMediator>(std::move(gains));
  AskForInfo();  // the reward of another round may wait
}
