// Writing or reading a game file failed; the game shell tells the player that storage is full.
#pragma once

#include <string>

#include "framework/core/event_manager.h"

namespace Brimwork {

class IOExceptionEvent : public IEvent {
 public:
  enum class Exception { Write = 0, Read = 1 };

  explicit IOExceptionEvent(Exception exception) : Exce(exception) {}
  std::string GetEventType() const override { return "IOExceptionEvent"; }

  Exception Exce;
};

}  // namespace Brimwork
