// Notes which version of the application the writable folder belongs to.
#pragma once

#include "game/startup/load_states/plain_load_state.h"

class PrepareAssetState : public PlainLoadState<LoadingSteps::PrepareAssetState> {
 public:
  PrepareAssetState() : PlainLoadState("loading_unpacking_resources") {}
  void Enter() override;
  void Exit() override;
};
