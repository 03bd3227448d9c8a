// Plays the intro for a new player, in place of the loading screen.
#pragma once

#include "framework/assets/game_object_create_helper.h"
#include "framework/core/event_manager.h"
#include "game/shell/curtain_wait.h"
#include "game/startup/load_states/plain_load_state.h"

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
  void Start();
  void OnCinematicEnd(const IEvent& event);
  void End();

  std::shared_ptr<GameObjectCreateHelper> _helper = std::make_shared<GameObjectCreateHelper>();
  Ref<engine::SceneObject> _cinematic;
  Ref<engine::SceneObject> _background;
  int _runtimeId = 0;
  int _state = NotReady;
  bool needShowLoading = false;
  CurtainWait _wait;  // for the pictures of both objects
  std::shared_ptr<engine::Asset> _loadingPicture;  // kept, or the loading screen would come back without it
};
