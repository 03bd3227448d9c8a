// ClearState: the pause between two scenes, in which what nobody uses any more is unloaded.
#pragma once

#include "framework/core/state_machine.h"

class ClearState : public State {
 public:
  /// The state that follows, by its full type name. Whoever changes to this state sets it first.
  static inline std::string NextState;

  void Enter() override;
  void Tick(float delta) override;
  void Exit() override {}

 private:
  int _waitedFrame = 0;
};
