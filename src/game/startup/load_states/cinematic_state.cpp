// Decides whether the intro plays, and clears it away afterwards.
#include "game/startup/load_states/cinematic_state.h"

#include "engine/animation/timeline.h"
#include "engine/assets/resources.h"
#include "framework/core/sound_manager.h"
#include "framework/core/time_utils.h"
#include "framework/ui/ui_manager.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/base/preference_constant.h"
#include "game/base/ui_name_constant.h"
#include "game/features/guidance/cinematic/cinematic_module.h"
#include "game/features/guidance/cinematic/parameters.h"
#include "game/features/player/player_module.h"
#include "util/format/player_prefs_ex.h"

// Loads the two parts of the intro, starts it when both are there, and cleans up on leaving. Enter
// chooses between Play and End; Tick waits for the loaded parts and the curtain, then calls Start.
// The end comes by event, by a failed part or window, or by the module's completed flag, which
// Tick polls. Exit must cope with each of these, including an intro that never started.
void CinematicState::Enter() {
  BaseLoadState::Enter();
  TimeUtils::UpdateRecord("CinematicState Enter");
  SoundManager::Instance().StopBGM();
  CinematicModule& intro = ModuleRefer::CinematicModule();
  if (PlayerPrefsEx::GetInt(CinematicConstant::PLAYER_PREFS_FORCE_PLAY) == 1) {
    // Tick finishes as soon as the flag is set, so a forced intro has to clear it first.
    intro.SetCompleted(false);
    Play();
  } else if (intro.Completed() || ModuleRefer::PlayerModule().Uid() != 0) {
    End();  // seen before, or the player is already known
  } else {
    Play();
  }
}

void CinematicState::Play() {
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
  // A part can arrive after the other one has failed and ended the state; it is destroyed here
  // instead of being kept.
  if (object == nullptr || Finished()) {
    GameObjectCreateHelper::DestoryGameObject(object);
    End();  // without both parts there is nothing to wait for
    return;
  }
  (part == Cinematic ? _cinematic : _background) = object;
  // The parts are bits, so they may come in either order: 1 | 2 gives 3, which is Ready.
  _state |= part;
}

void CinematicState::Start() {
  // Also keeps Tick from calling Start a second time.
  needShowLoading = true;  // the loading screen closes at this event
  _loadingPicture = engine::Resources::Load("sp_screen_loading");
  RaiseEvent(CinematicEvent::START);
  if (auto* director = _cinematic->Get<engine::TimelineDirector>()) {
    director->Play();
    _runtimeId = Open<HudCinematic>({.director = director});
  }
  // Still 0 when the object has no director or the window did not open.
  if (_runtimeId == 0) {
    End();  // only that window could end the intro
  }
}

void CinematicState::OnCinematicEnd(const IEvent&) {
  End();
}

void CinematicState::End() {
  ModuleRefer::CinematicModule().SetCompleted(true);
  Finish();
}

void CinematicState::Tick(float) {
  if (ModuleRefer::CinematicModule().Completed()) {
    Finish();
  } else if (_state == Ready && !needShowLoading && _wait.IsOver()) {
    Start();
  }
}

void CinematicState::Exit() {
  TimeUtils::UpdateRecord("CinematicState Exit");
  BaseLoadState::Exit();
  // Runs even if Play never added the listener.
  EventManager::Instance().RemoveListener(CinematicEvent::END, To<&CinematicState::OnCinematicEnd>(this));
  GameObjectCreateHelper::DestoryGameObject(_cinematic.Get());
  GameObjectCreateHelper::DestoryGameObject(_background.Get());
  if (_runtimeId != 0) {
    UIManager::Instance().Close(_runtimeId);
  }
  // Set only by Start, so an intro that was skipped does not open the loading screen again.
  if (needShowLoading) {
    UIManager::Instance().Open(UINameConstant::PreloadingUIMediator);
  }
}
