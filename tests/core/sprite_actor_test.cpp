// Flip-book figures: which sequence, which frame, which trigger.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "base/json.h"
#include "engine/frame.h"
#include "engine/scene/scene_object.h"
#include "framework/core/animation/animation_trigger.h"
#include "framework/core/animation/sprite_actor.h"
#include "support/scene_test.h"

using testing::ElementsAre;

namespace {

// Builds a small figure from JSON and checks which sprite it shows over time, by direction and by
// action. The actor picks an action, the action picks the animation with the nearest angle, and
// the animation picks the frame for the elapsed time. The idle action loops and has three
// directions, the last one mirrored; the run action has one and does not loop. A separate test
// drives the trigger emulator without any scene.
constexpr const char* figure = R"({
  "name": "soldier",
  "components": [
    {"type": "SpriteRenderer"},
    {"type": "SpriteActor", "fields": {"actions": ["action_idle", "action_run"], "renderers": ["."]}}],
  "children": [
    {"name": "action_idle",
     "components": [{"type": "SpriteAction", "fields": {"directions": [
       {"animation": "0", "angle": 0}, {"animation": "90", "angle": 90}, {"animation": "180", "angle": 180, "flipX": true}]}}],
     "children": [
       {"name": "0", "components": [{"type": "SpriteAnimation", "fields": {"loop": true, "fps": 10, "frames": [{"time": 0}, {"time": 0.1}, {"time": 0.2}]}}]},
       {"name": "90", "components": [{"type": "SpriteAnimation", "fields": {"loop": true, "fps": 10, "frames": [{"time": 0}, {"time": 0.1}, {"time": 0.2}]}}]},
       {"name": "180", "components": [{"type": "SpriteAnimation", "fields": {"loop": true, "fps": 10, "frames": [{"time": 0}, {"time": 0.1}, {"time": 0.2}]}}]}]},
    {"name": "action_run",
     "components": [{"type": "SpriteAction", "fields": {"directions": [{"animation": "run", "angle": 0}]}}],
     "children": [
       {"name": "run", "components": [{"type": "SpriteAnimation", "fields": {"frames": [{"time": 0}, {"time": 0.1}]}}]}]}]
})";

// Gives each frame a sprite named after its animation and index, such as 90-1, so that one string
// tells both the direction and the frame. The actor is pointed close to angle 0 and starts playing
// before each test.
class Figure : public SceneTest {
 protected:
  Figure() : root(engine::Instantiate(*engine::ReadTemplate(Json::Parse(figure), "soldier"))) {
    for (SpriteAnimation* animation : root.GetAllInChildren<SpriteAnimation>()) {
      for (size_t i = 0; i < animation->frames.size(); ++i) {
        animation->frames[i].sprite =
            std::make_shared<engine::Sprite>(std::make_shared<engine::Texture>(1, 1));
        animation->frames[i].sprite->SetName(animation->Object().Name() + "-" + std::to_string(i));
      }
    }
    actor.SetDirection({1, 0, 0.1f});
    // A step of no length lets the components begin without using up animation time.
    engine::Step(0);  // begins
    actor.Play();
  }
  std::string Shown() const {
    const auto& sprite = root.Get<engine::SpriteRenderer>()->GetSprite();
    return sprite ? sprite->Name() : "";
  }
  // Steps half a frame at 10 fps each time and notes the sprite after each step.
  std::vector<std::string> Follow(int frames) {
    std::vector<std::string> shown;
    for (int i = 0; i < frames; ++i) {
      engine::Step(0.05f);
      shown.push_back(Shown());
    }
    return shown;
  }

  // Must stay declared before actor, whose initializer reads root; members are initialized in the
  // order of declaration.
  engine::SceneObject& root;
  SpriteActor& actor = *root.Get<SpriteActor>();
};

}  // namespace

TEST_F(Figure, LoopsAndShowsTheLastFrameAsLongAsTheOthers) {
  EXPECT_EQ(Shown(), "0-0");
  // The last frame starts at 0.2 s and lasts 1/10 s like the others: the sixth step, at 0.3 s,
  // still shows it and the seventh is back at 0-0.
  EXPECT_THAT(Follow(8), ElementsAre("0-0", "0-1", "0-1", "0-2", "0-2", "0-2", "0-0", "0-0"));
}

TEST_F(Figure, TurnsWithoutStartingOverAndActsFromTheStart) {
  Follow(2);
  // Angles run from x towards z, so this is 90 degrees. Two steps had reached frame 1, and the new
  // direction carries on from there.
  actor.SetDirection({0, 0, 1});
  EXPECT_EQ(Shown(), "90-1");
  actor.SetDirection({-1, 0, 1});  // as near to 90 as to 180 degrees: the first one wins
  EXPECT_EQ(Shown(), "90-1");
  actor.SetDirection({-1, 0, 0});
  EXPECT_TRUE(root.Get<engine::SpriteRenderer>()->FlipX());

  actor.SetAction("action_run");
  EXPECT_EQ(Shown(), "run-0");
  // An unknown action name is ignored; the run action, index 1, goes on.
  actor.SetAction("action_fly");
  EXPECT_EQ(actor.GetActionIndex(), 1);
  Follow(6);
  EXPECT_EQ(Shown(), "run-1") << "without a loop the last frame stays";
  EXPECT_FLOAT_EQ(actor.NormalizedTime(), 1);
}

TEST_F(Figure, IsSteeredByTwoAnimatedNumbers) {
  SpriteActorAnimator& animator = root.Add<SpriteActorAnimator>();
  // 0.2 already selects action 1, so the number is not rounded to the nearest index.
  animator.animationIndex = 0.2f;
  engine::Step(0.01f);
  EXPECT_EQ(actor.GetActionIndex(), 1);
  // 9 is past the last index, 1, and leaves action 1 in place, while the direction set beside it
  // still takes effect.
  animator.animationIndex = 9;
  animator.direction = {0, 0, 1};
  engine::Step(0.01f);
  EXPECT_EQ(actor.GetActionIndex(), 1);
  EXPECT_EQ(actor.GetDirection(), engine::Vector3(0, 0, 1));
}

TEST(AnimationTriggerEmulator, CallsEveryTriggerOnItsWay) {
  auto clip = std::make_shared<AnimationTriggerClip>();
  clip->fps = 10;
  clip->endTime = 1;
  clip->loop = true;
  clip->triggers = {{0, "start", 0}, {4, "attack", 1}, {2, "effect", 0}, {9, "late", 0}};
  std::vector<std::string> called;
  AnimationTriggerEmulator emulator;
  emulator.onTrigger = [&called](const AnimationTrigger& trigger) { called.push_back(trigger.functionName); };
  // The trigger at frame 0 is called as soon as the clip is set, before Play.
  emulator.SetTriggerClip(clip, true);
  EXPECT_THAT(std::exchange(called, {}), ElementsAre("start"));
  emulator.Update(0.5f);
  EXPECT_THAT(called, ElementsAre()) << "it stands until it plays";
  emulator.Play();
  emulator.Update(0.5f);
  // Half a second at 10 fps passes frames 2 and 4. The calls do not come in order of time: attack,
  // at frame 4, precedes effect, at frame 2.
  EXPECT_THAT(std::exchange(called, {}), ElementsAre("attack", "effect"));
  // 0.5 + 0.7 = 1.2 s is past 1.1 s, the end plus one frame. The time returns to 0, and this
  // update calls no trigger.
  emulator.Update(0.7f);  // beyond the end and one frame more: from the start again
  EXPECT_FLOAT_EQ(emulator.NormalizedTime(), 0);
  emulator.Update(0.2f);
  EXPECT_THAT(called, ElementsAre("effect"))
      << "the trigger at the very start belongs to the first round only";
}
