#include "game/features/guidance/quests/gains.h"

#include "framework/ui/ui_manager.h"
#include "game/base/ui_name_constant.h"
#include "game/features/hud/hud_item_collection_mediator.h"

void Gains::Show() const {
  const auto collection = std::make_shared<HudItemCollectionMediator::Parameter>();
  collection->allItems = items;
  collection->allResources = resources;
  UIManager::Instance().Open(UINameConstant::HudItemCollectionMediator, collection);
}
