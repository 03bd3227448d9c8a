// DriverFailure: a step of the driver that can't be done, or what it has seen go wrong.
#pragma once

#include <stdexcept>
#include <string>
#include <string_view>

class DriverFailure : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;

  /// Without the steps and the screen.
  std::string Problem() const {
    const std::string_view report = what();
    return std::string(report.substr(0, report.find('\n')));
  }
};
