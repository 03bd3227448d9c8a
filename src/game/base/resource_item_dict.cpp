// The tables tell resources from items.
#include "game/base/resource_item_dict.h"

#include "data/config/items.h"
#include "data/config/resources.h"

// Looks the id up among the resources first and among the items only if that fails, so an id
// present in both tables counts as a resource. An unknown id leaves both tallies unchanged.
bool ResourceItemDict::Add(int32_t internalId, int64_t count) {
  const bool isResource = ConfigRefer::ResourceMainConfig().Find(internalId);
  if (!isResource && !ConfigRefer::ItemlistConfig().Find(internalId)) {
    return false;
  }
  (isResource ? resourcesDict : itemsDict)[internalId] += count;
  return true;
}
