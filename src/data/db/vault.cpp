// When a deposit can be taken out.
#include "data/db/vault.h"

#include "data/db/row_time.h"

int64_t UserVaultDatabaseCell::GetNextWithDrawDelta() const {
  return RowTime::Until(expire_time);
}
