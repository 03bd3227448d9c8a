// UnsentLines: lines that were lost with the connection. They go out once more when it is back.
#pragma once

#include <functional>
#include <vector>

#include "engine/scene/routine.h"

class UnsentLines {
 public:
  UnsentLines() = default;
  UnsentLines(const UnsentLines&) = delete;
  UnsentLines& operator=(const UnsentLines&) = delete;
  ~UnsentLines() { Clear(); }

  void Add(std::function<void()> sendAgain);
  void Clear();

 private:
  engine::Routine SendOnceConnected();

  std::vector<std::function<void()>> _lines;
  engine::RoutineId _wait = 0;
};
