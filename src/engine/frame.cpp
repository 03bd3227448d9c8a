// Runs the phases of a frame and moves the clocks.
#include "engine/frame.h"

#include <array>
#include <vector>

#include "engine/log.h"
#include "engine/time.h"

namespace engine {

namespace {

// Step fills these fields before it runs the first phase, so the tasks of one frame all read the
// same times through Time. SetScale can change `scale` in between. The sums are doubles, because
// small deltas added to a large float would be rounded away.
struct Clock {
  double now = 0;
  double real = 0;
  float delta = 0;
  float unscaledDelta = 0;
  double fixed = 0;
  float scale = 1;
  int64_t frame = 0;
} clock;

using Tasks = std::array<std::vector<void (*)()>, static_cast<size_t>(Phase::Count)>;

// Built on first use, so a static FrameTask in another source file can register before this file's
// own statics exist.
Tasks& AllTasks() {
  static Tasks tasks;
  return tasks;
}

constexpr int MostFixedSteps = 10;

bool isDrawingSkipped = false;

// The flag is read anew for each phase, so a task in an earlier phase can still decide whether
// this frame is drawn, as FramePace::Hurry does.
void Run(Phase phase) {
  if (isDrawingSkipped && (phase == Phase::Draw || phase == Phase::Present)) {
    return;
  }
  for (void (*run)() : AllTasks()[static_cast<size_t>(phase)]) {
    Guarded("frame", run);
  }
}

}  // namespace

float Time::Now() {
  return static_cast<float>(clock.now);
}
double Time::NowExactly() {
  return clock.now;
}
float Time::Delta() {
  return clock.delta;
}
float Time::UnscaledDelta() {
  return clock.unscaledDelta;
}
double Time::RealSinceStartup() {
  return clock.real;
}
int64_t Time::FrameCount() {
  return clock.frame;
}
float Time::Scale() {
  return clock.scale;
}
// Step has already computed this frame's delta, so a new scale counts from the next frame.
void Time::SetScale(float scale) {
  clock.scale = scale;
}

FrameTask::FrameTask(Phase phase, void (*run)()) {
  AllTasks()[static_cast<size_t>(phase)].push_back(run);
}

void SkipDrawing(bool isSkipped) {
  isDrawingSkipped = isSkipped;
}

bool IsDrawingSkipped() {
  return isDrawingSkipped;
}

void Step(float seconds) {
  Step(seconds, seconds);
}

void Step(float seconds, double realSeconds) {
  clock.unscaledDelta = seconds;
  clock.delta = seconds * clock.scale;
  clock.real += realSeconds;
  clock.now += clock.delta;
  ++clock.frame;
  for (size_t i = 0; i < AllTasks().size(); ++i) {
    const auto phase = static_cast<Phase>(i);
    if (phase != Phase::FixedStep) {
      Run(phase);
      continue;
    }
    // After a long pause the missed steps are dropped, or they would cause the next one.
    clock.fixed = std::max(clock.fixed, clock.now - MostFixedSteps * Time::FixedDelta);
    // A remainder stays for later frames: if `now` is 2.5 fixed deltas ahead, two steps run and
    // half a delta is left. With a scale of 0 `now` stands still and no step runs.
    while (clock.fixed + Time::FixedDelta <= clock.now) {
      clock.fixed += Time::FixedDelta;
      Run(phase);
    }
  }
}

}  // namespace engine
