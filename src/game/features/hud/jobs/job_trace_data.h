// What each kind of job adds to it:
//
//   if (const auto research = ResearchTraceData::GetData(job)) Show(research->i_research);
//
// GetData gives nothing for no job, for a job of another kind and for one that adds nothing.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "base/ordered_map.h"

// Plain value types that hold typed copies of a job's JSON payload, one struct for each kind of
// job that is read. A caller passes a job to the static GetData of the struct it expects and gets
// a filled copy or nothing. The copies own their data and stay valid after the job is gone. They
// are filled by position in the .cpp, so the order of the members is part of the contract. IJob is
// only passed by shared_ptr here, so a forward declaration is enough.
class IJob;

struct ConstructionTraceData {
  int32_t i_slot = 0;
  int32_t i_building = 0;
  bool is_upgrade = false;
  // Amounts by the number that names the resource in the payload; the amounts have 64 bits, the
  // keys 32.
  OrderedMap<int32_t, int64_t> resource;
  std::string queue;  // "free" or "pay": the builder

  static std::optional<ConstructionTraceData> GetData(const std::shared_ptr<IJob>& job);
};

struct TransformTraceData {
  int32_t i_slot = 0;
  int32_t i_building = 0;
  bool is_transform = false;
  // Has the same type as i_building, which is why its place after is_transform matters to the
  // initializer.
  int32_t i_to_building = 0;
  std::string queue;

  static std::optional<TransformTraceData> GetData(const std::shared_ptr<IJob>& job);
};

struct TrainTroopTraceData {
  int32_t i_troop = 0;
  int32_t troop_count = 0;
  int32_t i_slot = 0;

  static std::optional<TrainTroopTraceData> GetData(const std::shared_ptr<IJob>& job);
};

struct ResourceCombineTraceData {
  int32_t i_resource = 0;
  int32_t count = 0;
  int32_t i_slot = 0;
  // Read from a nested object, as in ConstructionTraceData.
  OrderedMap<int32_t, int64_t> resource;

  static std::optional<ResourceCombineTraceData> GetData(const std::shared_ptr<IJob>& job);
};

struct ResearchTraceData {
  int32_t i_research = 0;

  static std::optional<ResearchTraceData> GetData(const std::shared_ptr<IJob>& job);
};

struct ForgeEquipmentTraceData {
  int32_t i_equipment = 0;

  static std::optional<ForgeEquipmentTraceData> GetData(const std::shared_ptr<IJob>& job);
};

struct HealTroopTraceData {
  int32_t i_slot = 0;
  OrderedMap<int32_t, int64_t> resource;

  static std::optional<HealTroopTraceData> GetData(const std::shared_ptr<IJob>& job);
};

struct WallFireTraceData {
  // A whole number: the payload is read with AsInt.
  int32_t burning_speed = 0;

  static std::optional<WallFireTraceData> GetData(const std::shared_ptr<IJob>& job);
};

struct CityBuffTraceData {
  bool fresher = false;

  static std::optional<CityBuffTraceData> GetData(const std::shared_ptr<IJob>& job);
};

struct BeastHealingTraceData {
  int32_t i_slot = 0;
  int32_t i_beast = 0;

  static std::optional<BeastHealingTraceData> GetData(const std::shared_ptr<IJob>& job);
};

struct FirstBeastTraceData {
  int32_t i_beast = 0;

  static std::optional<FirstBeastTraceData> GetData(const std::shared_ptr<IJob>& job);
};

struct AllianceTechTraceData {
  int32_t i_research_group = 0;
  int32_t i_research = 0;
  int32_t i_research_next = 0;

  static std::optional<AllianceTechTraceData> GetData(const std::shared_ptr<IJob>& job);
};
