// Roaming: a curious player who taps on whatever can be tapped, above all on what he has not tried yet, and now
// and then drags, types and presses the back key.
#pragma once

#include <set>
#include <string>
#include <vector>

class Driver;

struct RoamingReport {
  struct Finding {
    std::string text;
    std::string steps;  // the last ones before its first time, as `--do` takes them
    int count = 1;
  };

  std::set<std::string> windows;
  // Findings that differ only in their numbers count as one.
  std::vector<Finding> errors;
  /// Of windows as the game has opened them, which may not be as their samples do.
  std::vector<Finding> faults;

  std::string ToString() const;
};

/// The same seed takes the same way through the same game.
RoamingReport Roam(Driver& player, int seed, int count);
