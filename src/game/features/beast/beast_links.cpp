// Opens the windows of other features for the beasts.
#include "game/features/beast/beast_links.h"

#include "data/city_constant.h"
#include "data/config/building_type.h"
#include "data/db/city_tile.h"
#include "game/base/module_refer.h"
#include "game/base/resource_constant.h"
#include "game/base/ui_name_constant.h"
#include "game/features/beast/beast_lookups.h"
#include "game/features/beast/beast_module.h"
#include "game/features/beast/parameters.h"
#include "game/features/economy/resources/parameters.h"
#include "game/features/guidance/guide/guide_module.h"
#include "game/features/shop/goods/parameters.h"
#include "game/ui/message_boxes.h"

namespace {

/// The beasts are also opened from the map.
void OnGotoUpgradeBeastCenter(int32_t buildingType) {
  // Aims at one level above the highest building of that type: with one at level 4, the guide is
  // asked for level 5.
  ModuleRefer::GuideModule().ExecuteNewBuilding(buildingType,
                                                DBRefer::CityTileDatabase().GetMaxLevelOf(buildingType) + 1);
}

}  // namespace

namespace BeastLinks {

void OpenGeneItems() {
  Open<QuickUseUIMediator>({.resType = ResourceConstant::BEAST_STAR_EXP, .isEmptyShowGoToStore = true});
}

void OpenOffersOf(std::string resource) {
  Open<ResourceUseOrBuyUIMediator>({.resType = std::move(resource)});
}

void OpenShop(std::string shopGroup) {
  Open<CommonStoreMediator>({.shopGroup = std::move(shopGroup)});
}

void OpenLevelUp(UIMediator& from) {
  // Has to come first: without an altar ReachedMaxControlLevel is false, and the level-up window
  // would open.
  if (!Beasts::OwnAltar()) {
    return;
  }
  // Below the cap set by the building the level-up window opens; at the cap a message offers the
  // way to that building.
  if (!ModuleRefer::BeastModule().ReachedMaxControlLevel()) {
    Open<BeastLevelUpUIMediator>();
    return;
  }
  // The row gives the message its name for the building and the guide its id; without it nothing
  // opens.
  const auto* centre = ConfigRefer::BuildingTypeConfig().Find(CityConstant::DINOSAUR_CENTER);
  if (!centre) {
    return;
  }
  // The callback is bound weakly to `from`, so it depends on that window still being there when
  // the button is pressed.
  Open<MessageBoxOneMediator>(
      {.Title = Utils::I18N("beast_level_maxed_title"),
       .Content = Utils::I18N("beast_level_maxed_tip", "0", centre->LocName()),
       .ButtonText = Utils::I18N("id_uppercase_go_to_upgrade"),
       .ConfirmCallback = Weakly(&from, [centre] { OnGotoUpgradeBeastCenter(centre->InternalId); })});
}

}  // namespace BeastLinks
