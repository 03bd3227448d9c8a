// Opens the HUD's window of flying gains.
#include "game/features/shop/fly_in.h"

#include "game/features/hud/hud_item_collection_mediator.h"

// Puts a single reward into a parameter of the same kind as the overloads below, so all three end
// in one window.
void FlyIn(int32_t goodsId, int64_t amount) {
  HudItemCollectionParameter gains;
  gains.AddReward(goodsId, amount);
  Open<HudItemCollectionMediator>(std::move(gains));
}

void FlyIn(const std::vector<Reward>& rewards) {
  HudItemCollectionParameter gains;
  gains.AddRewards(rewards);
  Open<HudItemCollectionMediator>(std::move(gains));
}

// Gathers the parts first, so several amounts appear together instead of opening a window for
// each.
void FlyIn(std::initializer_list<Amounts> rewards) {
  HudItemCollectionParameter gains;
  for (const Amounts& part : rewards) {
    gains.AddRewards(part);
  }
  Open<HudItemCollectionMediator>(std::move(gains));
}
