// Icons of what the dungeon may bring.
#pragma once

#include <vector>

#include "framework/ui/kit/part_list.h"
#include "game/ui/base_icon.h"

/// Items of the dungeon, ordinary ones and resources, by their ids and with their names.
inline void ShowPossibleRewards(PartList& icons, const std::vector<int32_t>& ids) {
  icons.Clear();
  for (const int32_t id : ids) {
    const auto icon = std::make_shared<BaseIcon::BeastDungeonItemIconData>();
    icon->ItemId = id;
    icon->IsShowName = true;
    icons.Add<BaseIcon>().FeedData(icon);
  }
}
