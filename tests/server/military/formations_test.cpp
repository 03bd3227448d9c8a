// Saved formations: each way that the game names has to open its own one.
#include "server/db/game_order.h"
#include "server/features/economy/benefits.h"
#include "server/features/shop/orders.h"
#include "server/op/item.h"
#include "server/op/month_card.h"
#include "tests/server/server_test.h"

namespace server {
namespace {

// The base fixture plays whichever account its constructor gets, and each test drives it only
// through items, orders and the clock. The count goes from 1 to 2 with VIP and to 3 with the month
// card.
class Formations : public ServerTest {
 protected:
  using ServerTest::ServerTest;

  int64_t Slots() {
    return Ask([](Call& call) { return BoostedDown(call, "calc_army_formation"); });
  }
  void Use(const char* item, int64_t amount) {
    Give(item, amount);
    Do(op::ItemUseItem{.i_item = GoodsId(item), .amount = amount});
  }
  void ReachVip() {
    Use("item_vip_points_500", 7);
    Use("item_vip_time_1d", 1);
  }
  // Submitting only gives back an order_id, so the order is looked up and delivered by hand in a
  // call of its own.
  void BuyMonthCard() {
    const Json order = Do(op::MonthCardSubmitOrder{.id = "month_card_7"});
    With([&](Call& call) { DeliverOrder(call, call.Get<db::GameOrder>(order["order_id"].AsText())); });
  }
};

class FirstFormations : public Formations {
 protected:
  FirstFormations() : Formations(Account::New) {}
};

TEST_F(Formations, OpenWithTheStrongholdWithVipAndWithTheMonthCard) {
  EXPECT_EQ(Slots(), 1);
  ReachVip();
  EXPECT_EQ(Slots(), 2);
  BuyMonthCard();
  EXPECT_EQ(Slots(), 3);
  Skip(Day);
  EXPECT_EQ(Slots(), 3) << "the third one was bought, whatever has become of VIP";
  // Eight days have passed by now, so the card no longer counts either.
  Skip(7 * Day);
  EXPECT_EQ(Slots(), 1);
}

TEST_F(FirstFormations, ComeWithVipAndTheCardAlsoBeforeTheStrongholdIsHigh) {
  EXPECT_EQ(Slots(), 0);
  ReachVip();
  // VIP takes this account from 0 straight to 2, so the ways don't simply add one each.
  EXPECT_EQ(Slots(), 2);
  BuyMonthCard();
  EXPECT_EQ(Slots(), 3);
}

}  // namespace
}  // namespace server
