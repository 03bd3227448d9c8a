// Routines: code that takes several frames, written as one function.
//
//   Routine HintModule::Blink() {
//     co_await Seconds(0.5f);
//     co_await Until([this] { return _window->IsOpen(); });
//     co_await Fade(_icon);   // another routine
//   }
//   StartRoutine(*window, Blink());
//
// The first step runs inside StartRoutine. A routine ends with its host: when that is disabled or destroyed.
// Captures of a lambda end with the lambda: hand such a routine over as `Routine::From([this, id]() ->
// Routine {...})`. GCC 12 destroys a lambda inside a co_await expression twice: when it captures strings or
// pointers that own, make the wait first: `Wait answer = Until([request] {...}); co_await std::move(answer);`
#pragma once

#include <coroutine>
#include <cstdint>
#include <exception>
#include <functional>
#include <memory>
#include <utility>

namespace engine {

class Component;
class Routine;

/// What a routine waits for. Made by the functions below; a wrapper may hand on the wait of a routine inside
/// it.
class Wait {
 public:
  enum class Kind { NextFrame, FrameEnd, FixedStep, Seconds, RealSeconds, Condition, Routine };

  Wait() = default;
  explicit Wait(Kind kind, float seconds = 0) : kind(kind), seconds(seconds) {}

  Kind kind = Kind::NextFrame;
  float seconds = 0;
  std::function<bool()> condition;
  std::shared_ptr<Routine> routine;
};

/// Until the next frame.
inline Wait NextFrame() {
  return Wait(Wait::Kind::NextFrame);
}
/// Until this frame has been drawn.
inline Wait EndOfFrame() {
  return Wait(Wait::Kind::FrameEnd);
}
/// Until the next step of the fixed clock.
inline Wait NextFixedStep() {
  return Wait(Wait::Kind::FixedStep);
}
/// Seconds of game time.
inline Wait Seconds(float seconds) {
  return Wait(Wait::Kind::Seconds, seconds);
}
/// Seconds that pass also while game time stands still.
inline Wait RealSeconds(float seconds) {
  return Wait(Wait::Kind::RealSeconds, seconds);
}
/// Until the condition holds; it is asked once a frame, first in the next one.
inline Wait Until(std::function<bool()> condition) {
  Wait wait(Wait::Kind::Condition);
  wait.condition = std::move(condition);
  return wait;
}

/// The running of one such function. Owned by whoever holds it; StartRoutine takes it over.
class Routine {
 public:
  struct promise_type {
    Routine get_return_object() { return Routine(std::coroutine_handle<promise_type>::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { failure = std::current_exception(); }

    /// Waiting raises again what the awaited routine has thrown.
    struct Awaiter {
      promise_type& promise;
      bool await_ready() const noexcept { return false; }
      void await_suspend(std::coroutine_handle<>) const noexcept {}
      void await_resume() const {
        if (promise.innerFailure) {
          std::rethrow_exception(std::exchange(promise.innerFailure, nullptr));
        }
      }
    };
    Awaiter await_transform(Wait awaited) {
      wait = std::move(awaited);
      return {*this};
    }
    Awaiter await_transform(Routine awaited) {
      wait = Wait(Wait::Kind::Routine);
      wait.routine = std::make_shared<Routine>(std::move(awaited));
      return {*this};
    }

    Wait wait;
    std::exception_ptr failure;
    std::exception_ptr innerFailure;
  };

  Routine() = default;
  Routine(Routine&& other) noexcept : _handle(std::exchange(other._handle, {})) {}
  Routine& operator=(Routine&& other) noexcept {
    std::swap(_handle, other._handle);
    return *this;
  }
  ~Routine() {
    if (_handle) {
      _handle.destroy();
    }
  }

  /// A routine from a lambda, whose captures live as long as the routine does.
  template <class F>
  requires std::is_invocable_r_v<Routine, F&>
  static Routine From(F function) { co_await function(); }

  /// False for an empty one and for one that has ended.
  bool IsRunning() const { return _handle && !_handle.done(); }

  /// Runs up to the next wait. False when the routine has ended; what it threw comes out here.
  bool Advance() {
    if (IsRunning()) {
      _handle.resume();
      if (std::exception_ptr failure = std::exchange(_handle.promise().failure, nullptr)) {
        std::rethrow_exception(failure);
      }
    }
    return IsRunning();
  }

  /// What the routine waits for after Advance.
  const Wait& Current() const { return _handle.promise().wait; }

  /// Lets the wait for an inner routine end with this exception.
  void FailInner(std::exception_ptr failure) { _handle.promise().innerFailure = std::move(failure); }

 private:
  explicit Routine(std::coroutine_handle<promise_type> handle) : _handle(handle) {}

  std::coroutine_handle<promise_type> _handle;
};

/// Names a started routine; 0 names none. Never used twice.
using RoutineId = uint64_t;

/// Runs the first step and, from the next frame on, the others. 0 when the host is disabled: nothing runs
/// then.
RoutineId StartRoutine(Component& host, Routine routine);
/// Ends a routine, also from inside itself: then at its next wait.
void StopRoutine(RoutineId id);
void StopRoutines(const Component& host);
bool IsRoutineRunning(RoutineId id);

}  // namespace engine
