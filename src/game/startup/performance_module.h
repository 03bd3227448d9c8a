// PerformanceModule: how capable the device is, by its class in a profile and by the frame rate that it
// reaches.
#pragma once

#include <deque>
#include <limits>
#include <memory>
#include <string>
#include <vector>

#include "base/delegate.h"
#include "base/json.h"
#include "base/ordered_map.h"
#include "framework/core/module_manager.h"
#include "framework/core/ticker.h"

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
  /// Whether a device has at least this much of everything.
  bool Admits(const PerformanceConfiguration& device) const;
};

struct PerformanceSettings {
  OrderedMap<std::string, std::vector<PerformanceConfiguration>> platforms;

  void ReadJson(const Json& token);
  /// Best classes first.
  void Sort();
  /// The best class that admits the device, the last one if none does; null for an unknown platform.
  const PerformanceConfiguration* GetConfiguration(const std::string& platform,
                                                   const PerformanceConfiguration& device) const;
  static int CompareConfig(const PerformanceConfiguration& x, const PerformanceConfiguration& y) {
    return y.rating - x.rating;
  }
};

class PerformanceModule : public BaseModule, public ITicker {
 public:
  static constexpr float LOW_FPS_THRESHOLD = 10;
  static constexpr float UPDATE_INTERNAL = 1;  // seconds for each sample
  static constexpr size_t RECORD_COUNT = 10;   // samples that are averaged
  static constexpr int RatingWithoutProfile = 2000;

  /// The frame rate has fallen to the threshold.
  Signal<> OnLowFPS;
  bool FakeLowFPS = false;

  void OnRegister() override;
  void OnRemove() override;
  void LoadDefault(const std::string& path) { Load(path, "InitializeDefault"); }
  void LoadRemote(const std::string& path) { Load(path, "Initialize"); }

  int Rating() const;
  /// Averaged; very high until the first second has passed.
  float FPS() const { return FakeLowFPS ? LOW_FPS_THRESHOLD : _currFPS; }
  void Tick(float delta) override;

 private:
  void Load(const std::string& path, const char* step);
  float GetAverageFPS();

  std::unique_ptr<PerformanceSettings> _settings;
  double _lastTimeStamp = 0;
  int _accumFrames = 0;
  float _lastFPS = std::numeric_limits<float>::max();
  float _currFPS = std::numeric_limits<float>::max();
  std::deque<float> _recordQueue;
};
