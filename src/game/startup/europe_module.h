// EuropeModule: shows the user agreement to players who must accept it, and tells the server when they have.
#pragma once

#include "framework/core/module_manager.h"

class EuropeModule : public BaseModule {
 public:
  bool ShouldShowUserAgreement = false;  // the server asks for it
  bool ShouldConfirm = false;            // accepted, and not yet sent

  void OnRegister() override;
  void ShowUserAgreement();
  /// Reports a step: 0 shown, 1 confirmed, 2 sent, 3 answered.
  static void HitBI(int state);

 private:
  void Tick();
};
