// FrameRunner: runs the game's frames for the driver.
//
// At full speed the game's clock stands still while anything is under way outside the main thread: an answer,
// a push, a load. So what happens within a second of the game doesn't depend on how busy the machine is.
#pragma once

#include <chrono>
#include <memory>

#include "engine/frame_pace.h"

class FrameRunner {
 public:
  enum class Pace {
    FullSpeed,  // nothing is drawn
    Life,       // for somebody who watches
  };

  explicit FrameRunner(Pace pace);
  ~FrameRunner();
  FrameRunner(const FrameRunner&) = delete;
  FrameRunner& operator=(const FrameRunner&) = delete;

  /// From now on the clocks of the device and of the local server move with the frames, and only with them.
  void TakeOverClocks();

  /// A coarse frame lasts longer: for waits in which nothing is expected to move.
  void RunFrame(bool isCoarse = false);
  /// Draws the frames that follow, or goes back to what the pace says.
  void SetDrawing(bool isOn) const;

  /// Nothing is under way, and the game has heard all that the server had to say.
  bool IsSettled() const;
  /// The game may have said something over the real-time connection, which nothing else would show.
  void ExpectTraffic() { _isRoundTripDue = true; }

 private:
  using Clock = std::chrono::steady_clock;

  bool IsAwaitingRoundTrip() const;
  void StartRoundTrip();
  void RunTimelessFrame();
  void MoveServerClock();

  const Pace _pace;
  engine::FramePace _livePace;
  bool _ownsClocks = false;
  double _serverClockMovedAt = 0;  // in the engine's real time
  bool _isRoundTripDue = false;
  std::shared_ptr<bool> _isRoundTripBack;
  Clock::time_point _roundTripStart;
  Clock::time_point _lastFrame = Clock::now();  // of those that took time
  int _timelessFrames = 0;                      // in a row
};
