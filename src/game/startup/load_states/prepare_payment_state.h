// Fills the catalogue of what can be bought for real money.
#pragma once

#include "game/startup/load_states/plain_load_state.h"

class PreparePaymentState : public PlainLoadState<LoadingSteps::PreparePaymentState> {
 public:
  PreparePaymentState() : PlainLoadState("loading_player_data") {}
  void Enter() override;
  void Exit() override;

 private:
  void InitPayment();
  void InitDefault();
  void InitFromStore(int environmentIndex);
  void InitFromConfigs(int environmentIndex);
};
