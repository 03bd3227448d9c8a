/*
 * Reads what a slot shows from the march it holds, and keeps the unit list from its first reading
 * until Take() replaces the march and drops that list.
 */
#include "game/features/march/march_slot.h"

#include "data/db/user_info.h"

std::shared_ptr<UserInfoDatabaseCell> MarchSlot::userInfo() const {
  return _cell ? DBRefer::UserInfoDatabase().FindCell(_cell->uid) : nullptr;
}

const std::vector<MarchUnitInfo>& MarchSlot::GetMarchDetail() {
  if (!_marchDetail) {
    _marchDetail =
        (_cell ? _cell->GetMarchUnitInfoList() : std::nullopt).value_or(std::vector<MarchUnitInfo>());
  }
  return *_marchDetail;
}

void MarchSlot::Take(std::shared_ptr<MarchDatabaseCell> march) {
  _cell = std::move(march);
  _marchDetail.reset();
}
