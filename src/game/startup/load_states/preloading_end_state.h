// The last load state: it tells the game that loading is over.
#pragma once

#include "game/startup/load_states/plain_load_state.h"

class PreloadingEndState : public PlainLoadState<LoadingSteps::PreloadingEndState> {
 public:
  PreloadingEndState() : PlainLoadState("loading_base") {}
  void Tick(float) override { Finish(); }
  void Exit() override;
};
