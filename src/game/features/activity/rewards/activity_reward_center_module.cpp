// Follows the player's rewards, among which those of the alliance count.
#include "game/features/activity/rewards/activity_reward_center_module.h"

#include <algorithm>
#include <tuple>

#include "data/config/gifts.h"
#include "data/db/alliance_economy.h"
#include "data/db/quest.h"
#include "data/db/row_time.h"
#include "game/base/module_catalogue.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/player/player_module.h"
#include "game/features/shop/fly_in.h"
#include "game/ui/amount_format.h"
#include "game/ui/sound_when_done.h"
#include "net/requests/reward_center.h"
#include "util/localization/i18n.h"

// Merges the player's own reward rows with those of his alliance into one list and sends the
// requests that collect them. GetRewards builds the list afresh on each call, wrapping every row
// in an ActivityRewardCenterData, so nothing of it is cached here. TakeReward and TakeAllRewards
// both end in Take, which keeps the ids under way in _asked so that none is asked for twice. The
// gains travel with the request and come back in OnGained, which shows them and raises the event.
// Changes in either table reach listeners through SetDirty.
REGISTER_MODULE(ActivityRewardCenterModule);

namespace {

// Gives an alliance row the shape of a player's row, so that one wrapper class serves both. The
// status isn't copied: it keeps what a new row starts with, and CanTake judges by that.
std::shared_ptr<RewardCenterDatabaseCell> OwnCopyOf(const AllianceRewardCenterDatabaseCell& shared) {
  auto own = std::make_shared<RewardCenterDatabaseCell>();
  own->uid = ModuleRefer::PlayerModule().Uid();
  own->reward_id = shared.reward_id;
  own->i_reward_center = shared.i_reward_center;
  own->param = shared.param;
  own->reward = shared.reward;
  own->expiration_time = shared.expiration_time;
  own->expiration_date = shared.expiration_date;
  own->ctime = shared.ctime;
  own->mtime = shared.mtime;
  return own;
}

using Gains = OrderedMap<int32_t, int64_t>;

}  // namespace

// The lookup reads _cell and not the parameter, which has been moved from by then. It therefore
// needs _cell to be declared before _configCell. A reward without a config row is kept, and its
// icon and texts are empty.
ActivityRewardCenterData::ActivityRewardCenterData(std::shared_ptr<RewardCenterDatabaseCell> cell)
    : _cell(std::move(cell)), _configCell(ConfigRefer::RewardCenterConfig().Find(_cell->i_reward_center)) {}

bool ActivityRewardCenterData::CanTake() const {
  return _cell->status == 0;
}

int64_t ActivityRewardCenterData::RemainTime() const {
  return RowTime::Until(_cell->expiration_time);
}

int64_t ActivityRewardCenterData::RewardId() const {
  return _cell->reward_id;
}

OrderedMap<int32_t, int64_t> ActivityRewardCenterData::Rewards() const {
  const auto rewards = _cell->Rewards();
  return rewards ? *rewards : OrderedMap<int32_t, int64_t>();
}

std::string ActivityRewardCenterData::Icon() const {
  return _configCell ? _configCell->Icon : "";
}

std::string ActivityRewardCenterData::LocDesc() const {
  return _configCell ? Utils::I18N(_configCell->Description) : "";
}

std::string ActivityRewardCenterData::LocTalk() const {
  if (!_configCell) {
    return "";
  }
  std::vector<std::string> values;
  // The values fill the placeholders by position. Integers are formatted as amounts, everything
  // else goes in as its plain text.
  for (const Json& value : _cell->param.Items()) {
    values.push_back(value.IsInteger() ? AmountFormat::Whole(value.AsLong()) : value.AsText());
  }
  return Utils::I18N(_configCell->SubheadDescription, values);
}

std::string ActivityRewardCenterData::LocRewardTitle() const {
  return _configCell ? Utils::I18N(_configCell->RewardDescription) : "";
}

bool ActivityRewardCenterData::ComesBefore(const ActivityRewardCenterData& one,
                                           const ActivityRewardCenterData& other) {
  const auto order = [](const RewardCenterDatabaseCell& cell) {
    // Tuples compare from left to right: (0, 500, 3) comes before (0, 900, 1), and both come
    // before (1, 100, 2), since status outweighs the expiry time.
    return std::tuple(cell.status, cell.expiration_time, cell.i_reward_center);
  };
  return order(*one._cell) < order(*other._cell);
}

void ActivityRewardCenterModule::OnRegister() {
  using Self = ActivityRewardCenterModule;
  // GetRewards reads both tables, so a change in either makes a list that was shown earlier stale.
  Listen().On(DBRefer::RewardCenterDatabase().OnBatchChanged, &Self::SetDirty);
  Listen().On(DBRefer::AllianceRewardCenterDatabase().OnBatchChanged, &Self::SetDirty);
  Listen().Success<RewardCenterGainRewardParameter>(&Self::OnGained);
}

/// The server makes an alliance's reward the player's own when he collects it.
auto ActivityRewardCenterModule::GetRewards() const -> List {
  const int64_t uid = ModuleRefer::PlayerModule().Uid();
  const int64_t alliance = ModuleRefer::PlayerModule().AllianceID();
  const RewardCenterDatabase& own = DBRefer::RewardCenterDatabase();
  List rewards;
  for (auto& row : own.All([uid](const auto& reward) { return reward.uid == uid; })) {
    rewards.push_back(std::make_shared<ActivityRewardCenterData>(std::move(row)));
  }
  for (const auto& shared : DBRefer::AllianceRewardCenterDatabase().All([&](const auto& reward) {
         // An alliance row counts only while the player has no row of his own with the same reward
         // id. With an own row 7 and alliance rows 7 and 8, the list holds the own 7 and a copy of
         // 8.
         return reward.alliance_id == alliance && !own.FindCell(uid, reward.reward_id);
       })) {
    rewards.push_back(std::make_shared<ActivityRewardCenterData>(OwnCopyOf(*shared)));
  }
  std::erase_if(rewards, [](const auto& reward) { return reward->RemainTime() == 0; });
  return rewards;
}

// Looks at the rows only and not at _asked, so a reward whose request is under way still counts
// until its row changes.
bool ActivityRewardCenterModule::HasActiveReward() const {
  return std::ranges::any_of(GetRewards(), [](const auto& reward) { return reward->CanTake(); });
}

void ActivityRewardCenterModule::TakeReward(const ActivityRewardCenterData& data, const Lockable& locker) {
  if (data.RewardId() > 0) {
    Take({std::make_shared<ActivityRewardCenterData>(data)}, locker);
  }
}

void ActivityRewardCenterModule::TakeAllRewards(const Lockable& locker) {
  List waiting = GetRewards();
  // Drops the same ids that TakeReward refuses, those of 0 or less, as well as what has been
  // collected.
  std::erase_if(waiting, [](const auto& reward) { return !reward->CanTake() || reward->RewardId() <= 0; });
  Take(waiting, locker);
}

// Sends one request for all rewards that aren't under way yet, together with the sum of what they
// bring.
void ActivityRewardCenterModule::Take(const List& rewards, const Lockable& locker) {
  std::set<int64_t> asked;
  Json ids = Json::Array();
  Gains gains;
  for (const auto& reward : rewards) {
    // The insertion fails for an id that is already under way, which also covers one that occurs
    // twice in the list. If 7 is under way and 7 and 8 are passed, only 8 is sent and only its
    // amounts are summed.
    if (!_asked.insert(reward->RewardId()).second) {
      continue;
    }
    asked.insert(reward->RewardId());
    ids.Add(reward->RewardId());
    for (const auto& [id, amount] : reward->Rewards()) {
      // Rewards may share an item: 100 and 50 of the same id become one gain of 150.
      gains[id] += amount;
    }
  }
  if (asked.empty()) {
    return;
  }
  // Holds its own copy of the ids, because it runs after Take has returned, and frees only those
  // of this request. It is attached to success and failure alike; an id left in _asked could never
  // be asked for again.
  const auto forget = [this, asked] {
    std::erase_if(_asked, [&](int64_t id) { return asked.contains(id); });
  };
  PlayWhenDone(asked.size() > 1 ? PrefabPathConstant::SFX_CLAIM : PrefabPathConstant::SFX_CLAIM_SMALL,
               SendRequest(RewardCenterGainRewardParameter(ids), locker, gains))
      .Then(this, forget)
      .Else(this, forget);
}

void ActivityRewardCenterModule::OnGained(const BaseServiceResponse& response) {
  // Take passes the gains along as the request's user data. An answer without them shows nothing
  // and raises no event.
  if (const auto* gains = response.UserDataAs<Gains>()) {
    FlyIn({*gains});  // also to a player who has left the hall
    RaiseEvent(ActivityRewardCenterEvent_RewardTaken(*gains));
  }
}

void ActivityRewardCenterModule::SetDirty() {
  RaiseEvent(ActivityRewardCenterEvent_DataChanged());
}
