// What a platform does for the publisher's kit. A getter without an answer gives an empty text.
#pragma once

#include <cstdint>
#include <string>

// Separates the callers of the kit from the platform that carries out their requests. Commands
// return nothing, so a caller can't tell from the call itself whether it worked; whatever comes of
// it has to arrive later, at the scene object named through setGameObjectName. Getters answer
// directly. Except for the destructor the functions are pure virtual, so a new one must be written
// in each concrete platform class before that class can be created again.
class PLInternalImpl {
 public:
  using Text = const std::string&;

  // Virtual, so that a platform object can be destroyed through a pointer to this class.
  virtual ~PLInternalImpl() = default;

  /// Answers go to the scene object of this name.
  virtual void setGameObjectName(Text name) = 0;
  virtual void initNativeSDK(Text configJsonString) = 0;
  virtual void setLogEnable(bool logEnable) = 0;
  virtual void socialAuth(Text socialName) = 0;
  virtual void paymentInit(Text productIdsListString) = 0;
  virtual void pay(Text productId, Text developerPayload) = 0;
  virtual void payExt(Text paymentChannel, Text productId, Text developerPayload,
                      Text paymentExtJsonString) = 0;
  virtual void consumPurchase(Text purchaseJsonString) = 0;
  virtual void setPushNotificationHandler() = 0;
  virtual void setDeepLinkHandler() = 0;
  virtual void setSDKLogHandler() = 0;
  virtual void displayLocalNotification(Text name, Text title, Text message, Text data, Text audioFileName,
                                        int32_t delaySeconds) = 0;
  virtual void cancelLocalNotifications() = 0;
  // The getters return a string of their own, not a reference, so a result stays valid whatever is
  // called next.
  virtual std::string getDeviceId() = 0;
  virtual std::string getOsName() = 0;
  virtual std::string getOsVersion() = 0;
  virtual std::string getDeviceType() = 0;
  virtual std::string getDeviceName() = 0;
  virtual std::string getIOSIDFA() = 0;
  virtual std::string getIOSIDFV() = 0;
  virtual std::string getAndroidId() = 0;
  virtual std::string getAndroidIMEI() = 0;
  virtual std::string getAndroidGAID() = 0;
  virtual std::string getAdnroidDevice() = 0;
  virtual std::string getDeviceLanguage() = 0;
  virtual std::string getDeviceTimeZone() = 0;
  virtual std::string getCountryCode() = 0;
  virtual void showMessageBox(Text title, Text message, Text okButtonTitle, Text cancelButtonTitle) = 0;
  virtual std::string getNativeJsonFileContent(Text jsonFileName) = 0;
  virtual bool isNotificationEnable() = 0;
  virtual void openNotificationSetting() = 0;
};
