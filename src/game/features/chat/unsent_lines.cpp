#include "game/features/chat/unsent_lines.h"

#include "engine/time.h"
#include "framework/core/coroutine_manager.h"
#include "framework/service/service_manager.h"
#include "game/base/module_refer.h"
#include "game/features/player/player_module.h"

UnsentLines::Entries& UnsentLines::All() {
  static Entries entries;
  return entries;
}

void UnsentLines::Send(const Line& line) {
  Try(All().emplace_back(std::make_shared<Entry>(_chats, line)));
}

void UnsentLines::Try(const std::shared_ptr<Entry>& entry) {
  // The connection may be lost again meanwhile, but the server may also refuse a line for good.
  constexpr int MostTries = 5;
  ++entry->tries;
  entry->isLost = false;
  _transmit(entry->line, Delegate<void(bool)>::While(_module, [this, entry](bool hasArrived) {
              if (hasArrived || entry->tries >= MostTries) {
                All().remove(entry);
              } else {
                OnLost(*entry);
              }
            }));
}

void UnsentLines::OnLost(Entry& entry) {
  entry.isLost = true;
  if (!engine::IsRoutineRunning(_wait)) {
    _wait = CoroutineManager::Start(SendOnceConnected());
  }
}

void UnsentLines::GoOn() {
  for (const auto& entry : All()) {
    if (entry->chats == _chats) {
      entry->tries = 0;
      OnLost(*entry);
    }
  }
}

void UnsentLines::Stop() {
  engine::StopRoutine(_wait);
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
  const int64_t player = ModuleRefer::PlayerModule().Uid();  // another one may have logged in
  for (const auto& entry : Entries(All())) {
    if (entry->chats == _chats && entry->isLost && entry->line.payload.Uid() == player) {
      entry->line.payload.Renew();
      Try(entry);
    }
  }
}
