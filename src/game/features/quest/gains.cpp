/*
 * Opens the HUD's collection window with the items and resources held by a Gains. The parameter
 * type depends on which header the build finds.
 */
#include "game/features/quest/gains.h"

#include "framework/ui/ui_manager.h"
#include "game/base/ui_name_constant.h"
#if __has_include("game/features/hud/hud_item_collection_mediator.h")
#include "game/features/hud/hud_item_collection_mediator.h"
using Collection = HudItemCollectionMediator::Parameter;
#else
#include "game/features/city/window_parameters.h"
// Adds allItems, since Show fills that field under either type.
struct Collection : HudItemCollectionParameter {
  OrderedMap<int32_t, int64_t> allItems;
};
#endif

void Gains::Show() const {
  const auto collection = std::make_shared<Collection>();
  collection->allItems = items;
  collection->allResources = resources;
  UIManager::Instance().Open(UINameConstant::HudItemCollectionMediator, collection);
}
