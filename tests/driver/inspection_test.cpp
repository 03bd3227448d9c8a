// Each check of the tour of all windows, on a window that is broken on purpose.
#include "driver/practice_window.h"
#include "engine/platform/app_events.h"
#include "game/driver/screen_reading.h"
#include "game/driver/window_tour.h"
#include "support/story.h"
#include "util/sprites/sprite_manager.h"

namespace {

using Inspection = Story;

/// Takes a widget out of its layout and gives it a place of its own.
engine::RectTransform& Loosen(engine::Component& widget, PracticeWindow& window) {
  // Gives back the rect so that a caller can move or scale the loosened widget in the same
  // statement.
  engine::RectTransform& rect = *engine::RectOf(widget.Object());
  rect.SetParent(&window.Place());
  // Both anchors lie at one point, the centre, so the size delta set next is the whole size of the
  // widget: 200 by 30, whatever the size of the window.
  rect.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
  rect.SetSizeDelta({200, 30});
  return rect;
}

// One way to spoil the window, with the fault that the tour has to report for it.
struct Breakage {
  // Matched against the kind and the detail joined as "kind: detail", so it has to begin with the
  // kind.
  const char* fault;  // a pattern
  void (*spoil)(PracticeWindow& window);
};

// The lambdas capture nothing, which is what lets them be plain function pointers. They run at the
// end of OnOpen, when the widgets are bound and the table has its rows.
const Breakage Breakages[] = {
    {"error: on purpose", [](PracticeWindow&) { NLogger::Error("on purpose"); }},
    {"error: *thrown on purpose*", [](PracticeWindow&) { throw std::runtime_error("thrown on purpose"); }},
    {"closed: *", [](PracticeWindow& w) { w.CloseSelf(); }},
    {"key: p_text_status shows a key*",
     [](PracticeWindow& w) { w.status->SetText("Level: <b>no_such_text</b>"); }},
    {"key: p_text_status has a gap*", [](PracticeWindow& w) { w.status->SetText("Level {0}"); }},
    {"sprite: p_icon lacks nothing_like_it",
     [](PracticeWindow& w) { SpriteManager::Instance().LoadSprite("nothing_like_it", w.icon, ""); }},
    {"sprite: p_icon is a white box*", [](PracticeWindow& w) { w.icon->SetSprite(nullptr); }},
    {"caption: p_btn_go *", [](PracticeWindow& w) { w.caption->SetText(""); }},
    {"cut: p_text_status has room for*",
     [](PracticeWindow& w) {
       // Three things are needed to cut the text: a box that no layout can enlarge, no best fit
       // that would shrink the letters, and an overflow mode that drops what is left over.
       Loosen(*w.status, w);
       w.status->SetBestFit(false);
       w.status->SetVerticalOverflow(engine::VerticalWrapMode::Truncate);
       w.status->SetText(
           "The lord's scribes have written far more than this little box can ever hold, and go on.");
     }},
    {"cut: p_text_status lies * beyond*",
     [](PracticeWindow& w) {
       // The text keeps its size but stands 2000 units above the centre.
       Loosen(*w.status, w).SetAnchoredPosition({0, 2000});
     }},
    {"cut: p_text_status is never drawn*", [](PracticeWindow& w) { w.status->Object().Add<engine::Text>(); }},
    {"small: p_text_status *",
     [](PracticeWindow& w) { Loosen(*w.status, w).SetLocalScale(engine::Vector3(0.4f)); }},
    {"faint: p_text_status *",
     [](PracticeWindow& w) {
       // Both widgets get the same centre and size, so the black text lies on a black box. Without
       // its sprite the icon is a plain area of its colour.
       Loosen(*w.icon, w);
       Loosen(*w.status, w);
       w.icon->SetSprite(nullptr);
       w.icon->SetColor(engine::Color::Black());
       w.status->SetColor(engine::Color::Black());
     }},
    {"tight: *p_text_go reaches*",
     [](PracticeWindow& w) {
       // With best fit on, the caption would shrink into the button. With it off and overflow
       // allowed, the long line runs on past the side.
       w.caption->SetBestFit(false);
       w.caption->SetHorizontalOverflow(engine::HorizontalWrapMode::Overflow);
       w.caption->SetText("Go wherever the wind and the road may take you");
     }},
    {"uneven: p_table has letters of*",
     [](PracticeWindow& w) {
       // OnOpen has only just handed over the data when this code runs, so the rows are changed a
       // little later.
       w.Listen().After(0.1f, [&w] {  // the rows are there
         const engine::SceneObject& rows = w.table->Place().Find("TableViewBox/cellHome")->Object();
         for (const auto& keeper : rows.Components()) {
           keeper->SetEnabled(false);  // what evens them out
         }
         // One text alone gets the smaller limit. The others keep theirs, and that difference is
         // the fault.
         rows.GetAllInChildren<engine::Text>().front()->SetBestFitMaxSize(15);
       });
     }},
    {"offscreen: p_btn_go *",
     [](PracticeWindow& w) {
       // Here the offset is sideways and on the button, so the fault concerns a control that can't
       // be reached.
       Loosen(*w.button, w).SetAnchoredPosition({2000, 0});
     }},
    {"listener: PracticeWindow is left in some_event",
     [](PracticeWindow& w) {
       // OnClose doesn't take this listener away, so it outlives the window. The same goes for the
       // three cases after it, each with another place to be left in.
       EventManager::Instance().AddListener("some_event", To<&PracticeWindow::OnEvent>(&w));
     }},
    {"listener: PracticeWindow is left in Some:Answer",
     [](PracticeWindow& w) {
       ServiceManager::Instance().AddResponseCallback("Some:Answer", To<&PracticeWindow::OnAnswer>(&w));
     }},
    {"listener: PracticeWindow is left in the tickers",
     [](PracticeWindow& w) { GameFacade::Instance().AddTicker(&w); }},
    {"listener: PracticeWindow is left in a signal*",
     [](PracticeWindow& w) { engine::AppEvents::Focus().Add(To<&PracticeWindow::OnSignal>(&w)); }},
};

// Visits the window once for each breakage and then once unspoiled, so that a check that reports
// too much fails as well as one that reports nothing.
TEST_F(Inspection, FindsEachFaultAndNoneInASoundWindow) {
  const auto visit = [this](std::function<void(PracticeWindow&)> spoil) {
    // The hook is static because the tour creates the window itself and the test has no instance
    // to prepare. Each visit replaces the hook of the one before.
    PracticeWindow::spoil = std::move(spoil);
    std::vector<std::string> faults;
    // The pattern has to match at least one window, as the first match is taken without a look at
    // the size of the list.
    for (const WindowFault& fault : WindowTour::Visit(player, *WindowTour::Choose({"Practice*"}).front())) {
      faults.push_back(fault.kind + ": " + fault.detail);
    }
    return faults;
  };
  for (const Breakage& breakage : Breakages) {
    const auto isIt = [&breakage](const std::string& fault) {
      return ScreenReading::Matches(breakage.fault, fault);
    };
    // Contains, not equality: one breakage may bring other faults with it, and these don't matter
    // here.
    EXPECT_THAT(visit(breakage.spoil), testing::Contains(testing::Truly(isIt))) << breakage.fault;
  }
  // An empty function leaves the window as it is. Coming last, this visit also shows that nothing
  // of the spoiled ones lingers, and it leaves the static hook empty for later tests.
  EXPECT_THAT(visit({}), testing::IsEmpty());
}

}  // namespace
