// DrivenRun: a run of the program in which the driver plays: --do, --screenshot and --gallery.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "game/driver/scenario.h"

struct DrivenRun {
  std::optional<Scenario> scenario;
  std::string screenshot;
  std::string galleryFolder;
  std::vector<std::string> galleryWindows;
  bool isWholeGame = true;  // and not one window or a development scene
  bool isWatched = false;
  bool isVerbose = false;

  bool IsWanted() const { return scenario || !screenshot.empty() || !galleryFolder.empty(); }
  /// Plays the steps, then writes the pictures. False when a step has failed, an error was logged or a window
  /// of the gallery has a fault.
  bool Play(const std::function<void()>& startGame) const;
};
