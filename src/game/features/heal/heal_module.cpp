// Jobs of hospitals.
#include "game/features/heal/heal_module.h"

#include "data/config/building_type.h"
#include "data/db/city_tile.h"
#include "framework/core/n_logger.h"
#include "game/base/city_constant.h"
#include "game/base/module_catalogue.h"

// Registers the module and finds the job of a healing building by going through the city tiles of
// its type.
REGISTER_MODULE(HealModule);

int64_t HealModule::GetHealingJob(int32_t i_building_type) const {
  const std::string type = ConfigRefer::BuildingTypeConfig().i2s(i_building_type);
  if (type != CityConstant::HOSPITAL && type != CityConstant::RECYCLING_CENTER) {
    NLogger::Error("[HospitalModule] building {0} is not a healing building", i_building_type);
    return 0;
  }
  for (const auto& building : DBRefer::CityTileDatabase().GetListByBuildingType(i_building_type, false)) {
    // The first tile with a job above 0 decides: for jobs 0, 7 and 9 the result is 7.
    if (building->task_job_id > 0) {
      return building->task_job_id;
    }
  }
  return 0;
}
