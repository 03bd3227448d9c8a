// The pace of the running program: when the next frame is due, and which ones are drawn.
#pragma once

#include <chrono>

namespace engine {

class FramePace {
 public:
  FramePace();

  /// Waits until the next frame is due at the target rate, and runs it for the time since the last one.
  void RunFrame();

  /// Called in a frame: the next one follows at once, and this one is drawn only if a picture is due. For
  /// work that goes on by a step in each frame. Does nothing where somebody else runs the frames.
  static void Hurry();

 private:
  using Clock = std::chrono::steady_clock;

  Clock::time_point _last = Clock::now();
  double _lastReal;  // in seconds, with the time that the device has slept
  Clock::time_point _nextPicture = _last;
  bool _isHurried = true;
};

}  // namespace engine
