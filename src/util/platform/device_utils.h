// The device's model and its clipboard.
#pragma once

#include <string>

namespace DeviceUtils {

std::string GetAndroidDeviceType();
/// True when the table of phones lists the model as one whose screen has a notch.
bool IsNotchScreen();

}  // namespace DeviceUtils

namespace ClipboardBridge {

std::string Value();
void SetValue(const std::string& text);

}  // namespace ClipboardBridge
