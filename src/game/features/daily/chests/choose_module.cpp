// Looks for an item among the picks, and tells of results.
#include "game/features/daily/chests/choose_module.h"

#include "data/config/lottery.h"
#include "game/base/module_catalogue.h"
#include "game/features/shop/fly_in.h"

REGISTER_MODULE(ChooseModule);

bool ChooseModule::ContainsItem(int32_t item) const {
  return std::ranges::count(selected_list, item, &ChooseChestMainConfigCell::Item) > 0;
}

void ChooseModule::Tell(Amounts reward) {
  if (!reward.empty()) {
    Listen().After(0, [reward = std::move(reward)] { FlyIn({reward}); });  // a window may just be closing
  }
}
