// Compensation for heavy losses: for a day, tasks bring points, and points open rewards. The row
// "recover_<deed>" of wounded_task turns that deed into points.
#include "server/features/activity/compensation.h"

#include "server/db/recent_losses.h"
#include "server/db/user_info.h"
#include "server/db/wounded_task.h"
#include "server/features/buildings/buildings.h"
#include "server/features/economy/goods.h"
#include "server/features/economy/timed_buffs.h"
#include "server/features/neighbours/neighbours.h"
#include "server/op/pvp.h"
#include "server/table/wounded_step_reward.h"
#include "server/table/wounded_task.h"

namespace server {
namespace {

bool IsOffered(Call& call) {
  const auto* user = call.Find<db::UserInfo>(call.uid);
  // An offer stands from the moment CountLosses makes it until StartWoundedTask replaces it.
  return user && user->wounded_task && user->wounded_task->need_init == 1;
}

void OfferTasks(Call& call) {
  call.Push("need_start_wounded_task", Json::Object());
}

bool IsRunning(Call& call) {
  const auto& task = call.Get<db::UserInfo>(call.uid).wounded_task;
  return task && call.Now() < task->end_time;
}

void CountLosses(Call& call, const Deed& fallen) {
  if (IsNeighbour(call, call.uid)) {
    return;
  }
  auto& losses = call.Own<db::RecentLosses>();
  // The period starts with a loss and doesn't slide. With a limit of 3600 seconds, losses at 0 and
  // 3000 add up, but one at 3700 starts a new count at that time.
  if (call.Now() - losses.since > WholeConstant("wounded_limit_time")) {
    losses.since = call.Now();
    losses.troops = 0;
  }
  losses.troops += fallen.count;
  // Losses go on counting while an offer stands or the tasks run, but bring no second offer.
  if (losses.troops >= WholeConstant("wounded_task_least_losses") && !IsOffered(call) && !IsRunning(call)) {
    losses.troops = 0;
    call.Own<db::UserInfo>().wounded_task = WoundedTask{.need_init = 1};
    OfferTasks(call);
  }
}

int64_t PointsFor(const table::WoundedTask& task, int64_t progress) {
  // Only whole portions count, as the division comes first. With Value 100, Score 5 and MaxScore
  // 12, a progress of 250 gives 10 points, and 300 gives 15, cut to 12.
  return std::min(progress / task.Value * task.Score, task.MaxScore);
}

void CountTask(Call& call, const Deed& deed) {
  const auto* task = FindRow<table::WoundedTask>("recover_" + std::string(deed.kind.name));
  // The order matters: the task is tested before its level is read, and the user's row is looked
  // up before IsRunning gets it.
  if (task == nullptr || call.Find<db::UserInfo>(call.uid) == nullptr || !IsRunning(call) ||
      StrongholdLevel(call) < task->UnlockLevel) {
    return;
  }
  int64_t& progress = call.Own<db::WoundedTask>(task->InternalId).progress;
  const int64_t before = PointsFor(*task, progress);
  // More would earn nothing, and the client shows the points of all progress.
  const int64_t enough = (task->MaxScore + task->Score - 1) / task->Score * task->Value;
  progress = std::min(progress + deed.count, enough);
  // Only the difference is added, so a started portion isn't lost: going from 250 to 300 brings 12
  // - 10 = 2 points.
  if (const int64_t gain = PointsFor(*task, progress) - before; gain > 0) {
    call.Own<db::UserInfo>().wounded_task_point += gain;
  }
}

const OnLogin beginConnected([](Call& call) { call.Own<db::RecentLosses>().is_cut = 0; });
const OnDeed countLosses(deed::Fallen, &CountLosses);
const OnDeed countTasks(&CountTask);

}  // namespace

void FollowConnection(Call& call, bool isThere) {
  if (call.Find<db::UserInfo>(call.uid) == nullptr) {
    return;
  }
  // The exchange stores the new state and yields the old one, so the offer is repeated only when a
  // cut connection returns, not on every call.
  const bool wasCut = std::exchange(call.Own<db::RecentLosses>().is_cut, isThere ? 0 : 1) == 1;
  if (isThere && wasCut && IsOffered(call)) {
    OfferTasks(call);
  }
}

OPERATION(Pvp, StartWoundedTask) {
  Require(IsOffered(call), refusal::NotReady);
  db::UserInfo& user = call.Own<db::UserInfo>();
  user.wounded_task = WoundedTask{.end_time = call.Now() + WholeConstant("wounded_task_time")};
  user.wounded_task_point = 0;
  // Old progress has to go: a task left at its limit would gain no points this time.
  for (const db::WoundedTask* task : call.All<db::WoundedTask>(call.uid)) {
    call.Remove(*task);
  }
}

/// The rows tell it all, and the player has them.
OPERATION(Pvp, GetWoundedTask) {}

OPERATION(Pvp, GainWoundedTaskReward) {
  // A running task also means that `wounded_task` has a value, which the lines below rely on. All
  // checks come before the first change, so a refused request leaves nothing half done.
  Require(IsRunning(call), refusal::NotReady);
  const int64_t level = StrongholdLevel(call);
  const auto* reward = FindRow<table::WoundedStepReward>(
      [&](const table::WoundedStepReward& row) { return row.Level == level && row.Step == in.step; });
  Require(reward != nullptr, refusal::BadArgument);
  db::UserInfo& user = call.Own<db::UserInfo>();
  // The score is a threshold and isn't spent: 50 points open both a step for 20 and one for 50.
  // The list of steps taken keeps each from being granted twice.
  Require(user.wounded_task_point >= reward->Score, refusal::Locked);
  Require(std::ranges::count(user.wounded_task->step, in.step) == 0, refusal::AlreadyDone);
  user.wounded_task->step.push_back(in.step);
  Grant(call, reward->ItemReward);
  Grant(call, reward->ResourceReward);
  for (const auto& [buff, seconds] : reward->BuffReward) {
    StartBuff(call, buff, "wounded_reward", seconds);
  }
}

}  // namespace server
