#include "game/features/chat/unsent_lines.h"

#include <utility>

#include "engine/time.h"
#include "framework/core/coroutine_manager.h"
#include "framework/service/service_manager.h"

void UnsentLines::Add(std::function<void()> sendAgain) {
  _lines.push_back(std::move(sendAgain));
  if (!engine::IsRoutineRunning(_wait)) {
    _wait = CoroutineManager::Start(SendOnceConnected());
  }
}

void UnsentLines::Clear() {
  engine::StopRoutine(_wait);
  _lines.clear();
}

/// A line may fail some seconds before the loss is noticed: the filter's service isn't reached at once, while
/// the connection only hears nothing.
engine::Routine UnsentLines::SendOnceConnected() {
  constexpr double Noticed = 8;  // seconds
  const ServiceManager& services = ServiceManager::Instance();
  const double end = engine::Time::RealSinceStartup() + Noticed;
  while (services.IsLyrReady() && engine::Time::RealSinceStartup() < end) {
    co_await engine::NextFrame();
  }
  while (!services.IsLyrReady()) {
    co_await engine::RealSeconds(1);
  }
  for (const auto& sendAgain : std::exchange(_lines, {})) {
    sendAgain();
  }
}
