/*
 * Sends the requests that collect trained troops or combined resources from the building in a
 * slot. Each goes through its feature's module, together with the object to lock and a sender made
 * for that slot.
 */
#include "game/features/city/city_collect.h"

#include "data/db/city_tile.h"
#include "game/base/module_refer.h"
#include "game/features/city/city_senders.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/military/training/training_module.h"

ServiceResult CityCollect::Troops(int32_t slot, const Ref<engine::RectTransform>& lockable) {
  const auto building = DBRefer::CityTileDatabase().GetBySlotId(slot);
  const auto troops = building ? building->GetInBuilding() : nullptr;
  // An empty slot, a building that holds no troops and an empty list all end here, before any
  // request is sent.
  if (!troops || troops->empty()) {
    return ServiceResult::Ignored;
  }
  return ModuleRefer::TrainingModule().SendCollectTroopRequest(slot, lockable,
                                                               CollectTroopSender{slot, *troops});
}

ServiceResult CityCollect::CombinedResource(int32_t slot, const Ref<engine::RectTransform>& lockable) {
  return ModuleRefer::ResourceModule().SendCollectCombineResourceRequest(slot, lockable,
                                                                         CollectCombinedResourceSender{slot});
}
