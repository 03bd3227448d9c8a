// FrameRunner: runs the game's frames for the driver.
//
// At full speed the game's clock stands still while anything is under way outside the main thread: an answer,
// a push, a load. So what happens within a second of the game doesn't depend on how busy the machine is.
// A request that has got no answer is sent again after some seconds of the game, and these do pass. So does the
// time in which the server holds an answer back on purpose.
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
  /// Between two steps somebody has looked at a picture: that time is no standstill.
  void EndPause() { _timelessFrames = 0; }
  /// Somebody impatient goes on while a request waits to be sent again.
  void SetImpatient(bool isImpatient) { _isImpatient = isImpatient; }

  /// In a hurry the server holds answers back, and time passes while nothing but these is under way.
  void SetHurried(bool isHurried);
  bool IsHurried() const { return _isHurried; }

  /// Nothing is under way, and the game has heard all that the server had to say.
  bool IsSettled() { return !IsStandingStill() && !IsRetryDue(); }
  /// The game's time so far, without that in which a request waited to be sent again.
  double PlayTime() const;
  /// The game may have said something over the real-time connection, which nothing else would show.
  void ExpectTraffic() { _isRoundTripDue = true; }

 private:
  using Clock = std::chrono::steady_clock;

  bool IsStandingStill();
  bool IsWorkUnderWay();
  bool IsRequestUnderWay();
  bool IsRetryDue() const;
  bool IsAwaitingRoundTrip() const;
  void StartRoundTrip();
  void RunTimelessFrame();
  void MoveServerClock();

  const Pace _pace;
  engine::FramePace _livePace;
  bool _ownsClocks = false;
  bool _isImpatient = false;
  bool _isHurried = false;
  int _heldBack = 0;               // requests whose answers the server holds back, as far as known
  double _retryTime = 0;           // in which requests waited to be sent again
  double _unanswered = 0;          // how long some request has had no answer
  double _serverClockMovedAt = 0;  // in the engine's real time
  bool _isRoundTripDue = false;
  std::shared_ptr<bool> _isRoundTripBack;
  Clock::time_point _roundTripStart;
  Clock::time_point _lastFrame = Clock::now();  // of those that took time
  int _timelessFrames = 0;                      // in a row
};
