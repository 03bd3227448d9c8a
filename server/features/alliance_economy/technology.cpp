// Officers choose, start and speed up the alliance's research, whose levels serve all members.
#include "server/features/alliance_economy/technology.h"

#include "server/db/alliance_job.h"
#include "server/db/user_info.h"
#include "server/features/alliance/alliances.h"
#include "server/features/alliance_economy/treasury.h"
#include "server/features/economy/benefits.h"
#include "server/op/alliance_tech.h"
#include "server/record/alliance_research_trace.h"

namespace server {
namespace {

// Leads each technology of an alliance from level to level. Its row names the level being worked
// on; once the donations suffice, Research adds an alliance_job, and FinishAllianceResearch moves
// the row on when that job is due. AllianceExt.tech_job_id names the running research and is 0
// without one, which keeps an alliance to one at a time. CountTechnologies sums the reached levels
// into AllianceExt.benefits under their own source. Mark sets one star for the whole alliance, and
// SpeedUp pays from the funds to bring the end nearer.
constexpr int64_t TechnologyJob = 1;  // an event_type of alliance_job
constexpr const char* BenefitSource = "tech";

// The row names the level in progress, so what members benefit from is the one before: with level
// 4 in i_research and researched at 0, it is level 3. Once the last level is researched, it counts
// itself. Null when the group has no row for the level before.
const table::AllianceResearchMain* ReachedLevel(const db::AllianceTech& technology) {
  const auto& current = Row<table::AllianceResearchMain>(technology.i_research);
  return technology.researched > 0 ? &current : ResearchLevel(current.ResearchGroup, current.Level - 1);
}

const db::AllianceJob& RunningResearch(Call& call, int64_t allianceId) {
  const auto* job =
      call.Find<db::AllianceJob>(allianceId, call.Make<db::AllianceExt>(allianceId).tech_job_id);
  Require(job != nullptr, "No research is under way.");
  return *job;
}

std::string NameOf(Call& call) {
  return call.Get<db::UserInfo>(call.uid).name;
}

// Takes what it needs from the trace that Research wrote, and copies it and the alliance's id
// before the job's row is removed.
void FinishAllianceResearch(Call& call, db::AllianceJob& job) {
  const int64_t allianceId = job.alliance_id;
  const auto trace = FromJson<AllianceResearchTrace>(job.trace);
  call.Remove(job);

  db::AllianceTech& technology = TechnologyOf(call, allianceId, trace.i_research_group);
  technology.donation = 0;
  // Without a next level, i_research stays on the last one and researched becomes 1. Otherwise
  // i_research moves on with researched at 0, and ReachedLevel finds the finished level as the one
  // before.
  technology.researched = trace.i_research_next == 0;
  technology.i_research = trace.i_research_next != 0 ? trace.i_research_next : trace.i_research;

  db::AllianceExt& alliance = call.Make<db::AllianceExt>(allianceId);
  alliance.tech_job_id = 0;
  // The star stood for the level that is now done. A star on another technology stays.
  if (alliance.tech_mark == trace.i_research) {
    alliance.tech_mark = 0;
  }
  // Counting must come after the row has moved on, as ReachedLevel reads it, and before the
  // members are told of their benefits.
  CountTechnologies(call, allianceId);
  for (const int64_t uid : MembersOf(call, allianceId)) {
    Call member = call.As(uid);
    TellOfBenefits(member);
  }
  WriteLog(call, allianceId, LogCategory::Tech, "research_finish", {trace.i_research});
  TellOfTechnologies(call, allianceId);
}

void ForgetTechnologies(Call& call, const Deed& disbanded) {
  for (const auto* technology : call.All<db::AllianceTech>(disbanded.subject)) {
    call.Remove(*technology);
  }
  for (const auto* job : call.All<db::AllianceJob>(disbanded.subject)) {
    call.Remove(*job);
  }
}

// Only research is finished here: a job of another event_type gives 0 in place of its end.
const OnDue<db::AllianceJob> finishAllianceResearch(
    [](const db::AllianceJob& job) { return job.event_type == TechnologyJob ? job.time_end : 0; },
    &FinishAllianceResearch);
const OnDeed forgetTechnologies(deed::Disbanded, &ForgetTechnologies);

}  // namespace

const table::AllianceResearchMain* ResearchLevel(int64_t group, int64_t level) {
  return FindRow<table::AllianceResearchMain>([=](const table::AllianceResearchMain& row) {
    return row.ResearchGroup == group && row.Level == level;
  });
}

db::AllianceTech& TechnologyOf(Call& call, int64_t allianceId, int64_t group) {
  db::AllianceTech& technology = call.Make<db::AllianceTech>(allianceId, group);
  // An i_research of 0 shows that Make has just created the row. A group without a level 1 is
  // refused.
  if (technology.i_research == 0) {
    const auto* first = ResearchLevel(group, 1);
    Require(first != nullptr, refusal::NotFound);
    technology.i_research = first->InternalId;
  }
  return technology;
}

int64_t ExperienceFor(const table::AllianceResearchMain& level) {
  return level.Exp5;
}

bool IsFilled(const db::AllianceTech& technology) {
  const int64_t needed = ExperienceFor(Row<table::AllianceResearchMain>(technology.i_research));
  // A level without an end needs -1 and is never filled, whatever is donated, so Research refuses
  // it.
  return needed >= 0 && technology.donation >= needed;
}

bool IsBeingResearched(Call& call, const db::AllianceTech& technology) {
  const auto jobs = call.All<db::AllianceJob>(technology.alliance_id);
  return std::ranges::any_of(jobs, [&](const db::AllianceJob* job) {
    // event_type is checked first, so that the trace of another kind of job isn't read as one of
    // research.
    return job->event_type == TechnologyJob &&
           FromJson<AllianceResearchTrace>(job->trace).i_research_group == technology.i_research_group;
  });
}

// Builds the sum anew instead of adding the latest level, so calling it twice doesn't count
// anything twice.
void CountTechnologies(Call& call, int64_t allianceId) {
  auto& benefits = call.Make<db::AllianceExt>(allianceId).benefits;
  for (auto& [id, sources] : benefits) {
    // Other sources of the same benefit must stay, so only this one is erased.
    sources.erase(BenefitSource);
  }
  for (const db::AllianceTech* technology : call.All<db::AllianceTech>(allianceId)) {
    if (const auto* level = ReachedLevel(*technology)) {
      for (const Benefit& benefit : level->Benefit) {
        // Two technologies that give 5 and 3 to the same benefit add up to 8.
        benefits[benefit.benefit_id][BenefitSource] += benefit.benefit_value;
      }
    }
  }
}

void TellOfTechnologies(Call& call, int64_t allianceId) {
  call.Push(Audience::Alliance(allianceId), "alliance_tech_updated", Json::Object());
}

// Members see these rows anyway.
OPERATION(AllianceTech, GetResearch) {
  RequireTitle(call, title::Vassal);
}

/// An officer names what he wants, 1 for a star and 2 for none: another one may have tapped at the same moment.
/// Without that, the star is turned over.
OPERATION(AllianceTech, Mark) {
  const int64_t allianceId = RequireTitle(call, title::Duke).alliance_id;
  const auto& level = Row<table::AllianceResearchMain>(in.i_research);
  const db::AllianceTech& technology = TechnologyOf(call, allianceId, level.ResearchGroup);
  // Only the level on which the group stands now can be starred. A client that still shows an
  // earlier one is refused.
  Require(technology.i_research == level.InternalId && technology.researched == 0, refusal::AlreadyDone);
  int64_t& mark = call.Make<db::AllianceExt>(allianceId).tech_mark;
  const bool isMarked = mark == in.i_research;
  // With 0 the star is turned over, 1 sets it, and another value takes it off. If that changes
  // nothing, there is neither a log line nor a message.
  const bool isWanted = in.wanted == 0 ? !isMarked : in.wanted == 1;
  if (isWanted == isMarked) {
    return;
  }
  // There is one mark for the alliance, so a new star replaces the one on another technology.
  mark = isWanted ? in.i_research : 0;
  if (isWanted) {
    WriteLog(call, allianceId, LogCategory::Tech, "mark", {NameOf(call), in.i_research});
  }
  TellOfTechnologies(call, allianceId);
}

OPERATION(AllianceTech, Research) {
  const int64_t allianceId = RequireTitle(call, title::Duke).alliance_id;
  db::AllianceExt& alliance = call.Make<db::AllianceExt>(allianceId);
  Require(alliance.tech_job_id == 0, "Your alliance is already researching something.");
  const db::AllianceTech& technology = TechnologyOf(call, allianceId, in.i_research_group);
  // The client names the level as well as the group, so that a late tap doesn't start a level that
  // it hasn't seen.
  Require(technology.i_research == in.i_research && technology.researched == 0, refusal::AlreadyDone);
  Require(IsFilled(technology), "This technology still needs donations.");

  const auto& level = Row<table::AllianceResearchMain>(in.i_research);
  // The next level is looked up at the start and kept in the trace, where 0 stands for none.
  const auto* next = ResearchLevel(in.i_research_group, level.Level + 1);
  // The job and tech_job_id carry the same number: RunningResearch finds the job by it, and
  // finishing sets it back to 0 so that the next research can start.
  alliance.tech_job_id = call.NextId("alliance_job");
  call.Add(db::AllianceJob{.alliance_id = allianceId,
                           .job_id = alliance.tech_job_id,
                           .event_type = TechnologyJob,
                           .state = db::AllianceJob::EnumState::running,
                           .time_start = call.Now(),
                           .time_end = call.Now() + level.Duration,
                           .trace = ToJson(AllianceResearchTrace{
                               .i_research_group = in.i_research_group,
                               .i_research = in.i_research,
                               .i_research_next = next ? next->InternalId : 0})});
  WriteLog(call, allianceId, LogCategory::Tech, "research_start", {NameOf(call), in.i_research});
  TellOfTechnologies(call, allianceId);
}

OPERATION(AllianceTech, SpeedUp) {
  const int64_t allianceId = RequireTitle(call, title::Duke).alliance_id;
  db::AllianceJob& job = call.Edit(RunningResearch(call, allianceId));
  const int64_t unit = WholeConstant("alliance_research_duration_speedup_time") * Minute;
  RequireCount(in.amount);
  // Time has passed since the player chose: what is no longer needed stays in the funds.
  const int64_t amount = std::min(in.amount, (job.time_end - call.Now() + unit - 1) / unit);
  // The time left was rounded up to whole units. With units of 600 seconds, 1500 seconds left and
  // 5 asked for, (1500 + 599) / 600 gives 3, and only 3 are paid.
  PayFromFunds(call, allianceId, amount * WholeConstant("alliance_research_duration_speedup_credit_cost"));
  // The last unit may be worth less: those 3 units are 1800 seconds, but 1500 are saved, so the
  // end doesn't fall before now.
  const int64_t saved = std::min(amount * unit, job.time_end - call.Now());
  // Start and end move together, which keeps the span between them as it was.
  job.time_start -= saved;
  job.time_end -= saved;
  WriteLog(call, allianceId, LogCategory::Tech, "research_speedup",
           {NameOf(call), FromJson<AllianceResearchTrace>(job.trace).i_research});
}

}  // namespace server
