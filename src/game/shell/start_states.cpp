// From the first frame to the city, and back to the first frame.
#include "game/shell/start_states.h"

#include "engine/frame_pace.h"
#include "framework/core/app_info_manager.h"
#include "framework/core/event_manager.h"
#include "framework/core/game_facade.h"
#include "framework/core/module_manager.h"
#include "framework/core/time_utils.h"
#include "framework/service/logging/logger_manager.h"
#include "framework/ui/ui_manager.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/player/player_module.h"
#include "game/shell/crash_manager.h"
#include "game/shell/scene_states.h"
#include "game/startup/performance_module.h"
#include "game/startup/preloading_module.h"
#include "game/startup/restart_error_popup_module.h"
#include "game/ui/restart_dialogs.h"
#include "net/strategies/request_strategies.h"
#include "sdk/pl_bi.h"
#include "sdk/pl_internal.h"
#include "util/format/string_utils.h"
#include "util/localization/localization.h"
#include "util/platform/platform_adaptor.h"

namespace {

// Carries the game from its first frame to the city and, on a restart, back again. Boot prepares
// languages, performance settings and log ids, leaves on its first tick and raises GAME_BOOT on
// the way out. The debug state passes straight on, preloading asks its module each frame whether
// it has finished, and the logged-in state raises LOGGED_IN and changes to the city within its own
// Enter. The exit state closes the windows and resets the facade, which starts the same path over.
StateMachine& States() {
  return GameFacade::Instance().GameStateMachine();
}

}  // namespace

void BootState::Enter() {
  // A restart comes through here too, so a pause from before it must not last.
  GameFacade::Instance().SetGamePause(false);
  Utils::NoteStart();
  TimeUtils::UpdateRecord("BootState Enter");
  ModuleRefer::PerformanceModule().LoadDefault("TextAsset/Performance/PerformanceDefault");
  Localization::Instance().LoadConfig("TextAsset/Language/Language");
  Localization::Instance().ReloadInGameLanguage();  // for what may keep a player from getting any farther
  Localization::Instance().ReloadLoadingLanguage();
  // Nobody has logged in yet at this point, so the log gets the ids that were cached.
  LoggerManager::Instance().Kvid = PlayerModule::CACHED_KVID();
  LoggerManager::Instance().Uid = PlayerModule::CACHED_UID();
  PlatformAdaptor::NotifyApplicationStart();
  AppInfoManager::Instance().CountryCode = PLInternal::getCountryCode();
}

void BootState::Tick(float) {
  engine::FramePace::Hurry();  // nothing is to be seen yet
  States().ChangeState<DebugState>();
}

void BootState::Exit() {
  TimeUtils::UpdateRecord("BootState Exit");
  RaiseEvent(EventConstant::GAME_BOOT);
}

void DebugState::Enter() {
  TimeUtils::UpdateRecord("DebugState Enter");
}
void DebugState::Tick(float) {
  States().ChangeState<PreloadingState>();
}
void DebugState::Exit() {
  TimeUtils::UpdateRecord("DebugState Exit");
}

void PreloadingState::Enter() {
  TimeUtils::UpdateRecord("PreloadingState Enter");
  // Set before the window opens and the sub-states are set up, so that whatever they ask for
  // already counts as loading; Exit takes it back.
  AssetStrategy::InLoading = true;
  UIManager::Instance().Open(UINameConstant::PreloadingUIMediator);
  ModuleRefer::PreloadingModule().SetupSubStates();
}

void PreloadingState::Tick(float) {
  if (ModuleRefer::PreloadingModule().Finished()) {
    States().ChangeState<LoggedInState>();
  }
}

void PreloadingState::Exit() {
  TimeUtils::UpdateRecord("PreloadingState Exit");
  AssetStrategy::InLoading = false;
  // Tick asks this module every frame, so it can go only when the state is left.
  ModuleManager::Instance().RemoveModule(typeid(PreloadingModule));
}

void LoggedInState::Enter() {
  TimeUtils::UpdateRecord("LoggedInState Enter");
  Utils::NoteArrival();
  ModuleRefer::PerformanceModule().LoadRemote("TextAsset/_Static/Performance/Performance");
  // Raised before the change of state, so that the login is announced ahead of the city's Enter.
  RaiseEvent(EventConstant::LOGGED_IN);
  States().ChangeState<CityState>();
  // Runs when the city has already been entered, so it must not count on this state being the
  // current one.
  ModuleRefer::PlayerModule().CheckCityAway();
}

void LoggedInState::Exit() {
  TimeUtils::UpdateRecord("LoggedInState Exit");
}

void ExitState::Enter() {
  TimeUtils::UpdateRecord("ExitState Enter");
  UIManager::Instance().CloseAll();
  GameFacade::Instance().Reset();  // enters the boot state before it returns
  // By now the new boot state has been entered, so these two lines must not undo anything that its
  // Enter has set up.
  RestartErrorPopupModule::DiscardAll();
  CrashManager::Instance().Reset();
}

void ExitState::Exit() {
  PLBI::GetInstance().userLoggedOut();
  StringUtils::Reset();
  TimeUtils::UpdateRecord("ExitState Exit");
}
