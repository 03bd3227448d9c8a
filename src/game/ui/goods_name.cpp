// Looks names up in the tables of items and resources.
#include "game/ui/goods_name.h"

#include "data/config/items.h"
#include "data/config/resources.h"

// Each lookup turns a missing row into an empty text, so callers need no null check, and the
// combined functions choose a table and pass the id on.
std::string GoodsName::OfItem(int32_t itemId) {
  const auto* item = ConfigRefer::ItemlistConfig().Find(itemId);
  return item ? item->LocName() : "";
}

std::string GoodsName::Colored(int32_t itemId) {
  const auto* item = ConfigRefer::ItemlistConfig().Find(itemId);
  return item ? item->LocColorName() : "";
}

std::string GoodsName::OfResource(int32_t resourceId) {
  const auto* resource = ConfigRefer::ResourceMainConfig().Find(resourceId);
  return resource ? resource->LocName() : "";
}

std::string GoodsName::Of(int32_t id) {
  return ConfigRefer::IsResource(id) ? OfResource(id) : OfItem(id);
}

// Decides by the resource's name, not by IsResource as Of does: any id whose resource name is
// empty is looked up among the items.
std::string GoodsName::ColoredOf(int32_t id) {
  const std::string resource = OfResource(id);
  return resource.empty() ? Colored(id) : resource;
}
