// What the stories of the bag, the talents and the collections share.
#pragma once

#include "data/config/items.h"
#include "data/db/package.h"
#include "game/base/module_refer.h"
#include "game/features/player/player_module.h"
#include "support/story.h"

class InventoryStory : public Story {
 protected:
  using Story::Story;

  static int64_t Uid() { return ModuleRefer::PlayerModule().Uid(); }
  static int32_t Item(const std::string& id) { return ConfigRefer::ItemlistConfig().s2i(id); }
  static int64_t Owned(const std::string& item) {
    return DBRefer::PackageDatabase().GetUserItemCount(Item(item));
  }
  void Own(const std::string& item, int64_t count) {
    player.Put("package", Json::Object({{"uid", Uid()}, {"i_item", Item(item)}, {"quantity", count}}));
  }
  /// The icon of an item or a resource in a grid.
  static std::string IconOf(const std::string& id) { return id + "/p_item_frame"; }
};
