// Shows the user agreement where the server asks for it, and waits for the player to accept it.
#pragma once

#include "game/startup/load_states/plain_load_state.h"

class EuropeState : public PlainLoadState<LoadingSteps::EuropeState> {
 public:
  EuropeState() : PlainLoadState("loading_player_data") {}
  void Enter() override;
  void Tick(float delta) override;
  void Exit() override;
};
