// Roaming: a curious player who taps on whatever can be tapped, above all on what he has not tried yet, and now
// and then drags, types and presses the back key.
#pragma once

#include <set>
#include <string>
#include <vector>

class Driver;

struct RoamingReport {
  struct Error {
    std::string text;
    std::string steps;  // the last ones before its first time, as `--do` takes them
    int count = 1;
  };

  std::set<std::string> windows;
  /// Errors that differ only in their numbers count as one.
  std::vector<Error> errors;

  std::string ToString() const;
};

/// The same seed takes the same way through the same game.
RoamingReport Roam(Driver& player, int seed, int count);
