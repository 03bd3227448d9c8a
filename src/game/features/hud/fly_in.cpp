// Opens the window of flying rewards.
#include "game/features/hud/fly_in.h"

#include "framework/ui/ui_manager.h"
#include "game/base/ui_name_constant.h"
#include "game/features/hud/hud_item_collection_mediator.h"

// Gathers the rewards into one shared parameter, where amounts of the same id add up, and opens
// the collection window by its name.
void FlyIn(const std::vector<Reward>& rewards) {
  if (!rewards.empty()) {
    const auto gains = std::make_shared<HudItemCollectionMediator::Parameter>();
    gains->AddRewards(rewards);
    UIManager::Instance().Open(UINameConstant::HudItemCollectionMediator, gains);
  }
}
