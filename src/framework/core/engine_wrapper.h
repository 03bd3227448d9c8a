// EngineWrapper: the framework's root behaviour. The engine starts it; it starts, ticks and ends the game's
// facade.
#pragma once

#include "framework/core/brim_behaviour.h"

namespace Brimwork {

class EngineWrapper : public BrimBehaviour {
 public:
  void Release() override {}
  /// Builds the facade's configuration and starts it.
  virtual void InitializeGameFacade() {}
  /// Once a frame, after the facade.
  virtual void UpdateWrapper() {}

  void OnBegin() override;
  void OnFrame() override;
  void OnDestroy() override;

 private:
  void OnPause(bool isPaused);
  void OnFocus(bool hasFocus);
};

}  // namespace Brimwork
