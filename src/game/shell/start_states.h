// The game states without a scene: boot, the loading screen, the login, and the restart of the whole game.
#pragma once

#include "framework/core/state_machine.h"

class BootState : public State {
 public:
  void Enter() override;
  void Tick(float delta) override;
  void Exit() override;
};

/// The place for development builds to stop before anything is loaded.
class DebugState : public State {
 public:
  void Enter() override;
  void Tick(float delta) override;
  void Exit() override;
};

class PreloadingState : public State {
 public:
  void Enter() override;
  void Tick(float delta) override;
  void Exit() override;
};

/// Left inside its own Enter, for the city.
class LoggedInState : public State {
 public:
  void Enter() override;
  void Tick(float) override {}
  void Exit() override;
};

/// Takes the game down and starts it again from the boot.
class ExitState : public State {
 public:
  void Enter() override;
  void Tick(float) override {}
  void Exit() override;
};
