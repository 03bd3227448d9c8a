// Developers' tools in the running game.
#include <gmock/gmock.h>

#include "engine/frame.h"
#include "engine/scene/transform.h"
#include "util/devtools/hierarchy_window.h"

namespace {

TEST(HierarchyWindow, ShowsWhatIsBelowAnObjectNow) {
  engine::SceneObject& root = engine::SceneObject::Create("root");
  engine::SceneObject::Create("first").Place().SetParent(&root.Place());
  SimpleHierarchy::Node node(&root);
  node.Expand(true);
  EXPECT_EQ(node.Children().size(), 1);
  engine::SceneObject::Create("second").Place().SetParent(&root.Place());
  node.Expand(false);
  node.Expand(true);
  EXPECT_EQ(node.Children().size(), 2);
  EXPECT_EQ(SimpleHierarchy::Node::GetColor(15), engine::Color(1, 0, 0));

  auto& window = engine::SceneObject::Create("window").Add<HierarchyWindow>();
  window.FindNode("nobody");
  EXPECT_THAT(window.Message(), testing::HasSubstr("nobody"));
  window.FindNode("root");
  engine::Step(0.02f);  // draws it
  engine::UnloadScene();
}

}  // namespace
