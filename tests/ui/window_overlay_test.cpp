// Authored trees laid over templates.
#include "framework/ui/window_overlay.h"

#include <gtest/gtest.h>

#include "framework/ui/window_description.h"
#include "framework/ui/window_template.h"
#include "tests/ui/sample_windows.h"

namespace {

// Lays small JSON trees of changes over window trees with Merge and looks at the result by object
// name. FindNode searches depth first, a node before its children, and gives the first match or
// nullptr. What it returns points into the tree it was given, so that tree has to outlive it.
const Json* FindNode(const Json& tree, std::string_view name) {
  if (tree["name"].Text() == name) {
    return &tree;
  }
  for (const Json& child : tree["children"].Items()) {
    if (const Json* found = FindNode(child, name)) {
      return found;
    }
  }
  return nullptr;
}

}  // namespace

TEST(WindowOverlay, MovesChangesAndAddsObjectsByName) {
  const Json before = WindowTemplates::Tree(*WindowCatalogue::Find(typeid(SampleWindow)));
  const Json changes = Json::Parse(R"({"children": [
      {"name": "p_btn_send", "rect": {"position": [10, 20]}, "components": [{"type": "Image", "fields": {"color": "#FF0000"}}]},
      {"name": "frame", "children": [{"name": "p_text_name"}]}]})");
  const Json after = Merge(before, changes);
  const Json* button = FindNode(after, "p_btn_send");
  ASSERT_NE(button, nullptr);
  EXPECT_EQ((*button)["rect"]["position"][1].AsInt(), 20);
  // The Image in the changes is merged into the button's own Image, not added as a second one, so
  // the number of components stays.
  EXPECT_EQ((*button)["components"].Size(), (*FindNode(before, "p_btn_send"))["components"].Size());
  const Json* frame = FindNode(after, "frame");
  ASSERT_NE(frame, nullptr);
  EXPECT_NE(FindNode(*frame, "p_text_name"), nullptr);
  EXPECT_EQ(FindNode(*FindNode(after, "panel"), "p_text_name"), nullptr) << "an object is there once";
  EXPECT_NE(FindNode(after, "p_text_title"), nullptr) << "what isn't mentioned stays";
}

TEST(WindowOverlay, FindsAnObjectInWhatIsFinishedOrDropped) {
  const Json before = Json::Parse(R"({"children": [
      {"name": "p_bar", "children": [{"name": "p_bar_value", "tag": "made"}]},
      {"name": "content", "children": [{"name": "p_text", "tag": "made"}]}]})");
  // Both tagged objects are asked for after their parents: p_bar is already merged by then, and
  // content keeps only what is listed for it. They must still be found and bring their tag along,
  // at index 1 and 3 in the order of the changes.
  const Json after = Merge(before, Json::Parse(R"({"children": [
      {"name": "p_bar"}, {"name": "p_bar_value"}, {"name": "content", "only": true}, {"name": "p_text"}]})"));
  ASSERT_EQ(after["children"].Size(), 4u);
  EXPECT_EQ(after["children"][1]["tag"].Text(), "made");
  EXPECT_EQ(after["children"][3]["tag"].Text(), "made");
}
