// BeastDungeonTutorialModule: begins the dungeon's tutorials when their moments come, each until it is
// completed.
#pragma once

#include <string>

#include "framework/core/module_manager.h"

class BeastDungeonEntry;

class BeastDungeonTutorialModule : public BaseModule {
 public:
  void OnRegister() override;

  /// Shows the shop of the caves; for the first return to the city.
  void CheckStoreGuide();
  /// The dungeon's gate in the city; null without one.
  BeastDungeonEntry* FindEntry() const;

 private:
  void OnRunStarted();
  void OnFightReady();

  Listeners _untilTutorialEnds{this};
};
