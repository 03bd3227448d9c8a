// EuropeModule: shows the user agreement to players who must accept it, and tells the server when they have.
#pragma once

#include "framework/core/module_manager.h"

class EuropeModule : public BaseModule {
 public:
  bool ShouldShowUserAgreement = false;  // the server asks for it
  bool ShouldConfirm = false;            // accepted, and not yet sent

  void OnRegister() override;
  /// Unless the player of this account has accepted it in an earlier run, of which the server has yet to hear.
  void ShowUserAgreement();
  /// A new player accepts before the server knows him, so the device remembers it for as long.
  void Accept();
  static void ForgetAcceptance();
  /// Reports a step: 0 shown, 1 confirmed, 2 sent, 3 answered.
  static void HitBI(int state);

 private:
  void Tick();
};
