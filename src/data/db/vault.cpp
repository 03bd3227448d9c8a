#include "data/db/vault.h"

#include "framework/core/server_time.h"

int64_t UserVaultDatabaseCell::GetNextWithDrawDelta() const {
  return std::max<int64_t>(0, expire_time - ServerTime::Instance().ServerTimestampInSeconds());
}
