// Reads what kinds of jobs add.
#include "game/features/hud/jobs/job_trace_data.h"

#include "base/json.h"
#include "data/job.h"
#include "framework/core/n_logger.h"
#include "game/base/job_constant.h"

namespace {

/// The payload of a job of that kind, or null.
const Json* Payload(const std::shared_ptr<IJob>& job, int32_t kind) {
  // Tested before the job is dereferenced, so callers may pass on a lookup that found no job; this
  // case isn't logged.
  if (!job) {
    return nullptr;
  }
  // A job of another kind counts as a caller's mistake and is logged. Asking one job for several
  // kinds in turn therefore leaves a log line for each kind that doesn't match.
  if (job->JobType() != kind) {
    NLogger::Log("wrong job type, {0} != {1}", job->JobType(), kind);
    return nullptr;
  }
  // The pointer leads into the job's own data and owns nothing. The GetData methods copy what they
  // need before they return, so it must not be kept longer than the job.
  return job->JobData().IsObject() ? &job->JobData() : nullptr;
}

// Turns an object whose member names are numbers into a map: a member named 3 with the value 500
// becomes the entry 3 -> 500. An object without members gives an empty map.
OrderedMap<int32_t, int64_t> Resources(const Json& json) {
  OrderedMap<int32_t, int64_t> resources;
  for (const Json::Member& resource : json.Members()) {
    resources[resource.name.AsInt()] = resource.value.AsLong();
  }
  return resources;
}

}  // namespace

// The initializer goes by position, so its order must be that of the struct's members. i_slot and
// i_building have the same type, and swapping them would still compile.
std::optional<ConstructionTraceData> ConstructionTraceData::GetData(const std::shared_ptr<IJob>& job) {
  const Json* data = Payload(job, UserJobConstant::BUILDING_CONSTRUCTION);
  if (!data) {
    return std::nullopt;
  }
  return ConstructionTraceData{(*data)["i_slot"].AsInt(), (*data)["i_building"].AsInt(),
                               (*data)["is_upgrade"].AsBool(), Resources((*data)["resource"]),
                               (*data)["queue"].AsText()};
}

// The slot, the building and the target building are all int32_t here; only their places in the
// initializer tell them apart.
std::optional<TransformTraceData> TransformTraceData::GetData(const std::shared_ptr<IJob>& job) {
  const Json* data = Payload(job, UserJobConstant::BUILDING_TRANSFORM);
  if (!data) {
    return std::nullopt;
  }
  return TransformTraceData{(*data)["i_slot"].AsInt(), (*data)["i_building"].AsInt(),
                            (*data)["is_transform"].AsBool(), (*data)["i_to_building"].AsInt(),
                            (*data)["queue"].AsText()};
}

// Three int32_t in a row: a new member belongs in the same place here and in the struct, or the
// values shift without a compile error.
std::optional<TrainTroopTraceData> TrainTroopTraceData::GetData(const std::shared_ptr<IJob>& job) {
  const Json* data = Payload(job, UserJobConstant::TRAIN_TROOP);
  if (!data) {
    return std::nullopt;
  }
  return TrainTroopTraceData{(*data)["i_troop"].AsInt(), (*data)["troop_count"].AsInt(),
                             (*data)["i_slot"].AsInt()};
}

// Unlike the number in count, the nested resource object goes through Resources and arrives as a
// map.
std::optional<ResourceCombineTraceData> ResourceCombineTraceData::GetData(const std::shared_ptr<IJob>& job) {
  const Json* data = Payload(job, UserJobConstant::RESOURCE_COMBINE);
  if (!data) {
    return std::nullopt;
  }
  return ResourceCombineTraceData{(*data)["i_resource"].AsInt(), (*data)["count"].AsInt(),
                                  (*data)["i_slot"].AsInt(), Resources((*data)["resource"])};
}

std::optional<ResearchTraceData> ResearchTraceData::GetData(const std::shared_ptr<IJob>& job) {
  const Json* data = Payload(job, UserJobConstant::RESEARCH);
  // The explicit std::optional gives both branches a common type; a bare struct beside
  // std::nullopt wouldn't compile.
  return data ? std::optional(ResearchTraceData{(*data)["i_research"].AsInt()}) : std::nullopt;
}

std::optional<ForgeEquipmentTraceData> ForgeEquipmentTraceData::GetData(const std::shared_ptr<IJob>& job) {
  const Json* data = Payload(job, UserJobConstant::FORGE_EQUIPMENT);
  return data ? std::optional(ForgeEquipmentTraceData{(*data)["i_equipment"].AsInt()}) : std::nullopt;
}

std::optional<HealTroopTraceData> HealTroopTraceData::GetData(const std::shared_ptr<IJob>& job) {
  const Json* data = Payload(job, UserJobConstant::HEALING_TROOPS);
  return data ? std::optional(HealTroopTraceData{(*data)["i_slot"].AsInt(), Resources((*data)["resource"])})
              : std::nullopt;
}

// The kind behind this type is RECOVER_CITY_STATE, so look for that constant when tracing where
// such jobs come from.
std::optional<WallFireTraceData> WallFireTraceData::GetData(const std::shared_ptr<IJob>& job) {
  const Json* data = Payload(job, UserJobConstant::RECOVER_CITY_STATE);
  return data ? std::optional(WallFireTraceData{(*data)["burning_speed"].AsInt()}) : std::nullopt;
}

std::optional<CityBuffTraceData> CityBuffTraceData::GetData(const std::shared_ptr<IJob>& job) {
  const Json* data = Payload(job, UserJobConstant::CITY_BUFF);
  return data ? std::optional(CityBuffTraceData{(*data)["fresher"].AsBool()}) : std::nullopt;
}

std::optional<BeastHealingTraceData> BeastHealingTraceData::GetData(const std::shared_ptr<IJob>& job) {
  const Json* data = Payload(job, UserJobConstant::BEAST_HEALING);
  return data ? std::optional(BeastHealingTraceData{(*data)["i_slot"].AsInt(), (*data)["i_beast"].AsInt()})
              : std::nullopt;
}

std::optional<FirstBeastTraceData> FirstBeastTraceData::GetData(const std::shared_ptr<IJob>& job) {
  const Json* data = Payload(job, UserJobConstant::FIRST_BEAST);
  return data ? std::optional(FirstBeastTraceData{(*data)["i_beast"].AsInt()}) : std::nullopt;
}

// The one reader whose kind comes from AllianceJobConstant. Payload compares only the number, so
// the job passed in should be one of the alliance's.
std::optional<AllianceTechTraceData> AllianceTechTraceData::GetData(const std::shared_ptr<IJob>& job) {
  const Json* data = Payload(job, AllianceJobConstant::ALLIANCE_TECH);
  if (!data) {
    return std::nullopt;
  }
  return AllianceTechTraceData{(*data)["i_research_group"].AsInt(), (*data)["i_research"].AsInt(),
                               (*data)["i_research_next"].AsInt()};
}
