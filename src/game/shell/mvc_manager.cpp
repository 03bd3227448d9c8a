// The three waves. A module that this build doesn't have is left out.
#include "game/shell/mvc_manager.h"

#include "data/config/config_refer.h"
#include "data/db/db_refer.h"
#include "framework/core/n_logger.h"
#include "framework/core/time_utils.h"
#include "game/base/event_constant.h"
#include "game/base/module_catalogue.h"
#include "game/ui/ui_register.h"

namespace {

constexpr const char* BootModules[] = {
    "DebugModule",       "PlayerModule",  "MailModule",    "AlliancePushModule", "KingdomPushModule", "PushServerModule",
    "UISoundModule",     "SettingModule", "LoginPopupModule", "BeastModule",     "KeepAliveModule",
};
constexpr const char* LoggedInModules[] = {"ChatModule", "ContactsChatModule"};
constexpr const char* SceneModules[] = {
    "BenefitModule",      "JobModule",       "ResourceModule",  "MarchModule",          "StaticMapDataModule",
    "ParadeGroundModule", "IntelligenceModule", "AllianceModule", "HealModule",         "DailySigninModule",
    "RedPointModule",     "DailyActivityModule", "SuperMineModule", "WonderModule",     "BeastDungeonModule",
    "AllianceHospitalModule",
};

void Wake(std::span<const char* const> modules) {
  for (const char* module : modules) {
    if (!ModuleCatalogue::Wake(module)) {
      NLogger::Trace("{0} is not part of this build", module);
    }
  }
}

}  // namespace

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
  events.RemoveListener(EventConstant::GAME_BOOT, To<&MVCManager::OnGameBoot>(this));
  events.RemoveListener(EventConstant::LOGGED_IN, To<&MVCManager::OnLoggedIn>(this));
  events.RemoveListener(EventConstant::SCENE_LOADED, To<&MVCManager::OnSceneLoaded>(this));
}

void MVCManager::OnGameBoot(const IEvent&) {
  TimeUtils::UpdateRecord("MVCManager OnGameBoot");
  UIRegister::RegisterPrerequestUI();
  DatabaseRegister::RegisterAllDatabase();
  Wake(BootModules);
}

void MVCManager::OnLoggedIn(const IEvent&) {
  TimeUtils::UpdateRecord("MVCManager OnLoggedIn");
  Wake(LoggedInModules);
}

void MVCManager::OnSceneLoaded(const IEvent&) { Wake(SceneModules); }
