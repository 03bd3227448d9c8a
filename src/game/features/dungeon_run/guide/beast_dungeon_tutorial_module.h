// BeastDungeonTutorialModule: begins the dungeon's tutorials when their moments come, each until it is completed.
#pragma once

#include <string>

#include "framework/core/module_manager.h"

class BeastDungeonEntry;

class BeastDungeonTutorialModule : public BaseModule {
 public:
  void OnRegister() override;

  /// Shows the shop of the caves; for the first return to the city.
  void CheckStoreGuide() { Begin("goto_dungeon_store"); }
  /// The dungeon's gate in the city; null without one.
  BeastDungeonEntry* FindEntry() const;

 private:
  void OnRunStarted();
  void OnFightReady();
  /// The player has not completed the sequence, and the content has it.
  bool IsOpen(const std::string& sequence) const;
  void Begin(const std::string& sequence);

  Listeners _untilTutorialEnds{this};
};
