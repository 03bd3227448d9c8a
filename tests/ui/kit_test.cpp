// The kit: typed parameters, listeners that end with their owners, and nested descriptions.
#include "engine/ui/widgets.h"
#include "framework/core/game_facade.h"
#include "framework/service/service_manager.h"
#include "framework/service/ui_locker.h"
#include "framework/ui/kit/late_rows.h"
#include "framework/ui/kit/tab_pages.h"
#include "framework/ui/kit/window.h"
#include "framework/ui/table_view.h"
#include "framework/ui/window_description.h"
#include "game/base/generic_event.h"
#include "tests/ui/window_fixture.h"

using testing::ElementsAre;
using testing::HasSubstr;

// Tests the window kit on small windows of its own, which are described, opened, filled and tapped
// as the game's would be. The static bell and calls of GuestWindow are shared: windows and cells
// listen to the bell and write into calls, so the order of entries tells who was listening and
// when. The Kit fixture empties calls before each test. Most layout checks need frames to pass
// after opening or a change, before sizes and visibility are read.
struct GuestParameter {
  int seat = 7;
};
// Adds nothing of its own; it shows that a window takes a parameter derived from the one it names.
struct HonouredGuestParameter : GuestParameter {};
DECLARE_WINDOW(GuestWindow, GuestParameter);

class GuestWindow : public Window<GuestParameter> {
 public:
  using Self = GuestWindow;
  static void Describe(WindowDescription<Self>& window) { window.Popup().UseCache().Text("guest"); }
  using Window::Given;

  // Static, so that a test can still ring it when the window is hidden or closed.
  static inline Signal<int> bell;
  static inline std::vector<std::string> calls;

 private:
  void OnOpen() override {
    Listen().On(bell, &Self::OnBell);
    // The same method is added twice on purpose: one ring is expected to write a single "bell"
    // entry.
    Listen().On(bell, &Self::OnBell);
  }
  void OnShow() override {
    // Ends when the window is hidden, while the listeners from OnOpen go on until it is closed.
    ListenWhileShown().On(bell, [] { calls.emplace_back("shown"); });
  }
  void OnClose() override { calls.emplace_back("closed"); }
  void OnBell(int strokes) { calls.push_back("bell " + std::to_string(strokes)); }
};
REGISTER_WINDOW(GuestWindow);

namespace {

// An optional parameter may be left out: Given then returns a default one with seat 7, and
// WasGiven tells the difference.
class StrangerWindow : public Window<std::optional<GuestParameter>> {
 public:
  using Self = StrangerWindow;
  static void Describe(WindowDescription<Self>& window) { window.Popup().Text("stranger"); }
  using Window::Given;
  using Window::WasGiven;
};

// True if the call would compile; nothing is opened.
template <class W, class... Given>
concept OpensWith = requires(Given... given) {
  Open<W>(given...);
};
static_assert(OpensWith<GuestWindow, HonouredGuestParameter>);
// A required parameter that is missing or only of the base type is refused at compile time.
// Opening by name gets around this check, so there the window has to find out when it runs.
static_assert(!OpensWith<GuestWindow, UIMediator::UIParameter> && !OpensWith<GuestWindow>);

struct Dish {
  std::string name;
};

class DishCell : public ListCell<Dish> {
 public:
  using Self = DishCell;
  static void Describe(WindowDescription<Self>& cell) { cell.CardRow().Text(BIND(_name)); }

  Ref<engine::Text> _name;

 private:
  void OnFeed(const Dish& dish) override {
    _name->SetText(dish.name);
    // The name is copied, because the listener is called long after OnFeed has returned. Cells are
    // fed again and again, so Listen has to end what the previous item had registered.
    Listen().On(GuestWindow::bell, [name = dish.name] { GuestWindow::calls.push_back(name); });
  }
};
REGISTER_PART(DishCell);

// Has one of each thing the tests look at. The first tab holds two columns, with a list and its
// foot on the left and two states on the right; the second holds a single cell and two repeated
// lists. The names given to panes are what Named searches for.
class MenuWindow : public Window<> {
 public:
  using Self = MenuWindow;
  static void Describe(WindowDescription<Self>& window) {
    Pane tabs = window.Popup().Tabs(BIND(_tabs), &Self::OnTabChosen);
    auto [left, right] = tabs.Page("dishes").Columns(1, 2);
    left.Name("left").List<DishCell>(BIND(_dishes)).Empty(BIND(_hint), "nothing");
    left.Foot().Button(BIND(_refill), "refill", &Self::CloseSelf);
    Pane states = right.Name("right").States(BIND(_states));
    states.Card().Name("open").Paragraph(
        "A text that is long enough to push its neighbour aside if it could.");
    states.Card().Name("closed").On("sp_of_a_bundle").Text("closed");
    Pane specials = tabs.Page("specials");
    specials.Part(BIND(_special));
    specials.Repeat<DishCell>(BIND(_sides), 2);
    // Awaited keeps "none" away until the list has been filled, even if only with nothing. The
    // list of dishes lacks it and shows its hint after a while.
    specials.Repeat<DishCell>(BIND(_wines), 2).Empty(BIND(_noWine), "none").Awaited();
    window.Foot().Button(BIND(_order), "order", &Self::CloseSelf);
  }
  void OnTabChosen(int index) { chosen.push_back(index); }

  Ref<TabPages> _tabs;
  Ref<TableView> _dishes;
  Ref<engine::Text> _hint;
  Ref<StateSwitch> _states;
  Ref<DishCell> _special;
  Ref<PartList> _sides;
  Ref<PartList> _wines;
  Ref<engine::Text> _noWine;
  Ref<engine::Button> _order;
  Ref<engine::Button> _refill;
  std::vector<int> chosen;
};
REGISTER_WINDOW(MenuWindow);
REGISTER_WINDOW(StrangerWindow);

class Kit : public WindowTest {
 protected:
  Kit() {
    // The windows above have to be in the catalogue before a test opens one.
    WindowCatalogue::RegisterMissing();
    GuestWindow::calls.clear();
  }
  MenuWindow& OpenMenu() {
    Open<MenuWindow>();
    Frame(2);
    return *FindWindow<MenuWindow>();
  }
  // Needs an open MenuWindow, since the result of the search is dereferenced unchecked.
  static engine::RectTransform& Named(const char* name) {
    return *FindWindow<MenuWindow>()->GetWithUniqueName<engine::RectTransform>(name);
  }
  // Tells whether the object and all its parents are active, not whether it is inside the screen
  // or covered.
  static bool IsSeen(const engine::Component& widget) { return widget.Object().ActiveInHierarchy(); }
};

struct Owner : Managed {
  Listeners listeners{this};
};

struct KnockEvent : NamedEvent<KnockEvent> {
  static constexpr const char* NAME = "knock";
};

struct OrderRequest {
  static constexpr const char* SERVICE_EVENT_NAME = "Inn:Order";
};

}  // namespace

TEST_F(Kit, AWindowGetsItsParameterOrOneDerivedFromIt) {
  Open<GuestWindow>({.seat = 3});
  EXPECT_EQ(FindWindow<GuestWindow>()->Given().seat, 3);
  CloseWindow<GuestWindow>();
  // Opened by name, the parameter travels as its base type, and Given returns the GuestParameter
  // part of it.
  Manager().Open("GuestWindow", AsParameter(HonouredGuestParameter{{.seat = 1}}));
  EXPECT_EQ(FindWindow<GuestWindow>()->Given().seat, 1);
}

TEST_F(Kit, OnlyAMissingRequiredParameterLogsAndCloses) {
  Open<StrangerWindow>();
  EXPECT_EQ(FindWindow<StrangerWindow>()->Given().seat, 7);
  EXPECT_FALSE(FindWindow<StrangerWindow>()->WasGiven());
  // Drops whatever the first window logged, so that the message expected below can only come from
  // the second.
  problems.clear();

  Manager().Open("GuestWindow");
  EXPECT_EQ(FindWindow<GuestWindow>(), nullptr);
  EXPECT_THAT(problems, testing::Contains(HasSubstr("GuestWindow needs a GuestParameter")));
  // Not even "closed" is written: a window refused for its parameter never got as far as being
  // open.
  EXPECT_THAT(GuestWindow::calls, ElementsAre());
}

TEST_F(Kit, ACachedWindowListensOnceAndOnlyWhileItIsOpenOrShown) {
  for (int round = 0; round < 2; ++round) {
    const int id = Open<GuestWindow>({});
    GuestWindow::bell(1);
    Manager().Hide(id);
    GuestWindow::bell(2);
    Manager().Close(id);
    GuestWindow::bell(3);
    // Bell 1 is heard by both listeners, bell 2 after hiding only by the one from OnOpen, bell 3
    // after closing by none. The exchange empties calls for the second round, which opens the
    // cached window again.
    EXPECT_THAT(std::exchange(GuestWindow::calls, {}), ElementsAre("bell 1", "shown", "bell 2", "closed"));
    // One listener from OnOpen and one from OnShow. If those of the first round stayed, the second
    // would count four.
    EXPECT_EQ(GuestWindow::bell.Size(), 2u) << "ended listeners don't pile up";
  }
}

TEST_F(Kit, RowsThatAreNotSeenAtFirstFollowOneInEachFrame) {
  MenuWindow& menu = OpenMenu();
  menu._tabs->Select(1);
  const auto serve = [&menu](std::vector<std::string> names) {
    // Two rows are made at once and the others later, one in each frame.
    AddAsSeen(menu._sides, 2, std::move(names),
              [&menu](const std::string& name) { menu._sides->Add<DishCell>().Feed(Dish{name}); });
  };
  serve({"bread", "olives", "cheese"});
  // Comes before any frame has passed, so it must clear the two rows of the first call and also
  // cancel "cheese", which was still to follow.
  serve({"soup", "stew", "pie", "cake"});
  std::vector<size_t> counts;
  for (int frame = 0; frame < 5; ++frame) {
    counts.push_back(menu._sides->Count());
    Frame();
  }
  // Counted before each frame: two rows at once, then "pie" and "cake" one frame apart, and no
  // fifth.
  EXPECT_THAT(counts, ElementsAre(2, 2, 3, 4, 4));
  EXPECT_EQ(menu._sides->At<DishCell>(3)._name->GetText(), "cake");
}

TEST_F(Kit, AListGetsAsManyTabsAsItHasFilters) {
  MenuWindow& menu = OpenMenu();
  const auto& bar = menu._tabs->Place().Find("tabs")->Children();
  const auto captions = [&bar] {
    std::vector<std::string> seen;
    for (const auto& tab : bar) {
      // Tabs no longer needed may stay as hidden children, so only active ones count.
      if (tab->ActiveSelf()) seen.push_back(tab->GetInChildren<engine::Text>()->GetText());
    }
    return seen;
  };
  // Four tabs for two pages: a list may use the bar as a filter, where a tab needs no page of its
  // own.
  menu._tabs->SetTabs({"soups", "fish", "cakes", "wines"});
  EXPECT_THAT(captions(), ElementsAre("soups", "fish", "cakes", "wines"));
  bar[3]->Get<engine::Button>()->onClick();
  EXPECT_EQ(menu._tabs->Selected(), 3);
  menu._tabs->SetTabs({"bread"});
  EXPECT_THAT(captions(), ElementsAre("bread"));
}

TEST_F(Kit, EveryKindOfListenerEndsWithItsOwner) {
  auto owner = std::make_shared<Owner>();
  std::string heard;
  owner->listeners.Event<KnockEvent>([&](const KnockEvent&) { heard += "event "; });
  owner->listeners.Answer<OrderRequest>([&](bool result) { heard += result ? "yes " : "no "; });
  owner->listeners.Success<OrderRequest>([&] { heard += "success "; });
  owner->listeners.Push("served", [&](const Json& payload) { heard += payload.AsText(); });
  owner->listeners.EveryFrame([&] { heard += "tick "; });
  owner->listeners.After(0, [&] { heard += "once "; });
  const auto raiseAll = [&] {
    RaiseEvent(KnockEvent());
    RaiseEvent(KnockEvent::NAME);
    // Answer hears both results and Success only the good one, which makes "no yes success".
    for (const bool result : {false, true}) {
      ServiceManager::Instance().DispatchCallback("Inn:Order", result, ServiceResponse());
    }
    ServiceManager::Instance().DispatchCallback("served", true, ServiceResponse({}, "soup "));
    // Two ticks tell the lasting listener from the single one: "tick" comes twice, "once" only in
    // the first.
    GameFacade::Instance().Tick(0);
    GameFacade::Instance().Tick(0);
    return std::exchange(heard, {});
  };
  EXPECT_EQ(raiseAll(), "event no yes success soup tick once tick ");
  // Destroying the owner is all it takes; nobody ends the listeners by hand, and the same events
  // then leave heard empty.
  owner.reset();
  EXPECT_EQ(raiseAll(), "");
}

TEST_F(Kit, AListenerThatEndsDuringASignalIsNotCalledByIt) {
  const auto owner = std::make_shared<Owner>();
  Signal<> signal;
  // The first listener ends both while the signal is going through them, so the second must be
  // skipped although it was there when the signal began.
  owner->listeners.On(signal, [&] { owner->listeners.End(); });
  owner->listeners.On(signal, [] { ADD_FAILURE(); });
  signal();
}

TEST_F(Kit, ACellListensOnlyForItsPresentItem) {
  MenuWindow& menu = OpenMenu();
  menu._dishes->SetItems(std::vector<Dish>{{"soup"}, {"stew"}});
  Frame(2);
  // The cell of "soup" is fed "pie" and that of "stew" is no longer needed. A listener left over
  // from either would add its name at the bell.
  menu._dishes->SetItems(std::vector<Dish>{{"pie"}});
  Frame(2);
  GuestWindow::bell(1);
  EXPECT_THAT(GuestWindow::calls, ElementsAre("pie"));
}

TEST_F(Kit, ColumnsKeepTheirSharesAndStatesOnePlace) {
  MenuWindow& menu = OpenMenu();
  EXPECT_NEAR(Named("right").Size().x, 2 * Named("left").Size().x, 1);
  EXPECT_EQ(Named("right").Size().y, Named("left").Size().y);
  // Heights grow upwards, so the foot's button has to lie below the lower edge of the left column.
  EXPECT_LT(MiddleOf(*menu._order).y, MiddleOf(Named("left")).y - Named("left").Size().y / 2);

  const engine::Vector2 place = MiddleOf(Named("open"));
  EXPECT_FALSE(IsSeen(Named("closed")));
  menu._states->Show(1);
  Frame(2);
  EXPECT_FALSE(IsSeen(Named("open")));
  EXPECT_EQ(MiddleOf(Named("closed")).x, place.x);
}

TEST_F(Kit, AFootWithoutButtonsTakesNoRoom) {
  MenuWindow& menu = OpenMenu();
  const auto bottomOf = [](const engine::Component& widget) {
    return MiddleOf(widget.Place()).y - engine::RectOf(widget.Object())->Size().y / 2;
  };
  EXPECT_GT(bottomOf(*menu._dishes), bottomOf(*menu._refill));
  menu._refill->Object().SetActive(false);
  Frame(2);
  // With its only button hidden the foot has no height, and the list reaches down to the edge of
  // the column.
  EXPECT_NEAR(bottomOf(*menu._dishes), bottomOf(Named("left")), 0.5f);
}

TEST_F(Kit, ASurfaceStretchesASpriteThatComesLaterByItsBorders) {
  OpenMenu();
  const auto* image = Named("closed").Get<engine::Image>();
  // If the sprite were already there, the type checked next could have been chosen from it.
  ASSERT_FALSE(image->GetSprite());
  EXPECT_EQ(image->GetImageType(), engine::Image::ImageType::Sliced);
}

/// A spinner lies over a locked object as its next sibling.
TEST_F(Kit, ALockedTabOrStateMovesNoOther) {
  MenuWindow& menu = OpenMenu();
  const Lockables locked =
      std::vector{Ref<engine::RectTransform>(&Named("dishes")), Ref<engine::RectTransform>(&Named("open"))};
  // The spinners now stand between the pages and between the states. If a page or state were
  // chosen by its place among its siblings, number 1 would be the spinner.
  UILocker::DoLock(locked);
  Frame(2);
  menu._tabs->Select(1);
  EXPECT_TRUE(IsSeen(*menu._special));
  menu._tabs->Select(0);
  menu._states->Show(1);
  EXPECT_TRUE(IsSeen(Named("closed")));
  UILocker::DoUnlock(locked);
}

TEST_F(Kit, AnEmptyListSaysWhy) {
  MenuWindow& menu = OpenMenu();
  EXPECT_FALSE(IsSeen(*menu._hint)) << "an answer may still fill it";
  Frame(60);
  EXPECT_TRUE(IsSeen(*menu._hint));
  // Added without SetItems, which must also take the hint away.
  menu._dishes->addChild(std::make_shared<Dish>());
  Frame();
  EXPECT_FALSE(IsSeen(*menu._hint));
}

TEST_F(Kit, AnAwaitedListIsCalledEmptyOnceItIsFilledWithNothing) {
  MenuWindow& menu = OpenMenu();
  menu._tabs->Select(1);
  Frame(60);
  EXPECT_FALSE(IsSeen(*menu._noWine));
  // An empty answer is still an answer: only now may the list be called empty.
  menu._wines->SetItems(std::vector<Dish>());
  Frame(60);
  EXPECT_TRUE(IsSeen(*menu._noWine));
}

TEST_F(Kit, PagesCanBeFilledBeforeTheirTabIsTapped) {
  MenuWindow& menu = OpenMenu();
  menu._special->Feed({"eel"});
  menu._sides->SetItems(std::vector<Dish>(4));
  // Three items after four: one cell is left over and kept hidden, so the list has three cells to
  // find but four children.
  menu._sides->SetItems(std::vector<Dish>{{"peas"}, {"beans"}, {"leeks"}});

  bool isRefused = false;
  // While a tab is locked, a tap calls this instead of changing the page. An empty function
  // unlocks it again.
  menu._tabs->Lock(1, [&] { isRefused = true; });
  Tap(Named("specials"));
  EXPECT_TRUE(isRefused);
  menu._tabs->Lock(1, {});
  Tap(Named("specials"));
  Frame();
  // Neither opening the window nor the refused tap counts as a choice.
  EXPECT_THAT(menu.chosen, ElementsAre(1));
  EXPECT_FALSE(IsSeen(*menu._dishes));
  EXPECT_EQ(menu._special->_name->GetText(), "eel");

  const auto sides = menu._sides->Object().GetAllInChildren<DishCell>();
  ASSERT_EQ(sides.size(), 3u);
  EXPECT_EQ(menu._sides->Place().ChildCount(), 4u)
      << "only the template has the one that these are copies of";
  // Two in a row: the second cell is beside the first, the third below it.
  EXPECT_EQ(MiddleOf(*sides[0]).y, MiddleOf(*sides[1]).y);
  EXPECT_EQ(MiddleOf(*sides[0]).x, MiddleOf(*sides[2]).x);
  EXPECT_EQ(sides[2]->_name->GetText(), "leeks");

  menu.Object().SetLayer(UILayer::UI_CACHE_LAYER, true);  // as below a full screen
  // Four cells exist, so the fifth is made after the layer was set and has to take it over from
  // its parent.
  menu._sides->SetItems(std::vector<Dish>(5));
  EXPECT_EQ(menu._sides->At<DishCell>(4).Object().Layer(), UILayer::UI_CACHE_LAYER);
}
