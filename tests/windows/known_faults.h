// KnownFaults: the list in known_faults.txt, of what is wrong today and doesn't fail the tests.
#pragma once

#include <fstream>
#include <string>
#include <vector>

#include "game/driver/screen_reading.h"

class KnownFaults {
 public:
  KnownFaults() {
    std::ifstream file(SOURCE_FOLDER "/tests/windows/known_faults.txt");
    for (std::string line; std::getline(file, line);) {
      if (!line.empty() && line.front() != '#') {
        _beginnings.push_back(line);
      }
    }
  }

  bool Has(const std::string& fault) const {
    return std::ranges::any_of(_beginnings, [&fault](const std::string& beginning) {
      return ScreenReading::Matches(beginning + '*', fault);
    });
  }

 private:
  std::vector<std::string> _beginnings;
};
