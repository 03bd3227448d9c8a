// Where exceptions were thrown: whoever catches one to report it can no longer see that.
#pragma once

#include <exception>
#include <string>

namespace engine {

/// The functions that led to the throw, the innermost first, each on a line. Empty when this thread has thrown
/// something else since.
std::string StackOfThrow(const std::exception& exception);

}  // namespace engine
