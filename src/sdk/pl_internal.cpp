// Calls to the native kit, and the way of its answers to the main thread.
#include "sdk/pl_internal.h"

#include <mutex>
#include <vector>

#include "engine/log.h"
#include "engine/platform/app_events.h"
#include "engine/scene/scene_object.h"
#include "sdk/device/local_native_bridge.h"
#include "sdk/device/pl_android_impl.h"
#include "sdk/pl_utils.h"

REGISTER_COMPONENT(PLInternal);

namespace {

std::shared_ptr<PLInternalImpl> instance;

// A new registration takes the place of the old one.
struct Handlers {
  PLInternal::Handler socialAuth;
  PLInternal::Handler paymentInit;
  PLInternal::Handler pay;
  PLInternal::Handler consumPurchase;
  PLInternal::Handler pushNotification;
  PLInternal::Handler pushDeviceToken;
  PLInternal::Handler deepLink;
  PLInternal::Handler sdkLog;
} handlers;

std::mutex answersLock;
std::vector<std::pair<std::string, std::string>> answers;  // callback and text

void Log(const std::string& text) {
  engine::Log(engine::LogKind::Message, text);
}

PLInternalImpl& Platform() {
  if (!instance) {
    PLInternal::start();
  }
  return *instance;
}

}  // namespace

void PLInternal::OnAwake() {
  Log("[PLInternal] OnApplicationAwake");
  Object().KeepAcrossScenes();
  engine::AppEvents::Focus().Add(To<&PLInternal::OnApplicationFocus>(this));
  if (!instance) {
    start();
    instance->setGameObjectName(Object().Name());
  }
}

void PLInternal::OnApplicationFocus(bool /*isFocus*/) {
  Log("[PLInternal] OnApplicationFocus");
}

void PLInternal::start() {
  if (instance) {
    Log("PLInternal: Error, SDK already started.");
    return;
  }
  const auto bridge = LocalNativeBridge::Create(LocalNativeBridge::DefaultAddress());
  bridge->deliver = &PLInternal::Deliver;
  instance = std::make_shared<PLAndroidImpl>(bridge);
}

void PLInternal::Use(std::shared_ptr<PLInternalImpl> implementation) {
  instance = std::move(implementation);
}

void PLInternal::Deliver(std::string callback, std::string text) {
  std::lock_guard lock(answersLock);
  answers.emplace_back(std::move(callback), std::move(text));
}

void PLInternal::OnFrame() {
  using Callback = void (*)(Text);
  static const std::unordered_map<std::string_view, Callback> callbacks = {
      {"socialAuthCallback", &socialAuthCallback},
      {"paymentInitFinishCallback", &paymentInitFinishCallback},
      {"payFinishCallback", &payFinishCallback},
      {"consumePuchaseFinishCallback", &consumePuchaseFinishCallback},
      {"receivePushNotificationMessage", &receivePushNotificationMessage},
      {"receivePushDeviceToken", &receivePushDeviceToken},
      {"receiveDeepLinkMessage", &receiveDeepLinkMessage},
      {"nativeSDKLogCallback", &nativeSDKLogCallback},
  };
  std::vector<std::pair<std::string, std::string>> arrived;
  {
    std::lock_guard lock(answersLock);
    arrived.swap(answers);
  }
  for (const auto& [name, text] : arrived) {
    const auto callback = callbacks.find(name);
    if (callback != callbacks.end()) {
      engine::Guarded(name, [&] { callback->second(text); });
    }
  }
}

void PLInternal::initNativeSDK(Text configJsonString) {
  Platform().initNativeSDK(configJsonString);
}
void PLInternal::setLogEnable(bool logEnable) {
  Platform().setLogEnable(logEnable);
}

void PLInternal::socialAuth(Text socialName, Handler socialAuthResponseHandler) {
  handlers.socialAuth = std::move(socialAuthResponseHandler);
  Platform().socialAuth(socialName);
}

void PLInternal::paymentInit(Text productIdsListString, Handler paymentInitResponseHandler,
                             Handler payResponseHandler, Handler consumPurchaseResponseHandler) {
  Log("[PLInternal] paymentInit productIdsListString = " + productIdsListString);
  handlers.paymentInit = std::move(paymentInitResponseHandler);
  handlers.pay = std::move(payResponseHandler);
  handlers.consumPurchase = std::move(consumPurchaseResponseHandler);
  Platform().paymentInit(productIdsListString);
}

void PLInternal::pay(Text productId, Text developerPayload) {
  Log("[PLInternal] pay productId = " + productId);
  Platform().pay(productId, developerPayload);
}

void PLInternal::payExt(Text paymentChannel, Text productId, Text developerPayload,
                        Text paymentExtJsonString) {
  Log("[PLInternal] payExt productId = " + productId + " developerPayload = " + developerPayload +
      " paymentExtJsonString = " + PLUtils::MaskedText(paymentExtJsonString));
  Platform().payExt(paymentChannel, productId, developerPayload, paymentExtJsonString);
}

void PLInternal::consumPurchase(Text purchaseJsonString) {
  Log("[PLInternal] consumPurchase purchaseJsonString = " + PLUtils::MaskedText(purchaseJsonString));
  Platform().consumPurchase(purchaseJsonString);
}

void PLInternal::setPushNotificationHandler(Handler pushNotificationHandler, Handler pushDeviceTokenHandler) {
  handlers.pushNotification = std::move(pushNotificationHandler);
  handlers.pushDeviceToken = std::move(pushDeviceTokenHandler);
  Platform().setPushNotificationHandler();
}

void PLInternal::setDeepLinkHandler(Handler deepLinkHandler) {
  handlers.deepLink = std::move(deepLinkHandler);
  Platform().setDeepLinkHandler();
}

void PLInternal::setSDKLogHandler(Handler sdkLogHandler) {
  handlers.sdkLog = std::move(sdkLogHandler);
  Platform().setSDKLogHandler();
}

void PLInternal::displayLocalNotification(Text name, Text title, Text message, Text data, Text audioFileName,
                                          int32_t delaySeconds) {
  Platform().displayLocalNotification(name, title, message, data, audioFileName, delaySeconds);
}

void PLInternal::cancelLocalNotifications() {
  Platform().cancelLocalNotifications();
}

void PLInternal::showMessageBox(Text title, Text message, Text okButtonTitle, Text cancelButtonTitle) {
  Platform().showMessageBox(title, message, okButtonTitle, cancelButtonTitle);
}

bool PLInternal::isNotificationEnable() {
  return Platform().isNotificationEnable();
}
void PLInternal::openNotificationSetting() {
  Platform().openNotificationSetting();
}
std::string PLInternal::getNativeJsonFileContent(Text name) {
  return Platform().getNativeJsonFileContent(name);
}
std::string PLInternal::getDeviceID() {
  return Platform().getDeviceId();
}
std::string PLInternal::getOSName() {
  return Platform().getOsName();
}
std::string PLInternal::getOSVersion() {
  return Platform().getOsVersion();
}
std::string PLInternal::getDeviceType() {
  return Platform().getDeviceType();
}
std::string PLInternal::getDeviceName() {
  return Platform().getDeviceName();
}
std::string PLInternal::getiOSIDFA() {
  return Platform().getIOSIDFA();
}
std::string PLInternal::getIOSIDFV() {
  return Platform().getIOSIDFV();
}
std::string PLInternal::getAndroidId() {
  return Platform().getAndroidId();
}
std::string PLInternal::getAndroidIMEI() {
  return Platform().getAndroidIMEI();
}
std::string PLInternal::getAndroidGAID() {
  return Platform().getAndroidGAID();
}
std::string PLInternal::getAndroidDevice() {
  return Platform().getAdnroidDevice();
}
std::string PLInternal::getDeviceLanguage() {
  return Platform().getDeviceLanguage();
}
std::string PLInternal::getDeviceTimeZone() {
  return Platform().getDeviceTimeZone();
}
std::string PLInternal::getCountryCode() {
  return Platform().getCountryCode();
}

void PLInternal::socialAuthCallback(Text result) {
  Log("[PLInternal] socialAuthCallback result = " + PLUtils::MaskedText(result));
  handlers.socialAuth(result);
}

void PLInternal::paymentInitFinishCallback(Text result) {
  Log("[PLInternal] paymentInitFinishCallback result = " + result);
  handlers.paymentInit(result);
}

void PLInternal::payFinishCallback(Text result) {
  Log("[PLInternal] payFinishCallback result = " + PLUtils::MaskedText(result));
  handlers.pay(result);
}

void PLInternal::consumePuchaseFinishCallback(Text result) {
  Log("[PLInternal] consumePuchaseFinishCallback result = " + PLUtils::MaskedText(result));
  handlers.consumPurchase(result);
}

void PLInternal::receivePushNotificationMessage(Text message) {
  handlers.pushNotification(message);
}

void PLInternal::receivePushDeviceToken(Text deviceToken) {
  Log("[PLInternal] receivePushDeviceToken devictToken = ***");
  handlers.pushDeviceToken(deviceToken);
}

void PLInternal::receiveDeepLinkMessage(Text deepLinkMessage) {
  Log("[PLInternal] receiveDeepLinkMessage deepLinkMessage = " + deepLinkMessage);
  handlers.deepLink(deepLinkMessage);
}

void PLInternal::nativeSDKLogCallback(Text sdkLogMessage) {
  Log("[PLInternal] nativeSDKLogCallback sdkLogMessage = " + sdkLogMessage);
  handlers.sdkLog(sdkLogMessage);
}
