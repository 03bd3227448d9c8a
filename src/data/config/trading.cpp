// Goods, prices and rewards of the trading post and of alliance trade.
#include "data/config/trading.h"

#include "data/config/items.h"
#include "data/config/resources.h"

// Looks up the goods, slot prices and first-kill rewards of the trading post, and names what is
// traded. The searches walk the tables on each call; a miss shows as null, zero, an empty list or
// no value, depending on the method.
std::optional<Reward> TradingPostConfigConfig::GetKillMonsterReward(int32_t i_npc_monster) const {
  for (const TradingPostConfigConfigCell* site : Rows()) {
    // A site without rewards is passed over, so a later site with the same monster can still
    // answer.
    if (site->MonsterInit != i_npc_monster || site->FirstKillReward.empty()) continue;
    // Only the first entry of the list is reported.
    const auto& [item, count] = site->FirstKillReward.front();
    return Reward{item, count};
  }
  return std::nullopt;
}

// A slot number without a row costs 0.
int64_t TradingPostSlotPriceConfig::GetPrice(int32_t number) const {
  const auto* row =
      First([number](const TradingPostSlotPriceConfigCell& slot) { return slot.Number == number; });
  return row ? row->Price : 0;
}

std::vector<TradingPostCategory_2ConfigCell*> TradingPostCategory_2Config::GetListByGroup(
    int32_t category1Id) const {
  return All([=](const TradingPostCategory_2ConfigCell& row) { return row.ParentCategory == category1Id; });
}

TradingPostItemConfigCell* TradingPostItemConfig::GetByItemId(int32_t itemId) const {
  return First([itemId](const TradingPostItemConfigCell& row) { return row.ItemId == itemId; });
}

TradingPostResourceConfigCell* TradingPostResourceConfig::GetByResourceId(int32_t resourceId) const {
  return First(
      [resourceId](const TradingPostResourceConfigCell& row) { return row.ResourceId == resourceId; });
}

// Only items bring their colour; a resource gives its plain name, and a missing link an empty
// text.
std::string TradingMainConfigCell::LocColorName() const {
  if (IsItem()) {
    const ItemlistConfigCell* item = Item2Cell();
    return item ? item->LocColorName() : "";
  }
  const ResourceMainConfigCell* resource = Resource2Cell();
  return resource ? resource->LocName() : "";
}
