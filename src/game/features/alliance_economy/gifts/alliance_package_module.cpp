// Counts the player's alliance gifts.
#include "game/features/alliance_economy/gifts/alliance_package_module.h"

#include "data/db/alliance_gift.h"
#include "game/base/module_catalogue.h"

REGISTER_MODULE(AlliancePackageModule);

int32_t AlliancePackageModule::GetRedPoint() const {
  return static_cast<int32_t>(DBRefer::AllianceIapGiftReceivedDatabase().Count());
}

int32_t AlliancePackageModule::GetYellowPoint() const {
  return static_cast<int32_t>(DBRefer::AllianceIapGiftCanSendDatabase().Count());
}
