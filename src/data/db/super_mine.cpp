// Guards, gatherers and the two timers of a super mine.
#include "data/db/super_mine.h"

#include "data/db/json_columns.h"
#include "data/db/row_time.h"

namespace {

float ShareLeft(int64_t left, int32_t whole) {
  // A span of 0 gives 0 instead of a division by zero.
  return whole > 0 ? static_cast<float>(left) / static_cast<float>(whole) : 0.0f;
}

}  // namespace

void SuperMineDatabaseCell::UpdateTroops() {
  _guardTroops = JsonColumn::FromObject<MarchesByUid>(troops);
  _gatherTroops = JsonColumn::FromObject<MarchesByUid>(gatherer_troops);
}

int64_t SuperMineDatabaseCell::GetRemainGatherTime() const {
  // The gathering clock runs only while the mine is owned: started at 1000 with 600 to go, it has
  // 400 left at 1200. Without an owner the stored rest stands still.
  return IsOwned() ? RowTime::Until(start_gather_time + remain_gather_time) : remain_gather_time;
}

int64_t SuperMineDatabaseCell::GetRemainIdleTime() const {
  // The reverse of gathering: idle time runs down only while nobody owns the mine.
  return IsOwned() ? remain_idle_time : RowTime::Until(start_idle_time + remain_idle_time);
}

int64_t SuperMineDatabaseCell::GetRemainGatherElapsedTime() const {
  return std::clamp<int64_t>(ServerTime::Now() - start_gather_time, 0, GetTotalGatherTime());
}

float SuperMineDatabaseCell::GetGatherTimeProgress() const {
  // Falls from 1 to 0 as time runs out. While the clock stands still both numbers are the same, so
  // it stays at 1.
  return ShareLeft(GetRemainGatherTime(), remain_gather_time);
}
float SuperMineDatabaseCell::GetIdleTimeProgress() const {
  return ShareLeft(GetRemainIdleTime(), remain_idle_time);
}

std::shared_ptr<SuperMineDatabaseCell> SuperMineDatabase::GetSuperMineDatabaseCell(int64_t allianceId) const {
  return First(
      [allianceId](const SuperMineDatabaseCell& mine) { return mine.owner_alliance_id == allianceId; });
}
