// Waits until the player is back at the screen.
#include "game/ui/notices/screen_news.h"

#include "framework/core/coroutine_manager.h"
#include "framework/ui/ui_manager.h"
#include "game/ui/notices/game_popup_module.h"

namespace {

// The strings come by value because the routine outlives the call that starts it; references to
// the caller's strings could dangle by the time it resumes.
engine::Routine ShowOnceThere(std::string screen, std::string news,
                              std::shared_ptr<UIMediator::UIParameter> parameter) {
  const UIManager& windows = UIManager::Instance();
  // The wait ends for two reasons, the screen closed or the player at it, so the next check tells
  // them apart and drops the news of a closed screen.
  co_await engine::Until([&] { return !windows.IsOpened(screen) || ScreenNews::IsAt(screen); });
  if (windows.IsOpened(screen)) {
    UIManager::Instance().Open(news, parameter);
  }
}

}  // namespace

bool ScreenNews::IsAt(const std::string& screen) {
  return GamePopupModule::IsWaitingIn(screen) &&
         !UIManager::Instance().HasOpenUIMediator(UIMediatorType::Popup);
}

void ScreenNews::Show(std::string screen, std::string news,
                      std::shared_ptr<UIMediator::UIParameter> parameter) {
  CoroutineManager::Start(ShowOnceThere(std::move(screen), std::move(news), std::move(parameter)));
}
