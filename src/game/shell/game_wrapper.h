// GameWrapper: the game's root behaviour. It names the managers, scenes and states that the game consists of,
// and answers the back key, full storage and low memory.
#pragma once

#include "framework/core/engine_wrapper.h"
#include "framework/core/event_manager.h"
#include "framework/core/state_machine.h"
#include "game/shell/preparation.h"

class GameWrapper : public EngineWrapper {
 public:
  void InitializeGameFacade() override;
  void UpdateWrapper() override;
  void OnDestroy() override;

 private:
  void AddListeners();
  void OnStateChanged(std::shared_ptr<State> from, std::shared_ptr<State> to);
  void OnLowMemory(const IEvent& event);
  void OnSystemLowMemory();
  void IoExceptionHandler(const IEvent& event);
  void AskToQuit();
  static void QuitGame();

  Preparation _preparation;
};
