// Plans events, begins and ends them, and lists them for the client.
#include "server/features/activity/events.h"

#include <algorithm>

#include "server/db/gold_score.h"
#include "server/db/gold_stage.h"
#include "server/db/rebel_score.h"
#include "server/op/activity.h"
#include "server/table/event_schedule.h"

namespace server {
namespace {

// Each event is a row that goes from announced to running to over and is then removed. A new world
// plans one run per schedule row; from then on DueTime tells when a run is due and MoveOn takes it
// one phase further. Ending a run plans its successor, so the chain goes on by itself. What is
// special about a kind of event comes from its EventRules, found by name, whose hooks are called
// on the way.
constexpr int64_t KeptAfterEnd = 2 * Day;  // for its rankings
constexpr int64_t ListedBeforeStart = 14 * Day;  // what the calendar shows

using Kinds = Registry<EventKind, EventRules>;

// A run whose name no registered kind bears gets empty rules, so its hooks are null and RunHook
// passes over them.
const EventRules& RulesOf(const db::EventRun& run) {
  static const EventRules plain{};
  const auto found = std::ranges::find(Kinds::All(), run.event_name, &EventRules::name);
  return found == Kinds::All().end() ? plain : *found;
}

void RunHook(EventRules::Hook hook, Call& call, db::EventRun& run) {
  if (hook != nullptr) {
    hook(call, run);
  }
}

void Plan(Call& call, const table::EventSchedule& schedule, int64_t start) {
  db::EventRun& run = call.Make<db::EventRun>(call.NextId("event_run"));
  run.schedule = schedule.InternalId;
  run.event_name = schedule.EventName;
  run.i_group = schedule.Group;
  run.priority = schedule.Priority;
  run.start_time = start;
  run.end_time = start + schedule.Days * Day;
  // Last, because the hook may replace the end time just set, as the gold event does.
  RunHook(RulesOf(run).plan, call, run);
}

int64_t DueTime(const db::EventRun& run) {
  return run.phase == event_phase::Announced ? run.start_time
         : run.phase == event_phase::Running ? run.end_time
                                             : run.end_time + KeptAfterEnd;
}

/// Invasions by rebels stay: an alliance's best one opens the higher challenges of all later events.
template <class T>
void ForgetPastRuns(Call& call) {
  for (const T* row : call.All<T>()) {
    if (call.Find<db::EventRun>(row->run_id) == nullptr) {
      call.Remove(*row);
    }
  }
}

void MoveOn(Call& call, db::EventRun& run) {
  // The switch sees the old phase while the row already has the new one: a begin hook finds its
  // run Running, and an end hook finds it Over, so RunningEvent no longer returns it there.
  switch (run.phase++) {
    case event_phase::Announced:
      return RunHook(RulesOf(run).begin, call, run);
    case event_phase::Running: {
      const auto& schedule = Row<table::EventSchedule>(run.schedule);
      // Counted from the planned end and not from now, so a late call doesn't shift the calendar:
      // an end on day 10 with 4 days between gives a start on day 14.
      Plan(call, schedule, run.end_time + schedule.DaysBetween * Day);
      return RunHook(RulesOf(run).end, call, run);
    }
    default:
      // The run must go first: ForgetPastRuns removes the rows whose run can't be found any more.
      call.Remove(run);
      ForgetPastRuns<db::GoldStage>(call);
      ForgetPastRuns<db::GoldScore>(call);
      ForgetPastRuns<db::RebelScore>(call);
  }
}

bool IsListed(Call& call, const db::EventRun& run) {
  return run.phase != event_phase::Over && run.start_time <= call.Now() + ListedBeforeStart;
}

const OnNewWorld planEvents([](Call& call) {
  for (const auto& schedule : Rows<table::EventSchedule>()) {
    Plan(call, schedule, call.Today() + schedule.FirstDay * Day);
  }
});
const OnDue<db::EventRun> moveOn(&DueTime, &MoveOn);
const OnLoader listEvents(Loader::Main, "Activity:GetList");

}  // namespace

EventKind::EventKind(const EventRules& rules) {
  // The rules are copied, but their name is a view and must outlive the registry, as a literal
  // does.
  Kinds::All().push_back(rules);
}

const db::EventRun* RunningEvent(Call& call, std::string_view name) {
  for (const db::EventRun* run : call.All<db::EventRun>()) {
    if (run->event_name == name && run->phase == event_phase::Running) {
      return run;
    }
  }
  return nullptr;
}

const db::EventRun* FindRunOf(Call& call, std::string_view name, int64_t group) {
  const db::EventRun* found = nullptr;
  for (const db::EventRun* run : call.All<db::EventRun>()) {
    // The first match is kept until a running one replaces it.
    if (run->event_name == name && run->i_group == group &&
        (found == nullptr || run->phase == event_phase::Running)) {
      found = run;
    }
  }
  return found;
}

Json EntryOf(Call& call, const db::EventRun& run) {
  const auto tell = RulesOf(run).tell;
  // An announced run stands for the pause before it: with a start on day 14 and 4 days between,
  // the entry reaches from day 10 to day 14.
  const bool isPause = RulesOf(run).tellsPauses && run.phase == event_phase::Announced;
  const int64_t pause = isPause ? Row<table::EventSchedule>(run.schedule).DaysBetween * Day : 0;
  return Json::Object({{"start_time", run.start_time - pause},
                       {"end_time", isPause ? run.start_time : run.end_time},
                       {"event_name", run.event_name},
                       {"i_activity_group", run.i_group},
                       {"priority", run.priority},
                       {"data", tell ? tell(call, run) : Json()}});
}

/// The running ones come last: the client keeps what it is told of a kind of event last.
OPERATION(Activity, GetList) {
  auto runs = call.All<db::EventRun>();
  std::erase_if(runs, [&call](const db::EventRun* run) { return !IsListed(call, *run); });
  std::ranges::stable_partition(runs,
                                [](const db::EventRun* run) { return run->phase != event_phase::Running; });
  call.payload = Json::Array();
  for (const db::EventRun* run : runs) {
    call.payload.Add(EntryOf(call, *run));
  }
}

}  // namespace server
