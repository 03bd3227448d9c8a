// The resistance's tasks: one at a time, each for a while. Goods are handed in; what has to be done is
// counted.
#include "server/db/timer_quest.h"
#include "server/db/user_quest.h"
#include "server/features/buildings/buildings.h"
#include "server/features/economy/goods.h"
#include "server/features/economy/timed_buffs.h"
#include "server/op/timer_quest.h"
#include "server/record/timer_quest_property.h"
#include "server/rules/operation.h"
#include "server/table/itemlist.h"
#include "server/table/limit_time_mission_grade.h"
#include "server/table/limit_time_mission_grade_reward.h"
#include "server/table/limit_time_mission_main.h"
#include "server/table/limit_time_mission_type.h"
#include "server/table/resource_main.h"
#include "server/table/unit_stats.h"

namespace server {
namespace {

// Gives the player one task at a time and keeps it in two rows: db::TimerQuest says which task
// runs and until when, db::UserQuest holds its progress and the reward drawn for it. Start fills
// both. The task then ends through goods handed in (Complete), through counted training
// (CountTraining) or through the hook on end_time. The first two pass through RewardTask, and all
// three end in EndTask, which clears the state and sets the next start. An i_timer_quest of 0
// means that no task runs; Start, Complete and CountTraining test it first.
constexpr int64_t TimerChain = -1;

// {"a", "b"} gives "a|b", and an empty list gives an empty text.
std::string Joined(const std::vector<std::string>& texts) {
  std::string joined;
  for (const std::string& text : texts) {
    joined += (joined.empty() ? "" : "|") + text;
  }
  return joined;
}

/// The number that the task asks for stands among its parameters.
int64_t TargetOf(const table::LimitTimeMissionMain& task) {
  // TargetParam counts from 1. A 0 becomes -1, which the cast turns into a huge index, so the
  // check below catches it and the target falls back to 1.
  const auto place = static_cast<size_t>(task.TargetParam - 1);
  return place < task.Param.size() ? Json(task.Param[place]).AsLong(1) : 1;
}

// Collects the rewards of the grade first and draws an index among them, so other grades don't
// affect the chances. A grade without rewards is refused before the draw.
const table::LimitTimeMissionGradeReward& DrawReward(Call& call, int64_t grade) {
  std::vector<const table::LimitTimeMissionGradeReward*> rewards;
  for (const auto& reward : Rows<table::LimitTimeMissionGradeReward>()) {
    if (reward.GradeType == grade) {
      rewards.push_back(&reward);
    }
  }
  Require(!rewards.empty(), refusal::NotFound);
  return *rewards[static_cast<size_t>(call.Random(static_cast<int64_t>(rewards.size())))];
}

/// Ends the task, completed or not, and gives the resistance a rest.
void EndTask(Call& call, db::TimerQuest& state) {
  // Has to be read before i_timer_quest is cleared, since the way to the grade leads through the
  // task.
  const auto& grade =
      Row<table::LimitTimeMissionGrade>(Row<table::LimitTimeMissionMain>(state.i_timer_quest).Grade);
  if (const auto* quest = call.Find<db::UserQuest>(call.uid, state.i_timer_quest)) {
    call.Remove(*quest);
  }
  state.i_timer_quest = 0;
  state.end_time = 0;
  // Counts from now and replaces the time that Start had set. With a limit of 3600 and a rest of
  // 600, a task started at 1000 has 5200 here; completed at 2000, it makes that 2600.
  state.next_start_time = call.Now() + grade.NextTimeMin;
}

// Gives the reward whose id Start stored in the quest's property. EndTask must come last: it
// removes that row and sets i_timer_quest to 0, while the push still needs the id.
void RewardTask(Call& call, db::TimerQuest& state) {
  const auto property =
      FromJson<TimerQuestProperty>(call.Get<db::UserQuest>(call.uid, state.i_timer_quest).property);
  const auto& reward = Row<table::LimitTimeMissionGradeReward>(property.i_reward_id);
  for (const auto& [buff, seconds] : reward.RewardBuff) {
    StartBuff(call, buff, "timer_quest", seconds);
  }
  Grant(call, reward.RewardItem);
  Grant(call, reward.RewardResource);
  call.Push("timer_quest_complete", Json::Object({{"i_timer_quest", state.i_timer_quest},
                                                  {"i_reward_id", property.i_reward_id},
                                                  {"reward_ratio", property.reward_ratio}}));
  EndTask(call, state);
}

/// For tasks that are done, not handed in.
void CountTraining(Call& call, const Deed& deed) {
  // Troops are also trained while no task runs or while the task is of another type; such a deed
  // is passed over without a refusal.
  const auto* state = call.Find<db::TimerQuest>(call.uid);
  const auto* quest =
      state && state->i_timer_quest != 0 ? call.Find<db::UserQuest>(call.uid, state->i_timer_quest) : nullptr;
  if (!quest || quest->type != "train") {
    return;
  }
  const auto& task = Row<table::LimitTimeMissionMain>(quest->i_quest);
  // The two parameters spell the unit's Id: "rider" and "3" match "rider_t3" and no other tier.
  if (Row<table::UnitStats>(deed.subject).Id != task.Param.at(0) + "_t" + task.Param.at(1)) {
    return;
  }
  auto& changed = call.Edit(*quest);
  // Capped, so that the test for equality below is met by a large batch too: 80 of 100 and 50 more
  // make 100, not 130.
  changed.show_complete_num = std::min(changed.show_complete_num + deed.count, changed.show_need_total_num);
  if (changed.show_complete_num == changed.show_need_total_num) {
    // EndTask removes the quest's row in here, so neither quest nor changed may be used
    // afterwards.
    RewardTask(call, call.Own<db::TimerQuest>());
  }
}

const OnNewPlayer firstTask([](Call& call, Account) {
  constexpr int64_t Rest = 20 * Minute;
  call.Own<db::TimerQuest>().next_start_time = call.Now() + Rest;
});
// A task that runs out goes straight to EndTask, past RewardTask: no reward, but the same rest.
const OnDue<db::TimerQuest> endTask(&db::TimerQuest::end_time, &EndTask);
const OnDeed countTraining(deed::Trained, &CountTraining);

}  // namespace

OPERATION(TimerQuest, GetInfo) {}  // the player has the row

OPERATION(TimerQuest, Start) {
  auto& state = call.Own<db::TimerQuest>();
  Require(StrongholdLevel(call) >= WholeConstant("limit_time_mission_unlock_level"), refusal::Locked);
  Require(state.i_timer_quest == 0 && call.Now() > state.next_start_time, refusal::NotReady);
  const auto& tasks = Rows<table::LimitTimeMissionMain>();
  // Drawn from the tasks of all grades together, so a grade with more tasks comes up more often.
  const auto& task = tasks[static_cast<size_t>(call.Random(static_cast<int64_t>(tasks.size())))];
  const auto& grade = Row<table::LimitTimeMissionGrade>(task.Grade);
  state.i_timer_quest = task.InternalId;
  state.start_time = call.Now();
  state.end_time = call.Now() + grade.LimitTime;
  // Holds only until the task ends; EndTask then sets it anew.
  state.next_start_time = state.end_time + grade.NextTimeMin;

  auto& quest = call.Own<db::UserQuest>(task.InternalId);
  quest.chain = TimerChain;
  quest.type = Row<table::LimitTimeMissionType>(task.Type).Id;
  quest.show_need_total_num = TargetOf(task);
  // The reward is drawn now, not on completion, and stored by its id for RewardTask to read back.
  quest.property = ToJson(TimerQuestProperty{.start = state.start_time,
                                             .end = state.end_time,
                                             .i_reward_id = DrawReward(call, task.Grade).InternalId,
                                             .reward_ratio = 1,
                                             .param = Joined(task.Param)});
}

OPERATION(TimerQuest, Complete) {
  auto& state = call.Own<db::TimerQuest>();
  Require(state.i_timer_quest != 0, refusal::NotReady);
  const auto& task = Row<table::LimitTimeMissionMain>(state.i_timer_quest);
  const auto& type = Row<table::LimitTimeMissionType>(task.Type);
  Require(type.VoluntaryAchieve == 1, refusal::NotAllowed);
  // The first parameter names an item for "request_item" and a resource for any other type that
  // got past the check above.
  const int64_t goods = type.Id == "request_item" ? IdOf<table::Itemlist>(task.Param.at(0))
                                                  : IdOf<table::ResourceMain>(task.Param.at(0));
  // Takes the whole target at once; there are no part deliveries, and the quest's counter stays as
  // it is.
  Pay(call, {{goods, TargetOf(task)}});
  RewardTask(call, state);
}

}  // namespace server
