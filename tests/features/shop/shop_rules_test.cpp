// What the shops' lists, prices and offers are made of, on tables of their own and without the game.
#include <gmock/gmock.h>

#include "data/config/shop.h"
#include "framework/core/server_time.h"
#include "game/features/shop/goods/shop_cells.h"
#include "game/features/shop/iap/iap_helper.h"
#include "game/features/shop/iap/iap_module.h"
#include "game/features/shop/prize_pool/prize_pool_data.h"
#include "game/features/shop/trade_post/trade_post_module.h"
#include "net/requests/player.h"
#include "support/rules_test.h"

using testing::ElementsAre;

using ShopRules = RulesTest;

// Each row is made to fall under one rule: row 6 needs display level 6, rows 7 and 8 need buying
// levels 9 and 7, row 9 is a sale that gets no record, and row 10 belongs to another group. Row 5
// has a buying level of exactly 5, so it shows that the level itself already suffices.
class ShopList : public ShopRules {
 protected:
  static constexpr int32_t Shop = 50;

  ShopList()
      : RulesTest({{"shop_group", R"([{"InternalId": 50, "Id": "item_shop"}])"},
                   {"shop_link", R"([
    {"InternalId": 1, "Id": "plain", "Group": 50, "SaleType": "normal", "Priority": 2},
    {"InternalId": 2, "Id": "sale", "Group": 50, "SaleType": "limitsale"},
    {"InternalId": 3, "Id": "discount", "Group": 50, "SaleType": "limitdiscount", "Priority": 1},
    {"InternalId": 4, "Id": "sold_out", "Group": 50, "SaleType": "normal", "Priority": 1},
    {"InternalId": 5, "Id": "limited", "Group": 50, "SaleType": "day", "Priority": 9},
    {"InternalId": 6, "Id": "hidden", "Group": 50, "SaleType": "normal", "MinDisplayLevel": 6},
    {"InternalId": 7, "Id": "far", "Group": 50, "SaleType": "normal"},
    {"InternalId": 8, "Id": "near", "Group": 50, "SaleType": "normal", "Priority": 9},
    {"InternalId": 9, "Id": "unlisted", "Group": 50, "SaleType": "limitsale"},
    {"InternalId": 10, "Id": "elsewhere", "Group": 51, "SaleType": "normal"}])"},
                   {"shop_main", R"([
    {"InternalId": 1, "Id": "1", "Group": 1, "MinBuyLevel": 1}, {"InternalId": 2, "Id": "2", "Group": 2, "MinBuyLevel": 1},
    {"InternalId": 3, "Id": "3", "Group": 3, "MinBuyLevel": 1}, {"InternalId": 4, "Id": "4", "Group": 4, "MinBuyLevel": 1},
    {"InternalId": 5, "Id": "5", "Group": 5, "MinBuyLevel": 5}, {"InternalId": 6, "Id": "6", "Group": 6, "MinBuyLevel": 1},
    {"InternalId": 7, "Id": "7", "Group": 7, "MinBuyLevel": 9}, {"InternalId": 8, "Id": "8", "Group": 8, "MinBuyLevel": 7},
    {"InternalId": 9, "Id": "9", "Group": 9, "MinBuyLevel": 1}])"}}) {}

  /// The ids of the goods at level 5 and second 1000, the locked ones negative. All sales last from 900 to
  /// 1100.
  static std::vector<int> Listed(std::vector<std::pair<int32_t, int32_t>> remainders, int64_t now = 1000) {
    ShopItemInfo::List records;
    for (const auto& [goods, remainder] : remainders) {
      // All records share one time window, so a test moves a sale in or out of it through `now`
      // alone.
      records.push_back(std::make_shared<ShopItemInfo>(ShopItemInfo{goods, remainder, 900, 1100}));
    }
    std::vector<int> ids;
    for (const ShopCellData& cell : ArrangeShop(records, Shop, 5, now)) {
      // The sign carries the lock, so a single list checks both order and lock. That works because
      // the numbers in the table start at 1.
      ids.push_back(cell.locked ? -cell.baseConfig->InternalId : cell.baseConfig->InternalId);
    }
    return ids;
  }
};

TEST_F(ShopList, SalesComeFirstThenLimitedGoodsThenTheTableAndLockedGoodsLast) {
  // Record 99 has no row and is dropped. Limited goods 5 stand before 4 and 1 despite their
  // priority of 9, and among ordinary goods the lower priority comes first, so 4 (1) precedes 1
  // (2). For locked goods the buying level outweighs priority: 8 opens at level 7 and precedes 7,
  // which opens at 9, although its own priority is 9 against none.
  EXPECT_THAT(Listed({{99, 1}, {4, 0}, {5, 5}, {3, 2}, {2, 1}}), ElementsAre(2, 3, 5, 4, 1, -8, -7));
  // Without records the sales 2 and 9 and the daily goods 5 disappear, while discount 3 stays
  // among the ordinary goods. It shares priority 1 with goods 4 and comes before them.
  EXPECT_THAT(Listed({}), ElementsAre(3, 4, 1, -8, -7));
  EXPECT_THAT(Listed({{2, 0}, {3, 0}}), ElementsAre(3, 4, 1, -8, -7))
      << "a discount that is over is ordinary goods";
  EXPECT_THAT(Listed({{2, 1}, {3, 1}}, 1100), ElementsAre(3, 4, 1, -8, -7))
      << "the last second is no longer sold";
  // The first second doesn't count either: with a window from 900 to 1100, a sale is on from 901
  // to 1099.
  EXPECT_THAT(Listed({{2, 1}, {3, 1}}, 900), ElementsAre(3, 4, 1, -8, -7));
}

class Prices : public ShopRules {
 protected:
  Prices()
      : RulesTest(
            {{"iap_platform", R"([{"InternalId": 1, "Id": "pay_1", "DefaultPrice": 0.99},
                                        {"InternalId": 2, "Id": "pay_5", "DefaultPrice": 4.99}])"},
             {"activity_cycle_diamond", R"([{"InternalId": 1, "Id": "pool", "OpenProportionThis": 0.07}])"},
             {"trading_price_group", R"([
    {"InternalId": 1, "Id": "high", "Priority": 2, "BenefitRequire": 1, "PriceCoefficient": 1.2},
    {"InternalId": 2, "Id": "more", "Priority": 1, "BenefitRequire": 0, "PriceCoefficient": 1.1},
    {"InternalId": 3, "Id": "usual", "Priority": 0, "BenefitRequire": 0, "PriceCoefficient": 1},
    {"InternalId": 4, "Id": "less", "Priority": -1, "BenefitRequire": 0, "PriceCoefficient": 0.9}])"}}) {
    // Store prices are in millionths of the currency unit, so 4'990'000 stands for 4.99.
    IAPHelper::IapProducts = {{"yen", {.currency = "JPY", .price = 120'000'000}},
                              {"dollars", {.currency = "USD", .price = 4'990'000}}};
    // Three ways to a price are set up: pay_yen has a product but no table row, pay_5 has both,
    // and pay_1 points to a product that the store doesn't list, which leaves its table row.
    IAPHelper::Payment2ProductMap = {{"pay_yen", "yen"}, {"pay_5", "dollars"}, {"pay_1", "not sold"}};
  }
  // Both maps are static and outlive the fixture, so products left in them would still be there
  // for whichever test runs next in the same process.
  ~Prices() override {
    IAPHelper::IapProducts.clear();
    IAPHelper::Payment2ProductMap.clear();
  }
};

TEST_F(Prices, AreThoseOfTheStoreOrElseOfTheTable) {
  EXPECT_EQ(IAPHelper::GetFormattedPrice("pay_yen"), "¥ 120");
  EXPECT_EQ(IAPHelper::GetFormattedPrice("pay_5"), "USD 4.99");
  // The second argument is a percentage of the price: 500 makes 4.99 * 5 = 24.95, and 900 below
  // makes 0.99 * 9 = 8.91.
  EXPECT_EQ(IAPHelper::GetFormattedRawPrice("pay_5", 500), "USD 24.95");
  // The product of pay_1 isn't found, so the default price of the table is used, and it is shown
  // in dollars.
  EXPECT_EQ(IAPHelper::GetFormattedPrice("pay_1"), "USD 0.99");
  EXPECT_EQ(IAPHelper::GetFormattedRawPrice("pay_1", 900), "USD 8.91");
  EXPECT_EQ(IAPHelper::GetFormattedPrice("pay_nothing"), "N/A");
}

TEST_F(Prices, OfTheTradePostAreRoundedInSinglePrecision) {
  const TradingRow item{.IsItem = true, .PriceStandard = 30};
  // The table lists its rows from the highest price down, but the steps come out ascending: 30 *
  // 0.9, 30 * 1 and 30 * 1.1. The coefficient 1.2 requires benefit 1, so the step of 36 appears
  // with that benefit in the next list.
  EXPECT_THAT(PriceStepsOf(item, 0).prices, ElementsAre(27, 30, 33));
  // `standard` is an index into the prices, not a price: position 1 holds the 30 with coefficient
  // 1.
  EXPECT_EQ(PriceStepsOf(item, 0).standard, 1u);
  EXPECT_THAT(PriceStepsOf(item, 1).prices, ElementsAre(27, 30, 33, 36));
  EXPECT_THAT(PriceStepsOf({.PriceStandard = 30}, 1).prices, ElementsAre(30)) << "a resource has one price";

  // 1004 * 0.125 is 125.5 and becomes 126. Below, 10 * 0.05 is 0.5 and becomes 1, so a small sale
  // still costs a fee.
  EXPECT_EQ(FeeOfListing(1004, 0.125), 126);
  EXPECT_EQ(FeeOfEarnings(1000, 0.05), 50);
  EXPECT_EQ(FeeOfEarnings(10, 0.05), 1);
  const IapPrizePoolGetInfoData pool{.config = {.group = 1}, .status = IapPrizePoolGetInfoData::STATUS_OPEN};
  // In double precision 0.07 * 100 lands slightly above 7, so the text also shows that no such
  // remainder reaches the player.
  EXPECT_EQ(pool.ExtraRewardPercent(), "7");
}

// Four goods for four outcomes: item 101 isn't in the bag, item 102 is there but needs trading
// level 7, item 103 can be sold, and goods 4 are the same item 103 but switched off by the
// payload.
class TradeGoods : public ShopRules {
 protected:
  TradeGoods()
      : RulesTest({{"trading_post_item", R"([
    {"InternalId": 1, "Id": "lacking", "ItemId": 101, "GroupQuantity": 1},
    {"InternalId": 2, "Id": "locked", "ItemId": 102, "GroupQuantity": 1, "TradingReq": 7},
    {"InternalId": 3, "Id": "owned", "ItemId": 103, "GroupQuantity": 10},
    {"InternalId": 4, "Id": "forbidden", "ItemId": 103, "GroupQuantity": 1}])"}}) {
    DatabaseManager::Instance().ReceiveData(
        Json::Parse(R"({"set": {"package": [{"uid": 5001, "i_item": 103, "quantity": 25},
                                            {"uid": 5001, "i_item": 102, "quantity": 25}]}})"),
        1000);
    // This bounds the search for the next level that unlocks something, so it must be set before
    // GetUnlockItemConfigIds is called.
    Market().TradePostMaxLevel = 9;
    // The switches are keyed by the number of the goods, and 0 forbids them. Goods 3 are on sale
    // in two entries, which have to be added up.
    Market().HandleTradingGoodsPayload(Json::Parse(
        R"({"item_switch": {"4": 0}, "good_list": [
            {"config_id": 3, "list": [{"batch_size": 10, "quantity": 2}, {"batch_size": 10, "quantity": 1}]}]})"));
  }
  static TradePostModule& Market() { return ModuleRefer::TradePostModule(); }
};

TEST_F(TradeGoods, WhatIsOwnedCanBeSoldInWholeBatches) {
  const std::vector<SalableGoodsData> goods = Market().FindSalableGoods();
  ASSERT_EQ(goods.size(), 3u) << "forbidden goods are left out";
  // What can be sold comes first, then what the player lacks, and locked goods last.
  EXPECT_THAT((std::array{goods[0].id, goods[1].id, goods[2].id}), ElementsAre(3, 1, 2));
  // Of the 25 pieces owned, two batches of 10 can be listed and the remaining 5 don't count.
  EXPECT_EQ(goods[0].batchOwn, 2);
  // Both entries of the payload are summed: 10 * 2 + 10 * 1.
  EXPECT_EQ(goods[0].amountOnSale, 30);
  EXPECT_TRUE(goods[2].isLocked);
  // Locked goods report nothing owned, although the bag holds 25 pieces of item 102.
  EXPECT_EQ(goods[2].amountOwn, 0);
  // A payload replaces the switches of the one before it, so with an empty set goods 4 are allowed
  // again.
  Market().HandleTradingGoodsPayload(Json::Parse(R"({"item_switch": {}})"));
  EXPECT_EQ(Market().FindSalableGoods().size(), 4u);
}

TEST_F(TradeGoods, TheNextLevelThatOpensAnyIsFoundUpToTheHighest) {
  int32_t level = 0;
  // `level` is an output: the search goes up from 3 and stops at 7, the requirement of goods 2.
  EXPECT_THAT(Market().GetUnlockItemConfigIds(3, level), ElementsAre(2));
  EXPECT_EQ(level, 7);
  // Nothing opens from 8 on, so the search ends with an empty result and leaves `level` at the
  // highest one, 9.
  EXPECT_TRUE(Market().GetUnlockItemConfigIds(8, level).empty());
  EXPECT_EQ(level, 9);
  EXPECT_TRUE(Market().GetUnlockItemConfigIds(30, level).empty()) << "beyond the highest level it must end";
}

// The two packages differ in their limit: `once` is used up after one purchase, while -1 in
// `always` means that no number of purchases exhausts it.
class Catalogue : public ShopRules {
 protected:
  Catalogue()
      : RulesTest({{"iap_package", R"([{"InternalId": 1, "Id": "once", "Times": 1},
                                       {"InternalId": 2, "Id": "always", "Times": -1, "RewardResource": 500}])"},
                   {"iap_package_group", R"([{"InternalId": 11, "Id": "a"}, {"InternalId": 12, "Id": "b"},
                                             {"InternalId": 13, "Id": "c"}])"}}) {
    // The clock is set in milliseconds but the catalogue counts in seconds. It is therefore second
    // 5000, after an end_time of 4000 and before one of 9000.
    ServerTime::Instance().SetServerTime(5'000'000);
  }

  static IAPModule& Shop() { return ModuleRefer::IAPModule(); }
  static void Answer(const char* catalogue, bool isGood = true) {
    // Asking for the module before the dispatch makes sure that it exists and can hear the answer.
    Shop();
    ServiceManager::Instance().DispatchCallback(PlayerGetIapPackagesParameter::SERVICE_EVENT_NAME, isGood,
                                                ServiceResponse(nullptr, Json::Parse(catalogue)));
  }
  static std::vector<std::string> Groups() {
    std::vector<std::string> groups;
    for (const auto& package : *Shop().PackageList) {
      groups.push_back(package->s_iap_package_group);
    }
    return groups;
  }
};

TEST_F(Catalogue, HoldsWhatCanBeBoughtAndRecommendsTheBestRankUntilItIsGone) {
  EXPECT_FALSE(Shop().AnyPackageAvaiable());
  // Each entry tries one rule: the first has ended, the second carries another package inside it,
  // the third has been paid for 70 times without a limit, the fourth has used up its single
  // purchase, and the fifth names a package that the table doesn't have.
  Answer(R"({"package": [
    {"s_iap_package": "once", "s_iap_package_group": "a", "end_time": 4000, "display_priority": 9},
    {"s_iap_package": "once", "s_iap_package_group": "b", "display_priority": 1, "end_time": 9000,
     "more_packages": [{"s_iap_package": "always", "s_iap_package_group": "x"}]},
    {"s_iap_package": "always", "s_iap_package_group": "c", "pay_times": 70, "display_priority": 3},
    {"s_iap_package": "once", "s_iap_package_group": "c", "pay_times": 1},
    {"s_iap_package": "unknown", "s_iap_package_group": "c"}],
    "gold": [{"s_iap_gold_package": "d", "ex_diamond": 5}], "diy_lottery": {"start_time": 1, "end_time": 9000}})");
  // The ended offer a stays in the list, while the used-up and the unknown package are dropped.
  // The nested package of group x isn't listed beside its parent.
  EXPECT_THAT(Groups(), ElementsAre("a", "b", "c"));
  EXPECT_TRUE(Shop().AnyPackageAvaiable()) << "an offer that is over doesn't count";
  EXPECT_EQ(Shop().DiamondPackage().size(), 1u);
  const auto recommended = Shop().GetRecommondPackageData();
  // The lower display_priority wins, so b with 1 goes before c with 3.
  EXPECT_EQ(recommended->s_iap_package_group, "b");
  // The nested package came without an end of its own and takes over that of its parent.
  EXPECT_EQ(recommended->MorePackages()->front()->end_time, 9000);
  // The argument is the number of a group: 13 is c. Number 14 has no row, which gives null.
  EXPECT_EQ(Shop().GetIapPackageForBuy(13)->pay_times, 70);
  EXPECT_EQ(Shop().GetIapPackageForBuy(14), nullptr);
  EXPECT_TRUE(Shop().DiyLotteryInfo->IsInDiyLotteryEvt());

  Answer("{}", false);
  // A failed answer changes nothing, so even the same object is still recommended.
  EXPECT_EQ(Shop().GetRecommondPackageData(), recommended);
  Answer("{}");
  // A good answer without packages or gold keeps both lists as they were, but the lottery is
  // cleared when the answer doesn't mention it.
  EXPECT_EQ(Groups().size(), 3u);
  EXPECT_EQ(Shop().DiamondList->size(), 1u);
  EXPECT_EQ(Shop().DiyLotteryInfo, nullptr);

  IAPPackageData next;
  next.s_iap_package = "once";
  next.s_iap_package_group = "b";
  next.pay_times = 1;
  // One payment reaches the limit of `once`, so b can't be bought any more. Package c isn't
  // recommended in its place, although it still could be bought.
  Shop().UpdateIapPackage(next);
  Shop().UpdateIapDiamond({"d", 0});
  EXPECT_EQ(Shop().DiamondList->front().ex_diamond, 0);
  EXPECT_EQ(Shop().GetRecommondPackageData(), nullptr)
      << "it is bought out, and the next catalogue is on its way";
}
