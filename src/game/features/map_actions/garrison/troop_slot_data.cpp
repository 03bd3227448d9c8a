/*
 * Keeps the march of one garrison slot and derives from its owner what the player may do with it:
 * recall his own, send another's back if he is allowed to, or just look.
 */
#include "game/features/map_actions/garrison/troop_slot_data.h"

#include "framework/core/n_logger.h"
#include "game/base/module_refer.h"
#include "game/features/player/player_module.h"

void TroopSlotData::Clear() {
  Take(nullptr);
  _status = TroopSlotStatus::None;
}

void TroopSlotData::SetMarch(std::shared_ptr<MarchDatabaseCell> march) {
  // Comes first, as the status is derived from _cell.
  Take(std::move(march));
  const PlayerModule& player = ModuleRefer::PlayerModule();
  if (!_cell) {
    NLogger::LogChannel("GuardTroops", "set march fail. cell is null.");
    _status = TroopSlotStatus::Empty;
  } else if (_cell->uid == player.Uid()) {
    _status = TroopSlotStatus::Self;
  } else {
    _status = player.CanRepatriateOther(_cell->uid) ? TroopSlotStatus::Repatriate : TroopSlotStatus::Other;
  }
}
