// Windows from their opening to their end.
#include "framework/ui/ui_mediator_processor.h"
#include "tests/ui/sample_windows.h"
#include "tests/ui/window_fixture.h"

using Journal = std::vector<std::string>;

class LifeTest : public WindowTest {
 protected:
  LifeTest() { SampleWindow::journal.clear(); }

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
  EXPECT_EQ(window->Name(), "SampleWindow" + std::to_string(id));
  EXPECT_EQ(window->_textName->GetText(), "Anna");
  EXPECT_EQ(window->_textTitle->GetText(), "id_title") << "a key without a text shows itself";
  Frame(2);
  Tap(*window->_btnSend);
  EXPECT_EQ(Since(), Journal{"send"});
  EXPECT_TRUE(Manager().Close("Sample"));
  EXPECT_EQ(Since(), (Journal{"hide", "close", "finalize"}));
  EXPECT_TRUE(problems.empty()) << problems.front();
}

TEST_F(LifeTest, AWindowMayCloseItselfWhileItOpens) {
  Register("Sample", UIMediatorType::Popup);
  const auto parameter = std::make_shared<SampleWindow::Parameter>();
  parameter->closesItself = true;
  EXPECT_GT(Manager().Open("Sample", parameter), 0);
  EXPECT_EQ(Since(), (Journal{"create", "open", "close", "finalize"}));
  EXPECT_FALSE(Manager().IsOpened("Sample"));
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
  Manager().Close(middle);
  EXPECT_EQ(Manager().GetAllOpenedUIMediatorCount(UIMediatorType::Dialog), 0);
}

TEST_F(LifeTest, ADialogClosesPopupsFirstAndTheBackKeyToo) {
  Register("Popup", UIMediatorType::Popup);
  Register("Dialog", UIMediatorType::Dialog);
  Manager().Open("Popup");
  Manager().Open("Popup");
  EXPECT_FALSE(Manager().Close("Popup")) << "which of the two?";
  EXPECT_EQ(Manager().GetAllOpenedUIMediatorCount(UIMediatorType::Popup), 2);
  Manager().Open("Dialog");
  EXPECT_FALSE(Manager().IsOpened("Popup"));
  Manager().Open("Popup");
  EXPECT_TRUE(Manager().ESCBackToPrevious());
  EXPECT_TRUE(Manager().IsOpened("Dialog"));
  EXPECT_EQ(Manager().Open("Unknown"), 0);
  EXPECT_THAT(problems, testing::ElementsAre(
                            testing::HasSubstr("open failed, ui named Unknown have not been registered.")));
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
  const Ref<engine::SceneObject> block = engine::FindActive("ZBlock");
  EXPECT_EQ(block->Place().Parent()->Object().Name(), "RootTip");
  EXPECT_EQ(block->Place().SiblingIndex(), 0);
  Frame();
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
  EXPECT_EQ(Manager().FindUIMediator("Hud")->Object().Layer(), UILayer::UI_CACHE_LAYER);
  Frame();
  // The close button of the default template.
  const auto button = Manager().FindGameObject("Screen", DefaultUIMediatorProcessor::CLOSE_BUTTON_NAME);
  ASSERT_TRUE(button);
  button->Get<engine::Button>()->Click();
  EXPECT_EQ(Manager().FindUIMediator("Hud")->Object().Layer(), UILayer::UI_LAYER);
}
