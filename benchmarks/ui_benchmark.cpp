// What the UI costs: frames with and without changes, windows with and without the cache, long lists against
// short ones.
#include <benchmark/benchmark.h>

#include <memory>
#include <vector>

#include "engine/frame.h"
#include "engine/ui/widgets.h"
#include "framework/ui/table_view.h"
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
      window.Child<engine::Text>("p_text_" + std::to_string(i)).Text("text");
    }
  }
};
REGISTER_WINDOW(LargeWindow);

class RowCell : public TableViewCellBase {
 public:
  using Self = RowCell;
  void OnFeedData(const DataObject& data) override { _text->SetText(std::to_string(data.Value<int>())); }
  static void Describe(WindowDescription<Self>& part) { part.Bind(FIELD(_text), "p_text"); }

 private:
  Ref<engine::Text> _text;
};
REGISTER_PART(RowCell);

class ListWindow : public UIMediator {
 public:
  using Self = ListWindow;
  void OnOpen(const std::shared_ptr<UIParameter>&) override {}
  void OnClose(const std::shared_ptr<UIParameter>&) override {}
  static void Describe(WindowDescription<Self>& window) {
    window.Bind(FIELD(table), "p_table").Cells<RowCell>();
  }
  Ref<TableView> table;
};
REGISTER_WINDOW(ListWindow);

UIManager& Manager() {
  static const bool isReady = [] {
    CreateUIRoot();
    UIManager::Instance().Initialize(nullptr);
    WindowCatalogue::RegisterMissing();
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
  engine::Step(0.01f);
  engine::DrawList drawn;
  int number = 0;
  for (auto _ : state) {
    ++number;
    for (int i = 0; i < state.range(0); ++i) {
      texts[static_cast<size_t>(i) * 100]->SetText(std::to_string(number));
    }
    engine::Step(0.01f);
    drawn.Clear();
    engine::Drawable::DrawAll(drawn);
  }
  engine::DestroyNow(Ref<engine::SceneObject>(&list));
}
BENCHMARK(FrameWithChanges)->Arg(0)->Arg(20)->Unit(benchmark::kMicrosecond);

void OpenAndCloseWindow(benchmark::State& state, const char* name) {
  UIManager& manager = Manager();
  for (auto _ : state) {
    manager.Close(manager.Open(name));
    engine::Step(0.01f);
  }
}
BENCHMARK_CAPTURE(OpenAndCloseWindow, new, "LargeWindow")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(OpenAndCloseWindow, cached, "CachedLargeWindow")->Unit(benchmark::kMicrosecond);

/// One frame of a list that moves by half a row.
void ScrollList(benchmark::State& state) {
  UIManager& manager = Manager();
  const int id = manager.Open("ListWindow");
  TableView& table = *static_cast<ListWindow*>(manager.GetUIMediator(id))->table;
  std::vector<int> rows(static_cast<size_t>(state.range(0)));
  table.SetDataList(rows);
  engine::Step(0.01f);
  auto& view = *table.Object().GetInChildren<engine::ScrollView>();
  const float end = view.content->Size().y - table.Object().GetInChildren<engine::Mask>()->WorldRect().height;
  float place = 0;
  for (auto _ : state) {
    place = place + 40 < end ? place + 40 : 0;
    view.content->SetAnchoredPosition({0, place});
    engine::Step(0.01f);
  }
  manager.Close(id);
}
BENCHMARK(ScrollList)->Arg(100)->Arg(10000)->Unit(benchmark::kMicrosecond);

}  // namespace

BENCHMARK_MAIN();
