// PLAppData: what the publisher and the game server are told about the device and this installation.
#pragma once

#include <cstdint>
#include <optional>
#include <string>

struct PLAppData {
  std::string gaid;
  std::string imei;
  std::string android_id;
  std::string idfa;
  std::string idfv;
  std::string device_type;
  std::string os;
  std::string os_version;
  std::string time_zone;
  std::string device_lang;
  std::string device_id;
  std::string device_uuid;
  std::string app_version;
  std::string pkg_channel;
  int64_t app_install_ts = 0;  // Unix milliseconds
  std::string sdk_version;
  std::optional<std::string> app_id = "";  // the analytics tag; none when analytics has none
  std::string launch_id;
};
