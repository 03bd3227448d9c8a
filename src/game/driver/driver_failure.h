// DriverFailure: a step of the driver that can't be done, or what it has seen go wrong.
#pragma once

#include <stdexcept>

class DriverFailure : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};
