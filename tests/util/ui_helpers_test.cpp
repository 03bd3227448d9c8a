// Helpers for children, layers, colours and small texts of windows.
#include <gmock/gmock.h>

#include "engine/frame.h"
#include "engine/render/sprite_renderer.h"
#include "engine/ui/widgets.h"
#include "support/log_capture.h"
#include "support/scene_test.h"
#include "util/format/collections.h"
#include "util/localization/quality_color.h"
#include "util/ui/brim_gui_utils.h"
#include "util/ui/render_modifiers.h"
#include "util/ui/ui_extension.h"
#include "util/ui/ui_utils.h"

namespace {

using engine::SceneObject;
using testing::ElementsAre;

// Builds small trees of widgets below one root and checks the helpers that reuse children, search
// under masks, move the content of scroll views, apply modifiers and colour parts. Child makes the
// rectangles and Names shows the children in their order, which tells reused ones from new ones.
// Movements advance with engine::Step, so a test can look at them halfway. The last two tests deal
// with texts and maps and need no scene.
class UIHelpersTest : public SceneTest {
 protected:
  static SceneObject& Child(SceneObject& parent, const char* name, engine::Vector2 place = {0, 0}) {
    SceneObject& child = SceneObject::CreateRect(name, &parent.Place());
    // The same size for each child puts the edge of a mask 50 away from its middle, which the
    // masked search relies on.
    engine::RectOf(child)->SetSizeDelta({100, 100});
    engine::RectOf(child)->SetAnchoredPosition(place);
    return child;
  }

  std::vector<std::string> Names() const {
    std::vector<std::string> names;
    for (const auto& child : root.Place().Children()) {
      names.push_back(child->Name());
    }
    return names;
  }

  SceneObject& root = SceneObject::CreateRect("root");
};

TEST_F(UIHelpersTest, HiddenChildrenOfTheRightKindAreUsedAgain) {
  using namespace BrimGUIUtils;
  SceneObject& row = SceneObject::CreateRect("row");
  auto& text = Child(root, "text").Add<engine::Text>();
  Child(root, "plain");
  // Hides just the children that carry a text; "plain" has none and stays visible.
  HideAllChild<engine::Text>(root.Place());
  EXPECT_TRUE(FindChild(&root, "plain")->ActiveSelf());

  // The hidden text is taken instead of a new copy. It gets the name of the template and moves to
  // the end, so the order changes from "text", "plain" to "plain", "row".
  EXPECT_EQ(&GetFirstInvisiableChildOrCreated(root.Place(), row, &Carries<engine::Text>), &text.Place());
  EXPECT_THAT(Names(), ElementsAre("plain", "row"));
  // No hidden child carries an image, so this time a copy of the template is added.
  GetFirstInvisiableChildOrCreated(root.Place(), row, &Carries<engine::Image>);
  EXPECT_THAT(Names(), ElementsAre("plain", "row", "row"));
  // The list names the children to spare, not those to destroy.
  UIExtension::DestroyChilds(root.Place(), {"plain"});
  EXPECT_THAT(Names(), ElementsAre("plain"));
}

TEST_F(UIHelpersTest, TheMaskedSearchGoesLevelByLevelAndSkipsWhatIsCutOff) {
  SceneObject& masked = Child(root, "masked");
  masked.Add<engine::Mask>();
  // The middle of this one lies exactly on the mask's edge and still counts. The next one, at 51,
  // is cut off, and the third is inactive.
  SceneObject& onTheEdge = Child(masked, "goal", {50, 0});
  Child(masked, "goal", {51, 0});
  Child(masked, "goal").SetActive(false);
  // Far away but not below the mask, so it isn't cut off. It is found first because it lies one
  // level higher, although it was created last.
  SceneObject& outside = Child(root, "goal", {500, 0});
  std::vector<Ref<SceneObject>> found;
  BrimGUIUtils::FindTransformByName(root.Place(), "goal", found);
  EXPECT_THAT(found, ElementsAre(&outside, &onTheEdge));
}

TEST_F(UIHelpersTest, CentringMovesTheContentAlongOneAxis) {
  auto& scroll = root.Add<engine::ScrollView>();
  SceneObject& content = Child(root, "content");
  scroll.content = engine::RectOf(content);
  // Axis 1 is the vertical one: the item at -400 moves the content up by 400, and its 30 to the
  // side is ignored.
  UIExtension::CenterOnImmediate(scroll, *engine::RectOf(Child(content, "item", {30, -400})), 1);
  EXPECT_EQ(scroll.content->AnchoredPosition(), engine::Vector2(0, 400));
}

TEST_F(UIHelpersTest, AnItemIsSeenFromTheFirstPictureOnAndTheContentNotLeft) {
  auto& scroll = root.Add<engine::ScrollView>();
  SceneObject& content = Child(root, "content");
  scroll.content = engine::RectOf(content);
  scroll.content->SetSize({100, 1000});
  // The furthest the content may go: half of what it is taller than the view.
  const float end = scroll.content->AnchoredPosition().y + (1000 - engine::RectOf(root)->Size().y) / 2;
  // Centring the item would take the content 490 up, past its end, so it has to stop there.
  UIExtension::CenterOn(scroll, *engine::RectOf(Child(content, "item", {0, -490})), 1);
  // A single short frame has to be enough, with no glide that could be seen.
  engine::Step(0.02f);
  EXPECT_FLOAT_EQ(scroll.content->AnchoredPosition().y, end);
}

TEST_F(UIHelpersTest, AContentGlidesUntilSomebodyElseMovesIt) {
  auto& scroll = root.Add<engine::ScrollView>();
  // Keeps the view's own limits from holding back a content that is moved by its whole height.
  scroll.movementType = engine::ScrollView::MovementType::Unrestricted;
  scroll.content = engine::RectOf(Child(root, "content"));
  const auto glide = [&scroll] {
    UIExtension::Glide(scroll, {0, 100}, 0.2f);
    // Half of the 0.2 s, so the content has to be on its way but not there yet.
    engine::Step(0.1f);
    return scroll.content->AnchoredPosition().y;
  };
  EXPECT_THAT(glide(), testing::AllOf(testing::Gt(0), testing::Lt(100)));
  // 0.3 s in all are more than the glide takes, and it has to stop at exactly 100.
  engine::Step(0.2f);
  EXPECT_EQ(scroll.content->AnchoredPosition().y, 100);
  // The distance counts from where the content is now, so the second glide goes on beyond 100.
  EXPECT_GT(glide(), 100);
  // Moved from outside in the middle of a glide. The steps below are longer than the 0.1 s that
  // were left, so a glide that went on would show.
  scroll.content->SetAnchoredPosition({0, 30});
  engine::Step(0.05f);
  engine::Step(0.2f);
  EXPECT_EQ(scroll.content->AnchoredPosition().y, 30);
}

TEST_F(UIHelpersTest, ModifiersApplyWhatATemplateNames) {
  const LogCapture log;
  SceneObject& object = engine::Instantiate(*engine::ReadTemplate(Json::Parse(R"({"components": [
      {"type": "SpriteRenderer"}, {"type": "LayerModifier", "fields": {"m_LayerName": "UI"}},
      {"type": "RendererSortingLayerModifier", "fields": {"m_SortingLayerName": "Foreground"}},
      {"type": "RendererSortingOrderModifier", "fields": {"m_SortingOrder": 7}}], "children": [{"name": "part"}]})"),
                                                                  "sign"));
  engine::Step(0.02f);
  EXPECT_EQ(object.Get<engine::SpriteRenderer>()->sortingLayer, engine::SortingLayer::ByName("Foreground"));
  EXPECT_EQ(object.Get<engine::SpriteRenderer>()->sortingOrder, 7);
  const SceneObject& part = object.Place().Child(0).Object();
  // A layer modifier changes its own object alone until it is told to be recursive.
  EXPECT_EQ(part.Layer(), SceneObject::LayerDefault);
  object.Get<LayerModifier>()->SetRecursive(true);
  // An unknown name is logged and leaves the layer as it was, so the child keeps the one that
  // SetRecursive has just given it.
  object.Get<LayerModifier>()->SetLayerName("unknown");
  EXPECT_EQ(part.Layer(), SceneObject::LayerUI);
  EXPECT_EQ(log.Count("no layer unknown"), 1);
}

TEST_F(UIHelpersTest, OnlyMarkedPartsAreTintedAndNoSharedMaterial) {
  auto& marked = Child(root, "color_glow").Add<engine::SpriteRenderer>();
  auto& plain = Child(root, "smoke").Add<engine::SpriteRenderer>();
  // Parts that are switched off have to be tinted as well.
  marked.Object().SetActive(false);
  BrimUtils::SetParticleColor(root, engine::Color(1, 0, 0));
  EXPECT_EQ(marked.OwnMaterial().GetColor("_TintColor"), engine::Color(1, 0, 0));
  EXPECT_FALSE(plain.OwnMaterial().Has("_TintColor"));
}

TEST(DisplayTexts, ColoursAndSmallTexts) {
  // Has to exist before the table, because filling the table already calls the helpers that log.
  const LogCapture log;
  // Some edges: a tint drops leading zeros, so 00FF00 becomes "FF00"; a colour from hex gets full
  // alpha; 1800 is still red and 1801 green; qualities outside the known ones share one colour.
  const std::pair<std::string, std::string> cases[] = {
      {UIUtils::GetRequirementDisplayText(5, 10), "<color=#FF0000FF>5</color>/10"},
      {UIUtils::GetRequirementDisplayText(10, 10), "10/10"},
      {UIUtils::GetPlayerDisplayName("", "Ada"), "Ada"},
      {UIUtils::GetPlayerDisplayName("RED", "Ada"), "[RED]Ada"},
      {BrimGUIUtils::GetTintString(engine::Color(0, 1, 0)), "FF00"},
      {BrimGUIUtils::GetRGBAFromColor(BrimGUIUtils::GetColorFromHex(0x1786DD)), "#1786DDFF"},
      {BrimGUIUtils::GetRGBAFromColor(UIUtils::GetCountdownColor(1800)), "#FF0000FF"},
      {BrimGUIUtils::GetRGBAFromColor(UIUtils::GetCountdownColor(1801)), "#00FF00FF"},
      {Utils::SetupColorByQuality("{0}", -1), "<color=#BCB5ACFF>{0}</color>"},
      {Utils::SetupColorByQuality("", 3), ""},
      {Utils::GetQualityColor(7), "#BCB5ACFF"}};
  for (const auto& [text, expected] : cases) {
    EXPECT_EQ(text, expected);
  }
  EXPECT_EQ(log.Count("undefined quality"), 1);
}

TEST(Collections, MergeAddsCountsAndAddRangeStopsAtATakenKey) {
  using Counts = OrderedMap<int, int64_t>;
  Counts counts{{1, 10}};
  // Key 1 is in both maps and gets 10 + 5 = 15, while key 2 is new and taken over.
  Utils::Merge(Counts{{1, 5}, {2, 3}}, counts);
  EXPECT_THROW(UIExtension::AddRange(counts, Counts{{3, 1}, {2, 1}, {4, 1}}), std::invalid_argument);
  // Entries are added in the order they were written: 3 goes in, 2 is taken and throws, 4 is never
  // reached. What was added before the exception stays.
  EXPECT_EQ(counts, (Counts{{1, 15}, {2, 3}, {3, 1}}));
}

}  // namespace
