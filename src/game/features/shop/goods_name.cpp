// Looks an id up among items and resources.
#include "game/features/shop/goods_name.h"

#include "data/config/items.h"
#include "data/config/resources.h"

// Turns an id into a display name, trying resources before items, so an id in both tables gets the
// resource's; BatchName appends "×" and the count.
std::string GoodsName(int32_t id) {
  if (const auto* resource = ConfigRefer::ResourceMainConfig().Find(id)) {
    return resource->LocName();
  }
  const auto* item = ConfigRefer::ItemlistConfig().Find(id);
  return item ? item->LocColorName() : "";
}

std::string BatchName(int32_t id, int64_t batchSize) {
  return GoodsName(id) + "×" + std::to_string(batchSize);
}
