// Requests about equipment.
#include "game/features/equipment/equipment_module.h"

#include "data/db/city_tile.h"
#include "framework/service/service_manager.h"
#include "game/base/module_catalogue.h"
#include "game/features/player/player_module.h"
#include "net/requests/player.h"

REGISTER_MODULE(EquipmentModule);

void EquipmentModule::DoCollectEquipment() {
  const auto forge = DBRefer::CityTileDatabase().GetForge(ModuleRefer::PlayerModule().Uid());
  const auto pieces = forge ? forge->GetForgeInBuilding() : nullptr;
  if (pieces && !pieces->empty()) {
    ServiceManager::Instance().Send(std::make_shared<PlayerCollectEquipmentParameter>(forge->i_slot), {},
                                    pieces);
  }
}
