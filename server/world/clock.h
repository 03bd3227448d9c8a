// Clock: the world's time in milliseconds since 1970. It runs with the machine's, and can be held and moved
// on.
#pragma once

#include <chrono>
#include <cstdint>
#include <optional>

namespace server {

class Clock {
 public:
  int64_t Time() const { return _heldAt.value_or(MachineTime()) + _offset; }
  /// How far it is ahead of the machine's.
  int64_t Offset() const { return Time() - MachineTime(); }

  void Advance(int64_t milliseconds) { _offset += milliseconds; }

  void Hold(bool isOn) {
    const int64_t time = Time();
    const int64_t machine = MachineTime();
    _heldAt = isOn ? std::optional(machine) : std::nullopt;
    _offset = time - machine;
  }

 private:
  static int64_t MachineTime() {
    using namespace std::chrono;
    return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
  }

  int64_t _offset = 0;
  std::optional<int64_t> _heldAt;  // the machine's time
};

}  // namespace server
