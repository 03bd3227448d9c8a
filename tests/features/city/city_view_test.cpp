// What the player's fingers do to the city: its camera, and the objects that are touched.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/frame.h"
#include "engine/input/input.h"
#include "engine/physics/collider.h"
#include "engine/scene/transform.h"
#include "engine/screen.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "game/features/city/city_camera.h"
#include "game/features/city/interactive_trigger.h"
#include "support/scene_test.h"

using engine::InputQueue;
using engine::Step;
using engine::Vector2;
using engine::Vector3;
using testing::ElementsAre;

namespace {

// The view is 1600 by 800 pixels with an orthographic half height of 4, so 8 units fill 800 pixels
// and one unit is 100 pixels. The positions expected by the tests below rest on that ratio.
class CityView : public SceneTest {
 protected:
  CityView() {
    engine::Screen::SetSize(1600, 800);
    engine::SceneObject& root = engine::SceneObject::Create("city_root");
    engine::SceneObject& eye = engine::SceneObject::Create("camera");
    eye.Place().SetParent(&root.Place());
    eye.Place().SetLocalPosition({0, 0, -10});
    eye.Add<engine::Camera>().orthographicSize = 4;
    camera = &root.Add<CityCamera>();
  }

  // Runs before the scene of the base class is torn down, and also after tests that did not call
  // FollowTheScreen.
  ~CityView() override { GestureManager::Instance().Release(); }

  /// From now on the camera hears what fingers and the mouse do.
  void FollowTheScreen() {
    // The manager is set up before it takes a listener. Tests that skip this method call the
    // camera's handlers directly and need no input queue.
    GestureManager::Instance().Initialize(nullptr);
    GestureManager::Instance().AddListener(camera);
  }
  Vector2 Eye() const { return Vector2(camera->EngineCamera()->Place().Position()); }
  // Hands one gesture straight to the camera, with the movement taken as to minus from. The camera
  // moves within the call, so Eye can be read without a Step.
  void Drag(GesturePhase phase, Vector3 from, Vector3 to) { camera->OnDrag({phase, to, from, to - from}); }

  // Belongs to the scene object that the constructor added it to; the fixture does not delete it.
  CityCamera* camera;
};

}  // namespace

TEST_F(CityView, ADragMovesTheGroundWithTheFingerAndGlidesOut) {
  Drag(GesturePhase::Started, {800, 400, 0}, {800, 400, 0});
  // The finger goes 100 pixels to the left and the camera one unit to the right, which keeps the
  // ground under the finger.
  Drag(GesturePhase::Updated, {800, 400, 0}, {700, 400, 0});
  EXPECT_NEAR(Eye().x, 1, 1e-3);  // 100 pixels are one unit
  Drag(GesturePhase::Ended, {700, 400, 0}, {700, 400, 0});
  EXPECT_EQ(camera->State(), CityCamera::CameraState::Sliding);
  Step(1 / 60.0f);
  EXPECT_GT(Eye().x, 1);
  // Four seconds of frames, enough for the glide to run out and the camera to report itself idle.
  for (int i = 0; i < 240; ++i) {
    Step(1 / 60.0f);
  }
  EXPECT_TRUE(camera->IsCameraIdle());
  // A camera that is not interactive ignores the same drag that moved it by a unit above.
  camera->SetInteractiveState(false);
  const Vector2 rest = Eye();
  Drag(GesturePhase::Updated, {800, 400, 0}, {700, 400, 0});
  EXPECT_EQ(Eye(), rest);
}

TEST_F(CityView, StaysWithinTheCity) {
  // Half the view is 8 by 4 units, so a limit of 92 shows ground up to 92 + 8 = 100, and -46 shows
  // it down to -46 - 4 = -50. The depth passes through unchanged.
  EXPECT_EQ(camera->GetCorrectPos({500, -500, -10}), Vector3(92, -46, -10));
  engine::Transform& eye = camera->EngineCamera()->Place();
  // At 800 pixels the half width is 4 and the limit 96; at 1600 it is 8 and the limit 92. The
  // first round leaves the camera at 96, so the second one proves that a single frame after the
  // widening pulls it back to 92 or less.
  for (const auto& [width, farthest] : {std::pair(800, 96.f), std::pair(1600, 92.f)}) {
    engine::Screen::SetSize(width, 800);  // the window is tiled, and gets its old size again
    Step(0.02f);
    EXPECT_FLOAT_EQ(camera->CorrectTargetPosition({500, -500, -10}).x, farthest);
    EXPECT_LE(eye.Position().x, farthest);
    eye.SetPosition({farthest, 0, -10});
  }
  // A view of 16 units cannot fit into 10, so the camera is centred at 0 whatever x was asked for.
  camera->boundary = {10, 100};  // narrower than the view
  EXPECT_EQ(camera->GetCorrectPos({3, 0, -10}).x, 0);
}

TEST_F(CityView, ComesBackWithTheFingersFromBeyondTheEdge) {
  engine::Transform& eye = camera->EngineCamera()->Place();
  // The limit for y is 50 - 4 = 46, so the camera starts 3 units outside.
  eye.SetPosition({0, 49, -10});  // a menu needed room there
  Drag(GesturePhase::Started, {800, 400, 0}, {800, 400, 0});
  // Each drag starts at 400 again and moves the camera from where it is: 49 - 1 = 48, then no
  // movement, then 48 - 4 = 44, then 44 + 3 = 47, which is held at 46. Outside the limit the view
  // follows the finger inwards without a jump; once inside, the limit counts again.
  for (const auto& [y, height] : {std::pair(500.f, 48.f), {400.f, 48.f}, {800.f, 44.f}, {100.f, 46.f}}) {
    Drag(GesturePhase::Updated, {800, 400, 0}, {800, y, 0});
    EXPECT_NEAR(Eye().y, height, 1e-3) << y;
  }
  eye.SetPosition({0, 49, -10});
  // The start of a pinch must not snap the view back to 46 either.
  camera->OnPinch({GesturePhase::Started, {800, 400, 0}, 60});
  EXPECT_NEAR(Eye().y, 49, 1e-3);
}

TEST_F(CityView, APinchZoomsAroundTheFingersAndSpringsBack) {
  // Away from the centre on purpose: a zoom around the middle of the screen would shift the ground
  // under this point and fail the distance check.
  const Vector3 fingers(400, 600, 0);
  const Vector3 ground = camera->GetWorldHitPoint(fingers);
  camera->OnPinch({GesturePhase::Started, fingers, 60});
  EXPECT_LT(camera->Size(), 4);
  EXPECT_LT(glm::distance(camera->GetWorldHitPoint(fingers), ground), 1e-3f);
  // A huge spread is held at a size of 3, which lies beyond the resting range; after the end of
  // the pinch the size springs back within a second.
  camera->OnPinch({GesturePhase::Updated, fingers, 5000});
  EXPECT_FLOAT_EQ(camera->Size(), 3);  // the smallest size and its buffer
  camera->OnPinch({GesturePhase::Ended, fingers, 0});
  for (int i = 0; i < 60; ++i) {
    Step(1 / 60.0f);
  }
  EXPECT_GT(camera->Size(), 3.5f);
  EXPECT_LT(camera->Size(), 4.01f);
}

TEST_F(CityView, APinchThatIsSwitchedOffLeavesTheViewToDrags) {
  const Vector3 fingers(400, 600, 0);
  camera->OnPinch({GesturePhase::Started, fingers, 60});
  // The pinch is switched off between its start and its end, so the end reaches a camera that does
  // not take pinches. The drag that follows must still move the view, which it would not if the
  // pinch were left open.
  camera->SetEnablePinch(false);
  camera->OnPinch({GesturePhase::Ended, fingers, 0});
  camera->SetEnablePinch(true);
  const Vector2 rest = Eye();
  Drag(GesturePhase::Updated, {800, 400, 0}, {700, 400, 0});
  EXPECT_NE(Eye(), rest);
}

TEST_F(CityView, ANotchOfTheWheelIsAnEighthOfTheWayAndItEndsThere) {
  FollowTheScreen();
  InputQueue::MouseMove({400, 600});
  const float way = camera->maxSize - camera->minSize;
  // Scrolls by one entry per frame, starting from size 5, and gives the share of the whole zoom
  // range that was covered. Zooming in is positive. The two extra frames let a movement that is
  // still under way finish.
  const auto turn = [&](std::initializer_list<float> frames) {
    camera->SetSize(5);
    for (const float notches : frames) {
      InputQueue::Scroll(notches);
      Step(1 / 30.0f);
    }
    Step(1 / 30.0f);
    Step(1 / 30.0f);
    return (5 - camera->Size()) / way;
  };
  // The share must not depend on the resolution. The width is twice the height both times, so the
  // shape of the view stays the same.
  for (const int height : {720, 2160}) {
    engine::Screen::SetSize(height * 2, height);
    EXPECT_NEAR(turn({1}), 0.12f, 1e-4f);
    // The pause between the notches makes them two full steps, 2 times 0.12. Three notches in
    // adjoining frames count as one stroke below and give 0.24 instead of 0.36, and a jump of 2 in
    // one frame counts as one notch.
    EXPECT_NEAR(turn({-1, 0, -1}), -0.24f, 1e-4f);
    EXPECT_NEAR(turn({1, 1, 1}), 0.24f, 1e-4f) << "a touchpad's stroke";
    EXPECT_NEAR(turn({2}), 0.12f, 1e-4f);
    EXPECT_NEAR(turn({0.25f, 0.5f, 0.25f}), 0.12f, 1e-4f) << "a notch of a fine wheel";
    EXPECT_GT(turn({0.6f, 0.6f, 0.6f}), turn({0.5f, 0.5f, 0.5f})) << "a faster finger";
  }
  // Far more than the range holds: the size must stop exactly at the maximum, with nothing left to
  // spring back.
  turn({-9, -9});
  EXPECT_EQ(camera->Size(), camera->maxSize);
  EXPECT_FALSE(camera->IsSpringingBack());
}

TEST_F(CityView, WhatAMouseHasPutInPlaceStaysThere) {
  FollowTheScreen();
  // Drags by the given pixels, one entry per frame, lets go, and returns how far the view still
  // travels in the next two seconds. The place is noted before the release, so the drag itself is
  // not counted.
  const auto glide = [&](int finger, std::initializer_list<float> steps) {
    Vector2 place(800, 400);
    InputQueue::TouchDown(finger, place);
    Step(1 / 30.0f);
    for (const float step : steps) {
      place.x += step;
      InputQueue::TouchMove(finger, place);
      Step(1 / 30.0f);
    }
    const Vector2 dropped = Eye();
    InputQueue::TouchUp(finger, place);
    for (int i = 0; i < 60; ++i) {
      Step(1 / 30.0f);
    }
    return std::abs(Eye().x - dropped.x);
  };
  constexpr int Mouse = 0, Finger = 1;
  InputQueue::MouseMove({800, 400});
  const float fling = glide(Finger, {40, 40});
  EXPECT_GT(fling, 0.5f);
  // Four frames of rest do not take the fling from a finger, while the same rest with the mouse
  // leaves exactly no glide.
  EXPECT_FLOAT_EQ(glide(Finger, {40, 40, 0, 0, 0, 0}), fling);
  EXPECT_FLOAT_EQ(glide(Mouse, {40, 40}), fling);
  EXPECT_EQ(glide(Mouse, {40, 40, 0, 0, 0, 0}), 0);
  EXPECT_LT(glide(Mouse, {40, 40, 0, 0, 0, 0, 0, 0, 0, 40}), fling / 6) << "it slips while the hand lets go";
}

TEST_F(CityView, APressOfAMouseOnlyStopsAViewThatGlides) {
  struct : GestureListener {
    int clicks = 0;
    void OnClick(const TapGesture&) override { ++clicks; }
  } city;
  FollowTheScreen();
  GestureManager::Instance().AddListener(&city);
  const Vector2 place(800, 400);
  InputQueue::MouseMove(place);
  constexpr int Mouse = 0, Finger = 1;
  const auto wait = [](int frames) {
    for (int i = 0; i < frames; ++i) {
      Step(1 / 30.0f);
    }
  };
  // Leaves the view gliding for the given number of frames after an 80 pixel drag, then clears the
  // count so that just the clicks made afterwards are seen.
  const auto fling = [&](float from, int frames) {
    camera->EngineCamera()->Place().SetPosition({from, 0, -10});
    InputQueue::TouchDown(Mouse, place);
    for (const float way : {0, 40, 80}) {
      InputQueue::TouchMove(Mouse, place - Vector2(way, 0));
      wait(1);
    }
    InputQueue::TouchUp(Mouse, place - Vector2(80, 0));
    wait(frames);
    city.clicks = 0;
  };
  // Holds a press for five frames and returns how far the view moved from the press until a frame
  // after the release.
  const auto wayOfClick = [&](int touch) {
    const Vector2 before = Eye();
    InputQueue::TouchDown(touch, place);
    wait(5);
    InputQueue::TouchUp(touch, place);
    wait(1);
    return glm::distance(Eye(), before);
  };
  fling(0, 2);
  EXPECT_EQ(wayOfClick(Mouse), 0);
  EXPECT_EQ(city.clicks, 0) << "it was only to stop";
  wayOfClick(Mouse);
  EXPECT_EQ(city.clicks, 1);

  fling(0, 2);
  // A finger's tap during a glide is the opposite case: the view runs on and the click counts.
  EXPECT_GT(wayOfClick(Finger), 0.1f);
  EXPECT_EQ(city.clicks, 1);

  const float edge = camera->GetCorrectPos({500, 0, -10}).x;
  // The 80 pixels are 0.8 units, so from 0.9 before the edge the glide soon hits it. The view then
  // stands still though the camera is not idle yet, and the click must count.
  fling(edge - 0.9f, 3);
  EXPECT_EQ(Eye().x, edge);
  EXPECT_FALSE(camera->IsCameraIdle());
  wayOfClick(Mouse);
  EXPECT_EQ(city.clicks, 1) << "nothing moved any more";

  fling(0, 2);
  InputQueue::TouchDown(Mouse, place);
  wait(5);
  const float caught = Eye().x;
  InputQueue::TouchMove(Mouse, place - Vector2(100, 0));
  wait(1);
  EXPECT_NEAR(Eye().x, caught + 1, 1e-3f) << "the same press drags on";
  InputQueue::TouchUp(Mouse, place);
  wait(1);
}

TEST_F(CityView, LooksAtAPlaceOnRequest) {
  camera->LookAt({20, 5, 0});
  EXPECT_TRUE(camera->isBusy);
  // Three quarters of a second is enough to arrive and clear the busy flag.
  for (int i = 0; i < 45; ++i) {
    Step(1 / 60.0f);
  }
  EXPECT_FALSE(camera->isBusy);
  EXPECT_LT(glm::distance(Eye(), Vector2(20, 5)), 1e-2f);
}

TEST_F(CityView, ATouchOnAnObjectIsATapOrADrag) {
  // Writes the calls down in order, so that the tests can compare whole sequences.
  struct Receiver : Managed, IInteractiveableReceiver {
    std::vector<std::string> calls;
    void OnClick(engine::SceneObject&) override { calls.push_back("click"); }
    void OnDrag(engine::SceneObject&, Vector3 delta) override {
      calls.push_back("drag " + std::to_string(int(delta.x)));
    }
    void OnHover(engine::SceneObject&) override {}
    void OnMouseDown(engine::SceneObject&) override { calls.push_back("down"); }
    void RegisterObject(engine::SceneObject& go) override { calls.push_back("registered " + go.Name()); }
  };
  auto receiver = std::make_shared<Receiver>();
  engine::SceneObject& house = engine::SceneObject::Create("house");
  // Three units are 300 pixels, so the house covers x from 650 to 950 around the middle of the
  // screen.
  house.Add<engine::BoxCollider>().size = {3, 3, 1};
  house.Add<InteractiveTrigger>().SetReceiver(*receiver);

  const Vector2 on(800, 400);
  // Press and release are queued in the same frame; both must still arrive, in this order.
  InputQueue::TouchDown(0, on);
  InputQueue::TouchUp(0, on);
  Step(0.02f);
  Step(0.02f);
  EXPECT_THAT(std::exchange(receiver->calls, {}), ElementsAre("registered house", "down", "click"));

  InputQueue::TouchDown(0, on);
  Step(0.02f);
  InputQueue::TouchMove(0, on + Vector2(50, 0));
  Step(0.02f);
  InputQueue::TouchUp(0, on + Vector2(50, 0));
  Step(0.02f);
  EXPECT_THAT(std::exchange(receiver->calls, {}), ElementsAre("down", "drag 50"));

  // A mouse slips while it clicks, within a frame or over several. What moves the view is no click.
  engine::Screen::SetDpi(92);
  InputQueue::MouseMove(on);
  // Three pixels inside the right border of the house. A slip of 8 pixels ends 5 pixels outside it
  // and is still a click.
  const Vector2 edge = on + Vector2(147, 0);
  // The ways are offsets from the press, not steps. A slip of 9 pixels over three frames is a
  // click, 10 over five is not, and 30 pixels and back is none although it ends where it began.
  for (const auto& [press, ways, clicks] : {std::tuple(on, std::vector{0, 8}, 1),
                                            {on, {3, 6, 9}, 1},
                                            {on, {2, 4, 6, 8, 10}, 0},
                                            {on, {30, 0}, 0},
                                            {edge, {8}, 1}}) {
    InputQueue::TouchDown(0, press);
    Step(0.02f);
    for (const int way : ways) {
      InputQueue::TouchMove(0, press + Vector2(way, 0));
      Step(0.02f);
    }
    InputQueue::TouchUp(0, press + Vector2(ways.back(), 0));
    Step(0.02f);
    EXPECT_EQ(std::ranges::count(std::exchange(receiver->calls, {}), "click"), clicks) << ways.back();
  }
  engine::Screen::SetDpi(160);

  engine::SceneObject& window = engine::SceneObject::CreateRect("window");
  window.Add<engine::Canvas>();
  window.Add<engine::TouchRaycaster>();
  engine::SceneObject::CreateRect("button", &window.Place()).Add<engine::Image>();
  InputQueue::TouchDown(0, on);
  Step(0.02f);
  // The window is gone before the release, so what lay under the finger has to be remembered from
  // the press. The house hears the press but gets no click.
  window.SetActive(false);
  InputQueue::TouchUp(0, on);
  Step(0.02f);
  EXPECT_THAT(std::exchange(receiver->calls, {}), ElementsAre("down")) << "the tap was meant for the window";

  receiver = nullptr;
  house.Send("SimulateClick");  // nobody is there any more
}
