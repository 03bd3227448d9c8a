// What the beasts' stories share. The seasoned player's beasts are those of content/features/beast/tables.
#pragma once

#include "data/config/items.h"
#include "game/base/module_refer.h"
#include "game/features/beast/beast_lookups.h"
#include "game/features/economy/resources/resource_module.h"
#include "support/story.h"

using namespace std::chrono_literals;

class BeastStory : public Story {
 protected:
  // Takes the button's name without its common prefix: "info" taps city_building_beast_info.
  Driver& AtAltar(const std::string& button) {
    return player.TapBuilding("dinosaur_center").Tap("city_building_beast_" + button);
  }
  Driver& OpenDetail(const std::string& name) { return AtAltar("info").Tap("p_btn_card[" + name + "]"); }

  // The player must own a beast of this kind, for the result of Own is dereferenced at once. Tests
  // call this anew after each change.
  static BeastDatabaseCell& Beast(const std::string& kind) {
    return *Beasts::Own(ConfigRefer::BeastConfig().s2i("beast_" + kind));
  }
};
