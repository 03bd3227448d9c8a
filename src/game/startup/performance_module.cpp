// Profiles of devices, and the frames of each second.
#include "game/startup/performance_module.h"

#include <algorithm>
#include <numeric>

#include "engine/system/application.h"
#include "engine/system/system_info.h"
#include "framework/assets/asset_manager.h"
#include "framework/core/data_utils.h"
#include "framework/core/game_facade.h"
#include "framework/core/n_logger.h"
#include "framework/core/time_utils.h"
#include "game/base/module_catalogue.h"

REGISTER_MODULE(PerformanceModule);

namespace {

/// What the drawing layer asks of any device: shaders of the second generation.
constexpr int ShaderLevel = 30;
constexpr int GraphicsMegabytes = 1024;

PerformanceConfiguration ThisDevice() {
  PerformanceConfiguration device;
  device.graphicsMemorySize = GraphicsMegabytes;
  device.graphicsShaderLevel = ShaderLevel;
  device.processorFrequency = engine::SystemInfo::ProcessorMegahertz();
  device.processorCount = engine::SystemInfo::ProcessorCount();
  device.systemMemorySize = static_cast<int>(engine::SystemInfo::SystemMemoryMegabytes());
  return device;
}

std::string PlatformName() {
  switch (engine::Application::CurrentPlatform()) {
    case engine::Platform::Android:
      return "android";
    case engine::Platform::IPhone:
      return "ios";
    default:
      return {};
  }
}

}  // namespace

void PerformanceConfiguration::ReadJson(const Json& token) {
  name = token["name"].AsText();
  rating = token["rating"].AsInt();
  graphicsMemorySize = token["graphicsMemorySize"].AsInt();
  graphicsShaderLevel = token["graphicsShaderLevel"].AsInt();
  processorFrequency = token["processorFrequency"].AsInt();
  processorCount = token["processorCount"].AsInt();
  systemMemorySize = token["systemMemorySize"].AsInt();
}

bool PerformanceConfiguration::Admits(const PerformanceConfiguration& device) const {
  return device.graphicsMemorySize >= graphicsMemorySize &&
         device.graphicsShaderLevel >= graphicsShaderLevel &&
         device.processorFrequency >= processorFrequency && device.processorCount >= processorCount &&
         device.systemMemorySize >= systemMemorySize;
}

void PerformanceSettings::ReadJson(const Json& token) {
  platforms = DataUtils::ToObject<decltype(platforms)>(token["platforms"]);
}

void PerformanceSettings::Sort() {
  for (auto& [platform, classes] : platforms) {
    std::stable_sort(classes.begin(), classes.end(),
                     [](const auto& x, const auto& y) { return CompareConfig(x, y) < 0; });
  }
}

const PerformanceConfiguration* PerformanceSettings::GetConfiguration(
    const std::string& platform, const PerformanceConfiguration& device) const {
  const auto* found = platforms.Find(platform);
  if (found == nullptr || found->empty()) {
    return nullptr;
  }
  const auto& classes = *found;
  const auto fit =
      std::find_if(classes.begin(), classes.end() - 1, [&](const auto& c) { return c.Admits(device); });
  return &*fit;  // the last one takes whatever is left
}

void PerformanceModule::OnRegister() {
  GameFacade::Instance().AddTicker(this);
  NLogger::TraceChannel("PerformanceModule", "[PerformanceModule]OnRegister: Memory = {0}",
                        engine::SystemInfo::SystemMemoryMegabytes());
}

void PerformanceModule::OnRemove() {
  GameFacade::Instance().RemoveTicker(this);
}

void PerformanceModule::Load(const std::string& path, const char* step) {
  const std::string text = AssetManager::Instance().LoadText(path);
  std::string problem;
  const Json token = Json::Parse(text, &problem);
  if (!text.empty() && !token.IsObject()) {  // the profile held before stays
    NLogger::Error("[PerformanceModule]{0}: {1}", step, problem);
    return;
  }
  _settings = nullptr;
  if (text.empty()) {
    NLogger::Error("[PerformanceModule]{0}: no profile", step);
    return;
  }
  _settings = std::make_unique<PerformanceSettings>();
  _settings->ReadJson(token);
  _settings->Sort();
}

int PerformanceModule::Rating() const {
  const auto* device = _settings ? _settings->GetConfiguration(PlatformName(), ThisDevice()) : nullptr;
  return device ? device->rating : RatingWithoutProfile;
}

void PerformanceModule::Tick(float) {
  ++_accumFrames;
  const double now = TimeUtils::RealtimeSinceStartup();
  if (now <= _lastTimeStamp + UPDATE_INTERNAL) {
    return;
  }
  _recordQueue.push_back(static_cast<float>(std::exchange(_accumFrames, 0) / (now - _lastTimeStamp)));
  _lastTimeStamp = now;
  _lastFPS = _currFPS;
  _currFPS = GetAverageFPS();
  if (_lastFPS > LOW_FPS_THRESHOLD && (_currFPS <= LOW_FPS_THRESHOLD || FakeLowFPS)) {
    OnLowFPS();
  }
}

float PerformanceModule::GetAverageFPS() {
  while (_recordQueue.size() > RECORD_COUNT) {
    _recordQueue.pop_front();
  }
  return std::accumulate(_recordQueue.begin(), _recordQueue.end(), 0.0f) /
         static_cast<float>(_recordQueue.size());
}
