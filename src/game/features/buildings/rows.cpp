// Members of this feature's table and database rows that need the game's modules.
#include <cmath>

#include "data/config/building_badge.h"
#include "data/config/building_type.h"
#include "data/config/buildings.h"
#include "data/config/next_building.h"
#include "data/config/resources.h"
#include "data/config/rural.h"
#include "data/db/city_ext.h"
#include "data/db/city_tile.h"
#include "game/base/module_refer.h"
#include "game/base/resource_constant.h"
#include "game/features/beast/beast_module.h"
#include "game/features/buildings/badges/building_badge_module.h"
#include "game/features/buildings/buildings_module.h"
#include "game/features/buildings/heal/heal_module.h"
#include "game/features/city/city_utils.h"
#include "game/features/economy/benefits/benefit_module.h"
#include "game/features/economy/research/research_module.h"
#include "game/features/economy/resources/formula_helper.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/hud/jobs/job_module.h"
#include "game/features/hud/jobs/job_trace_data.h"
#include "game/features/inventory/items/single_item_use_module.h"
#include "game/features/player/player_module.h"

namespace {

/// The benefit calculation of what buildings cost in a resource; null when benefits don't change it.
const char* CostCalculation(const ResourceMainConfigCell& resource) {
  // The four ids are tested before the type, so one of these resources keeps its own calculation
  // even if its type is composite_resource. A resource that matches neither way yields null, which
  // GetCost takes as "leave the amount alone".
  if (resource.Id == ResourceConstant::GOLD) return "calc_building_gold_cost";
  if (resource.Id == ResourceConstant::ENERGY) return "calc_building_energy_cost";
  if (resource.Id == ResourceConstant::MATERIAL) return "calc_building_material_cost";
  if (resource.Id == ResourceConstant::AMMO) return "calc_building_ammo_cost";
  return resource.Type == "composite_resource" ? "calc_building_composite_resource_cost" : nullptr;
}

}  // namespace

// Locked is the plain opposite of what the badge module says about drawing this badge, so the rule
// itself is kept there.
bool BuildingBadgeMainConfigCell::IsLocked() const {
  return !ModuleRefer::BuildingBadgeModule().IsBadgeDrawingUnlock(*this);
}

// Having exactly the needed amount is enough: with 200 needed, 200 passes and 199 doesn't.
bool BuildingBadgeMainConfigCell::HasExpToNextLevel() const {
  return ModuleRefer::BuildingBadgeModule().GetBadgeExpAmount() >= GetExpToNextLevel();
}

// The result stays a double and isn't rounded here, so a benefit can leave a fraction. Without a
// calculation for the resource, the base value comes back unchanged.
double BuildingsConfigCell::GetCost(const ResourceMainConfigCell& cell, int64_t baseValue) {
  const auto base = static_cast<double>(baseValue);
  const char* calculation = CostCalculation(cell);
  return calculation ? ModuleRefer::BenefitModule().GetValue(calculation, base) : base;
}

int64_t BuildingsConfigCell::FixedBuildTime() const {
  const double seconds = ModuleRefer::BenefitModule().GetValue("calc_building_time_cost", BuildTime);
  // A part of a second counts as a whole one, and no building takes less than one second: 10.2
  // becomes 11, and 0 becomes 1.
  return std::max<int64_t>(1, static_cast<int64_t>(std::ceil(seconds)));
}

// Adds up three prices in diamonds: the build time beyond the free seconds, the resources the
// player lacks and the shop items the player lacks. With 400 seconds to build and 300 free, 100
// seconds are priced. What the player already owns adds nothing, because only the lacking amounts
// are converted.
int64_t BuildingsConfigCell::InstantDiamond() const {
  const auto free = static_cast<int64_t>(ModuleRefer::JobModule().BuildingFreeSppedupTime());
  return FormulaHelper::Time2Diamond(static_cast<float>(FixedBuildTime() - free),
                                     TimeCategory::Construction) +
         FormulaHelper::Resources2Diamond(
             ModuleRefer::ResourceModule().GetLackResources(FixedResourceCost())) +
         FormulaHelper::ShopItems2Diamond(ModuleRefer::SingleItemUseModule().GetLackShopItems(ReqShop));
}

bool BuildingsConfigCell::CheckBuildingConditions() const {
  // An empty list of requirements passes. An id with no config row fails the whole check, so a
  // building with a broken requirement can't be begun.
  return std::ranges::all_of(ReqBuilding, [](int32_t id) {
    const BuildingsConfigCell* building = ConfigRefer::BuildingsConfig().Find(id);
    return building &&
           ModuleRefer::BuildingsModule().AnyBuildingsReachedLevel(building->Type, building->Level);
  });
}

bool BuildingsConfigCell::CheckResearcheConditions() const {
  return std::ranges::all_of(ReqResearch,
                             [](int32_t id) { return ModuleRefer::ResearchModule().IsLearn(id); });
}

// Compares with the cost after benefits, the same one InstantDiamond uses, so both agree on what
// is lacking. Owning exactly the cost is enough.
bool BuildingsConfigCell::CheckResourceConditions() const {
  return std::ranges::all_of(FixedResourceCost(), [](const auto& cost) {
    return ModuleRefer::ResourceModule().GetResourceAmount(cost.first) >= cost.second;
  });
}

// All five kinds of requirement must hold, and the checks stop at the first that fails. Whether
// the builders are free is a separate question, answered by IsFreeForBuilders.
bool NextBuilding::CanBegin(const BuildingsConfigCell& level) {
  return level.CheckBuildingConditions() && level.CheckResearcheConditions() &&
         level.CheckResourceConditions() && level.CheckIapItemConditions() && level.CheckShopItemConditions();
}

// Two limits apply together: an open, empty slot in the type's zone, and a count of such buildings
// still below its maximum.
bool NextBuilding::HasRoomFor(const BuildingTypeConfigCell& type) {
  return ConfigRefer::RuralSlotConfig().HasFreeSlot(type.CityZone) &&
         !ModuleRefer::BuildingsModule().IsBuildingsNumMax(type.InternalId);
}

bool NextBuilding::IsFreeForBuilders(const CityTileDatabaseCell& building) {
  // A task job keeps other buildings busy but not a basic resource building. With job_id 0 and
  // task_job_id 7, only the latter can be free. The extra job comes last, so the modules behind it
  // are asked only when the row's own fields allow it.
  return !building.IsLocked() && building.job_id == 0 &&
         (building.task_job_id == 0 || building.IsBasicResource()) && building.GetExtraJob() == 0;
}

bool RuralSlotConfig::HasFreeSlot(int32_t i_slot_type) const {
  return std::ranges::any_of(GetSlotsListByType(i_slot_type), [](const RuralSlotConfigCell* slot) {
    // A slot counts when its area is open and the player has no tile row for it. Empty slots in
    // areas still closed are passed over.
    return CityUtils::IsAreaOpen(slot->SlotGroup) &&
           !DBRefer::CityTileDatabase().GetBySlotId(slot->InternalId);
  });
}

bool RuralSlotGroupConfigCell::IsLevelSatisfied() const {
  return ModuleRefer::PlayerModule().StrongholdLevel() >= LevelReq;
}

// A player without a city row gets an empty map, so callers can loop over the result without a
// check.
OrderedMap<int32_t, BuffData> CityExtDatabase::GetMyBuffDatas() const {
  const auto city = FindCell(ModuleRefer::PlayerModule().Uid());
  return city ? city->GetBuffDatas() : OrderedMap<int32_t, BuffData>();
}

bool CityTileDatabaseCell::CanSpeedup(const std::string& upType) const {
  JobModule& jobs = ModuleRefer::JobModule();
  // The building's own job goes before its task job. An id counts only if the job module still
  // knows it, so an id left in the row after its job is gone is treated as no job.
  const int64_t running = jobs.GetUserJob(job_id) ? job_id : jobs.GetUserJob(task_job_id) ? task_job_id : 0;
  if (running == 0) return false;
  const std::string items = jobs.GetSpeedupItemType(running);
  // An empty upType asks whether any kind of speedup item fits the running job. Otherwise the kind
  // must match exactly.
  return upType.empty() ? !items.empty() : items == upType;
}

bool CityTileDatabaseCell::CanUnlock() const {
  return ModuleRefer::PlayerModule().StrongholdLevel() >=
         ConfigRefer::PresetsConfig().GetBuildingUnlockLevel(i_slot);
}

// Finds work that isn't written in the tile's row but is known to another module, chosen by the
// type name. Zero means there is none. The lookups never pass the slot, so two hospitals of one
// type get the same answer.
int64_t CityTileDatabaseCell::GetExtraJob() const {
  const std::string type = TypeName();
  if (type == "university") {
    const auto research = ModuleRefer::ResearchModule().GetJob();
    return research ? research->JobId() : 0;
  }
  if (type == "hospital" || type == "recycling_centre")
    return ModuleRefer::HealModule().GetHealingJob(i_building_type);
  return type == "dinosaur_center" ? ModuleRefer::BeastModule().GetFirstBeastJobId() : 0;
}

// The key is the current player's uid together with the slot, so another player's building in the
// same slot is never returned.
std::shared_ptr<CityTileDatabaseCell> CityTileDatabase::GetBySlotId(int32_t i_slot_id) const {
  return FindCell(ModuleRefer::PlayerModule().Uid(), i_slot_id);
}

CityTileDatabase::RowList CityTileDatabase::GetListByBuildingType(int32_t i_building_type,
                                                                  bool includeTransforming) const {
  const int64_t player = ModuleRefer::PlayerModule().Uid();
  // Follows the tile's job to its transformation data and on to the target building's type. If any
  // link is missing, the answer is no, so a job of another kind doesn't count.
  const auto isBecoming = [=](const CityTileDatabaseCell& tile) {
    const auto transformation = TransformTraceData::GetData(ModuleRefer::JobModule().GetUserJob(tile.job_id));
    const BuildingsConfigCell* target =
        transformation ? ConfigRefer::BuildingsConfig().Find(transformation->i_to_building) : nullptr;
    return target && target->Type == i_building_type;
  };
  return All([&](const CityTileDatabaseCell& tile) {
    // The job is looked up only for tiles whose present type differs and only on request. A tile
    // of type 3 turning into type 5 is listed for 3 in either case, and for 5 only with
    // includeTransforming.
    return tile.uid == player &&
           (tile.i_building_type == i_building_type || (includeTransforming && isBecoming(tile)));
  });
}
