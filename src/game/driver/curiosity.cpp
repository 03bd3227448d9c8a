/*
 * Rates how much a roaming player may still gain from a thing on the screen, on a scale up to 1.
 * The rating weighs the thing's own tries, the tries of its like and the hope of the window it led
 * to. LookAround opens a round, since it counts the look and works out the hopes that InterestIn
 * reads. A new place that InterestIn meets after HasTried is credited to that last try.
 */
#include "game/driver/curiosity.h"

#include <algorithm>
#include <utility>

namespace {

constexpr int LongestWay = 4;      // to something new, in taps
constexpr int LongestMemory = 15;  // looks after which something absent is given up

std::string WindowOf(const std::string& place) {
  return place.substr(0, place.find('/'));
}

std::string NameOf(const std::string& place) {
  return place.substr(place.rfind('/') + 1);
}

template <class T>
T ValueIn(const std::map<std::string, T>& values, const std::string& key) {
  const auto found = values.find(key);
  return found == values.end() ? T() : found->second;
}

}  // namespace

void Curiosity::LookAround() {
  ++_looks;
  for (auto& [name, window] : _windows) {
    window.hope = 0;
  }
  // Each pass carries hope at least one window farther back: a new button worth 1 makes a way to
  // its window, tried once, worth 0.8 / 1.05, about 0.76.
  for (int taps = 0; taps < LongestWay; ++taps) {
    for (const auto& [thing, memory] : _memories) {
      Window& window = _windows[WindowOf(thing.place)];
      if (memory.lastSeen + LongestMemory >= window.looks) {
        window.hope = std::max(window.hope, InterestIn(thing, memory));
      }
    }
  }
}

float Curiosity::InterestIn(const Thing& thing) {
  Memory& memory = _memories[thing];
  if (_places.insert(thing.place).second) {
    Discover(thing.place);
  }
  Window& window = _windows[WindowOf(thing.place)];
  if (std::exchange(window.lastLook, _looks) != _looks) {
    ++window.looks;
  }
  memory.lastSeen = window.looks;
  return InterestIn(thing, memory);
}

float Curiosity::InterestIn(const Thing& thing, const Memory& memory) const {
  const auto tries = static_cast<float>(memory.tries);
  if (memory.tries == 0) {
    const auto inOtherRows = static_cast<float>(ValueIn(_triesAtPlace, thing.place));
    const Yield like = ValueIn(_yields, NameOf(thing.place));
    const float yield = static_cast<float>(1 + like.discoveries) / static_cast<float>(1 + like.tries);
    // A name tried 3 times in vain gives 0.35 + 0.65 / 4, about 0.51.
    return inOtherRows > 0 ? 0.6f / (1 + 0.5f * inOtherRows) : std::min(1.f, 0.35f + 0.65f * yield);
  }
  return std::max(0.25f / (1 + tries), 0.8f * HopeFor(memory.leadsTo) / (1 + 0.05f * tries));
}

float Curiosity::HopeFor(const std::string& window) const {
  return ValueIn(_windows, window).hope;
}

void Curiosity::HasTried(const Thing& thing) {
  ++_memories[thing].tries;
  ++_triesAtPlace[thing.place];
  ++_yields[NameOf(thing.place)].tries;
  _last = thing;
  _hasDiscovered = false;
}

/// Behind a tab, the new things are in the same window.
void Curiosity::Discover(const std::string& place) {
  // Only the first new place after a try counts. The flag starts as true, so what is seen before
  // the first try is credited to nothing.
  if (!std::exchange(_hasDiscovered, true)) {
    ++_yields[NameOf(_last.place)].discoveries;
    _memories[_last].leadsTo = WindowOf(place);
  }
}

void Curiosity::HasReached(const std::string& window) {
  _memories[_last].leadsTo = window;
}
