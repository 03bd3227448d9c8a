// Layout groups and the pass that runs them.
#include "engine/ui/image.h"
#include "engine/ui/layout_group.h"
#include "engine/ui/text.h"
#include "tests/ui/widget_fixture.h"

using namespace engine;

// Builds small trees of layout groups and cells and compares where the cells end up with sums
// worked out by hand. Cell gives an element its wishes, a frame or Layout::RebuildNow runs the
// layout, and Along reads the outcome. Reading before the layout has run would give the old
// places.
class LayoutTest : public WidgetTest {
 protected:
  // The flexible size of -1 stands for none, so such a cell gets no share of the room left over.
  LayoutElement& Cell(Component& group, Vector2 preferred, Vector2 flexible = Vector2(-1)) {
    auto& element = Add<LayoutElement>("cell", {10, 10}, &group.Place());
    element.preferredSize = preferred;
    element.flexibleSize = flexible;
    element.Apply();
    return element;
  }
  /// Left edge and width, or upper edge and height, from the upper left corner of the parent.
  static std::pair<float, float> Along(const Component& component, int axis) {
    const RectTransform& rect = RectOf(component);
    const auto& parent = static_cast<const RectTransform&>(*rect.Parent());
    const auto corners = rect.WorldCorners();
    const Vector3 low = parent.ToLocal(corners[0]);
    const Vector3 high = parent.ToLocal(corners[2]);
    // Local y grows upwards, so the upper edge is measured down from YMax.
    return axis == 0 ? std::pair(low.x - parent.GetRect().XMin(), high.x - low.x)
                     : std::pair(parent.GetRect().YMax() - high.y, high.y - low.y);
  }
};

TEST_F(LayoutTest, ARowSharesWhatIsLeftOver) {
  auto& row = Add<HorizontalLayoutGroup>("row", {300, 50});
  row.SetPadding({10, 10, 5, 5});
  row.SetSpacing(10);
  auto& fixed = Cell(row, {50, 20});
  auto& wide = Cell(row, {50, 20}, {1, 1});
  Frame();
  EXPECT_EQ(Along(fixed, 0), std::pair(10.f, 50.f));
  // Of 300, padding takes 20, spacing 10 and the cells 100. The 170 left over go to the flexible
  // cell: 50 + 170 = 220, starting at 10 + 50 + 10 = 70.
  EXPECT_EQ(Along(wide, 0), std::pair(70.f, 220.f));
  EXPECT_EQ(Along(wide, 1), std::pair(5.f, 40.f));
  fixed.Object().SetActive(false);
  Frame();
  EXPECT_EQ(Along(wide, 0), std::pair(10.f, 280.f)) << "hidden ones take no room";
}

TEST_F(LayoutTest, AColumnWithAFitterIsAsHighAsItsContent) {
  auto& column = Add<VerticalLayoutGroup>("column", {200, 10});
  column.Object().Add<ContentSizeFitter>().verticalFit = ContentSizeFitter::FitMode::PreferredSize;
  column.SetSpacing(4);
  Cell(column, {10, 30});
  auto& inner = Add<HorizontalLayoutGroup>("inner", {10, 10}, &column.Place());
  auto& leaf = Cell(inner, {10, 50});
  Frame();
  // 30 + 4 + 50, the last being the leaf's height passed up by the inner row. With 70 it is 104.
  EXPECT_FLOAT_EQ(RectOf(column).Size().y, 84);
  leaf.preferredSize.y = 70;
  leaf.Apply();
  Frame();
  EXPECT_FLOAT_EQ(RectOf(column).Size().y, 104) << "a leaf reaches groups further up";
}

TEST_F(LayoutTest, AGridWrapsIntoRows) {
  auto& grid = Add<GridLayoutGroup>("grid", {230, 400});
  grid.SetCellSize({100, 40});
  grid.SetSpacing({10, 10});
  std::vector<LayoutElement*> cells;
  for (int i = 0; i < 3; ++i) {
    cells.push_back(&Cell(grid, {1, 1}));
  }
  // Left out of the grid, so cells[1] takes the first place. Two columns fit into 230, as 100 + 10
  // + 100 = 210, which puts cells[2] at 110 and cells[3] into the second row at 40 + 10.
  cells[0]->ignoreLayout = true;
  cells.push_back(&Cell(grid, {1, 1}));
  Layout::RebuildNow(RectOf(grid));
  EXPECT_EQ(Along(*cells[2], 0), std::pair(110.f, 100.f));
  EXPECT_EQ(Along(*cells[3], 1), std::pair(50.f, 40.f));
  EXPECT_FLOAT_EQ(grid.PreferredSize(1), 90);
}

TEST_F(LayoutTest, ATextKnowsItsSizeAtOnce) {
  auto& text = Add<Text>("text", {100, 20});
  text.SetText("some words that need several lines");
  const float wide = text.PreferredWidth();
  // No frame has run yet. The width wished for is that of one unbroken line, wider than the 100
  // given, while the height counts the wrapped lines.
  EXPECT_GT(wide, 200);
  EXPECT_GT(text.PreferredHeight(), 2.f * static_cast<float>(text.FontSize()));
  text.SetText("some");
  EXPECT_LT(text.PreferredWidth(), wide / 4);
}
