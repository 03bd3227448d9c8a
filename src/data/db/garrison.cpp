// Counts a garrison through the march database.
#include "data/db/garrison.h"

#include "data/db/march.h"

int64_t CountGarrisonTroops(const MarchesByUid& garrison) {
  int64_t sum = 0;
  for (const auto& [uid, marchId] : garrison)
    if (const auto march = DBRefer::MarchDatabase().GetMarch(marchId)) sum += march->GetTroopCount();
  return sum;
}
