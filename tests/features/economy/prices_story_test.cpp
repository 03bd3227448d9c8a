// The client and the server work prices out each by itself: what a button says must be what is taken.
#include "data/config/benefits.h"
#include "data/config/resources.h"
#include "data/config/troops.h"
#include "data/db/city_tile.h"
#include "game/base/module_refer.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/player/player_module.h"
#include "support/story.h"

// Compares the price on a button with the diamonds that the server takes. A test sets benefits or
// stocks, opens a window by taps and hands PaysWhatItSays the price label and its button. That
// reads the label, works out what must be left, pays and waits for exactly that balance, so a
// difference of one diamond between the two sides fails the test.
class PricesStory : public Story {
 protected:
  // Names one column of the player's own row and leaves the others out.
  void PutOwn(const char* table, const char* column, const Json& value) {
    player.Put(table, Json::Object({{"uid", Uid()}, {column, value}}));
  }

  /// Odd shares, so that every rounding shows.
  void GiveBenefits() {
    Json benefits;
    // With 0.137 only multiples of 1000 come out whole: 333 gives 45.621, so client and server
    // must round the same way at the same step.
    for (const auto& [id, share] :
         {std::pair("construction_speed", 0.137), std::pair("research_speed", 0.137),
          std::pair("healing_speed", 0.137), std::pair("building_cost", 0.137),
          std::pair("research_cost", 0.137), std::pair("forge_speed", 0.2495)}) {
      benefits.Set(std::to_string(ConfigRefer::BenefitsConfig().s2i(id)), Json::Object({{"talent", share}}));
    }
    PutOwn("user_benefit", "benefits", benefits);
  }

  /// The button asks first, unless it is the one that agrees.
  void PaysWhatItSays(const char* price, const char* button) {
    std::string digits = player.Read(price);
    // The label groups its digits. From "1,250" stoll would read just 1, as it stops at the comma.
    std::erase(digits, ',');
    // Worked out before the tap, while the balance is still untouched.
    const int64_t left = ModuleRefer::ResourceModule().Diamond() - std::stoll(digits);
    player.Tap(button);
    if (std::string_view(button) != "p_btn_confirm") {
      player.Tap("p_btn_confirm");
    }
    // Waits for the exact balance, since the server's answer comes later than the tap. Any other
    // price never meets it.
    player.Until("the price is taken", [left] { return ModuleRefer::ResourceModule().Diamond() == left; });
  }
};

TEST_F(PricesStory, AnUpgradeAtOnce) {
  GiveBenefits();
  player.TapBuilding("barracks").Tap("city_building_upgrade");
  PaysWhatItSays("p_value_instant_cost", "p_btn_instant_build");
}

TEST_F(PricesStory, AResearchAtOnce) {
  GiveBenefits();
  player.TapBuilding("university").Tap("city_building_research").Tap("p_suggestion_1");
  PaysWhatItSays("p_btn_instant/p_value_price", "p_btn_instant");
}

TEST_F(PricesStory, HealingAtOnce) {
  GiveBenefits();
  const std::string recruit = std::to_string(ConfigRefer::UnitStatsConfig().s2i("infantry_t1"));
  // 333 wounded and none in healing: the whole number goes into the price, and it is odd enough to
  // need rounding.
  PutOwn("city_ext", "hospital_troop",
         Json::Object({{recruit, Json::Object({{"total", 333}, {"healing", 0}})}}));
  player.TapBuilding("hospital").Tap("city_building_healing");
  PaysWhatItSays("p_btn_instant/p_value_price", "p_btn_instant");
}

TEST_F(PricesStory, ForgingAtOnce) {
  GiveBenefits();
  player.TapBuilding("forge").Tap("city_building_forge").Tap("p_item_slot_5");
  PaysWhatItSays("p_btn_instant/p_value_price", "p_btn_instant");
}

TEST_F(PricesStory, WhatNoShopSellsIsBoughtWithTheWork) {
  const int32_t aluminium = ConfigRefer::ResourceMainConfig().s2i("resource_aluminum");
  // The stock is too small for 20 weapons, so the order leads to the window for what is missing.
  PutOwn("city_ext", "special_resource", Json::Object({{std::to_string(aluminium), 20}}));
  player.TapBuilding("light_weapon_factory").Tap("city_building_combine").Type("p_input_count", "20");
  player.Tap("p_btn_composite").Sees("ResourceNotEnoughMediator/p_text_name", "Aluminium");
  PaysWhatItSays("p_btn_confirm/p_value_price", "p_btn_confirm");
  player.SeesNo("ResourceCompositeUIMediator");
}

TEST_F(PricesStory, ReservistsAreBoughtWithTheTraining) {
  // 20 reservists against 300 to train leave a gap that has to be paid for.
  PutOwn("city_ext", "reservist", 20);
  player.TapBuilding("barracks")
      .Tap("city_building_training")
      .Type("p_input_count", "300")
      .Tap("p_btn_train");
  // The same price stands in two places, in the text and on the button, and they must agree before
  // it is paid.
  EXPECT_EQ(player.Read("ResourceNotEnoughMediator/p_text_diamond"),
            "× " + player.Read("p_btn_confirm/p_value_price"));
  PaysWhatItSays("p_btn_confirm/p_value_price", "p_btn_confirm");
}

TEST_F(PricesStory, ARefusalIsShownWithItsText) {
  player.TapBuilding("university").Tap("city_building_research").Tap("p_suggestion_1").Tap("p_btn_instant");
  const int32_t slot = DBRefer::CityTileDatabase().GetMaxLevelCell("university")->i_slot;
  // The building is lost after the price was asked and before it is agreed to, so the order goes
  // out and comes back refused.
  player.Put("city_tile", Json::Object({{"uid", Uid()}, {"i_slot", slot}, {"level", 0}}));
  player.Tap("p_btn_confirm").Sees("MessageBoxOneMediator", "You don't meet the requirements yet.");
}
