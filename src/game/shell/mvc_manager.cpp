// The three waves.
#include "game/shell/mvc_manager.h"

#include "data/config/config_refer.h"
#include "data/db/db_refer.h"
#include "engine/ui/quick_taps.h"
#include "framework/core/time_utils.h"
#include "game/base/event_constant.h"
#include "game/base/module_catalogue.h"
#include "game/ui/costs/costly_button.h"
#include "game/ui/ui_register.h"

// Turns three events of the game's start, boot, login and a loaded scene, into one WakeAll call
// each, with the wave that belongs to it. Initialize does its work through Reset, which adds the
// listeners and clears tables and databases; Release takes the same listeners away.
void MVCManager::Initialize(const std::shared_ptr<BrimObject>&) {
  TimeUtils::UpdateRecord("MVCManager Initialize");
  Reset();
}

void MVCManager::Reset() {
  TimeUtils::UpdateRecord("MVCManager Reset");
  EventManager& events = EventManager::Instance();
  events.AddListener(EventConstant::GAME_BOOT, To<&MVCManager::OnGameBoot>(this));
  events.AddListener(EventConstant::LOGGED_IN, To<&MVCManager::OnLoggedIn>(this));
  events.AddListener(EventConstant::SCENE_LOADED, To<&MVCManager::OnSceneLoaded>(this));
  ConfigRefer::Reset();
  DBRefer::Reset();
}

void MVCManager::Release() {
  TimeUtils::UpdateRecord("MVCManager Release");
  EventManager& events = EventManager::Instance();
  // These must mirror the pairs in Reset, for a listener that is left behind would still point to
  // this manager.
  events.RemoveListener(EventConstant::GAME_BOOT, To<&MVCManager::OnGameBoot>(this));
  events.RemoveListener(EventConstant::LOGGED_IN, To<&MVCManager::OnLoggedIn>(this));
  events.RemoveListener(EventConstant::SCENE_LOADED, To<&MVCManager::OnSceneLoaded>(this));
}

void MVCManager::OnGameBoot(const IEvent&) {
  TimeUtils::UpdateRecord("MVCManager OnGameBoot");
  UIRegister::RegisterPrerequestUI();
  engine::QuickTaps::isCostly = &IsCostlyButton;
  engine::QuickTaps::isPaidWithMoney = &IsPaidWithMoney;
  DatabaseRegister::RegisterAllDatabase();
  // Comes last, so that the first windows, the button checks and the databases are registered
  // before a module wakes.
  ModuleCatalogue::WakeAll(Wake::AtBoot);
}

void MVCManager::OnLoggedIn(const IEvent&) {
  TimeUtils::UpdateRecord("MVCManager OnLoggedIn");
  ModuleCatalogue::WakeAll(Wake::AtLogin);
}

// The listener stays after the first scene, so WakeAll is called again with this wave at each
// later event.
void MVCManager::OnSceneLoaded(const IEvent&) {
  ModuleCatalogue::WakeAll(Wake::AtFirstScene);
}
