// Received gifts that come without their receiver.
#include "data/db/alliance_gift.h"

#include "game/base/module_refer.h"
#include "game/features/player/player_module.h"

void AllianceIapGiftReceivedDatabaseCell::FillMissingParams() {
  uid = ModuleRefer::PlayerModule().Uid();
}
