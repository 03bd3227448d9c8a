// Animators and clips: states, events and ends, with and without content.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "base/json.h"
#include "engine/animation/animation.h"
#include "engine/animation/animator.h"
#include "engine/frame.h"
#include "engine/scene/component_type.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/transform.h"
#include "support/scene_test.h"

using namespace engine;
using testing::ElementsAre;

namespace {

// Shared by Ear and Reporter, so that events, ends and entered states stand in one list in the
// order in which they happened.
std::vector<std::string> heard;

// Writes down what an animation calls on its object, and has a field for a curve to move.
struct Ear : Component {
  float volume = 0;
  void OnAnimation(int what) { heard.push_back("event " + std::to_string(what)); }
  void OnAnimationEnd() { heard.push_back("end"); }
  void Say(const std::string& what) { heard.push_back(what); }
  // Clips find members by these strings: a curve names "Ear.volume", an event calls "Say". A
  // member that isn't listed here can't be reached from the JSON.
  static void Describe(ComponentDescription<Ear>& type) {
    type.Field("volume", &Ear::volume);
    type.Message("OnAnimation", &Ear::OnAnimation);
    type.Message("OnAnimationEnd", &Ear::OnAnimationEnd);
    type.Message("Say", &Ear::Say);
  }
};

// Named in the "behaviours" of a state, hence the registration by name below.
struct Reporter : AnimationStateBehaviour {
  void OnStateEntered(Animator& animator) override { heard.push_back("entered " + animator.StateName()); }
};
REGISTER_STATE_BEHAVIOUR(Reporter);

class Animations : public SceneTest {
 protected:
  // The scene goes first, so that whatever it still reports on its way out is dropped too and
  // can't reach the next test.
  void TearDown() override {
    SceneTest::TearDown();
    heard.clear();
  }
  // Empties the list as it returns it, so each check sees just what came since the last one.
  static std::vector<std::string> Take() { return std::exchange(heard, {}); }

  // Must stay above ear, which is added to it: members are initialised in the order of their
  // declaration.
  SceneObject& object = SceneObject::Create("actor");
  Ear& ear = object.Add<Ear>();
};

}  // namespace

// No controller is set here, yet the state runs, sends its events and ends within the 1.2 seconds
// stepped.
TEST_F(Animations, AnyStateHasAHitAndAnEnd) {
  Animator& animator = object.Add<Animator>();
  animator.Play("action_attack");
  EXPECT_TRUE(animator.IsPlaying());
  for (int i = 0; i < 12; ++i) {
    Step(0.1f);
  }
  EXPECT_THAT(Take(), ElementsAre("event 2", "event 3", "end"));
  EXPECT_FALSE(animator.IsPlaying());
  EXPECT_EQ(animator.StateName(), "action_attack");
  // Plays the state that has just ended from time 0 again. Half a second is enough for its first
  // event but not for the second.
  animator.Play("action_attack", 0, 0);
  Step(0.5f);
  EXPECT_THAT(Take(), ElementsAre("event 2"));
}

TEST_F(Animations, FollowsTheStatesOfItsController) {
  Animator& animator = object.Add<Animator>();
  // "cover" leads to "covered" by itself after half a second. "covered" has no "next" and is left
  // by the trigger "Exit" for "uncover", which loops.
  animator.SetController(AnimationController::Read("clouds", Json::Parse(R"({
    "states": {
      "cover": {"length": 0.5, "next": "covered", "events": [{"time": 0, "call": "Say", "with": "start"}],
                "curves": [{"property": "position", "keys": [[0, [0, 0, 0]], [0.5, [10, 0, 0]]]},
                           {"property": "Ear.volume", "keys": [[0, 1], [0.5, 3]]}]},
      "covered": {"length": 0, "behaviours": ["Reporter"], "on": {"Exit": "uncover"}},
      "uncover": {"length": 1, "loop": true, "events": [{"time": 1, "call": "Say", "with": "round"}]}
    }})")));
  animator.SetTrigger("Exit");  // waits until a state has it
  EXPECT_EQ(animator.StateName(), "cover");
  // Half of the 0.5 seconds: the position is midway from 0 to 10, the volume midway from 1 to 3.
  Step(0.25f);
  EXPECT_FLOAT_EQ(object.Place().LocalPosition().x, 5);
  EXPECT_FLOAT_EQ(ear.volume, 2);
  Step(0.25f);
  EXPECT_THAT(Take(), ElementsAre("start", "entered covered"));
  EXPECT_FLOAT_EQ(object.Place().LocalPosition().x, 10);
  Step(0.1f);
  EXPECT_EQ(animator.StateName(), "uncover");
  // Two seconds are two rounds of a clip of one second. A single large step has to send the event
  // once for each round it passes.
  Step(2);
  EXPECT_THAT(Take(), ElementsAre("round", "round"));
}

TEST_F(Animations, RunsAClipBackwards) {
  Animation& animation = object.Add<Animation>();
  animation.clips = {AnimationClip::Read("open", Json::Parse(R"({
    "length": 1, "curves": [{"property": "position", "keys": [[0, [0, 0, 0]], [1, [4, 0, 0]]]}],
    "events": [{"time": 0, "call": "Say", "with": "closed"}, {"time": 1, "call": "Say", "with": "open"}]})"))};
  animation.Play();
  Step(0.5f);
  EXPECT_FLOAT_EQ(object.Place().LocalPosition().x, 2);
  // 1.1 seconds in all, more than the length of 1, so the clip stops and both events have been
  // sent, the one at time 0 included.
  Step(0.6f);
  EXPECT_FALSE(animation.IsPlaying());
  EXPECT_THAT(Take(), ElementsAre("closed", "open"));
  animation.speed = -1;
  // Played backwards, a clip has to start at its end; from time 0 there would be nothing left to
  // play.
  animation.SetTime(animation.Length());
  animation.Play("open");
  // A quarter of a second back from 1 is 0.75, and 0.75 of the way from 0 to 4 is 3.
  Step(0.25f);
  EXPECT_FLOAT_EQ(object.Place().LocalPosition().x, 3);
  // Runs past time 0, so the clip ends there, with its events in reverse order.
  Step(1);
  EXPECT_THAT(Take(), ElementsAre("open", "closed"));
}
