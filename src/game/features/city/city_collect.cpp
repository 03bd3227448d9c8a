#include "game/features/city/city_collect.h"

#include "data/config/building_type.h"
#include "data/db/city_tile.h"
#include "framework/core/sound_manager.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/city/city_senders.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/military/training/training_module.h"

ServiceResult CityCollect::Troops(int32_t slot, const Ref<engine::RectTransform>& lockable) {
  const auto building = DBRefer::CityTileDatabase().GetBySlotId(slot);
  const auto troops = building ? building->GetInBuilding() : nullptr;
  if (!troops || troops->empty()) {
    return ServiceResult::Ignored;
  }
  const ServiceResult result = ModuleRefer::TrainingModule().SendCollectTroopRequest(
      slot, lockable, CollectTroopSender{slot, *troops});
  SoundManager::Instance().Create(
      "sfx_harvest_" + ConfigRefer::BuildingTypeConfig().i2s(building->i_building_type), nullptr);
  return result;
}

ServiceResult CityCollect::CombinedResource(int32_t slot, const Ref<engine::RectTransform>& lockable) {
  const ServiceResult result = ModuleRefer::ResourceModule().SendCollectCombineResourceRequest(
      slot, lockable, CollectCombinedResourceSender{slot});
  SoundManager::Instance().PlayUI(PrefabPathConstant::SFX_CITY_COLLECT_CONSTRUCTION_PLANT);
  return result;
}
