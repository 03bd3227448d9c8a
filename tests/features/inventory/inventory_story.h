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

  /// The icon of an item or a resource in a grid.
  static std::string IconOf(const std::string& id) { return id + "/p_item_frame"; }
};
