// The queue of greetings, the application's focus and the connection's losses.
#include "game/startup/login_popup_module.h"

#include <algorithm>

#include "engine/ui/typed_letters.h"
#include "framework/core/game_facade.h"
#include "framework/core/server_time.h"
#include "framework/ui/ui_manager.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_catalogue.h"
#include "game/features/guidance/guide/guide_module.h"
#include "game/features/guidance/tutorial/newbie_module.h"
#include "game/features/shop/iap/iap_module.h"
#include "game/shell/scene_states.h"
#include "game/ui/notices/game_popup_module.h"
#include "game/ui/restart_dialogs.h"
#include "util/platform/deep_link_util.h"

REGISTER_MODULE(LoginPopupModule, Wake::AtBoot);

void LoginPopupModule::OnRegister() {
  _lostFocusTimestamp = ServerTime::Now();
  Listen().Event(EventConstant::LOGGED_IN, [this] { _loggedIn = true; });
  Listen().Event(EventConstant::SHOW_NEXT_POPUP, &LoginPopupModule::ShowNextPopup);
  Listen().EveryOtherFrame(&LoginPopupModule::ShowNextPopup);
  Listen().Event(EventConstant::LYR_CONNECTED, [this] { _wasConnected = true; });
  Listen().Event(EventConstant::LYR_RECONNECTED, &LoginPopupModule::OnLyrReconnected);
  Listen().On(GameFacade::Instance().onApplicationFocus, &LoginPopupModule::OnApplicationFocus);
  ServiceManager::Instance().AddLyrDisconnectCallback(To<&LoginPopupModule::OnLyrDisconnect>(this));
}

void LoginPopupModule::OnRemove() {
  ServiceManager::Instance().RemoveLyrDisconnectCallback(To<&LoginPopupModule::OnLyrDisconnect>(this));
}

bool LoginPopupModule::IsReady() const {
  return _loggedIn && _wasConnected && !ModuleRefer::NewbieModule().IsRunning();
}

void LoginPopupModule::StartLoginPopup() {
  const bool isFirstEntry = !std::exchange(_loginPopup, true);
  if (!DeepLinkUtil::ExecuteGoto() && isFirstEntry) {
    // Nothing else tells of these: they come back if a lost connection closes them.
    for (const LoginPopups::Workload& result : LoginPopups::EvaluateMissedResults()) {
      ModuleRefer::GamePopupModule().ShowGamePopup(result.uiName, result.uiParam);
    }
    InternalShowPopups();
  }
}

void LoginPopupModule::ShowAgain() {
  ModuleRefer::IAPModule().ClearRecommendPackageData();
  InternalShowPopups();
}

void LoginPopupModule::InternalShowPopups() {
  std::ranges::move(LoginPopups::Evaluate(), std::back_inserter(_uiQueue));
  _isRowUnderWay = true;
  _isFirstDue = !ModuleRefer::GamePopupModule().IsWaiting();
  if (IsTurn()) {  // a lesson may have led him home, or a replay back to his mail
    OpenNextPopup();
  }
}

/// What the player awaits comes first, but no news that have come since the row began, as behind the loading
/// screen: the row's first window goes before these.
bool LoginPopupModule::IsTurn() const {
  return GamePopupModule::IsPlayerFree() && (_isFirstDue || !ModuleRefer::GamePopupModule().IsWaiting());
}

void LoginPopupModule::ShowNextPopup() {
  if (!(_isRowUnderWay || _isGreetingDue) || !GameFacade::Instance().GameStateMachine().IsIn<CityState>() ||
      !IsTurn() || ModuleRefer::GuideModule().IsGuiding()) {
    return;
  }
  if (std::exchange(_isGreetingDue, false)) {
    ShowAgain();
  } else {
    OpenNextPopup();
  }
}

void LoginPopupModule::OpenNextPopup() {
  _isFirstDue = false;
  if (_uiQueue.empty()) {
    _isRowUnderWay = false;
    RaiseEvent(EventConstant::TUTORIAL_LOGIN_POPUP_END);
    return;
  }
  const Workload next = std::move(_uiQueue.front());
  _uiQueue.pop_front();
  UIManager::Instance().Open(next.uiName, next.uiParam);
}

void LoginPopupModule::OnApplicationFocus(bool focus) {
  const int64_t now = ServerTime::Now();
  _focus = focus;
  if (!focus) {
    _lostFocusTimestamp = now;
  } else if (now - _lostFocusTimestamp > RestartTimeout) {
    ServiceManager::Instance().DisconnectLyr();
    Utils::RestartGame();
  } else if (IsReady() && !ServiceManager::Instance().CheckLyrAlive()) {
    BlockUntilReconnected();
  }
}

void LoginPopupModule::OnLyrDisconnect() {
  if (!_focus && IsReady()) {
    BlockUntilReconnected();
  }
}

void LoginPopupModule::BlockUntilReconnected() {
  Utils::ShowSyncNetworkBlock();
  _needShowLoginPopupAgain = true;
}

void LoginPopupModule::OnLyrReconnected() {
  Utils::HideSyncNetworkBlock();
  // A window that waits for an answer may be the only way on, as at the end of a replay, and what the player
  // is typing would be gone.
  const engine::SceneObject& windows = *UIManager::Instance().UIRoot();
  if (!GameFacade::Instance().GameStateMachine().IsIn<BeastDungeonState>() &&
      !UIManager::Instance().IsPreventESC() && !engine::HoldsTypedLetters(windows)) {
    ModuleRefer::GamePopupModule().PutBackOpenPopups();
    UIManager::Instance().CloseAll(UIMediatorType::Dialog | UIMediatorType::Popup);
  }
  _isGreetingDue |= std::exchange(_needShowLoginPopupAgain, false);
}
