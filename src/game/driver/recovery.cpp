// Looks at what covers the game, and at the client's rows.
#include "game/driver/recovery.h"

#include "base/split.h"
#include "framework/core/game_facade.h"
#include "framework/service/ui_locker.h"
#include "framework/ui/ui_manager.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/driver/driver.h"
#include "game/driver/replicas.h"
#include "game/driver/screen_reading.h"
#include "game/features/player/player_module.h"

namespace {

constexpr Driver::Seconds LongestLock(40);  // the game's own time-outs are shorter
constexpr Driver::Seconds BetweenComparisons(5);
constexpr int Comparisons = 4;
constexpr const char* Blockers[] = {
    UINameConstant::NetworkBlockUIMediator, UINameConstant::NormalBlockUIMediator,
    UINameConstant::ReconnectionUIMediator, UINameConstant::MessageBoxOneTopmostMediator,
    UINameConstant::MessageBoxTwoTopmostMediator};

/// What takes no touches while a request is under way; empty for nothing.
std::string Lock() {
  const UILocker* lock = UIManager::Instance().UIRoot()->GetInChildren<UILocker>();
  return lock ? "the lock on " + ScreenReading::PathOf(lock->Object()) : "";
}

/// What keeps the player from touching the game.
std::string Cover() {
  for (const char* blocker : Blockers) {
    if (UIManager::Instance().IsOpened(blocker)) {
      return blocker;
    }
  }
  return Lock();
}

/// Whoever was cut off learns what has happened meanwhile only some seconds after he is connected again.
std::string LastingDifferences(Driver& player) {
  std::string differences;
  for (int comparison = 0; comparison < Comparisons; ++comparison) {
    differences = DifferencesToServer(ModuleRefer::PlayerModule().Uid());
    if (differences.empty()) {
      break;
    }
    player.Pass(BetweenComparisons);
  }
  return differences;
}

}  // namespace

std::vector<std::string> LastingTrouble(Driver& player) {
  std::vector<std::string> trouble;
  player.Calm();
  const auto expectEndOf = [&](std::string (*cover)()) {
    if (!player.RunUntil([cover] { return cover().empty(); }, LongestLock)) {
      trouble.push_back(cover() + " doesn't go");
    }
  };
  try {
    if (GameFacade::Instance().GamePause()) {  // it waits for the player to restart it
      player.Tap("p_btn_confirm").Until("the game starts again", [] {
        return !GameFacade::Instance().GamePause();
      });
    } else {
      expectEndOf(&Lock);  // while the windows are still open
    }
    player.Arrive().CloseWindows();
  } catch (const DriverFailure& failure) {
    trouble.push_back(failure.Problem());
  }
  expectEndOf(&Cover);
  for (const std::string& difference : Split(LastingDifferences(player), '\n')) {
    if (!difference.empty()) {
      trouble.push_back("not as on the server: " + difference);
    }
  }
  return trouble;
}
