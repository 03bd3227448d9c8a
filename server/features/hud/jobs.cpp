// Starts and ends jobs, and speeds them up: for free, with items and for diamonds.
#include "server/features/hud/jobs.h"

#include "server/features/economy/benefits.h"
#include "server/features/economy/goods.h"
#include "server/features/economy/prices.h"
#include "server/features/inventory/items.h"
#include "server/op/city.h"
#include "server/rules/operation.h"

namespace server {
namespace {

using JobHook = void (*)(Call&, const db::UserJob&);
using EndHooks = Registry<OnJobEnd, std::pair<JobKind, JobHook>>;
using GoneHooks = Registry<OnJobGone, JobHook>;

// Ties a kind of job to the price list for its time and to the type of item that shortens it. An
// empty itemType means that no item does, though diamonds still can.
struct SpeedUpRule {
  JobKind kind;
  Wait wait;
  std::string_view itemType;
};

constexpr SpeedUpRule SpeedUpRules[] = {
    {JobKind::Construction, Wait::Construction, "building_speedup"},
    {JobKind::Transform, Wait::Transform, {}},
    {JobKind::Training, Wait::Train, "training_speedup"},
    {JobKind::Composition, Wait::ResourceCombine, {}},
    {JobKind::Research, Wait::Research, "research_speedup"},
    {JobKind::Forging, Wait::Forge, "forge_speedup"},
    {JobKind::Healing, Wait::Heal, "healing_speedup"},
    {JobKind::Repair, Wait::Recycle, {}},
    {JobKind::BeastHealing, Wait::BeastHealing, "beast_healing_speedup"},
    {JobKind::FirstBeast, Wait::Construction, {}},
};

// Kinds without a row in the table, such as a peace shield, are refused here for items and
// diamonds alike.
const SpeedUpRule& SpeedUpRuleOf(const db::UserJob& job) {
  const auto rule = std::ranges::find(SpeedUpRules, KindOf(job), &SpeedUpRule::kind);
  Require(rule != std::end(SpeedUpRules), "This can't be sped up.");
  return *rule;
}

/// The time that is left, less what builders do for free.
double SecondsToPayFor(Call& call, const db::UserJob& job) {
  const bool isBuilding = KindOf(job) == JobKind::Construction || KindOf(job) == JobKind::Transform;
  return job.time_end - call.Now() - (isBuilding ? Boosted(call, "calc_building_free_speedup_time") : 0);
}

void UseSpeedUp(Call& call, const ItemUse& use) {
  const db::UserJob& job = JobOf(call, use.in.job_id);
  Require(SpeedUpRuleOf(job).itemType == use.item.Type, "This item speeds up other work.");
  SpeedUpJob(call, job, use.Value());
}

const OnDue<db::UserJob> endJob(&db::UserJob::time_end,
                                [](Call& call, db::UserJob& job) { FinishJob(call, job); });
// Registers one hook for each item type in the table, so a new row there is enough to make its
// items work.
const std::vector<OnItemUse> useSpeedUps = [] {
  std::vector<OnItemUse> hooks;
  for (const SpeedUpRule& rule : SpeedUpRules) {
    if (!rule.itemType.empty()) {
      hooks.emplace_back(rule.itemType, &UseSpeedUp);
    }
  }
  return hooks;
}();

}  // namespace

OnJobEnd::OnJobEnd(JobKind kind, JobHook hook) {
  EndHooks::All().emplace_back(kind, hook);
}

OnJobGone::OnJobGone(JobHook hook) {
  GoneHooks::All().push_back(hook);
}

int64_t StartJob(Call& call, JobKind kind, int64_t seconds, Json trace) {
  auto& job = call.Own<db::UserJob>(call.NextId("job"));
  job.event_type = static_cast<int64_t>(kind);
  job.state = db::UserJob::EnumState::running;
  job.time_start = call.Now();
  // A job lasts at least one second, even if boosts have brought its time down to zero or less.
  job.time_end = call.Now() + std::max<int64_t>(1, seconds);
  job.trace = std::move(trace);
  return job.job_id;
}

const db::UserJob& JobOf(Call& call, int64_t jobId) {
  // The search is limited to the player's own jobs. A finished job has no row any more, so it
  // meets this refusal too.
  const auto* job = call.Find<db::UserJob>(call.uid, jobId);
  Require(job != nullptr, refusal::WorkIsOver);
  return *job;
}

const db::UserJob* FindJob(Call& call, JobKind kind) {
  for (const db::UserJob* job : call.All<db::UserJob>(call.uid)) {
    if (KindOf(*job) == kind) {
      return job;
    }
  }
  return nullptr;
}

void SpeedUpJob(Call& call, const db::UserJob& job, int64_t seconds) {
  // Reported before the job is changed, as the time left is needed and the job may be gone
  // afterwards. Only time really saved counts: an item of 600 seconds on a job with 200 left
  // reports 200.
  Report(call, deed::SpedUp, job.event_type, std::min(seconds, job.time_end - call.Now()));
  ShortenJob(call, job, seconds);
}

void ShortenJob(Call& call, const db::UserJob& job, int64_t seconds) {
  seconds = std::min(seconds, job.time_end - call.Now());
  db::UserJob& shortened = call.Edit(job);
  // Moving both ends keeps the length. A job from 100 to 700 that is cut by 200 runs from -100 to
  // 500 and still lasts 600, so its progress jumps ahead.
  shortened.time_start -= seconds;  // the saved time counts as done: the whole stays as long as it was
  shortened.time_end -= seconds;
  if (shortened.time_end <= call.Now()) {
    FinishJob(call, job);
  }
}

void CancelJob(Call& call, const db::UserJob& job) {
  // The row goes first, so the hooks already find the player without this job. They still get the
  // job itself to read its id and trace.
  call.Remove(job);
  for (const JobHook hook : GoneHooks::All()) {
    hook(call, job);
  }
}

// Ends a job like a cancelled one and then runs the hooks of its kind, which bring what the job
// was for.
void FinishJob(Call& call, const db::UserJob& job) {
  CancelJob(call, job);
  for (const auto& [kind, hook] : EndHooks::All()) {
    if (kind == KindOf(job)) {
      hook(call, job);
    }
  }
}

OPERATION(City, FreeSpeedup) {
  const db::UserJob& job = JobOf(call, in.job_id);
  Require(KindOf(job) == JobKind::Construction || KindOf(job) == JobKind::Transform, refusal::NotAllowed);
  // Free only when the builders' free time covers the rest of the job, give or take ClockSlack for
  // a client whose clock runs slightly ahead.
  Require(SecondsToPayFor(call, job) <= ClockSlack, refusal::NotReady);
  FinishJob(call, job);
}

OPERATION(City, SpeedUpByDiamond) {
  const db::UserJob& job = JobOf(call, in.job_id);
  const Wait wait = SpeedUpRuleOf(job).wait;
  const double seconds = SecondsToPayFor(call, job);
  // The client works out its offer from its own clock, so the price for slightly less time is
  // accepted as well.
  Require(in.diamond >= PriceOfTime(wait, seconds - ClockSlack), refusal::OfferTooLow);
  // Never takes more than the present price: if that is 50, an offer of 60 pays 50, while an
  // accepted offer of 49 pays 49.
  PayDiamonds(call, std::min(in.diamond, PriceOfTime(wait, seconds)));
  // Passing all the time that is left makes ShortenJob finish the job at once.
  SpeedUpJob(call, job, job.time_end - call.Now());
}

// The client asks after jobs that are overdue on its side. They have ended, and it has missed what came of
// them.
OPERATION(City, JobRecover) {
  call.SendAgain();
}

}  // namespace server
