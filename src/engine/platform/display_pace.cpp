// Keeps each picture ready a little before the display takes it.
#include "engine/platform/display_pace.h"

#include <algorithm>
#include <cstdlib>

namespace engine {

namespace {

/// On faster ones some desktops count wrong: each refresh beyond the first takes them a sixtieth of a second.
/// There nobody sees whether a picture stands for one more.
constexpr int FastestDisplay = 61;
constexpr int MostLongWaits = 32;

}  // namespace

int DisplayPace::Refreshes(int displayRate, int gameRate) {
  if (displayRate != _displayRate || gameRate != _gameRate) {
    *this = {};
    _displayRate = displayRate;
    _gameRate = gameRate;
  }
  const int refreshes = (displayRate + gameRate / 2) / std::max(gameRate, 1);
  const bool isMultiple = std::abs(displayRate - refreshes * gameRate) <= 1;  // 59.94 may be told as 59
  return isMultiple && displayRate <= FastestDisplay && _longWaits < MostLongWaits ? refreshes : 0;
}

void DisplayPace::Follow(Time wait) {
  const Time frame(1'000'000 / std::max(_gameRate, 1));
  // They stay long where the display is slower than was said, as after a change that nobody tells of.
  _longWaits = wait > frame * 3 / 4 ? _longWaits + 1 : 0;
  // Half a frame is for pictures that take longer to draw than their neighbours. Where the display holds up
  // nothing, they come a little faster, until it does.
  const Time most = frame / 32;
  _correction = std::clamp((wait - frame / 2) / 8, -most, most);
}

}  // namespace engine
