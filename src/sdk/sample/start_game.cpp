// The sample's steps, with sample values and the local server's addresses.
#include "sdk/sample/start_game.h"

#include "build_settings.h"
#include "engine/gui/tool_gui.h"
#include "engine/log.h"
#include "engine/platform/app_events.h"
#include "sdk/device/local_native_bridge.h"
#include "sdk/device/outside_kits.h"
#include "sdk/http/custom_http_api.h"
#include "sdk/pl_account.h"
#include "sdk/pl_attribution_helper.h"
#include "sdk/pl_bi.h"
#include "sdk/pl_internal.h"
#include "sdk/pl_payment.h"
#include "sdk/pl_push.h"
#include "sdk/pl_sdk.h"
#include "sdk/pl_social_helper.h"

// A sample component that leads through the publisher's kit by buttons. OnBegin hooks up the
// drawing and focus callbacks, and each button runs one step. Init belongs before the others, as
// it registers the handlers and gives the modules their ids and addresses. A successful login then
// hands the user on to analytics and payment, while most other answers are only logged.
REGISTER_COMPONENT(StartGame);

namespace {

void Log(const std::string& text) {
  engine::Log(engine::LogKind::Message, text);
}

/// An answer that is only shown.
PLAccountHandler Show(const char* name) {
  // The lambda keeps the pointer and not a copy of the text, so the name must outlive the answer.
  // String literals, as passed in this code, do.
  return [name](int32_t code, const std::string& message, const PLUser*) {
    Log(std::string("[StartGame] ") + name + " code = " + std::to_string(code) + " message = " + message);
  };
}

}  // namespace

void StartGame::OnBegin() {
  Log("StartGame Debug");
  // The object carries the PLInternal component added next, so keeping it through scene changes
  // keeps that component too.
  Object().KeepAcrossScenes();
  Object().GetOrAdd<PLInternal>();
  engine::ToolGui::Draw().AddOnce(To<&StartGame::DrawButtons>(this));
  engine::AppEvents::Focus().AddOnce(To<&StartGame::OnApplicationFocus>(this));
}

void StartGame::DrawButtons() {
  // Each row pairs a label with a member function, so a new step needs only a row here and its
  // method.
  static constexpr std::pair<const char*, void (StartGame::*)()> Buttons[] = {
      {"Init", &StartGame::Init},
      {"Log in", &StartGame::LoggedIn},
      {"Pay", &StartGame::Pay},
      {"Bind account", &StartGame::BindAccount},
      {"Switch account", &StartGame::SwitchAccount},
      {"Unbind account", &StartGame::UnbindAccount},
      {"Help", &StartGame::Help},
      {"Log out", &StartGame::LoggedOut}};
  engine::ToolGui::Column column;
  for (const auto& [text, press] : Buttons) {
    // Button draws and reports a press in one call, so a step runs right inside the drawing
    // callback.
    if (engine::ToolGui::Button(text)) {
      (this->*press)();
    }
  }
}

void StartGame::OnApplicationFocus(bool isFocus) {
  Log("StartGame OnApplicationFocus");
  PLBI::GetInstance().applicationFocus(isFocus);
  // Analytics hears of both changes, but only a return to the game cancels waiting notifications.
  // One set for 10 seconds is taken back if the player leaves and returns after 5.
  if (isFocus) {
    PLPush::GetInstance().cleanAllNotificaiton();
  }
}

void StartGame::Init() {
  Log("StartGame Init");
  // The handlers are registered before initCoreModule starts the native kit, so a message, token
  // or link that arrives during the start finds them in place.
  PLPush::GetInstance().setPushNotificationHandler(
      [](const std::string& message) {
        Log("[StartGame] setPushNotificationHandler pushMessage = " + message);
      },
      [](const std::string& token) { PLAttributionHelper::GetInstance().setPushDeviceToken(token); });
  PLSDK& sdk = PLSDK::GetInstance();
  sdk.setPLDeepLinkHandler([](const std::string& link) {
    Log("[StartGame] setPLDeepLinkHandler deepLinkMessage = " + link);
    PLInternal::showMessageBox("DeepLink", link, "OK", "");
  });
  sdk.setSDKLogHandler(
      [](const std::string& message) { Log("[StartGame] setSDKLogHandler sdkLogMessage = " + message); });
  sdk.setLogEnable(false);
  // Has to precede the modules below: initSocialHelper, for one, reads the configuration that is
  // loaded here. The client passed in replaces the default one.
  sdk.initCoreModule(std::make_shared<CustomHttpApi>());

  const std::string server = LocalNativeBridge::DefaultAddress();
  const auto logAgent = std::make_shared<CustomLogAgent>();
  // The agent is filled in completely before initBIModule receives it.
  logAgent->LogAppId = "tav.global.dev";
  logAgent->LogSecret = BuildSettings::SampleLogSecret;
  // The path is appended without a separator, so the server's address has to end in a slash; the
  // passport's address below relies on the same.
  logAgent->LogServerUrl = server + "log";
  PLBI::GetInstance().initBIModule(logAgent, 0.5f);
  PLAccount::GetInstance().initAccountModule("100001", "", server + "passport");
  PLSocialHelper::GetInstance().initSocialHelper();
  PLAttributionHelper::GetInstance().initAttributionHelper();
  PLPayment& payment = PLPayment::GetInstance();
  // Payment gets the address without its last character, the slash: "host/" is passed as "host".
  payment.initPaymentModule("1", "2", server.substr(0, server.size() - 1));
  payment.initAllIAPProducts(true,
                             {"com.pelloran.diamond0", "com.pelloran.diamond1", "com.pelloran.diamond2"},
                             [](int32_t code, const std::string&, const PLPayment::Catalogue& products) {
                               for (const auto& [id, product] : products) {
                                 // Products are named only for code 0. With another code the loop
                                 // runs through whatever catalogue came along and logs nothing.
                                 if (code == 0) {
                                   Log("[StartGame] initAllIAPProducts productId = " + id);
                                 }
                               }
                             });
  CustomerSupportKit::Current()->Initialize(BuildSettings::CustomerSupportKey);
}

void StartGame::LoggedIn() {
  Log("StartGame LoggedIn");
  PLAccount::GetInstance().login(To<&StartGame::plLoginCallback>(this));
  // Doesn't wait on the login's result: the notification is ordered whether the login succeeds or
  // fails, with a delay of 10 seconds.
  PLPush::GetInstance().displayLocalNotification("test name", "test title", "test message", "test data",
                                                 "file", 10);
  PLPush::GetInstance().getPushDeviceMessage();
}

void StartGame::plLoginCallback(int32_t code, const std::string& message, const PLUser* user) {
  // Show builds a handler that is called on the spot, so a failed login is logged as well, before
  // the check below.
  Show("plLoginCallback")(code, message, user);
  // The user is dereferenced further down without a null check, so a failed login must leave here.
  if (code != 0) {
    return;
  }
  PLInternal::showMessageBox("Alert", "Game Login Finish", "OK", "");
  PLBI& analytics = PLBI::GetInstance();
  PLPayment& payment = PLPayment::GetInstance();
  // Analytics and payment are each told separately. Both first get the passport's account, with
  // its id and creation time from the login, and then the game server's player, for whom fixed
  // sample values stand in both calls; keep the two sets alike when changing them.
  analytics.passportUserLoggedIn(user->UserId, user->UserIdCreateTs);
  payment.passportUserLoggedIn(user->UserId, user->UserIdCreateTs);
  analytics.gameServerUserLoggedIn("100000000002", "11111111111", "1001", "60", "10", "zh-cn");
  payment.gameServerUserLoggedIn("100000000002", "11111111111", "1001", "60", "10", "zh-cn");
  // Sends the four sample events one after another on each successful login, whether or not they
  // fit the player's real progress.
  for (const auto event : {PLAttributionEventType::AppFirstLaunch, PLAttributionEventType::TutorialComplete,
                           PLAttributionEventType::PaymentStart, PLAttributionEventType::SecondDayLogin}) {
    PLAttributionHelper::GetInstance().attributionTraceEvent(event);
  }
}

void StartGame::Pay() {
  Log("StartGame Pay");
  PLPayment::GetInstance().pay(
      PLPaymentChannel::AppleIAP, "com.pelloran.diamond0", "tav_orderid_10000000001", "",
      [](int32_t code, const std::string&, const std::string& productId, const std::string&) {
        Log("[PLPayment] pay success productId = " + productId);
        // Only code 0 counts as paid. The purchase is then reported twice, to analytics and to the
        // social network, with fixed sample values and not with those of the product bought.
        if (code == 0) {
          PLBI::GetInstance().traceEvent(
              "payment", PLBI::buildPaymentJsonProperties("gold 60", "testItemId001", 1000,
                                                          "a100000000000000001", "CNY", "googleiap"));
          PLSocialHelper::GetInstance().socialTracePaymentEvent("Test Product", "com.pelloran.sdk.product1",
                                                                0.99, "USD");
        }
      });
}

void StartGame::BindAccount() {
  Log("StartGame BindAccount");
  PLAccount::GetInstance().socialBind(PLAccountType::Facebook, Show("socialBindCallback"));
}

void StartGame::SwitchAccount() {
  Log("StartGame SwitchAccount");
  // The answer is only logged. Unlike plLoginCallback, this path tells analytics and payment
  // nothing about the user it brings.
  PLAccount::GetInstance().switchAccount(PLAccountType::Facebook, Show("switchAccountCallback"));
}

void StartGame::UnbindAccount() {
  Log("StartGame UnbindAccount");
  PLAccount::GetInstance().socialUnbind(PLAccountType::Facebook, Show("socialUnBindCallback"));
}

void StartGame::Help() {
  Log("StartGame Help");
  // Rests on Init, which gives the support kit its key.
  CustomerSupportKit::Current()->ShowFAQs();
}

// Runs through calls that take no callback: analytics hears of the logout, a notification is
// ordered for 10 seconds later and the social network gets a custom event.
void StartGame::LoggedOut() {
  Log("StartGame LoggedOut");
  PLBI::GetInstance().userLoggedOut();
  PLPush::GetInstance().displayLocalNotification("push name", "push title", "push message", "push data",
                                                 "sfx_notification_prompt.mp3", 10);
  PLSocialHelper::GetInstance().socialTraceCustomEvent(PLSocialHelper::CompletedTutorial);
}
