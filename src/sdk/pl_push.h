// PLPush: messages to this device, from the game server and from the device itself.
#pragma once

#include <cstdint>
#include <string>

#include "base/delegate.h"
#include "base/json.h"

class PLPush {
 public:
  static PLPush& GetInstance();

  /// The later registration takes the place of the earlier one.
  void setPushNotificationHandler(Delegate<void(const std::string&)> pushNotificationHandler,
                                  Delegate<void(const std::string&)> pushDeviceTokenHandler);
  /// What the game server needs to reach this device. Without a token until one has arrived.
  Json getPushDeviceMessage() const;
  /// Shows a notification after a delay; the game gets `data` back when the player opens it from there.
  void displayLocalNotification(const std::string& name, const std::string& title, const std::string& message,
                                const std::string& data, const std::string& audioFileName,
                                int32_t delaySeconds);
  /// Takes back every notification that hasn't been shown.
  void cleanAllNotificaiton();

 private:
  PLPush() = default;

  std::string remotePushToken;
};
