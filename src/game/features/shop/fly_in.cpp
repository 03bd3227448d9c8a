// Opens the HUD's window of flying gains.
#include "game/features/shop/fly_in.h"

#include "game/base/ui_name_constant.h"
#include "game/features/hud/hud_item_collection_mediator.h"

void FlyIn(int32_t goodsId, int64_t amount) {
  const auto gains = std::make_shared<HudItemCollectionMediator::Parameter>();
  gains->AddReward(goodsId, amount);
  UIManager::Instance().Open(UINameConstant::HudItemCollectionMediator, gains);
}

void FlyIn(const std::vector<Reward>& rewards) {
  const auto gains = std::make_shared<HudItemCollectionMediator::Parameter>();
  gains->AddRewards(rewards);
  UIManager::Instance().Open(UINameConstant::HudItemCollectionMediator, gains);
}

void FlyIn(std::initializer_list<Amounts> rewards) {
  const auto gains = std::make_shared<HudItemCollectionMediator::Parameter>();
  for (const Amounts& part : rewards) {
    gains->AddRewards(part);
  }
  UIManager::Instance().Open(UINameConstant::HudItemCollectionMediator, gains);
}
