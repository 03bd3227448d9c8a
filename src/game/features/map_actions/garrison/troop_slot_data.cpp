#include "game/features/map_actions/garrison/troop_slot_data.h"

#include "data/db/user_info.h"
#include "framework/core/n_logger.h"
#include "game/base/module_refer.h"
#include "game/features/player/player_module.h"

void TroopSlotData::Clear() {
  _cell = nullptr;
  _marchDetail.reset();
  _status = TroopSlotStatus::None;
}

void TroopSlotData::SetMarch(std::shared_ptr<MarchDatabaseCell> march) {
  _cell = std::move(march);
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

std::shared_ptr<UserInfoDatabaseCell> TroopSlotData::userInfo() const {
  return _cell ? DBRefer::UserInfoDatabase().FindCell(_cell->uid) : nullptr;
}

std::string TroopSlotData::displayTroopCount() const {
  return std::to_string(_cell ? _cell->TroopsCount() : 0);
}

const std::vector<MarchUnitInfo>& TroopSlotData::GetMarchDetail() {
  if (!_marchDetail) {
    _marchDetail =
        (_cell ? _cell->GetMarchUnitInfoList() : std::nullopt).value_or(std::vector<MarchUnitInfo>());
  }
  return *_marchDetail;
}
