// Windows from their opening to their end.
#include "framework/core/gestures/gesture_manager.h"
#include "framework/ui/ui_mediator_processor.h"
#include "framework/ui/ui_mediator_property_database.h"
#include "framework/ui/waiting_popups.h"
#include "tests/support/temporary_folder.h"
#include "tests/ui/sample_windows.h"
#include "tests/ui/window_fixture.h"

using Journal = std::vector<std::string>;

// Takes windows through opening, covering, closing and caching, and checks what the manager does
// around them. Most tests register SampleWindow under several names with different settings; its
// hooks write into one static journal, which Since reads and empties, so each expectation covers
// what happened after the last call. The fixture gathers warnings and errors in problems. Further
// tests cover the blocker behind modal windows, gestures that are cut short, and the registry that
// is read from CSV and decides what a name opens.
class LifeTest : public WindowTest {
 protected:
  // The journal is static and outlives a test, so hooks that ran while the last one was torn down
  // would otherwise show up here.
  LifeTest() { SampleWindow::journal.clear(); }

  // The order differs from RegisterUI, which takes the priority before fullScreen.
  static void Register(const char* name, UIMediatorType type, bool useCache = false, bool fullScreen = false,
                       int priority = 0) {
    Manager().RegisterUI(name, "SampleWindow", type, priority, fullScreen, false, useCache);
  }
  static Journal Since() { return std::exchange(SampleWindow::journal, {}); }
};

TEST_F(LifeTest, AWindowIsBoundOpenedAndDestroyed) {
  Register("Sample", UIMediatorType::Popup);
  const auto parameter = std::make_shared<SampleWindow::Parameter>();
  parameter->text = "Anna";
  const int id = Manager().Open("Sample", parameter);
  EXPECT_EQ(Since(), (Journal{"create", "open", "show"}));
  auto* window = Manager().FindUIMediator<SampleWindow>("Sample");
  ASSERT_NE(window, nullptr);
  // The name is made of the class and the id, not of the name it was registered under.
  EXPECT_EQ(window->Name(), "SampleWindow" + std::to_string(id));
  EXPECT_EQ(window->_textName->GetText(), "Anna");
  EXPECT_EQ(window->_textTitle->GetText(), "id_title") << "a key without a text shows itself";
  // The tap aims at the button's place on the screen, so the layout has to be done first.
  Frame(2);
  Tap(*window->_btnSend);
  EXPECT_EQ(Since(), Journal{"send"});
  EXPECT_TRUE(Manager().Close("Sample"));
  EXPECT_EQ(Since(), (Journal{"hide", "close", "finalize"}));
  // The message is evaluated only if the check fails, so front() isn't called on an empty list.
  EXPECT_TRUE(problems.empty()) << problems.front();
}

TEST_F(LifeTest, AWindowMayCloseItselfInAnyHook) {
  Register("Plain", UIMediatorType::Popup);
  Register("Cached", UIMediatorType::Popup, true);
  // The order of the cached cases matters. Closing in create finalizes the window, so nothing is
  // kept and the hide case creates a new one. That one ends with close and stays in the cache,
  // which is why the open case after it starts without create.
  const struct {
    const char* window;
    const char* hook;
    Journal journal;
  } cases[] = {
      {"Plain", "create", {"create", "finalize"}},
      {"Plain", "open", {"create", "open", "close", "finalize"}},
      {"Plain", "hide", {"create", "open", "show", "hide", "close", "finalize"}},
      {"Cached", "create", {"create", "finalize"}},
      {"Cached", "hide", {"create", "open", "show", "hide", "close"}},
      {"Cached", "open", {"open", "close"}},
  };
  for (const auto& one : cases) {
    SampleWindow::closesAt = one.hook;
    // The window may be closed already when Close gets its id. The journals show that this second
    // call runs no hook again.
    Manager().Close(Manager().Open(one.window));
    EXPECT_EQ(Since(), one.journal) << one.window << " in " << one.hook;
    EXPECT_FALSE(engine::FindActive("SampleWindow"));
  }
  SampleWindow::closesAt.clear();
}

TEST_F(LifeTest, AWindowThatFailsAtItsEndIsGoneAllTheSame) {
  Register("Sample", UIMediatorType::Popup);
  for (const char* hook : {"hide", "close", "finalize"}) {
    // The hook named here fails. The window and its blocker must go all the same, with exactly one
    // logged problem per round; the exchange empties the list for the next.
    SampleWindow::failsAt = hook;
    Manager().Open("Sample");
    Manager().CloseAll();
    EXPECT_FALSE(engine::FindActive("SampleWindow")) << hook;
    EXPECT_FALSE(engine::FindActive("ZBlock")) << hook;
    EXPECT_THAT(std::exchange(problems, {}), testing::ElementsAre(testing::HasSubstr("a fault in")));
  }
  SampleWindow::failsAt.clear();
}

TEST_F(LifeTest, ACachedWindowIsUsedAgain) {
  Register("Sample", UIMediatorType::Popup, true);
  Manager().Open("Sample");
  UIMediator* first = Manager().FindUIMediator("Sample");
  Manager().Close("Sample");
  Manager().Open("Sample");
  EXPECT_EQ(Manager().FindUIMediator("Sample"), first);
  EXPECT_EQ(Since(), (Journal{"create", "open", "show", "hide", "close", "open", "show"}));

  // What other code has destroyed is left out.
  Manager().Close("Sample");
  // The manager isn't told of this, so its cache still holds the dead window. Open has to pass
  // over it, log one error and make a new window. The pointer first must not be used from here on.
  engine::DestroyNow(Ref<engine::SceneObject>(&first->Object()));
  Manager().Open("Sample");
  EXPECT_TRUE(Manager().IsOpened("Sample"));
  EXPECT_THAT(problems, testing::ElementsAre(testing::HasSubstr(
                            "error: object cahced already destroyed, try to find next one")));
}

TEST_F(LifeTest, DialogsFormAStack) {
  Register("A", UIMediatorType::Dialog);
  Register("B", UIMediatorType::Dialog, false, true);
  Register("C", UIMediatorType::Dialog);
  Manager().Open("A");
  Since();
  Manager().Open("B");
  EXPECT_EQ(Since(), (Journal{"hide", "create", "open", "show"}))
      << "a full-screen dialog hides the one below";
  // C doesn't fill the screen, so B below it stays visible. Closing C therefore tells B uncover,
  // while closing B, which had hidden A, tells A show.
  Manager().Open("C");
  Since();
  EXPECT_TRUE(Manager().CanBackToPrevious());
  Manager().BackToPrevious();
  EXPECT_EQ(Since(), (Journal{"hide", "close", "finalize", "uncover"}));
  Manager().BackToPrevious();
  EXPECT_EQ(Since(), (Journal{"hide", "close", "finalize", "show"}));
  EXPECT_TRUE(Manager().ESCBackToPrevious());
  EXPECT_FALSE(Manager().ESCBackToPrevious()) << "nothing is left to close";

  // Closing one directly ends the whole chain.
  Manager().Open("A");
  const int middle = Manager().Open("B");
  Manager().Open("C");
  // B lies between A and C, and closing it by its id takes both of them along.
  Manager().Close(middle);
  EXPECT_EQ(Manager().GetAllOpenedUIMediatorCount(UIMediatorType::Dialog), 0);
}

TEST_F(LifeTest, ADialogClosesPopupsFirstAndTheBackKeyToo) {
  Register("Popup", UIMediatorType::Popup);
  Register("Dialog", UIMediatorType::Dialog);
  Manager().Open("Popup");
  Manager().Open("Popup");
  // A name that fits two open windows closes neither; an id would be needed to choose.
  EXPECT_FALSE(Manager().Close("Popup")) << "which of the two?";
  EXPECT_EQ(Manager().GetAllOpenedUIMediatorCount(UIMediatorType::Popup), 2);
  // Opening a dialog closes both popups. The popup opened after it lies above, so the back key
  // takes that one and leaves the dialog.
  Manager().Open("Dialog");
  EXPECT_FALSE(Manager().IsOpened("Popup"));
  Manager().Open("Popup");
  EXPECT_TRUE(Manager().ESCBackToPrevious());
  EXPECT_TRUE(Manager().IsOpened("Dialog"));
  EXPECT_EQ(Manager().Open("Unknown"), 0);
  // This is the one problem of the whole test, so the refused Close above has logged nothing.
  EXPECT_THAT(problems, testing::ElementsAre(
                            testing::HasSubstr("open failed, ui named Unknown have not been registered.")));
}

TEST_F(LifeTest, PopupsComeBackFromADialogThatTheyHaveLedTo) {
  for (const char* name : {"Chooser", "Question"}) {
    Register(name, UIMediatorType::Popup);
  }
  for (const char* name : {"Below", "Shop", "Offer"}) {
    Register(name, UIMediatorType::Dialog, false, true);
  }
  const auto popups = [] { return Manager().GetAllOpenedUIMediatorCount(UIMediatorType::Popup); };
  Manager().Open("Below");
  const int chooser = Manager().Open("Chooser");
  const int question = Manager().Open("Question");
  // The popups open at this moment are set aside while the shop is open and come back when it is
  // closed, provided the stack below it is still there.
  const auto goToShop = [] { ComeBackAfter([] { Manager().Open("Shop"); }); };
  goToShop();
  Since();
  EXPECT_EQ(popups(), 0);
  EXPECT_TRUE(engine::FindActive("ZBlock")->Place().Parent() ==
              Manager().GetRootForType(UIMediatorType::Dialog));
  // The question is set aside, not gone, and can be closed by its id meanwhile. Of the two popups
  // only the chooser is left to come back.
  Manager().Close(question);
  Manager().Open("Offer");
  // This closes the offer and shows the shop again, so the popups have to wait for the next step
  // back.
  Manager().BackToPrevious();
  EXPECT_EQ(popups(), 0) << "the shop is still open";
  Manager().BackToPrevious();
  EXPECT_EQ(popups(), 1) << "the question was answered";
  EXPECT_TRUE(Manager().GetUIMediator(chooser)->Object().ActiveInHierarchy()) << "the very same";

  goToShop();
  // Closing by name ends the whole chain, with Below in it. The chooser belonged above Below and
  // has nothing to return to.
  Manager().Close("Shop");  // its cross closes all below it
  EXPECT_FALSE(Manager().IsOpened("Below"));
  EXPECT_EQ(popups(), 0);

  // This time no dialog lies under the chooser, so closing the shop takes nothing else along and
  // the chooser returns.
  Manager().Open("Chooser");
  goToShop();
  Manager().Close("Shop");
  EXPECT_EQ(popups(), 1);
  goToShop();
  // Popups that are set aside must be dropped as well, or the chooser would turn up after
  // everything was closed.
  Manager().CloseAll(UIMediatorType::Dialog | UIMediatorType::Popup);  // as whoever leads somewhere else
  EXPECT_EQ(popups(), 0);
  // An action that opens nothing must not bring back an old popup or leave a blocker.
  ComeBackAfter([] {});
  EXPECT_FALSE(engine::FindActive("SampleWindow"));
  EXPECT_FALSE(engine::FindActive("ZBlock"));
}

TEST_F(LifeTest, TheBackKeyClosesTheUpperOfTwoPopups) {
  Register("Low", UIMediatorType::Popup);
  Register("High", UIMediatorType::Popup, false, false, 5);
  // High is opened first but has priority 5 against 0, so it lies above Low and the back key takes
  // it.
  Manager().Open("High");
  Manager().Open("Low");
  EXPECT_TRUE(Manager().ESCBackToPrevious());
  EXPECT_FALSE(Manager().IsOpened("High"));
  EXPECT_TRUE(Manager().IsOpened("Low"));
}

TEST_F(LifeTest, TheBlockerLiesBelowTheTopmostModalWindow) {
  Register("Dialog", UIMediatorType::Dialog);
  Register("Tip", UIMediatorType::Tip);
  Register("Hud", UIMediatorType::Hud);
  Manager().Open("Hud");
  EXPECT_FALSE(engine::FindActive("ZBlock"));
  Manager().Open("Dialog");
  Manager().Open("Tip");
  ASSERT_TRUE(engine::FindActive("ZBlock"));
  // The reference is kept because the same blocker moves from layer to layer: once the tip is
  // closed, it is found again under the dialog's root.
  const Ref<engine::SceneObject> block = engine::FindActive("ZBlock");
  EXPECT_EQ(block->Place().Parent()->Object().Name(), "RootTip");
  EXPECT_EQ(block->Place().SiblingIndex(), 0);
  block->Get<engine::Button>()->Click();  // a touch beside the tip closes it
  EXPECT_FALSE(Manager().IsOpened("Tip"));
  EXPECT_EQ(block->Place().Parent()->Object().Name(), "RootDialog");
}

TEST_F(LifeTest, PriorityOrdersWindowsOfALayer) {
  Register("High", UIMediatorType::Popup, false, false, 5);
  Register("Low", UIMediatorType::Popup);
  Manager().Open("High");
  Manager().Open("Low");
  Manager().Open("High");
  std::vector<std::string> order;
  // Children come in drawing order, lowest first. Low was opened second, yet its priority of 0
  // puts it below both windows with 5. The blocker is a child of this layer too, so whatever has
  // no UIMediator is skipped.
  for (const auto& child : Manager().GetRootForType(UIMediatorType::Popup)->Children()) {
    if (auto* window = child->Get<UIMediator>()) {
      order.push_back(window->Property.UIName() + std::to_string(window->CachedCanvas()->SortingOrder()));
    }
  }
  // Numbers count all canvases: three layers before, the popup layer, the windows and the blocker.
  EXPECT_EQ(order, (Journal{"Low10", "High12", "High16"}));
}

TEST_F(LifeTest, FullScreenWindowsHideTheHud) {
  Manager().RegisterUIProcessor(std::make_shared<DefaultUIMediatorProcessor>());
  Register("Hud", UIMediatorType::Hud);
  Register("Screen", UIMediatorType::Dialog, false, true);
  Manager().Open("Hud");
  Manager().Open("Screen");
  // The HUD stays open and is moved to another layer to hide it, so the manager still finds it.
  EXPECT_EQ(Manager().FindUIMediator("Hud")->Object().Layer(), UILayer::UI_CACHE_LAYER);
  Frame();
  // The close button of the frame.
  const auto button = Manager().FindGameObject("Screen", DefaultUIMediatorProcessor::CLOSE_BUTTON_NAME);
  ASSERT_TRUE(button);
  button->Get<engine::Button>()->Click();
  EXPECT_EQ(Manager().FindUIMediator("Hud")->Object().Layer(), UILayer::UI_LAYER);
}

TEST_F(LifeTest, OnlyTheTopmostWindowOfALayerTakesTouches) {
  Register("Lower", UIMediatorType::Popup);
  for (const bool hasCanvas : {true, false}) {
    Manager().RegisterUI(hasCanvas ? "With" : "Without", "SampleWindow", UIMediatorType::Popup, 0, false,
                         false, false, false, false, hasCanvas);
  }
  const auto sendButtonOf = [](int id) {
    return static_cast<SampleWindow*>(Manager().GetUIMediator(id))->_btnSend;
  };
  const int lower = Manager().Open("Lower");
  // Moves the upper window 320 up, so that the lower one's send button is no longer under it and a
  // tap there meets the blocker.
  Manager().GetUIMediator(Manager().Open("With"))->Place().SetLocalPosition({0, 320, 0});
  Frame(30);
  Since();
  Tap(*sendButtonOf(lower));
  EXPECT_EQ(Since(), (Journal{"hide", "close", "finalize"})) << "the touch beside the upper window closes it";
  // The upper window is gone and the button lies free, but a tap this soon was still aimed at what
  // was there before.
  TapAgain(MiddleOf(*sendButtonOf(lower)));
  EXPECT_EQ(Since(), Journal()) << "a second, quick one isn't meant for what lies there now";

  Manager().Close(lower);
  const int bare = Manager().Open("Without");
  Frame(2);
  Since();
  Tap(*sendButtonOf(bare));
  EXPECT_EQ(Since(), Journal{"send"}) << "a window without a canvas lies above its blocker all the same";
}

TEST_F(LifeTest, OnlyAStackedDialogHasABackButtonAndGesturesRestBelowFullScreenOnes) {
  Manager().RegisterUIProcessor(std::make_shared<DefaultUIMediatorProcessor>());
  GestureManager::Instance().Initialize(nullptr);
  for (const char* name : {"First", "Second"}) {
    Manager().RegisterUI(name, "FullWindow", UIMediatorType::Dialog, 0, true, false, true);
  }
  const auto backOf = [](const char* name) {
    return Manager().FindGameObject(name, DefaultUIMediatorProcessor::BACK_BUTTON_NAME);
  };
  Manager().Open("First");
  // With nothing below it in the stack, the first dialog has nowhere to go back to.
  EXPECT_FALSE(backOf("First")->ActiveSelf());
  for (int round = 0; round < 2; ++round) {  // the second time from the cache, with one action again
    Manager().Open("Second");
    Frame();
    // If the cached window had its action bound a second time, one tap would go back twice and
    // close First too. That is why First is checked in both rounds.
    Tap(*backOf("Second")->Get<engine::Button>());
    EXPECT_FALSE(Manager().IsOpened("Second"));
    EXPECT_TRUE(Manager().IsOpened("First"));
    // First fills the screen as well, so gestures stay off until CloseAll has removed it.
    EXPECT_FALSE(GestureManager::Instance().enable());
  }
  Manager().CloseAll();
  EXPECT_TRUE(GestureManager::Instance().enable());
  // The gesture manager is shared, so it is released here and not left to the next test.
  GestureManager::Instance().Release();
}

TEST_F(LifeTest, AGestureEndsWithTheSceneOrBelowAFullScreenDialog) {
  struct Scene : Managed, GestureListener {
    std::string heard;
    // Only the end of a gesture is written down, so the string stays empty while fingers are still
    // moving.
    void OnDrag(const DragGesture& drag) override {
      heard += drag.phase == GesturePhase::Ended ? "dragged " : "";
    }
    void OnPinch(const PinchGesture& pinch) override {
      heard += pinch.phase == GesturePhase::Ended ? "pinched " : "";
    }
  };
  GestureManager& gestures = GestureManager::Instance();
  gestures.Initialize(nullptr);
  const auto scene = std::make_shared<Scene>();
  // Finger 1 goes from (100, 100) to (150, 200) and finger 2 from (200, 100) to (300, 200). One
  // finger alone is a drag; with both, their distance grows from 100 to 150, which makes a pinch.
  // The frame between lets the touches begin before they move.
  const auto move = [](const std::vector<int>& fingers) {
    for (const int finger : fingers) {
      engine::InputQueue::TouchDown(finger, {100.f * static_cast<float>(finger), 100});
    }
    Frame();
    for (const int finger : fingers) {
      engine::InputQueue::TouchMove(finger, {150.f * static_cast<float>(finger), 200});
    }
    Frame(2);
  };
  const auto leave = [&] { gestures.RemoveListener(scene.get()); };
  const auto cover = [&] { gestures.SetEnable(false); };
  const std::tuple<std::vector<int>, std::function<void()>, const char*> cases[] = {
      {{1}, leave, "dragged "},
      {{1, 2}, leave, "pinched "},
      {{1}, cover, "dragged "},
      {{1, 2}, cover, "pinched "}};
  for (const auto& [fingers, end, heard] : cases) {
    scene->heard.clear();
    gestures.AddListener(scene.get());
    move(fingers);
    EXPECT_EQ(scene->heard, "");
    // The fingers are still down, so the end that is heard comes from removing the listener or
    // switching gestures off, not from lifting them.
    end();
    Frame();
    EXPECT_EQ(scene->heard, heard);
    // Each case starts afresh: the held fingers are dropped, gestures are on again and the
    // listener is out, whichever way the case ended.
    engine::InputQueue::Clear();
    gestures.SetEnable(true);
    gestures.RemoveListener(scene.get());
    Frame();
  }
  gestures.Release();
}

TEST_F(LifeTest, TheRegistryFileWinsOverTheDescription) {
  UIMediatorPropertyDatabase database;
  database.LoadFromCSVText(
      "_uiName,_prefabPath,_type\nSampleWindow,Prefab/UI/MemberListWindow,Tip\nLost,nowhere,Tip");
  // The rows of the file must be registered before RegisterMissing, which then leaves the name
  // SampleWindow alone. So that name opens a MemberListWindow, and as a tip.
  for (const UIMediatorProperty& row : database.AllUIMediatoryProperty()) {
    Manager().RegisterUI(row);
  }
  WindowCatalogue::RegisterMissing();
  UIMediator* window = Manager().GetUIMediator(Manager().Open("SampleWindow"));
  ASSERT_NE(dynamic_cast<MemberListWindow*>(window), nullptr);
  EXPECT_EQ(window->Place().Parent(), Manager().GetRootForType(UIMediatorType::Tip));

  // A registered name gets an id even if its window can't be made, unlike an unknown name, which
  // gets 0. The failure shows in the missing life circle and in the log.
  const int lost = Manager().Open("Lost");
  EXPECT_GT(lost, 0);
  EXPECT_EQ(Manager().GetUIMediatorLifeCircle(lost), nullptr);
  EXPECT_THAT(problems, testing::Contains(testing::HasSubstr("Create UI Failed: Lost")));
}

TEST(WindowRegistry, RowsAreReadByTheirHeader) {
  UIMediatorPropertyDatabase database;
  // Blank lines and both kinds of line end are mixed in. Of four rows two remain: C has an unknown
  // type, and the second A doesn't replace the first, whose path stays ui/a. In row B the empty
  // cell is skipped, so ui/b moves up into the column of the path.
  database.LoadFromCSVText(
      "\r\n_uiName,_prefabPath,_fullScreen,_cullScene,_useCache,_doNotUseZBlock,_type,_priority,_"
      "useOpenAnimation,"
      "_reserveCanvas\r\n\nA,ui/a,True,false,TRUE,False,Dialog,10,false,True\nB,,ui/b\nC,ui/"
      "c,1,1,1,1,Nonsense\nA,again\n");
  const auto all = database.AllUIMediatoryProperty();
  ASSERT_EQ(all.size(), 2u);
  EXPECT_TRUE(all[0].FullScreen() && !all[0].CullScene() && all[0].UseCache() && all[0].ReserveCanvas());
  EXPECT_EQ(all[0].Type(), UIMediatorType::Dialog);
  EXPECT_EQ(all[0].Priority(), 10);
  EXPECT_EQ(all[0].PrefabPath(), "ui/a");
  EXPECT_EQ(all[1].PrefabPath(), "ui/b") << "empty cells are left out";
}

TEST(WindowRegistry, WhatIsSavedReadsBackTheSame) {
  const TemporaryFolder folder;
  const std::string path = folder.path + "/registry.csv";
  UIMediatorPropertyDatabase saved;
  // The flags alternate, so two neighbouring columns that were swapped would show. The negative
  // priority must survive as well, and B, with a type of zero, must not be lost.
  saved.AddUIMediatorProperty(
      {"A", "ui/a", UIMediatorType::SystemMsg, -3, true, false, true, false, true, false});
  saved.AddUIMediatorProperty({"B", "ui/b", UIMediatorType{}});
  saved.SaveToCsvFile(path);
  UIMediatorPropertyDatabase read;
  read.LoadFromCSVFile(path);
  const auto all = read.AllUIMediatoryProperty();
  ASSERT_EQ(all.size(), 2u);
  EXPECT_EQ(all[0].GetValues(UIMediatorProperty::GetHeaders()),
            (Journal{"A", "ui/a", "True", "False", "True", "False", "SystemMsg", "-3", "True", "False"}));
}
