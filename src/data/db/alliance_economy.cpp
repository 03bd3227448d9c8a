// The goods of an alliance's store.
#include "data/db/alliance_economy.h"

std::vector<std::shared_ptr<AllianceStoreDatabaseCell>> AllianceStoreDatabase::GetAllianceGoods(
    int64_t allianceId) const {
  return All(
      [allianceId](const AllianceStoreDatabaseCell& goods) { return goods.alliance_id == allianceId; });
}
