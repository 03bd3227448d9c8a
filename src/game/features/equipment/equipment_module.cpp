// Requests about equipment.
#include "game/features/equipment/equipment_module.h"

#include "data/config/equipment.h"
#include "data/db/city_tile.h"
#include "data/db/lord.h"
#include "data/db/user_info.h"
#include "framework/service/service_manager.h"
#include "game/base/module_catalogue.h"
#include "game/features/player/player_module.h"
#include "net/requests/player.h"

REGISTER_MODULE(EquipmentModule);

std::shared_ptr<CityTileDatabaseCell> EquipmentModule::CityTile() const {
  return DBRefer::CityTileDatabase().GetForge(ModuleRefer::PlayerModule().Uid());
}

bool EquipmentModule::HaveCanUseByType(SlotType type) const {
  const auto& lord = ModuleRefer::PlayerModule().UserInfo();
  const auto fits = [&](const UserEquipmentDatabaseCell& owned) {
    const auto* line = owned.EquipmentGroupConfig();
    const auto* piece = ConfigRefer::EquipmentMainConfig().Find(static_cast<int32_t>(owned.i_equipment));
    return owned.uid == lord->uid && line && piece && line->Position == static_cast<int32_t>(type) &&
           piece->EquipLevelReq <= lord->level;
  };
  return lord && !DBRefer::UserEquipmentDatabase().All(fits).empty();
}

bool EquipmentModule::HaveCollectionEquipment() const {
  const auto forge = CityTile();
  const auto pieces = forge ? forge->GetForgeInBuilding() : nullptr;
  return pieces && !pieces->empty();
}

void EquipmentModule::DoCollectEquipment() {
  const auto forge = CityTile();
  const auto pieces = forge ? forge->GetForgeInBuilding() : nullptr;
  if (pieces && !pieces->empty()) {
    ServiceManager::Instance().Send(std::make_shared<PlayerCollectEquipmentParameter>(forge->i_slot), {},
                                    pieces);
  }
}
