/*
 * Turns rewards into icon data that shows an amount, one by one or by adding whole lists to the
 * caller's. Items are looked up and may give null, while resources always give an icon.
 */
#include "game/ui/icons/reward_icons.h"

#include "data/config/items.h"
#include "game/ui/messages.h"

std::shared_ptr<BaseIcon::BaseIconData> RewardIcons::Item(int32_t id, int64_t count) {
  return BaseIconDataUtils::CreateItemIconData(id, count, true, false);
}

std::shared_ptr<BaseIcon::BaseIconData> RewardIcons::Resource(int32_t id, int64_t count) {
  const auto icon = std::make_shared<BaseIcon::ResourceIconData>();
  icon->ItemId = id;
  icon->ItemCount = count;
  icon->IsShowCount = true;
  return icon;
}

std::shared_ptr<BaseIcon::BaseIconData> RewardIcons::Chance(int32_t id, const std::string& count) {
  const auto icon = std::make_shared<BaseIcon::ItemIconData>();
  icon->ItemId = id;
  icon->IsShowCount = icon->IsShowCustomCount = icon->CanLock = true;
  icon->CustomCount = count;
  // The filter is stored in the icon itself, so it holds a weak pointer; a shared one would keep
  // the icon alive for ever.
  icon->TipsFilter = [weak = std::weak_ptr(icon)] {
    const auto shown = weak.lock();
    const bool isLocked = shown && shown->Locked();
    if (isLocked) Toast("toast_collection_system_unlock_tip");
    return !isLocked;
  };
  return icon;
}

void RewardIcons::AddItems(Icons& icons, const std::vector<Reward>& rewards) {
  for (const Reward& reward : rewards) {
    // An item without a valid row gives null and is skipped, so the list can be shorter than the
    // rewards.
    if (auto icon = Item(reward.i_id, reward.num)) icons.push_back(std::move(icon));
  }
}

void RewardIcons::AddResources(Icons& icons, const std::vector<Reward>& rewards) {
  for (const Reward& reward : rewards) icons.push_back(Resource(reward.i_id, reward.num));
}
