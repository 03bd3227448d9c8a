// Scenario: the driver's steps written down, for `game --do`.
//
//   --do "building barracks; tap city_building_training; shot training.png; tap 'p_btn_use[Small Potion]'"
//
// Steps end with ;, words with a blank, and quotes keep both. `game --help` lists the steps; target.h says
// how things are named.
#pragma once

#include <string>
#include <string_view>
#include <vector>

class Driver;

class Scenario {
 public:
  /// Throws std::runtime_error for a step that is unknown or has the wrong number of words.
  explicit Scenario(std::string_view text);

  /// Whether the steps want to see the game start; all others begin once it has arrived in a scene.
  bool BeginsAtBoot() const { return !_steps.empty() && _steps.front().front() == "boot"; }
  /// Throws the DriverFailure of the first step that fails.
  void Play(Driver& player) const;

  /// A line for each kind of step.
  static std::string Help();

 private:
  std::vector<std::vector<std::string>> _steps;  // the action, then its words
};
