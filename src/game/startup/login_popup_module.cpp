// The queue of greetings, the application's focus and the connection's losses.
#include "game/startup/login_popup_module.h"

#include "data/db/city.h"
#include "framework/core/game_facade.h"
#include "framework/core/server_time.h"
#include "framework/service/service_manager.h"
#include "framework/ui/ui_manager.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_catalogue.h"
#include "game/base/ui_name_constant.h"
#include "game/features/newbie/newbie_module.h"
#include "game/features/player/player_module.h"
#include "game/ui/message_boxes.h"
#include "game/ui/restart_dialogs.h"
#include "net/requests/city.h"
#include "util/localization/i18n.h"

REGISTER_MODULE(LoginPopupModule);

namespace {

constexpr int ClearedAway = 1;
constexpr auto DialogsAndPopups = static_cast<UIMediatorType>(static_cast<int>(UIMediatorType::Dialog) |
                                                              static_cast<int>(UIMediatorType::Popup));

int64_t Now() {
  return ServerTime::Instance().ServerTimestampInSeconds();
}

}  // namespace

void LoginPopupModule::OnRegister() {
  _lostFocusTimestamp = Now();
  EventManager& events = EventManager::Instance();
  events.AddListener(EventConstant::LOGGED_IN, To<&LoginPopupModule::OnLoggedIn>(this));
  events.AddListener(EventConstant::SHOW_NEXT_POPUP, To<&LoginPopupModule::OnShowNext>(this));
  events.AddListener(EventConstant::LYR_CONNECTED, To<&LoginPopupModule::OnLyrConnected>(this));
  events.AddListener(EventConstant::LYR_RECONNECTED, To<&LoginPopupModule::OnLyrReconnected>(this));
  ServiceManager::Instance().AddLyrDisconnectCallback(To<&LoginPopupModule::OnLyrDisconnect>(this));
  GameFacade::Instance().onApplicationFocus.Add(To<&LoginPopupModule::OnApplicationFocus>(this));
}

void LoginPopupModule::OnRemove() {
  _uiQueue.clear();
  _loggedIn = _wasConnected = _loginPopup = _needShowLoginPopupAgain = _focus = false;
  EventManager& events = EventManager::Instance();
  events.RemoveListener(EventConstant::LOGGED_IN, To<&LoginPopupModule::OnLoggedIn>(this));
  events.RemoveListener(EventConstant::SHOW_NEXT_POPUP, To<&LoginPopupModule::OnShowNext>(this));
  events.RemoveListener(EventConstant::LYR_CONNECTED, To<&LoginPopupModule::OnLyrConnected>(this));
  events.RemoveListener(EventConstant::LYR_RECONNECTED, To<&LoginPopupModule::OnLyrReconnected>(this));
  ServiceManager::Instance().RemoveLyrDisconnectCallback(To<&LoginPopupModule::OnLyrDisconnect>(this));
  GameFacade::Instance().onApplicationFocus.Remove(To<&LoginPopupModule::OnApplicationFocus>(this));
}

bool LoginPopupModule::IsReady() const {
  return _loggedIn && _wasConnected && !ModuleRefer::NewbieModule().IsRunning();
}

void LoginPopupModule::StartLoginPopup() {
  if (!std::exchange(_loginPopup, true)) {
    InternalShowPopups();
  }
}

void LoginPopupModule::ShowAgain() {
  InternalShowPopups();
}

void LoginPopupModule::InternalShowPopups() {
  QueueCityRelocation();
  ShowNextPopup();
}

void LoginPopupModule::QueueCityRelocation() {
  const auto& city = ModuleRefer::PlayerModule().City();
  if (!city || city->clear_away != ClearedAway) {
    return;
  }
  const auto replace = [] {
    UIManager::Instance().CloseAll(DialogsAndPopups);
    ServiceManager::Instance().Send(std::make_shared<CityReplaceParameter>());
  };
  const auto box = std::make_shared<MessageBoxOneMediator::Parameter>();
  box->Title = Utils::I18N("id_uppercase_oops");
  box->Content = Utils::I18N("wall_defense_destroyed_description");
  box->ButtonText = Utils::I18N("id_uppercase_confirm");
  box->CloseCallback = replace;  // also called after a confirm
  _uiQueue.push_back({UINameConstant::MessageBoxOneMediator, box});
}

void LoginPopupModule::ShowNextPopup() {
  if (_uiQueue.empty()) {
    EventManager::Instance().TriggerEvent(GenericEvent(EventConstant::TUTORIAL_LOGIN_POPUP_END));
    return;
  }
  const Workload next = std::move(_uiQueue.front());
  _uiQueue.pop_front();
  if (!ModuleRefer::NewbieModule().IsRunning()) {
    UIManager::Instance().Open(next.uiName, next.uiParam);
  }
}

void LoginPopupModule::OnApplicationFocus(bool focus) {
  _focus = focus;
  if (!focus) {
    _lostFocusTimestamp = Now();
  } else if (Now() - _lostFocusTimestamp > RestartTimeout) {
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

void LoginPopupModule::OnLyrReconnected(const IEvent&) {
  Utils::HideSyncNetworkBlock();
  UIManager::Instance().CloseAll(DialogsAndPopups);
  if (std::exchange(_needShowLoginPopupAgain, false)) {
    ShowAgain();
  }
}
