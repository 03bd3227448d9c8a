// Starts the scripts, decides on the tutorial, and logs in: the answer brings the player's data.
#pragma once

#include "framework/core/event_manager.h"
#include "game/startup/load_states/plain_load_state.h"

class InitDataState : public PlainLoadState<LoadingSteps::InitDataState> {
 public:
  InitDataState() : PlainLoadState("loading_player_data") {}
  void Enter() override;
  void Exit() override;

 private:
  static void DecideOnTutorial();
  void OnCallInit(const IEvent& event);
};
