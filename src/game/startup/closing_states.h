// The last load states: the user agreement, the intro, the wait for the first data, and the end of the chain.
#pragma once

#include "framework/assets/game_object_create_helper.h"
#include "framework/core/event_manager.h"
#include "game/startup/load_text.h"

class EuropeState : public PlainLoadState<LoadingSteps::EuropeState> {
 public:
  EuropeState() : PlainLoadState("loading_player_data") {}
  void Enter() override;
  void Tick(float delta) override;
  void Exit() override;
};

/// Plays the intro for a new player, in place of the loading screen.
class CinematicState : public PlainLoadState<LoadingSteps::CinematicState> {
 public:
  CinematicState() : PlainLoadState("loading_base") {}
  void Enter() override;
  void Tick(float delta) override;
  void Exit() override;

 private:
  enum LoadState { NotReady = 0, Cinematic = 1, Background = 2, Ready = 3 };

  void Play();
  void OnLoaded(LoadState part, engine::SceneObject* object);
  void OnCinematicEnd(const IEvent& event);
  void End();

  std::shared_ptr<GameObjectCreateHelper> _helper = std::make_shared<GameObjectCreateHelper>();
  Ref<engine::SceneObject> _cinematic;
  Ref<engine::SceneObject> _background;
  int _runtimeId = 0;
  int _state = NotReady;
  bool needShowLoading = false;
};

/// Waits for the data that the first screen of a known player shows.
class SyncLoaderState : public PlainLoadState<LoadingSteps::SyncLoaderState> {
 public:
  SyncLoaderState() : PlainLoadState("loading_base") {}
  void Tick(float delta) override;
};

class PreloadingEndState : public PlainLoadState<LoadingSteps::PreloadingEndState> {
 public:
  PreloadingEndState() : PlainLoadState("loading_base") {}
  void Tick(float) override { Finish(); }
  void Exit() override;
};
