// Asks the engine, and the table of phones with a notch.
#include "util/platform/device_utils.h"

#include "data/config/map.h"
#include "engine/system/clipboard.h"
#include "engine/system/system_info.h"

std::string DeviceUtils::GetAndroidDeviceType() {
  return engine::SystemInfo::DeviceModel();
}

bool DeviceUtils::IsNotchScreen() {
  return ConfigRefer::PhoneTypeConfig().IsAndroidNotchScreen(GetAndroidDeviceType());
}

std::string ClipboardBridge::Value() {
  return engine::Clipboard::GetText();
}

void ClipboardBridge::SetValue(const std::string& text) {
  engine::Clipboard::SetText(text);
}
