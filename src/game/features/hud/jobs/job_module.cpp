// Questions about the player's jobs, their prices and their ends.
#include "game/features/hud/jobs/job_module.h"

#include <algorithm>
#include <array>

#include "base/json.h"
#include "data/db/alliance_job.h"
#include "data/db/city_ext.h"
#include "data/db/user_job.h"
#include "engine/scene/transform.h"
#include "framework/core/game_facade.h"
#include "framework/core/n_logger.h"
#include "framework/core/server_time.h"
#include "framework/service/quiet_request.h"
#include "framework/service/service_manager.h"
#include "game/base/item_constant.h"
#include "game/base/job_constant.h"
#include "game/base/job_events.h"
#include "game/base/module_catalogue.h"
#include "game/features/economy/benefits/benefit_module.h"
#include "game/features/economy/resources/formula_helper.h"
#include "game/features/player/player_module.h"
#include "net/requests/city.h"
#include "net/requests/item.h"

// Answers questions about the player's and the alliance's jobs from the local tables, and passes
// changes of their rows on as events. Questions about builders start at the city's row, which
// keeps one job id per builder with 0 for none; the id then leads to the job's row. Prices and
// speed-up items come from one table of rules by kind of job. Each second the module also looks
// for jobs long past their end and asks for their recovery, a limited number of times for each.
REGISTER_MODULE(JobModule, Wake::AtFirstScene);
REGISTER_MODULE(AllianceJobModule);

namespace {

struct SpeedupRule {
  int32_t kind;
  TimeCategory category;
  const char* itemType;  // none has items of its own
};

// RuleOf takes the first match, so a kind belongs here once. The array's size must follow the
// number of rows: a larger one would leave empty rows of kind 0 at the end.
constexpr std::array<SpeedupRule, 9> Speedups = {{
    {UserJobConstant::BUILDING_CONSTRUCTION, TimeCategory::Construction,
     ItemType::ITEM_TYPE_BUILDING_SPEEDUP},
    {UserJobConstant::BUILDING_TRANSFORM, TimeCategory::Transform, nullptr},
    {UserJobConstant::TRAIN_TROOP, TimeCategory::Train, ItemType::ITEM_TYPE_TRAINING_SPEEDUP},
    {UserJobConstant::RESOURCE_COMBINE, TimeCategory::ResourceCombine, nullptr},
    {UserJobConstant::RESEARCH, TimeCategory::Research, ItemType::ITEM_TYPE_RESEARCH_SPEEDUP},
    {UserJobConstant::FORGE_EQUIPMENT, TimeCategory::Forge, ItemType::ITEM_TYPE_FORGE_SPEEDUP},
    {UserJobConstant::HEALING_TROOPS, TimeCategory::Heal, ItemType::ITEM_TYPE_HEALING_SPEEDUP},
    {UserJobConstant::REPAIRING_RESOURCE, TimeCategory::Recycle, nullptr},
    {UserJobConstant::BEAST_HEALING, TimeCategory::BeastHealing, ItemType::ITEM_TYPE_BEAST_HEALING_SPEEDUP},
}};

// Points into the constant table, so nobody has to free it; null for a kind without a rule.
const SpeedupRule* RuleOf(int32_t kind) {
  const auto rule = std::ranges::find(Speedups, kind, &SpeedupRule::kind);
  return rule == Speedups.end() ? nullptr : &*rule;
}

bool IsBuildingJob(int32_t kind) {
  return kind == UserJobConstant::BUILDING_CONSTRUCTION || kind == UserJobConstant::BUILDING_TRANSFORM;
}

}  // namespace

// The paid builder needs both tests, because his job id is also 0 when he is not hired.
bool JobModule::HasIdleBuildQueue() const {
  return IsFreeBuildQueueIdle() || (IsPaidBuildQueueUnlock() && IsPaidBuildQueueIdle());
}

// Also true while there is no city row, as the id then falls back to 0.
bool JobModule::IsFreeBuildQueueIdle() const {
  return GetFreeBuildQueueJobId() == 0;
}

int64_t JobModule::GetFreeBuildQueueJobId() const {
  const auto& city = ModuleRefer::PlayerModule().CityExt();
  return city ? city->free_queue_job_id : 0;
}

int64_t JobModule::GetPaidBuildQueueJobId() const {
  const auto& city = ModuleRefer::PlayerModule().CityExt();
  return city ? city->pay_queue_job_id : 0;
}

bool JobModule::IsPaidBuildQueueUnlock() const {
  const auto& city = ModuleRefer::PlayerModule().CityExt();
  return city && city->pay_queue_status != 0;
}

bool JobModule::IsPaidBuildQueueIdle() const {
  return GetPaidBuildQueueJobId() == 0;
}

int64_t JobModule::GetPaidBuildQueueValidTime() const {
  // `pay_queue_status` is itself the id of a job, whose time left is the rest of the hire. The
  // unlock test has already made sure that the city's row exists, so it can be followed here.
  return IsPaidBuildQueueUnlock() ? GetJobLeftTime(ModuleRefer::PlayerModule().CityExt()->pay_queue_status)
                                  : 0;
}

// Rows are found by player and job id together. The result is null when there is none, which the
// methods below turn into 0, false or an empty string.
std::shared_ptr<IJob> JobModule::GetUserJob(int64_t jobId) const {
  return DBRefer::UserJobDatabase().FindCell(ModuleRefer::PlayerModule().Uid(), jobId);
}

int64_t JobModule::GetJobLeftTime(int64_t jobId) const {
  const auto job = GetUserJob(jobId);
  return job ? job->LeftTime() : 0;
}

int64_t JobModule::GetJobDuration(int64_t jobId) const {
  const auto job = GetUserJob(jobId);
  return job ? job->Duration() : 0;
}

// Two builders may both have a construction job, and only the first one found is returned. For a
// certain builder, use the queue's own job id instead.
int64_t JobModule::GetJobId(int32_t kind) const {
  const int64_t uid = ModuleRefer::PlayerModule().Uid();
  const auto job = DBRefer::UserJobDatabase().First(
      [=](const UserJobDatabaseCell& row) { return row.uid == uid && row.event_type == kind; });
  return job ? job->job_id : 0;
}

bool JobModule::HasBuildJob() const {
  return HasJob(UserJobConstant::BUILDING_CONSTRUCTION);
}

bool JobModule::HasTrainJob() const {
  return HasJob(UserJobConstant::TRAIN_TROOP);
}

bool JobModule::HasResearchJob() const {
  return HasJob(UserJobConstant::RESEARCH);
}

bool JobModule::IsHelped(int64_t jobId) const {
  const auto job = GetUserJob(jobId);
  return job && job->JobData()["helped"].AsBool();
}

float JobModule::BuildingFreeSppedupTime() const {
  return static_cast<float>(ModuleRefer::BenefitModule().GetValue("calc_building_free_speedup_time", 0));
}

// Looks only at the kind of job, not at the time left; CanFreeSpeedup adds that.
bool JobModule::CanUseFreeBuildingSpeedup(int64_t jobId) const {
  const auto job = GetUserJob(jobId);
  return job && IsBuildingJob(job->JobType());
}

bool JobModule::CanFreeSpeedup(int64_t jobId) const {
  return CanUseFreeBuildingSpeedup(jobId) &&
         static_cast<float>(GetJobLeftTime(jobId)) <= BuildingFreeSppedupTime();
}

int64_t JobModule::GetJobSpeedupDiamond(int64_t jobId) const {
  const auto job = GetUserJob(jobId);
  if (!job) {
    return 0;
  }
  const SpeedupRule* rule = RuleOf(job->JobType());
  // A kind without a rule is only logged; its price is still worked out, at the construction rate.
  if (!rule) {
    NLogger::Warn("[JobModule] unknown speedup type {0}", job->JobType());
  }
  // The free time of building jobs is not charged: with 1000 left and 300 free, 700 are paid for.
  // Other kinds pay for the whole time left.
  const float free = IsBuildingJob(job->JobType()) ? BuildingFreeSppedupTime() : 0;
  return FormulaHelper::Time2Diamond(static_cast<float>(job->LeftTime()) - free,
                                     rule ? rule->category : TimeCategory::Construction);
}

std::string JobModule::GetSpeedupItemType(int64_t jobId) const {
  const auto job = GetUserJob(jobId);
  if (!job) {
    return "";
  }
  const SpeedupRule* rule = RuleOf(job->JobType());
  // Either the kind is unknown or its rule has no items of its own, as with BUILDING_TRANSFORM.
  // Both give an empty string.
  if (!rule || !rule->itemType) {
    NLogger::Warn("[JobModule] GetSpeedupItemType {0} not found", job->JobType());
    return "";
  }
  return rule->itemType;
}

std::optional<SentRequest> JobModule::SendSpeedup(int64_t jobId, int64_t itemId, int64_t amount,
                                                  const Lockable& lockable) {
  // The empty result tells the caller that no request was sent.
  if (amount <= 0) {
    return {};
  }
  return SendRequest(ItemUseSpeedupParameter(itemId, amount, jobId), lockable);
}

void JobModule::Tick() {
  const int64_t now = ServerTime::Now();
  std::vector<Row> overdue;
  // A job is taken only once DELAY has passed since its end, so one that has just run out is left
  // alone.
  for (const Row& job : DBRefer::UserJobDatabase().All(
           [now](const UserJobDatabaseCell& row) { return now - row.time_end >= DELAY; })) {
    // The count starts at zero when a job is first seen here and rises with each request. If the
    // limit were 3, a job that stays overdue would be sent on three ticks in a row and then no
    // more.
    int32_t& requests = _jobRecoveredMap[job->job_id];
    if (requests < MAX_RETRY_TIMES) {
      ++requests;
      overdue.push_back(job);
    }
  }
  SendJobRecover(overdue);
}

void JobModule::SendJobRecover(const std::vector<Row>& jobs) {
  // Tick calls this each second, mostly with nothing overdue, and an empty list must not cause a
  // request.
  if (jobs.empty()) {
    return;
  }
  Json rows = Json::Array();
  for (const Row& job : jobs) {
    rows.Add(job->ToJson());
  }
  SendQuietly(CityJobRecoverParameter(rows));
}

void JobModule::OnRegister() {
  auto& jobs = DBRefer::UserJobDatabase();
  // From here on, listeners such as the builders' buttons need only the events and not the table.
  Listen().On(jobs.OnAdd, [](const Row& job) { RaiseEvent(JobAddEvent(job)); });
  Listen().On(jobs.OnChanged, [](const Row& job) { RaiseEvent(JobChangedEvent(job)); });
  Listen().On(jobs.OnDelete, [](const Row& job) { RaiseEvent(JobDeleteEvent(job)); });
  Listen().EverySecond(&JobModule::Tick);
}

std::shared_ptr<IJob> AllianceJobModule::GetAllianceJob(int64_t jobId) const {
  const auto& player = ModuleRefer::PlayerModule();
  // The alliance's id is part of the key, so without an alliance there is nothing to look up and
  // the answer is null, as for an unknown job.
  return player.IsInAllince() ? DBRefer::AllianceJobDatabase().FindCell(player.AllianceID(), jobId) : nullptr;
}

// Alliance jobs raise events of their own types, so whoever listens for JobChangedEvent does not
// hear of them.
void AllianceJobModule::OnRegister() {
  auto& jobs = DBRefer::AllianceJobDatabase();
  Listen().On(jobs.OnAdd, [](const Row& job) { RaiseEvent(AllianceJobAddEvent(job)); });
  Listen().On(jobs.OnModify, [](const Row& job) { RaiseEvent(AllianceJobModifyEvent(job)); });
  Listen().On(jobs.OnDelete, [](const Row& job) { RaiseEvent(AllianceJobDeleteEvent(job)); });
}
