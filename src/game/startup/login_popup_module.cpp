// The queue of greetings, the application's focus and the connection's losses.
#include "game/startup/login_popup_module.h"

#include <algorithm>
#include <cctype>

#include "engine/ui/input_field.h"
#include "framework/core/game_facade.h"
#include "framework/core/server_time.h"
#include "framework/ui/ui_manager.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_catalogue.h"
#include "game/features/guidance/tutorial/newbie_module.h"
#include "game/features/shop/iap/iap_module.h"
#include "game/shell/scene_states.h"
#include "game/ui/restart_dialogs.h"
#include "util/platform/deep_link_util.h"

REGISTER_MODULE(LoginPopupModule, Wake::AtBoot);

namespace {

/// A letter, a notice or a name would be gone with its window; a mere number is soon typed again.
bool IsTextTyped() {
  const auto isLetter = [](unsigned char byte) { return std::isalpha(byte) != 0 || byte >= 0x80; };
  for (const UIMediatorType type : {UIMediatorType::Dialog, UIMediatorType::Popup}) {
    const engine::SceneObject& windows = UIManager::Instance().GetRootForType(type)->Object();
    for (const engine::InputField* field : windows.GetAllInChildren<engine::InputField>(true)) {
      if (std::ranges::any_of(field->GetText(), isLetter)) {
        return true;
      }
    }
  }
  return false;
}

}  // namespace

void LoginPopupModule::OnRegister() {
  _lostFocusTimestamp = ServerTime::Now();
  Listen().Event(EventConstant::LOGGED_IN, [this] { _loggedIn = true; });
  Listen().Event(EventConstant::SHOW_NEXT_POPUP, &LoginPopupModule::ShowNextPopup);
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
    InternalShowPopups();
  }
}

void LoginPopupModule::ShowAgain() {
  ModuleRefer::IAPModule().ClearRecommendPackageData();
  InternalShowPopups();
}

void LoginPopupModule::InternalShowPopups() {
  std::ranges::move(LoginPopups::Evaluate(), std::back_inserter(_uiQueue));
  ShowNextPopup();
}

void LoginPopupModule::ShowNextPopup() {
  if (_uiQueue.empty()) {
    RaiseEvent(EventConstant::TUTORIAL_LOGIN_POPUP_END);
    return;
  }
  const Workload next = std::move(_uiQueue.front());
  _uiQueue.pop_front();
  if (!ModuleRefer::NewbieModule().IsRunning()) {
    UIManager::Instance().Open(next.uiName, next.uiParam);
  }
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
  // A window that waits for an answer may be the only way on, as at the end of a replay.
  if (!UIManager::Instance().IsPreventESC() && !IsTextTyped()) {
    UIManager::Instance().CloseAll(UIMediatorType::Dialog | UIMediatorType::Popup);
  }
  // No offer covers a battle.
  if (!GameFacade::Instance().GameStateMachine().IsIn<BattleState>() &&
      std::exchange(_needShowLoginPopupAgain, false)) {
    ShowAgain();
  }
}
