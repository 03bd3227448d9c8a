// Cameras, rays and touches: from a point on the screen to what lies there.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/camera/camera.h"
#include "engine/frame.h"
#include "engine/input/gesture_recognizer.h"
#include "engine/input/input.h"
#include "engine/physics/pointer_listener.h"
#include "engine/physics/raycast.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/transform.h"
#include "engine/screen.h"
#include "support/scene_test.h"

using namespace engine;
using testing::ElementsAre;

namespace {

// Wider than rounding alone in small numbers would need, because screen coordinates go up to 1000.
void ExpectWithin(Vector3 actual, Vector3 expected, float tolerance = 1e-3f) {
  EXPECT_LT(glm::distance(actual, expected), tolerance) << actual.x << " " << actual.y << " " << actual.z;
}

// Sets up a screen twice as wide as it is high and a camera at z = -10 that looks along z, so the
// origin lies 10 in front of it and at the middle of the screen, (500, 250). The expected numbers
// of the tests rest on this.
class View : public SceneTest {
 protected:
  View() {
    Screen::SetSize(1000, 500);
    // The queue is shared by the whole process, and a finger left down by another test would show
    // up here.
    InputQueue::Clear();
    camera.Place().SetLocalPosition({0, 0, -10});
  }

  static BoxCollider& Box(const std::string& name, Vector3 position, int layer = 0) {
    SceneObject& object = SceneObject::Create(name);
    object.Place().SetLocalPosition(position);
    object.SetLayer(layer);
    return object.Add<BoxCollider>();
  }

  Camera& camera = SceneObject::Create("camera").Add<Camera>();
};

}  // namespace

TEST_F(View, ConvertsBetweenSceneViewportAndScreen) {
  // Half the visible height, so 10 units fill 500 pixels: 50 pixels a unit, and 20 units across.
  // The point (10, 5) is thus the upper right corner. The third coordinate of a result is the
  // distance in front of the camera, not z.
  camera.orthographicSize = 5;
  ExpectWithin(camera.WorldToScreen({0, 0, 0}), {500, 250, 10});
  ExpectWithin(camera.WorldToScreen({10, 5, 0}), {1000, 500, 10});
  ExpectWithin(camera.WorldToViewport({-10, -5, 5}), {0, 0, 15});
  ExpectWithin(camera.ScreenToWorld({750, 250, 10}), {5, 0, 0});

  camera.orthographic = false;
  // At 90 degrees half the visible height equals the distance. At 10 the upper edge is at y = 10.
  // At 20 the view reaches 20 down and, being twice as wide, 40 to the right; z is -10 + 20.
  camera.fieldOfView = 90;
  ExpectWithin(camera.WorldToScreen({0, 10, 0}), {500, 500, 10});
  ExpectWithin(camera.ViewportToWorld({1, 0, 20}), {40, -20, 10});
  camera.Place().SetLocalEulerAngles({0, 90, 0});  // now it looks along x
  for (const Vector3 point : {Vector3(12, 3, -8), Vector3(40, -1, 0)}) {
    ExpectWithin(camera.ScreenToWorld(camera.WorldToScreen(point)), point);
  }
}

TEST_F(View, DrawsWhereItsConversionsSay) {
  for (const bool orthographic : {true, false}) {
    camera.orthographic = orthographic;
    camera.Place().SetLocalEulerAngles({20, 30, 0});
    const Vector3 point(3, -2, 4);
    const Vector4 clip = camera.ProjectionMatrix() * camera.ViewMatrix() * Vector4(point, 1);
    const Vector3 seen = camera.WorldToViewport(point);
    // Dividing by w matters for the perspective case. Clip space runs from -1 to 1 and the
    // viewport from 0 to 1, hence the doubling. Depth is left out of the comparison.
    ExpectWithin({clip.x / clip.w, clip.y / clip.w, 0}, {seen.x * 2 - 1, seen.y * 2 - 1, 0});
  }
}

TEST_F(View, KnowsWhatItSees) {
  camera.orthographicSize = 5;
  EXPECT_TRUE(camera.Sees({{0, 0, 0}, {1, 1, 1}}));
  // The view ends at x = 10. This box has its centre outside but reaches the edge, which is
  // enough.
  EXPECT_TRUE(camera.Sees({{10.5f, 0, 0}, {1, 1, 1}}));
  EXPECT_FALSE(camera.Sees({{12, 0, 0}, {1, 1, 1}}));
  // Straight ahead in x and y, but behind the camera.
  EXPECT_FALSE(camera.Sees({{0, 0, -20}, {1, 1, 1}}));
}

TEST_F(View, RaysHitTheNearestColliderOfTheirLayers) {
  // Created before the nearer one, so a result in the order of creation would fail the
  // expectations below.
  BoxCollider& far = Box("far", {0, 0, 20});
  BoxCollider& near = Box("near", {0, 0, 10}, 3);
  SphereCollider& ball = SceneObject::Create("ball").Add<SphereCollider>();
  ball.Place().SetLocalPosition({0, 0.5f, 30});
  ball.Place().SetLocalScale({2, 2, 2});

  const Ray ray = camera.ScreenRay({500, 250});
  EXPECT_EQ(Raycast(ray)->collider, &near);
  // The mask has one bit for each layer. With bit 3 cleared the nearer box is ignored and the ray
  // goes on to the next one.
  EXPECT_EQ(Raycast(ray, 1000, ~(1u << 3))->collider, &far);
  EXPECT_FALSE(Raycast(ray, 5));
  // Three colliders lie on the ray but there is room for two. The call returns how many it has
  // written, the nearest first, and the ball is left out.
  std::array<RaycastHit, 2> room;
  EXPECT_EQ(RaycastAll(ray, room), 2u);
  EXPECT_EQ(room[1].collider, &far);
  EXPECT_EQ(RaycastAll(ray).size(), 3u);

  near.Place().SetLocalEulerAngles({0, 0, 45});
  near.size = {10, 1, 1};
  // The box is 10 long and turned by 45 degrees, so it lies along the diagonal. The point (3, 3)
  // is about 4.2 from its centre, inside half its length of 5; unturned, the box would be only 0.5
  // high there.
  EXPECT_TRUE(Raycast({{3, 3, 0}, {0, 0, 1}}));
  near.SetEnabled(false);
  EXPECT_FALSE(Raycast({{3, 3, 0}, {0, 0, 1}}));
}

TEST_F(View, TellsAColliderOfATouchInOrder) {
  // Sits on the same object as the collider and writes down the notices in the order of their
  // arrival.
  struct Listener : Component, PointerListener {
    std::vector<std::string> notices;
    void OnPointerPress(Vector2) override { notices.push_back("press"); }
    void OnPointerHold(Vector2) override { notices.push_back("hold"); }
    void OnPointerTap(Vector2) override { notices.push_back("tap"); }
    void OnPointerRelease() override { notices.push_back("release"); }
    void OnPointerHover() override { notices.push_back("hover"); }
  };
  auto& notices = Box("button", {0, 0, 0}).Object().Add<Listener>().notices;
  const Vector2 on(500, 250);
  const Vector2 off(100, 100);

  InputQueue::TouchDown(0, on);
  InputQueue::TouchUp(0, on);
  Step(0.1f);
  Step(0.1f);
  // Both events were queued before one frame, yet they are spread over two: "press", "hold" and
  // "hover" come from the first, the rest from the second. A tap is told before the release.
  EXPECT_THAT(std::exchange(notices, {}), ElementsAre("press", "hold", "hover", "tap", "release", "hover"));

  InputQueue::TouchDown(0, on);
  Step(0.1f);
  InputQueue::TouchMove(0, off);
  Step(0.1f);
  InputQueue::TouchUp(0, off);
  Step(0.1f);
  // A finger that slides off still holds the collider but no longer hovers over it. Lifted
  // elsewhere, it gives a release without a tap.
  EXPECT_THAT(std::exchange(notices, {}), ElementsAre("press", "hold", "hover", "hold", "release"));

  InputQueue::TouchDown(0, on);
  Step(0.1f);
  InputQueue::ReleaseTouches();
  Step(0.1f);
  // Touches taken away by the program end with a release, but they don't count as a tap even on
  // the collider itself.
  EXPECT_THAT(std::exchange(notices, {}), ElementsAre("press", "hold", "hover", "release", "hover"));

  // No layer is left for touches, so even the press is missing.
  camera.tapLayers = 0;
  InputQueue::TouchDown(0, on);
  Step(0.1f);
  EXPECT_THAT(notices, ElementsAre());
}

TEST_F(View, SteadyTapsHitWhatTheViewBringsUnderThem) {
  struct Listener : Component, PointerListener {
    int taps = 0;
    void OnPointerTap(Vector2) override { ++taps; }
  };
  const auto tap = [] {
    InputQueue::TouchDown(0, {500, 250});
    Step(0.1f);
    InputQueue::TouchUp(0, {500, 250});
    Step(0.1f);
  };
  const Listener& house = Box("house", {0, 0, 0}).Object().Add<Listener>();
  const Listener& mill = Box("mill", {5, 0, 0}).Object().Add<Listener>();
  // Lies at z = -2, between the camera and the mill, and therefore takes the touch that would
  // otherwise reach the mill.
  SceneObject& bubble = Box("bubble", {5, 0, -2}).Object();
  tap();
  camera.Place().SetLocalPosition({5, 0, -10});
  // The same point on the screen now shows the bubble, which has no listener, so nobody counts
  // this one.
  tap();
  bubble.SetActive(false);  // that tap has taken it away
  tap();
  EXPECT_EQ(mill.taps, 0) << "the second tap of two was meant for the bubble, too";
  // A short pause separates the next tap from the quick series. Without it the mill would still be
  // spared, as the expectation above shows.
  Step(0.2f);
  tap();
  EXPECT_EQ(mill.taps, 1);
  camera.Place().SetLocalPosition({0, 0, -10});
  // Follows at once after the mill's tap but still counts, because the camera has brought another
  // target under the finger. Speed alone doesn't discard a tap.
  tap();
  EXPECT_EQ(house.taps, 2);
}

TEST_F(View, FingersThatMoveTheViewTapNothingAndARestingOneDisturbsNobody) {
  struct Listener : Component, PointerListener {
    int taps = 0;
    void OnPointerTap(Vector2) override { ++taps; }
  };
  const Listener& house = Box("house", {0, 0, 0}).Object().Add<Listener>();
  const Listener& mill = Box("mill", {5, 0, 0}).Object().Add<Listener>();
  const Vector2 onHouse(500, 250);
  // Computed by the camera, so the point stays on the mill whatever size of view is the default.
  const Vector2 onMill(camera.WorldToScreen({5, 0, 0}));
  const Vector2 ground(100, 100);
  // Each case gives two fingers, how far the first is dragged, and the taps that the house and the
  // mill should gain from it.
  const struct {
    const char* what;
    Vector2 first, second;
    Vector2 moved;  // how far the first finger goes while both are down
    int houseTaps, millTaps;
  } cases[] = {{"a thumb rests on the ground", ground, onHouse, {0, 0}, 1, 0},
               {"the second finger of a pinch lies on the ground", onHouse, ground, {0, 0}, 0, 0},
               {"its first one pulls", ground, onHouse, {-60, 0}, 0, 0},
               {"two thumbs tap", onHouse, onMill, {0, 0}, 1, 1}};
  for (const auto& [what, first, second, moved, houseTaps, millTaps] : cases) {
    // The listeners live through all the cases, so each one is judged by what it adds.
    const int before[] = {house.taps, mill.taps};
    InputQueue::Clear();
    // The first finger is down for a full frame before the second arrives, and it is lifted last.
    // The order tells a resting thumb from the first finger of a pinch.
    InputQueue::TouchDown(1, first);
    Step(0.1f);
    InputQueue::TouchDown(2, second);
    Step(0.1f);
    InputQueue::TouchMove(1, first + moved);
    Step(0.1f);
    InputQueue::TouchUp(2, second);
    Step(0.1f);
    InputQueue::TouchUp(1, first + moved);
    Step(0.1f);
    EXPECT_EQ(house.taps - before[0], houseTaps) << what;
    EXPECT_EQ(mill.taps - before[1], millTaps) << what;
  }
}

TEST_F(View, TriggersNoticeABodyOnceWhenItComesIn) {
  struct Door : Component, TriggerListener {
    int entries = 0;
    void OnTriggerEntered(Collider&) override { ++entries; }
  };
  BoxCollider& door = Box("door", {0, 0, 0});
  door.isTrigger = true;
  const Door& notices = door.Object().Add<Door>();
  BoxCollider& body = Box("body", {5, 0, 0});
  body.isBody = true;
  // Outside, in, still in, out, in again: the steps to 0.5 and to 0 are the two entries. Staying
  // inside at 0.2 adds none.
  for (const float x : {5.0f, 0.5f, 0.2f, 5.0f, 0.0f}) {
    body.Place().SetLocalPosition({x, 0, 0});
    Step(0.1f);
  }
  EXPECT_EQ(notices.entries, 2);

  // A volume that is taken away and put back notices who stands in it.
  door.Object().SetActive(false);
  door.Object().SetActive(true);
  Step(0.1f);
  EXPECT_EQ(notices.entries, 3);
}

TEST(Input, ShowsEveryTouchGoingDownAndUp) {
  InputQueue::Clear();
  InputQueue::TouchDown(7, {10, 10});
  InputQueue::TouchMove(7, {12, 10});
  InputQueue::TouchMove(7, {15, 10});
  InputQueue::TouchUp(7, {15, 11});
  InputQueue::KeyUp(Key::Back);
  InputQueue::Type("né");
  Step(0.1f);
  // The finger is down and up before the first frame, but each phase gets a frame of its own, so a
  // quick tap can't be missed by code that looks once a frame.
  EXPECT_EQ(Input::FindTouch(7)->phase, Touch::Phase::Began);
  EXPECT_TRUE(Input::IsReleased(Key::Back));
  EXPECT_EQ(Input::TypedText(), "né");
  Step(0.1f);
  EXPECT_EQ(Input::FindTouch(7)->phase, Touch::Phase::Ended);
  // The moves queued behind the press wait for the second frame and are summed up there: from (10,
  // 10) to (15, 11).
  EXPECT_EQ(Input::FindTouch(7)->delta, Vector2(5, 1));
  EXPECT_FALSE(Input::IsReleased(Key::Back));
  Step(0.1f);
  EXPECT_TRUE(Input::Touches().empty());
  // The touch is gone, but the pointer stays where it was last seen.
  EXPECT_EQ(Input::PointerPosition(), Vector2(15, 11));
}

TEST(Input, TapsThatHadToWaitForTooLongAreDropped) {
  InputQueue::Clear();
  for (int tap = 0; tap < 5; ++tap) {
    InputQueue::TouchDown(0, {10, 10});
    InputQueue::TouchUp(0, {10, 10});
  }
  InputQueue::TouchDown(0, {20, 20});  // still there
  int taps = 0;
  // Even if no tap were dropped, five of them at two frames each would fit, with the last press
  // behind them. The count therefore shows what was dropped and not what is still waiting.
  for (int frame = 0; frame < 12; ++frame) {
    Step(0.2f);
    // True in the one frame of a tap in which the finger has just been lifted, so the sum is the
    // number of taps shown.
    taps += Input::FindTouch(0) && !Input::FindTouch(0)->IsDown();
  }
  EXPECT_EQ(taps, 2);
  ASSERT_TRUE(Input::FindTouch(0));
  EXPECT_EQ(Input::FindTouch(0)->position, Vector2(20, 20));
  // The last finger is still down and would otherwise reach the next test.
  InputQueue::Clear();
}

TEST(Gestures, ALongFrameMakesNoLongPress) {
  InputQueue::Clear();
  SceneObject& object = SceneObject::Create("gestures");
  int taps = 0;
  object.Add<GestureRecognizer>().onSimpleTap.Add([&taps](const Gesture&) { ++taps; });
  const auto press = [](int frames, double seconds) {
    InputQueue::TouchDown(0, {10, 10});
    for (int frame = 0; frame < frames; ++frame) {
      // The frame's own time is capped at 0.25 s while the second argument carries the full
      // duration.
      Step(std::min(0.25f, static_cast<float>(seconds)), seconds);
    }
    InputQueue::TouchUp(0, {10, 10});
    Step(0.1f);
  };
  // Two frames of 3 s each, but they count for 0.25 s apiece. The press therefore stays a simple
  // tap although 6 s have passed.
  press(2, 3);
  EXPECT_EQ(taps, 1);
  // The same gesture over 15 ordinary frames makes 1.5 s, which is a long press and adds no tap.
  press(15, 0.1);
  EXPECT_EQ(taps, 1) << "that was one";
  InputQueue::TouchDown(0, {10, 10});
  InputQueue::ReleaseTouches();
  Step(0.1f);
  Step(0.1f);
  EXPECT_EQ(taps, 1) << "nobody has lifted the finger";
  // There is no fixture to clean up, and the recognizer's callback refers to the local counter.
  UnloadScene();
}
