// Clock: the world's time in milliseconds since 1970. It begins with the machine's, can be held and moved on,
// and doesn't care who sets the machine's clock meanwhile.
#pragma once

#include <chrono>
#include <cstdint>
#include <ctime>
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
    static const int64_t atBoot =
        duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count() - SinceBoot();
    return atBoot + SinceBoot();
  }

  /// Runs on while the machine sleeps.
  static int64_t SinceBoot() {
    timespec time{};
    clock_gettime(CLOCK_BOOTTIME, &time);
    return int64_t{time.tv_sec} * 1000 + time.tv_nsec / 1'000'000;
  }

  int64_t _offset = 0;
  std::optional<int64_t> _heldAt;  // the machine's time
};

}  // namespace server
