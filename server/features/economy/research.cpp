// Research. A group's row names the level that is under way while it has a job, otherwise the last one
// finished.
#include "server/features/economy/research.h"

#include "server/db/research.h"
#include "server/db/user_profile.h"
#include "server/features/buildings/buildings.h"
#include "server/features/economy/benefits.h"
#include "server/features/economy/goods.h"
#include "server/features/economy/prices.h"
#include "server/features/player/lord.h"
#include "server/op/research.h"
#include "server/record/research_trace.h"
#include "server/rules/operation.h"
#include "server/table/research_main.h"

namespace server {
namespace {

// Null when the group has no lower level, as for its first one.
const table::ResearchMain* LevelBefore(const table::ResearchMain& research) {
  return FindRow<table::ResearchMain>([&](const table::ResearchMain& row) {
    return row.Group == research.Group && row.Level == research.Level - 1;
  });
}

/// Null before the group's first level is finished.
const table::ResearchMain* FinishedIn(const db::Research& group) {
  const auto& named = Row<table::ResearchMain>(group.i_research);
  // With a job, a row that names level 4 means that level 3 is finished. Without one, level 4 is.
  return group.job_id == 0 ? &named : LevelBefore(named);
}

// 0 both for a group that was never begun and for one whose first level is still under way, so the
// next level is the result plus 1 in either case.
int64_t FinishedLevel(Call& call, int64_t groupId) {
  const auto* group = call.Find<db::Research>(call.uid, groupId);
  const auto* finished = group ? FinishedIn(*group) : nullptr;
  return finished ? finished->Level : 0;
}

/// A level's benefit and power include those of the levels below it.
void SumUpResearch(Call& call) {
  std::vector<Benefit> benefits;
  int64_t battle = 0;
  int64_t economic = 0;
  for (const db::Research* group : call.All<db::Research>(call.uid)) {
    if (const auto* finished = FinishedIn(*group)) {
      benefits.push_back(finished->Benefits);
      battle += finished->BattlePower;
      economic += finished->EconomicPower;
    }
  }
  SetBenefits(call, "research", benefits);
  SetPower(call, &db::UserInfoExt::research_battle_power, battle);
  SetPower(call, &db::UserInfoExt::research_economic_power, economic);
}

// A job of 0 marks the level as finished. Only then do the sums change: while level 4 is under
// way, FinishedIn still gives level 3, so a start needs no new sum.
void SetGroup(Call& call, const table::ResearchMain& research, int64_t jobId) {
  auto& group = call.Own<db::Research>(research.Group);
  group.i_research = research.InternalId;
  group.job_id = jobId;
}

// The common end of a research that took its time and one that was paid off. The row is set first,
// because SumUpResearch reads it.
void Learn(Call& call, const table::ResearchMain& research) {
  SetGroup(call, research, 0);
  SumUpResearch(call);
  ++call.Own<db::UserProfile>().reseach_total;
  Report(call, deed::Researched, research.InternalId);
}

void FinishResearch(Call& call, const db::UserJob& job) {
  Learn(call, Row<table::ResearchMain>(FromJson<ResearchTrace>(job.trace).i_research));
}

/// A seasoned player has the first levels of all that his buildings allow.
void GiveFirstResearch(Call& call, Account account) {
  constexpr int64_t Levels = 3;
  if (account != Account::Seasoned) {
    return;
  }
  // A level given here counts at once for the requirements of the rows that follow, so the order
  // of the table matters. Within a group each row given replaces the one before, and the last one
  // given stays.
  for (const auto& research : Rows<table::ResearchMain>()) {
    if (research.Level <= Levels && HasBuildings(call, research.BuildingReq) &&
        HasResearched(call, research.ResearchReq)) {
      SetGroup(call, research, 0);
    }
  }
  SumUpResearch(call);
}

const OnJobEnd finishResearch(JobKind::Research, &FinishResearch);
const OnNewPlayer giveFirstResearch(&GiveFirstResearch);

}  // namespace

// True for an empty list, so a level without requirements is open.
bool HasResearched(Call& call, const std::vector<int64_t>& levels) {
  return std::ranges::all_of(levels, [&](int64_t id) {
    const auto& research = Row<table::ResearchMain>(id);
    return FinishedLevel(call, research.Group) >= research.Level;
  });
}

// A level under way still counts as left.
int64_t ResearchesLeft(Call& call) {
  return std::ranges::count_if(Rows<table::ResearchMain>(), [&](const table::ResearchMain& research) {
    return research.Level > FinishedLevel(call, research.Group);
  });
}

OPERATION(Research, GetResearch) {
  for (const db::Research* group : call.All<db::Research>(call.uid)) {
    call.Show(*group);
  }
}

OPERATION(Research, Start) {
  const auto& research = Row<table::ResearchMain>(in.i_research);
  const db::CityTile* university = BestBuilding(call, "university");
  // Levels can't be skipped: with level 2 finished, only level 3 passes. It also passes while it
  // is under way, which the check for a running job below has to catch.
  Require(university && research.Level == FinishedLevel(call, research.Group) + 1 &&
              HasBuildings(call, research.BuildingReq) && HasResearched(call, research.ResearchReq),
          refusal::Locked);
  // Also holds for instant research: a university that isn't ready blocks both.
  Require(IsReady(*university), refusal::Busy);
  const db::UserJob* running = FindJob(call, JobKind::Research);
  // An instant research may go past the running one, but not be the same level. Learning that
  // would set the group's job to 0 while the job still runs.
  Require(!running || (in.instant && FromJson<ResearchTrace>(running->trace).i_research != in.i_research),
          refusal::Busy);

  const Amounts cost = BoostedCost(call, "calc_research_resource_cost", research.ResourceCost);
  const int64_t seconds = BoostedDown(call, "calc_research_time_cost", research.Duration);
  // Paying off costs the resources as well, plus the price of the whole time after benefits.
  Pay(call, cost, {.diamonds = in.diamond, .fee = in.instant ? PriceOfTime(Wait::Research, seconds) : 0});
  if (in.instant) {
    Learn(call, research);
  } else {
    // The trace keeps the cost as it was paid, so that Cancel refunds from that and not from a
    // cost that benefits have changed since.
    SetGroup(
        call, research,
        StartTask(call, *university, JobKind::Research, seconds, ToJson(ResearchTrace{in.i_research, cost})));
  }
}

OPERATION(Research, Cancel) {
  const auto& research = Row<table::ResearchMain>(in.i_research);
  const auto& group = call.Get<db::Research>(call.uid, research.Group);
  const db::UserJob& job = JobOf(call, group.job_id);
  // The row names the level under way, so a request for another level of the group is refused.
  Require(group.i_research == in.i_research, refusal::NotFound);
  // Comes before CancelJob, as the cost is read from the job.
  RefundHalf(call, FromJson<ResearchTrace>(job.trace).resource);
  CancelJob(call, job);
  // Back to the level finished before, or to no row at all. The finished level is the same as
  // during the job, so nothing is summed up again.
  if (const auto* before = LevelBefore(research)) {
    SetGroup(call, *before, 0);
  } else {
    call.Remove(group);
  }
}

}  // namespace server
