// A queue that waits for a free screen.
#include "game/ui/notices/game_popup_module.h"

#include <algorithm>

#include "framework/ui/ui_manager.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_catalogue.h"
#include "game/base/ui_name_constant.h"
#include "game/features/guidance/tutorial/newbie_module.h"
#include "game/shell/scene_states.h"

// Holds windows back and opens them one at a time when the screen allows it. Requests wait in
// _uiQueue, though ShowAwaited can pass it by. ShowNextPopup runs on every other frame, on an
// event and when the last window closes, and opens the first entry whose condition holds. Open
// remembers each window in _open, from which PutBackOpenPopups can queue it again.
REGISTER_MODULE(GamePopupModule);

bool GamePopupModule::IsPlayerFree() {
  const auto& states = GameFacade::Instance().GameStateMachine();
  const UIManager& windows = UIManager::Instance();
  // The screen that hides a change of scene can't be closed, either.
  return !states.IsIn<BattleState>() && !states.IsIn<BeastDungeonState>() && !windows.IsPreventESC() &&
         !windows.HasOpenUIMediator(UIMediatorType::Dialog | UIMediatorType::Popup) &&
         !windows.IsOpened(UINameConstant::HudCityMarchMediator) &&
         !windows.IsOpened(UINameConstant::HudItemCollectionMediator) &&
         !ModuleRefer::NewbieModule().IsRunning();
}

bool GamePopupModule::IsWaitingIn(std::string_view place) {
  const UIMediator* window = UIManager::Instance().FindUIMediator(place);
  return window && window->Object().ActiveSelf();
}

bool GamePopupModule::IsFreeIn(std::string_view place) {
  return IsWaitingIn(place) && !UIManager::Instance().HasOpenUIMediator(UIMediatorType::Popup);
}

// An entry tied to a place doesn't count, since it depends on its own window and may be dropped
// with it.
bool GamePopupModule::IsWaiting() const {
  return std::ranges::any_of(_uiQueue, &std::string::empty, &Workload::place) &&
         !GameFacade::Instance().GameStateMachine().IsIn<BeastDungeonState>();
}

void GamePopupModule::OnRegister() {
  Listen().EveryOtherFrame(&GamePopupModule::ShowNextPopup);
  Listen().EveryFrame(&GamePopupModule::FollowClosedWindow);
  Listen().Event(EventConstant::SHOW_NEXT_GAME_POPUP, &GamePopupModule::ShowNextPopup);
}

void GamePopupModule::ShowGamePopup(const std::string& uiName,
                                    std::shared_ptr<UIMediator::UIParameter> param) {
  // Without a parameter a window shows what there is then, and would say the same twice.
  if (param || std::ranges::count(_uiQueue, uiName, &Workload::uiName) == 0) {
    _uiQueue.push_back({uiName, std::move(param)});
  }
}

void GamePopupModule::ShowAwaited(std::string_view place, const std::string& uiName,
                                  std::shared_ptr<UIMediator::UIParameter> param) {
  if (IsWaitingIn(place)) {
    // Neither the queue nor a popup on top delays this window, because IsWaitingIn, unlike
    // IsFreeIn, doesn't ask about popups.
    Open({uiName, std::move(param)});
  } else {
    ShowGamePopup(uiName, std::move(param));
  }
}

void GamePopupModule::ShowOnlyIn(std::string_view place, const std::string& uiName,
                                 std::shared_ptr<UIMediator::UIParameter> param) {
  _uiQueue.push_back({uiName, std::move(param), std::string(place)});
}

void GamePopupModule::ShowNextPopup() {
  std::erase_if(_uiQueue, [](const Workload& popup) {
    return !popup.place.empty() && !UIManager::Instance().IsOpened(popup.place);
  });
  // The first entry that fits is taken, not simply the front one. A general popup at the front may
  // wait for a free player while one behind it, tied to an open dialog, already opens.
  const auto next = std::ranges::find_if(_uiQueue, [](const Workload& popup) {
    return popup.place.empty() ? IsPlayerFree() : IsFreeIn(popup.place);
  });
  if (next != _uiQueue.end()) {
    // The entry leaves the queue before it is opened, because opening may run code that queues
    // more, and a growing deque invalidates the iterator.
    const Workload popup = std::move(*next);
    _uiQueue.erase(next);
    Open(popup);
  }
}

/// At once, or the scene would flash between two of them.
void GamePopupModule::FollowClosedWindow() {
  const auto isAnyOpen = [] {
    return UIManager::Instance().HasOpenUIMediator(UIMediatorType::Dialog | UIMediatorType::Popup);
  };
  if (_wasWindowOpen && !isAnyOpen()) {
    RaiseEvent(EventConstant::SHOW_NEXT_POPUP);  // it may be a greeting's turn
    ShowNextPopup();
  }
  // Asked again, as ShowNextPopup may just have opened a window whose closing has to be noticed
  // too.
  _wasWindowOpen = isAnyOpen();
}

void GamePopupModule::Open(const Workload& popup) {
  UIManager& windows = UIManager::Instance();
  // Closed windows are forgotten only when another one opens, so other readers of _open must check
  // each id themselves.
  std::erase_if(_open, [&windows](const OpenPopup& known) { return !windows.GetUIMediator(known.window); });
  _open.push_back({windows.Open(popup.uiName, popup.uiParam), popup.uiName, popup.uiParam});
}

void GamePopupModule::PutBackOpenPopups() {
  // The exchange leaves _open empty, so a second call doesn't queue the same windows twice.
  for (const OpenPopup& popup : std::exchange(_open, {})) {
    if (UIManager::Instance().GetUIMediator(popup.window)) {
      // lock() gives null if there was no parameter or its owner has let it go; the window is
      // queued in both cases.
      _uiQueue.push_back({popup.uiName, popup.uiParam.lock()});
    }
  }
}
