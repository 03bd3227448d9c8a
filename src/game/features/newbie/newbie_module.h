// NewbieModule: what the rest of the game asks about the scripted tutorial.
//
// This build has no tutorial sequences: none runs, and a new player goes straight into the city.
#pragma once

#include <string>

#include "framework/core/module_manager.h"

class NewbieModule : public BaseModule {
 public:
  /// A tutorial sequence is running.
  bool IsRunning() const { return false; }
  /// Whether there is a tutorial to start.
  bool ShouldOpen() const { return false; }
  bool Enable() const { return false; }

  /// The server knew the account before this login.
  bool UserExist = false;

  /// Whether the player has completed a sequence, by the server's list.
  bool CheckFinished(const std::string& sequenceName) const;

  static void TraceExLog(const std::string& message);
};
