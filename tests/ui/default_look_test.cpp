// What makes a default template tidy: panels follow their content, and rows keep together what belongs
// together.
#include "framework/ui/look/object_name.h"
#include "framework/ui/look/window_look.h"
#include "tests/ui/sample_windows.h"
#include "tests/ui/window_fixture.h"

using namespace engine;

namespace {

// A small window whose template is made from names alone: fields that share a stem, such as
// "p_text_power" and "p_value_power", have to be recognised as belonging together. The tests open
// it by name and then look at where its parts have ended up.
class StatsWindow : public UIMediator {
 public:
  using Self = StatsWindow;
  static void Describe(WindowDescription<Self>& window) {
    // The height of 0 leaves it to the content how high the panel becomes.
    window.Size(800, 0);
    for (const std::string stem : {"power", "load", "speed"}) {
      window.Child<Text>("p_text_" + stem).Label("id_" + stem);
      window.Child<Text>("p_value_" + stem);
    }
    window.Child<Slider>("p_progress_bar");
    window.Child<Text>("p_progress_bar_value");
    window.Child<Text>("p_text_description");
    window.Child<Image>("p_icon_backpack");
    window.Child<Button>("p_btn_view");
    window.Child<Text>("p_text_view");
  }
  void OnOpen(const std::shared_ptr<UIParameter>&) override {}
  void OnClose(const std::shared_ptr<UIParameter>&) override {}
};
REGISTER_WINDOW(StatsWindow);

class DefaultLook : public WindowTest {
 protected:
  void Open(const char* name) {
    // Has to come before the window is opened by its name. The frames afterwards give the layout
    // time to settle before anything is measured.
    WindowCatalogue::RegisterMissing();
    window = Manager().GetUIMediator(Manager().Open(name));
    Frame(2);
  }
  template <class T = RectTransform>
  T& Part(std::string_view name) const {
    // The window has to be open and to have a T under this name, because the result is used
    // without a check.
    return *window->GetWithUniqueName<T>(name);
  }

  UIMediator* window = nullptr;
};

}  // namespace

TEST_F(DefaultLook, ValuesStayBesideTheirLabelsAndCaptionsOnTheirControls) {
  Open("StatsWindow");
  for (const std::string stem : {"power", "load", "speed"}) {
    const Vector2 apart = MiddleOf(Part("p_value_" + stem)) - MiddleOf(Part("p_text_" + stem));
    EXPECT_GT(apart.x, 0) << stem;
    EXPECT_EQ(apart.y, 0) << stem;
  }
  EXPECT_EQ(Part("p_text_view").Parent(), &Part("p_btn_view"));
  EXPECT_EQ(Part("p_progress_bar_value").Parent(), &Part("p_progress_bar"));
  EXPECT_FALSE(Part<Slider>("p_progress_bar").handleRect);
  // The name contains "back" only as the beginning of a longer word, so the image keeps the size
  // of an icon.
  EXPECT_EQ(Part("p_icon_backpack").Size().y, WindowLook::IconSize) << "it is no background";
}

TEST_F(DefaultLook, APanelGrowsWithItsTextAndThenScrolls) {
  Open("StatsWindow");
  const auto show = [this](int sentences) {
    std::string text;
    for (int i = 0; i < sentences; ++i) {
      text += "The walls of this city have never been taken. ";
    }
    Part<Text>("p_text_description").SetText(text);
    Frame(2);
    return Part("panel").Size().y;
  };
  const float low = show(1);
  const float higher = show(6);
  EXPECT_GT(higher, low + 50);
  EXPECT_FALSE(Part<ScrollView>("body_view").IsEnabled());
  // The height for six sentences is kept when only one is left.
  EXPECT_EQ(show(1), higher) << "it doesn't jump back";

  // Sixty sentences need more than a window may take, so the panel stops at its limit and the rest
  // has to be scrolled.
  EXPECT_EQ(show(60), WindowLook::MostWindowHeight);
  Drag(At(0, -100), At(0, 100));
  EXPECT_GT(Part("content").AnchoredPosition().y, 100);
  EXPECT_TRUE(Part("scrollbar").Object().ActiveSelf());
}

TEST_F(DefaultLook, CellsFillTheirTableOnAnyScreen) {
  Open("FullWindow");
  for (const int width : {1280, 1920}) {
    Screen::SetSize(width, 720);
    Frame(3);
    const RectTransform& last = *RectOf(Part<TableView>("p_table_goods").GetCell<GoodsCell>(5)->Object());
    // The right edges are compared at both widths, so the cells have to be fitted again after the
    // screen has changed.
    EXPECT_NEAR(last.WorldCorners()[2].x, Part("TableViewBox").WorldCorners()[2].x, 0.01f) << width;
  }
}

TEST(ObjectName, IsReadByWholeWords) {
  // A capital and a digit bound a word just as an underscore does, while "red" at the end of
  // "required" is no word.
  EXPECT_TRUE(HasWord("_btnBack2", {"back"}));
  EXPECT_FALSE(HasWord("p_btn_required", {"red"}));
  // The prefix is left out, and only the first word keeps a capital.
  EXPECT_EQ(CaptionOf("p_btn_send_gift"), "Send gift");
  EXPECT_EQ(CaptionOf("AllianceShop"), "Alliance shop");
}
