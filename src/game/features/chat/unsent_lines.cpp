#include "game/features/chat/unsent_lines.h"

#include <utility>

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

/// A line may fail just before the loss is noticed.
engine::Routine UnsentLines::SendOnceConnected() {
  do {
    co_await engine::RealSeconds(1);
  } while (!ServiceManager::Instance().IsLyrReady());
  for (const auto& sendAgain : std::exchange(_lines, {})) {
    sendAgain();
  }
}
