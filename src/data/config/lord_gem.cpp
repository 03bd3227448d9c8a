// A gem's item, and the gems of the handbook.
#include "data/config/lord_gem.h"

#include "base/parse_number.h"
#include "data/config/items.h"

// Lists the gems marked for the handbook and leads from a gem to its item. The link is the gem's
// Id, which read as a number is the item's number.
std::vector<LordGemMainConfigCell*> LordGemMainConfig::GetLordGemShowInHandbook() const {
  return All([](const LordGemMainConfigCell& gem) { return gem.IsHandbook == 1; });
}

int32_t LordGemMainConfigCell::GetItemID() const {
  return ParseInt(Id);
}

ItemlistConfigCell* LordGemMainConfigCell::GetItem() const {
  return ConfigRefer::ItemlistConfig().Find(GetItemID());
}
