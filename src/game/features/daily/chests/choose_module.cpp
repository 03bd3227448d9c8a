// Looks for an item among the picks.
#include "game/features/daily/chests/choose_module.h"

#include "data/config/lottery.h"
#include "game/base/module_catalogue.h"

REGISTER_MODULE(ChooseModule);

bool ChooseModule::ContainsItem(int32_t item) const {
  return std::ranges::count(selected_list, item, &ChooseChestMainConfigCell::Item) > 0;
}
