// The device's model and its clipboard.
#include "util/platform/device_utils.h"

#include "engine/system/clipboard.h"
#include "engine/system/system_info.h"
#if __has_include("data/config/platform.h")  // until the tables are on main
#include "data/config/platform.h"
#define HAS_TABLES
#endif

std::string DeviceUtils::GetAndroidDeviceType() { return engine::SystemInfo::DeviceModel(); }

bool DeviceUtils::IsNotchScreen() {
#ifdef HAS_TABLES
  return ConfigRefer::PhoneTypeConfig().IsAndroidNotchScreen(GetAndroidDeviceType());
#else
  return false;
#endif
}

std::string ClipboardBridge::Value() { return engine::Clipboard::GetText(); }

void ClipboardBridge::SetValue(const std::string& text) { engine::Clipboard::SetText(text); }
