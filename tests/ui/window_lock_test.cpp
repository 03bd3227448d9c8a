// The locked screen, and windows that open once the server has answered.
#include "framework/service/ui_locker.h"
#include "framework/ui/ui_helper.h"
#include "tests/service/service_fixture.h"
#include "tests/ui/sample_windows.h"
#include "tests/ui/window_fixture.h"

using namespace engine;

// Checks how locks keep touches off and how a window waits for its requests. A lock shows in two
// places: a UILocker on the TopMostHud layer, and an active object named LoadingFlag, the spinner.
// LockTest sets and ends locks directly and lets frames pass. WaitTest goes through UIHelper
// instead: requests are sent, the test answers them by index, and the window may open only when
// the last answer is in.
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
  // The first lock is now 30 frames old. After 45 more it has reached 75 and its callback has run,
  // although the lock was removed, while the second is at 45 and still holds. Another 30 frames
  // bring the second to 75 and the count to 2.
  UILocker::AddFullScreenLock(1, [&timeOuts] { ++timeOuts; });
  Frame(45);  // the first one's time is up
  EXPECT_EQ(timeOuts, 1);
  EXPECT_TRUE(isLocked());
  Frame(30);
  EXPECT_EQ(timeOuts, 2);
  EXPECT_FALSE(isLocked());

  // The locked object is the layer itself, so isLocked finds the locker right on it. Two locks of
  // the same object need two unlocks.
  const Lockables two = std::vector{Ref<RectTransform>(engine::RectOf(layer->Object()))};
  UILocker::DoLock(two);
  UILocker::DoLock(two);
  UILocker::DoUnlock(two);
  EXPECT_TRUE(isLocked());
  UILocker::DoUnlock(two);
  EXPECT_FALSE(isLocked());
}

TEST_F(LockTest, ALockOfTheWholeScreenKeepsTouchesOffFromTheNextFrameOnAlsoAfterARequestHadOne) {
  UILocker::DoLock(std::nullopt);
  Frame();
  EXPECT_TRUE(engine::FindActive("LoadingFlag"));
  UILocker::AddFullScreenLock(1);
  UILocker::DoUnlock(std::nullopt);
  Frame();
  EXPECT_TRUE(engine::FindActive("LoadingFlag")) << "each ends for itself";
  UILocker::RemoveFullScreenLock();
  UILocker::AddFullScreenLock(1);
  Frame();
  EXPECT_TRUE(engine::FindActive("LoadingFlag"));
  UILocker::RemoveFullScreenLock();
  // This is one removal more than there were requests; it must leave no spinner behind.
  UILocker::RemoveFullScreenLock();
  EXPECT_FALSE(engine::FindActive("LoadingFlag"));
}

TEST_F(LockTest, TheSpinnerOfAHiddenObjectEndsWithItsLock) {
  engine::SceneObject& button =
      SceneObject::CreateRect("button", Manager().GetRootForType(UIMediatorType::Popup));
  // An inactive parent would hide its children too, so the spinner can't depend on the button
  // being active.
  button.SetActive(false);  // as in a window behind the question that locks it
  const Lockables lockables = std::vector{Ref<RectTransform>(engine::RectOf(button))};
  UILocker::DoLock(lockables);
  Frame(2);
  EXPECT_TRUE(engine::FindActive("LoadingFlag"));
  UILocker::DoUnlock(lockables);
  EXPECT_FALSE(engine::FindActive("LoadingFlag"));
}

TEST_F(LockTest, AnAnswerThatComesSoonIsAwaitedWithoutASign) {
  engine::SceneObject& window =
      SceneObject::CreateRect("window", Manager().GetRootForType(UIMediatorType::Popup));
  engine::SceneObject& button = SceneObject::CreateRect("button", &window.Place());
  const Lockables lockables = std::vector{Ref<RectTransform>(engine::RectOf(button))};
  UILocker::DoLock(lockables);
  // The spinner object is active from the start and just its image is switched on later, so
  // FindActive alone can't tell whether the player sees it.
  const auto isSeen = [] {
    const auto sign = engine::FindActive("LoadingFlag")->GetInChildren<LoadingFlag>();
    return sign->Get<engine::Image>()->IsEnabled();
  };
  for (int frame = 0; frame < 5; ++frame) {
    Frame();
    EXPECT_FALSE(isSeen()) << "in frame " << frame;
  }
  // Hiding the window interrupts the wait for the sign; once the window is back, the sign still
  // has to appear.
  window.SetActive(false);
  Frame(5);
  window.SetActive(true);
  Frame(200);
  EXPECT_TRUE(isSeen()) << "also in a window that was hidden meanwhile";
  UILocker::DoUnlock(lockables);
}

TEST_F(LockTest, TheSpinnerFollowsWhatIsLaidOutOnlyAfterItWasLocked) {
  engine::SceneObject& tab = SceneObject::CreateRect("tab", Manager().GetRootForType(UIMediatorType::Popup));
  const Lockables lockables = std::vector{Ref<RectTransform>(engine::RectOf(tab))};
  UILocker::DoLock(lockables);
  Frame(2);
  // Size and place change after the lock, so a spinner that had copied them when it was locked
  // would be in the wrong spot.
  engine::RectOf(tab)->SetSizeDelta({200, 60});
  engine::RectOf(tab)->SetAnchoredPosition({-300, 150});
  Frame();
  const auto spinner = engine::RectOf(*engine::FindActive("LoadingFlag"))->WorldCorners();
  const auto locked = engine::RectOf(tab)->WorldCorners();
  for (size_t corner = 0; corner < locked.size(); ++corner) {
    EXPECT_NEAR(glm::distance(spinner[corner], locked[corner]), 0, 0.01f);
  }
  UILocker::DoUnlock(lockables);
}

TEST_F(LockTest, TapsOnWhatIsLockedAreMeantForIt) {
  Manager().RegisterUI("Sample", "SampleWindow", UIMediatorType::Popup);
  Manager().Open("Sample", nullptr);
  Frame();
  auto& button = *engine::FindActive("p_btn_send")->Get<engine::Button>();
  const Vector2 place = MiddleOf(button);
  int clicks = 0;
  button.onClick.Add([&clicks] { ++clicks; });
  const Lockables onlyIt = std::vector{Ref<RectTransform>(engine::RectOf(button.Object()))};
  // Runs once with the button alone locked and once with an empty Lockables, which stands for the
  // whole screen. The exchange sets the count back to 0, so each check sees its own taps.
  for (const Lockables& lockables : {onlyIt, Lockables()}) {
    UILocker::DoLock(lockables);
    Frame(2);
    Tap(button);
    EXPECT_EQ(std::exchange(clicks, 0), 0);
    UILocker::DoUnlock(lockables);
    TapAgain(place);
    EXPECT_EQ(std::exchange(clicks, 0), 1) << "who has tapped on finds it free";

    UILocker::DoLock(lockables);
    Frame(60);
    // The button has to vanish before the unlock. That is the difference from the first half,
    // where the same button is there again and the quick tap counts.
    button.Object().SetActive(false);  // the answer closes what was locked
    UILocker::DoUnlock(lockables);
    EXPECT_TRUE(QuickTaps::WouldStray(place)) << "and whoever taps once more hasn't seen what lay behind it";
    button.Object().SetActive(true);
    Frame(60);
  }
}

class WaitTest : public ServiceTest {
 protected:
  // ServiceTest knows nothing of the UI, so the root and the manager are set up here and released
  // in the destructor.
  WaitTest() {
    CreateUIRoot();
    manager.Initialize(nullptr);
    manager.RegisterUI("Sample", "SampleWindow", UIMediatorType::Popup);
  }
  ~WaitTest() override { ReleaseUI(); }

  /// Asks the same question several times.
  static void OpenAfter(int questions) {
    OpenUIWaitMsg::Requests requests;
    for (int i = 0; i < questions; ++i) {
      requests.push_back(std::make_shared<NumberParameter>("http://server/", ServiceType::LOADER, "Ask", i));
    }
    UIHelper::OpenUIWaitMsgs("Sample", nullptr, requests);
  }
  // Waits until the request with this index has been sent, answers it, and waits until the
  // listener has heard something new. The test must therefore call Listen first, or the second
  // wait runs into its limit. A failed ASSERT leaves just this method, not the test that called
  // it.
  void Answer(size_t index, const std::string& body) {
    ASSERT_TRUE(RunUntil([&] { return agent->api->sent.size() > index; }, 20'000, 0));
    const size_t before = heard.size();
    agent->api->Answer(index, body);
    ASSERT_TRUE(RunUntil([&] { return heard.size() > before; }, 20'000, 0));
  }
  bool IsLocked() const {
    return manager.GetRootForType(UIMediatorType::TopMostHud)->Get<UILocker>() != nullptr;
  }

  UIManager& manager = UIManager::Instance();
};

TEST_F(WaitTest, WithoutRequestsTheWindowOpensAtOnce) {
  OpenAfter(0);
  EXPECT_TRUE(manager.IsOpened("Sample"));
  EXPECT_FALSE(IsLocked());
}

TEST_F(WaitTest, TheWindowOpensWithTheLastAnswer) {
  Listen("Test:Ask");
  OpenAfter(2);
  Answer(0, R"({"ok": 1})");
  // Both requests are named Ask, so counting answers by name alone would open the window too
  // early.
  EXPECT_FALSE(manager.IsOpened("Sample")) << "one answer doesn't count for both requests of its name";
  EXPECT_TRUE(IsLocked());
  Answer(1, R"({"ok": 1})");
  EXPECT_TRUE(manager.IsOpened("Sample"));
  EXPECT_FALSE(IsLocked());
}

TEST_F(WaitTest, ARefusalEndsTheWaitAndSilenceOnlyItsOwnTimeOut) {
  Listen("Test:Ask");
  OpenAfter(1);
  Answer(0, R"({"ok": 0})");
  EXPECT_FALSE(IsLocked());
  // The second wait starts 10 after the first. At 20 the first one's time-out is over, but the
  // second is just 10 old and must still lock. Six more make it 16, past its own time-out, and the
  // lock ends without opening the window.
  Step(10);
  OpenAfter(1);
  Step(10);
  EXPECT_TRUE(IsLocked()) << "the time-out of the first wait has passed";
  Step(6);
  EXPECT_FALSE(IsLocked());
  EXPECT_FALSE(manager.IsOpened("Sample"));
}
