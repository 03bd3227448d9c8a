// Lists that make an object for each item, pools of parts, and scroll views that wrap around or snap.
#include <gmock/gmock.h>

#include "engine/ui/widgets.h"
#include "framework/ui/infinite_scroll.h"
#include "framework/ui/layout_scroll_view.h"
#include "framework/ui/reused_component_pool.h"
#include "framework/ui/ui_center_on_child.h"
#include "framework/ui/ui_list.h"
#include "tests/ui/widget_fixture.h"

using namespace engine;
using testing::ElementsAre;

using ListWidget = WidgetTest;

namespace {

// Small widget trees are built by hand, driven with data, wheel, fingers and passing frames, and
// then read back through the places of their objects. The first tests cover lists that fill, hide
// and reuse their items, and a pool that hands out components. The later ones move the content of
// a scroll view: one carries items round to the other end, the others bring a child to the middle.
// Layout and motion advance while Frame runs, so what depends on them is checked after a number of
// frames long enough for it, or deliberately too short.
class NumberItem : public UIListItem {
 public:
  void OnDataBound() override { number = _data.Value<int>(); }
  int number = 0;
};

class Element : public BaseLayoutScrollElement {};

class Slot : public BaseComponent {
 public:
  void Release() override { ++releases; }
  int releases = 0;
};

}  // namespace

TEST_F(ListWidget, AListHidesTheItemsThatAreLeftOver) {
  auto& frame = Add<Image>("list");
  // The content is never assigned to the list here, so its name and its place below the frame are
  // what the list has to go by.
  const auto& content = Add<Image>("p_item_content", {100, 100}, &frame.Place());
  auto& list = frame.Object().Add<UIList>();
  list._itemPrefab = &Add<NumberItem>("item").Object();
  // Inactive items don't count: further down five children give only two numbers.
  const auto shown = [&content] {
    std::vector<int> numbers;
    for (const NumberItem* item : content.Object().GetAllInChildren<NumberItem>()) {
      numbers.push_back(item->number);
    }
    return numbers;
  };
  list.SetData(std::vector{1, 2, 3, 4, 5});
  // The null entry gets no visible item. Of the five items made for the first data two show 7 and
  // 9, and the other three stay as hidden children.
  list.SetData(std::vector<DataObject>{7, nullptr, 9});
  EXPECT_THAT(shown(), ElementsAre(7, 9));
  EXPECT_EQ(content.Place().ChildCount(), 5u);
  list.Release();
  // After Release even an explicit request for three items must make none. The frame lets late
  // removals and creations happen before the children are counted.
  list.CheckItems(3);
  Frame();
  EXPECT_EQ(content.Place().ChildCount(), 0u) << "a released list makes nothing until it gets data";
  list.SetData(std::vector{8});
  EXPECT_THAT(shown(), ElementsAre(8));
}

TEST_F(ListWidget, ArrowsShowWhereThereIsMore) {
  auto& frame = Add<Image>("frame");
  // At 250 wide the view holds two elements of 100 but not four, which take 400 and leave 150
  // hidden.
  auto& view = Add<ScrollView>("p_scroll_view", {250, 100}, &frame.Place());
  view.vertical = false;
  auto& row = Add<HorizontalLayoutGroup>("p_layout_group", {0, 100}, &view.Place());
  // The elements keep their own width, and the fitter widens the row from 0 to their sum. Without
  // it there would be nothing to scroll.
  row.childControlWidth = false;
  row.Object().Add<ContentSizeFitter>().horizontalFit = ContentSizeFitter::FitMode::PreferredSize;
  // Pivot and anchors at the left edge make the row grow to the right, so its beginning stays
  // where the view begins.
  RectOf(row).SetPivot({0, 0.5f});
  RectOf(row).SetAnchors({0, 0.5f}, {0, 0.5f});
  view.content = &RectOf(row);
  Add<Element>("p_template", {100, 100}, &frame.Place()).Object().Add<Image>();
  const auto& left = Add<Image>("p_left_arrow", {10, 10}, &frame.Place()).Object();
  const auto& right = Add<Image>("p_right_arrow", {10, 10}, &frame.Place()).Object();
  auto& list = frame.Object().Add<LayoutScrollView>();
  // Puts both arrows in one string, so that each expectation also says which arrow must be hidden.
  const auto arrows = [&] {
    Frame(2);
    return std::string(left.ActiveSelf() ? "<" : "") + (right.ActiveSelf() ? ">" : "");
  };

  const std::vector<DataObject> data{1, 2, 3, 4};
  frame.Object().SetActive(false);  // a hidden page is filled as well
  for (const DataObject& one : data) {
    list.AddData(one);
  }
  frame.Object().SetActive(true);
  EXPECT_EQ(arrows(), ">");
  // Half of the hidden 150 now lies on either side, hence both arrows.
  view.SetNormalizedPosition({0.5f, 0});
  EXPECT_EQ(arrows(), "<>");
  view.SetNormalizedPosition({1, 0});
  EXPECT_EQ(arrows(), "<");
  // The two elements that are left take 200 of 250, so there is nothing more on either side.
  list.RemoveData(data[0]);
  list.RemoveData(data[1]);
  EXPECT_EQ(arrows(), "");
  list.AddData(5);
  EXPECT_EQ(row.Place().ChildCount(), 4u) << "a hidden element is used again";
}

TEST_F(ListWidget, APoolHandsOutWhatIsThereBeforeItCopies) {
  auto& parent = Add<Image>("parent");
  Slot& first = Add<Slot>("first", {10, 10}, &parent.Place());
  Slot& second = Add<Slot>("second", {10, 10}, &parent.Place());
  ReusedComponentPool<Slot> pool;
  // The template is the second slot, yet the pool also takes in the first one beside it, hides it
  // and hands it out first.
  pool.Initialize(&second);
  EXPECT_FALSE(first.Object().ActiveSelf());
  EXPECT_EQ(&pool.GetItem(), &first);
  EXPECT_EQ(&pool.GetItem(), &second);
  // Both existing slots are in use, so the third request has to make a copy, which goes below the
  // same parent.
  Slot& copy = pool.GetItem();
  EXPECT_EQ(copy.Place().Parent(), &parent.Place());
  // Reset takes back all three: the copy is inactive and released exactly once, and handing out
  // starts again with the first slot.
  pool.Reset();
  EXPECT_FALSE(copy.IsActive || copy.Object().ActiveSelf());
  EXPECT_EQ(copy.releases, 1);
  EXPECT_EQ(&pool.GetItem(), &first);
}

TEST_F(ListWidget, AnEndlessScrollMovesItsItemsAround) {
  auto& view = Add<Image>("view", {100, 300}).Object().Add<ScrollView>();
  view.horizontal = false;
  auto& content = Add<VerticalLayoutGroup>("content", {100, 720}, &view.Place());
  content.childControlHeight = content.childControlWidth = false;
  view.content = &RectOf(content);
  std::vector<RectTransform*> items;
  for (int i = 0; i < 6; ++i) {
    items.push_back(&RectOf(Add<Image>("item", {100, 120}, &content.Place())));
  }
  // The layout group has to place the items first, or the place read below would mean nothing.
  Frame();
  view.Object().Add<InfiniteScroll>();
  const float before = items[0]->AnchoredPosition().y;
  view.content->SetAnchoredPosition({0, 200});
  Frame();
  // Six items of 120 make a round of 720. The first one has gone a whole round down, behind the
  // last, while the second still lies 120 below the first one's old place.
  EXPECT_FLOAT_EQ(items[0]->AnchoredPosition().y, before - 720);
  EXPECT_FLOAT_EQ(items[1]->AnchoredPosition().y, before - 120);
}

/// Five children 300 apart, the third in the middle.
class Carousel : public WidgetTest {
 protected:
  // The children "0" to "4" lie at -600, -300, 0, 300 and 600, so child i is in the middle when
  // the content is at (2 - i) * 300.
  Carousel() {
    view.vertical = false;
    view.content = &RectOf(Add<Image>("content", {1500, 100}, &view.Place()));
    for (int i = 0; i < 5; ++i) {
      RectOf(Add<Image>(std::to_string(i), {100, 100}, view.content.Get()))
          .SetAnchoredPosition({static_cast<float>(i - 2) * 300, 0});
    }
    center.OnCenter = [this](SceneObject& child) { centered += child.Name(); };
    Frame();
  }

  // Members are made in the order of their declaration, so the view must stay before the component
  // that is added to its object.
  ScrollView& view = Add<Image>("view", {300, 100}).Object().Add<ScrollView>();
  UICenterOnChild& center = view.Object().Add<UICenterOnChild>();
  std::string centered;
};

TEST_F(Carousel, ComesToRestOnAChild) {
  // At -200 the content is 100 away from showing child 3 and 200 away from child 2. The choice is
  // reported on release, before the glide has ended.
  Drag(At(0, 0), At(-200, 0));
  EXPECT_EQ(centered, "3");
  Frame(120);
  EXPECT_NEAR(view.content->AnchoredPosition().x, -300, 0.5f);
  // Items count from 1 here: item 1 is child "0", with the content at 600. Both 0 and 6 are out of
  // range and lead to the last child. These jumps add nothing to the journal.
  for (const auto& [item, place] : {std::pair(1, 600.f), std::pair(0, -600.f), std::pair(6, -600.f)}) {
    center.CenterToItem(item);
    Frame(3);
    EXPECT_FLOAT_EQ(view.content->AnchoredPosition().x, place) << item;
  }
  center.CenterToItem(1);
  Frame(3);
  InputQueue::MouseMove(At(0, 0));
  // Two frames are too short for a glide, so each turn must count from the child that is coming
  // and not from the present place. Six turns from child 0 give 1, 2, 3, 4 and then 4 twice more
  // at the end.
  for (int i = 0; i < 6; ++i) {
    InputQueue::Scroll(-1);
    Frame(2);
  }
  Frame(120);
  EXPECT_EQ(centered, "3123444");
  EXPECT_NEAR(view.content->AnchoredPosition().x, -600, 0.5f);
}

TEST_F(Carousel, TheWheelTurnsOnWhenTheChildThatComesIsRemoved) {
  InputQueue::MouseMove(At(0, 0));
  for (int i = 0; i < 2; ++i) {
    InputQueue::Scroll(-1);
    Frame(2);
    // First child 4 goes, so the second turn finds 3 again as the last one. Then 3 itself goes
    // while it is coming, and the last turn ends at 2, with the content at 0.
    Destroy(view.content->Children().back().get());
    Frame();
  }
  InputQueue::Scroll(-1);
  Frame(120);
  EXPECT_EQ(centered, "332");
  EXPECT_NEAR(view.content->AnchoredPosition().x, 0, 0.5f);
}

TEST_F(Carousel, AFingerStopsItsGlide) {
  center.Reset();
  center.SmoothCenterTo(4);
  // Ten frames leave the glide unfinished, so the finger comes down on moving content.
  Frame(10);
  InputQueue::TouchDown(0, At(0, 0));
  Frame();
  InputQueue::TouchMove(0, At(50, 0));
  Frame(2);
  // The finger rests from here on. Any further movement could only come from a glide that goes on
  // below it.
  const float held = view.content->AnchoredPosition().x;
  Frame(30);
  EXPECT_FLOAT_EQ(view.content->AnchoredPosition().x, held);
  InputQueue::TouchUp(0, At(50, 0));
}

TEST_F(Carousel, MovesOnByItselfOnceItIsLeftAlone) {
  center.SetAutoScroll(true);
  Drag(At(0, 0), At(-200, 0));
  // This is 410 frames, or about 6.8 seconds at 60 a second, just short of the 7 after which the
  // first move is due.
  Frame(6 * 60 + 50);
  EXPECT_EQ(centered, "3") << "three quiet seconds, then four to the first move";
  // Another 330 frames reach about 12.3 seconds: the moves at 7 and 11 seconds have happened, to 4
  // and then round to 0, and the one at 15 has not.
  Frame(20 + 4 * 60 + 70);
  EXPECT_EQ(centered, "340");
  EXPECT_NEAR(view.content->AnchoredPosition().x, 600, 0.5f);
  center.Release();
  // Five seconds are longer than the four between two moves, so a timer that still ran would show.
  Frame(5 * 60);
  EXPECT_EQ(centered, "340");
}
