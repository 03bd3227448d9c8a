// System information on Linux.
#include "engine/system/system_info.h"

#include <GLES2/gl2.h>
#include <ifaddrs.h>
#include <malloc.h>
#include <net/if.h>
#include <sys/utsname.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <fstream>

#include "engine/render/renderer.h"

namespace engine::SystemInfo {

namespace {

// Answers each question afresh from /proc and /sys, the C library, the environment or OpenGL. Two
// texts kept here, a model and a language tag, go before what the device says while they aren't
// empty. Language and CountryCode both start from LanguageTag, so a chosen tag changes all three.
std::string chosenModel;

std::string languageTag;

/// The value of a line such as "MemTotal:   16316412 kB".
int64_t ValueOf(const char* file, std::string_view name) {
  std::ifstream lines(file);
  for (std::string line; std::getline(lines, line);) {
    // The first match wins, and an empty name matches the first line, which suits files that hold
    // a bare number.
    if (line.starts_with(name)) {
      const size_t digits = line.find_first_of("0123456789", name.size());
      // Reading stops at the first character that isn't a digit, so units and fractions fall away:
      // "cpu MHz : 2400.5" gives 2400.
      return digits == std::string::npos ? 0 : std::atoll(line.c_str() + digits);
    }
  }
  // Also reached when the file can't be opened, so 0 means unknown.
  return 0;
}

std::string FirstLine(const char* file) {
  std::string line;
  // Leading blanks and empty lines are skipped; a missing file leaves the text empty.
  std::getline(std::ifstream(file) >> std::ws, line);
  return line;
}

// Keys are the part of a tag before its first dash. Several may share a value, as nb, nn and no
// do, and "zh" gives plain Chinese whatever its script.
constexpr std::pair<std::string_view, SystemLanguage> Languages[] = {
    {"af", SystemLanguage::Afrikaans},     {"ar", SystemLanguage::Arabic},
    {"eu", SystemLanguage::Basque},        {"be", SystemLanguage::Belarusian},
    {"bg", SystemLanguage::Bulgarian},     {"ca", SystemLanguage::Catalan},
    {"zh", SystemLanguage::Chinese},       {"cs", SystemLanguage::Czech},
    {"da", SystemLanguage::Danish},        {"nl", SystemLanguage::Dutch},
    {"en", SystemLanguage::English},       {"et", SystemLanguage::Estonian},
    {"fo", SystemLanguage::Faroese},       {"fi", SystemLanguage::Finnish},
    {"fr", SystemLanguage::French},        {"de", SystemLanguage::German},
    {"el", SystemLanguage::Greek},         {"he", SystemLanguage::Hebrew},
    {"hu", SystemLanguage::Hungarian},     {"is", SystemLanguage::Icelandic},
    {"id", SystemLanguage::Indonesian},    {"it", SystemLanguage::Italian},
    {"ja", SystemLanguage::Japanese},      {"ko", SystemLanguage::Korean},
    {"lv", SystemLanguage::Latvian},       {"lt", SystemLanguage::Lithuanian},
    {"nb", SystemLanguage::Norwegian},     {"nn", SystemLanguage::Norwegian},
    {"no", SystemLanguage::Norwegian},     {"pl", SystemLanguage::Polish},
    {"pt", SystemLanguage::Portuguese},    {"ro", SystemLanguage::Romanian},
    {"ru", SystemLanguage::Russian},       {"sr", SystemLanguage::SerboCroatian},
    {"hr", SystemLanguage::SerboCroatian}, {"bs", SystemLanguage::SerboCroatian},
    {"sk", SystemLanguage::Slovak},        {"sl", SystemLanguage::Slovenian},
    {"es", SystemLanguage::Spanish},       {"sv", SystemLanguage::Swedish},
    {"th", SystemLanguage::Thai},          {"tr", SystemLanguage::Turkish},
    {"uk", SystemLanguage::Ukrainian},     {"vi", SystemLanguage::Vietnamese}};

}  // namespace

void SetDeviceModel(std::string model) {
  chosenModel = std::move(model);
}

std::string DeviceModel() {
  if (!chosenModel.empty()) {
    return chosenModel;
  }
  const std::string product = FirstLine("/sys/devices/virtual/dmi/id/product_name");
  utsname name{};
  uname(&name);
  // Without a product name the answer is like "Linux x86_64".
  return product.empty() ? std::string(name.sysname) + " " + name.machine : product;
}

std::string DeviceName() {
  utsname name{};
  uname(&name);
  return name.nodename;
}

int64_t SystemMemoryMegabytes() {
  // The file counts in kB: 16316412 becomes 15933, rounded down.
  return ValueOf("/proc/meminfo", "MemTotal:") / 1024;
}

int64_t FreeMemoryMegabytes() {
  // MemAvailable, unlike MemFree, includes caches that the system can give up.
  return ValueOf("/proc/meminfo", "MemAvailable:") / 1024;
}

int ProcessorCount() {
  return static_cast<int>(sysconf(_SC_NPROCESSORS_ONLN));
}

int ProcessorMegahertz() {
  // The first processor's speed at this moment; 0 where the file has no such line.
  return static_cast<int>(ValueOf("/proc/cpuinfo", "cpu MHz"));
}

int64_t GraphicsMemoryMegabytes() {
  // The file holds bytes, and the shift makes megabytes: 8589934592 gives 8192. Without the file
  // this is 0, and the estimate below is used.
  const int64_t own = ValueOf("/sys/class/drm/card0/device/mem_info_vram_total", "") >> 20;
  return own > 0 ? own : SystemMemoryMegabytes() / 4;
}

int GraphicsShaderLevel() {
  // glGetString needs a current context, so it isn't called without a renderer.
  const auto* version =
      Renderer::Current() ? reinterpret_cast<const char*>(glGetString(GL_VERSION)) : nullptr;
  int major = 0;
  int minor = 0;
  // "OpenGL ES 3.2" gives 32; a text of another form gives 0.
  return version && std::sscanf(version, "OpenGL ES %d.%d", &major, &minor) == 2 ? major * 10 + minor : 0;
}

SystemLanguage Language() {
  // Keeps the text alive for the view that is cut from it.
  const std::string tag = LanguageTag();
  const std::string_view language = std::string_view(tag).substr(0, tag.find('-'));
  for (const auto& [code, value] : Languages) {
    if (language == code) {
      return value;
    }
  }
  return SystemLanguage::Unknown;
}

std::string LanguageTag() {
  if (!languageTag.empty()) {
    return languageTag;
  }
  // In the order in which the C library ranks them. An empty variable counts as unset.
  for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
    const char* value = std::getenv(variable);
    if (value != nullptr && *value != '\0') {
      // "de_CH.UTF-8@euro" -> "de-CH"; "C" and "POSIX" name no language.
      std::string tag = std::string(value).substr(0, std::string_view(value).find_first_of(".@"));
      std::replace(tag.begin(), tag.end(), '_', '-');
      // The first variable that is set decides: with LC_ALL as "C", LANG is no longer asked.
      return tag == "C" || tag == "POSIX" ? "" : tag;
    }
  }
  return "";
}

std::string CountryCode() {
  const std::string tag = LanguageTag();
  const size_t dash = tag.rfind('-');
  // Only a last part of exactly two characters counts: "zh-Hant-TW" gives "TW", but "zh-Hant" and
  // "en" give nothing.
  return dash != std::string::npos && tag.size() == dash + 3 ? tag.substr(dash + 1) : "";
}

void SetLanguageTag(std::string tag) {
  // Stored as it is, so the parts must be joined by dashes: underscores are turned only in what
  // the environment says.
  languageTag = std::move(tag);
}

NetworkKind Network() {
  ifaddrs* all = nullptr;
  if (getifaddrs(&all) != 0) {
    return NetworkKind::None;
  }
  NetworkKind kind = NetworkKind::None;
  for (const ifaddrs* one = all; one != nullptr; one = one->ifa_next) {
    const bool isUp = (one->ifa_flags & IFF_UP) != 0 && (one->ifa_flags & IFF_RUNNING) != 0;
    // An interface may come without an address, and loopback says nothing about a network.
    if (isUp && one->ifa_addr != nullptr && (one->ifa_flags & IFF_LOOPBACK) == 0) {
      kind = NetworkKind::Wifi;  // a cable counts as one: what matters is that it costs nothing
    }
  }
  // The list belongs to the caller once getifaddrs has succeeded.
  freeifaddrs(all);
  return kind;
}

MemoryUse Memory() {
  const struct mallinfo2 heap = mallinfo2();
  MemoryUse use;
  // Large blocks that malloc maps one by one are counted in hblkhd, not in arena or uordblks, so
  // they are added to both sums.
  use.heapSize = static_cast<int64_t>(heap.arena + heap.hblkhd);
  use.heapUsed = static_cast<int64_t>(heap.uordblks + heap.hblkhd);
  use.totalAllocated = use.heapUsed;
  // VmRSS is in kB, the result in bytes.
  use.totalReserved = ValueOf("/proc/self/status", "VmRSS:") * 1024;
  return use;
}

}  // namespace engine::SystemInfo
