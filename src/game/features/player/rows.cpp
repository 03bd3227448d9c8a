// Members of this feature's table and database rows that need the game's modules.
#include "data/config/equipment.h"
#include "data/db/user_info.h"
#include "game/base/economy_events.h"
#include "game/base/module_refer.h"
#include "game/features/player/player_module.h"

void UserInfoDatabaseCell::RaiseSuitEvent(int32_t equipped, int32_t count, bool isAdd) const {
  if (uid != ModuleRefer::PlayerModule().Uid()) return;
  SuitMarqueeEvent event(SuitMarqueeEvent::CHANGE_SUIT);
  event.suit_count = count;
  event.equip_config = ConfigRefer::EquipmentMainConfig().Find(equipped);
  event.isAdd = isAdd;
  RaiseEvent(event);
}
