// Table views: a window with 10,000 rows under a finger and a wheel, and small tables whose numbers are
// known.
#include "framework/ui/table_view.h"

#include "engine/ui/scroll_view.h"
#include "framework/ui/list_end.h"
#include "framework/ui/table_view_ex.h"
#include "framework/ui/toggle_table_view_cell_base.h"
#include "tests/ui/sample_windows.h"
#include "tests/ui/window_fixture.h"

using namespace engine;
using testing::ElementsAre;

// Table views are tested in two settings: a real window with 10,000 rows, moved by finger, wheel
// and scrollbar, and small tables put together by hand, whose places can be worked out exactly. In
// the small ones a cell is 100 wide and high with a gap of 1, so rows or columns lie 101 apart,
// and the expected places follow from that. Input is queued and takes effect as frames pass, so
// the number of frames decides whether a test looks at a list in motion or at rest. The last tests
// cover toggles in cells that are used again.
class Answer : public Component {
 public:
  std::function<void()> arrive;
  void OnFrame() override {
    if (arrive) {
      // The callback is taken out before it runs, so it runs once, and one that it sets itself
      // isn't lost.
      std::exchange(arrive, nullptr)();
    }
  }
};
REGISTER_COMPONENT(Answer);

class TableTest : public WindowTest {
 protected:
  // The window class is registered under another name, "List", and it is this name that opens,
  // finds and closes it.
  TableTest() {
    Manager().RegisterUI("List", "MemberListWindow", UIMediatorType::Dialog);
    Manager().Open("List");
    window = Manager().FindUIMediator<MemberListWindow>("List");
    table = window->_table;
    Frame(2);
  }
  // An index without a cell gives an empty text, so comparing with "" checks that a row is not
  // shown.
  std::string Shown(int index) const {
    const auto* cell = table->GetCell<MemberCell>(index);
    return cell ? cell->_name->GetText() : "";
  }

  MemberListWindow* window;
  Ref<TableView> table;
};

TEST_F(TableTest, OnlySeenRowsHaveCells) {
  EXPECT_EQ(table->GetDataCount(), 10000);
  EXPECT_GT(table->numCell(), 3);
  EXPECT_LT(table->numCell(), 12);
  EXPECT_EQ(Shown(0), "Member 0");
  // The count at the top. At other places one more row may be partly seen, hence the + 1 below.
  const int cells = table->numCell();
  table->MoveToBottom();
  Frame(3);
  EXPECT_EQ(Shown(9999), "Member 9999");
  EXPECT_EQ(Shown(0), "");
  EXPECT_LE(table->numCell(), cells + 1) << "cells are used again";
}

TEST_F(TableTest, AWindowsFirstPictureHasAllRowsThatAreSeen) {
  for (const bool isOpenedByAnAnswer : {false, true}) {  // answers arrive while components have their OnFrame
    Manager().Close("List");
    Frame();
    if (isOpenedByAnAnswer) {
      // The window opens in the middle of a frame, while components are being updated, and must
      // still be complete when that frame ends.
      SceneObject::Create().Add<Answer>().arrive = [] { Manager().Open("List"); };
    } else {
      Manager().Open("List");
    }
    Frame();
    table = Manager().FindUIMediator<MemberListWindow>("List")->_table;
    // Number and width are taken after a single frame. If five more frames change either, the
    // first picture was not finished.
    const int cells = table->numCell();
    const float width = RectOf(table->GetCell<MemberCell>(0)->Object())->Size().x;
    Frame(5);
    EXPECT_EQ(table->numCell(), cells);
    EXPECT_EQ(RectOf(table->GetCell<MemberCell>(0)->Object())->Size().x, width);
  }
}

TEST_F(TableTest, BindingsMoveWithTheirItems) {
  const auto first = std::make_shared<MemberItem>(-1);
  table->addChildAt(first, 0);
  // The table refuses an item that it already holds, so the count grows by one and not by two.
  table->addChildAt(first, 0);  // it is there already
  EXPECT_EQ(table->GetDataCount(), 10001);
  Frame();
  EXPECT_EQ(Shown(0), "Member -1");
  EXPECT_EQ(Shown(1), "Member 0");
  // Row 1 is Member 0 since the insertion. Once it is gone, Member 1 moves up into its cell's
  // place.
  table->remChildAt(1);
  Frame();
  EXPECT_EQ(Shown(0), "Member -1");
  EXPECT_EQ(Shown(1), "Member 1");
}

TEST_F(TableTest, AFlingCarriesOnAndSettlesOnAWholeRow) {
  const RectTransform& content = *table->Object().GetInChildren<ScrollView>()->content;
  // The distance from one row to the next, gap included, which turns a place into a row number.
  const float pitch = table->cellSource->Size().y + table->spacing.y;
  for (const int start : {0, 9900}) {  // far down a float has few digits to spare
    table->FocusOnData(table->getChild(start));
    Frame();
    Drag(MiddleOf(*table) - Vector2(0, 100), MiddleOf(*table) + Vector2(0, 100), 5);
    Frame(400);
    const float rows = content.LocalPosition().y / pitch;
    EXPECT_GT(rows, start + 5);
    // The tolerance leaves room for rounding. With rows about 100 apart, row 9900 lies near
    // 990,000, where neighbouring floats are 0.0625 apart, or 0.0006 of a row.
    EXPECT_NEAR(rows, std::round(rows), 0.002f);
    const int top = static_cast<int>(std::round(rows));
    EXPECT_EQ(Shown(top), "Member " + std::to_string(top));
  }
}

TEST_F(TableTest, AFlingThatLastsOneFrameOfASlowDeviceCarriesOn) {
  const Vector2 start = MiddleOf(*table) - Vector2(0, 150);
  InputQueue::TouchDown(0, start);
  // Each step lasts a tenth of a second. Nearly all of the movement, 300 of 320, arrives together
  // with the release, so it must still count towards the speed.
  Step(0.1f);
  InputQueue::TouchMove(0, start + Vector2(0, 20));
  Step(0.1f);
  InputQueue::TouchUp(0, start + Vector2(0, 320));
  Step(0.1f);
  Frame(300);
  // The finger itself moved only 320, so the rest comes from the list running on.
  EXPECT_GT(table->Object().GetInChildren<ScrollView>()->content->LocalPosition().y, 900);
}

TEST_F(TableTest, AScrollbarWaitsUntilItsListIsLaidOut) {
  const auto isShown = [this] { return table->scrollbar->Object().ActiveSelf(); };
  const auto fill = [this](int count) {
    std::vector<std::shared_ptr<MemberItem>> members;
    for (int i = 0; i < count; ++i) {
      members.push_back(std::make_shared<MemberItem>(i));
    }
    table->SetItems(members);
    Frame();
  };
  fill(1);
  EXPECT_FALSE(isShown());
  fill(100);
  // The same data takes one more frame to bring the scrollbar out, so it must not appear in the
  // frame that fills the list.
  EXPECT_FALSE(isShown()) << "its place may still grow";
  Frame();
  EXPECT_TRUE(isShown());
}

TEST_F(TableTest, WheelAndScrollbarMoveTheListAndATapHitsTheRowThatIsSeen) {
  InputQueue::MouseMove(MiddleOf(*table));
  InputQueue::Scroll(-10);
  Frame(2);
  // Turning by -10 moves down: row 0 has lost its cell, and row 9 has one.
  EXPECT_EQ(Shown(0), "");
  EXPECT_EQ(Shown(9), "Member 9");
  Drag(MiddleOf(*table->scrollbar), MiddleOf(*table->scrollbar) - Vector2(0, 350));
  Frame(60);
  const auto* last = table->GetCell<MemberCell>(9999);
  ASSERT_NE(last, nullptr);
  int clicks = 0;
  last->_visit->onClick.Add([&clicks] { ++clicks; });
  // The tap goes to where the button is on the screen. It only reaches this handler if the row is
  // hit where it is drawn.
  Tap(*last->_visit);
  EXPECT_EQ(clicks, 1);
}

TEST_F(TableTest, AClickOnTheScrollbarMovesAListThatGlidesToAWholeRow) {
  ScrollView& view = *table->Object().GetInChildren<ScrollView>();
  Drag(MiddleOf(*table), MiddleOf(*table) + Vector2(0, 70), 5);
  // Ends the run of the list, so that within the next three frames it begins to glide to a whole
  // row. The click then has to win over that glide.
  view.StopMovement();
  Frame(3);
  TapAgain(MiddleOf(*table->scrollbar));
  Frame(60);
  // Half way down the range. A glide that kept its old goal would end near the first rows instead.
  EXPECT_NEAR(view.NormalizedPosition().y, 0.5f, 0.05f);
}

TEST_F(TableTest, WheelAndScrollbarAskForMoreAtTheLowerEnd) {
  int asked = 0;
  ListEnd::Of(*table->Object().GetInChildren<ScrollView>()).onMoreWanted.Add([&asked] { ++asked; });
  InputQueue::MouseMove(MiddleOf(*table));
  // Returns how often more was asked for during this turn, and sets the count back to zero for the
  // next.
  const auto turn = [&asked](float steps) {
    InputQueue::Scroll(steps);
    Frame(2);
    return std::exchange(asked, 0);
  };
  EXPECT_EQ(turn(-10), 0);
  // Far more than the list is long, so it reaches the end and asks once. A further turn at the end
  // asks again, while one back up doesn't.
  EXPECT_EQ(turn(-1e6f), 1);
  EXPECT_EQ(turn(-1), 1);
  EXPECT_EQ(turn(1), 0);
  Drag(MiddleOf(*table->scrollbar), MiddleOf(*table->scrollbar) + Vector2(0, 50));
  EXPECT_EQ(asked, 0);
  Drag(MiddleOf(*table->scrollbar), MiddleOf(*table->scrollbar) - Vector2(0, 350));
  // The drag lasts for several frames but asks only once.
  EXPECT_EQ(asked, 1);
}

TEST_F(TableTest, StaysWhereItIsWhenMoreComesWhileItSpringsBack) {
  const RectTransform& content = *table->Object().GetInChildren<ScrollView>()->content;
  table->MoveToBottom();
  Frame();
  // The list is at its end already, so this pulls it beyond, and on release it starts to spring
  // back.
  Drag(MiddleOf(*table) - Vector2(0, 150), MiddleOf(*table) + Vector2(0, 150));
  Frame(3);
  // The place in the middle of springing back. The 30 new rows make it a valid one, so the list
  // may only settle to the nearest row, at most half a row away.
  const float returning = content.LocalPosition().y;
  for (int i = 0; i < 30; ++i) {
    table->addChild(std::make_shared<MemberItem>(10000 + i));
  }
  Frame(200);
  EXPECT_NEAR(content.LocalPosition().y, returning, table->cellSource->Size().y / 2 + 1);
}

namespace {

class CountingCell : public TableViewCellBase {
 public:
  void Release() override { ++releases; }
  static inline int releases = 0;
};

/// Tables in a box of 300 x 300, with the template that an author would write.
class SmallTable : public WidgetTest {
 protected:
  /// Inactive: it is bound by Show, once its settings are there.
  template <class Table>
  Table& Make() {
    SceneObject& frame = Add<Image>("table", {300, 300}).Object();
    // The frame is off before the table is added, so that a test can change settings before Show
    // switches it on.
    frame.SetActive(false);
    box = &RectOf(Add<Image>("TableViewBox", {300, 300}, &frame.Place()));
    // With the pivots at the upper left, the home's place is 0 at the start, and its y is simply
    // how far the list has scrolled down.
    ScrollingTable::changePivot(box->Object(), {0, 1});
    home = &RectOf(Add<Image>("cellHome", {100, 100}, box.Get()));
    home->SetPivot({0, 1});
    home->SetAnchors({0, 1}, {0, 1});
    view = &box->Object().Add<ScrollView>();
    view->content = home;
    return frame.Add<Table>();
  }
  /// Cells of 100 x 100.
  TableView& MakeTable(uint32_t inGroup) {
    auto& table = Make<TableView>();
    table.inGroupNum = inGroup;
    table.cellSource = &RectOf(Add<CountingCell>("cell"));
    return table;
  }
  // Switching the table on binds it, so type, columns and callbacks must be set before. Item i has
  // the value i, which lets tests use index and value alike.
  static void Show(TableView& table, int items) {
    table.Object().SetActive(true);
    for (int i = 0; i < items; ++i) {
      table.addChild(i);
    }
    Frame();
  }
  static std::vector<int> Bound(const TableView& table) {
    std::vector<int> indices;
    // The indices that have a cell just now, in rising order.
    for (int i = 0; i < table.numChild(); ++i) {
      if (table.GetCell<TableViewCellBase>(i) != nullptr) {
        indices.push_back(i);
      }
    }
    return indices;
  }
  /// Ends a drag with the content at rest there.
  void LetGoAt(Vector2 place, int frames = 120) {
    // The short drag makes the table see a finger come and go. What is left of its speed is
    // stopped before the content is put in place, so that the table settles from exactly there.
    InputQueue::TouchDown(0, At(0, 0));
    Frame();
    InputQueue::TouchMove(0, At(20, 20));
    Frame();
    InputQueue::TouchUp(0, At(20, 20));
    Frame();
    view->StopMovement();
    home->SetLocalPosition({place, 0});
    Frame(frames);
  }

  Ref<RectTransform> box;
  Ref<RectTransform> home;
  Ref<ScrollView> view;
};

}  // namespace

TEST_F(SmallTable, RowsThatLeaveAreReleasedAndTheirCellsUsedAgain) {
  TableView& table = MakeTable(2);
  std::vector<int> fed;
  table.SetCreateCallBack([&fed](Transform&, int index) { fed.push_back(index); });
  Show(table, 9);
  // Nine items in two columns make five rows: 5 * 101 - 1 = 504 high and 2 * 101 - 1 = 201 wide.
  // The box of 300 shows the rows at 0, 101 and 202, which are items 0 to 5.
  EXPECT_EQ(home->Size(), Vector2(201, 504));
  EXPECT_THAT(Bound(table), ElementsAre(0, 1, 2, 3, 4, 5));
  // The first showing has fed cells too, so both records start afresh before the move.
  CountingCell::releases = 0;
  fed.clear();
  home->SetLocalPosition({0, 101, 0});
  Frame();
  // One row further, 101 to 401 is seen. Row 0 leaves with two items, row 3 comes with 6 and 7,
  // and the row at 404 is still outside.
  EXPECT_THAT(Bound(table), ElementsAre(2, 3, 4, 5, 6, 7));
  EXPECT_THAT(fed, ElementsAre(6, 7)) << "a cell that stays is not fed again";
  EXPECT_EQ(CountingCell::releases, 2);
  EXPECT_EQ(table.numCell(), 6);
  // Item 7 is in row 3, second column, so it lies at 101 to the right and 3 * 101 down.
  EXPECT_EQ(table.GetCell<TableViewCellBase>(7)->Place().LocalPosition(), Vector3(101, -303, 0));
}

TEST_F(SmallTable, SettlesOnTheNearestRowButNotBeyondItsEnd) {
  TableView& table = MakeTable(1);
  Show(table, 5);
  box->SetSize({300, 340});  // 164 are hidden
  // Rows are at 0, 101 and 202, and 149 is nearer to 101. The nearest row to 160 would be 202, but
  // that lies beyond the end at 164, so the end takes its place.
  for (const auto& [rest, settled] :
       {std::pair(149.f, 101.f), std::pair(-30.f, 0.f), std::pair(230.f, 164.f), std::pair(160.f, 164.f)}) {
    LetGoAt({0, rest});
    EXPECT_FLOAT_EQ(home->LocalPosition().y, settled) << rest;
  }

  InputQueue::TouchDown(0, At(0, 0));
  Frame();
  InputQueue::TouchMove(0, At(20, 20));
  Frame();
  // The release arrives while the table is off. If it still believed in a finger after coming
  // back, it would not settle from 149 to 101.
  table.Object().SetActive(false);  // below the finger
  InputQueue::TouchUp(0, At(20, 20));
  Frame();
  table.Object().SetActive(true);
  home->SetLocalPosition({0, 149, 0});
  Frame(120);
  EXPECT_FLOAT_EQ(home->LocalPosition().y, 101);
}

TEST_F(SmallTable, TheWheelMovesAListThatHasNotSettledYet) {
  Show(MakeTable(1), 30);
  InputQueue::MouseMove(At(0, 0));
  for (const int frames : {1, 5, 12}) {  // it runs on, then glides to a whole row
    // Thirty rows are 3,029 high, so at 1000 both ends are far off and can't limit the movement.
    home->SetLocalPosition({0, 1000, 0});
    Drag(At(0, -50), At(0, 50), 4);
    Frame(frames);
    const float before = home->LocalPosition().y;
    for (int i = 0; i < 3; ++i) {
      InputQueue::Scroll(-1);
      Frame(10);
    }
    // Exactly three turns of the wheel: neither the run of the fling nor the glide to a row may
    // add anything.
    EXPECT_NEAR(home->LocalPosition().y, before + 3 * view->scrollSensitivity, 1) << frames;
  }
}

TEST_F(SmallTable, AShortContentIsCentredAndDoesNotScroll) {
  TableView& table = MakeTable(1);
  table.AutoDisableDrag = true;
  const float origin = box->LocalPosition().y;
  Show(table, 2);
  EXPECT_FALSE(view->vertical);
  // Two rows are 201 high and leave 99 of 300 free, so the box moves down by half of that. A third
  // row makes 302, which no longer fits, and the box goes back.
  EXPECT_FLOAT_EQ(box->LocalPosition().y, origin - 49.5f);
  table.addChild(2);
  EXPECT_TRUE(view->vertical);
  EXPECT_FLOAT_EQ(box->LocalPosition().y, origin);
}

TEST_F(SmallTable, ChangesOfTheItemsAreCountedAndFoundByConditions) {
  TableView& table = MakeTable(1);
  int changes = 0;
  table.AddChildCountChangeEvent([&changes] { ++changes; });
  Show(table, 4);
  table.addChild(table.getChild(0));
  table.addChildAt(9, 5);
  table.remChildAt(4);
  // Only the four items added by Show count. Item 0 is there already, and with four items both
  // insertion at 5 and removal at 4 are out of range.
  EXPECT_EQ(changes, 4) << "what is there already or out of range changes nothing";
  const auto isOdd = [](const DataObject& item, const DataObject&) { return item.Value<int>() % 2 == 1; };
  // Of 0, 1, 2, 3 the last odd one goes, so 1 is left at index 1 for the update below.
  EXPECT_TRUE(table.remChild(isOdd, nullptr));
  table.updateChild(isOdd, 11);
  EXPECT_EQ(table.numChild(), 3) << "only the last match goes";
  EXPECT_EQ(table.GetCell<TableViewCellBase>(1)->cellData().Value<int>(), 11);
  table.clear();
  EXPECT_EQ(home->Size(), Vector2(100, 0));
  // The removal and the clearing are one change each. Replacing an item leaves the number as it is
  // and isn't counted.
  EXPECT_EQ(changes, 6);
}

TEST_F(SmallTable, ShowsAnItemInWhicheverColumnItStands) {
  TableView& table = MakeTable(3);
  Show(table, 30);
  // Item 13 is in row 4, at 404. Item 29 is in row 9, at 909, but ten rows are 1,009 high, so the
  // content stops at 709.
  for (const auto& [item, place] : {std::pair(13, 404.f), std::pair(29, 709.f)}) {
    table.SetDataVisible(table.getChild(item));
    Frame(60);
    EXPECT_FLOAT_EQ(home->LocalPosition().y, place);
  }
}

TEST_F(SmallTable, ACarouselStopsWithACellAtItsReferencePoint) {
  TableView& table = MakeTable(1);
  table.type = TableView::TableType::Horizontal;
  // The first cell can only reach the middle if the content may leave its usual bounds.
  view->movementType = ScrollView::MovementType::Unrestricted;
  // The point at which cells stop. It takes no touches, or it would lie in the way of the list
  // below it.
  Add<Image>("p_RelativeGameObj", {1, 1}, &table.Place()).raycastTarget = false;
  std::vector<int> focused;
  table.AddFocusEvent([&focused](const DataObject& item) { focused.push_back(item.Value<int>(-1)); });
  Show(table, 8);
  Frame(120);
  // A cell of 100 is in the middle of 300 when its left edge is at 100, so cell i needs the home
  // at 100 - 101 * i.
  EXPECT_FLOAT_EQ(home->LocalPosition().x, 100) << "the first cell glides to the middle";
  // (100 + 230) / 101 is about 3.3, so cell 3 is the nearest.
  LetGoAt({-230, 0});
  EXPECT_EQ(table.GetCurIndex(), 3);
  EXPECT_FLOAT_EQ(home->LocalPosition().x, 100 - 303);
  ASSERT_FALSE(focused.empty());
  EXPECT_EQ(focused.back(), 3);
  EXPECT_EQ(std::ranges::count(focused, 3), 1);

  InputQueue::MouseMove(At(0, 0));
  // Half turns add up: the first leaves cell 4 in the middle, the second completes the step to 5.
  // A turn of -9 stops at the last cell, 7.
  for (const auto& [steps, cell] : {std::pair(-1.f, 4), {-0.5f, 4}, {-0.5f, 5}, {-9.f, 7}, {2.f, 5}}) {
    InputQueue::Scroll(steps);
    Frame(120);
    EXPECT_EQ(focused.back(), cell) << "turned by " << steps;
    EXPECT_FLOAT_EQ(home->LocalPosition().x, 100 - 101 * static_cast<float>(cell));
  }
}

TEST_F(SmallTable, ACarouselOpensWithItsChoiceInTheMiddle) {
  TableView& table = MakeTable(1);
  table.type = TableView::TableType::Horizontal;
  Add<Image>("p_RelativeGameObj", {1, 1}, &table.Place()).raycastTarget = false;
  table.Object().SetActive(true);
  for (int i = 0; i < 8; ++i) {
    table.addChild(i);
  }
  // Chosen before the first frame, which is why Show isn't used here. One frame must then be
  // enough, with no glide from the first cell.
  table.SetFocusData(table.getChild(3));
  Frame();
  EXPECT_FLOAT_EQ(home->LocalPosition().x, 100 - 303);
}

TEST_F(SmallTable, AFlickedCarouselRestsSoonAndKnowsMeanwhileWhatStandsInItsMiddle) {
  TableView& table = MakeTable(1);
  table.type = TableView::TableType::Horizontal;
  view->movementType = ScrollView::MovementType::Unrestricted;
  Add<Image>("p_RelativeGameObj", {1, 1}, &table.Place()).raycastTarget = false;
  Show(table, 60);
  Frame(120);
  Drag(At(100, 0), At(-100, 0), 5);
  // Works out the middle cell from the home's place alone: at -203 it is (100 + 203) / 101 = 3.
  // This checks GetCurIndex against what is really seen.
  const auto passing = [&] { return static_cast<int>(std::round((100 - home->LocalPosition().x) / 101)); };
  Frame(20);
  const int seen = passing();
  // The drag of 200 covers about two cells, so a higher number shows that the list is running on
  // by itself.
  EXPECT_GT(seen, 2);
  EXPECT_EQ(table.GetCurIndex(), seen);
  Frame(80);
  const float rest = home->LocalPosition().x;
  EXPECT_GT(passing(), seen);
  EXPECT_FLOAT_EQ(rest, 100 - 101 * static_cast<float>(table.GetCurIndex()));

  const int before = passing();
  Drag(At(0, 0), At(-30, 0), 5);
  // Follows the movement frame by frame until one brings none. Each may be at most 2 more than the
  // one before, so slowing down is fine and a sudden jump fails.
  for (float pace = 6, place = home->LocalPosition().x; pace != 0;) {
    Frame();
    const float moved = std::exchange(place, home->LocalPosition().x) - home->LocalPosition().x;
    EXPECT_LT(moved, pace + 2) << "it doesn't leap on";
    pace = moved;
  }
  // A drag of 30 is less than half of 101, so the nearest cell would be the old one. It is the
  // flick's direction that brings the next.
  EXPECT_EQ(passing(), before + 1) << "a short flick is enough for the next one";
}

TEST_F(SmallTable, WhatIsTappedWhileACarouselSettlesStaysChosen) {
  TableView& table = MakeTable(1);
  table.type = TableView::TableType::Horizontal;
  view->movementType = ScrollView::MovementType::Unrestricted;
  Add<Image>("p_RelativeGameObj", {1, 1}, &table.Place()).raycastTarget = false;
  int chosen = 0;
  table.AddFocusEvent([&](const DataObject& item) {
    // Empty items and the present choice are passed over. This also keeps SetFocusData from
    // calling the handler round and round.
    if (const int focused = item.Value<int>(-1); focused >= 0 && focused != chosen) {
      chosen = focused;
      table.SetFocusData(item);
    }
  });
  Show(table, 8);
  Frame(120);
  // Five frames are too few to settle, so the choice below is made while the list is still moving.
  LetGoAt({70, 0}, 5);
  // The choice is stored before the table is told. If a cell between 0 and 6 were then reported in
  // passing, the handler would take it and the list would stop short.
  table.SetFocusData(table.getChild(chosen = 6));
  Frame(120);
  EXPECT_EQ(chosen, 6) << "not one that it has passed";
  EXPECT_FLOAT_EQ(home->LocalPosition().x, 100 - 606);
}

namespace {

class SizedItem : public TableViewData {
 public:
  SizedItem(float height, int kind) : height(height), kind(kind) {}
  Vector2 GetSize() const override { return {100, height}; }
  // Picks the template from the table's cellSources, so it must be a valid index there.
  int GetTemplateIndex() const override { return kind; }
  float height;
  int kind;
};

}  // namespace

TEST_F(SmallTable, MayMixSizesAndTemplates) {
  auto& table = Make<TableViewEx>();
  box->SetSize({100, 100});
  table.cellSources = {&RectOf(Add<TableViewCellBase>("low", {100, 60})),
                       &RectOf(Add<TableViewCellBase>("high", {100, 100}))};
  table.Object().SetActive(true);
  const std::vector items{std::make_shared<SizedItem>(60.f, 0), std::make_shared<SizedItem>(100.f, 1),
                          std::make_shared<SizedItem>(60.f, 0)};
  table.SetDataList(items);
  Frame();
  // With gaps of 1, heights of 60, 100 and 60 begin at 0, 61 and 162 and end at 222.
  EXPECT_FLOAT_EQ(table.GetPosition(2), -162);
  EXPECT_FLOAT_EQ(home->Size().y, 222);
  // 70 lies within the second item, which runs from 61 to 161. A place beyond the whole content
  // gives 0, not the last index.
  EXPECT_EQ(table.GetMinIndex(70), 1);
  EXPECT_EQ(table.GetMinIndex(5000), 0);
  // The box shows 0 to 100, which touches the first two items only, so each template has made a
  // single cell.
  EXPECT_EQ(table.getCellList(0).size(), 1u) << "the third one is not seen yet";
  EXPECT_EQ(table.getCellList(1).size(), 1u);
  using State = TableViewEx::DataAdjacentState;
  EXPECT_EQ(table.GetDataAdjacentState(items[0], items[1]), State::after);
  EXPECT_EQ(table.GetDataAdjacentState(items[0], items[0]), State::notHaveData);
  EXPECT_EQ(table.GetDataAdjacentState(items[0], std::make_shared<SizedItem>(1.f, 0)),
            State::notAdjacentBefore);
  table.SetFocusDataConfirmVisible(items[2]);
  Frame(120);
  // The last item can't come to the top: 222 high in a box of 100 leaves 122 to scroll.
  EXPECT_FLOAT_EQ(home->AnchoredPosition().y, 122);

  table.SetCurIndex(2);
  table.remChild(items[1]);  // while it glides
  Frame(120);
  // Without the middle item the content is 60 + 1 + 60 = 121 high, so its end is at 21.
  EXPECT_FLOAT_EQ(home->AnchoredPosition().y, 21) << "the glide ends where the content ends now";
}

namespace {

class ChoiceCell : public ToggleTableViewCellBase {
 public:
  using Self = ChoiceCell;
  // The toggle is bound to no field here. Its name is what identifies it.
  static void Describe(WindowDescription<Self>& part) { part.Toggle({}, "Choose").Name("p_toggle"); }
  void OnToggleValueChange(bool value) override {
    ToggleTableViewCellBase::OnToggleValueChange(value);
    // Switching on marks the item, while switching off leaves the mark as the base class left it.
    // A toggle that goes off because its cell is used again must not undo the choice.
    _toggleCellData->isSelected |= value;
  }
};
REGISTER_PART(ChoiceCell);

class ChoiceWindow : public UIMediator {
 public:
  using Self = ChoiceWindow;
  static void Describe(WindowDescription<Self>& window) { window.List<ChoiceCell>(BIND(table, "p_table")); }
  void OnOpen(const std::shared_ptr<UIParameter>&) override {}
  void OnClose(const std::shared_ptr<UIParameter>&) override {}
  Ref<TableView> table;
};
REGISTER_WINDOW(ChoiceWindow);

/// Opens at the end of its list.
class LastChoiceWindow : public ChoiceWindow {
 public:
  using Self = LastChoiceWindow;
  // The description is typed by Self, so this class needs one of its own and can't use the
  // inherited one.
  static void Describe(WindowDescription<Self>& window) { window.List<ChoiceCell>(BIND(table, "p_table")); }
  void OnOpen(const std::shared_ptr<UIParameter>&) override {
    std::vector<std::shared_ptr<ToggleCellData>> items(100);
    // The vector starts with null pointers, and the generator gives each place an object of its
    // own, so that items are selected separately.
    std::ranges::generate(items, [] { return std::make_shared<ToggleCellData>(); });
    table->SetDataList(items);
    // The list is sent to its end while the window is still opening, before a frame has passed.
    table->FocusOnData(items.back());
  }
};
REGISTER_WINDOW(LastChoiceWindow);

using ToggleCells = WindowTest;

}  // namespace

TEST_F(ToggleCells, TheChoiceStaysWithItsItemWhileCellsAreUsedAgain) {
  Manager().RegisterUI("Choice", "ChoiceWindow", UIMediatorType::Dialog);
  Manager().Open("Choice");
  TableView& table = *Manager().FindUIMediator<ChoiceWindow>("Choice")->table;
  std::vector<std::shared_ptr<ToggleCellData>> items(100);
  std::ranges::generate(items, [] { return std::make_shared<ToggleCellData>(); });
  table.SetDataList(items);
  Frame(2);
  // Looks the cell up anew each time, because after scrolling another cell may stand for the same
  // index. The row must be in view.
  const auto toggleOf = [&table](int index) { return table.GetCell<ChoiceCell>(index)->FixToggle(); };
  Tap(*toggleOf(0));
  Tap(*toggleOf(1));
  EXPECT_EQ(table.GetActiveToggleCellData(), items[1]);
  EXPECT_FALSE(items[0]->isSelected || toggleOf(0)->IsOn());

  table.MoveToBottom();
  Frame(2);
  // No toggle in view is on, because the chosen row has no cell here. The choice itself is kept
  // with the data and shows again once its row comes back.
  EXPECT_FALSE(table.Get<ToggleGroup>()->AnyTogglesOn());
  EXPECT_EQ(table.GetActiveToggleCellData(), items[1]);
  table.MoveToTop();
  Frame(2);
  EXPECT_TRUE(toggleOf(1)->IsOn());
  EXPECT_THAT(problems, testing::IsEmpty());
}

TEST_F(ToggleCells, AWindowThatOpensAtAnItemStaysThere) {
  Manager().RegisterUI("Last", "LastChoiceWindow", UIMediatorType::Dialog);
  Manager().Open("Last");
  const TableView& table = *Manager().FindUIMediator<LastChoiceWindow>("Last")->table;
  const auto& view = *table.Object().GetInChildren<ScrollView>();
  // Checked after the first frame, after the second and a second later, so that neither late
  // layout nor settling may move the list away from its end.
  for (const int frames : {1, 1, 60}) {
    Frame(frames);
    EXPECT_FLOAT_EQ(view.content->LocalPosition().y,
                    view.content->Size().y - RectOf(view.Object())->Size().y);
  }
}
