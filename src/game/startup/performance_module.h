// PerformanceModule: how capable the device is, by its class in a profile and by the frame rate that it
// reaches.
#pragma once

#include <deque>
#include <limits>
#include <string>

#include "base/delegate.h"
#include "framework/core/module_manager.h"
#include "framework/core/ticker.h"
#include "game/startup/settings/performance_settings.h"

class PerformanceModule : public BaseModule, public ITicker {
 public:
  static constexpr float LOW_FPS_THRESHOLD = 10;
  static constexpr float UPDATE_INTERNAL = 1;  // seconds for each sample
  static constexpr size_t RECORD_COUNT = 10;   // samples that are averaged

  /// The frame rate has fallen to the threshold.
  Signal<> OnLowFPS;
  bool FakeLowFPS = false;

  void OnRegister() override;
  void OnRemove() override;
  void LoadDefault(const std::string& path) { Load(path, "[PerformanceModule]InitializeDefault: "); }
  void LoadRemote(const std::string& path) { Load(path, "[PerformanceModule]Initialize: "); }

  const PerformanceSettings& Settings() const { return _settings; }
  int Rating() const { return _settings.Rating(); }
  /// Averaged; very high until the first second has passed.
  float FPS() const { return FakeLowFPS ? LOW_FPS_THRESHOLD : _currFPS; }
  void Tick(float delta) override;

 private:
  void Load(const std::string& path, const char* errorPrefix);
  float GetAverageFPS();

  PerformanceSettings _settings;
  double _lastTimeStamp = 0;
  int _accumFrames = 0;
  float _lastFPS = std::numeric_limits<float>::max();
  float _currFPS = std::numeric_limits<float>::max();
  std::deque<float> _recordQueue;
};
