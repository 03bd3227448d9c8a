// Starts the stories of heroes at their hall or at their mine.
#pragma once

#include "game/base/module_refer.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/hero/hero_module.h"
#include "support/story.h"

class HeroStory : public Story {
 protected:
  Driver& AtHall(std::string_view button) { return player.Tap("citybuilding_hero_altar").Tap(button); }
  Driver& AtMine() { return player.Tap("citybuilding_beast_mine").Tap("city_builiding_beast_mine"); }

  static int64_t Amount(const std::string& resource) {
    return ModuleRefer::ResourceModule().GetResourceAmount(resource);
  }
};
