// VaultModule: asks for the player's deposit, and shows what it has brought. The windows read its row.
#include "data/db/row_time.h"
#include "framework/core/module_manager.h"
#include "framework/core/server_time.h"
#include "framework/core/sound_manager.h"
#include "framework/service/send_request.h"
#include "game/base/module_catalogue.h"
#include "game/base/prefab_path_constant.h"
#include "game/base/resource_constant.h"
#include "game/features/economy/vault/parameters.h"
#include "game/features/hud/hud_item_collection_mediator.h"
#include "net/requests/vault.h"

// Requests the vault's data, and shows the diamonds gained when a withdrawal succeeds for an
// expired deposit. The time arithmetic of VaultItemInfo also lives here, measured against the
// server's clock rather than the device's.
class VaultModule : public BaseModule {
 public:
  void GetValutInfo() const { SendRequest(VaultGetInfoParameter()); }
  void OnRegister() override { Listen().Success<VaultWithdrawalParameter>(&VaultModule::ShowGains); }

 private:
  void ShowGains(const BaseServiceResponse& response) {
    // Other successful withdrawals, such as early ones, show no gains and play no sound.
    if (response.payload["is_expire"].AsInt() == 1) {
      HudItemCollectionParameter gains;
      gains.AddResource(ResourceConstant::DIAMOND, response.payload["diamond"].AsLong());
      Open<HudItemCollectionMediator>(std::move(gains));
      SoundManager::Instance().PlayUI(PrefabPathConstant::SFX_DIAMOND_REWARD);
    }
  }
};
REGISTER_MODULE(VaultModule, Wake::BeforeFirstData);

int64_t VaultItemInfo::DepositePassTimeInSeconds() const {
  // A plain difference: negative before the start and larger than the term after the end.
  return ServerTime::Now() - StartDepositeTime;
}

int64_t VaultItemInfo::DepositeLeftTimeInSeconds() const {
  return RowTime::Until(EndDepositeTime);
}

float VaultItemInfo::Progress() const {
  const int64_t term = DepositeMaxTimeInSeconds();
  // With 3 of 10 days over this gives 0.3. A term of zero or less counts as complete, which also
  // avoids a division by zero. The share isn't limited here, so it passes 1 after the end.
  return term > 0 ? static_cast<float>(DepositePassTimeInSeconds()) / static_cast<float>(term) : 1.f;
}
