// PLUtils: times, ids and digests of the publisher's kit.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "base/json.h"

namespace PLUtils {

// Keys of the preference store.
inline constexpr const char* PL_APP_INSTALL_TS = "pl_app_install_ts";
inline constexpr const char* PL_DEVICE_UUID = "pl_device_uuid";

// A server time and the device's time when it was taken, in Unix milliseconds; 0 until they are known.
inline int64_t plServerTs = 0;
inline int64_t plServerResponseTs = 0;

/// The device's clock in Unix milliseconds.
int64_t getTimeStampNow();
/// The same by the server's clock, once that is known.
int64_t getServerTimeStampNow();
/// When this installation was first started, as decimal text.
std::string getAppInstallTs();
/// The installation's own id.
std::string getDeviceUuid();
/// Gives the installation a new id.
std::string refreshDeviceUuid();
void setDeviceUuid(const std::string& uuid);
/// A new random id: 8-4-4-4-12 hexadecimal digits.
std::string getGuid();
std::string getDeviceID();

std::string Md5Sum(std::string_view strToEncrypt);
/// HMAC-SHA256 in Base64.
std::string HmacSum(std::string_view key, std::string_view input);

enum class NetworkReachability { None, Carrier, LocalArea };
NetworkReachability GetNetworkReachabilityType();

/// A text for the log: the values of sessions, tokens and secrets are masked, at any depth.
std::string Masked(const Json& value);
/// The same for a JSON text; one that can't be read is only told by its length.
std::string MaskedText(std::string_view jsonText);

}  // namespace PLUtils
