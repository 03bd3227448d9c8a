// Answers of a device that isn't there.
#include "sdk/device/pl_editor_impl.h"

#include <map>

#include "base/json.h"
#include "engine/log.h"
#include "engine/system/preferences.h"
#include "sdk/pl_internal.h"
#include "sdk/pl_utils.h"

void PLEditorImpl::socialAuth(Text socialName) {
  static const std::map<std::string, std::string> prefixes = {
      {"facebook", "fb:"}, {"google", "gp:"}, {"vk", "vk:"}, {"gamecenter", "gc:"}, {"wechat", "wx:"}};
  const auto prefix = prefixes.find(socialName);
  if (prefix == prefixes.end()) {
    engine::Log(engine::LogKind::Error, "[PLEditorImpl] accountType unknown !!!");
  } else {
    engine::Log(engine::LogKind::Message, prefix->second + "100000000000001");
  }
}

void PLEditorImpl::setPushNotificationHandler() {
  PLInternal::receivePushNotificationMessage("testPushMessage");
  PLInternal::receivePushDeviceToken("testDeviceToken");
}

void PLEditorImpl::setDeepLinkHandler() {
  PLInternal::receiveDeepLinkMessage("pellorantav://open?key1=value1&key2=value2");
}

std::string PLEditorImpl::getDeviceId() {
  constexpr const char* Key = "pl_device_id";
  std::string id = engine::Preferences::GetString(Key);
  if (id.empty()) {
    id = PLUtils::getGuid();
    engine::Preferences::SetString(Key, id);
  }
  return id;
}

std::string PLEditorImpl::getNativeJsonFileContent(Text) {
  return Json::Object({{"packageChannel", "tav_global_editor"},
                       {"facebook", Json::Object({{"facebookAppId", "100000000000000"}})},
                       {"attribution", Json::Object({{"appToken", "editor000000"},
                                                     {"loginEventToken", "login0"},
                                                     {"appFirstLaunchEventToken", "first0"},
                                                     {"tutorialCompleteEventToken", "tutor0"},
                                                     {"paymentStartEventToken", "start0"},
                                                     {"2ndDayLoginEventToken", "second"}})}})
      .Write();
}
