// Table views with many rows.
#include "framework/ui/table_view.h"

#include "engine/ui/scroll_view.h"
#include "tests/ui/sample_windows.h"
#include "tests/ui/window_fixture.h"

class TableTest : public WindowTest {
 protected:
  TableTest() {
    Manager().RegisterUI("List", "MemberListWindow", UIMediatorType::Dialog);
    Manager().Open("List");
    window = Manager().FindUIMediator<MemberListWindow>("List");
    table = window->_table;
    Frame(2);
  }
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
  const int cells = table->numCell();
  table->MoveToBottom();
  Frame(3);
  EXPECT_EQ(Shown(9999), "Member 9999");
  EXPECT_EQ(Shown(0), "");
  EXPECT_LE(table->numCell(), cells + 1) << "cells are used again";
}

TEST_F(TableTest, BindingsMoveWithTheirItems) {
  const auto first = std::make_shared<MemberItem>(-1);
  table->addChildAt(first, 0);
  table->addChildAt(first, 0);  // it is there already
  EXPECT_EQ(table->GetDataCount(), 10001);
  Frame();
  EXPECT_EQ(Shown(0), "Member -1");
  EXPECT_EQ(Shown(1), "Member 0");
  table->remChildAt(1);
  Frame();
  EXPECT_EQ(Shown(0), "Member -1");
  EXPECT_EQ(Shown(1), "Member 1");
}

TEST_F(TableTest, AfterADragTheListSettlesOnAWholeRow) {
  const auto* view = table->Object().GetInChildren<engine::ScrollView>();
  const engine::RectTransform& content = *view->content;
  const engine::Vector2 middle =
      engine::Canvas::Around(table->Object())->WorldToScreen(view->Place().Position()) +
      engine::Vector2(100, -100);
  engine::InputQueue::TouchDown(0, middle);
  Frame();
  for (int i = 1; i <= 10; ++i) {
    engine::InputQueue::TouchMove(0, middle + engine::Vector2(0, static_cast<float>(i) * 7));
    Frame();
  }
  engine::InputQueue::TouchUp(0, middle + engine::Vector2(0, 70));
  Frame(400);
  const float pitch = table->cellSource->Size().y + table->spacing.y;
  const float rows = content.LocalPosition().y / pitch;
  EXPECT_GT(rows, 0.5f);
  EXPECT_NEAR(rows, std::round(rows), 0.001f);
}
