// PLInternal: the only way into and out of the publisher's native kit. Calls go out through the platform's
// implementation; answers come to the scene object that this behaviour sits on, and on to whoever registered
// for them.
#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "base/delegate.h"
#include "engine/scene/component.h"

class PLInternalImpl;

class PLInternal : public engine::Component {
 public:
  using Text = const std::string&;
  using Handler = Delegate<void(Text)>;

  static constexpr const char* SDKVersion = "1.0.2";

  void OnAwake() override;
  /// Hands over what the native side has told since the last frame.
  void OnFrame() override;

  /// Makes the platform's implementation, once in the life of the process.
  static void start();
  /// Puts another implementation in place of the platform's own. For tests, and for runs without any native
  /// kit.
  static void Use(std::shared_ptr<PLInternalImpl> implementation);
  /// A callback of the native side, from any thread. It is called in the next frame.
  static void Deliver(std::string callback, std::string text);

  static std::string getSDKVersion() { return SDKVersion; }
  static void initNativeSDK(Text configJsonString);
  static void setLogEnable(bool logEnable);
  static void socialAuth(Text socialName, Handler socialAuthResponseHandler);
  /// The last handlers stay; any may be none.
  static void paymentInit(Text productIdsListString, Handler paymentInitResponseHandler,
                          Handler payResponseHandler, Handler consumPurchaseResponseHandler);
  static void pay(Text productId, Text developerPayload);
  static void payExt(Text paymentChannel, Text productId, Text developerPayload, Text paymentExtJsonString);
  static void consumPurchase(Text purchaseJsonString);
  static void setPushNotificationHandler(Handler pushNotificationHandler, Handler pushDeviceTokenHandler);
  static void setDeepLinkHandler(Handler deepLinkHandler);
  static void setSDKLogHandler(Handler sdkLogHandler);
  static void displayLocalNotification(Text name, Text title, Text message, Text data, Text audioFileName,
                                       int32_t delaySeconds);
  static void cancelLocalNotifications();
  static void showMessageBox(Text title, Text message, Text okButtonTitle, Text cancelButtonTitle);
  static bool isNotificationEnable();
  static void openNotificationSetting();
  static std::string getNativeJsonFileContent(Text jsonFileName);

  static std::string getDeviceID();
  static std::string getOSName();
  static std::string getOSVersion();
  static std::string getDeviceType();
  static std::string getDeviceName();
  static std::string getiOSIDFA();
  static std::string getIOSIDFV();
  static std::string getAndroidId();
  static std::string getAndroidIMEI();
  static std::string getAndroidGAID();
  static std::string getAndroidDevice();
  static std::string getDeviceLanguage();
  static std::string getDeviceTimeZone();
  static std::string getCountryCode();

  // What the native side calls by name.
  static void socialAuthCallback(Text result);
  static void paymentInitFinishCallback(Text result);
  static void payFinishCallback(Text result);
  static void consumePuchaseFinishCallback(Text result);
  static void receivePushNotificationMessage(Text message);
  static void receivePushDeviceToken(Text deviceToken);
  static void receiveDeepLinkMessage(Text deepLinkMessage);
  static void nativeSDKLogCallback(Text sdkLogMessage);

 private:
  void OnApplicationFocus(bool isFocus);
};
