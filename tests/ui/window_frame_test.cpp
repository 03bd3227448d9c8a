// Panels follow their content, and cells their table.
#include "framework/ui/look/window_look.h"
#include "tests/ui/sample_windows.h"
#include "tests/ui/window_fixture.h"

using namespace engine;

namespace {

// Opens windows through the UI manager and checks the sizes and edges that the layout gives them.
// Open registers what is missing, opens by name and waits two frames; Part then looks an object up
// in that window by its unique name, so Open has to come first. LetterWindow has a height of 0 and
// one paragraph, which lets the tests watch the panel follow its text.
class LetterWindow : public UIMediator {
 public:
  using Self = LetterWindow;
  static void Describe(WindowDescription<Self>& window) {
    window.Size(800, 0);
    window.Paragraph("").Name("p_text_letter");
  }
  void OnOpen(const std::shared_ptr<UIParameter>&) override {}
  void OnClose(const std::shared_ptr<UIParameter>&) override {}
};
REGISTER_WINDOW(LetterWindow);

class WindowFrame : public WindowTest {
 protected:
  void Open(const char* name) {
    WindowCatalogue::RegisterMissing();
    window = Manager().GetUIMediator(Manager().Open(name));
    Frame(2);
  }
  template <class T = RectTransform>
  T& Part(std::string_view name) const {
    return *window->GetWithUniqueName<T>(name);
  }

  UIMediator* window = nullptr;
};

}  // namespace

TEST_F(WindowFrame, APanelGrowsWithItsTextAndThenScrolls) {
  Open("LetterWindow");
  // Gives the panel's height for that many sentences, read two frames later so that the layout has
  // caught up.
  const auto show = [this](int sentences) {
    std::string text;
    for (int i = 0; i < sentences; ++i) {
      text += "The walls of this city have never been taken. ";
    }
    Part<Text>("p_text_letter").SetText(text);
    Frame(2);
    return Part("panel").Size().y;
  };
  const float low = show(1);
  const float higher = show(12);
  EXPECT_GT(higher, low + 50);
  EXPECT_FALSE(Part<ScrollView>("body_view").IsEnabled());
  EXPECT_EQ(show(1), higher) << "it doesn't jump back";

  // Sixty sentences exceed the limit, so the height stops exactly there and the rest has to be
  // scrolled.
  EXPECT_EQ(show(60), WindowLook::MostWindowHeight);
  Drag(At(0, -100), At(0, 100));
  EXPECT_GT(Part("content").AnchoredPosition().y, 100);
  EXPECT_TRUE(Part("scrollbar").Object().ActiveSelf());
}

TEST_F(WindowFrame, CellsFillTheirTableOnAnyScreen) {
  Open("FullWindow");
  for (const int width : {1280, 1920}) {
    Screen::SetSize(width, 720);
    Frame(3);
    // Corner 2 lies opposite corner 0, so its x is the right edge.
    const RectTransform& last = *RectOf(Part<TableView>("p_table_goods").GetCell<GoodsCell>(5)->Object());
    EXPECT_NEAR(last.WorldCorners()[2].x, Part("TableViewBox").WorldCorners()[2].x, 0.01f) << width;
  }
}
