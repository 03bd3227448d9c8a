// The publisher's kit against the local server: accounts, purchases, analytics and pushes over real HTTP.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/frame.h"
#include "engine/system/application.h"
#include "engine/system/preferences.h"
#include "engine/web/web_client.h"
#include "sdk/account_manager.h"
#include "sdk/device/local_native_bridge.h"
#include "sdk/device/pl_android_impl.h"
#include "sdk/distribution_manager.h"
#include "sdk/payment_manager.h"
#include "sdk/pl_bi.h"
#include "sdk/pl_internal.h"
#include "sdk/pl_push.h"
#include "sdk/pl_sdk.h"
#include "sdk/pl_utils.h"
#include "support/local_server.h"
#include "support/log_capture.h"
#include "support/temporary_folder.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;

constexpr const char* ChannelConfiguration = R"({
  "packageChannel": "tav_test",
  "facebook": {"facebookAppId": "100"},
  "attribution": {"appToken": "attribution-secret", "appFirstLaunchEventToken": "first-launch-secret",
                  "loginEventToken": "login-secret"}})";

// Runs the kit's single instances against a server and a data folder that belong to one test.
// Answers reach their handlers while frames run, so tests start an operation and then wait with
// Until.
class PublisherTest : public testing::Test {
 protected:
  // The paths are set before the preferences are read, and the server's address stands in the
  // environment before Restart asks the bridge for its default address.
  PublisherTest() {
    folder.Write("package/Android_ChannelConfig.json", ChannelConfiguration);
    engine::Application::SetPackagePath(folder.path + "/package");
    engine::Application::SetPersistentDataPath(folder.path + "/data");
    engine::Preferences::Reload();
    setenv("GAME_SERVER", server.Address().c_str(), 1);
    Restart();
  }

  /// What a new start of the game does.
  void Restart() {
    // The folder and the preferences are not touched here, so what the device has stored outlives
    // the restart while the state in memory goes. The new bridge must be in use before the
    // DistributionManager starts.
    PLBI::GetInstance().Reset();
    PLPayment::GetInstance().Reset();
    UseAddress(LocalNativeBridge::DefaultAddress());
    DistributionManager::Instance().Initialize(nullptr);
    DistributionManager::Instance().initSDKModules(Server()["sdk"]);
  }

  void UseAddress(const std::string& address) {
    bridge = LocalNativeBridge::Create(address);
    // The receiver is set before the kit gets the bridge, so no message can come while there is
    // nobody to take it.
    bridge->deliver = &PLInternal::Deliver;
    PLInternal::Use(std::make_shared<PLAndroidImpl>(bridge));
  }

  template <class Condition>
  bool Until(Condition condition, int milliseconds = 10000) {
    // A frame always runs before the condition is asked. Each round sleeps 2 ms, so 10000 ms make
    // 5000 rounds; the time the frames take comes on top. A condition with side effects has them
    // in each round.
    for (int i = 0; i < milliseconds / 2; ++i) {
      engine::Step(0.01f);
      if (condition()) {
        return true;
      }
      std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
    return false;
  }

  /// What the server's publisher side has told and received.
  Json Server(const std::string& path = "/control/publisher", const std::string& body = "") {
    const auto exchange = engine::WebClient::Instance().Send(
        {.url = server.Address() + path, .isPost = true, .body = body, .headers = {}, .timeoutSeconds = 5});
    // No frames run in this loop, so game time stands still during the request. The timeout of 5
    // seconds bounds the wait.
    while (!exchange->IsDone()) {
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return Json::Parse(exchange->Response().body);
  }

  /// Runs one account operation and gives its code; the user stands in `user`.
  template <class Operation>
  int Account(Operation operation) {
    std::optional<int> result;
    // Cleared first, so that a missing answer does not leave the user of the operation before.
    user = {};
    operation([&](int code, const std::string&, const PLUser* answered) {
      result = code;
      // A failure may come without a user. Otherwise the user is copied, as the pointer need not
      // stay valid after the handler.
      user = answered ? *answered : PLUser();
    });
    EXPECT_TRUE(Until([&] { return result.has_value(); }));
    // -1 means that no answer came within the time of Until, which has then already failed the
    // test.
    return result.value_or(-1);
  }
  int LogIn() {
    return Account([](auto handler) { AccountManager::Instance().login(handler); });
  }

  void LoadProducts() {
    bool isLoaded = false;
    PaymentManager::Instance().initAllIAPProducts(true, {"diamonds", "gold"},
                                                  [&](int code, const std::string&, const auto&) {
                                                    EXPECT_EQ(code, 0);
                                                    isLoaded = true;
                                                  });
    // An ASSERT leaves only this function and not the test that called it.
    ASSERT_TRUE(Until([&] { return isLoaded; }));
    // Then the store is asked for purchases that are still to be consumed. One that is made meanwhile would
    // be reported twice.
    ASSERT_TRUE(Until([] { return !engine::WebClient::Instance().IsBusy(); }));
  }
  /// As after the game has placed that order.
  int Buy(const std::string& product, const std::string& order) {
    server.Put("game_order",
               Json::Object({{"order_id", order}, {"product_id", product}, {"is_delivered", true}}));
    std::optional<int> result;
    PaymentManager::Instance().pay(
        PLPaymentChannel::GooglePlayIAP, product, order, "",
        [&](int code, const std::string&, const std::string&, const std::string& payload) {
          result = code;
          // With code 0 the payload has to be the order. With another code it is compared with
          // itself, which leaves it open.
          EXPECT_EQ(payload, code == 0 ? order : payload);
        });
    EXPECT_TRUE(Until([&] { return result.has_value(); }));
    // The handler above writes to a local variable that is gone once Buy returns. The one given
    // here captures nothing and can be called at any later time.
    PaymentManager::Instance().pay(PLPaymentChannel::Amazon, "", "", "", [](int, auto&, auto&, auto&) {});
    return result.value_or(-1);
  }
  // Asks the store itself what this device has bought and not yet consumed, so the kit's own view
  // plays no part.
  size_t Unconsumed() {
    return Server("/publisher/store/unconsumed",
                  Json::Object({{"device", PLInternal::getDeviceID()}}).Write())["purchases"]
        .Size();
  }

  // Members are built in this order before the body of the constructor runs, which already needs
  // the folder's path and the server's address.
  TemporaryFolder folder;
  LocalServer server;
  std::shared_ptr<LocalNativeBridge> bridge;
  PLUser user;
};

TEST_F(PublisherTest, ADeviceKeepsItsAccountAndAnIdentityLeadsBackToIt) {
  ASSERT_EQ(LogIn(), 0);
  const std::string first = user.UserId;
  EXPECT_FALSE(user.SessionKey.empty());
  EXPECT_EQ(LogIn(), 0);
  EXPECT_EQ(user.UserId, first);

  auto& accounts = AccountManager::Instance();
  EXPECT_FALSE(accounts.AnyAccountBinded());
  ASSERT_EQ(Account([&](auto handler) { accounts.socialBind(PLAccountType::GooglePlus, handler); }), 0);
  ASSERT_TRUE(user.GoogleSocialData);
  EXPECT_EQ(user.GoogleSocialData->name, "Player");

  // The device now belongs to another account, so only the bound identity can lead back to the
  // first one.
  ASSERT_EQ(Account([&](auto handler) { accounts.createNewAccount(handler); }), 0);
  EXPECT_NE(user.UserId, first);
  // The first answer arrives cut short. The switch must still end with code 0, which takes a
  // second request.
  server.Faults(R"([{"kind": "truncate", "match": "/publisher/passport/api/social_login", "times": 1}])");
  ASSERT_EQ(Account([&](auto handler) { accounts.switchAccount(PLAccountType::GooglePlus, handler); }), 0)
      << "only the answer was lost";
  EXPECT_EQ(user.UserId, first);
  ASSERT_EQ(Account([&](auto handler) { accounts.socialUnbind(PLAccountType::GooglePlus, handler); }), 0);
  EXPECT_FALSE(accounts.AnyAccountBinded());
  // After the unbinding the identity leads nowhere, and the switch reports this with a code of its
  // own instead of making an account.
  EXPECT_EQ(Account([&](auto handler) { accounts.switchAccount(PLAccountType::GooglePlus, handler); }),
            30002);
}

TEST_F(PublisherTest, AnAnswerFromBeforeANewGameGivesTheNewOneNoLogin) {
  ASSERT_EQ(LogIn(), 0);
  auto& accounts = AccountManager::Instance();
  // The bind is overtaken in two ways: by a new account and by a reset of the manager. In both
  // cases its late answer must neither call the handler nor change the user or his bindings.
  for (const bool isRestarted : {false, true}) {
    SCOPED_TRACE(isRestarted);
    const auto holdAnswer = [&](bool isOn) {
      server.Ask("/control/hold",
                 Json::Object({{"on", isOn}, {"match", "/publisher/passport/api/bind"}}).Write());
    };
    holdAnswer(true);
    // A new capture for each round, so that the request line of the first round cannot end the
    // wait of the second.
    LogCapture log;
    bool isTold = false;
    accounts.socialBind(PLAccountType::VK, [&isTold](int, auto&, auto) { isTold = true; });
    // Only when the request has been logged does the game move on. Otherwise the bind could begin
    // after the change and would not be late.
    ASSERT_TRUE(Until([&] { return log.Count("[PLAccount] socialBind request") > 0; }));
    if (isRestarted) {
      accounts.Reset();
    } else {
      ASSERT_EQ(Account([&](auto handler) { accounts.createNewAccount(handler); }), 0);
    }
    const std::string present = PLAccount::GetInstance().getCurrentUser()->UserId;
    holdAnswer(false);
    // The late answer has to be in before the checks below mean anything; without this wait they
    // would pass simply because nothing had arrived.
    EXPECT_TRUE(Until([] { return !engine::WebClient::Instance().IsBusy(); }));
    EXPECT_FALSE(isTold);
    EXPECT_EQ(PLAccount::GetInstance().getCurrentUser()->UserId, present);
    EXPECT_FALSE(accounts.AnyAccountBinded());
  }
}

TEST_F(PublisherTest, WhoGetsNoNewAccountKeepsHisOldOne) {
  ASSERT_EQ(LogIn(), 0);
  const std::string first = user.UserId;
  server.Faults(R"([{"kind": "cut", "match": "/publisher/passport", "times": 2}])");
  auto& accounts = AccountManager::Instance();
  const auto tapTwice = [&](auto handler) {
    accounts.createNewAccount(handler);
    accounts.createNewAccount(handler);
  };
  EXPECT_EQ(Account(tapTwice), PLAccount::ConnectionFailed);
  // A request that is still under way must end while the faults last. Once they are lifted it
  // could succeed and make the account that this test rules out.
  EXPECT_TRUE(Until([] { return !engine::WebClient::Instance().IsBusy(); }));
  server.Faults("[]");
  ASSERT_EQ(LogIn(), 0);
  EXPECT_EQ(user.UserId, first);
}

TEST_F(PublisherTest, PlatformsThatAreBoundAtOnceAllLeadBackAfterTheDeviceHasForgottenItsAccount) {
  constexpr std::array Platforms{PLAccountType::Facebook, PLAccountType::GooglePlus, PLAccountType::VK};
  ASSERT_EQ(LogIn(), 0);
  const std::string first = user.UserId;
  PLAccount& accounts = PLAccount::GetInstance();
  int answers = 0;
  for (const PLAccountType platform : Platforms) {
    // Only successes are counted, so one failed bind lets the wait below run out. No bind waits
    // for the one before it.
    accounts.socialBind(platform, [&answers](int code, auto&, auto) { answers += code == 0; });
  }
  ASSERT_TRUE(Until([&] { return answers == std::ssize(Platforms); }));
  // Both files have to go, as the account could otherwise be read back from the copy. The login
  // afterwards must then give an account that is not the first.
  const auto forget = [&](const char* data) {
    for (const char* file : {"/preferences.json", "/preferences.json.copy"}) {
      std::filesystem::remove(folder.path + "/" + data + file);
    }
    engine::Application::SetPersistentDataPath(folder.path + "/" + data);
    engine::Preferences::Reload();
    EXPECT_EQ(LogIn(), 0);
    EXPECT_NE(user.UserId, first);
  };
  // The device forgets before each platform, so each one has to lead back by itself and not
  // through the login of the one before.
  for (const PLAccountType platform : Platforms) {
    const auto signIn = [&](auto handler) { accounts.switchAccount(platform, handler); };
    forget("data");
    EXPECT_EQ(Account(signIn), 0);
    EXPECT_EQ(user.UserId, first);
    // In another data folder the same platform belongs to another person, whose login was never
    // bound.
    forget("of somebody else");
    EXPECT_EQ(Account(signIn), 30002) << "nothing is bound to his login";
  }
}

TEST_F(PublisherTest, EveryLoginIsAnsweredWhateverComesBack) {
  server.Faults(R"([{"kind": "cut", "match": "/publisher/passport", "times": 1}])");
  EXPECT_EQ(LogIn(), PLAccount::ConnectionFailed);
  server.Faults(R"([{"kind": "truncate", "match": "/publisher/passport", "times": 1}])");
  // The request may have been carried out here, but an answer that is cut short must not pass for
  // a login.
  EXPECT_NE(LogIn(), 0);
  server.Faults("[]");
  // A page of somebody else's network in place of the passport.
  PLAccount::GetInstance().initAccountModule("1", "", server.Address() + "/publisher/support/faqs#");
  EXPECT_EQ(LogIn(), PLAccount::AnswerUnreadable);
}

TEST_F(PublisherTest, APurchaseIsConsumedOnceItsOrderIsAccepted) {
  ASSERT_EQ(LogIn(), 0);
  // The payment module has to be told the account separately; it is the kvid that the order
  // carries below.
  PLPayment::GetInstance().passportUserLoggedIn(user.UserId, 0);
  LoadProducts();
  EXPECT_TRUE(PaymentManager::Instance().PaymentReady);
  ASSERT_EQ(Buy("diamonds", "order-1"), 0);
  // The purchase is consumed only after the handler has been called, so the store is asked until
  // it has none left.
  EXPECT_TRUE(Until([&] { return Unconsumed() == 0; }));
  const Json orders = Server()["orders"];
  ASSERT_EQ(orders.Size(), 1u);
  EXPECT_EQ(orders[0]["order_id"].AsText(), "order-1");
  EXPECT_EQ(orders[0]["amount"].AsDouble(), 0.99);
  EXPECT_EQ(orders[0]["kvid"].AsText(), user.UserId);
}

TEST_F(PublisherTest, NobodyConfirmsOrConsumesForSomebodyElse) {
  ASSERT_EQ(LogIn(), 0);
  PLPayment::GetInstance().passportUserLoggedIn(user.UserId, 0);
  LoadProducts();
  // Nobody has bought anything for this order yet, so the payment server must refuse to confirm
  // it.
  const Json early = Json::Object({{"order_id", "order-6"}, {"kvid", "7"}});
  EXPECT_NE(Server("/publisher/payment/callback", early.Write())["code"].AsInt(), 0);
  server.Faults(R"([{"kind": "lose", "match": "/publisher/payment", "times": 1}])");
  EXPECT_NE(Buy("diamonds", "order-6"), 0);
  const Json purchase = server.Rows("store_purchase")[0]["result"];
  // The purchase record alone is not enough to consume it at the store.
  EXPECT_NE(Server("/publisher/store/consume", purchase.Write())["errorCode"].AsInt(), 0);
  // Loading the products again finds the purchase that is still unconsumed, reports its order and
  // has it consumed. There is one order at the end, so neither the early call nor the repeated
  // report has added another.
  LoadProducts();
  EXPECT_TRUE(Until([&] { return Unconsumed() == 0; }));
  EXPECT_EQ(Server()["orders"].Size(), 1u);
}

TEST_F(PublisherTest, WhatWasPaidOutlivesARefusalARestartAndAMissingCatalogue) {
  ASSERT_EQ(LogIn(), 0);
  PLPayment::GetInstance().passportUserLoggedIn("",
                                                0);  // the payment server refuses orders without an account
  LoadProducts();
  // The store has taken the payment although the order is refused, so the purchase must stay there
  // unconsumed.
  EXPECT_NE(Buy("gold", "order-2"), 0);
  EXPECT_EQ(Unconsumed(), 1u);
  server.Faults(R"([{"kind": "cut", "match": "/publisher/payment", "times": 1}])");
  PLPayment::GetInstance().passportUserLoggedIn(user.UserId, 0);
  EXPECT_EQ(Buy("diamonds", "order-3"), PLPayment::ConnectionFailed);
  Restart();
  // Restart has reset the payment module, so the account must be known again before LoadProducts
  // makes up for the open orders. Both of them, order-2 and order-3, have to arrive.
  PLPayment::GetInstance().passportUserLoggedIn(user.UserId, 0);
  LoadProducts();
  EXPECT_TRUE(Until([&] { return Unconsumed() == 0; }));
  EXPECT_EQ(Server()["orders"].Size(), 2u);
}

TEST_F(PublisherTest, ALateOrderKeepsTheAccountThatHasPaid) {
  ASSERT_EQ(LogIn(), 0);
  PLPayment::GetInstance().passportUserLoggedIn(user.UserId, 0);
  LoadProducts();
  server.Faults(R"([{"kind": "lose", "match": "/publisher/payment", "times": 1}])");
  EXPECT_EQ(Buy("diamonds", "order-5"), PLPayment::ConnectionFailed);
  // Another account is present when the order is sent again. The order must still name the one
  // that paid, so the account cannot be taken from whoever is logged in at that moment.
  PLPayment::GetInstance().passportUserLoggedIn("7", 0);
  LoadProducts();
  EXPECT_TRUE(Until([&] { return Unconsumed() == 0; }));
  EXPECT_EQ(Server()["orders"][0]["kvid"].AsText(), user.UserId);
}

TEST_F(PublisherTest, WithoutAnAddressNothingPretendsToSucceed) {
  UseAddress("");
  std::optional<int> catalogue;
  // Without the reset, a catalogue loaded earlier could answer in place of the bridge without an
  // address.
  PaymentManager::Instance().Reset();
  PaymentManager::Instance().initAllIAPProducts(
      true, {"diamonds"}, [&](int code, const std::string&, const auto&) { catalogue = code; });
  // A failure has to be told as well: the handler must be called, with a code other than 0.
  ASSERT_TRUE(Until([&] { return catalogue.has_value(); }));
  EXPECT_NE(*catalogue, 0);
  EXPECT_FALSE(PaymentManager::Instance().PaymentReady);
  EXPECT_NE(Buy("diamonds", "order-4"), 0);
  EXPECT_NE(Account([](auto handler) { PLAccount::GetInstance().switchAccount(PLAccountType::VK, handler); }),
            0);
}

TEST_F(PublisherTest, AnalyticsLinesArriveSigned) {
  const auto agent = std::make_shared<PLLogAgent>();
  const Json sdk = Server()["sdk"];
  agent->LogAppId = sdk["biAppTag"].AsText();
  agent->LogSecret = sdk["biAppSecret"].AsText();
  agent->LogServerUrl = sdk["logAgentServer"].AsText();
  PLBI& analytics = PLBI::GetInstance();
  // The reset closes the launch that Restart has opened, so initBIModule traces a new launch_start
  // through this agent. That line and "loading" are the two awaited below.
  analytics.Reset();
  analytics.initBIModule(agent, 1);
  analytics.passportUserLoggedIn("1001", 5);
  analytics.traceEvent("loading", {}, Json::Object({{"state", "city"}}));
  ASSERT_TRUE(Until([&] { return server.Log().Size() == 2; }));
  const Json lines = server.Log();
  for (const Json& entry : lines.Items()) {
    const Json line = Json::Parse(entry["records"].AsText());
    // The lines are told apart by their tag, so the order in which they arrive does not matter.
    if (entry["tag"].AsText() == "kingdom.local.custom") {
      EXPECT_EQ(line["detail"]["state"].AsText(), "city");
      // The user stands at the top of the line and not among its properties.
      EXPECT_EQ(line["user_id"].AsText(), "1001");
      EXPECT_EQ(line["launch_id"].AsText(), analytics.getBILaunchId());
      EXPECT_EQ(line["properties"]["pkg_channel"].AsText(), "tav_test");
      EXPECT_FALSE(line["properties"].Has("user_id"));
    } else {
      EXPECT_EQ(line["event"].AsText(), "launch_start");
    }
  }
}

TEST_F(PublisherTest, PushesReachTheGame) {
  DistributionManager& distribution = DistributionManager::Instance();
  distribution.NotificationData = nullptr;
  int supportMessages = 0;
  distribution.setCustomerSupportResponseHandler([&](bool) { ++supportMessages; });
  // A push goes out in each round, because those sent before the device has registered are lost.
  // Several may arrive in the end, so the support messages are only checked to be more than none.
  ASSERT_TRUE(Until([&] {
    Server("/control/push",
           R"({"dave": "{\"no_id\": 7}", "origin": 1})");  // lost before the device has registered
    return !distribution.NotificationData.IsNull();
  }));
  EXPECT_EQ(distribution.NotificationData["no_id"].AsInt(), 7);
  EXPECT_GT(supportMessages, 0);
  EXPECT_FALSE(PLPush::GetInstance().getPushDeviceMessage()["device_token"].AsText().empty());
}

TEST_F(PublisherTest, NoSecretStandsInTheLog) {
  // The capture begins before the restart, so the lines of starting up are searched too.
  LogCapture log;
  Restart();
  ASSERT_EQ(LogIn(), 0);
  const std::string session = user.SessionKey;
  ASSERT_EQ(Account([](auto handler) { AccountManager::Instance().socialBind(PLAccountType::VK, handler); }),
            0);
  // The token comes some time after the start. Without the wait there would be nothing to search
  // for.
  ASSERT_TRUE(
      Until([&] { return !PLPush::GetInstance().getPushDeviceMessage()["device_token"].AsText().empty(); }));
  const std::string pushToken = PLPush::GetInstance().getPushDeviceMessage()["device_token"].AsText();
  // Proves that the log is captured and that logins do write to it; an empty log would pass all
  // the checks below.
  EXPECT_GT(log.Count("[PLAccount] login request"), 0);
  for (const std::string& secret :
       {session, pushToken, PLUtils::getDeviceUuid(), std::string("attribution-secret"),
        std::string("login-secret"), Server()["sdk"]["biAppSecret"].AsText()}) {
    EXPECT_EQ(log.Count(secret), 0) << secret;
  }
}

TEST_F(PublisherTest, NotificationsAreShownInTheirTimeUnlessTakenBack) {
  LogCapture log;
  PLPush::GetInstance().displayLocalNotification("n", "Kingdom", "taken back", "", "", 0);
  // No frame has run since the first notification was ordered, so it is taken back before it can
  // be shown.
  PLPush::GetInstance().cleanAllNotificaiton();
  PLPush::GetInstance().displayLocalNotification("n", "Kingdom", "shown", "", "", 0);
  // The second notification was ordered later with the same delay. Once it is in the log, the
  // first would have been there as well, so its absence means something.
  EXPECT_TRUE(Until([&] { return log.Count("Kingdom: shown") == 1; }));
  EXPECT_EQ(log.Count("taken back"), 0);
}

}  // namespace
