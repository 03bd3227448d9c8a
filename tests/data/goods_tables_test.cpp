// What the tables of goods work out: items, shops, trade, equipment, gems and purchases.
#include "data/config/collection.h"
#include "data/config/equipment.h"
#include "data/config/equipment_suit.h"
#include "data/config/items.h"
#include "data/config/lord_gem.h"
#include "data/config/lottery.h"
#include "data/config/purchase.h"
#include "data/config/shop.h"
#include "data/config/trading.h"
#include "data/table_world.h"
#include "game/features/shop/iap/iap_module.h"
#include "game/ui/base_icon.h"

namespace {

// Checks what the tables of goods derive: prices, offers, rewards, locks and the diamonds needed
// to finish something at once. Many results join tables by row number, counted from 1, so moving a
// row in one list can change what another list refers to. Where a result also depends on the
// player, the test sets that state with Own, Boost, Set or ReachLevel before asking. Missing data
// tends to come back as 0, null or an empty list, and some lookups log it as well, which the tests
// count.
class GoodsTables : public TableWorld {};

TEST_F(GoodsTables, TheLastNormalOfferSetsAnItemsPrice) {
  // Both tables get the same offers, so any difference in the answers comes from the lookups. For
  // item 5 the second normal price replaces the first, and the later hot offer at 1 is passed
  // over.
  const std::initializer_list<std::string> offers = {
      "'Itemid':5,'SaleType':'normal','Price':10", "'Itemid':5,'SaleType':'normal','Price':20",
      "'Itemid':5,'SaleType':'hot','Price':1", "'Itemid':6,'SaleType':'hot','Price':1"};
  Rows("shop_link", offers);
  Rows("shop", offers);
  EXPECT_EQ(ConfigRefer::ShopLinkConfig().GetNormalItemPrice(5), 20);
  EXPECT_EQ(ConfigRefer::ShopLinkConfig().GetNormalItemPrice(6), 0);
  // ShopLinkConfig gives 0 for an item without a normal offer and stays silent, whereas ShopConfig
  // logs it. This count has to be taken before the question to ShopConfig below.
  EXPECT_EQ(log.Count("cannot find item price"), 0);
  EXPECT_EQ(ConfigManager::Instance().RetrieveConfig<ShopConfig>().GetNormalItemPrice(6), 0);
  EXPECT_EQ(log.Count("[ShopConfig] cannot find item price, item id 6"), 1);
}

TEST_F(GoodsTables, AnOfferTellsItsDiscountLabelAndUse) {
  Rows("shop_link",
       {"'Discount':0.35,'IsLimitTime':true,'IsLimitNum':true,'Category':'gold','Visible':3",
        "'Discount':0.125,'IsLimitNum':true,'Category':'ammo','Visible':1,'Itemid':5,'Location':'shop'",
        "'SaleType':'hot','Itemid':6"});
  const ShopLinkConfig& offers = ConfigRefer::ShopLinkConfig();
  EXPECT_EQ(offers.Find(1)->DiscountPercent(), 35);
  EXPECT_EQ(offers.Find(2)->DiscountPercent(), 12);  // a half goes to the even side
  // The first offer is limited in both time and number, and the time limit decides the label. With
  // neither limit the label comes from SaleType, as for the third.
  EXPECT_EQ(offers.Find(1)->LocCornerText(), "id_limited_offer");
  EXPECT_EQ(offers.Find(2)->LocCornerText(), "id_limited_supply");
  EXPECT_EQ(offers.Find(3)->LocCornerText(), "hot");
  EXPECT_TRUE(offers.IsResCanBuyAndUse("gold"));
  // Having an offer isn't enough to count as something to buy and use: ammo has one and is
  // refused, and so is item 6 below.
  EXPECT_FALSE(offers.IsResCanBuyAndUse("ammo"));
  EXPECT_TRUE(offers.IsItemCanBuyAndUse(5));
  EXPECT_FALSE(offers.IsItemCanBuyAndUse(6));
}

TEST_F(GoodsTables, TheRungOfAPurchase) {
  Rows("shop_main",
       {"'Group':5,'MinBuyLevel':10", "'Group':5,'MinBuyLevel':1,'Value':7", "'Group':5,'MinBuyLevel':5"});
  const ShopMainConfig& shop = ConfigRefer::ShopMainConfig();
  // Level 0 is below the lowest rung, and -1 says that there is none.
  EXPECT_EQ(shop.GetAvaliableCellIndex(5, 0), -1);
  // The rung is the one with the highest MinBuyLevel not above the player's level, whatever the
  // row order: level 5 just reaches the third row and 99 reaches the first, which asks for 10.
  EXPECT_EQ(Number(shop.GetAvaliableCell(5, 5)), 3);
  EXPECT_EQ(Number(shop.GetAvaliableCell(5, 99)), 1);
  EXPECT_EQ(shop.GetMinBuyLevel(5), 1);
  // This is the Value of the lowest rung, the one asking for level 1.
  EXPECT_EQ(shop.GetMinBuyLevelNumber(5), 7);
  EXPECT_EQ(shop.GetCells(6), nullptr);
  // An unknown group gives the largest 32-bit integer, so a comparison with a real level reads as
  // not yet reached.
  EXPECT_EQ(shop.GetMinBuyLevel(6), 2147483647);
  EXPECT_EQ(shop.GetAvaliableCell(6, 1), nullptr);
  // Three questions about group 6 leave two messages, so one of them answers without logging.
  EXPECT_EQ(log.Count("ShopMainConfig找不到这项商品:6"), 2);
}

TEST_F(GoodsTables, ATradingEntryIsAnItemOrAResource) {
  Rows("resource_main", {"'Name':'gold'"});
  // The first row names both an item and a resource, and the item wins for the icon and for the
  // weight.
  Rows("trading_main",
       {"'Item':5,'Resource':1,'TradingItemWeight':2", "'Resource':1,'TradingResourceWeight':3"});
  const TradingMainConfigCell& item = *ConfigRefer::TradingMainConfig().Find(1);
  const TradingMainConfigCell& resource = *ConfigRefer::TradingMainConfig().Find(2);
  const auto itemIcon = std::dynamic_pointer_cast<BaseIcon::ItemIconData>(item.IconData());
  const auto resourceIcon = std::dynamic_pointer_cast<BaseIcon::ResourceIconData>(resource.IconData());
  // The casts give null when the icon is of the other kind, so this both checks the kind and
  // guards the reads that follow.
  ASSERT_TRUE(itemIcon && resourceIcon);
  EXPECT_EQ(itemIcon->ItemId, 5);
  EXPECT_EQ(resourceIcon->ItemId, 1);
  EXPECT_EQ(item.TradeWeight(), 2);
  EXPECT_EQ(resource.TradeWeight(), 3);
  EXPECT_EQ(resource.LocColorName(), "gold");
}

TEST_F(GoodsTables, AGuardsRewardIsTheFirstPairOfTheFirstSiteThatHasOne) {
  Rows("trading_post_config", {"'MonsterInit':4", "'MonsterInit':4,'FirstKillReward':{'9':2,'1':3}"});
  const auto reward = ConfigRefer::TradingPostConfigConfig().GetKillMonsterReward(4);
  ASSERT_TRUE(reward);
  // The first pair is the one written first: key 9 is taken although key 1 is smaller.
  EXPECT_EQ(std::pair(reward->i_id, reward->num), std::pair(9, 2));
  EXPECT_FALSE(ConfigRefer::TradingPostConfigConfig().GetKillMonsterReward(5));
}

TEST_F(GoodsTables, ItemsOfABuildingAndOfABuff) {
  Rows("building_type", {"'Id':'house'", "'Id':'wall'"});
  Rows("city_buff_main", {"'Id':'shield'"});
  // Type and Para1 must both fit. The first item names the shield but is no city_buff, and the
  // fourth is a city_buff that names nothing, which leaves only the third for the shield.
  Rows("itemlist", {"'Type':'goldboost','Para1':'shield'", "'Type':'goldboost'",
                    "'Type':'city_buff','Para1':'shield'", "'Type':'city_buff'"});
  const ItemlistConfig& items = ConfigRefer::ItemlistConfig();
  EXPECT_EQ(Number(items.GetResourceBoostItem(1)), 1);
  EXPECT_EQ(Number(items.GetResourceBoostItem(2)), 0);
  EXPECT_EQ(log.Count("[ItemlistConfig] boost item config not found, building type 2"), 1);
  // The reference is held while another buff is asked for, so that second lookup, even when it
  // finds nothing, must not move or overwrite this list.
  const auto& ofShield = items.GetItemsByBuffId(1);
  EXPECT_THAT(items.GetItemsByBuffId(2), IsEmpty());
  EXPECT_THAT(Numbers(ofShield), ElementsAre(3));
}

TEST_F(GoodsTables, CollectiblesAreLockedByTheFeatureAndByTheirState) {
  // The feature opens at level 3. Below it each collectible is locked whatever its own state; the
  // fourth item is no collectible and is never locked here.
  Rows("function_open", {"'Id':'collect','Type':1,'Param':'3'"});
  Rows("itemlist", {"'Type':'collect'", "'Type':'collect'", "'Type':'collect'", ""});
  Rows("collect_main", {"", "", "", "'Id':'-1'", "'Id':'x'"});
  Set("user_collect", "{'uid':ME,'collect_status':{'1':0,'2':1,'3':2}}");
  const auto items = ConfigRefer::ItemlistConfig().Rows();
  ReachLevel(2);
  EXPECT_THAT(Each(items, &ItemlistConfigCell::GetItemLock), ElementsAre(1, 1, 1, 0));
  ReachLevel(3);
  EXPECT_THAT(Each(items, &ItemlistConfigCell::GetItemLock), ElementsAre(1, 0, 0, 0));
  // States 0 and 1 are both grey and only state 2 isn't, so the second item is unlocked and still
  // grey.
  EXPECT_THAT(Each(items, &ItemlistConfigCell::GetItemCollectingGray), ElementsAre(1, 1, 0, 0));
  // An Id that is negative or isn't a number gives item 0.
  EXPECT_THAT(Each(ConfigRefer::CollectMainConfig().Rows(), &CollectMainConfigCell::ItemID),
              ElementsAre(1, 2, 3, 0, 0));
}

TEST_F(GoodsTables, AScrollCostsItsOfferOrItsMissingParts) {
  // Only the first resource is the diamond. The third item's offer is in the other currency, so
  // its price of 9 must not be counted as diamonds.
  Rows("resource_main", {"'Id':'resource_diamond'", ""});
  Rows("shop_group", {"'Currency':1", "'Currency':2"});
  Rows("shop_link", {"'Itemid':1,'Group':1,'Price':10,'SaleType':'normal'",
                     "'Itemid':2,'Group':1,'Price':7,'SaleType':'normal'",
                     "'Itemid':3,'Group':2,'Price':9,'SaleType':'normal'"});
  Rows("item_compose", {"'CostItem':{'1':2,'2':3}", "'CostItem':{'2':1,'3':1}"});
  Rows("itemlist", {"", "", "'BeComposed':1", "'BeComposed':1", "'BeComposed':2", ""});
  Own(1, 5);
  const auto price = [](const ItemlistConfigCell* scroll) {
    return EquipmentMainConfigCell::GetScrollDiamond(*scroll);
  };
  // Item 1 costs nothing because five are owned, and item 2 costs its offer. Item 4 has no offer
  // and is priced by parts: two of item 1 are in stock, three of item 2 at 7 make 21. Item 3 has
  // an offer, so its parts aren't priced instead, and item 5 needs item 3, which diamonds can't
  // buy.
  EXPECT_THAT(Each(ConfigRefer::ItemlistConfig().Rows(), price), ElementsAre(0, 7, 0, 21, 0, 0));
  EXPECT_THAT(Each(ConfigRefer::ItemComposeConfig().Rows(), &EquipmentMainConfigCell::ShopHaveComposedGoods),
              ElementsAre(1, 0));
  EXPECT_FALSE(EquipmentMainConfigCell::ShopHaveComposedGoods(nullptr));
}

TEST_F(GoodsTables, ForgingAtOnceCostsTheTimeAndWhatIsLacking) {
  Rows("game_configs", {"'Id':'forging_seconds_per_diamond','Value':'10'"});
  Rows("resource_main", {"'QuickBuyPerDiamond':2"});
  Rows("shop_link", {"'Itemid':5,'Price':100,'SaleType':'normal'"});
  Rows("lord_gem_type", {""});
  Rows("equipment_main", {"'ForgeTime':61,'ItemEquipmentForge':{'5':3},'ItemEquipmentForgeMaterial':{'1':40},"
                          "'ItemEquipmentUpgrade':{'5':1},'ResourceEquipmentUpgrade':{'1':8},'GemType':[1]"});
  Boost({"calc_forge_time"}, -0.5);
  Own(5, 1);
  const EquipmentMainConfigCell& piece = *ConfigRefer::EquipmentMainConfig().Find(1);
  // Halving 61 seconds leaves 30.5, which at 10 seconds a diamond costs 3. The 40 of resource 1 at
  // 2 per diamond cost 20, and the two missing items at 100 each cost 200.
  EXPECT_EQ(piece.InstantDiamond(), 3 + 20 + 200);
  // The one item needed is already owned, so only the resource is paid for: 8 at 2 per diamond.
  EXPECT_EQ(piece.EnhanceDiamond(), 4);
  EXPECT_THAT(
      Each(std::vector{-1, 0, 1}, [&](int32_t slot) { return Number(piece.GetGemSlotByIndex(slot)); }),
      ElementsAre(0, 1, 0));
}

TEST_F(GoodsTables, ASuitSumsItsBenefitsWithoutChangingThem) {
  EquipmentSuitGroupConfigCell suit;
  EXPECT_FALSE(suit.IsHaveSuitBenefit());
  suit.Benefits_2 = {{7, 0.25}};
  suit.Benefits_4 = {{7, 0.5}, {9, 5}};
  // The second round repeats the question because adding into the suit's own lists would show only
  // then: 0.25 turned into 0.75 would next give 1.25. The fractions are exact in binary, so
  // comparing them for equality is sound.
  for (int round = 0; round < 2; ++round) {
    EXPECT_THAT(suit.GetActiveBenefitsByCount(8),
                ElementsAre(testing::FieldsAre(7, 0.75), testing::FieldsAre(9, 5)));
  }
  EXPECT_THAT(suit.GetActiveBenefitsByCount(1), IsEmpty());
  EXPECT_EQ(suit.GetBenefitsByCount(7), nullptr);
}

TEST_F(GoodsTables, AGemNeedsTheDifferenceToItsNextLevel) {
  Rows("itemlist", {"", "", ""});
  Rows("lord_gem_main", {"'Exp':120,'Next':2", "'Exp':300,'Next':3", "'Exp':200"});
  Own(2, 4);
  const auto gems = ConfigRefer::LordGemMainConfig().Rows();
  // The first gem needs 300 less 120. The second would need 200 less 300, and a negative
  // difference becomes 0, as does a missing next level.
  EXPECT_THAT(Each(gems, &LordGemMainConfigCell::GetNextNeedEXP), ElementsAre(180, 0, 0));
  EXPECT_EQ(gems[0]->GetDBCell(), nullptr);
  EXPECT_NE(gems[1]->GetDBCell(), nullptr);
}

TEST_F(GoodsTables, PurchasesGiveLotteryItemsWhileALotteryRuns) {
  Rows("diy_lottery_group", {"'ActivityItem':8,'ActivityItemNumBase':3,'SpendNumber_1':1,'SpendNumber_9':9"});
  Rows("iap_platform", {"'ChargeRebateCurrencyRate':0.05", "'ChargeRebateCurrencyRate':2.5"});
  Rows("iap_package", {"'PayId':1,'ChargeRebateCurrencyRate':100", "'PayId':2", ""});
  const auto rebate = [](const IapPackageConfigCell* row) {
    // No reward at all is turned into a count of 0, so both cases fit one list.
    return row->GetCurrencyReward().value_or(Reward()).num;
  };
  EXPECT_THAT(Each(ConfigRefer::IapPackageConfig().Rows(), rebate), ElementsAre(0, 0, 0));
  ModuleRefer::IAPModule().DiyLotteryInfo = std::make_shared<IAPDiyLottery>(IAPDiyLottery{.i_group = 1});
  // The base of 3 is multiplied by the rate of the platform row behind PayId, not by the package's
  // own 100. 3 times 2.5 is 7.5 and gives 7, while 3 times 0.05 is 0.15 and still gives 1. A
  // package without PayId gives nothing.
  EXPECT_THAT(Each(ConfigRefer::IapPackageConfig().Rows(), rebate), ElementsAre(1, 7, 0));
  const auto spend = [](int32_t round) {
    return ConfigRefer::DiyLotteryGroupConfig().Find(1)->GetRoundSpend(round);
  };
  // Rounds 0 and 10 lie outside the columns and give -1, which can't be mistaken for a price.
  EXPECT_THAT(Each(std::vector{0, 1, 9, 10}, spend), ElementsAre(-1, 1, 9, -1));
}

}  // namespace
