// Logs the player's account in with the publisher.
#pragma once

#include "game/startup/load_states/plain_load_state.h"

struct PLUser;

class AccountState : public PlainLoadState<LoadingSteps::AccountState> {
 public:
  AccountState() : PlainLoadState("loading_player_account") {}
  void Enter() override;
  void Tick(float delta) override;
  void Exit() override;

 private:
  /// Damage may have cost the device the id by which its account is found.
  static bool IsAccountLost();
  static void OfferOtherAccounts();
  void OnLogin(int code, const std::string& message, const PLUser* user);
};
