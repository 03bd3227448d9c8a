// Pushes and notifications.
#include "sdk/pl_push.h"

#include "engine/log.h"
#include "sdk/pl_internal.h"

// Passes pushes and local notifications on to PLInternal and keeps one thing itself, the device
// token. Registration wraps the token handler, so a token is stored on its way to the game, and
// getPushDeviceMessage later puts the stored one into the record for the server.
PLPush& PLPush::GetInstance() {
  static PLPush instance;
  return instance;
}

void PLPush::setPushNotificationHandler(Delegate<void(const std::string&)> pushNotificationHandler,
                                        Delegate<void(const std::string&)> pushDeviceTokenHandler) {
  PLInternal::setPushNotificationHandler(
      std::move(pushNotificationHandler), [this, pushDeviceTokenHandler](const std::string& token) {
        engine::Log(engine::LogKind::Message, "[PLPush] setPushNotificationHandler deviceToken = ***");
        // Stored before the handler runs, so a handler that calls getPushDeviceMessage already
        // finds the new token. The captured this stays valid because the instance is a function
        // static.
        remotePushToken = token;
        pushDeviceTokenHandler(token);
      });
}

Json PLPush::getPushDeviceMessage() const {
  return Json::Object({{"channel_type", "aws"},
                       {"device_type", "phone"},
                       {"platform_type", "gcm"},
                       {"device_token", remotePushToken}});
}

void PLPush::displayLocalNotification(const std::string& name, const std::string& title,
                                      const std::string& message, const std::string& data,
                                      const std::string& audioFileName, int32_t delaySeconds) {
  PLInternal::displayLocalNotification(name, title, message, data, audioFileName, delaySeconds);
}

void PLPush::cleanAllNotificaiton() {
  PLInternal::cancelLocalNotifications();
}
