// What a building's next level takes besides resources.
#include "data/config/buildings.h"
#include "data/config/rural.h"
#include "data/db/city_ext.h"
#include "game/base/module_refer.h"
#include "game/features/economy/resources/resource_module.h"
#include "support/story.h"

using namespace std::chrono_literals;

// Follows the player through the upgrade window when something other than plain waiting stands in
// the way: a missing plan, item or research, or resources that are still being collected.
// OpenUpgrade() opens that window for a building by its menu, and the tests then change the
// player's rows while it is open. The window has to follow such changes by itself. The last test
// also orders a building and a research while a collection is under way.
class ConstructionStory : public Story {
 protected:
  Driver& OpenUpgrade(const char* building) {
    return player.TapBuilding(building).Tap("city_building_upgrade");
  }
};

TEST_F(ConstructionStory, APlanThatIsMissingIsBoughtWithTheLevel) {
  const int64_t diamonds = Diamonds();
  OpenUpgrade("stronghold").Tap("p_btn_build").Tap("ResourceNotEnoughMediator/[id_uppercase_upgrade]");
  player.SeesNo("BuildingConstructionUIMediator").Sees("CityTimerbarUIMediator");
  // The dialog's one tap both buys the missing plan for 300 diamonds and starts the level.
  EXPECT_EQ(Diamonds(), diamonds - 300);
}

TEST_F(ConstructionStory, AnItemThatArrivesMeanwhileOpensTheLevel) {
  // Set to 0 first, so that the window opens with the deed missing whatever the player began with.
  Own("item_land_deed", 0);
  OpenUpgrade("storehouse").Sees("p_btn_get_more[*0*/1]");
  Own("item_land_deed", 1);
  player.SeesNo("p_btn_get_more").Tap("p_btn_build").SeesNo("BuildingConstructionUIMediator");
  // The single deed that arrived is used up by the level it opened.
  EXPECT_EQ(Owned("item_land_deed"), 0);
}

TEST_F(ConstructionStory, AMissingResearchIsOneTapAway) {
  OpenUpgrade("university").Tap("p_btn_get_more").Sees("ResearchDetailMediator/[Schools]");
}

TEST_F(ConstructionStory, ATradingPostWhoseNextLevelsBringNoGoodsHasNoEmptyCard) {
  player.Put("city_tile", Json::Object({{"uid", Uid()},
                                        {"i_slot", ConfigRefer::RuralSlotConfig().s2i("1008")},
                                        {"i_building", ConfigRefer::BuildingsConfig().s2i("marketplace_18")},
                                        {"level", 18}}));
  OpenUpgrade("marketplace").Sees("p_btn_build").SeesNo("p_brings");
}

TEST_F(ConstructionStory, WorkThatEndsWhileABuildingIsReadAboutCanNoLongerBeCancelled) {
  OpenUpgrade("treasury").Tap("p_btn_build").SeesNo("BuildingConstructionUIMediator");
  player.TapBuilding("treasury").Tap("city_building_information").Sees("p_value_lv_building", "*6/*");
  // The hour ends the work while the window is open: level 6 turns to 7 and there is nothing left
  // to cancel.
  player.Sees("p_btn_cancel").Skip(1h).Sees("p_value_lv_building", "*7/*").SeesNo("p_btn_cancel");
}

TEST_F(ConstructionStory, WhatIsCollectedMeanwhileNeedNotBeBought) {
  const Json owned = DBRefer::CityExtDatabase().FindCell(Uid())->basic_resource;
  const auto own = [this](const Json& resources) {
    player.Put("city_ext", Json::Object({{"uid", Uid()}, {"basic_resource", resources}}));
  };
  Json nothing = Json::Object();
  // Names the same resources as before, with an amount of 0 for each, so that the row says
  // outright that nothing is left.
  for (const auto& [resource, amount] : owned.Members()) {
    nothing.Set(resource.Text(), 0);
  }
  own(nothing);
  OpenUpgrade("treasury").Tap("p_btn_build").Sees("ResourceNotEnoughMediator");
  // The resources come back under the open dialog. It has to close itself and leave the upgrade
  // window below it standing.
  own(owned);
  player.SeesNo("ResourceNotEnoughMediator").Sees("BuildingConstructionUIMediator");

  own(nothing);
  // With the collection under way and the stock at 0, the order must wait for what is coming
  // instead of offering to sell it. Once own(owned) has brought the resources, the level starts.
  player.Hurry("City:CollectResources");
  ModuleRefer::ResourceModule().CollectResources(0);
  player.Tap("p_btn_build").Wait(1s).SeesNo("ResourceNotEnoughMediator");
  own(owned);
  player.Calm().SeesNo("BuildingConstructionUIMediator").SeesNo("ResourceNotEnoughMediator");

  // The same wait holds for research, which has a window and an order of its own.
  own(nothing);
  player.TapBuilding("university").Tap("city_building_research").Tap("p_btn_recommend[Masonry]");
  player.Hurry("City:CollectResources");
  ModuleRefer::ResourceModule().CollectResources(0);
  player.Tap("p_btn_research").Wait(1s).SeesNo("ResourceNotEnoughMediator");
  own(owned);
  player.Calm().Sees("p_btn_speed_up").SeesNo("ResourceNotEnoughMediator");
}
