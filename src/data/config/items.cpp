// Items by kind, by building and by buff.
#include "data/config/items.h"

#include "data/config/building_type.h"
#include "data/config/city_buff.h"
#include "framework/core/n_logger.h"
#include "util/localization/i18n.h"
#include "util/localization/quality_color.h"

// Answers questions about single items and finds items by type, by building or by city buff. Most
// lookups scan the rows on each call, while the items of a buff are remembered in a cache that the
// table owns.
std::string ItemlistConfigCell::LocColorName() const {
  return Utils::GetQualityColoredText(Quality, LocName());
}

RoundOffType ItemlistConfigCell::GetSpeedItemRoundOffType() const {
  // Para1 is compared as text, so only exactly "1" cuts the fraction off; other values round up.
  return Para1 == "1" ? RoundOffType::TRUNC_MANTISSA : RoundOffType::ROUND_UP;
}

bool ItemlistConfigCell::IsAllianceSpeedUp() const {
  // The mark in Para2 counts only for building and research speedups.
  return (Type == "building_speedup" || Type == "research_speedup") && Para2 == "disable_with_quest";
}

std::vector<ItemlistConfigCell*> ItemlistConfig::FilterItems(const std::string& itemType) const {
  return All([&](const ItemlistConfigCell& row) { return row.Type == itemType; });
}

ItemlistConfigCell* ItemlistConfig::GetResourceBoostItem(int32_t i_building_type) const {
  const std::string building = ConfigRefer::BuildingTypeConfig().i2s(i_building_type);
  // Four buildings have a boost, each with its own item type. The number is turned into its name
  // first, so the choice does not hang on the numbering.
  const std::string kind = building == "ammo_plant"       ? "ammoboost"
                           : building == "energy_plant"   ? "energyboost"
                           : building == "material_plant" ? "materialboost"
                           : building == "house"          ? "goldboost"
                                                          : "";
  ItemlistConfigCell* item = First([&](const ItemlistConfigCell& row) { return row.Type == kind; });
  if (!item)
    NLogger::Warn("[ItemlistConfig] boost item config not found, building type {0}", i_building_type);
  // Can be null, after the warning; callers have to check.
  return item;
}

const std::vector<ItemlistConfigCell*>& ItemlistConfig::GetItemsByBuffId(int32_t buffMainId) const {
  // The entry is made before the search, so a buff without items is remembered as an empty list
  // and the rows are not scanned again for it.
  const auto [place, isNew] = _buff2ItemsCache.try_emplace(buffMainId);
  if (isNew) {
    const CityBuffMainConfig& buffs = ConfigRefer::CityBuffMainConfig();
    for (ItemlistConfigCell* item : Rows()) {
      if (item->Type != "city_buff") continue;
      // Para1 names the buff by its key while the caller gives its number, so the buff's row has
      // to be found to compare the two.
      const CityBuffMainConfigCell* buff = buffs.Find(item->Para1);
      if (buff && buff->InternalId == buffMainId) place->second.push_back(item);
    }
  }
  return place->second;
}

std::string ItemlistConfig::GetShopForBuyItem(int32_t itemId) const {
  const ItemlistConfigCell* item = Find(itemId);
  // An unknown item gives the same empty text as an item without a shop of its own.
  return item ? item->GotoSpecificShop : "";
}
