#include "data/db/super_mine.h"

#include "framework/core/data_utils.h"
#include "framework/core/server_time.h"

namespace {

int64_t Now() { return ServerTime::Instance().ServerTimestampInSeconds(); }

OrderedMap<int64_t, int64_t> ReadMarches(const Json& column) {
  return column.IsObject() ? DataUtils::ToObject<OrderedMap<int64_t, int64_t>>(column)
                           : OrderedMap<int64_t, int64_t>();
}

float Share(int64_t left, int32_t whole) {
  return whole > 0 ? static_cast<float>(left) / static_cast<float>(whole) : 0.0f;
}

}  // namespace

void SuperMineDatabaseCell::UpdateTroops() {
  _guardTroops = ReadMarches(troops);
  _gatherTroops = ReadMarches(gatherer_troops);
}

int64_t SuperMineDatabaseCell::GetRemainGatherTime() const {
  return IsOwned() ? std::max<int64_t>(0, start_gather_time + remain_gather_time - Now()) : remain_gather_time;
}

int64_t SuperMineDatabaseCell::GetRemainIdleTime() const {
  return IsOwned() ? remain_idle_time : std::max<int64_t>(0, start_idle_time + remain_idle_time - Now());
}

int64_t SuperMineDatabaseCell::GetRemainGatherElapsedTime() const {
  return std::clamp<int64_t>(Now() - start_gather_time, 0, GetTotalGatherTime());
}

float SuperMineDatabaseCell::GetGatherTimeProgress() const { return Share(GetRemainGatherTime(), remain_gather_time); }
float SuperMineDatabaseCell::GetIdleTimeProgress() const { return Share(GetRemainIdleTime(), remain_idle_time); }

std::shared_ptr<SuperMineDatabaseCell> SuperMineDatabase::GetSuperMineDatabaseCell(int64_t allianceId) const {
  return First([allianceId](const SuperMineDatabaseCell& mine) { return mine.owner_alliance_id == allianceId; });
}
