// Routines and tweens: work that takes several frames.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/animation/tween.h"
#include "engine/frame.h"
#include "engine/scene/routine.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/transform.h"
#include "engine/time.h"
#include "support/scene_test.h"

using namespace engine;
using testing::ElementsAre;

namespace {

// Adds nothing to Component: the tests need just something that can own routines, be disabled and
// be destroyed.
class Host : public Component {};

// Routines write what they reach into done, and the test compares that list after each frame.
// Since Take empties it, an expectation covers just what has happened since the previous Take, and
// an empty list proves that nothing ran in between.
class Routines : public SceneTest {
 protected:
  void Note(std::string what) { done.push_back(std::move(what)); }
  std::vector<std::string> Take() { return std::exchange(done, {}); }

  std::vector<std::string> done;
  // Members are initialised in the order of their declaration, so object has to stay above host,
  // which is added to it.
  SceneObject& object = SceneObject::Create("host");
  Host& host = object.Add<Host>();
};

}  // namespace

TEST_F(Routines, RunTheirFirstStepAtOnceAndTheOthersWhenTheyAreDue) {
  const RoutineId id = host.StartRoutine(Routine::From([this]() -> Routine {
    Note("start");
    co_await NextFrame();
    Note("next");
    co_await Seconds(0.25f);
    Note("quarter");
    co_await EndOfFrame();
    Note("end of frame");
  }));
  EXPECT_THAT(Take(), ElementsAre("start"));
  Step(0.1f);
  EXPECT_THAT(Take(), ElementsAre("next"));
  // The wait of 0.25 s began in the frame that noted "next". Two more frames bring it to 0.2 s,
  // which isn't enough; the third, at 0.3 s, is the first one past it.
  Step(0.1f);
  Step(0.1f);
  EXPECT_THAT(Take(), ElementsAre());
  EXPECT_TRUE(IsRoutineRunning(id));
  Step(0.1f);
  // A wait for the end of the frame is over within the same Step, so both notes appear together
  // and the routine has finished.
  EXPECT_THAT(Take(), ElementsAre("quarter", "end of frame"));
  EXPECT_FALSE(IsRoutineRunning(id));
}

TEST_F(Routines, KeepGameTimeAndRealTimeApart) {
  // With a scale of 0 game time stands still while Step still moves real time on. The second Step
  // shows that Seconds makes no progress under that scale, however many frames pass.
  Time::SetScale(0);
  host.StartRoutine(Routine::From([this]() -> Routine {
    co_await RealSeconds(0.1f);
    Note("real");
    co_await Seconds(0.1f);
    Note("game");
  }));
  Step(0.2f);
  Step(0.2f);
  EXPECT_THAT(Take(), ElementsAre("real"));
  Time::SetScale(1);
  Step(0.2f);
  EXPECT_THAT(Take(), ElementsAre("game"));
}

TEST_F(Routines, WaitForConditionsFixedStepsAndEachOther) {
  bool isReady = false;
  // The flag comes in as a pointer, which is copied into the coroutine. The captured this is read
  // through the lambda itself, so inner has to outlive the routine that it starts.
  const auto inner = [this](bool* ready) -> Routine {
    Note("inner");
    co_await Until([ready] { return *ready; });
    Note("ready");
    // The exception leaves through the co_await of the outer routine, where it is caught like that
    // of a plain call. This happens in the very Step that found the condition true, hence "ready"
    // and "lost" together.
    throw std::runtime_error("lost");
  };
  host.StartRoutine(Routine::From([&]() -> Routine {
    try {
      co_await inner(&isReady);
    } catch (const std::runtime_error& error) {
      Note(error.what());
    }
    co_await NextFixedStep();
    Note("fixed");
  }));
  EXPECT_THAT(Take(), ElementsAre("inner"));
  Step(0.1f);
  isReady = true;
  Step(0.1f);
  EXPECT_THAT(Take(), ElementsAre("ready", "lost"));
  Step(0.1f);
  EXPECT_THAT(Take(), ElementsAre("fixed"));
}

TEST_F(Routines, EndWithTheirHostOrWhenStopped) {
  const auto ticking = [this](std::string name) -> Routine {
    while (true) {
      co_await NextFrame();
      Note(name);
    }
  };
  // StartRoutine runs the first step before it returns, so self is still 0 at that moment. The
  // routine reads it by reference after its first wait, when the id has been assigned.
  RoutineId self = 0;
  host.StartRoutine(ticking("a"));
  const RoutineId b = host.StartRoutine(ticking("b"));
  self = host.StartRoutine(Routine::From([&]() -> Routine {
    co_await NextFrame();
    // Stopping itself doesn't cut the running step short: the routine goes on to its next co_await
    // and isn't resumed from there.
    host.StopRoutine(self);
    Note("up to the next wait");
    co_await NextFrame();
    Note("never");
  }));
  Step(0.1f);
  EXPECT_THAT(Take(), ElementsAre("a", "b", "up to the next wait"));
  host.StopRoutine(b);
  Step(0.1f);
  EXPECT_THAT(Take(), ElementsAre("a"));
  // Disabling the host ends its routines for good. Enabling it again doesn't bring "a" back.
  host.SetEnabled(false);
  host.SetEnabled(true);
  Step(0.1f);
  EXPECT_THAT(Take(), ElementsAre());

  object.SetActive(false);
  // An inactive host starts nothing and returns 0, the id that stands for no routine.
  EXPECT_EQ(host.StartRoutine(ticking("refused")), 0u);
  object.SetActive(true);
  host.StartRoutine(ticking("c"));
  DestroyNow(&object);
  Step(0.1f);
  EXPECT_THAT(Take(), ElementsAre());
}

TEST_F(Routines, MayDestroyTheirHost) {
  host.StartRoutine(Routine::From([this]() -> Routine {
    co_await NextFrame();
    DestroyNow(&object);
    // Note belongs to the fixture and not to the destroyed host, so it may still be called here.
    // The coroutine itself has to stay in memory until it reaches its next wait.
    Note("survived");
    co_await NextFrame();
    Note("never");
  }));
  Step(0.1f);
  Step(0.1f);
  EXPECT_THAT(Take(), ElementsAre("survived"));
}

class Tweens : public Routines {
 protected:
  /// The values of a number after each of some frames of 0.25 s.
  std::vector<float> Follow(const std::function<Tween(Delegate<void(float)>)>& start, int frames) {
    std::vector<float> values;
    // A value outside the tweened range, so that a frame in which the tween hasn't called back yet
    // shows as -1.
    float value = -1;
    Tween tween = start([&value](float now) { value = now; });
    for (int i = 0; i < frames; ++i) {
      Step(0.25f);
      values.push_back(value);
    }
    // The callback holds a reference to the local value. A tween with endless loops would go on
    // writing to it after the return.
    tween.Stop();
    return values;
  }
};

TEST_F(Tweens, RunFromHereToThere) {
  const auto linear = [](Delegate<void(float)> step) {
    return TweenValue(nullptr, 0, 4, 1, std::move(step)).SetEase(Ease::Linear);
  };
  using Loop = Tween::Loop;
  // From 0 to 4 in 1 s makes 1 for each frame of 0.25 s. The fifth frame shows that the end value
  // stays.
  EXPECT_THAT(Follow([&](auto step) { return linear(step); }, 5), ElementsAre(1, 2, 3, 4, 4));
  // At 0.25 s the delay still holds the tween back, at 0.5 s it starts with 0, and then it moves
  // on as usual.
  EXPECT_THAT(Follow([&](auto step) { return linear(step).SetDelay(0.5f); }, 4), ElementsAre(-1, 0, 1, 2));
  // The frame at 1 s belongs to the second round already and gives 0 instead of 4. The end value
  // shows when the last round is over.
  EXPECT_THAT(Follow([&](auto step) { return linear(step).SetLoops(2); }, 9),
              ElementsAre(1, 2, 3, 0, 1, 2, 3, 4, 4));
  // Each second round runs backwards, so the turn at 1 s gives 4 once and the one at 2 s gives 0.
  // A count of -1 goes on without end.
  EXPECT_THAT(Follow([&](auto step) { return linear(step).SetLoops(-1, Loop::Yoyo); }, 9),
              ElementsAre(1, 2, 3, 4, 3, 2, 1, 0, 1));
  // The second round starts from where the first one ended: 4 + 1 = 5, and so on up to 8.
  EXPECT_THAT(Follow([&](auto step) { return linear(step).SetLoops(2, Loop::Incremental); }, 9),
              ElementsAre(1, 2, 3, 4, 5, 6, 7, 8, 8));
}

TEST_F(Tweens, TellWhenTheyAreDoneUnlessStopped) {
  Tween done = TweenLocalPosition(object.Place(), {2, 0, 0}, 0.5f).OnComplete([this] { Note("done"); });
  Tween stopped = TweenValue(&host, 0, 1, 0.5f, nullptr).OnComplete([this] { Note("never"); });
  Step(0.25f);
  stopped.Stop();
  EXPECT_TRUE(done.IsPlaying());
  Step(0.25f);
  EXPECT_THAT(Take(), ElementsAre("done"));
  EXPECT_FALSE(done.IsPlaying());
  EXPECT_FLOAT_EQ(object.Place().LocalPosition().x, 2);

  object.Place().SetLocalPosition({0, 0, 0});
  // Complete jumps to the end and calls OnComplete at once, without a frame in between. The
  // position was set back to 0 before, so the 2 below comes from this second run.
  done.Restart();
  done.Complete();
  EXPECT_THAT(Take(), ElementsAre("done"));
  EXPECT_FLOAT_EQ(object.Place().LocalPosition().x, 2);
}

TEST_F(Tweens, EndSilentlyWithTheirOwner) {
  TweenScale(object.Place(), {2, 2, 2}, 1).OnComplete([this] { Note("never"); });
  DelayedCall(&host, 0.1f, [this] { Note("never either"); });
  DestroyNow(&object);
  // Long enough for both the tween of 1 s and the call after 0.1 s, so their silence is due to the
  // destroyed owner and not to the time.
  Step(2);
  EXPECT_THAT(Take(), ElementsAre());
}

TEST_F(Tweens, FollowEachOtherAndComeBackFromAPunch) {
  Transform& place = object.Place();
  TweenScaleAxis(place, 1, 0, 0.25f).Then(TweenScaleAxis(place, 1, 1, 0.25f).OnComplete([this] {
    Note("back");
  }));
  Step(0.25f);
  EXPECT_FLOAT_EQ(place.LocalScale().y, 0);
  Step(0.25f);
  // One frame more than the two durations need, in case the second tween starts a frame after the
  // first has ended.
  Step(0.25f);
  EXPECT_FLOAT_EQ(place.LocalScale().y, 1);
  EXPECT_THAT(Take(), ElementsAre("back"));

  PunchScale(place, {1, 1, 1}, 0.2f);
  Step(0.05f);
  EXPECT_GT(place.LocalScale().x, 1.1f);
  Step(0.2f);
  // Compared exactly: a finished punch has to restore the scale it began with, or repeated punches
  // would make the object drift.
  EXPECT_EQ(place.LocalScale(), Vector3(1));
}
