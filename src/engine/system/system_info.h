// What the program can learn about the device that it runs on.
#pragma once

#include <cstdint>
#include <string>

namespace engine {

/// The languages that a device can be set to. Numbers are part of the language settings file.
enum class SystemLanguage {
  Afrikaans,
  Arabic,
  Basque,
  Belarusian,
  Bulgarian,
  Catalan,
  Chinese,
  Czech,
  Danish,
  Dutch,
  English,
  Estonian,
  Faroese,
  Finnish,
  French,
  German,
  Greek,
  Hebrew,
  Hungarian,
  Icelandic,
  Indonesian,
  Italian,
  Japanese,
  Korean,
  Latvian,
  Lithuanian,
  Norwegian,
  Polish,
  Portuguese,
  Romanian,
  Russian,
  SerboCroatian,
  Slovak,
  Slovenian,
  Spanish,
  Swedish,
  Thai,
  Turkish,
  Ukrainian,
  Vietnamese,
  ChineseSimplified,
  ChineseTraditional,
  Unknown
};

enum class NetworkKind { None, Mobile, Wifi };

namespace SystemInfo {

std::string DeviceModel();
/// Takes the place of what the device says; an empty name gives the device's own back.
void SetDeviceModel(std::string model);
std::string DeviceName();
int64_t SystemMemoryMegabytes();
/// What programs can still get before the system has to take memory from others.
int64_t FreeMemoryMegabytes();
int ProcessorCount();
int ProcessorMegahertz();
/// The graphics device's own memory, or the quarter of the system's that it may take where it has none.
int64_t GraphicsMemoryMegabytes();
/// The version of OpenGL ES, times ten: 20, 30, 32. 0 without a window.
int GraphicsShaderLevel();

/// Chinese is one language here; LanguageTag tells its scripts apart.
SystemLanguage Language();
/// Such as "en-GB"; empty when the device doesn't say.
std::string LanguageTag();
/// The two letters of the device's country, such as "GB"; empty when the device doesn't say.
std::string CountryCode();
/// Takes the place of what the device says; an empty tag gives the device's own back.
void SetLanguageTag(std::string tag);

NetworkKind Network();

struct MemoryUse {
  int64_t heapSize = 0;       // bytes taken from the system by the program's allocator
  int64_t heapUsed = 0;       // bytes of them in use
  int64_t totalReserved = 0;  // bytes of address space that are backed by memory
  int64_t totalAllocated = 0;
};
MemoryUse Memory();

}  // namespace SystemInfo

}  // namespace engine
