// PLAndroidImpl: the publisher's native kit behind its bridge class.
#pragma once

#include <memory>

#include "sdk/device/native_bridge.h"
#include "sdk/device/pl_internal_impl.h"

class PLAndroidImpl : public PLInternalImpl {
 public:
  explicit PLAndroidImpl(std::shared_ptr<NativeBridge> bridge) : _bridge(std::move(bridge)) {}

  void setGameObjectName(Text name) override { _bridge->CallStatic("setGameObjectName", {name}); }
  void initNativeSDK(Text configJsonString) override {
    _bridge->CallStatic("initNativeSDK", {configJsonString});
  }
  void setLogEnable(bool logEnable) override { _bridge->CallStatic("setLogEnable", {logEnable}); }
  void socialAuth(Text socialName) override { _bridge->CallStatic("socialAuth", {socialName}); }
  void paymentInit(Text productIds) override { _bridge->CallStatic("paymentInit", {productIds}); }
  void pay(Text productId, Text payload) override { _bridge->CallStatic("pay", {productId, payload}); }
  void payExt(Text channel, Text productId, Text payload, Text extension) override {
    _bridge->CallStatic("payExt", {channel, productId, payload, extension});
  }
  void consumPurchase(Text purchase) override { _bridge->CallStatic("consumePurchase", {purchase}); }
  void setPushNotificationHandler() override { _bridge->CallStatic("setPushNotificationHandler"); }
  void setDeepLinkHandler() override { _bridge->CallStatic("setDeepLinkHandler"); }
  void setSDKLogHandler() override { _bridge->CallStatic("setPLSDKLogHandler"); }
  void displayLocalNotification(Text name, Text title, Text message, Text data, Text audioFileName,
                                int32_t delaySeconds) override {
    _bridge->CallStatic("displayLocalNotification",
                        {name, title, message, data, audioFileName, delaySeconds});
  }
  void cancelLocalNotifications() override { _bridge->CallStatic("cancelLocalNotifications"); }
  std::string getDeviceId() override { return _bridge->CallStatic("getDeviceId"); }
  std::string getOsName() override { return _bridge->CallStatic("getOsName"); }
  std::string getOsVersion() override { return _bridge->CallStatic("getOsVersion"); }
  std::string getDeviceType() override { return _bridge->CallStatic("getDeviceName"); }
  std::string getDeviceName() override { return "android"; }
  std::string getIOSIDFA() override { return {}; }
  std::string getIOSIDFV() override { return {}; }
  std::string getAndroidId() override { return _bridge->CallStatic("getAndroidId"); }
  std::string getAndroidIMEI() override { return _bridge->CallStatic("getAndroidIMEI"); }
  std::string getAndroidGAID() override { return _bridge->CallStatic("getAndroidGAID"); }
  std::string getAdnroidDevice() override { return _bridge->CallStatic("getAndroidDevice"); }
  std::string getDeviceLanguage() override { return _bridge->CallStatic("getDeviceLanguage"); }
  std::string getDeviceTimeZone() override { return _bridge->CallStatic("getCurrentTimeZone"); }
  std::string getCountryCode() override { return _bridge->CallStatic("getCountryCode"); }
  void showMessageBox(Text title, Text message, Text ok, Text cancel) override {
    _bridge->CallStatic("showMessageBox", {title, message, ok, cancel});
  }
  std::string getNativeJsonFileContent(Text name) override {
    return _bridge->CallStatic("getAssetsJsonConfig", {name});
  }
  bool isNotificationEnable() override { return _bridge->CallStatic("isNotificationEnable") == "true"; }
  void openNotificationSetting() override { _bridge->CallStatic("openNotificationSetting"); }

 private:
  std::shared_ptr<NativeBridge> _bridge;
};
