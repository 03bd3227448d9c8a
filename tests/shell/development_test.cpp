// What helps developers, and the small behaviours that scenes carry.
#include "data/db/user_info.h"
#include "engine/camera/camera.h"
#include "game/shell/camera_facing_billboard.h"
#include "game/shell/development/null_reference_component.h"
#include "sdk/pl_internal.h"
#include "support/game_fixture.h"
#include "util/skeleton/share_skeleton.h"

namespace {

// Skipping in SetUp keeps the body of a test from running, so the tests on this fixture need a
// development build. They start a scene, run frames until something shows up, and then read the
// scene or the log. The billboard's test needs no game and stands outside the fixture.
class DevelopmentTest : public GameTest {
 protected:
  void SetUp() override {
    if (!engine::Application::IsDevelopmentBuild()) {
      GTEST_SKIP() << "a release has none of this";
    }
  }
};

TEST_F(DevelopmentTest, ASingleSceneShowsItsWindowAndLogsIn) {
  StartGame("Scene/DevSingleScene");
  EXPECT_TRUE(engine::FindActive("hint"));
  // The window is expected right after the start, but the login takes its time, so the row of user
  // 5001 is waited for.
  EXPECT_TRUE(RunUntil([] { return DBRefer::UserInfoDatabase().FindCell(5001) != nullptr; }));
}

TEST_F(DevelopmentTest, ArmourTakesOverTheSkeletonOfABeast) {
  StartGame("Scene/SharedSkeleton");
  ASSERT_TRUE(RunUntil([] { return static_cast<bool>(engine::FindActive("armour")); }));
  const Ref<engine::SceneObject> armour = engine::FindActive("armour");
  const Ref<engine::SceneObject> beast = engine::FindActive("figure");
  const auto& mesh = *armour->GetInChildren<engine::SkinnedMeshRenderer>();
  const engine::Bounds body = beast->GetInChildren<engine::SkinnedMeshRenderer>()->WorldBounds();
  // The body's bounds were copied once, while this reads the armour's anew at each call. That is
  // how the same lambda gives more than 3 before the binding and less than 1 after it.
  const auto offset = [&] { return std::abs(mesh.WorldBounds().center.x - body.center.x); };
  EXPECT_GT(offset(), 3);
  armour->Get<CharacterCustomization>()->BindSkeleton(&beast->Place());
  EXPECT_LT(offset(), 1);
  EXPECT_EQ(log.Count("template \"") + log.Count("share skeleton"), 0);
}

TEST_F(DevelopmentTest, EveryFigureOfTheCastIsReadWithoutComplaint) {
  StartGame("Scene/Cast");
  ASSERT_TRUE(RunUntil([] { return static_cast<bool>(engine::FindActive("field")); }));
  // A scene without figures would log no complaints either, so the number of children shows first
  // that the cast is there.
  EXPECT_GT(engine::FindActive("field")->Place().ChildCount(), 50u);
  EXPECT_EQ(log.Count("the model") + log.Count("template \"") + log.Count("share skeleton"), 0);
}

TEST_F(DevelopmentTest, EachDeepLinkReachesTheSwitches) {
  ASSERT_TRUE(StartAndArrive());
  // Two different addresses, so that the log line of the first link can't pass for that of the
  // second.
  for (const char* address : {"10.0.0.1", "10.0.0.2"}) {
    PLInternal::receiveDeepLinkMessage(std::string("pellorantav://open?proxy_ip=") + address);
    EXPECT_GE(log.Count(std::string("DebugProxyIP: ") + address), 1);
  }
}

TEST_F(DevelopmentTest, AScriptHandsASceneObjectBack) {
  engine::SceneObject::Create("Main Camera").Add<NullReferenceComponent>();
  // A step of no length is enough for the added component to start and write its lines.
  engine::Step(0);
  EXPECT_EQ(log.Count("TestAttributeHelper:Start"), 2);
  EXPECT_EQ(log.Count("Main Camera"), 1);
}

TEST(CameraFacingBillboard, TurnsOnceUnlessItsCameraWasGiven) {
  engine::SceneObject& eye = engine::SceneObject::Create("eye");
  eye.SetTag("SceneCamera");
  eye.Place().SetRotation(engine::Euler({0, 90, 0}));  // looks along x
  engine::Camera& camera = eye.Add<engine::Camera>();
  // Makes a sign with the given fields and returns its rotation right after it became active, with
  // no frame in between.
  const auto rotationWith = [](bool reverseFace, CameraFacingBillboard::Axis axis, engine::Camera* given) {
    engine::SceneObject& sign = engine::SceneObject::Create("sign");
    // The sign is off while its fields are set, because the billboard turns on becoming active and
    // would otherwise do so with its defaults.
    sign.SetActive(false);
    auto& billboard = sign.Add<CameraFacingBillboard>();
    billboard.reverseFace = reverseFace;
    billboard.axis = axis;
    billboard.referenceCamera = given;
    sign.SetActive(true);
    return sign.Place().Rotation();
  };
  using enum CameraFacingBillboard::Axis;
  // The eye looks along x. Without reverseFace the sign's forward points against that look, with
  // it along the look, and the axis down also turns the sign upside down.
  EXPECT_LT(engine::Angle(rotationWith(false, up, nullptr) * engine::forward, -engine::right), 0.1f);
  EXPECT_LT(engine::Angle(rotationWith(true, down, nullptr) * engine::forward, engine::right), 0.1f);
  EXPECT_LT(engine::Angle(rotationWith(true, down, nullptr) * engine::up, -engine::up), 0.1f);
  // An exact comparison: with a camera given, activation leaves the rotation untouched.
  EXPECT_EQ(rotationWith(true, down, &camera), engine::noRotation);
  engine::UnloadScene();
}

}  // namespace
