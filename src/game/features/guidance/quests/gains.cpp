/*
 * Copies both reward maps into one parameter and opens the HUD's item collection window with it.
 */
#include "game/features/guidance/quests/gains.h"

#include "framework/ui/ui_manager.h"
#include "game/features/hud/hud_item_collection_mediator.h"

void Gains::Show() const {
  HudItemCollectionParameter collection;
  collection.allItems = items;
  collection.allResources = resources;
  Open<HudItemCollectionMediator>(std::move(collection));
}
