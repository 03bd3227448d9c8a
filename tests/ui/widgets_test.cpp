// The framework's own widgets.
#include "engine/render/sprite.h"
#include "engine/ui/image.h"
#include "engine/ui/layout_group.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/slider.h"
#include "engine/ui/toggle.h"
#include "framework/core/game_facade.h"
#include "framework/service/ui_locker.h"
#include "framework/ui/circle_layout_group.h"
#include "framework/ui/infinite_scroll.h"
#include "framework/ui/mesh_graphics.h"
#include "framework/ui/progress_bar.h"
#include "framework/ui/progress_bar_tween_proxy.h"
#include "framework/ui/rich_text.h"
#include "framework/ui/shrink_text.h"
#include "framework/ui/state_button.h"
#include "framework/ui/table_view_ex.h"
#include "framework/ui/tips_event_trigger.h"
#include "framework/ui/toggle_button_list.h"
#include "framework/ui/ui_center_on_child.h"
#include "framework/ui/ui_event_listener.h"
#include "framework/ui/widget_utils.h"
#include "tests/ui/window_fixture.h"

using namespace engine;

using FrameworkWidget = WidgetTest;

TEST_F(FrameworkWidget, AStateButtonStepsThroughItsStates) {
  auto& button = Add<Image>("button").Object().Add<StateButton>();
  const auto sprite = std::make_shared<Sprite>(Texture::White());
  button.States = {sprite, nullptr, sprite};
  std::vector<int> heard;
  button.StateChangeCallBack = [&heard](int state) { heard.push_back(state); };
  for (int i = 0; i < 3; ++i) {
    Tap(At(0, 0));
  }
  EXPECT_EQ(heard, (std::vector<int>{2, 0})) << "a state without a sprite says nothing";
  button.SetState(5);
  EXPECT_EQ(button.StateValue(), 0);
  button.SetInteractable(false);
  Tap(At(0, 0));
  EXPECT_EQ(button.StateValue(), 1);
}

TEST_F(FrameworkWidget, TipsOpenByALongPressOrAClick) {
  auto& trigger = Add<Image>("trigger").Object().Add<TipsEventTrigger>();
  int tips = 0;
  int clicks = 0;
  bool isAllowed = true;
  trigger.RegisterData([&tips] { ++tips; }, {}, [&isAllowed] { return isAllowed; },
                       TipsEventTrigger::PointerType::All);
  InputQueue::TouchDown(0, At(0, 0));
  Frame(40);
  EXPECT_EQ(tips, 0);
  Frame(5);
  EXPECT_EQ(tips, 1);
  InputQueue::TouchUp(0, At(0, 0));
  Frame();
  EXPECT_EQ(tips, 2) << "the click at the end opens it again";
  trigger.RegisterData([&tips] { ++tips; }, [&clicks] { ++clicks; }, {},
                       TipsEventTrigger::PointerType::Click);
  Tap(At(0, 0));
  EXPECT_EQ(clicks, 1);
  EXPECT_EQ(tips, 2);
}

TEST_F(FrameworkWidget, CirclesSpreadAroundTheirMiddle) {
  auto& circle = Add<CircleLayoutGroup>("circle");
  circle.SetPositionType(CircleLayoutGroup::LayoutPositionType::KeepInCenter);
  std::vector<RectTransform*> children;
  for (int i = 0; i < 4; ++i) {
    children.push_back(&RectOf(Add<Image>("child", {10, 10}, &circle.Place())));
  }
  children[1]->Object().SetActive(false);
  Frame();
  EXPECT_NEAR(children[0]->LocalPosition().x, -68.40f, 0.01f);
  EXPECT_NEAR(children[0]->LocalPosition().y, 187.94f, 0.01f);
  EXPECT_NEAR(children[2]->LocalPosition().x, 0, 0.01f);
  EXPECT_NEAR(children[3]->LocalPosition().x, 68.40f, 0.01f);
}

TEST_F(FrameworkWidget, ProgressIsShownInWholeSteps) {
  auto& row = Add<HorizontalLayoutGroup>("row");
  for (int i = 0; i < 10; ++i) {
    Add<Image>("segment", {10, 10}, &row.Place());
  }
  auto& bar = row.Object().Add<ProgressBar>();
  bar.SetValue(0.35f);
  EXPECT_EQ(row.Object().GetAllInChildren<Image>().size(), 3u);
  bar.SetValue(1);
  EXPECT_EQ(row.Object().GetAllInChildren<Image>().size(), 10u);

  auto& marks = Add<HorizontalLayoutGroup>("marks", {400, 20});
  auto& steps = marks.Object().Add<CalibrationProgressBar>();
  steps.slider = &Add<Slider>("slider");
  steps.divider = &Add<Image>("mark", {10, 20}).Object();
  steps.layout = &marks;
  steps.SetDivision(4);
  EXPECT_EQ(marks.Place().ChildCount(), 3u);
  EXPECT_FLOAT_EQ(marks.Spacing(), 90);
  steps.SetValue(5);
  EXPECT_FLOAT_EQ(steps.slider->Value(), 1);
}

TEST_F(FrameworkWidget, AHeldButtonMovesTheSliderEverFaster) {
  auto& slider = Add<Slider>("slider");
  slider.SetValue(0.5f);
  const auto proxy = std::make_shared<ProgressBarTweenProxy>();
  proxy->Slider = &slider;
  proxy->MinSize = 1;
  proxy->MaxSize = 100;
  proxy->Play(1);
  EXPECT_FLOAT_EQ(slider.Value(), 0.51f) << "the first step comes at once";
  std::vector<float> steps;
  for (int i = 0; i < 5; ++i) {
    const float before = slider.Value();
    Step(0.6f);
    GameFacade::Instance().Tick(0.6f);
    proxy->FrameTick();
    steps.push_back(slider.Value() - before);
  }
  EXPECT_GT(steps.back(), steps.front() * 2);
  proxy->Play(-1);
  for (int i = 0; i < 200; ++i) {
    Step(0.1f);
    GameFacade::Instance().Tick(0.1f);
    proxy->FrameTick();
  }
  EXPECT_FLOAT_EQ(slider.Value(), 0.01f);
}

class TitleButton : public ToggleButton {
 public:
  bool isSelected = false;
  void SetSelected(bool selected) override { isSelected = selected; }
};

TEST_F(FrameworkWidget, TabsSelectTheirItems) {
  auto& list = Add<Image>("tabs").Object().Add<ToggleButtonList>();
  std::vector<TitleButton*> buttons;
  for (int i = 0; i < 3; ++i) {
    auto& object = Add<Image>("tab", {10, 10}, &list.Place()).Object();
    object.Add<Button>();
    buttons.push_back(&object.Add<TitleButton>());
  }
  std::vector<int> heard;
  int locked = 0;
  const ToggleButtonList::IndexListener listener = [&heard](int index) { heard.push_back(index); };
  list.AddDataIndexToggleListener(listener);
  list.AddDataIndexToggleListener(listener);
  list.AddLock(1, [&locked] { ++locked; });
  list.ForceSearchButtons();
  list.SetDataList(std::vector<std::string>{"a", "b"});
  EXPECT_FALSE(buttons[2]->Object().ActiveSelf()) << "no item, no button";
  buttons[0]->Get<Button>()->Click();
  buttons[1]->Get<Button>()->Click();
  EXPECT_EQ(heard, std::vector<int>{0});
  EXPECT_EQ(locked, 1);
  EXPECT_TRUE(buttons[0]->isSelected);
  list.SetDataList(std::vector<std::string>{"c", "a"});
  EXPECT_TRUE(buttons[1]->isSelected) << "the chosen item stays chosen";
}

TEST_F(FrameworkWidget, AnEndlessScrollMovesItsItemsAround) {
  auto& view = Add<Image>("view", {100, 300}).Object().Add<ScrollView>();
  view.horizontal = false;
  auto& content = Add<VerticalLayoutGroup>("content", {100, 720}, &view.Place());
  content.childControlHeight = content.childControlWidth = false;
  view.content = &RectOf(content);
  std::vector<RectTransform*> items;
  for (int i = 0; i < 6; ++i) {
    items.push_back(&RectOf(Add<Image>("item", {100, 120}, &content.Place())));
  }
  Frame();
  view.Object().Add<InfiniteScroll>();
  const float before = items[0]->AnchoredPosition().y;
  view.content->SetAnchoredPosition({0, 200});
  Frame();
  EXPECT_FLOAT_EQ(items[0]->AnchoredPosition().y, before - 720);
  EXPECT_FLOAT_EQ(items[1]->AnchoredPosition().y, before - 120);
}

TEST_F(FrameworkWidget, AScrollViewComesToRestOnAChild) {
  auto& view = Add<Image>("view", {300, 100}).Object().Add<ScrollView>();
  view.vertical = false;
  auto& content = Add<Image>("content", {1500, 100}, &view.Place());
  view.content = &RectOf(content);
  std::vector<RectTransform*> items;
  for (int i = 0; i < 5; ++i) {
    items.push_back(&RectOf(Add<Image>("item", {100, 100}, &content.Place())));
    items.back()->SetAnchoredPosition({static_cast<float>(i - 2) * 300, 0});
  }
  auto& center = view.Object().Add<UICenterOnChild>();
  SceneObject* centered = nullptr;
  center.OnCenter = [&centered](SceneObject& child) { centered = &child; };
  Frame();
  Drag(At(0, 0), At(-200, 0));
  EXPECT_EQ(centered, &items[3]->Object());
  Frame(120);
  EXPECT_NEAR(view.content->AnchoredPosition().x, -300, 0.5f);
  center.CenterToItem(1);
  Frame(3);
  EXPECT_FLOAT_EQ(view.content->AnchoredPosition().x, 600);
}

TEST_F(FrameworkWidget, RichTextPutsPicturesIntoTheText) {
  const auto sprite = std::make_shared<Sprite>(Texture::White());
  sprite->SetName("sp_gold");
  int loads = 0;
  RichText::OnLoadSprite = [&](Image&, const std::string&) {
    ++loads;
    return sprite;
  };
  auto& text = Add<RichText>("text", {600, 40});
  text.SetText("pay <quad name=sp_gold size=30 width=1 /> now <quad name=sp_gold size=30 width=1 />");
  Frame();
  const auto images = text.Object().GetAllInChildren<Image>(true);
  ASSERT_EQ(images.size(), 2u);
  EXPECT_EQ(RectOf(*images[0]).Size(), Vector2(30, 30));
  EXPECT_LT(images[0]->Place().Position().x, images[1]->Place().Position().x);
  text.SetText("pay <quad name=sp_gold size=20 width=1 />");
  Frame();
  EXPECT_FALSE(images[1]->IsEnabled());
  EXPECT_EQ(loads, 2);
  RichText::OnLoadSprite = {};
}

TEST_F(FrameworkWidget, ATextShrinksUntilItFits) {
  auto& text = Add<ShrinkText>("text", {200, 60});
  text.SetBestFit(true);
  text.SetBestFitMinSize(10);
  text.SetBestFitMaxSize(40);
  text.SetText("short");
  Frame();
  EXPECT_EQ(text.VisibleLines(), 1);
  const auto height = [&text] {
    float low = 1e9f;
    float high = -1e9f;
    for (const Vertex& vertex : text.Mesh().Vertices()) {
      low = std::min(low, vertex.position.y);
      high = std::max(high, vertex.position.y);
    }
    return high - low;
  };
  const float large = height();
  text.SetText("some more words than before, which need several lines");
  Frame();
  EXPECT_GT(text.VisibleLines(), 1);
  EXPECT_LT(height(), 62);
  text.SetText("Donaudampfschifffahrtsgesellschaftskapitaen");
  Frame();
  EXPECT_FALSE(text.Mesh().IsEmpty()) << "what fits at no size is shown all the same";
  EXPECT_GT(large, 20);
  text.SetIntValue(5);
  text.SetIntValue(5, "%");
  EXPECT_EQ(text.GetText(), "5");
}

class SizedItem : public TableViewData {
 public:
  SizedItem(float height, int kind) : height(height), kind(kind) {}
  Vector2 GetSize() const override { return {100, height}; }
  int GetTemplateIndex() const override { return kind; }
  float height;
  int kind;
};

TEST_F(FrameworkWidget, ATableMayMixSizesAndTemplates) {
  auto& frame = Add<Image>("table").Object();
  frame.SetActive(false);
  auto& box = Add<Image>("TableViewBox", {100, 100}, &frame.Place());
  RectOf(box).SetPivot({0, 1});
  auto& home = Add<Image>("cellHome", {100, 100}, &box.Place());
  RectOf(home).SetPivot({0, 1});
  RectOf(home).SetAnchors({0, 1}, {0, 1});
  RectOf(home).SetAnchoredPosition({0, 0});
  box.Object().Add<ScrollView>().content = &RectOf(home);
  auto& table = frame.Add<TableViewEx>();
  table.cellSources = {&RectOf(Add<TableViewCellBase>("low", {100, 60})),
                       &RectOf(Add<TableViewCellBase>("high", {100, 100}))};
  frame.SetActive(true);
  const std::vector items{std::make_shared<SizedItem>(60.f, 0), std::make_shared<SizedItem>(100.f, 1),
                          std::make_shared<SizedItem>(60.f, 0)};
  table.SetDataList(items);
  Frame();
  EXPECT_FLOAT_EQ(table.GetPosition(2), -162);
  EXPECT_FLOAT_EQ(RectOf(home).Size().y, 222);
  EXPECT_EQ(table.GetMinIndex(70), 1);
  EXPECT_EQ(table.GetMinIndex(5000), 0);
  EXPECT_EQ(table.getCellList(0).size(), 1u) << "the third one is not seen yet";
  EXPECT_EQ(table.getCellList(1).size(), 1u);
  using State = TableViewEx::DataAdjacentState;
  EXPECT_EQ(table.GetDataAdjacentState(items[0], items[1]), State::after);
  EXPECT_EQ(table.GetDataAdjacentState(items[0], items[0]), State::notHaveData);
  EXPECT_EQ(table.GetDataAdjacentState(items[0], std::make_shared<SizedItem>(1.f, 0)),
            State::notAdjacentBefore);
  table.SetFocusDataConfirmVisible(items[2]);
  Frame(120);
  EXPECT_FLOAT_EQ(RectOf(home).AnchoredPosition().y, 122);
}

TEST_F(FrameworkWidget, AnUnderlineIsAsLongAsItsText) {
  auto& text = Add<Text>("text", {400, 40});
  text.SetText("_____");
  WidgetUtils::AddTextUnderline(&text);
  WidgetUtils::AddTextUnderline(&text);  // again, on the same child
  ASSERT_EQ(text.Place().ChildCount(), 1u);
  EXPECT_EQ(text.Place().Find("p_text_underline")->Object().Get<Text>()->GetText(), "_____");
}

class LockTest : public WindowTest {};

TEST_F(LockTest, LocksAreCountedAndAnOldTimeOutEndsNoNewLock) {
  engine::Transform* layer = Manager().GetRootForType(UIMediatorType::TopMostHud);
  const auto isLocked = [layer] { return layer->Object().Get<UILocker>() != nullptr; };
  int timeOuts = 0;
  UILocker::AddFullScreenLock(1, [&timeOuts] { ++timeOuts; });
  Frame(30);
  EXPECT_TRUE(engine::FindActive("LoadingFlag"));
  UILocker::RemoveFullScreenLock();
  EXPECT_FALSE(isLocked());
  EXPECT_FALSE(engine::FindActive("LoadingFlag"));
  UILocker::AddFullScreenLock(1, [&timeOuts] { ++timeOuts; });
  Frame(45);  // the first one's time is up
  EXPECT_EQ(timeOuts, 1);
  EXPECT_TRUE(isLocked());
  Frame(30);
  EXPECT_EQ(timeOuts, 2);
  EXPECT_FALSE(isLocked());

  const Lockables two = std::vector{Ref<RectTransform>(engine::RectOf(layer->Object()))};
  UILocker::DoLock(two);
  UILocker::DoLock(two);
  UILocker::DoUnlock(two);
  EXPECT_TRUE(isLocked());
  UILocker::DoUnlock(two);
  EXPECT_FALSE(isLocked());
}
