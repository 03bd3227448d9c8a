// DisplayPace: lets the display set the game's pace where its rate is a multiple of the game's. By the clock
// alone, now and then a picture would stand for a refresh more or less than its neighbours.
#pragma once

#include <chrono>
#include <utility>

namespace engine {

class DisplayPace {
 public:
  using Time = std::chrono::microseconds;

  /// For how many refreshes each picture is to stand; 0 where the clock sets the pace. Rates are per second.
  int Refreshes(int displayRate, int gameRate);
  /// How long the display has held up a picture that was to stand for so many.
  void Follow(Time wait);
  /// How much longer than by the clock the game waits for its next frame, once for each picture.
  Time TakeCorrection() { return std::exchange(_correction, Time()); }

 private:
  int _displayRate = 0;
  int _gameRate = 0;
  int _longWaits = 0;  // in a row
  Time _correction{};
};

}  // namespace engine
