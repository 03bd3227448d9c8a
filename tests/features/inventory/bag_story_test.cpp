// The bag and its dialogs, as the player uses them.
#include "data/config/resources.h"
#include "data/db/city.h"
#include "engine/input/input.h"
#include "framework/ui/ui_manager.h"
#include "game/base/resource_item_dict.h"
#include "game/driver/screen_reading.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/inventory/inventory_module.h"
#include "game/features/inventory/items/parameters.h"
#include "game/features/inventory/items/recipe.h"
#include "game/features/inventory/items/single_item_use_module.h"
#include "inventory_story.h"
#include "net/requests/item.h"

using namespace std::chrono_literals;

// Plays the bag through taps and checks each outcome on screen as well as in the stock, red points
// and balances that the modules report. Choose opens the bag and taps an icon, and most tests go
// on from the buttons this unfolds. Own sets a stock and Owned reads it, so many expectations are
// differences from a count taken at the start. Between Hurry and Calm the player acts while an
// order is still unanswered, which is how the tests reach overlapping orders and late answers. A
// few tests open a dialog or use a module directly, without the bag.
class BagStory : public InventoryStory {
 protected:
  using InventoryStory::InventoryStory;

  Driver& Choose(const std::string& item) { return player.Tap("[Bag]").Tap(IconOf(item)); }
  static InventoryModule& Bag() { return ModuleRefer::InventoryModule(); }
};

TEST_F(BagStory, ChestsAreOpenedByTheSliderAndWhatCameIsNew) {
  const int64_t chests = Owned("item_chest_supplies");
  const int64_t ammunition = Owned("item_ammo_10k");
  Choose("item_chest_supplies")
      .Tap("p_btn_use")
      .Type("p_input_count", "3")
      .Tap("InventoryUseMediator/p_btn_use");
  player.SeesNo("InventoryUseMediator").Sees("[Supplies x 3]").Sees("InventoryManifestMediator/[×3]");
  EXPECT_EQ(Owned("item_chest_supplies"), chests - 3);
  EXPECT_EQ(Owned("item_ammo_10k"), ammunition + 3);

  // Tapping the new ammunition below lowers this from 4 to 3, and closing the bag clears the other
  // three at once.
  EXPECT_EQ(Bag().GetRedPoint(), 4);
  player.Tap("p_btn_claim").Tap("[Resources]").Sees("item_ammo_10k/p_item_new").Tap(IconOf("item_ammo_10k"));
  // The first tap unfolded the item and took its new mark away. The second tap on the same icon
  // folds it again.
  player.SeesNo("item_ammo_10k/p_item_new")
      .Sees("p_btn_use")
      .Tap(IconOf("item_ammo_10k"))
      .SeesNo("p_btn_use");
  EXPECT_EQ(Bag().GetRedPoint(), 3);
  player.Tap("p_comp_btn_close_full_screen").SeesNo("InventoryMediator");
  EXPECT_EQ(Bag().GetRedPoint(), 0);

  // A rise makes the item new and a fall must not. After ClearAllNews, going from 5 to 4 therefore
  // has to leave the count at 0.
  Own("item_vip_points_5000", 5);
  EXPECT_EQ(Bag().GetRedPoint(), 1);
  Bag().ClearAllNews();
  Own("item_vip_points_5000", 4);
  EXPECT_EQ(Bag().GetRedPoint(), 0) << "what is left isn't new";
}

TEST_F(BagStory, ADoubleClickOfTheMouseUnfoldsOrFoldsAThingOnce) {
  player.Tap("[Bag]").Sees("item_chest_supplies");
  const auto icon = UIManager::Instance().FindGameObject("InventoryMediator", "item_chest_supplies");
  // All four clicks go to this one point, measured before anything is unfolded, so the icon has to
  // stay under it.
  const engine::Vector2 place = ScreenReading::RectOnScreen(*icon).Center();
  engine::InputQueue::MouseMove(place);
  // One click takes 120 ms, so a second one follows within the time of a double click. It feeds
  // raw touches to the input queue, as the timing between them is what is tested.
  const auto click = [&] {
    engine::InputQueue::TouchDown(0, place);
    player.Wait(60ms);
    engine::InputQueue::TouchUp(0, place);
    player.Wait(60ms);
  };
  click();
  click();
  // If each click of the pair counted, the second would fold the item again and the button would
  // be missing. The 400 ms keep the next pair from being joined to this one.
  player.Sees("p_btn_use").Wait(400ms);
  click();
  click();
  player.SeesNo("p_btn_use");
}

TEST_F(BagStory, WhatIsUnfoldedStaysSoWhileOtherThingsComeAndGo) {
  Choose("item_teleport_shard").Sees("p_btn_combine");
  // Whatever the stock was, 0 becomes 1 and anything else becomes 0, so a kind surely enters or
  // leaves the list.
  Own("item_map_scrap", Owned("item_map_scrap") == 0 ? 1 : 0);
  player.Sees("p_btn_combine").Tap("p_tab_2_nml").Tap(IconOf("resource_energy"));
  player.Own(
      Json::Object({{std::to_string(ConfigRefer::ResourceMainConfig().s2i("resource_energy")), 12'345}}));
  player.Sees("p_text_name", "Energy");
}

TEST_F(BagStory, AStackThatWasNewKeepsItsPlaceWhileItIsUsed) {
  // Two more chests make the stack new. Tapping it takes the mark away, and the change of the
  // scraps then alters the list, which is when the stack could lose its place in row 1.
  Own("item_chest_supplies", Owned("item_chest_supplies") + 2);
  Choose("item_chest_supplies").Sees("InventoryRow#1/item_chest_supplies").Sees("p_btn_use");
  Own("item_map_scrap", Owned("item_map_scrap") == 0 ? 1 : 0);
  player.Sees("InventoryRow#1/item_chest_supplies");
}

TEST_F(BagStory, FragmentsAreComposed) {
  const int64_t teleports = Owned("item_targettele");
  Choose("item_teleport_shard").Tap("p_btn_combine").Sees("[34/10]").Tap("p_btn_synthesize");
  player.Sees("[You have made Teleport x 1.]").SeesNo("p_btn_synthesize");
  // The slider's end stands for as many as the stock allows: 24 shards are left at 10 apiece, so
  // 2. The player leaves before the answer, and the message must still reach him.
  player.Tap("p_btn_combine").Slide("p_slider_track", 1).Hurry("Item:Compose").Tap("p_btn_synthesize");
  player.Back().Calm().Sees("[You have made Teleport x 2.]");
  EXPECT_EQ(Owned("item_targettele"), teleports + 3);
  // 34 shards less 10 for the first order and 20 for the second leave 4, against 1 + 2 = 3
  // teleports.
  EXPECT_EQ(Owned("item_teleport_shard"), 4);
}

TEST_F(BagStory, AQuickComposeBuysTheWholeCostOfWhatIsShort) {
  const int64_t diamonds = ModuleRefer::ResourceModule().Diamond();
  const int64_t treasures = Owned("item_chest_treasure");
  Open<InventoryItemSynthesizeUIMediator>({.itemId = ItemId("item_rusty_key"), .useQuick = true});
  player.Sees("p_text_insufficient_hint").Tap("p_btn_qk_synthesize").SeesNo("p_btn_qk_synthesize");
  EXPECT_EQ(ModuleRefer::ResourceModule().Diamond(), diamonds - 3 * 120);
  EXPECT_EQ(Owned("item_chest_treasure"), treasures + 1);
}

TEST_F(BagStory, AChoiceChestIsNotUsedUpUnasked) {
  Choose("item_chest_choice").Tap("p_btn_use");
  // Tapping use may only lead to the choice. The chest must still be there while nothing has been
  // chosen.
  EXPECT_EQ(Owned("item_chest_choice"), 1);
}

TEST_F(BagStory, ARandomTeleportClosesTheWindowsAndShowsTheNewPlace) {
  // Returns the coordinates by value, so the pair kept in before doesn't change when the city
  // moves.
  const auto place = [] {
    return std::pair(ModuleRefer::PlayerModule().City()->map_x, ModuleRefer::PlayerModule().City()->map_y);
  };
  const auto before = place();
  Choose("item_randomtele").Tap("p_btn_use").Tap("MessageBoxTwoMediator/[id_uppercase_confirm]");
  player.SeesNo("InventoryMediator").Arrive().Sees("p_btn_city");
  EXPECT_NE(place(), before);
}

TEST_F(BagStory, WhoHasLeftTheBagSeesWhatHisChestHasBroughtOnceHeIsFree) {
  // Sends the order, then goes back before its answer. The return type must be spelled out, as a
  // lambda would otherwise return a Driver by value and the chain would go on with a copy.
  const auto use = [this]() -> Driver& {
    return player.Tap("p_btn_use").Hurry("Item:UseItem").Tap("InventoryUseMediator/p_btn_use").Back();
  };
  Choose("item_chest_supplies");
  use().Calm().Tap("InventoryManifestMediator/p_btn_claim");  // he waits for it in his bag
  use().Tap(IconOf("item_chest_choice")).Wait(1s).Tap("p_btn_use").Sees("ChooseChestUIMediator").Calm();
  // The manifest must not cover the choice dialog. A second passes first, because its absence
  // right after the answer would prove little.
  player.Wait(1s).SeesNo("InventoryManifestMediator").Back().Back().Tap("p_btn_claim");
  Choose("item_chest_supplies");
  use().Back().Tap("HudLowerRightMediator/p_btn_mail").Calm();
  player.Wait(1s).SeesNo("InventoryManifestMediator").Back().Sees("InventoryManifestMediator");
}

TEST_F(BagStory, AllMeansWhatTheOrderBeforeHasLeft) {
  Own("item_chest_supplies", 5);
  Choose("item_chest_supplies").Tap("p_btn_use").Type("p_input_count", "2").Hurry("Item:UseItem");
  // Of 5 chests 2 are promised to the unanswered order, so the slider's end must mean 3. Counting
  // 5 would ask for more than remain.
  player.Tap("InventoryUseMediator/p_btn_use").Back().Tap("p_btn_use").Slide("p_slider_track", 1);
  player.Tap("InventoryUseMediator/p_btn_use").Calm().SeesNo("InventoryUseMediator");
  EXPECT_EQ(Owned("item_chest_supplies"), 0);
}

TEST_F(BagStory, NothingElseIsBegunWhileTheCityIsAboutToMove) {
  for (const char* teleport : {"item_alliancetele", "item_randomtele"}) {
    Choose(teleport).Tap("p_btn_use").Hurry().Tap("MessageBoxTwoMediator/[id_uppercase_confirm]").Back();
    player.Tap("HudLowerRightMediator/p_btn_mail").SeesNo("MailMainUIMediator").Calm().Arrive();
    // The teleport ends outside the city, so the next round needs this way back before it can open
    // the bag.
    player.Sees("p_btn_city").GoTo("CityScene");
  }
}

TEST_F(BagStory, OnlyArmamentsOfTheStockpileAreDismantled) {
  player.Tap("[Bag]").Tap("p_tab_2_nml").Tap(IconOf("resource_energy")).Sees("p_text_name", "Energy");
  player.SeesNo("p_btn_decompose").Tap("[id_armaments]");
  player.Tap(IconOf("resource_light_weapon_t1")).Tap("p_btn_decompose");
  // Confirming takes the whole stock, so the armament disappears from the list.
  player.Tap("p_btn_split")
      .Tap("p_btn_confirm_split")
      .SeesNo("ResourceDecomposeUIMediator")
      .SeesNo("resource_light_weapon_t1");
}

TEST_F(BagStory, UseOrBuySendsTheCallersOwnRequest) {
  // Both requests start with zeros and are shared with the dialog. The test keeps its pointers to
  // read afterwards what the dialog has filled in.
  const auto use = std::make_shared<ItemUseItemParameter>(0, 0);
  const auto buy = std::make_shared<ItemBuyAndUseGoodsParameter>(0, 0);
  const SingleItemUseOrBuyParameter gold{
      .ItemId = "item_gold_10k", .ItemUserParam = use, .ItemBuyUserParam = buy};
  Own("item_gold_10k", 2);
  player.Hurry("Item:UseItem");  // a command waits for the one before it
  // This order takes one of the two items and the dialog's own order the other, which gives the 0
  // below. The dialog has to stay open until its order is answered.
  SendRequest(ItemUseItemParameter(ItemId("item_gold_10k"), 1));
  Open<SingleItemUseOrBuyMediator>(gold);
  player.SeesNo("p_btn_get_and_use").Tap("p_btn_use").Sees("SingleItemUseOrBuyMediator");
  player.Calm().SeesNo("SingleItemUseOrBuyMediator");
  EXPECT_EQ(use->i_item, ItemId("item_gold_10k"));
  EXPECT_EQ(Owned("item_gold_10k"), 0);

  const int64_t before = ModuleRefer::ResourceModule().Gold();
  Own("item_gold_10k", 1);
  Open<SingleItemUseOrBuyMediator>(gold);
  // The last item goes while the dialog offers to use it. The first tap on the changed button only
  // brings the toast, and the tap a second later buys and uses.
  player.Sees("p_btn_use").Own(Json::Object({{std::to_string(ItemId("item_gold_10k")), 0}}));
  player.Tap("p_btn_get_and_use").Sees("[toast_offer_changed]").Wait(1s);
  player.Tap("p_btn_get_and_use").SeesNo("SingleItemUseOrBuyMediator");
  EXPECT_EQ(buy->i_shop, ModuleRefer::SingleItemUseModule().GetShopByItemSid("item_gold_10k"));
  EXPECT_EQ(ModuleRefer::ResourceModule().Gold(), before + 10'000);
}

TEST_F(BagStory, AnItemThatArrivesBeforeTheFirstLookJoinsTheOthers) {
  const size_t kinds = Bag().GetAllInventoryData().size();
  // The order matters: the module is registered, then the item arrives, and only then is the
  // inventory read for the first time. The + 1 holds only if no item_diamond_2000 was owned
  // before.
  const auto fresh = std::make_shared<InventoryModule>();
  fresh->OnRegister();
  Own("item_diamond_2000", 1);
  EXPECT_EQ(fresh->GetAllInventoryData().size(), kinds + 1);
  EXPECT_EQ(fresh->GetRedPoint(), 1);
}

TEST_F(BagStory, ARecipeCountsInLongNumbersAndAFreeMaterialLimitsNothing) {
  Own("item_map_scrap", 9'000'000'000);
  // 9,000,000,000 / 3 = 3,000,000,000, which is beyond a signed 32-bit integer. The cost of 0 must
  // be left out of the division.
  const Recipe recipe{.cost = {{ItemId("item_map_scrap"), 3}, {ItemId("item_diamond_2000"), 0}}};
  EXPECT_EQ(recipe.PossibleCount(), 3'000'000'000);
}

TEST_F(BagStory, ATallySumsItemsAndResourcesApart) {
  const int32_t resource = ModuleRefer::ResourceModule().BasicResource().begin()->first;
  ResourceItemDict tally;
  EXPECT_TRUE(tally.Add(ItemId("item_map_scrap"), 2) && tally.Add(resource, 5) &&
              tally.Add(ItemId("item_map_scrap"), 3));
  // An id that Add refuses must not change the tally. Scraps come to 2 + 3 = 5, and CountAll gives
  // 2 because it counts kinds, not the 10 pieces.
  EXPECT_FALSE(tally.Add(4711, 1));
  EXPECT_EQ(tally.GetItem().Get(ItemId("item_map_scrap")), 5);
  EXPECT_EQ(tally.GetResource().Get(resource), 5);
  EXPECT_EQ(tally.CountAll(), 2);
}

class YoungBagStory : public BagStory {
 protected:
  // The argument travels up to Story through the constructors that each fixture inherits. The
  // tests above use the default one.
  YoungBagStory() : BagStory("young") {}
};

TEST_F(YoungBagStory, TheBagSaysWhyAnItemCannotBeUsed) {
  Choose("item_rusty_key").Sees("p_text_require", "*level 10").SeesNo("p_btn_combine");
  player.Tap(IconOf("item_alliancetele"))
      .Tap("p_btn_use")
      .Tap("MessageBoxTwoMediator/[id_uppercase_confirm]");
  player.Sees("[relocator_alliance_cannot_use_join]");
  // The refusal comes only after the player has confirmed, and must not cost him the item.
  EXPECT_EQ(Owned("item_alliancetele"), 1);
}
