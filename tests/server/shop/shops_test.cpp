// The rules of the shops, of paid orders and of the trade post.
#include "server/db/npc_store.h"
#include "server/db/trade_sell_slot.h"
#include "server/db/user_info_ext.h"
#include "server/features/economy/goods.h"
#include "server/features/economy/prices.h"
#include "server/features/kingdom/cities.h"
#include "server/features/march/marches.h"
#include "server/features/neighbours/neighbours.h"
#include "server/features/shop/orders.h"
#include "server/features/shop/trade.h"
#include "server/op/activity.h"
#include "server/op/city.h"
#include "server/op/item.h"
#include "server/op/player.h"
#include "server/op/trade.h"
#include "server/rules/tables.h"
#include "server/rules/weeks.h"
#include "server/table/choose_chest_group.h"
#include "server/table/choose_chest_main.h"
#include "server/table/drop_group.h"
#include "server/table/drop_main.h"
#include "server/table/iap_package.h"
#include "server/table/item_compose.h"
#include "server/table/itemlist.h"
#include "server/table/npc_store.h"
#include "server/table/npc_store_group.h"
#include "server/table/shop_category.h"
#include "server/table/shop_group.h"
#include "server/table/shop_link.h"
#include "server/table/trading_post_config.h"
#include "server/table/trading_post_item.h"
#include "server/table/trading_post_resource.h"
#include "tests/server/server_test.h"

namespace server {
namespace {

// Checks the content's prices against each other and plays through purchases, paid orders, the
// stall and the trade post. Some tests only walk through table rows and name the row that breaks a
// rule; the others act as the player and compare what he owns before and after. A paid order takes
// two steps, the operation that submits it and ReportPayment, and time may pass between them.
// Trade tests send a march built by Caravan and skip the clock until it has done its work or is
// back. Where neighbours have to buy at the trade post, the test first lets them move, as the
// fixture keeps them still.
class ShopTest : public SeasonedServerTest {
 protected:
  static op::ItemBuyGoods Buying(std::string_view link, int64_t amount) {
    return {.i_shop = IdOf<table::ShopLink>(link), .amount = amount};
  }
  int64_t Diamonds() { return Has("resource_diamond"); }

  // Finds the order again by the id in the payload that the submitting operation gave, so that a
  // test can report the same order twice, or days later.
  void ReportPayment(const Json& order) {
    With([&](Call& call) { DeliverOrder(call, call.Get<db::GameOrder>(order["order_id"].AsText())); });
  }

  // Goes to the first trading post of the table, always with the one-hour speed-up as its goods.
  // With type 1 it puts batches on sale in a stall at a price; with type 2 it fetches what lies in
  // the stall, and batches and price stay 0.
  static op::TradeStartTradeMarch Caravan(int64_t type, int64_t slot = 0, int64_t batches = 0,
                                          int64_t price = 0) {
    const auto& post = Rows<table::TradingPostConfig>().front();
    return {
        post.CoordinateX, post.CoordinateY, type, slot, GoodsId("item_building_speedup_1h"), batches, price};
  }
};

TEST_F(ShopTest, PackagesAreWorthTheDiamondsThatTheyPromise) {
  for (const auto& package : Rows<table::IapPackage>()) {
    int64_t worth = 0;
    for (const auto& [item, count] : AmountsOf(package.RewardItem)) {
      // An item counts at its undiscounted shop price: two that cost 300 each add 600. One without
      // such an offer adds nothing, so the sum is rather too low than too high.
      const auto* offer = FindRow<table::ShopLink>(
          [item = item](const table::ShopLink& link) { return link.Itemid == item && link.Discount == 0; });
      worth += offer ? count * offer->Price : 0;
    }
    EXPECT_LE(package.BonusDiamond, worth) << package.Id;
  }
}

TEST_F(ShopTest, NothingCostsMoreThanWhatItIsMadeOfOrHolds) {
  With([](Call& call) {
    const auto worth = [&](int64_t item, double count) {
      // Something without a price counts as a million apiece. As an ingredient it lets a recipe
      // pass, while as a result it makes the recipe fail unless the ingredients are worth as much.
      constexpr int64_t NotSold = 1'000'000;
      return count * static_cast<double>(PriceOfGoods(call, item, 1).value_or(NotSold));
    };
    const auto worthOf = [&](const Amounts& items) {
      double sum = 0;
      for (const auto& [item, count] : items) sum += worth(item, static_cast<double>(count));
      return sum;
    };
    for (const auto& recipe : Rows<table::ItemCompose>()) {
      EXPECT_LE(worthOf(recipe.ResultItem), worthOf(recipe.CostItem)) << recipe.Id;
    }
    for (const auto& offer : Rows<table::ShopLink>()) {
      const auto& item = Row<table::Itemlist>(offer.Itemid);
      // Only offers for diamonds are judged; the price of another offer is an amount of some other
      // currency.
      if (Row<table::ShopGroup>(offer.Group).Currency != DiamondId()) continue;
      if (item.Type == "chest") {
        double onAverage = 0;
        for (const auto& drop : Rows<table::DropMain>()) {
          // Chance is in ten-thousandths, and the amount is taken at the middle of its range. A
          // chance of 2500 for 2 to 4 pieces gives 0.25 * 6 / 2 = 0.75 pieces on average.
          const double count = drop.Chance / 10000.0 * static_cast<double>(drop.MinValue + drop.MaxValue) / 2;
          const bool isInside = Row<table::DropGroup>(drop.DropGroup).Id == item.Para1;
          onAverage += isInside ? worth(drop.ItemId, count) : 0;
        }
        EXPECT_LE(offer.Price, onAverage) << offer.Id;
      }
      if (item.Id == "item_chest_choice") {
        // From this chest the player picks what he wants, so an average is no measure: each choice
        // has to be worth the price by itself.
        for (const auto& choice : Rows<table::ChooseChestMain>()) {
          const bool isInside = Row<table::ChooseChestGroup>(choice.GroupId).Id == item.Para1;
          EXPECT_TRUE(!isInside || offer.Price <= worth(choice.Item, choice.Quantity)) << choice.Id;
        }
      }
    }
  });
}

TEST_F(ShopTest, WhatAShopListsStandsInOneOfItsTabs) {
  for (const auto& offer : Rows<table::ShopLink>()) {
    // A visible offer in a group without a shop list needs no tab. One that is listed needs a tab
    // that matches both its category and its group.
    const bool isListed = offer.Visible == 1 && Row<table::ShopGroup>(offer.Group).IfShopListDisplay;
    EXPECT_TRUE(!isListed || FindRow<table::ShopCategory>([&offer](const table::ShopCategory& tab) {
      return tab.Id == offer.Category && tab.Group == offer.Group;
    })) << offer.Id;
  }
}

// The daily limit is exactly 5: after 4 another 2 would make 6 and are refused, while the next day
// 5 go through at once.
TEST_F(ShopTest, LimitedGoodsRunOutAndReturnTheNextDay) {
  Do(Buying("shop_daily_speedup", 4));
  EXPECT_TRUE(IsRefused(Buying("shop_daily_speedup", 2), "There are not that many left."));
  Skip(Day);
  Do(Buying("shop_daily_speedup", 5));
  EXPECT_TRUE(IsRefused(Buying("shop_chest_treasure", 1), refusal::Locked));
}

TEST_F(ShopTest, ADiscountThatIsUsedUpCostsItsOldPrice) {
  // Goes to the very start of the next week, so that hours skipped from here on are hours since
  // the week began.
  Skip(StartOfPeriod(Now(), Week) + Week - Now());
  const int64_t before = Diamonds();
  Do(Buying("shop_discount_tele", 2));
  Do(Buying("shop_discount_tele", 1));
  // The first two cost 180 each and the third 300, which makes 660 diamonds.
  EXPECT_EQ(before - Diamonds(), 2 * 180 + 300);
}

TEST_F(ShopTest, ADiscountHoldsForWhoeverTapsAtItsLastMoment) {
  Skip(StartOfPeriod(Now(), Week) + Week - Now());
  const auto pay = [this] {
    const int64_t before = Diamonds();
    Do(Buying("shop_discount_tele", 1));
    return before - Diamonds();
  };
  // 144 hours are six days. Two seconds past them the discount is still granted, and ten seconds
  // later it is not.
  Skip(144 * Hour + 2);
  EXPECT_EQ(pay(), 180);
  Skip(10);
  op::ItemBuyGoods late = Buying("shop_discount_tele", 1);
  // The price tells what the buyer expects to pay. With 180 the late purchase is refused, while
  // one that names no price goes through at 300. Only one piece has been bought at the discount by
  // then, and the test above buys two, so it is the time that has ended it.
  late.price = 180;
  EXPECT_TRUE(IsRefused(late, refusal::OfferTooLow));
  EXPECT_EQ(pay(), 300);
}

TEST_F(ShopTest, AnOrderIsCreditedOnceAndOnlyWhenItIsPaid) {
  const int64_t before = Diamonds();
  const Json order = Do(op::PlayerSubmitOrder{.id = "diamonds_3", .pay_type = 1});
  EXPECT_EQ(Diamonds(), before);

  ReportPayment(order);
  // The second report of the same order must add nothing, so that 1200 + 200 diamonds arrive once.
  ReportPayment(order);
  EXPECT_EQ(Diamonds(), before + 1200 + 200);
}

TEST_F(ShopTest, APaidPackageArrivesEvenAfterItsOfferHasEnded) {
  const op::PlayerSubmitOrder ordering{.id = "package_level_20", .s_iap_package_group = "group_level_20"};
  const Json order = Do(ordering);
  Skip(3 * Day);
  // Shows that the offer is really over for new orders before the old one is paid. The delivery
  // must not depend on whether the offer still stands.
  EXPECT_TRUE(IsRefused(ordering, "This package is no longer on offer."));
  ReportPayment(order);
  EXPECT_EQ(Has("item_building_speedup_8h"), 8);
}

TEST_F(ShopTest, APaymentCountsForTheOfferThatThePlayerHasSeen) {
  const op::PlayerSubmitOrder ordering{.id = "package_war_3", .s_iap_package_group = "group_war"};
  const Json order = Do(ordering);
  Skip(Week);
  ReportPayment(order);
  // The payment for last week's order has not used up this week's offer, so the package can be
  // ordered again. Once this second order is paid, the present offer is used up.
  ReportPayment(Do(ordering));
  EXPECT_TRUE(IsRefused(ordering, "This package is no longer on offer."));
}

TEST_F(ShopTest, AnOrderFromAnOlderWorldCountsForThePresentOffer) {
  const op::PlayerSubmitOrder ordering{.id = "package_war_3", .s_iap_package_group = "group_war"};
  const Json order = Do(ordering);
  // An order time of 0 belongs to no week that could be compared. Such an order uses up the
  // present offer, unlike the week-old one in the test above.
  With([&](Call& call) { call.Edit(call.Get<db::GameOrder>(order["order_id"].AsText())).ordered_at = 0; });
  ReportPayment(order);
  EXPECT_TRUE(IsRefused(ordering, "This package is no longer on offer."));
}

using YoungShopTest = ServerTest;

TEST_F(YoungShopTest, WhatOnlyAlliesCanUseIsNotSoldToOthers) {
  EXPECT_TRUE(IsRefused(op::ItemBuyGoods{.i_shop = IdOf<table::ShopLink>("shop_alliancetele"), .amount = 1},
                        "Join an alliance first."));
  const op::PlayerSubmitOrder package{.id = "package_alliance",
                                      .s_iap_package_group = "iap_package_alliance_group_1"};
  EXPECT_TRUE(IsRefused(package, "This package is no longer on offer."));
  // Do throws at a refusal, so the call is the check itself: for a seasoned player, who has an
  // alliance, the same package is on offer.
  DoAs(AddPlayer(Account::Seasoned), package);
}

TEST_F(ShopTest, DiamondsBuySomePackagesAsOftenAsMoneyWould) {
  const op::PlayerDiamondBuyIap buying{.id = "package_builder_1", .s_iap_package_group = "group_builder"};
  const int64_t before = Diamonds(), tokens = Has("item_lottery_token");
  // All three purchases have to go through, as Do would throw otherwise. They cost 4500 diamonds
  // and bring 15 tokens, and the fourth is refused.
  for (int i = 0; i < 3; ++i) Do(buying);
  EXPECT_EQ(Diamonds(), before - 3 * 1500);
  EXPECT_EQ(Has("item_lottery_token"), tokens + 3 * 5);
  EXPECT_TRUE(IsRefused(buying, "This package is no longer on offer."));
  EXPECT_TRUE(IsRefused(op::PlayerDiamondBuyIap{.id = "package_first", .s_iap_package_group = "group_first"},
                        "Diamonds don't buy this package."));
}

TEST_F(ShopTest, TheStallTakesItsPriceAndPutsOutOtherGoods) {
  Do(op::PlayerNpcStoreGoodsList{});
  // Puts known goods into slot 2, so that the price of 1200 and the reward don't depend on what
  // the stall happens to have.
  With([&](Call& call) { call.Own<db::NpcStore>().goods[2] = IdOf<table::NpcStore>("stall_teleport"); });
  const int64_t before = Diamonds(), teleports = Has("item_targettele");
  Do(op::PlayerNpcStoreBuyGoods{.slot_id = 2});
  EXPECT_EQ(Diamonds(), before - 1200);
  EXPECT_EQ(Has("item_targettele"), teleports + 1);
  const Amounts goods = Own<db::NpcStore>().goods;
  // Counts the slots that hold the same goods as slot 2 does now. The result is 1 only if the
  // replacement doesn't repeat what another slot has.
  EXPECT_EQ(std::ranges::count(goods, goods.Get(2), [](const auto& slot) { return slot.second; }), 1);
  EXPECT_TRUE(IsRefused(op::PlayerNpcStoreBuyGoods{.slot_id = 5}, refusal::NotFound));
}

/// Otherwise the two together would make diamonds without end.
TEST_F(ShopTest, TheStallAsksAsMuchAsTheTradingPostPays) {
  // The post's standard price is for a whole group of pieces. At 30 diamonds for a group of 10, an
  // amount of 25 is worth 30 * 25 / 10 = 75. What the post doesn't trade is worth 0.
  const auto worth = [](int64_t goods, int64_t amount) {
    for (const auto& ware : Rows<table::TradingPostItem>()) {
      if (ware.ItemId == goods) {
        return static_cast<double>(ware.PriceStandard * amount) / static_cast<double>(ware.GroupQuantity);
      }
    }
    for (const auto& ware : Rows<table::TradingPostResource>()) {
      if (ware.ResourceId == goods) {
        return static_cast<double>(ware.PriceStandard * amount) / static_cast<double>(ware.GroupQuantity);
      }
    }
    return 0.0;
  };
  constexpr int64_t PaidInDiamonds = 2;
  for (const auto& goods : Rows<table::NpcStore>()) {
    const bool takesDiamonds = Row<table::NpcStoreGroup>(goods.GroupId).GroupType == PaidInDiamonds;
    const double price = takesDiamonds ? static_cast<double>(goods.CurrentCostValue)
                                       : worth(goods.CostResource, goods.CurrentCostValue);
    if (price > 0) {  // nobody buys gold
      // A reward is either an item or a resource; where the other column is 0, the larger of the
      // two is the id that counts.
      EXPECT_GE(price, worth(std::max(goods.ItemReward, goods.ResourceReward), goods.RewardValue))
          << goods.Id;
    }
  }
}

// The seasoned player has reached level 20 but not 21, so the second gift is refused for another
// reason than the repeated first one.
TEST_F(ShopTest, ALevelGiftIsClaimedOnceFromItsLevelOn) {
  Do(op::CityRewardLevelGift{20});
  EXPECT_TRUE(IsRefused(op::CityRewardLevelGift{20}, refusal::AlreadyDone));
  EXPECT_TRUE(IsRefused(op::CityRewardLevelGift{21}, refusal::Locked));
}

TEST_F(ShopTest, TheCheapestBatchesAreBoughtFirst) {
  Do(op::TradeGetGoods{});
  const Json report = Do(op::TradeBuy{GoodsId("item_building_speedup_1h"), 1, 30, 5})["cheaper_data"];
  // Three batches at 29 are taken before two at 30, for 147 diamonds. Five at 30 would cost 150,
  // hence the 3 that are reported as saved.
  EXPECT_EQ(report["diamond"].AsLong(), 3 * 29 + 2 * 30);
  EXPECT_EQ(report["save"].AsLong(), 3);
}

TEST_F(ShopTest, AListingKeepsToStallsPricesAndWeight) {
  // Each of these breaks one rule: stall 1 is in use from the start, a price of 36 is too high
  // although 33 is accepted elsewhere, and 23 batches are too many where 4 are carried.
  EXPECT_TRUE(IsRefused(Caravan(1, 1, 1, 30), "This stall is in use."));
  EXPECT_TRUE(IsRefused(Caravan(1, 2, 1, 36), "You can't ask this price."));
  EXPECT_TRUE(IsRefused(Caravan(1, 2, 23, 30), "The caravan can't carry that much."));
}

TEST_F(ShopTest, AStallThatIsNotTooDearIsSoldOutInAnyKingdom) {
  for (const int64_t kid : {HomeKingdom, int64_t{3}}) {
    With([&](Call& call) {
      // The city has to be in the kingdom before the caravan leaves, because the stall's row is
      // looked up under that kingdom. Buyers come only once the neighbours may move.
      MoveCity(call, *FreeSiteNear(call, {kid, 150, 150}, 4));
      KeepNeighboursStill(call, false);
    });
    EXPECT_GT(Do(op::TradeGetGoods{})["good_list"][0]["total"].AsLong(), 0) << kid;
    Do(Caravan(1, 2, 4, 30));
    Skip(4 * Hour);
    EXPECT_EQ(Find<db::TradeSellSlot>(kid, uid, 2)->sold, 4) << kid;
  }
  // The loop has left the city in kingdom 3, where stall 1 is free. At 33 none of the four batches
  // finds a buyer in the time in which all were sold at 30.
  Do(Caravan(1, 1, 4, 33));
  Skip(4 * Hour);
  EXPECT_EQ(Find<db::TradeSellSlot>(3, uid, 1)->sold, 0) << "above the standard price";
}

TEST_F(ShopTest, ACaravanThatIsTurnedBackReturnsItsGoods) {
  const int64_t before = Has("item_building_speedup_1h");
  Do(Caravan(1, 2, 4, 33));
  With([](Call& call) { TurnBack(call, *OwnMarches(call).back()); });
  Skip(Hour);
  EXPECT_EQ(Has("item_building_speedup_1h"), before);
  // Not only are the goods back; the stall keeps no row of the listing either.
  EXPECT_FALSE(Find<db::TradeSellSlot>(HomeKingdom, uid, 2));
}

TEST_F(ShopTest, GoodsStayOnSaleWhenTheCaravanThatWasToFetchThemTurnsBack) {
  const auto status = [this] { return Find<db::TradeSellSlot>(HomeKingdom, uid, 1)->status; };
  // Sends a caravan to fetch the goods of stall 1, turns it back at once and waits for its return.
  // The stall must then have the status from which it started, be it on sale or taken off.
  const auto recall = [this] {
    Do(Caravan(2, 1));
    With([](Call& call) { TurnBack(call, *OwnMarches(call).back()); });
    Skip(Hour);
  };
  recall();
  EXPECT_EQ(status(), stall_status::OnSale);
  Do(op::TradeDelist{1});
  recall();
  EXPECT_EQ(status(), stall_status::Unshelved);
  Do(op::TradeResell{1});
  With([](Call& call) { KeepNeighboursStill(call, false); });
  // Stops one second short of half an hour, so that the buyer's visit falls into the minute that
  // the caravan is under way. He can't have the goods then, and has to find them on a later visit.
  Skip(30 * Minute - 1);
  Do(Caravan(2, 1));
  Skip(Minute);  // a buyer comes while the caravan is on its way
  With([](Call& call) { TurnBack(call, *OwnMarches(call).back()); });
  Skip(4 * Hour);
  EXPECT_EQ(status(), stall_status::SoldOut) << "he comes again";
}

TEST_F(ShopTest, OnlyAFullPotIsEmptied) {
  const auto buy = [this] {
    ReportPayment(Do(op::PlayerSubmitOrder{.id = "iap_diamond_piggybank", .pay_type = pay_type::SavingPot}));
    return Own<db::UserInfoExt>().saving_pot;
  };
  const int64_t limit = WholeConstant("piggy_bank_score_limit");
  const auto before = Own<db::UserInfoExt>().saving_pot;
  ASSERT_LT(before.score, limit);
  // Below the limit a payment leaves the pot as it is.
  EXPECT_EQ(buy().score, before.score);
  Do(Buying("shop_building_speedup_5m", 5));  // each purchase brings points
  // The score still stands at the limit after the pot has been emptied; it is claim_num that tells
  // of it. As "before" was read ahead of the first payment, a claim counted for that one would
  // show here as 2.
  EXPECT_EQ(buy().score, limit);
  EXPECT_EQ(Own<db::UserInfoExt>().saving_pot.claim_num, before.claim_num + 1);
}

TEST_F(ShopTest, NeighboursBuyInEachCycleOfThePrizePool) {
  Skip(3 * Week);
  ReportPayment(Do(op::PlayerSubmitOrder{.id = "diamonds_1", .pay_type = pay_type::Diamonds}));
  const Json pool = Do(op::ActivityGetCycleDiamondInfo{});
  // The player has paid in himself, so a total above zero would prove little. More than ten times
  // his share has to come from others.
  EXPECT_LT(pool["myContribution"].AsLong() * 10, pool["contributeInfo"]["contribution"].AsLong());
}

}  // namespace
}  // namespace server
