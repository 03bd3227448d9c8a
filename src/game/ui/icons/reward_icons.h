// Icons of rewards, as lists of them are shown.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "data/config/records.h"
#include "game/ui/base_icon.h"

namespace RewardIcons {

using Icons = std::vector<std::shared_ptr<BaseIcon::BaseIconData>>;

// All show how many there are.
std::shared_ptr<BaseIcon::BaseIconData> Item(int32_t id, int64_t count);
std::shared_ptr<BaseIcon::BaseIconData> Resource(int32_t id, int64_t count);
/// Something that may come. A piece of a collection that is still closed is locked, and says so instead of
/// its tips.
std::shared_ptr<BaseIcon::BaseIconData> Chance(int32_t id, const std::string& count);

void AddItems(Icons& icons, const std::vector<Reward>& rewards);
void AddResources(Icons& icons, const std::vector<Reward>& rewards);

}  // namespace RewardIcons
