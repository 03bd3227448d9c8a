// Downloads the bundles that are wanted early, and lets the others come in the background.
#pragma once

#include "game/startup/load_states/plain_load_state.h"

class PrepareOtaState : public PlainLoadState<LoadingSteps::PrepareOtaState> {
 public:
  PrepareOtaState() : PlainLoadState("loading_game_resources") {}
  void Enter() override;
  void Exit() override;
  float Progress() const override;
  std::string Description() const override;

 private:
  void OnProgress(int current, int total);
  void OnFailed();

  int _totalCount = 0;
  int _currentCount = 0;
};
