// VaultModule: asks for the player's deposit. The windows read its row.
#include "data/db/row_time.h"
#include "framework/core/module_manager.h"
#include "framework/core/server_time.h"
#include "framework/service/send_request.h"
#include "game/base/module_catalogue.h"
#include "game/features/economy/vault/parameters.h"
#include "net/requests/vault.h"

class VaultModule : public BaseModule {
 public:
  void GetValutInfo() const { SendRequest(VaultGetInfoParameter()); }
};
REGISTER_MODULE(VaultModule, Wake::BeforeFirstData);

int64_t VaultItemInfo::DepositePassTimeInSeconds() const {
  return ServerTime::Now() - StartDepositeTime;
}

int64_t VaultItemInfo::DepositeLeftTimeInSeconds() const {
  return RowTime::Until(EndDepositeTime);
}

float VaultItemInfo::Progress() const {
  const int64_t term = DepositeMaxTimeInSeconds();
  return term > 0 ? static_cast<float>(DepositePassTimeInSeconds()) / static_cast<float>(term) : 1.f;
}
