// The dungeon's camera: shaking, following and zooming at once.
#include "game/features/dungeon/exploration/beast_dungeon_camera.h"

#include <gtest/gtest.h>

#include "engine/frame.h"
#include "engine/screen.h"

namespace {

using engine::SceneObject;
using engine::Vector3;

TEST(DungeonCamera, TakesBackOnlyTheShakingWhenItHasMovedOnMeanwhile) {
  engine::Screen::SetSize(1280, 720);
  SceneObject& object = SceneObject::Create("p_camera");
  object.Add<engine::Camera>().orthographic = false;
  auto& camera = object.Add<BeastDungeonCamera>();
  object.Place().SetPosition({0, 50, -50});
  object.Place().SetRotation(engine::LookRotation(Vector3(0, -1, 1)));
  camera.spherical = {100, 180, 45};
  camera.updateCameraPosition = true;
  SceneObject& leader = SceneObject::Create("leader");
  camera.SetFollowTarget(&leader.Place());
  engine::Step(0.02f);

  camera.Shake(0.2f, 0.2f, 1);  // by the blow that ends a fight
  camera.SetRadius(150);
  for (int frame = 0; frame < 20; ++frame) {
    leader.Place().SetPosition({static_cast<float>(frame), 0, 0});
    engine::Step(0.02f);
    EXPECT_LT(glm::length(camera.GetLookAtPosition() - leader.Place().Position()), 3) << frame;
  }
  EXPECT_NEAR(glm::length(object.Place().Position() - camera.GetLookAtPosition()), 150, 0.01f);
  engine::UnloadScene();
}

}  // namespace
