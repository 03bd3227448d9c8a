// Reads a profile and places a device in it.
#include "game/startup/settings/performance_settings.h"

#include <algorithm>
#include <stdexcept>

#include "engine/system/system_info.h"
#include "framework/core/data_utils.h"

// Reads classes of devices for each platform from JSON, finds the class that a device belongs to,
// and gives its rating. The order of calls matters: ReadJson, then Sort, then the lookups, because
// a lookup takes the first class that the device reaches and so counts on the best standing first.
// A device is described with the same fields as a class, which lets Reaches compare them one by
// one.
void PerformanceConfiguration::ReadJson(const Json& token) {
  name = token["name"].AsText();
  rating = token["rating"].AsInt();
  graphicsMemorySize = token["graphicsMemorySize"].AsInt();
  graphicsShaderLevel = token["graphicsShaderLevel"].AsInt();
  processorFrequency = token["processorFrequency"].AsInt();
  processorCount = token["processorCount"].AsInt();
  systemMemorySize = token["systemMemorySize"].AsInt();
}

DeviceFigures DeviceFigures::OfThisDevice() {
  namespace SystemInfo = engine::SystemInfo;
  // The name and the rating keep their defaults, as they belong to a class and not to a device.
  DeviceFigures device;
  device.platform = engine::Application::CurrentPlatform();
  device.graphicsMemorySize = static_cast<int>(SystemInfo::GraphicsMemoryMegabytes());
  device.graphicsShaderLevel = SystemInfo::GraphicsShaderLevel();
  device.processorFrequency = SystemInfo::ProcessorMegahertz();
  device.processorCount = SystemInfo::ProcessorCount();
  device.systemMemorySize = static_cast<int>(SystemInfo::SystemMemoryMegabytes());
  return device;
}

bool DeviceFigures::Reaches(const PerformanceConfiguration& least) const {
  // One figure below the least is enough to fail, and an equal one passes. A device with 8
  // processors and 2900 MB misses a class that asks for 4 and 3000 MB.
  return graphicsMemorySize >= least.graphicsMemorySize && graphicsShaderLevel >= least.graphicsShaderLevel &&
         processorFrequency >= least.processorFrequency && processorCount >= least.processorCount &&
         systemMemorySize >= least.systemMemorySize;
}

void PerformanceSettings::ReadJson(const Json& token) {
  // A profile without platforms is accepted and leaves the map as it was; only platforms that are
  // there but can't be parsed throw.
  if (!token["platforms"].IsNull() && !Brimwork::DataUtils::TryParse(token["platforms"], platforms)) {
    throw std::runtime_error("the platforms can't be read");
  }
}

void PerformanceSettings::Sort() {
  for (auto& [platform, classes] : platforms) {
    // Ratings 3000 and 1000 compare as 1000 - 3000 = -2000, so 3000 goes first. Being stable, the
    // sort keeps classes of equal rating in the order of the profile.
    std::stable_sort(classes.begin(), classes.end(),
                     [](const auto& x, const auto& y) { return CompareConfig(x, y) < 0; });
  }
}

const std::vector<PerformanceConfiguration>* PerformanceSettings::GetConfigListByPlatform(
    engine::Platform platform) const {
  switch (platform) {
    case engine::Platform::Android:
      return platforms.Find("android");
    case engine::Platform::IPhone:
      return platforms.Find("ios");
    default:
      return nullptr;
  }
}

const PerformanceConfiguration* PerformanceSettings::GetConfiguration(const DeviceFigures& device) const {
  const auto* classes = GetConfigListByPlatform(device.platform);
  // Has to come before the search, which steps back from the end and needs at least one class. Of
  // three classes the search tests two, and gives the third when neither fits.
  if (classes == nullptr || classes->empty()) {
    return nullptr;
  }
  // The last class takes whatever is left.
  return &*std::find_if(classes->begin(), classes->end() - 1,
                        [&](const auto& least) { return device.Reaches(least); });
}

int PerformanceSettings::Rating(const DeviceFigures& device) const {
  const PerformanceConfiguration* configuration = GetConfiguration(device);
  return configuration ? configuration->rating : RatingWithoutClass;
}
