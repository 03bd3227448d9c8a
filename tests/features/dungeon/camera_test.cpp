// The dungeon's camera: shaking, following and zooming at once.
#include "game/features/dungeon/exploration/beast_dungeon_camera.h"

#include <gtest/gtest.h>

#include "engine/frame.h"
#include "engine/screen.h"

namespace {

using engine::SceneObject;
using engine::Vector3;

// Builds a scene with a camera and a leader to follow, and moves it on by engine::Step with frame
// times of its own choosing. Tests give the camera a goal and compare the point it looks at, frame
// by frame or at the end. The constructor takes one step so that the camera has settled before a
// test begins.
class DungeonCamera : public testing::Test {
 protected:
  DungeonCamera() {
    engine::Screen::SetSize(1280, 720);
    lens.orthographic = false;
    object.Place().SetPosition({0, 50, -50});
    object.Place().SetRotation(engine::LookRotation(Vector3(0, -1, 1)));
    camera.spherical = {100, 180, 45};
    camera.updateCameraPosition = true;
    camera.SetFollowTarget(&leader.Place());
    engine::Step(0.02f);
  }
  ~DungeonCamera() override { engine::UnloadScene(); }

  // The order of these members matters: both components are added to this object while the fixture
  // is being initialised.
  SceneObject& object = SceneObject::Create("p_camera");
  engine::Camera& lens = object.Add<engine::Camera>();
  BeastDungeonCamera& camera = object.Add<BeastDungeonCamera>();
  SceneObject& leader = SceneObject::Create("leader");
};

TEST_F(DungeonCamera, GlidesToAFightAndBack) {
  const auto glides = [this](Vector3 goal) {
    for (int frame = 0; frame < 12; ++frame) {
      const Vector3 before = camera.GetLookAtPosition();
      engine::Step(0.02f);
      // The room is about 36 away and the 12 frames last 0.24 s, so an even glide makes 3 per
      // frame. A limit of 5 allows that but no jump.
      EXPECT_LT(glm::length(camera.GetLookAtPosition() - before), 5) << frame;
    }
    EXPECT_LT(glm::length(camera.GetLookAtPosition() - goal), 0.1f);
  };
  const Vector3 room(30, 0, 20);
  camera.LockCamera(room);
  camera.SetRadius(80);
  glides(room);
  leader.Place().SetPosition({10, 0, 0});  // it has moved meanwhile
  camera.UnlockCamera();
  camera.SetRadius(100);
  glides({10, 0, 0});
}

TEST_F(DungeonCamera, ArrivesAlsoInASinglePicture) {
  const Vector3 room(30, 0, 20);
  camera.SetFollowTarget(nullptr);
  camera.FocusOn(room, 0.2f);
  // One frame of 0.3 s is longer than the whole move of 0.2 s, so the camera must stop at the goal
  // and not shoot past it.
  engine::Step(0.3f);
  EXPECT_LT(glm::length(camera.GetLookAtPosition() - room), 0.1f);
}

TEST_F(DungeonCamera, TakesBackOnlyTheShakingWhenItHasMovedOnMeanwhile) {
  camera.Shake(0.2f, 0.2f, 1);  // by the blow that ends a fight
  camera.SetRadius(150);
  for (int frame = 0; frame < 20; ++frame) {
    leader.Place().SetPosition({static_cast<float>(frame), 0, 0});
    engine::Step(0.02f);
    // The leader moves 1 per frame. A camera put back to where the shaking began would soon be
    // more than 3 behind.
    EXPECT_LT(glm::length(camera.GetLookAtPosition() - leader.Place().Position()), 3) << frame;
  }
  EXPECT_NEAR(glm::length(object.Place().Position() - camera.GetLookAtPosition()), 150, 0.01f);
}

}  // namespace
