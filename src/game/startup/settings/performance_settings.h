// PerformanceSettings: classes of devices for each platform, and the one that this device belongs to.
#pragma once

#include <string>
#include <vector>

#include "base/json.h"
#include "base/ordered_map.h"
#include "engine/system/application.h"

/// One class of devices: a rating, and the least that a device of the class has.
struct PerformanceConfiguration {
  std::string name;
  int rating = 0;
  int graphicsMemorySize = 0;  // megabytes
  int graphicsShaderLevel = 0;
  int processorFrequency = 0;  // megahertz
  int processorCount = 0;
  int systemMemorySize = 0;  // megabytes

  void ReadJson(const Json& token);
};

/// What a device has, to compare with the classes.
struct DeviceFigures : PerformanceConfiguration {
  engine::Platform platform{};

  static DeviceFigures OfThisDevice();
  bool Reaches(const PerformanceConfiguration& least) const;
};

struct PerformanceSettings {
  static constexpr int RatingWithoutClass = 2000;

  OrderedMap<std::string, std::vector<PerformanceConfiguration>> platforms;

  /// Throws when the platforms can't be read.
  void ReadJson(const Json& token);
  /// Best classes first.
  void Sort();
  static int CompareConfig(const PerformanceConfiguration& x, const PerformanceConfiguration& y) {
    return y.rating - x.rating;
  }

  /// Null on all but the phones' platforms.
  const std::vector<PerformanceConfiguration>* GetConfigListByPlatform(engine::Platform platform) const;
  /// The best class that the device reaches, the last one if it reaches none; null without classes.
  const PerformanceConfiguration* GetConfiguration(const DeviceFigures& device) const;
  int Rating(const DeviceFigures& device = DeviceFigures::OfThisDevice()) const;
};
