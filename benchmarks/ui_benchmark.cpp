// What the UI costs: frames with and without changes, windows with and without the cache, long lists against
// short ones.
#include <benchmark/benchmark.h>

#include <cmath>
#include <memory>
#include <vector>

#include "engine/frame.h"
#include "engine/ui/widgets.h"
#include "framework/ui/table_view.h"
#include "framework/ui/table_view_ex.h"
#include "framework/ui/ui_manager.h"
#include "framework/ui/ui_root.h"
#include "framework/ui/window_description.h"

namespace {

/// A window with as many parts as the largest ones have.
class LargeWindow : public UIMediator {
 public:
  using Self = LargeWindow;
  void OnOpen(const std::shared_ptr<UIParameter>&) override {}
  void OnClose(const std::shared_ptr<UIParameter>&) override {}
  static void Describe(WindowDescription<Self>& window) {
    for (int i = 0; i < 200; ++i) {
      window.Text("text");
    }
  }
};
REGISTER_WINDOW(LargeWindow);

class Row : public TableViewData {
 public:
  explicit Row(int number) : number(number) {}
  // Heights alternate between 60 and 100, 80 on average, so a row's position can't be had by
  // multiplying one fixed height.
  engine::Vector2 GetSize() const override { return {800, number % 2 == 0 ? 60 : 100}; }
  int GetTemplateIndex() const override { return 0; }
  int number;
};

class RowCell : public TableViewCellBase {
 public:
  using Self = RowCell;
  void OnFeedData(const DataObject& data) override { _text->SetText(std::to_string(data.As<Row>()->number)); }
  static void Describe(WindowDescription<Self>& part) { part.CardRow().Text(BIND(_text, "p_text")); }

 private:
  Ref<engine::Text> _text;
};
REGISTER_PART(RowCell);

class ListWindow : public UIMediator {
 public:
  using Self = ListWindow;
  void OnOpen(const std::shared_ptr<UIParameter>&) override {}
  void OnClose(const std::shared_ptr<UIParameter>&) override {}
  static void Describe(WindowDescription<Self>& window) { window.List<RowCell>(BIND(table, "p_table")); }
  // ScrollList reaches the list through this name, so every window it is used with needs a public
  // member called `table`.
  Ref<TableView> table;
};
REGISTER_WINDOW(ListWindow);

class MixedListWindow : public UIMediator {
 public:
  using Self = MixedListWindow;
  void OnOpen(const std::shared_ptr<UIParameter>&) override {}
  void OnClose(const std::shared_ptr<UIParameter>&) override {}
  // This window differs from ListWindow only in the type of its table, so the two ScrollList
  // benchmarks compare the lists and nothing else.
  static void Describe(WindowDescription<Self>& window) { window.List<RowCell>(BIND(table, "p_table")); }
  Ref<TableViewEx> table;
};
REGISTER_WINDOW(MixedListWindow);

UIManager& Manager() {
  // The static makes the setup run once, whichever benchmark comes first. Each benchmark must get
  // the manager through this function, or it may find no root and no registered windows.
  static const bool isReady = [] {
    CreateUIRoot();
    UIManager::Instance().Initialize(nullptr);
    WindowCatalogue::RegisterMissing();
    // The same window gets a second name with other settings, so OpenAndCloseWindow can measure
    // both ways with the same content.
    UIManager::Instance().RegisterUI("CachedLargeWindow", "LargeWindow", UIMediatorType::Popup, 0, false,
                                     false, true);
    return true;
  }();
  (void)isReady;
  return UIManager::Instance();
}

/// One frame with 2,000 widgets, of which some get another text. The frame in which none does is the
/// baseline.
void FrameWithChanges(benchmark::State& state) {
  UIManager& manager = Manager();
  engine::SceneObject& list =
      engine::SceneObject::CreateRect("list", manager.GetRootForType(UIMediatorType::Hud));
  std::vector<engine::Text*> texts;
  for (int i = 0; i < 2000; ++i) {
    texts.push_back(&engine::SceneObject::CreateRect("text", &list.Place()).Add<engine::Text>());
    texts.back()->SetText("text");
  }
  // The first frame after creating the widgets runs outside the loop, so that its work doesn't
  // count for the frames measured.
  engine::Step(0.01f);
  engine::DrawList drawn;
  int number = 0;
  for (auto _ : state) {
    // The number grows with each frame, so the chosen widgets get a text that differs from their
    // last one.
    ++number;
    for (int i = 0; i < state.range(0); ++i) {
      // Changed widgets lie 100 apart: with the argument 20 they are 0, 100 and so on up to 1900.
      // More than 20 would reach past the 2000 texts.
      texts[static_cast<size_t>(i) * 100]->SetText(std::to_string(number));
    }
    engine::Step(0.01f);
    // Without clearing, the list would carry the earlier frames' drawing along.
    drawn.Clear();
    engine::Drawable::DrawAll(drawn);
  }
  // The widgets must go, or later runs would have them in their frames as well.
  engine::DestroyNow(Ref<engine::SceneObject>(&list));
}
BENCHMARK(FrameWithChanges)->Arg(0)->Arg(20)->Unit(benchmark::kMicrosecond);

void OpenAndCloseWindow(benchmark::State& state, const char* name) {
  UIManager& manager = Manager();
  for (auto _ : state) {
    const int id = manager.Open(name);
    engine::Step(0.01f);  // its first frame, with the layout and all meshes
    manager.Close(id);
  }
}
BENCHMARK_CAPTURE(OpenAndCloseWindow, new, "LargeWindow")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(OpenAndCloseWindow, cached, "CachedLargeWindow")->Unit(benchmark::kMicrosecond);

/// One frame of a list that moves by half a row.
template <class Window>
void ScrollList(benchmark::State& state) {
  UIManager& manager = Manager();
  // The window is found by its type, so the cast in the next line fits the window that is opened.
  const int id = manager.Open(WindowCatalogue::Find(typeid(Window))->name);
  auto& table = *static_cast<Window*>(manager.GetUIMediator(id))->table;
  std::vector<std::shared_ptr<Row>> rows;
  for (int i = 0; i < state.range(0); ++i) {
    // Numbers from 10,000 to 19,999 all have five digits, so the texts are equally long in the
    // short and the long list.
    rows.push_back(std::make_shared<Row>(10'000 + i));
  }
  table.SetDataList(rows);
  // These frames run before the content's height is read below, and outside the timing.
  engine::Step(0.01f);
  engine::Step(0.01f);
  engine::RectTransform& content = *table.Object().template GetInChildren<engine::ScrollView>()->content;
  // The last rows, where a search from the start would cost most.
  constexpr float Way = 5000;
  // With 10,000 rows of 80 on average and no gaps, the content is 800,000 high and the start is
  // 794,280. With 100 rows it is 8,000 and 2,280. A list lower than 5,720 would give a negative
  // start.
  const float start = content.Size().y - Way - 720;
  float moved = 0;
  for (auto _ : state) {
    // Steps of 40 are half an average row. After 125 frames the sum reaches 5000 and wraps to 0,
    // so the position stays between start and start + 4960 however many iterations run.
    moved = std::fmod(moved + 40, Way);
    content.SetAnchoredPosition({0, start + moved});
    engine::Step(0.01f);
  }
  manager.Close(id);
}
BENCHMARK(ScrollList<ListWindow>)->Arg(100)->Arg(10000)->Unit(benchmark::kMicrosecond);
BENCHMARK(ScrollList<MixedListWindow>)->Arg(100)->Arg(10000)->Unit(benchmark::kMicrosecond);

}  // namespace

BENCHMARK_MAIN();
