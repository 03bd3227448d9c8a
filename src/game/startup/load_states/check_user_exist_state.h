// Finds out whether the game server knows the account already.
#pragma once

#include "framework/service/service_response.h"
#include "game/startup/load_states/plain_load_state.h"

class CheckUserExistState : public PlainLoadState<LoadingSteps::CheckuserState> {
 public:
  CheckUserExistState() : PlainLoadState("loading_player_data") {}
  void Enter() override;
  void Exit() override;

 private:
  void OnCheckUser(bool result, const BaseServiceResponse& response);
};
