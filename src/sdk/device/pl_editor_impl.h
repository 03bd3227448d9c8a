// PLEditorImpl: fixed answers where there is no native kit at all, so that scenes can be tried without one.
#pragma once

#include "sdk/device/pl_internal_impl.h"

// Stands in for a platform without reaching one: the commands with empty bodies drop what they are
// given, and the getters written out here answer at once with fixed text. Since pay and payExt do
// nothing, no store answer comes out of them, and code that waits for a purchase must not count on
// one. The fixed texts are either empty or contain "editor", which tells them apart from a real
// device's data.
class PLEditorImpl : public PLInternalImpl {
 public:
  void setGameObjectName(Text) override {}
  void initNativeSDK(Text) override {}
  void setLogEnable(bool) override {}
  /// Only writes a line: nobody answers.
  void socialAuth(Text socialName) override;
  void paymentInit(Text) override {}
  void pay(Text, Text) override {}
  void payExt(Text, Text, Text, Text) override {}
  void consumPurchase(Text) override {}
  void setPushNotificationHandler() override;
  void setDeepLinkHandler() override;
  void setSDKLogHandler() override {}
  void displayLocalNotification(Text, Text, Text, Text, Text, int32_t) override {}
  void cancelLocalNotifications() override {}
  std::string getDeviceId() override;
  std::string getOsName() override { return "editor_os_name"; }
  std::string getOsVersion() override { return "editor_os_version"; }
  std::string getDeviceType() override { return "editor"; }
  std::string getDeviceName() override { return {}; }
  std::string getIOSIDFA() override { return {}; }
  std::string getIOSIDFV() override { return {}; }
  std::string getAndroidId() override { return {}; }
  std::string getAndroidIMEI() override { return {}; }
  std::string getAndroidGAID() override { return {}; }
  std::string getAdnroidDevice() override { return {}; }
  // An exact comparison with "en" doesn't match this, nor does one of the country code with "CN".
  std::string getDeviceLanguage() override { return "editor_en"; }
  std::string getDeviceTimeZone() override { return {}; }
  std::string getCountryCode() override { return "editor_CN"; }
  void showMessageBox(Text, Text, Text, Text) override {}
  std::string getNativeJsonFileContent(Text) override;
  // Code that asks for permission first therefore goes on to displayLocalNotification, which does
  // nothing here.
  bool isNotificationEnable() override { return true; }
  void openNotificationSetting() override {}
};
