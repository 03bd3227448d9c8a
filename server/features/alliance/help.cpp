// Help: a member calls for it with a job, and each other member may take some time off that job once.
#include "server/db/alliance_help.h"
#include "server/db/cancelled_call.h"
#include "server/db/user_info.h"
#include "server/features/alliance/alliances.h"
#include "server/features/buildings/buildings.h"
#include "server/features/economy/benefits.h"
#include "server/features/economy/goods.h"
#include "server/features/hud/jobs.h"
#include "server/features/neighbours/neighbours.h"
#include "server/op/alliance.h"
#include "server/table/benefits.h"
#include "server/table/resource_main.h"

namespace server {
namespace {

constexpr JobKind HelpableJobs[] = {JobKind::Construction, JobKind::Transform, JobKind::Research,
                                    JobKind::Forging, JobKind::Healing};
constexpr int64_t HonourPerHelp = 10;
constexpr int64_t SecondsBetweenHelpers = 4;

/// What the other members are told of a job. They add a level to that of a building which is being raised.
Json DescriptionOf(Call& call, const db::UserJob& job) {
  Json description = Json::Object({{"event_type", job.event_type}});
  for (const char* key : {"i_building", "i_to_building", "i_research", "i_equipment", "is_upgrade"}) {
    if (job.trace.Has(key)) {
      description.Set(key, job.trace[key]);
    }
  }
  if (KindOf(job) == JobKind::Construction) {
    description.Set("i_building", BuildingIn(call, job.trace["i_slot"].AsLong()).i_building);
  }
  return description;
}

void AlertNeighbours(Call& call, int64_t allianceId) {
  int64_t delay = 0;
  for (const int64_t uid : MembersOf(call, allianceId)) {
    if (uid != call.uid && IsNeighbour(call, uid) && IsOnline(call, uid)) {
      Intend(call, uid, delay += SecondsBetweenHelpers, op::AllianceHelpMembers{});
    }
  }
}

/// A help takes off the usual time, or a hundredth of the whole job if that is more. What makes helps save more
/// is added to both.
int64_t SecondsSaved(Call& asker, const db::UserJob& job) {
  const auto added = static_cast<int64_t>(BenefitValue(asker, IdOf<table::Benefits>("alliance_help_time")));
  const int64_t usual = BoostedDown(asker, "calc_alliance_help_time") - added;
  return std::max(usual, (job.time_end - job.time_start) / 100) + added;
}

void GiveHelp(Call& helper, db::AllianceHelp& request) {
  request.help_log[helper.uid] = helper.Now();
  --request.help_available;
  Call asker = helper.As(request.uid);
  asker.Push("alliance_help_response", Json::Object({{"job_id", std::to_string(request.job_id)},
                                                     {"name", helper.Get<db::UserInfo>(helper.uid).name}}));
  const db::UserJob& job = JobOf(asker, request.job_id);
  ShortenJob(asker, job, SecondsSaved(asker, job));
}

std::string WorkOf(const Json& description, const db::UserJob& job, int64_t allianceId) {
  return description.Write() + "@" + std::to_string(job.trace["i_slot"].AsLong()) + "@" +
         std::to_string(allianceId);
}

/// Who has helped is remembered: work that is begun again, or that an alliance meets again with its returning
/// member, would bring honour without end.
void EndCall(Call& call, const db::AllianceHelp& request, const db::UserJob& job) {
  auto& ended = call.Own<db::CancelledCall>(WorkOf(request.trace, job, request.alliance_id));
  ended.alliance_id = request.alliance_id;
  ended.job_id = job.job_id;
  ended.time = Never;
  ended.help_available = request.help_available;
  ended.help_log = request.help_log;
  call.Remove(request);
}

void EndCallsOfJob(Call& call, const db::UserJob& job) {
  if (const auto* request = call.Find<db::AllianceHelp>(AllianceOf(call), call.uid, job.job_id)) {
    EndCall(call, *request, job);
  }
  for (const db::CancelledCall* ended : call.All<db::CancelledCall>(call.uid)) {
    if (ended->job_id == job.job_id) {
      call.Edit(*ended).time = call.Now() + Day;
    }
  }
}

/// Work that has been finished is new the next time, also if it had been cancelled before.
void ForgetCallsOfJob(Call& call, const db::UserJob& job) {
  const Json description = DescriptionOf(call, job);
  for (const db::CancelledCall* ended : call.All<db::CancelledCall>(call.uid)) {
    if (ended->job_id == job.job_id || ended->work == WorkOf(description, job, ended->alliance_id)) {
      call.Remove(*ended);
    }
  }
}

void EndCallsOfLeaver(Call& call, const Deed& left) {
  for (const db::AllianceHelp* request : call.All<db::AllianceHelp>(left.subject, call.uid)) {
    EndCall(call, *request, JobOf(call, request->job_id));
  }
}

const OnJobGone endCallsOfJob(&EndCallsOfJob);
const std::vector<OnJobEnd> forgetCallsOfJobs = [] {
  std::vector<OnJobEnd> hooks;
  for (const JobKind kind : HelpableJobs) {
    hooks.emplace_back(kind, &ForgetCallsOfJob);
  }
  return hooks;
}();
const OnDue<db::CancelledCall> forgetCancelledCall(&db::CancelledCall::time,
                                                   [](Call& call, db::CancelledCall& row) {
                                                     call.Remove(row);
                                                   });
const OnDeed endCallsOfLeaver(deed::LeftAlliance, &EndCallsOfLeaver);

}  // namespace

OPERATION(Alliance, AskHelp) {
  const int64_t allianceId = RequireTitle(call, title::Vassal).alliance_id;
  const db::UserJob& job = JobOf(call, in.job_id);
  Require(std::ranges::count(HelpableJobs, KindOf(job)) > 0, "Nobody can help with this.");
  Require(!call.Find<db::AllianceHelp>(allianceId, call.uid, in.job_id), refusal::AlreadyDone);
  db::AllianceHelp& request =
      call.Add(db::AllianceHelp{.alliance_id = allianceId,
                                .uid = call.uid,
                                .job_id = in.job_id,
                                .help_available = BoostedDown(call, "calc_alliance_help_max_times"),
                                .trace = DescriptionOf(call, job)});
  if (const auto* earlier = call.Find<db::CancelledCall>(call.uid, WorkOf(request.trace, job, allianceId))) {
    request.help_available = earlier->help_available;
    request.help_log = earlier->help_log;
    call.Remove(*earlier);
  }
  if (!IsNeighbour(call, call.uid)) {  // the neighbours leave each other's calls to the players
    AlertNeighbours(call, allianceId);
  }
}

OPERATION(Alliance, HelpMembers) {
  const int64_t allianceId = RequireTitle(call, title::Vassal).alliance_id;
  int64_t helped = 0;
  for (const db::AllianceHelp* request : call.All<db::AllianceHelp>(allianceId)) {
    if (request->uid != call.uid && request->help_available > 0 && !request->help_log.contains(call.uid)) {
      GiveHelp(call, call.Edit(*request));
      ++helped;
    }
  }
  if (helped > 0) {
    Grant(call, IdOf<table::ResourceMain>("resource_alliance_honor"), helped * HonourPerHelp);
    Report(call, deed::HelpedAllies, 0, helped);
  }
  // The client has dropped all calls, also those of its own player.
  for (const db::AllianceHelp* own : call.All<db::AllianceHelp>(allianceId, call.uid)) {
    call.Show(*own);
  }
}

}  // namespace server
