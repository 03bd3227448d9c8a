// Sends the login init call and waits until its answer has been handled.
#include "game/startup/load_states/init_data_state.h"

#include "data/db/city.h"
#include "framework/core/n_logger.h"
#include "framework/core/time_utils.h"
#include "game/base/module_refer.h"
#include "game/base/preference_constant.h"
#include "game/features/guidance/tutorial/newbie_module.h"
#include "game/features/player/player_module.h"
#include "game/shell/lua/lua_manager.h"
#include "game/startup/call_init_module.h"
#include "util/format/player_prefs_ex.h"

void InitDataState::Enter() {
  BaseLoadState::Enter();
  TimeUtils::UpdateRecord("InitDataState Enter");
  LuaManager::Instance().Startup();
  DecideOnTutorial();
  EventManager::Instance().AddListener(CallInitEvent::NAME, To<&InitDataState::OnCallInit>(this));
  NLogger::Trace("call init");
  const bool isEmptyCity = PlayerPrefsEx::GetInt(PreferenceConstant::NEWBIE_EMPTY_CITY) != 0;
  ModuleRefer::CallInitModule().CallInit(isEmptyCity, false);
}

/// It runs for a new player, and for a known one who has left it half-way on this device.
void InitDataState::DecideOnTutorial() {
  NewbieModule& tutorial = ModuleRefer::NewbieModule();
  if (tutorial.IsRunning() || !tutorial.ShouldOpen()) {
    return;
  }
  bool useFakeData = true;
  if (tutorial.GetBeginStep(useFakeData) > 0 || !tutorial.UserExist) {
    tutorial.SetEnable(true);
    tutorial.UseFakeHttpServer(useFakeData);
  }
}

void InitDataState::Exit() {
  BaseLoadState::Exit();
  TimeUtils::UpdateRecord("InitDataState Exit");
  EventManager::Instance().RemoveListener(CallInitEvent::NAME, To<&InitDataState::OnCallInit>(this));
}

void InitDataState::OnCallInit(const IEvent&) {
  // A city that was cleared away must get its place back, which only the real server can give.
  if (const auto& city = ModuleRefer::PlayerModule().City(); city && city->IsCompensateClearAway()) {
    ModuleRefer::NewbieModule().SetEnable(false);
    ModuleRefer::NewbieModule().UseFakeHttpServer(false);
  }
  Finish();
}
