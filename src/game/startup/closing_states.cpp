// From the player's data to the first scene.
#include "game/startup/closing_states.h"

#include "engine/system/preferences.h"
#include "framework/core/sound_manager.h"
#include "framework/core/time_utils.h"
#include "framework/ui/ui_manager.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_catalogue.h"
#include "game/base/prefab_path_constant.h"
#include "game/base/preference_constant.h"
#include "game/base/ui_name_constant.h"
#include "game/features/newbie/cinematic_module.h"
#include "game/features/newbie/newbie_module.h"
#include "game/features/player/player_module.h"
#include "game/startup/europe_module.h"
#include "game/startup/startup_loader_module.h"

// Takes the player from the user agreement through the intro and the wait for first data to the
// end of loading. The states start their work in Enter, look for its end in Tick and leave through
// Finish. What they wait for lives in modules, such as EuropeModule's flags, the intro's completed
// mark and the loader's state, so windows and answers can end a wait without knowing the state.
void EuropeState::Enter() {
  BaseLoadState::Enter();
  TimeUtils::UpdateRecord("EuropeState Enter");
  if (ModuleRefer::EuropeModule().ShouldShowUserAgreement) {
    ModuleRefer::EuropeModule().ShowUserAgreement();
  }
}

void EuropeState::Tick(float) {
  const EuropeModule& agreement = ModuleRefer::EuropeModule();
  if (!agreement.ShouldShowUserAgreement || agreement.ShouldConfirm) {
    Finish();
  }
}

void EuropeState::Exit() {
  BaseLoadState::Exit();
  TimeUtils::UpdateRecord("EuropeState Exit");
}

void CinematicState::Enter() {
  BaseLoadState::Enter();
  TimeUtils::UpdateRecord("CinematicState Enter");
  SoundManager::Instance().StopBGM();
  CinematicModule& intro = ModuleRefer::CinematicModule();
  // The preference outranks both reasons to skip: at 1 the intro plays even for a known player who
  // has seen it. The completed mark must be cleared first, or Tick would finish the state at once.
  if (engine::Preferences::GetInt(CinematicConstant::PLAYER_PREFS_FORCE_PLAY) == 1) {
    intro.SetCompleted(false);
    Play();
  } else if (intro.Completed() || ModuleRefer::PlayerModule().Uid() != 0) {
    End();  // seen before, or the player is already known
  } else {
    Play();
  }
}

void CinematicState::Play() {
  // Set just when the intro really plays. Exit reads it to open the loading screen again, which a
  // skipped intro does not need.
  needShowLoading = true;
  EventManager::Instance().AddListener(CinematicEvent::END, To<&CinematicState::OnCinematicEnd>(this));
  const auto load = [this](const char* name, LoadState part) {
    _helper->CreateGameObject(
        name, Delegate<void(engine::SceneObject*)>::While(
                  this, [this, part](engine::SceneObject* object) { OnLoaded(part, object); }));
  };
  load(PrefabPathConstant::NEWBIE_CINEMATIC, Cinematic);
  load(PrefabPathConstant::NEWBIE_CITY_BACKGROUND, Background);
}

void CinematicState::OnLoaded(LoadState part, engine::SceneObject* object) {
  if (object == nullptr) {
    End();  // without its parts there is nothing to wait for
    return;
  }
  (part == Cinematic ? _cinematic : _background) = object;
  // The two parts may arrive in either order, so each adds its bit: Cinematic 1 and Background 2
  // make 3, which is Ready. Neither START nor the window comes before that.
  _state |= part;
  if (_state == Ready) {
    EventManager::Instance().TriggerEvent(GenericEvent(CinematicEvent::START));
    _runtimeId = UIManager::Instance().Open(UINameConstant::HudCinematic);
    if (_runtimeId == 0) {
      End();  // this build has no cut-scene player
    }
  }
}

void CinematicState::OnCinematicEnd(const IEvent&) {
  End();
}

// Also reached when a part failed to load or the window did not open, so the intro then counts as
// seen and does not hold up the loading.
void CinematicState::End() {
  ModuleRefer::CinematicModule().SetCompleted(true);
  Finish();
}

void CinematicState::Tick(float) {
  if (ModuleRefer::CinematicModule().Completed()) {
    Finish();
  }
}

// Runs after a skipped intro too, when no window was opened; hence the checks on _runtimeId and
// needShowLoading.
void CinematicState::Exit() {
  TimeUtils::UpdateRecord("CinematicState Exit");
  BaseLoadState::Exit();
  EventManager::Instance().RemoveListener(CinematicEvent::END, To<&CinematicState::OnCinematicEnd>(this));
  GameObjectCreateHelper::DestoryGameObject(_cinematic.Get());
  GameObjectCreateHelper::DestoryGameObject(_background.Get());
  if (_runtimeId != 0) {
    UIManager::Instance().Close(_runtimeId);
  }
  if (needShowLoading) {
    UIManager::Instance().Open(UINameConstant::PreloadingUIMediator);
  }
}

void SyncLoaderState::Tick(float) {
  // A player who is not known has no first data to wait for and passes straight through. A known
  // one stays until the loader reports Ready.
  const bool isKnown = ModuleRefer::NewbieModule().UserExist && ModuleRefer::PlayerModule().Uid() != 0;
  if (!isKnown || ModuleRefer::StartupLoaderModule().State() == StartupLoaderModule::Ready) {
    Finish();
  }
}

void PreloadingEndState::Exit() {
  BaseLoadState::Exit();
  ModuleCatalogue::Wake("BeastDungeonTutorialModule");
  // Without a user row the chain ends silently, so listeners of PRELOADING_FINISH can count on
  // UserInfo() being there.
  if (ModuleRefer::PlayerModule().UserInfo()) {
    EventManager::Instance().TriggerEvent(GenericEvent(EventConstant::PRELOADING_FINISH));
  }
}
