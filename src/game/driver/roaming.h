// Roaming: a curious player who taps on whatever can be tapped, above all on what he has not tried yet, and
// now and then drags, types and presses the back key. After a while he goes on to the scene that he has seen
// least of.
#pragma once

#include <map>
#include <string>
#include <vector>

class Driver;

struct RoamingReport {
  struct Finding {
    std::string text;
    std::string steps;  // the last ones before its first time, as `--do` takes them
    int count = 1;
  };

  std::map<std::string, std::string> windows;  // with the step that first led there
  std::map<std::string, int> scenes;           // with the moves made there
  // Findings that differ only in their numbers count as one.
  std::vector<Finding> errors;
  /// Of windows as the game has opened them, which may not be as their samples do.
  std::vector<Finding> faults;

  std::string ToString() const;
};

struct RoamingMood {
  float trouble = 0;  // the share of the server's answers that are late, lost, refused or given twice
  float impatience =
      0;  // the share of moves that begin a spell of taps, second taps and back keys without a wait
};

/// The same seed takes the same way through the same game.
RoamingReport Roam(Driver& player, int seed, int count, RoamingMood mood = {});
