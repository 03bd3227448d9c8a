// Counts, costs and requests of hospitals.
#include "game/features/buildings/heal/heal_module.h"

#include <cmath>

#include "base/json.h"
#include "data/city_constant.h"
#include "data/config/building_type.h"
#include "data/config/resources.h"
#include "data/config/troops.h"
#include "data/db/city_ext.h"
#include "data/db/city_tile.h"
#include "data/job.h"
#include "framework/core/event_manager.h"
#include "framework/core/n_logger.h"
#include "game/base/amounts_json.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/job_constant.h"
#include "game/base/module_catalogue.h"
#include "game/features/economy/benefits/benefit_module.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/hud/jobs/job_module.h"
#include "game/features/player/player_module.h"
#include "net/requests/city.h"

// Works out the counts, status, costs and diamond prices of the hospital and the recycling center,
// and sends their requests. A building type id is first turned into a heal type, which picks the
// unit table and the formulas. Costs take two steps: the Calculate methods add up plain config
// values for a selection, and the GetBenefit methods apply the player's benefits to the sums they
// are given. Changes of building rows are passed on as an event when the row's job is healing or
// repairing.
REGISTER_MODULE(HealModule, Wake::AtFirstScene);

namespace {

// Rounds up after the benefits are applied, so a fraction costs a whole unit: a base of 100 that
// comes down to 87.3 is charged as 88.
int64_t Raised(const char* calculation, int64_t base) {
  return static_cast<int64_t>(
      std::ceil(ModuleRefer::BenefitModule().GetValue(calculation, static_cast<double>(base))));
}

}  // namespace

// Units with nothing selected get no entry, so an empty result means that nothing is chosen.
Amounts ChosenUnits(const HealModule::Selection& units) {
  Amounts chosen;
  for (const auto& unit : units) {
    if (unit->selectedCount > 0) {
      chosen[unit->unitId] = unit->selectedCount;
    }
  }
  return chosen;
}

void HealModule::OnRegister() {
  BaseModule::OnRegister();
  DBRefer::CityTileDatabase().OnChanged.Add(To<&HealModule::OnHealJobChanged>(this));
}

void HealModule::OnRemove() {
  BaseModule::OnRemove();
  // Must name the same method and object as the Add in OnRegister, or the database would go on
  // calling this module after its removal.
  DBRefer::CityTileDatabase().OnChanged.Remove(To<&HealModule::OnHealJobChanged>(this));
}

// Any building other than these two gives Unknown. The methods below test for it before they trust
// a count or a job.
HealModule::HealType HealModule::TellHealType(int32_t i_building_type) const {
  const std::string type = ConfigRefer::BuildingTypeConfig().i2s(i_building_type);
  return type == CityConstant::HOSPITAL           ? HealType::Hospital
         : type == CityConstant::RECYCLING_CENTER ? HealType::RecyleCenter
                                                  : HealType::Unknown;
}

const OrderedMap<int32_t, HealUnits>& HealModule::HealUnitsDict(HealType type) const {
  // Static because the method returns a reference: the empty map has to outlive the call when
  // there is no city row.
  static const OrderedMap<int32_t, HealUnits> None;
  const auto& city = ModuleRefer::PlayerModule().CityExt();
  // Every type except Hospital gets the recycling table, even Unknown. Callers that start from a
  // building type must therefore rule out Unknown first, as SumOfUnits does.
  return !city ? None : type == HealType::Hospital ? city->GetHospitalTroops() : city->GetRecycleResources();
}

// The pointer to a member lets the totals and the units in treatment share one loop. For two
// entries with total 10 and healing 4, and total 5 and healing 0, it gives 15 or 4 depending on
// the field asked for.
int64_t HealModule::SumOfUnits(int32_t i_building_type, int64_t HealUnits::*count) const {
  const HealType type = TellHealType(i_building_type);
  if (type == HealType::Unknown) {
    NLogger::Error("[HospitalModule] building {0} is not a repair building", i_building_type);
    return 0;
  }
  int64_t sum = 0;
  for (const auto& [id, units] : HealUnitsDict(type)) {
    sum += units.*count;
  }
  return sum;
}

int64_t HealModule::GetTotalUnits(int32_t i_building_type) const {
  return SumOfUnits(i_building_type, &HealUnits::total);
}

int64_t HealModule::GetHealingUnits(int32_t i_building_type) const {
  return SumOfUnits(i_building_type, &HealUnits::healing);
}

// The total is tested first, so a building without units is Empty. With 15 units it is Working if
// 4 of them are being healed and Waiting if none are. A building of unknown type sums to 0 and so
// counts as Empty.
HealModule::Status HealModule::TellHealStatus(int32_t i_building_type) const {
  if (GetTotalUnits(i_building_type) <= 0) {
    return Status::Empty;
  }
  return GetHealingUnits(i_building_type) > 0 ? Status::Working : Status::Waiting;
}

int64_t HealModule::GetHealingJob(int32_t i_building_type) const {
  if (TellHealType(i_building_type) == HealType::Unknown) {
    NLogger::Error("[HospitalModule] building {0} is not a healing building", i_building_type);
    return 0;
  }
  // The first building of this type that has a job decides. A result of 0 means that no job is
  // running, since only ids above 0 are returned.
  for (const auto& building : DBRefer::CityTileDatabase().GetListByBuildingType(i_building_type, false)) {
    if (building->task_job_id > 0) {
      return building->task_job_id;
    }
  }
  return 0;
}

int64_t HealModule::GetFinalCapacity(int32_t i_building_type) const {
  const HealType type = TellHealType(i_building_type);
  const char* calculation = type == HealType::Hospital       ? "calc_healing_capacity"
                            : type == HealType::RecyleCenter ? "calc_recycling_capacity"
                                                             : nullptr;
  // The base is 0, so the whole capacity comes from benefits. Unlike the costs, it is rounded
  // down: 250.9 becomes 250.
  return calculation ? static_cast<int64_t>(ModuleRefer::BenefitModule().GetValue(calculation, 0)) : 0;
}

HealModule::Cost HealModule::CalculateHealCost(const Selection& units) const {
  Cost cost;
  for (const auto& unit : units) {
    // Units with nothing selected and units missing from the config both end up as null here and
    // are skipped, so they do not add to kinds either.
    const auto* troop = unit->selectedCount > 0 ? ConfigRefer::UnitStatsConfig().Find(unit->unitId) : nullptr;
    if (troop == nullptr) {
      continue;
    }
    // Adds to what earlier units have already put in for the same resource. Ten units at 5 each
    // add 50, and at 30 seconds each they add 300 seconds, a count of 10 and one kind.
    for (const auto& [resource, each] : troop->HealingResource) {
      cost.resources[resource] += each * unit->selectedCount;
    }
    cost.seconds += troop->HealingTime * unit->selectedCount;
    cost.count += unit->selectedCount;
    ++cost.kinds;
  }
  return cost;
}

// The counterpart for resources, where unitId is a resource id. Only time, count and kinds are
// filled, and cost.resources stays empty.
HealModule::Cost HealModule::CalculateRepairCost(const Selection& units) const {
  Cost cost;
  for (const auto& unit : units) {
    const auto* resource =
        unit->selectedCount > 0 ? ConfigRefer::ResourceMainConfig().Find(unit->unitId) : nullptr;
    if (resource != nullptr) {
      cost.seconds += resource->RecycleTime * unit->selectedCount;
      cost.count += unit->selectedCount;
      ++cost.kinds;
    }
  }
  return cost;
}

Amounts HealModule::GetBenefitHealResourceCost(const Amounts& costs) const {
  Amounts reduced;
  for (const auto& [resource, amount] : costs) {
    // Each resource is rounded up by itself, so two amounts of 10.2 and 5.1 become 11 and 6 and
    // not 16 together.
    reduced[resource] = Raised("calc_healing_resource_cost", amount);
  }
  return reduced;
}

int64_t HealModule::GetBenefitHealTimeCost(int64_t seconds) const {
  return Raised("calc_healing_time_cost", seconds);
}

int64_t HealModule::GetBenefitRepairTimeCost(int64_t seconds) const {
  return Raised("calc_recycling_time_cost", seconds);
}

// The price has two parts: diamonds for the resources the player lacks and diamonds for the time.
// If the first comes to 40 and the second to 25, the result is 65. For an unknown building type
// the time has no category, so only the first part is returned and the error is logged.
int64_t HealModule::GetInstantCost(int64_t seconds, int32_t i_building_type, const Amounts& costs) const {
  const int64_t missing =
      FormulaHelper::Resources2Diamond(ModuleRefer::ResourceModule().GetLackResources(costs));
  const HealType type = TellHealType(i_building_type);
  if (type == HealType::Unknown) {
    NLogger::Error("[HospitalModule] unknown hospital type");
    return missing;
  }
  return missing + FormulaHelper::Time2Diamond(static_cast<float>(seconds), type == HealType::Hospital
                                                                                ? TimeCategory::Heal
                                                                                : TimeCategory::Recycle);
}

// Takes the diamonds before the troops, while SendInstantHealTroops takes them after. Both
// requests are built in the order slot, troops, diamonds.
SentRequest HealModule::SendHealTroops(int64_t i_slot, int64_t diamond, const Amounts& troops,
                                       Lockable lockable) {
  return SendRequest(CityHealTroopParameter(i_slot, AmountsToJson(troops), diamond), lockable);
}

SentRequest HealModule::SendInstantHealTroops(int64_t i_slot, const Amounts& troops, int64_t diamond,
                                              Lockable lockable) {
  return SendRequest(CityHealTroopInstantParameter(i_slot, AmountsToJson(troops), diamond), lockable);
}

SentRequest HealModule::SendCancelHealTroops(int64_t i_slot, Lockable lockable) {
  return SendRequest(CityCancelHealingParameter(i_slot), lockable);
}

SentRequest HealModule::SendSpeedup(int64_t jobId, Lockable lockable) {
  // The price is looked up at the moment of sending, so callers pass only the job.
  return SendRequest(
      CitySpeedUpByDiamondParameter(jobId, ModuleRefer::JobModule().GetJobSpeedupDiamond(jobId)), lockable);
}

// The single unit is wrapped in a map of one entry because the request takes amounts as JSON. No
// slot is sent, unlike with healing and cancelling.
SentRequest HealModule::SendDismissHealUnits(int32_t troop, int64_t amount, Lockable lockable) {
  return SendRequest(CityDismissHospitalTroopParameter(AmountsToJson({{troop, amount}})), lockable);
}

SentRequest HealModule::SendRepairResource(int64_t i_slot, const Amounts& resources, Lockable lockable) {
  return SendRequest(CityRepairResourceParameter(i_slot, AmountsToJson(resources)), lockable);
}

SentRequest HealModule::SendInstantRepairResource(int64_t i_slot, const Amounts& resources, int64_t diamond,
                                                  Lockable lockable) {
  return SendRequest(CityRepairResourceByDiamondParameter(i_slot, AmountsToJson(resources), diamond),
                     lockable);
}

SentRequest HealModule::SendDiscardRepairUnits(int32_t resource, int64_t amount, Lockable lockable) {
  return SendRequest(CityDiscardRecycleResourceParameter(AmountsToJson({{resource, amount}})), lockable);
}

SentRequest HealModule::SendCancelRecycle(int64_t i_slot, Lockable lockable) {
  return SendRequest(CityCancelRepairingParameter(i_slot), lockable);
}

// Runs for a change of any building row, so the job's type has to be checked. A row for which no
// job is found raises nothing.
void HealModule::OnHealJobChanged(const std::shared_ptr<CityTileDatabaseCell>& row) {
  const auto job = ModuleRefer::JobModule().GetUserJob(row->task_job_id);
  if (job && (job->JobType() == UserJobConstant::HEALING_TROOPS ||
              job->JobType() == UserJobConstant::REPAIRING_RESOURCE)) {
    RaiseEvent(EventConstant::HEAL_JOB_CHANGED);
  }
}
