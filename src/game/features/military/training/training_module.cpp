// A unit has a troop class, the class has a unit type, and each type is trained in one type of building.
#include "game/features/military/training/training_module.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "base/json.h"
#include "data/config/benefits.h"
#include "data/config/building_type.h"
#include "data/config/buildings.h"
#include "data/config/troops.h"
#include "data/db/city_ext.h"
#include "data/db/city_tile.h"
#include "data/db/user_job.h"
#include "framework/core/event_manager.h"
#include "framework/core/sound_manager.h"
#include "framework/service/send_request.h"
#include "game/base/amounts_json.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_catalogue.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/city/city_senders.h"
#include "game/features/economy/benefits/benefit_module.h"
#include "game/features/economy/resources/formula_helper.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/hud/jobs/job_module.h"
#include "game/features/hud/jobs/job_trace_data.h"
#include "game/features/military/parade/parade_ground_module.h"
#include "game/features/player/player_module.h"
#include "game/ui/sound_when_done.h"
#include "net/requests/city.h"

// Answers questions about training from the configuration tables, the city's database rows and the
// benefit calculations, and sends the requests that change something. The queries keep no results,
// so each call reads the present state. Raw costs and times pass through BenefitOf before they are
// rounded. A training request carries a TrainTroopSender, which comes back with the response and
// tells OnTrained what to do; OnCollected relies in the same way on data that its caller hands in.
// OnRegister has to run first, since it connects both handlers.
REGISTER_MODULE(TrainingModule);

namespace {

// Gives null as soon as one link is missing, also for a null unit. A non-null result therefore
// proves that the unit exists, which GetUnitRequireBuilding and IsUnlocked count on when they read
// unit->ReqBuildingLevel.
const UnitTypeConfigCell* TypeOf(const UnitStatsConfigCell* unit) {
  const auto* troopClass = unit ? unit->TroopClass2Cell() : nullptr;
  return troopClass ? troopClass->ParentType2Cell() : nullptr;
}

double BenefitOf(const char* calculation, double base) {
  return ModuleRefer::BenefitModule().GetValue(calculation, base);
}

}  // namespace

void TrainingModule::OnRegister() {
  Listen().Success<CityTrainTroopParameter>(&TrainingModule::OnTrained);
  Listen().Success<CityCollectTroopParameter>(&TrainingModule::OnCollected);
}

UnitTypeConfigCell* TrainingModule::GetBuildingTrainUnitType(int32_t buildingInternalId) const {
  const auto* level = ConfigRefer::BuildingsConfig().Find(buildingInternalId);
  if (level == nullptr) {
    return nullptr;
  }
  // The id names one level of a building, and the match goes through level->Type, so levels that
  // share a Type train the same unit type. If several unit types name that building, the first in
  // the table wins.
  const auto types = ConfigRefer::UnitTypeConfig().All(
      [level](const auto& type) { return type.BuildingType == level->Type; });
  return types.empty() ? nullptr : types.front();
}

std::vector<UnitStatsConfigCell*> TrainingModule::GetAllUnitStatsConfigCellWithUnitType(
    int32_t unitTypeInternalId) const {
  return ConfigRefer::UnitStatsConfig().All(
      [unitTypeInternalId](const auto& unit) { return unit.UnitParentType() == unitTypeInternalId; });
}

BuildingsConfigCell* TrainingModule::GetUnitRequireBuilding(int32_t unitInternalId) const {
  const auto* unit = ConfigRefer::UnitStatsConfig().Find(unitInternalId);
  const auto* type = TypeOf(unit);
  return type ? ConfigRefer::BuildingsConfig().GetBy(type->BuildingType, unit->ReqBuildingLevel) : nullptr;
}

// Compares with the highest level that the city has of this building type, not with the building
// whose window is open. If level 10 is required, a highest level of 9 keeps the unit locked and 10
// opens it.
bool TrainingModule::IsUnlocked(int32_t unitInternalId) const {
  const auto* unit = ConfigRefer::UnitStatsConfig().Find(unitInternalId);
  const auto* type = TypeOf(unit);
  return type != nullptr &&
         DBRefer::CityTileDatabase().GetMaxLevelOf(type->BuildingType) >= unit->ReqBuildingLevel;
}

int64_t TrainingModule::GetCurrentOwnUnitCount(int32_t unitInternalId) const {
  const auto& city = ModuleRefer::PlayerModule().CityExt();
  return city ? city->GetTotalTroopCount(unitInternalId) : 0;
}

int64_t TrainingModule::GetUnitCountInCity(int32_t unitInternalId) const {
  const auto& city = ModuleRefer::PlayerModule().CityExt();
  return city ? city->GetCityTroopCount(unitInternalId) : 0;
}

int64_t TrainingModule::GetCurrentResourceCount(int32_t resourceInternalId) const {
  return ModuleRefer::ResourceModule().GetResourceAmount(resourceInternalId);
}

// Multiplies before the benefit and rounds up once for the whole batch. If benefits leave 90
// percent, 7 units at 3 each cost 18.9, so 19; rounding each unit first would give 7 * 3 = 21.
int64_t TrainingModule::GetTrainResourceCost(int64_t value, int64_t count) const {
  return static_cast<int64_t>(
      std::ceil(BenefitOf("calc_training_resource_cost", static_cast<double>(value * count))));
}

// The two ids only have to exist. They are not passed to the calculation, so the capacity is the
// same for each known unit and building, and 0 means that something is missing from the tables.
int32_t TrainingModule::GetMaxTrainingCountPertime(int32_t buildingInternalId, int32_t unitInternalId) const {
  const auto* unit = ConfigRefer::UnitStatsConfig().Find(unitInternalId);
  const bool isKnown = unit != nullptr && unit->TroopClass2Cell() != nullptr &&
                       ConfigRefer::BuildingsConfig().Find(buildingInternalId) != nullptr &&
                       ConfigRefer::BenefitsConfig().Find("prop_training_capacity_base_value") != nullptr;
  return isKnown ? static_cast<int32_t>(BenefitOf("calc_training_capacity", 0)) : 0;
}

int32_t TrainingModule::GetMaxTrainingCountWithCurrentResource(int32_t unitInternalId) const {
  // Stays at the largest int32 for an unknown unit or one whose resources cost nothing, so a
  // caller has to cap the result, as the training panel does with the capacity per batch.
  int32_t count = std::numeric_limits<int32_t>::max();
  const auto* unit = ConfigRefer::UnitStatsConfig().Find(unitInternalId);
  if (unit == nullptr) {
    return count;
  }
  for (const auto& [resource, amount] : unit->TrainingResource) {
    const double price = std::ceil(BenefitOf("calc_training_resource_cost", amount));
    // A price that benefits bring down to 0 sets no limit, and skipping it avoids a division by
    // zero.
    if (price > 0) {
      const auto owned = static_cast<double>(GetCurrentResourceCount(resource));
      // The scarcest resource decides: 1000 owned at a price of 30 gives 33.3, cut to 33. The
      // minimum is taken as a double, so a huge quotient is capped before the cast to int32.
      count = static_cast<int32_t>(std::min<double>(count, owned / price));
    }
  }
  return count;
}

int64_t TrainingModule::GetTrainingCostTimeOld(int32_t unitInternalId, int64_t count) const {
  const auto* unit = ConfigRefer::UnitStatsConfig().Find(unitInternalId);
  return unit ? static_cast<int64_t>(
                    BenefitOf("calc_training_time_cost", static_cast<double>(unit->TrainingTime * count)))
              : 0;
}

int64_t TrainingModule::GetUnitTrainingCostTime(int32_t unitInternalId) const {
  return GetTrainingCostTimeOld(unitInternalId, 1);
}

/// A kingdom that lost power in its war trains faster, but only as many troops as make up for the loss.
int64_t TrainingModule::GetTrainingCostTime(int32_t unitInternalId, int64_t count) const {
  const auto* unit = ConfigRefer::UnitStatsConfig().Find(unitInternalId);
  auto& cities = DBRefer::CityExtDatabase();
  const int64_t lost = cities.GetLostPower(ModuleRefer::PlayerModule().Uid());
  if (unit == nullptr || lost <= 0 || unit->BattlePower <= 0) {
    return GetTrainingCostTimeOld(unitInternalId, count);
  }
  // Rounds up, so a unit that is needed only in part still counts as covered: 1000 lost power at 3
  // per unit gives 333.3, hence 334 units.
  const auto covered =
      static_cast<int64_t>(std::ceil(static_cast<float>(lost) / static_cast<float>(unit->BattlePower)));
  if (covered >= count) {
    return GetTrainingCostTimeOld(unitInternalId, count);
  }
  const int64_t fast = GetUnitTrainingCostTime(unitInternalId);
  // The flag sits in the shared city database and changes what the same lookup returns. The fast
  // time must be read before it is set, and it must be cleared straight after, or later
  // calculations would ignore the lost power too.
  cities.SetIgnorLostPower(true);
  const int64_t usual = GetUnitTrainingCostTime(unitInternalId);
  cities.SetIgnorLostPower(false);
  // With 334 covered units, a batch of 500 at 8 fast and 10 usual seconds takes 334 * 8 + 166 * 10
  // = 4332 seconds.
  return fast * covered + usual * (count - covered);
}

int64_t TrainingModule::GetInstantTrainCost(int32_t unitInternalId, int64_t count) const {
  return FormulaHelper::Time2Diamond(static_cast<float>(GetTrainingCostTime(unitInternalId, count)),
                                     TimeCategory::Train);
}

// Looks only at the building's job id. GetTrainingInfoByBuildingSlotId asks for more, namely a
// readable job and a known unit, so it can return false while this returns true.
bool TrainingModule::IsUnderTraining(int32_t slotId) const {
  const auto building = DBRefer::CityTileDatabase().GetBySlotId(slotId);
  return building && building->task_job_id != 0;
}

bool TrainingModule::IsOnTraining(int32_t slotId, int32_t unitInternalId) const {
  TrainingInfo info;
  return GetTrainingInfoByBuildingSlotId(slotId, info) && info.unitInternalId == unitInternalId;
}

bool TrainingModule::GetTrainingInfoByBuildingSlotId(int32_t buildingSlotId, TrainingInfo& info) const {
  // Emptied first, so a caller that ignores the result finds unit 0 and not the batch of an
  // earlier call.
  info = {};
  const auto building = DBRefer::CityTileDatabase().GetBySlotId(buildingSlotId);
  const auto job = building && building->task_job_id != 0
                       ? ModuleRefer::JobModule().GetUserJob(building->task_job_id)
                       : nullptr;
  const auto trace = TrainTroopTraceData::GetData(job);
  if (!trace || ConfigRefer::UnitStatsConfig().Find(trace->i_troop) == nullptr) {
    return false;
  }
  info = {trace->i_troop, trace->troop_count, job->EndTimestamp(),
          job->EndTimestamp() - job->StartTimestamp(), building->task_job_id};
  return true;
}

// An unknown type or a missing building gives false. Besides having neither kind of job, the
// building must hold no troops: a batch that still waits inside to be collected also blocks
// training.
bool TrainingModule::CanTrain(const std::string& s_unit_type) const {
  const auto* type = ConfigRefer::UnitTypeConfig().Find(s_unit_type);
  const auto building = type ? DBRefer::CityTileDatabase().GetByBuildingType(type->BuildingType) : nullptr;
  if (!building || building->task_job_id != 0 || building->job_id != 0) {
    return false;
  }
  const auto waiting = building->GetInBuilding();
  return !waiting || waiting->empty();
}

SentRequest TrainingModule::SendTrainRequest(int32_t unitInternalId, int64_t count, int32_t slotId,
                                             int64_t diamond, bool instant, Lockable lockable) {
  // The sender's values follow the field order of TrainTroopSender. Slot and unit are both
  // int32_t, so swapping them would still compile and send the animation to the wrong place.
  return PlayWhenDone(PrefabPathConstant::SFX_TROOP_TRAINING_START,
                      SendRequest(CityTrainTroopParameter(unitInternalId, count, slotId, diamond, instant),
                                  lockable, TrainTroopSender{instant, slotId, unitInternalId, count}));
}

// For the sound and the animation in OnCollected, userData must hold a CollectTroopSender; with
// other contents the request is sent just the same, but the handler does nothing.
ServiceResult TrainingModule::SendCollectTroopRequest(int64_t slotId, Lockable lockable, std::any userData) {
  return SendRequest(CityCollectTroopParameter(slotId), lockable, std::move(userData)).Result();
}

SentRequest TrainingModule::SendCancelTrainingRequest(int64_t slotId, Lockable lockable) {
  return SendRequest(CityCancelTrainParameter(slotId), lockable);
}

SentRequest TrainingModule::SendSpeedUpRequest(int64_t jobId, int64_t diamond, Lockable lockable) {
  return SendRequest(CitySpeedUpByDiamondParameter(jobId, diamond), lockable);
}

SentRequest TrainingModule::SendDismissRequest(int32_t unitInternalId, int64_t count, Lockable lockable) {
  return SendRequest(CityDismissTroopParameter(AmountsToJson({{unitInternalId, count}})), lockable);
}

// Instant training leaves no batch to wait for, so the new troops walk to the parade ground at
// once. An ordinary batch only raises the event. A response without a TrainTroopSender is passed
// over.
void TrainingModule::OnTrained(const BaseServiceResponse& response) {
  const auto* sender = response.UserDataAs<TrainTroopSender>();
  if (sender == nullptr) {
    return;
  }
  if (sender->instant) {
    ModuleRefer::ParadeGroundModule().PlayGotoParadeGroudAnimation(sender->i_slot,
                                                                   {{sender->i_unit, sender->amount}});
  } else {
    RaiseEvent(EventConstant::CLOSE_TRAIN_UI);
  }
}

void TrainingModule::OnCollected(const BaseServiceResponse& response) {
  if (const auto* sender = response.UserDataAs<CollectTroopSender>()) {
    // The building is needed only for the name of the sound, so the troops still walk off when its
    // row is gone.
    if (const auto building = DBRefer::CityTileDatabase().GetBySlotId(sender->i_slot)) {
      SoundManager::Instance().Create(
          "sfx_harvest_" + ConfigRefer::BuildingTypeConfig().i2s(building->i_building_type), nullptr);
    }
    ModuleRefer::ParadeGroundModule().PlayGotoParadeGroudAnimation(sender->i_slot, sender->troops);
  }
}
