// The development scenes of the sample content, and the hierarchy window.
#include <gmock/gmock.h>

#include <filesystem>

#include "engine/frame.h"
#include "engine/scene/transform.h"
#include "engine/system/files.h"
#include "support/log_capture.h"
#include "support/scene_test.h"
#include "util/devtools/scenes/hierarchy_window.h"
#include "util/devtools/scenes/path_scene.h"
#include "util/devtools/scenes/phone_mask.h"

namespace {

using engine::SceneObject;

// Reads scene templates from the source folder, builds objects from them and checks the state
// those objects reach. Read hands back a template that is not yet instantiated, so a test may only
// parse it, or build all or part of it. Time moves only when a test calls engine::Step, and what
// has been logged since the fixture was made can be counted in log.
class DevelopmentScenesTest : public SceneTest {
 protected:
  static std::shared_ptr<SceneObject> Read(const std::string& scene) {
    const auto text =
        engine::ReadWholeFile(SOURCE_FOLDER "/content/common/resources/Scene/" + scene + ".prefab");
    return engine::ReadTemplate(Json::Parse(text.value()), scene);
  }

  LogCapture log;
};

TEST_F(DevelopmentScenesTest, EverySceneNamesOnlyWhatExists) {
  for (const auto& file :
       std::filesystem::directory_iterator(SOURCE_FOLDER "/content/common/resources/Scene")) {
    Read(file.path().stem());
    // The counts run on through the loop, so after one faulty scene the later ones fail as well;
    // the first path printed is the one to look at.
    EXPECT_EQ(log.Count("there is no component") + log.Count("has no setting"), 0) << file.path();
  }
}

TEST_F(DevelopmentScenesTest, TheWalkerGoesRoundTheHeavyPoint) {
  auto& test = *engine::Instantiate(*Read("PathFinding")).GetInChildren<TestCase1>();
  engine::Step(0.02f);
  test.Object().Send("RunSearch");
  ASSERT_EQ(test.Result().size(), 4);
  EXPECT_THAT(test.Result(), testing::Not(testing::Contains(engine::FindActive("e")->Place().Position())));
  test.Object().Send("RunWalk");
  // The limit of 1000 frames, 20 seconds of game time, keeps a walker that never arrives from
  // hanging the test; the distance check below then decides.
  for (int frame = 0; frame < 1000 && test.finder->InWalking(); ++frame) {
    engine::Step(0.02f);
  }
  EXPECT_LT(glm::distance(test.finder->Place().Position(), engine::FindActive("h")->Place().Position()),
            1.5f);

  // The first search left four points behind, so the empty result shows that a failed search
  // clears the old way.
  test.graphTag = "unknown";
  test.RunSearch();
  EXPECT_THAT(test.Result(), testing::IsEmpty());
  EXPECT_EQ(log.Count("Can't find graph with tag:unknown"), 1);
}

TEST_F(DevelopmentScenesTest, AHiddenFunctionIsNotReachedThroughTheBase) {
  engine::Instantiate(*Read("Callbacks"));
  EXPECT_EQ(log.Count("A.F"), 3);
  EXPECT_EQ(log.Count("B.F"), 2);
  EXPECT_EQ(log.Count("C.F"), 1);
}

TEST_F(DevelopmentScenesTest, ThePhonesOutlineTurnsWithTheScreen) {
  const auto scene = Read("PhoneMask");
  // Only the object with the mask is built, not the whole scene.
  SceneObject& overlay = engine::Instantiate(scene->GetInChildren<PhoneMask>(true)->Object());
  overlay.SetActive(true);
  auto& phone = *overlay.Get<PhoneMask>();
  phone.orientation = PhoneMask::ScreenOrientation::LandscapeRight;
  phone.showZones = false;
  engine::Step(0.02f);
  EXPECT_NEAR(phone.mask->LocalEulerAngles().z, 90, 0.1);
  EXPECT_FALSE(phone.safeZone->ActiveSelf());
  EXPECT_EQ(phone.leftMargin->SizeDelta().x, phone.marginSize);
}

TEST_F(DevelopmentScenesTest, TheHierarchyShowsWhatIsBelowAnObjectNow) {
  auto& window = SceneObject::Create("window").Add<HierarchyWindow>();
  EXPECT_EQ(window.FindNode("root"), nullptr);
  EXPECT_THAT(window.Message(), testing::HasSubstr("root"));

  SceneObject& root = SceneObject::Create("root");
  SceneObject::Create("first").Place().SetParent(&root.Place());
  const auto node = window.FindNode("root");
  node->Expand(true);
  EXPECT_EQ(node->Children().size(), 1);
  SceneObject::Create("second").Place().SetParent(&root.Place());
  // The same node is folded and opened again: the child added in between must appear, so children
  // are gathered on expanding and not just when the node is found.
  node->Expand(false);
  node->Expand(true);
  EXPECT_EQ(node->Children().size(), 2);
  EXPECT_NEAR(SimpleHierarchy::Node::GetStyle(15).g, 0, 1e-6);
}

}  // namespace
