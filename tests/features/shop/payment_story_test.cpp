// What has been paid arrives once, whatever happens on the way.
#include "data/db/rewards.h"
#include "framework/ui/ui_manager.h"
#include "game/base/module_refer.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/ui/notices/game_popup_module.h"
#include "game/ui/restart_dialogs.h"
#include "sdk/pl_payment.h"
#include "support/story.h"

// Buys in the game while server.Faults disturbs the store, the payment server or the game server,
// and checks that each purchase is credited once. Diamonds() is read first, and the expected sum
// grows by 100 or 600 for each pack. AwaitDiamonds waits for a sum to be reached, while HasAtLast
// also makes sure that nothing is added later. A fault with "times" wears off by itself; one
// without it lasts until Faults("[]").
class PaymentStory : public Story {
 protected:
  static constexpr int64_t InThePack = 100;
  static constexpr int64_t InTheSecondPack = 600;

  // Windows are closed first, so that the way to the shop starts at the HUD whatever the last
  // purchase left open.
  void BuyDiamonds(const char* price = "[USD 0.99]") {
    player.CloseWindows().Tap("p_btn_pay_activity").Tap("IapPrizePoolMainUIMediator/p_btn_buy").Tap(price);
  }
  void AwaitDiamonds(int64_t diamonds) {
    // At least the sum is enough here; a test that must rule out a double credit compares exactly
    // afterwards.
    player.Until(
        "the diamonds have come", [=] { return Diamonds() >= diamonds; }, 30s);
  }
  /// And no more, though everything may be told again.
  void HasAtLast(int64_t diamonds) {
    AwaitDiamonds(diamonds);
    player.Wait(16s);
    EXPECT_EQ(Diamonds(), diamonds);
  }
  /// The day's greeting may come before that or after it.
  void ReadsOfLatePurchase() {
    // Whichever window comes first ends the wait. If it is the daily sign-in, it is put away so
    // that the message can follow.
    player.Until("somebody greets", [] { return !GamePopupModule::IsPlayerFree(); });
    if (UIManager::Instance().IsOpened("DailySigninUIMediator")) player.Back();
    player.Sees("MessageBoxOneMediator/[toast_payment_arrived]");
  }
};

TEST_F(PaymentStory, AnAnswerThatIsLostOrRepeatedCreditsOnce) {
  const int64_t diamonds = Diamonds();
  // One fault drops the order's submission and the other doubles the payment's message, yet the
  // sum may rise by 100 only.
  server.Faults(R"([{"kind": "cut", "match": "Player:SubmitOrder", "times": 1},
                    {"kind": "repeat", "match": "/publisher/payment", "times": 1}])");
  BuyDiamonds();
  AwaitDiamonds(diamonds + InThePack);

  server.Faults(R"([{"kind": "lose", "match": "/publisher/payment", "times": 1}])");
  BuyDiamonds();
  player.Sees("[toast_payment_late]");
  // The purchase is reported as late, so its 100 must not have been counted yet.
  EXPECT_EQ(Diamonds(), diamonds + InThePack);
  AwaitDiamonds(diamonds + 2 * InThePack);

  server.Faults(R"([{"kind": "cut", "match": "/publisher/store/buy", "times": 1}])");
  BuyDiamonds();
  AwaitDiamonds(diamonds + 3 * InThePack);

  server.Faults(R"([{"kind": "cut", "match": "/publisher/payment", "times": 1}])");
  BuyDiamonds();
  player.Sees("[toast_payment_late]");
  HasAtLast(diamonds + 4 * InThePack);

  // This time the store stays unreachable until the fault is lifted, so the player is told of a
  // failure. Buying again yields one pack for both attempts: the sum goes from 400 to 500 above
  // the start.
  server.Faults(R"([{"kind": "cut", "match": "/publisher/store/"}])");
  BuyDiamonds();
  player.Sees("[toast_payment_failed]");
  server.Faults("[]");
  BuyDiamonds();  // the store tells of what it has sold, and takes no more money
  player.Sees("[toast_payment_arrived]");
  HasAtLast(diamonds + 5 * InThePack);
}

TEST_F(PaymentStory, NothingIsChargedTwiceThoughTheStoresAnswerIsLost) {
  // Makes two attempts at the same purchase: the first looks like a failure, the second must
  // deliver what the first has already bought. Three uses make six attempts but leave three orders
  // in the store.
  const auto buy = [this](const char* window, const char* button) {
    server.Faults(R"([{"kind": "cut", "match": "/publisher/store/"}])");
    player.CloseWindows().Open(window).Tap(button).Sees("[toast_payment_failed]").Wait(4s);
    server.Faults("[]");
    player.CloseWindows().Open(window).Tap(button).Sees("[toast_payment_arrived]").Wait(4s);
  };
  buy("DailyMonthIAPUIMediator", "[USD 9.99]");
  EXPECT_EQ(DBRefer::UserMonthCardDatabase().GetLeftDay(), 30);
  const int64_t diamonds = Diamonds();
  buy("SavingPotUIMediator", "p_btn_buy_money");
  EXPECT_EQ(Diamonds(), diamonds + 900);
  buy("DailyPackageUIMediator", "p_btn_purchase#1");
  player.Sees("DailyPackageUIMediator/p_text_value", "Only 1 left");
  EXPECT_EQ(server.Rows("store_order").Size(), 3);
}

TEST_F(PaymentStory, WhatThePaymentServerDoesNotConfirmIsToldAgainAndClosesNothing) {
  const int64_t diamonds = Diamonds();
  // HTTP status 200 alone is no confirmation, since the body carries a refusal. The order has to
  // be kept and sent again, and a second purchase must still be possible meanwhile: two packs, 200
  // diamonds.
  server.Faults(R"([{"kind": "status", "status": 200, "match": "/publisher/payment", "times": 1,
                     "body": "{\"code\": 7, \"msg\": \"refused\"}"}])");
  BuyDiamonds();
  player.Sees("[toast_payment_late]");
  BuyDiamonds();
  HasAtLast(diamonds + 2 * InThePack);

  // The same without a body of its own, which must not count as a confirmation either.
  server.Faults(R"([{"kind": "status", "status": 200, "match": "/publisher/payment", "times": 1}])");
  BuyDiamonds();
  player.Sees("[toast_payment_late]").Wait(16s);
  BuyDiamonds();
  HasAtLast(diamonds + 4 * InThePack);
}

TEST_F(PaymentStory, SeveralRefusedOrdersAreToldAgainAtAnEvenPace) {
  // The three orders draw on the same 12 refusals, about four for each. If each order were
  // repeated at its own quick pace, the refusals would run out during the waits and the next
  // attempts would go through; three remaining rows show that none did.
  server.Faults(R"([{"kind": "status", "status": 200, "match": "/publisher/payment", "times": 12,
                     "body": "{\"code\": 7, \"msg\": \"refused\"}"}])");
  for (int order = 0; order < 3; ++order) {
    BuyDiamonds();
    player.Sees("[toast_payment_late]").Wait(4s);
  }
  player.Wait(20s);  // told too often, they would be accepted by now
  EXPECT_EQ(server.Rows("store_purchase").Size(), 3);
}

TEST_F(PaymentStory, ALatePaymentClosesNoOtherPackage) {
  server.Faults(R"([{"kind": "lose", "match": "/publisher/payment", "times": 1}])");
  BuyDiamonds("[USD 4.99]");
  player.Sees("[toast_payment_late]").CloseWindows();
  const int64_t diamonds = Diamonds();
  // Two unrelated package windows are open when the 600 diamonds arrive. Both must still be there,
  // in the same order.
  player.Open("IAPRelevantPackageUIMediator").Open("IAPPackageBuySuccessUIMediator");
  AwaitDiamonds(diamonds + InTheSecondPack);
  player.Wait(1s).Sees("IAPPackageBuySuccessUIMediator").Back().Sees("IAPRelevantPackageUIMediator");
}

TEST_F(PaymentStory, ALatePackageIsToldOnceThePlayerIsFree) {
  server.Faults(R"([{"kind": "lose", "match": "/publisher/payment", "times": 1}])");
  player.Tap("p_btn_package")
      .Tap("p_btn_buy_money")
      .Sees("[toast_payment_late]")
      .CloseWindows()
      .Tap("[Mail]");
  player.Until(
      "the items are in the bag", [] { return Owned("item_building_speedup_8h") == 4; }, 30s);
  player.Wait(1s).SeesNo("IAPPackageBuySuccessUIMediator");
  // The success window waits until the mail is left. Seven days are skipped before that, so it
  // appears after the offer has run out and must not offer another purchase.
  player.Skip(7 * 24h).Back().Sees("IAPPackageBuySuccessUIMediator");
  player.SeesNo("IAPPackageBuySuccessUIMediator/p_btn_buy_money");  // the offer has ended
}

TEST_F(PaymentStory, ALateMonthCardIsToldToWhoHasGoneOn) {
  server.Faults(R"([{"kind": "lose", "match": "/publisher/payment", "times": 1}])");
  player.Open("DailyMonthUIMediator").Tap("p_btn_activate").Tap("[USD 9.99]").Sees("[toast_payment_late]");
  player.CloseWindows().Wait(8s).Sees("[toast_payment_arrived]");
}

TEST_F(PaymentStory, APurchaseThatArrivesAfterARestartIsConfirmed) {
  const int64_t diamonds = Diamonds();
  server.Faults(R"([{"kind": "lose", "match": "/publisher/payment"}])");
  BuyDiamonds();
  player.Sees("[toast_payment_late]");
  // The restart comes before the fault is lifted, so that the payment can't get through in the old
  // session.
  Utils::RestartGame();
  server.Faults("[]");
  ASSERT_TRUE(LeavesAndArrives());
  AwaitDiamonds(diamonds + InThePack);
  ReadsOfLatePurchase();
}

TEST_F(PaymentStory, ALatePurchaseIsToldToItsBuyerOnly) {
  const auto openAccount = [this]() -> Driver& {
    return player.Tap("HudPlayerInfoMediator/p_btn_avatar").Tap("p_btn_settings").Tap("p_btn_account");
  };
  const int64_t buyer = Uid(), diamonds = Diamonds();
  // Binding gives the buyer a login by which this city can be found again after the new game.
  openAccount().Tap("p_btn_account_management").Tap("_bindButton[VK]").Sees("_unbindButton[VK]");
  server.Faults(R"([{"kind": "lose", "match": "/publisher/payment"}])");
  BuyDiamonds();
  player.Sees("[toast_payment_late]").CloseWindows();
  openAccount().Tap("_newGameButton").Tap("MessageBoxTwoMediator/[id_uppercase_confirm]");
  ASSERT_TRUE(LeavesAndArrives());
  ASSERT_NE(Uid(), buyer);
  player.CloseWindows();
  // Payments get through again while another city is being played. For 20 seconds the newcomer
  // must see no message about them.
  server.Faults("[]");
  player.Wait(20s).SeesNo("MessageBoxOneMediator");

  openAccount().Tap("_switchButton").Tap("AccountSwitchUIMediator/_switchButton[*VK]");
  player.Tap("AccountSwitchConfirmUIMediator/[id_uppercase_confirm]");
  ASSERT_TRUE(LeavesAndArrives());
  ASSERT_EQ(Uid(), buyer);
  ReadsOfLatePurchase();
  EXPECT_EQ(Diamonds(), diamonds + InThePack);
}

TEST_F(PaymentStory, WhoTapsOnWhileTheStoreIsAskedPaysOnce) {
  const int64_t diamonds = Diamonds();
  player.Tap("p_btn_pay_activity").Tap("IapPrizePoolMainUIMediator/p_btn_buy").Wait(2s);
  // The answer to the purchase is held open, so the two further taps fall on the blocking window
  // and must not start purchases of their own.
  player.Hurry("/publisher/store/buy");
  player.Tap("[USD 0.99]").Sees("NormalBlockUIMediator").Tap("[USD 0.99]").Wait(1s).Tap("[USD 0.99]");
  player.Calm();
  HasAtLast(diamonds + InThePack);
}

TEST_F(PaymentStory, OnePackIsBoughtRightAfterAnother) {
  const int64_t diamonds = Diamonds();
  BuyDiamonds();
  AwaitDiamonds(diamonds + InThePack);
  player.Hurry().Tap("p_btn_buy_premium").Calm();  // the list has just been filled again
  AwaitDiamonds(diamonds + InThePack + InTheSecondPack);
}

TEST_F(PaymentStory, AnExtraIsNoLongerPromisedOnceItHasBeenBought) {
  const int64_t diamonds = Diamonds();
  player.Tap("p_btn_pay_activity").Tap("IapPrizePoolMainUIMediator/p_btn_buy").Sees("p_value_extra", "+50");
  player.Wait(2s).Hurry("Player:GetIapPackages").Tap("p_btn_buy_premium");
  AwaitDiamonds(diamonds + InTheSecondPack);
  // The new extra has to be shown before Calm, while the package list may still be on its way.
  player.Wait(1s).Sees("p_value_extra", "+200").Calm();
}

TEST_F(PaymentStory, WhatIsPaidButNotDeliveredComesWithTheNextStart) {
  const int64_t diamonds = Diamonds();
  server.Faults(R"([{"kind": "lose", "match": "/publisher/payment"}])");
  BuyDiamonds();
  player.Sees("[toast_payment_late]").Wait(16s);
  BuyDiamonds();  // the same once more, which the store isn't asked for
  player.Sees("[toast_payment_awaited]").SeesNo("NormalBlockUIMediator");
  server.Faults(R"([{"kind": "lose", "match": "/publisher/payment"},
                    {"kind": "cut", "match": "/publisher/store/"}])");
  BuyDiamonds("[USD 4.99]");  // the store takes the money, and the game never hears of it
  player.Wait(16s);
  EXPECT_EQ(Diamonds(), diamonds);

  // Drops what the payment code holds in memory, so both purchases have to be recovered after the
  // restart. The three attempts amount to 100 + 600, because the repeated pack was never ordered
  // again.
  PLPayment::GetInstance().Reset();  // as the end of the process would
  server.Faults("[]");
  Utils::RestartGame();
  ASSERT_TRUE(LeavesAndArrives());
  ReadsOfLatePurchase();
  HasAtLast(diamonds + InThePack + InTheSecondPack);
  // One message stands for both purchases; confirming it must not bring up a second.
  player.Tap("MessageBoxOneMediator/[id_uppercase_confirm]").Wait(3s).SeesNo("MessageBoxOneMediator");
}
