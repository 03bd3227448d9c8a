// Runs the started routines, each when what it waits for has come.
#include "engine/scene/routine.h"

#include "engine/frame.h"
#include "engine/log.h"
#include "engine/scene/component.h"
#include "engine/time.h"

namespace engine {

namespace {

// Keeps the started routines in one list and resumes each in the phase that its wait asks for.
// StartRoutine runs the first step at once; later RunRoutines goes through the list in each of
// three phases, asks IsDue and calls Step, which lets Advance run up to the next wait that takes
// time. A routine stopped in the middle of its own step is only marked, and Step clears it
// afterwards.
struct Running {
  RoutineId id;
  Ref<Component> host;
  std::vector<Routine> calls;  // the last one runs, each of the others waits for the next
  int64_t frame = 0;           // when the wait began
  double due = 0;
  bool isStepping = false;
  bool isStopped = false;
};

struct Routines {
  std::vector<std::shared_ptr<Running>> all;  // in the order started
  RoutineId lastId = 0;
};

Routines& TheRoutines() {
  static Routines routines;
  return routines;
}

bool CanHost(const Component& host) {
  return host.IsEnabled() && host.Object().ActiveInHierarchy();
}

void Stop(Running& routine) {
  routine.isStopped = true;
  // Clearing the calls destroys their coroutines, which must not happen to one that is running;
  // Step does it once that has returned.
  if (!routine.isStepping) {
    routine.calls.clear();
  }
}

/// Runs the innermost call up to a wait that takes time.
void Advance(Running& routine) {
  std::exception_ptr failure;
  // If A waits for B and B for C, calls holds A, B, C. When C ends it is popped and B resumes in
  // the same turn, with no frame between. What C throws is raised at B's wait and, if uncaught, at
  // A's; past A it leaves this function.
  while (!routine.calls.empty() && !routine.isStopped) {
    Routine& call = routine.calls.back();
    if (failure) {
      call.FailInner(std::exchange(failure, nullptr));
    }
    bool goesOn = false;
    try {
      goesOn = call.Advance();
    } catch (...) {
      failure = std::current_exception();
    }
    if (!goesOn) {
      routine.calls.pop_back();
      continue;
    }
    const Wait& wait = call.Current();
    if (wait.kind == Wait::Kind::Routine) {
      routine.calls.push_back(std::move(*wait.routine));
      continue;
    }
    routine.frame = Time::FrameCount();
    // Seconds(0.5f) begun at game time 10 is due at 10.5.
    routine.due =
        wait.seconds + (wait.kind == Wait::Kind::RealSeconds ? Time::RealSinceStartup() : Time::Now());
    return;
  }
  if (failure) {
    std::rethrow_exception(failure);
  }
}

void Step(Running& routine) {
  routine.isStepping = true;
  if (!Guarded("routine", [&] { Advance(routine); })) {
    routine.isStopped = true;
  }
  routine.isStepping = false;
  if (routine.isStopped) {
    routine.calls.clear();
  }
}

bool IsDue(const Running& routine, Phase phase) {
  const Wait& wait = routine.calls.back().Current();
  switch (wait.kind) {
    case Wait::Kind::FrameEnd:
      return phase == Phase::FrameEnd;
    case Wait::Kind::FixedStep:
      return phase == Phase::FixedStep;
    default:
      break;
  }
  // A wait that began in this frame can't end in it, so even Seconds(0) lasts until the next.
  if (phase != Phase::Routines || routine.frame == Time::FrameCount()) {
    return false;
  }
  switch (wait.kind) {
    case Wait::Kind::Seconds:
      return Time::Now() >= routine.due;
    case Wait::Kind::RealSeconds:
      return Time::RealSinceStartup() >= routine.due;
    case Wait::Kind::Condition:
      return wait.condition();
    default:
      return true;
  }
}

template <Phase phase>
void RunRoutines() {
  auto& all = TheRoutines().all;
  const size_t count = all.size();  // those started meanwhile have had their step
  for (size_t i = 0; i < count; ++i) {
    // A copy of the pointer, since a step may start routines and the growing list may move its
    // elements.
    const std::shared_ptr<Running> routine = all[i];
    if (routine->isStopped || routine->isStepping || routine->calls.empty()) {
      continue;
    }
    if (!routine->host || !CanHost(*routine->host)) {
      Stop(*routine);
      continue;
    }
    bool isDue = false;
    if (!Guarded("routine", [&] { isDue = IsDue(*routine, phase); })) {
      Stop(*routine);
    } else if (isDue) {
      Step(*routine);
    }
  }
  // Removed only after the loop, so that places hold while steps stop other routines.
  std::erase_if(all, [](const auto& routine) { return routine->calls.empty(); });
}

const FrameTask routines(Phase::Routines, &RunRoutines<Phase::Routines>);
const FrameTask fixedRoutines(Phase::FixedStep, &RunRoutines<Phase::FixedStep>);
const FrameTask lastRoutines(Phase::FrameEnd, &RunRoutines<Phase::FrameEnd>);

}  // namespace

RoutineId StartRoutine(Component& host, Routine routine) {
  if (!CanHost(host) || !routine.IsRunning()) {
    return 0;
  }
  const auto running = std::make_shared<Running>();
  running->id = ++TheRoutines().lastId;
  running->host = &host;
  running->calls.push_back(std::move(routine));
  // Listed before the first step, so that StopRoutines finds it when that step disables the host.
  TheRoutines().all.push_back(running);
  Step(*running);
  // May name a routine that has already ended in its first step.
  return running->id;
}

void StopRoutine(RoutineId id) {
  for (const auto& routine : TheRoutines().all) {
    if (routine->id == id) {
      Stop(*routine);
      return;
    }
  }
}

void StopRoutines(const Component& host) {
  for (const auto& routine : std::vector(TheRoutines().all)) {  // ending one may end others
    if (routine->host == &host) {
      Stop(*routine);
    }
  }
}

bool IsRoutineRunning(RoutineId id) {
  const auto& all = TheRoutines().all;
  return std::any_of(all.begin(), all.end(), [id](const auto& routine) {
    return routine->id == id && !routine->isStopped && !routine->calls.empty();
  });
}

}  // namespace engine
