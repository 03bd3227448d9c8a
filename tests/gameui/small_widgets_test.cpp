// Small parts of windows: stars, ranks, striped rows, sliding panels, scroll views at rest, slots.
#include "framework/ui/table_view.h"
#include "game/ui/base_icon.h"
#include "game/ui/icons/dinosaur_icon.h"
#include "game/ui/ui_component_helper.h"
#include "game/ui/widgets/ranking_component.h"
#include "game/ui/widgets/row_groups.h"
#include "game/ui/widgets/scroll_rect_ex.h"
#include "game/ui/widgets/state_items.h"
#include "game/ui/widgets/ui_move_assistant.h"
#include "tests/gameui/game_ui_fixture.h"

// Checks small widgets by what can be seen of them: sprites, colours, active objects and
// positions. The striped cell and list exist so that a real table can reuse cells that carry a
// ColorItemComponent. Loose rows are striped by their order on the screen, table cells by the
// index in their data, and several tests call the same widget twice to show that nothing stays
// from the first call.
class StripedCell : public TableViewCellBase, public IColorItem {
 public:
  using Self = StripedCell;
  // A cell is used for many rows, so the component is added on the first call and found again
  // later; a plain Add would pile up copies.
  ColorItemComponent* GetColorComponent() override { return &Object().GetOrAdd<ColorItemComponent>(); }
  static void Describe(WindowDescription<Self>& cell) { cell.Size(0, 60).On("sp_card").Text("row"); }
};
REGISTER_PART(StripedCell);

class StripedList : public BaseComponent {
 public:
  using Self = StripedList;
  static void Describe(WindowDescription<Self>& part) { part.List<StripedCell>(BIND(table, "p_table")); }
  Ref<TableView> table;
};
REGISTER_PART(StripedList);

namespace {

using engine::SceneObject;
using testing::ElementsAre;

class SmallWidgetsTest : public GameUiTest {
 protected:
  engine::RectTransform& slot = Slot({100, 100});
};

TEST_F(SmallWidgetsTest, ABeastShowsAsManyStarsAsItCanHave) {
  auto& beast = Make<DinosaurIcon>();
  // Lit stars beyond the total are cut off, so 7 of 5 lights five. The cases share one beast and
  // their order matters: nine stars are not drawn, and the row has three, as in the case before.
  const std::tuple<int, int, const char*> cases[] = {
      {5, 7, "*****"}, {5, 0, "....."}, {3, 1, "*.."}, {9, 2, "**."}};
  for (const auto& [most, lit, expected] : cases) {
    beast.SetStarInfo(most, lit);
    std::string stars;
    for (const auto* star : Shown("p_stars").Object().GetAllInChildren<engine::Image>(false)) {
      stars += SpriteOf(*star) == "sp_dino_star_on" ? '*' : '.';
    }
    EXPECT_EQ(stars, expected);
  }
}

TEST_F(SmallWidgetsTest, TheFirstThreeRanksHaveMedals) {
  auto& badge = Make<RankingComponent>();
  badge.SetRank(2);
  EXPECT_EQ(SpriteOf(Shown<engine::Image>("p_icon_rank")), "sp_icon_no2");
  EXPECT_TRUE(IsShown("p_zebra_stripe_2") && !IsShown("p_zebra_stripe_1") && !IsShown("p_text_rank"));
  // Going from 2 to 0 on the same badge shows that the medal and stripe are taken away again, and
  // that 0 is written as a number.
  badge.SetRank(0);
  EXPECT_THAT(TextsIn(badge), ElementsAre("0"));
  EXPECT_FALSE(IsShown("p_zebra_stripe_2") || IsShown("p_icon_rank"));
}

TEST_F(SmallWidgetsTest, StripesAndDividersFollowTheOrderOnTheScreen) {
  const auto addRow = [](float y) -> engine::Image& {
    SceneObject& row = Slot({100, 20}, {0, y}).Object();
    // The row stays inactive while it is put together, so useGroup is set and the image exists
    // before the components are switched on.
    row.SetActive(false);
    row.Add<ColorItemComponent>().useGroup = true;
    row.Add<DivideLineComponent>();
    auto& image = row.Add<engine::Image>();
    row.SetActive(true);
    return image;
  };
  const auto isStriped = [](const engine::Image& row) { return row.GetColor().a > 0; };
  const engine::Image& low = addRow(-50);
  const engine::Image& high = addRow(50);
  const engine::Image& middle = addRow(0);
  Frame(2);
  // From the top the rows are high 0, middle 1, low 2, though they were made in another order. Odd
  // places are striped, so middle is; by order of making it would have been high. An enabled image
  // is the divider, and the last row has none.
  EXPECT_TRUE(!isStriped(high) && isStriped(middle) && !isStriped(low));
  EXPECT_TRUE(high.IsEnabled() && middle.IsEnabled() && !low.IsEnabled());
  middle.Object().SetActive(false);
  Frame(2);
  // With middle gone, low moves from place 2 to place 1 and gains the stripe.
  EXPECT_TRUE(isStriped(low));
  low.Object().SetActive(false);
  Frame(2);
  // A row that is left alone is also the last one, so it loses its divider.
  EXPECT_FALSE(high.IsEnabled());
}

TEST_F(SmallWidgetsTest, ReusedCellsOfATableAreStripedByTheirData) {
  TableView& table = *Make<StripedList>({600, 300}).table;
  ColorItemComponent::SetTableView(table);
  for (int index = 0; index < 100; ++index) {
    table.addChild(index);
  }
  Frame();
  // Five rows of 60 fill the 300, and the drag of 330 moves the table by about five and a half.
  // Cells that left at the top then show later rows, and their stripe must follow the new index.
  Touch(OnScreen(table).Center(), FrameSeconds, {0, 330});
  int last = 0;
  for (const auto* cell : table.Object().GetAllInChildren<StripedCell>(false)) {
    const int index = cell->cellData().Value<int>();
    EXPECT_EQ(cell->Get<engine::Image>()->GetColor().a > 0, index % 2 == 1) << index;
    last = std::max(last, index);
  }
  // Without scrolling the last index would be about 5, so this proves that the loop above looked
  // at reused cells.
  EXPECT_GT(last, 6);
}

TEST_F(SmallWidgetsTest, AStateIsAppliedOnlyWhenItChanges) {
  auto& button = slot.Object().Add<engine::Button>();
  ButtonStateItem state(&button);
  state.SetState(ButtonStateItem::State::Disable);
  EXPECT_FALSE(button.Interactable());
  button.SetInteractable(true);
  state.SetState(ButtonStateItem::State::Disable);
  // The second Disable equals the state already held, so it does nothing. A change made directly
  // on the button therefore stays until a different state is set.
  EXPECT_TRUE(button.Interactable());
}

TEST_F(SmallWidgetsTest, APanelLeavesOnOneSideAndComesBackFromTheOther) {
  UIMoveAssistant panel(&slot);
  slot.SetLocalPosition({100, 7, 0});
  panel.SetData(747, -738, UIMoveAssistant::Mode::horizontal);
  std::string calls;
  panel.OnStartAction = [&] { calls += "start "; };
  panel.OnEnterStartAction = [&] { calls += "enter "; };
  panel.OnFinishAction = [&] { calls += "finish"; };
  panel.Exit(0.2f);
  Run(0.1f);
  EXPECT_EQ(calls, "");
  Run(0.2f);
  EXPECT_EQ(calls, "start ");
  EXPECT_TRUE(panel.IsMoving());
  Run(0.5f);
  EXPECT_EQ(calls, "start enter ");
  EXPECT_LT(slot.LocalPosition().x, 0);
  Run(0.6f);
  EXPECT_EQ(calls, "start enter finish");
  EXPECT_FALSE(panel.IsMoving());
  // The end is compared with a small tolerance, since the panel gets there by an animation.
  EXPECT_NEAR(glm::distance(slot.LocalPosition(), engine::Vector3(100, 7, 0)), 0, 0.01);

  calls.clear();
  panel.Exit(0);
  Run(0.1f);
  panel.Release();
  Run(2);
  EXPECT_EQ(calls, "start ");
}

TEST_F(SmallWidgetsTest, APanelThatComesInIsNotPutBackByALayout) {
  SceneObject& row = SceneObject::CreateRect("row");
  row.Add<engine::VerticalLayoutGroup>();
  slot.SetParent(&row.Place());
  Run(0.1f);
  // The layout has to run once before this, or home would not yet be the place that the group
  // gives the panel.
  const engine::Vector3 home = slot.LocalPosition();
  UIMoveAssistant panel(&slot);
  panel.SetData(747, -738, UIMoveAssistant::Mode::horizontal);
  panel.Enter();
  Run(0.05f);
  // A rebuild in the middle of the move would normally set the panel back to its place in the row.
  // Being still more than 100 to the left shows that the layout leaves it alone until it has
  // arrived.
  engine::Layout::MarkForRebuild(*engine::RectOf(row));
  Run(0.02f);
  EXPECT_LT(slot.LocalPosition().x, home.x - 100);
  Run(1);
  EXPECT_EQ(slot.LocalPosition(), home);
}

TEST_F(SmallWidgetsTest, ContentBeyondTheEndOfAScrollViewStaysUntilSomebodyScrolls) {
  auto& scroll = slot.Object().Add<ScrollRectEx>();
  scroll.content = engine::RectOf(SceneObject::CreateRect("content", &slot));
  scroll.content->SetSize({100, 500});
  scroll.content->SetAnchoredPosition({0, 900});
  Run(1);
  // The content is 500 high in a slot of 100, so 900 is far beyond its range, yet rest alone does
  // not correct it.
  EXPECT_EQ(scroll.content->AnchoredPosition().y, 900);
  engine::PointerEvent wheel;
  wheel.scrollDelta = {0, 1};
  scroll.OnScroll(wheel);
  Run(3);
  EXPECT_LT(scroll.content->AnchoredPosition().y, 300);
}

TEST_F(SmallWidgetsTest, ASlotKeepsItsContentWhenThePartIsMissing) {
  SceneObject& old = SceneObject::CreateRect("old", &slot);
  EXPECT_EQ(UIComponentHelper::CreateInstanceReplaceChildren<BaseIcon>("no_such_template", slot), nullptr);
  EXPECT_EQ(old.Place().Parent(), &slot);
  // The same slot now takes a template that exists; one child afterwards means that the old one
  // was replaced and not joined.
  EXPECT_NE(UIComponentHelper::CreateInstanceReplaceChildren<BaseIcon>(BaseIcon::Prefab, slot), nullptr);
  EXPECT_EQ(slot.ChildCount(), 1u);
}

}  // namespace
