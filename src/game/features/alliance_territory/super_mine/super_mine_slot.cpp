/*
 * Keeps one march in one place of a mine and derives from it the status, the times and the amount
 * gathered. SetGuard and SetGather both go through Occupy, which takes the march first and then
 * works out whose it is; Clear makes the place free again. The amount is a stored figure plus rate
 * times elapsed time, so the stored figure has to be refreshed when the march's resources change.
 */
#include "game/features/alliance_territory/super_mine/super_mine_slot.h"

#include <cmath>
#include <limits>

#include "data/db/user_info.h"
#include "framework/core/n_logger.h"
#include "framework/core/server_time.h"
#include "game/base/module_refer.h"
#include "game/features/player/player_module.h"

void SuperMineSlotData::Clear(bool forGuard) {
  Take(nullptr);
  _resourceNum = 0;
  status = Status::None;
  isGuard = forGuard;
}

bool SuperMineSlotData::SetGuard(std::shared_ptr<MarchDatabaseCell> march) {
  return Occupy(std::move(march), true);
}

bool SuperMineSlotData::SetGather(std::shared_ptr<MarchDatabaseCell> march) {
  return Occupy(std::move(march), false);
}

bool SuperMineSlotData::Occupy(std::shared_ptr<MarchDatabaseCell> march, bool asGuard) {
  // A null march leaves the former march, status and kind as they were. To free a place, call
  // Clear.
  if (!march) {
    NLogger::WarnChannel("SuperMine", "set guard march fail. cell is null.");
    return false;
  }
  // Has to come before IsMySlot and RefreshResources, which both read the march now held.
  Take(std::move(march));
  isGuard = asGuard;
  const bool isOwn = IsMySlot();
  status = asGuard ? (isOwn ? Status::MineGuard : Status::AllianceGuard)
                   : (isOwn ? Status::MineGather : Status::AllianceGather);
  RefreshResources();
  return isOwn;
}

bool SuperMineSlotData::IsMySlot() const {
  return _cell && _cell->uid == ModuleRefer::PlayerModule().Uid();
}

int64_t SuperMineSlotData::uid() const {
  // Gives 0 whenever there is no user info, whereas IsMySlot compares the uid in the march itself.
  const auto user = userInfo();
  return user ? user->uid : 0;
}

int64_t SuperMineSlotData::GetMarchTotalTime() const {
  // A free place has the longest possible total time, not 0, though its elapsed and remaining
  // times are 0.
  return _cell ? _cell->end_time - _cell->start_time : std::numeric_limits<int64_t>::max();
}

int64_t SuperMineSlotData::GetMarchRemainTime() const {
  if (!_cell) return 0;
  const int64_t now = ServerTime::Now();
  // A march that should have ended is logged, and the result is held at 0: an end of 100 at time
  // 103 gives 0, not -3.
  if (_cell->end_time < now) {
    NLogger::Warn("[Warn]march end time < server time:{0} - {1}", _cell->end_time, now);
  }
  return std::max<int64_t>(0, _cell->end_time - now);
}

int64_t SuperMineSlotData::GetGatherResult() const {
  if (!_cell) return 0;
  // Rounded down to whole units: 100 stored, 0.5 a second and 61 seconds elapsed make 130.5, shown
  // as 130.
  return static_cast<int64_t>(std::floor(static_cast<double>(_resourceNum) +
                                         GetGatherSpeed() * static_cast<double>(GetMarchElapsedTime())));
}

void SuperMineSlotData::RefreshResources() {
  if (_cell) _resourceNum = _cell->resources[std::to_string(_resourceId)].AsLong();
}

std::string SuperMineSlotData::ToString() const {
  // Indexed by the status value, so the order must follow the enum exactly; a new status needs its
  // name at the same position.
  static constexpr const char* names[] = {"None",          "UniqueGather",   "EmptyGather",
                                          "MineGather",    "UniqueGuard",    "EmptyGuard",
                                          "AllianceGuard", "AllianceGather", "MineGuard"};
  return names[static_cast<size_t>(status)];
}
