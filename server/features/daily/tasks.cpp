// Daily tasks. The row "daily_<deed>" of daily_reward_type turns that deed into points, and points open
// chests.
#include "server/features/daily/tasks.h"

#include <chrono>
#include <cmath>

#include "base/format.h"
#include "server/db/daily_reward.h"
#include "server/db/user_info_ext.h"
#include "server/features/buildings/buildings.h"
#include "server/features/economy/goods.h"
#include "server/features/neighbours/neighbours.h"
#include "server/op/daily_reward.h"
#include "server/rules/operation.h"
#include "server/table/daily_reward.h"
#include "server/table/daily_reward_level_ratio.h"
#include "server/table/daily_reward_type.h"

namespace server {
namespace {

// Turns reported deeds into daily points and points into chests. CountForTask finds the task of a
// deed, Advance raises its stored progress and adds the newly earned points to the day's record,
// and OpenChest compares that record with the chest's price before it grants content scaled by
// stronghold level. The record also lists the opened chests. BeginDay drops the progress and
// replaces the record, so points and chests start afresh together.
std::string DateOf(int64_t time) {
  using namespace std::chrono;
  const year_month_day date(floor<days>(sys_seconds(seconds(time))));
  return Format("{0}-{1}-{2}", static_cast<int>(date.year()), static_cast<unsigned>(date.month()),
                static_cast<unsigned>(date.day()));
}

// The record is optional and is made at its first use in a day, for earning points or for opening
// a chest.
DailyPoint& PointsOfToday(Call& call) {
  auto& record = call.Own<db::UserInfoExt>().daily_point;
  if (!record) {
    record = DailyPoint{.date = DateOf(call.Today())};
  }
  return *record;
}

int64_t PointsFor(const table::DailyRewardType& task, int64_t progress) {
  // The division comes first, so only full steps count: with Value 5, Score 10 and MaxScore 30,
  // progress 12 earns 2 * 10 = 20.
  return std::min(progress / task.Value * task.Score, task.MaxScore);
}

// Adds only the difference between the points before and after, so that no step is paid twice.
// With Value 5, Score 10 and MaxScore 30, progress stops at (3 + 1) * 5 = 20.
void Advance(Call& call, const table::DailyRewardType& task, int64_t count) {
  int64_t& progress = call.Own<db::DailyReward>(task.InternalId).progress;
  const int64_t before = PointsFor(task, progress);
  // More would earn nothing, and the client counts in 32 bits.
  progress = std::min(progress + count, (task.MaxScore / task.Score + 1) * task.Value);
  if (const int64_t gain = PointsFor(task, progress) - before; gain > 0) {
    PointsOfToday(call).point += gain;
  }
}

void CountForTask(Call& call, const Deed& deed) {
  // A deed without a row in the table is no daily task and changes nothing.
  const auto* task = FindRow<table::DailyRewardType>("daily_" + std::string(deed.kind.name));
  const bool isPlaying = task && call.Find<db::UserInfoExt>(call.uid) && !IsNeighbour(call, call.uid);
  if (isPlaying && StrongholdLevel(call) >= task->UnlockLevel) {
    Advance(call, *task, deed.count);
  }
}

void BeginDay(Call& call) {
  for (const auto* task : call.All<db::DailyReward>(call.uid)) {
    call.Remove(*task);
  }
  // A player without a record gets none here; PointsOfToday makes it when it is needed.
  if (call.Get<db::UserInfoExt>(call.uid).daily_point) {
    call.Own<db::UserInfoExt>().daily_point = DailyPoint{.date = DateOf(call.Today())};
  }
}

/// The client shows these amounts before: it multiplies in single precision, too, and rounds down.
void AddScaled(Amounts& rewards, const std::vector<Reward>& list, const std::vector<double>& ratios) {
  for (size_t index = 0; index < list.size(); ++index) {
    // A reward without a ratio at its index keeps its full amount.
    const float ratio = index < ratios.size() ? static_cast<float>(ratios[index]) : 1;
    const auto amount = static_cast<int64_t>(std::floor(ratio * static_cast<float>(list[index].num)));
    // Amounts that round down to nothing are left out: a ratio of 0.5 turns 3 into 1, but 1 into
    // no entry at all.
    if (amount > 0) {
      rewards[list[index].i_id] += amount;
    }
  }
}

Amounts ContentOf(Call& call, const table::DailyReward& chest) {
  const int64_t level = StrongholdLevel(call);
  const auto* ratios = FindRow<table::DailyRewardLevelRatio>(
      [&](const auto& row) { return row.StrongholdLevel == level && row.DailyRewardId == chest.InternalId; });
  // Stands in when the table has no row for this level and chest.
  const table::DailyRewardLevelRatio unscaled;
  const auto& scale = ratios ? *ratios : unscaled;
  Amounts content;
  AddScaled(content, chest.ItemReward, scale.ItemRatio);
  AddScaled(content, chest.ResourceReward, scale.ResourceRatio);
  AddScaled(content, chest.RewardCollect, scale.RewardCollectRatio);
  return content;
}

/// The seasoned player has been busy this morning: two chests wait.
void GiveFirstPoints(Call& call, Account account) {
  if (account == Account::Seasoned && !IsNeighbour(call, call.uid)) {
    // Calling Advance directly skips the unlock level that CountForTask checks.
    Advance(call, Row<table::DailyRewardType>("daily_built"), 2);
    Advance(call, Row<table::DailyRewardType>("daily_collected"), 100000);
    Advance(call, Row<table::DailyRewardType>("daily_helped_allies"), 5);
  }
}

const OnDeed countForTask(&CountForTask);
const OnDayChange beginDay(&BeginDay);
const OnNewPlayer firstPoints(&GiveFirstPoints);

}  // namespace

// Reads without making a record, unlike PointsOfToday; no record means 0 points.
int64_t DailyPoints(Call& call) {
  const auto& record = call.Get<db::UserInfoExt>(call.uid).daily_point;
  return record ? record->point : 0;
}

// The player's rows reach him without being asked for.
OPERATION(DailyReward, GetList) {
  call.payload.Set("refresh_time", call.Today() + Day);
}

OPERATION(DailyReward, OpenChest) {
  const auto& chest = Row<table::DailyReward>(in.i_chest);
  Require(DailyPoints(call) >= chest.ReqScore, "You need more points for this chest.");
  auto& opened = PointsOfToday(call).chest;
  Require(std::ranges::count(opened, in.i_chest) == 0, refusal::AlreadyDone);
  // This list belongs to the day's record, so BeginDay makes the chest available again. Opening a
  // chest spends no points.
  opened.push_back(in.i_chest);
  Grant(call, ContentOf(call, chest));
}

}  // namespace server
