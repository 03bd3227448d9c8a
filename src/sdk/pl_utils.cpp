// Times, ids and digests of the publisher's kit.
#include "sdk/pl_utils.h"

#include <ifaddrs.h>
#include <net/if.h>
#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <openssl/rand.h>

#include <chrono>
#include <stdexcept>

#include "engine/system/preferences.h"
#include "sdk/pl_internal.h"
#include "util/format/md5_utils.h"

namespace Preferences = engine::Preferences;

// Gives the publisher's kit its clock, the installation's ids, digests, a network check and masked
// texts for the log. The installation's time and id live in the preference store: the first
// request makes them and later ones read them back. Server time is reckoned from plServerTs and
// plServerResponseTs, which are only read here.
static const Preferences::Vital accountHangsOn(PLUtils::PL_DEVICE_UUID);

int64_t PLUtils::getTimeStampNow() {
  const auto now = std::chrono::system_clock::now().time_since_epoch();
  return std::chrono::duration_cast<std::chrono::milliseconds>(now).count();
}

int64_t PLUtils::getServerTimeStampNow() {
  const int64_t now = getTimeStampNow();
  // Adds the time passed on the device since the server's time was taken: with 5000 taken at
  // device time 2000, a clock now at 2600 gives 5600. Changing the device's clock in between
  // shifts the result by as much. While either value is 0 the device's time is returned.
  return plServerTs != 0 && plServerResponseTs != 0 ? plServerTs + now - plServerResponseTs : now;
}

std::string PLUtils::getAppInstallTs() {
  std::string time = Preferences::GetString(PL_APP_INSTALL_TS);
  if (time.empty()) {
    // Whatever clock is known at the first call decides: if the server's time hasn't been taken by
    // then, the device's time is stored and stays.
    time = std::to_string(getServerTimeStampNow());
    Preferences::SetString(PL_APP_INSTALL_TS, time);
  }
  return time;
}

std::string PLUtils::getDeviceUuid() {
  const std::string uuid = Preferences::GetString(PL_DEVICE_UUID);
  return uuid.empty() ? refreshDeviceUuid() : uuid;
}

std::string PLUtils::refreshDeviceUuid() {
  const std::string uuid = getGuid();
  setDeviceUuid(uuid);
  return uuid;
}

void PLUtils::setDeviceUuid(const std::string& uuid) {
  Preferences::SetString(PL_DEVICE_UUID, uuid);
  Preferences::Save();  // the account hangs on it
}

std::string PLUtils::getGuid() {
  unsigned char bytes[16];
  if (RAND_bytes(bytes, sizeof bytes) != 1) {
    throw std::runtime_error("no random bytes for an id");
  }
  // The upper half of the byte becomes 4, the version of a random UUID, and the lower half stays
  // random: 0xAB turns into 0x4B.
  bytes[6] = static_cast<unsigned char>((bytes[6] & 0x0F) | 0x40);  // marks a random id
  // The top two bits become 10, the UUID variant, so 0xFF turns into 0xBF and this digit is one of
  // 8, 9, a or b.
  bytes[8] = static_cast<unsigned char>((bytes[8] & 0x3F) | 0x80);
  std::string text;
  for (size_t i = 0; i < sizeof bytes; ++i) {
    char digits[3];
    std::snprintf(digits, sizeof digits, "%02x", bytes[i]);
    text += digits;
    // Dashes follow bytes 4, 6, 8 and 10, which with two digits a byte gives the 8-4-4-4-12 form.
    if (i == 3 || i == 5 || i == 7 || i == 9) {
      text += '-';
    }
  }
  return text;
}

std::string PLUtils::getDeviceID() {
  return PLInternal::getDeviceID();
}

std::string PLUtils::Md5Sum(std::string_view strToEncrypt) {
  return Md5Utils::GetMd5(strToEncrypt);
}

std::string PLUtils::HmacSum(std::string_view key, std::string_view input) {
  unsigned char digest[EVP_MAX_MD_SIZE];
  unsigned int length = 0;
  HMAC(EVP_sha256(), key.data(), static_cast<int>(key.size()),
       reinterpret_cast<const unsigned char*>(input.data()), input.size(), digest, &length);
  // Base64 writes 4 characters for every 3 bytes begun, and EVP_EncodeBlock adds a closing zero.
  // The 32 bytes of SHA-256 need 45 places, and even a digest of the largest size fits into twice
  // its length.
  unsigned char text[EVP_MAX_MD_SIZE * 2];
  const int size = EVP_EncodeBlock(text, digest, static_cast<int>(length));
  return std::string(reinterpret_cast<const char*>(text), static_cast<size_t>(size));
}

namespace {

PLUtils::NetworkReachability AskForReachability() {
  using PLUtils::NetworkReachability;
  ifaddrs* interfaces = nullptr;
  if (getifaddrs(&interfaces) != 0) {
    return NetworkReachability::None;
  }
  auto reachability = NetworkReachability::None;
  for (const ifaddrs* entry = interfaces; entry != nullptr; entry = entry->ifa_next) {
    const unsigned int wanted = IFF_UP | IFF_RUNNING;
    const bool hasAddress =
        entry->ifa_addr && (entry->ifa_addr->sa_family == AF_INET || entry->ifa_addr->sa_family == AF_INET6);
    // The mask includes the loopback bit but wanted doesn't, so an interface passes only if it is
    // up and running and isn't loopback.
    if (hasAddress && (entry->ifa_flags & (wanted | IFF_LOOPBACK)) == wanted) {
      const bool isCarrier = (entry->ifa_flags & IFF_POINTOPOINT) != 0;
      // Relies on the order None, Carrier, LocalArea in the enumeration. A point-to-point link
      // lifts None to Carrier but never lowers LocalArea, and another link sets the highest value
      // outright, so the order of the interfaces doesn't matter.
      reachability =
          isCarrier ? std::max(reachability, NetworkReachability::Carrier) : NetworkReachability::LocalArea;
    }
  }
  freeifaddrs(interfaces);
  return reachability;
}

}  // namespace

/// Every answer's statistics name it, and the system takes long to tell: once in ten seconds is enough.
PLUtils::NetworkReachability PLUtils::GetNetworkReachabilityType() {
  using namespace std::chrono;
  static std::optional<steady_clock::time_point> asked;
  static auto reachability = NetworkReachability::None;
  // The steady clock isn't moved when the device's time is changed, so the interval holds. The
  // empty optional makes the first call ask at once.
  if (const auto now = steady_clock::now(); !asked || now - *asked > 10s) {
    asked = now;
    reachability = AskForReachability();
  }
  return reachability;
}

namespace {

/// The id of the installation too: with it anybody could log in as this player.
bool IsSecret(std::string_view key) {
  // The comparisons are case-sensitive, which is why the endings stand here in both spellings:
  // "socialToken" matches one and "access_token" the other.
  return key == "device_uuid" || key == "deviceUuid" || key == "sessionKey" || key == "session_key" ||
         key.ends_with("Token") || key.ends_with("token") || key.ends_with("Secret") ||
         key.ends_with("secret") || key.ends_with("signature");
}

void Mask(Json& value) {
  for (Json& item : value.Items()) {
    Mask(item);
  }
  for (Json::Member& member : value.Members()) {
    if (IsSecret(member.Key())) {
      // Replaces the whole value without looking inside, so an object or array under a secret key
      // disappears as well.
      member.value = "***";
    } else {
      Mask(member.value);
    }
  }
}

}  // namespace

std::string PLUtils::Masked(const Json& value) {
  Json copy = value;
  Mask(copy);
  return copy.Write();
}

std::string PLUtils::MaskedText(std::string_view jsonText) {
  const Json value = Json::Parse(jsonText);
  // The text "null" parses to null too and is told as "(4 bytes)".
  return value.IsNull() ? "(" + std::to_string(jsonText.size()) + " bytes)" : Masked(value);
}
