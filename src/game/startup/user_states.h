// Brings the player in: does the server know the account, and what does it own?
#pragma once

#include "framework/core/event_manager.h"
#include "framework/service/service_response.h"
#include "game/startup/load_text.h"

class CheckUserExistState : public PlainLoadState<LoadingSteps::CheckuserState> {
 public:
  CheckUserExistState() : PlainLoadState("loading_player_data") {}
  void Enter() override;
  void Exit() override;

 private:
  void OnCheckUser(bool result, const BaseServiceResponse& response);
};

class InitDataState : public PlainLoadState<LoadingSteps::InitDataState> {
 public:
  InitDataState() : PlainLoadState("loading_player_data") {}
  void Enter() override;
  void Exit() override;

 private:
  void OnCallInit(const IEvent& event);
};
