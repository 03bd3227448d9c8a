// Loads the profiles, and counts the frames of each second.
#include "game/startup/performance_module.h"

#include <numeric>

#include "engine/platform/window.h"
#include "engine/system/system_info.h"
#include "framework/assets/asset_manager.h"
#include "framework/core/data_utils.h"
#include "framework/core/game_facade.h"
#include "framework/core/n_logger.h"
#include "framework/core/time_utils.h"
#include "game/base/module_catalogue.h"

// Keeps the performance settings and watches the frame rate. Load replaces the settings with those
// of a text asset. Between OnRegister and OnRemove the module is a ticker: Tick counts frames,
// queues a rate for each interval, and calls OnLowFPS when the average of the queue drops to the
// threshold.
REGISTER_MODULE(PerformanceModule);

void PerformanceModule::OnRegister() {
  GameFacade::Instance().AddTicker(this);
  NLogger::TraceChannel("PerformanceModule", "[PerformanceModule]OnRegister: Memory = {0}",
                        engine::SystemInfo::SystemMemoryMegabytes());
}

void PerformanceModule::OnRemove() {
  GameFacade::Instance().RemoveTicker(this);
}

// An empty text leaves the default settings in force, while one that can't be read as a profile
// keeps the earlier ones.
void PerformanceModule::Load(const std::string& path, const char* errorPrefix) {
  const std::string text = AssetManager::Instance().LoadText(path);
  PerformanceSettings settings;
  if (text.empty()) {
    NLogger::Error("{0}{1} is missing or empty", errorPrefix, path);
  } else if (!DataUtils::TryParse(Json::Parse(text), settings)) {
    NLogger::Error("{0}{1} is no profile", errorPrefix, path);
    return;  // the one held before stays
  }
  _settings = std::move(settings);
  _settings.Sort();
}

void PerformanceModule::Tick(float) {
  const double now = TimeUtils::RealtimeSinceStartup();
  if (const engine::Window* window = engine::Window::Current(); window && !window->IsSeen()) {
    _accumFrames = 0;  // what the desktop holds up, or nobody draws, tells nothing about the device
    _lastTimeStamp = now;
    return;
  }
  ++_accumFrames;
  if (now <= _lastTimeStamp + UPDATE_INTERNAL) {
    return;
  }
  // Divides by the time that really passed: 60 frames in 1.2 seconds give 50.
  _recordQueue.push_back(static_cast<float>(std::exchange(_accumFrames, 0) / (now - _lastTimeStamp)));
  _lastTimeStamp = now;
  _lastFPS = _currFPS;
  _currFPS = GetAverageFPS();
  // Needs a last average above the threshold, so a lasting low rate is reported once, when it
  // begins.
  if (_lastFPS > LOW_FPS_THRESHOLD && (_currFPS <= LOW_FPS_THRESHOLD || FakeLowFPS)) {
    OnLowFPS();
  }
}

// Needs at least one record for the division; Tick adds one just before the call.
float PerformanceModule::GetAverageFPS() {
  while (_recordQueue.size() > RECORD_COUNT) {
    _recordQueue.pop_front();
  }
  return std::accumulate(_recordQueue.begin(), _recordQueue.end(), 0.0f) /
         static_cast<float>(_recordQueue.size());
}
