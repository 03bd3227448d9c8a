// Support knows a player by his account, and his kingdom as the server.
#include "game/features/player/support/customer_support_service.h"

#include "data/db/user_info.h"
#include "game/base/module_refer.h"
#include "game/features/player/player_module.h"
#include "game/features/player/support/customer_support_module.h"
#include "sdk/device/outside_kits.h"

// The result says whether there is a kit, not whether its screen really came up.
bool CustomerSupportService::ShowConversation(const std::string& userName, const std::string& userId,
                                              const std::string& serverId) {
  const auto kit = CustomerSupportKit::Current();
  if (kit) {
    kit->ShowConversation(userName, userId, serverId, "1");
  }
  return kit != nullptr;
}

// SetRead comes first and raises the event on which the unread mark is drawn anew. Without a row
// for the player the && stops before lord is dereferenced, and the result is false, as it is
// without a kit.
bool CustomerSupportService::ShowConversationOfPlayer() {
  ModuleRefer::CustomerSupportModule().SetRead();
  const auto& lord = ModuleRefer::PlayerModule().UserInfo();
  return lord && ShowConversation(lord->name, std::to_string(lord->kvid), std::to_string(lord->kid));
}

bool CustomerSupportService::ShowFAQs() {
  const auto kit = CustomerSupportKit::Current();
  if (kit) {
    kit->ShowFAQs();
  }
  return kit != nullptr;
}
