// Enters and leaves the game's scenes.
#include "game/shell/scene_states.h"

#include "framework/core/event_manager.h"
#include "framework/core/scene_manager.h"
#include "framework/core/sound_manager.h"
#include "framework/core/time_utils.h"
#include "framework/ui/ui_manager.h"
#include "game/base/battle_events.h"
#include "game/base/map_constant.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/base/ui_name_constant.h"
#include "game/features/battle/battle_module.h"
#include "game/features/battle/windows/parameters.h"
#include "game/features/city/city_utils.h"
#include "game/features/expedition/parameters.h"
#include "game/features/guidance/tutorial/newbie_module.h"
#include "game/features/kingdom/kingdom_map_utils.h"
#include "game/features/kingdom/parameters.h"
#include "game/features/mail/parameters.h"
#include "game/features/map_actions/intelligence/intelligence_module.h"
#include "game/shell/client_config_module.h"
#include "game/shell/curtain_wait.h"
#include "game/startup/call_init_module.h"
#include "game/startup/login_popup_module.h"
#include "util/platform/performance_utils.h"

namespace {

/// Scenes are asked for by name: a build without one just shows nothing there.
void EnterScene(std::string_view name, const std::any& para = {}) {
  if (const auto scene = SceneManager::Instance().FindScene(name)) {
    // Behind a closed curtain the change can't be seen, so the old picture is kept only when the
    // curtain is open.
    if (!IsCurtainClosed()) {
      KeepPictureUntilDrawn();
    }
    // The name only finds the scene; the manager enters it by its runtime class, which typeid of
    // the object gives.
    SceneManager::Instance().EnterScene(typeid(*scene), para);
  }
}

// A bool as parameter tells whether the scene stays in memory after it is left. Like EnterScene,
// this does nothing when no scene has that name.
void ExitScene(std::string_view name, const std::any& para = {}) {
  if (const auto scene = SceneManager::Instance().FindScene(name)) {
    SceneManager::Instance().ExitScene(typeid(*scene), para);
  }
}

// Each stored parameter serves once. It is copied before it is removed, and it is removed even
// when it holds another type, in which case the result is empty.
std::optional<KingdomParam> TakeKingdomParam(StateMachine& machine) {
  const std::any stored = machine.StateParams().GetObject(KingdomConstant::PARAM_NAME);
  machine.StateParams().Remove(KingdomConstant::PARAM_NAME);
  const auto* parameter = std::any_cast<KingdomParam>(&stored);
  return parameter ? std::optional(*parameter) : std::nullopt;
}

void CloseWindowsOverScene() {
  UIManager::Instance().CloseAll(UIMediatorType::Popup);
  UIManager::Instance().CloseAll(UIMediatorType::Dialog);
}

void ShowWatchTower(bool isEnabled, bool hasButton) {
  WatchTowerEvent event;
  event.enable = isEnabled;
  event.enableButton = hasButton;
  RaiseEvent(event);
}

/// Opens the mail again from which a replay was started, over the list that it came from.
void ReturnToMail(const BattleModule& battle) {
  constexpr int32_t NpcTypeConstant = 6;
  const std::string npcType = ModuleRefer::ClientConfigModule().GetStringValue(NpcTypeConstant, "");
  const bool isAgainstNpc = battle.PlayerInfo.defender.type == npcType;
  const bool isAmongFavorites = ModuleRefer::MailModule().ShownCatalog == MailModule::FAVORITE &&
                                battle.MailData && battle.MailData->IsFavorite();
  // Favorites go before the kind of enemy: a favorite report of a fight against an NPC returns to
  // FAVORITE if that list was shown, and to REPORT if another was.
  const auto list = isAmongFavorites ? MailModule::FAVORITE
                    : isAgainstNpc   ? MailModule::REPORT
                                     : MailModule::WAR;
  UIManager::Instance().Open(
      battle.IsShareMail ? UINameConstant::ChatUIMediator : UINameConstant::MailMainUIMediator,
      AsParameter(MailMainParameter{list}));
  Open<MailDetailUIMediator>({.mailData = battle.MailData, .isOtherUser = battle.IsShareMail});
}

}  // namespace

void CityState::Enter() {
  TimeUtils::UpdateRecord("CityState Enter");
  EnterScene("CityScene");
  CityUtils::SetupHuds();
  NewbieModule& tutorial = ModuleRefer::NewbieModule();
  // Without the tutorial the login popups start. With it, the tutorial starts only if it isn't
  // running yet, so coming back to the city in the middle of it doesn't begin it anew.
  if (!tutorial.Enable()) {
    ModuleRefer::LoginPopupModule().StartLoginPopup();
  } else if (!tutorial.IsRunning()) {
    UIManager::Instance().Open(UINameConstant::TutorialUIMediator);
    tutorial.LoadTutorialData(NewbieModule::SequenceDefault);
    tutorial.StartTutorial();
  }
  SoundManager::Instance().PlayBGM(PrefabPathConstant::BGM_CITY);
}

void CityState::Exit() {
  TimeUtils::UpdateRecord("CityState Exit");
  // True keeps the city in memory for a quick return, which a device with little memory can't
  // afford.
  ExitScene("CityScene", !PerformanceUtils::IsLowMemoryDevice());
  CityUtils::ShutdownHuds();
}

void KingdomState::Enter() {
  TimeUtils::UpdateRecord("KingdomState Enter");
  // Has to be read before the next line, which removes the entry whatever its type; a Coordinate
  // would be lost otherwise.
  const std::any stored = _stateMachine->StateParams().GetObject(KingdomConstant::PARAM_NAME);
  const auto parameter = TakeKingdomParam(*_stateMachine);
  if (std::any_cast<Coordinate>(&stored)) {  // the player is on his way to that place
    EnterScene("KingdomScene", stored);
  } else {
    // The scene gets either a Coordinate or a bool and must tell them apart by type. With nothing
    // stored it goes to the player's own city, but a KingdomParam left at its defaults says false.
    EnterScene("KingdomScene", parameter ? parameter->gotoMyCity : true);
  }
  SoundManager::Instance().PlayBGM(PrefabPathConstant::BGM_KINGDOM);
  KingdomMapUtils::SetupHuds();
}

void KingdomState::Exit() {
  TimeUtils::UpdateRecord("KingdomState Exit");
  // Enter has used up its own parameter, so one that is found here was stored later and is meant
  // for this exit. Without one, the device's memory decides.
  const auto parameter = TakeKingdomParam(*_stateMachine);
  ModuleRefer::IntelligenceModule().ClearBunkers();  // while the scene still has its tiles
  ExitScene("KingdomScene", parameter ? parameter->isSoft : !PerformanceUtils::IsLowMemoryDevice());
  KingdomMapUtils::ShutdownHuds();
}

void MiniMapState::Enter() {
  TimeUtils::UpdateRecord("MiniMapState Enter");
  const std::any stored = _stateMachine->StateParams().GetObject(MiniMapConstant::PARAM_NAME);
  const auto* given = std::any_cast<MiniMapParam>(&stored);
  // Window and scene get the same way back, so they can't disagree about where the player returns
  // to. A missing parameter, or one of another type, means the city.
  const MiniMapParam wayBack = given ? *given : MiniMapParam::BackToCity();
  _hudRuntimeID = Open<KingdomMiniMapMediator>({.miniMapParam = wayBack});
  EnterScene("MiniMapScene", wayBack);
}

void MiniMapState::Exit() {
  TimeUtils::UpdateRecord("MiniMapState Exit");
  ExitScene("MiniMapScene");
  UIManager::Instance().Close(_hudRuntimeID);
}

void WorldMapState::Enter() {
  TimeUtils::UpdateRecord("WorldMapState Enter");
  EnterScene("WorldMapScene");
}

void WorldMapState::Exit() {
  TimeUtils::UpdateRecord("WorldMapState Exit");
  ExitScene("WorldMapScene");
}

void BattleState::Enter() {
  // A permission from an earlier replay must not carry over into this one. ReEnter doesn't pass
  // here, so it leaves the permission as it is.
  _stateMachine->AllowReEnter(false);
  // At its battle the tutorial leaves the offline server, and the player logs in to the real one.
  if (NewbieModule& tutorial = ModuleRefer::NewbieModule(); tutorial.Enable() && tutorial.IsRunning()) {
    tutorial.LeaveFakeHttpServer();
  }
  EnterBattle();
}

// The part that a first entry and a repeated one share. What must happen once, such as leaving the
// offline server, stays in Enter.
void BattleState::EnterBattle() {
  TimeUtils::UpdateRecord("BattleState Enter");
  EnterScene("BattleExScene");
  // Goes before the replay's own window is opened, so that this sweep can't close it.
  CloseWindowsOverScene();
  _hudRuntimeID = Open<BattleReplayMediator>();
  SoundManager::Instance().PlayBGM(PrefabPathConstant::BGM_BATTLE);
  ShowWatchTower(true, false);
}

void BattleState::ReEnter() {
  ExitScene("BattleExScene");
  EnterBattle();
}

void BattleState::Exit() {
  TimeUtils::UpdateRecord("BattleState Exit");
  ExitScene("BattleExScene");
  UIManager::Instance().Close(_hudRuntimeID);
  // Gives back the button that EnterBattle has switched off.
  ShowWatchTower(true, true);
  if (const BattleModule& battle = ModuleRefer::BattleModule(); battle.StartFromMail) {
    ReturnToMail(battle);
  }
  SoundManager::Instance().StopBGM();
}

void BeastDungeonState::Enter() {
  TimeUtils::UpdateRecord("Beast Dungeon Enter");
  // Whichever was shown: the dungeon needs the memory.
  for (const char* name : {"CityScene", "KingdomScene"}) {
    // Speaks to the scene itself rather than through ExitScene, since the state that showed it may
    // have left it already and kept it in memory. False lets go of it now; a scene that the build
    // lacks is skipped.
    if (const auto scene = SceneManager::Instance().FindScene(name)) {
      scene->ExitScene(false);
    }
  }
  EnterScene("BeastDungeonScene");
}

void BeastDungeonState::Exit() {
  TimeUtils::UpdateRecord("Beast Dungeon Exit");
  // Kept in memory on any device, unlike the city and the kingdom, which ask about the device
  // first.
  ExitScene("BeastDungeonScene", true);
}

void CityPVEState::Enter() {
  // Must come before the two windows below are opened, or it could close them as well.
  CloseWindowsOverScene();
  _allHudRuntimeIDs.insert(Open<CityPVEUIMediator>());
  _allHudRuntimeIDs.insert(Open<HudCityPveUIMediator>());
  TimeUtils::UpdateRecord("CrusadeState Enter");
  EnterScene("CityPVEScene");
  SoundManager::Instance().PlayBGM(PrefabPathConstant::BGM_CITY);
}

void CityPVEState::Exit() {
  TimeUtils::UpdateRecord("CrusadeState Exit");
  ExitScene("CityPVEScene");
  // The exchange empties the member before the first window closes, so the loop runs over its own
  // set and the next entry starts without old ids.
  for (const int runtimeId : std::exchange(_allHudRuntimeIDs, {})) {
    UIManager::Instance().Close(runtimeId);
  }
}
