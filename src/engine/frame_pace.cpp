// Sleeps between frames.
#include "engine/frame_pace.h"

#include <algorithm>
#include <ctime>
#include <thread>
#include <utility>

#include "engine/frame.h"
#include "engine/platform/window.h"
#include "engine/system/application.h"

namespace engine {

namespace {

constexpr float LongestFrame = 0.25f;                 // after a stop the game goes on, it doesn't jump
constexpr std::chrono::milliseconds HurriedFrame{1};  // leaves the processor to those who are waited for

FramePace* running = nullptr;

std::chrono::microseconds TimeOfFrame() {
  return std::chrono::microseconds(1'000'000 / std::max(1, Application::TargetFrameRate()));
}

/// Unlike the steady clock this one runs on while the device sleeps.
double RealClock() {
  timespec now{};
  clock_gettime(CLOCK_BOOTTIME, &now);
  return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) / 1e9;
}

bool IsSeen() {
  const Window* window = Window::Current();
  return window == nullptr || window->IsSeen();
}

}  // namespace

FramePace::FramePace() : _lastReal(RealClock()) {}

void FramePace::RunFrame() {
  Window* window = Window::Current();
  const auto correction = window ? window->Pace().TakeCorrection() : DisplayPace::Time();
  std::this_thread::sleep_until(
      _last + (std::exchange(_isHurried, false) ? HurriedFrame : TimeOfFrame() + correction));
  _last = Clock::now();
  const double before = std::exchange(_lastReal, RealClock());
  const double passed = _lastReal - before;
  running = this;
  SkipDrawing(!IsSeen());
  Step(std::min(static_cast<float>(passed), LongestFrame), passed);
  running = nullptr;
  SkipDrawing(false);
}

void FramePace::Hurry() {
  if (running == nullptr) {
    return;
  }
  running->_isHurried = true;
  const bool isPictureDue = running->_last >= running->_nextPicture && IsSeen();
  if (isPictureDue) {
    running->_nextPicture = running->_last + TimeOfFrame();
  }
  SkipDrawing(!isPictureDue);
}

}  // namespace engine
