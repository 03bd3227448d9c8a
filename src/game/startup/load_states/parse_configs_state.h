// Loads two large tables ahead of need.
#pragma once

#include "game/startup/load_states/plain_load_state.h"

class ParseConfigsState : public PlainLoadState<LoadingSteps::ParseConfigsState> {
 public:
  ParseConfigsState() : PlainLoadState("loading_config_data") {}
  void Enter() override;
  void Exit() override;
};
