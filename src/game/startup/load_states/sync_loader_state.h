// Waits for the data that the first screen of a known player shows.
#pragma once

#include "game/startup/load_states/plain_load_state.h"

class SyncLoaderState : public PlainLoadState<LoadingSteps::SyncLoaderState> {
 public:
  SyncLoaderState() : PlainLoadState("loading_base") {}
  void Tick(float delta) override;

 private:
  bool _isFailureReported = false;
};
