#include "support/story.h"

#include "data/config/items.h"
#include "data/db/package.h"
#include "game/base/module_refer.h"
#include "game/driver/recovery.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/guidance/tutorial/newbie_module.h"
#include "game/features/player/player_module.h"

void Story::CheckRecovery() {
  if (ModuleRefer::NewbieModule().IsRunning()) {  // which has rows of its own
    return;
  }
  server.Faults("[]");
  server.Control("gate", Json::Object({{"action", "drop"}, {"uid", Uid()}}));  // brings what was missed
  player.TolerateErrors(true);
  for (const std::string& trouble : LastingTrouble(player)) {
    ADD_FAILURE() << "has not recovered: " << trouble;
  }
}

int64_t Story::Uid() {
  return ModuleRefer::PlayerModule().Uid();
}

int64_t Story::Diamonds() {
  return ModuleRefer::ResourceModule().Diamond();
}

int32_t Story::ItemId(const std::string& item) {
  return ConfigRefer::ItemlistConfig().s2i(item);
}

int64_t Story::Owned(const std::string& item) {
  return DBRefer::PackageDatabase().GetUserItemCount(ItemId(item));
}

void Story::Own(const std::string& item, int64_t count) {
  player.Put("package", Json::Object({{"uid", Uid()}, {"i_item", ItemId(item)}, {"quantity", count}}));
}
