// The shell around the running game: the back key, crashes and restarts, and windows that wait their turn.
#include "engine/log.h"
#include "framework/assets/asset_loader.h"
#include "framework/ui/window_template.h"
#include "game/driver/screen_reading.h"
#include "game/features/hud/power_addition_module.h"
#include "game/ui/notices/game_popup_module.h"
#include "game/ui/restart_dialogs.h"
#include "game/ui/windows/help_box.h"
#include "support/game_fixture.h"
#include "util/localization/i18n.h"

namespace {

using UINameConstant::MessageBoxTwoMediator;
using UINameConstant::MessageBoxTwoTopmostMediator;
using UINameConstant::PowerAdditionMediator;
using UINameConstant::PreloadingUIMediator;
using testing::ElementsAre;

// Two helpers feed the tests: one clicks a help button made on the spot, the other queues a change
// of power and records when its turn is over. The tests themselves let game time pass and then ask
// which windows are open and what they say.
class GameShellTest : public GameTest {
 protected:
  /// What a button with this help id shows; false when it does nothing.
  static bool AskForHelp(const char* helpId) {
    engine::SceneObject& object = engine::SceneObject::CreateRect("help");
    engine::Button& button = object.Add<engine::Button>();
    object.Add<HelpButton>().SetHelpId(helpId);
    // The handler is called directly, so the button needs no place on the screen. The answer is
    // also true for a box that was open before, so the last one has to be closed before asking
    // again.
    button.onClick();
    Pass(0.5f);
    return IsOpen(UINameConstant::HelpBoxMediator);
  }

  void ChangePower(PowerAdditionModule::PowerType type, int64_t value) {
    // The callback adds the value when the effect reports its end, so the order in shown is the
    // order in which the turns ended, not the order of the calls.
    ModuleRefer::PowerAdditionModule().ShowEffect(
        std::make_shared<PowerAdditionModule::Data>(type, value, [this, value] { shown.push_back(value); }));
  }

  std::vector<int64_t> shown;  // changes of power whose turn is over
};

TEST_F(GameShellTest, WindowsAreMadeReadyWhileThePlayerOnlyLooks) {
  ASSERT_TRUE(StartAndArrive());
  player.CloseWindows();
  Pass(10);
  // True means that there was still a window to make ready: with preparation off, ten idle seconds
  // haven't used up the work. Switched on, it is done within thirty.
  EXPECT_TRUE(WindowTemplates::PrepareNext()) << "it is off";
  Preparation::isOn = true;
  Pass(30);
  EXPECT_FALSE(WindowTemplates::PrepareNext()) << "nothing is left to do";
}

TEST_F(GameShellTest, TheBackKeyClosesWhatWasOpenedLastAndThenOffersToLeave) {
  engine::Preferences::SetInt("CinematicPlayerPrefsCompleted", 1);
  // This fault on the answer to Loader:Main holds the start at the loading window although the
  // game is connected. There the back key must neither close the window nor offer to leave. The
  // empty list below lifts the fault before the restart.
  server.Faults(R"([{"kind":"answer","match":"Loader:Main","ok":1}])");
  StartGame();
  ASSERT_TRUE(RunUntil(&IsConnected));
  player.Back().Wait(0.5s);
  EXPECT_TRUE(IsOpen(PreloadingUIMediator));
  EXPECT_FALSE(IsOpen(UINameConstant::MessageBoxTwoMediator));
  server.Faults("[]");
  Utils::RestartGame();
  ASSERT_TRUE(RunUntil(&HasArrived));
  player.CloseWindows();  // the start shows an offer

  ASSERT_TRUE(AskForHelp("help_city"));
  player.Back().Wait(0.5s);
  EXPECT_FALSE(IsOpen(UINameConstant::HelpBoxMediator));
  EXPECT_FALSE(IsOpen(UINameConstant::MessageBoxTwoMediator));
  // The alliance window opens first and the circle around the building second, so the first press
  // must take the circle and leave the window.
  player.Open("AllianceRecommendUIMediator").TapBuilding("barracks").Sees("CityTouchCircleUIMediator");
  player.Back().SeesNo("CityTouchCircleUIMediator").Sees("AllianceRecommendUIMediator");
  player.Back().SeesNo("AllianceRecommendUIMediator");
  EXPECT_FALSE(IsOpen(UINameConstant::MessageBoxTwoMediator));
  // Only now, with nothing left to close, does the key ask whether to leave. The game doesn't quit
  // before the red button is pressed.
  player.Back().Wait(0.5s);
  EXPECT_EQ(TextIn(UINameConstant::MessageBoxTwoMediator, "p_text_content"),
            Utils::I18N("game_exit_confirm"));
  EXPECT_FALSE(engine::Application::IsQuitting());
  Press(UINameConstant::MessageBoxTwoMediator, "p_btn_confirm_red");
  EXPECT_TRUE(engine::Application::IsQuitting());
}

TEST_F(GameShellTest, OneCrashDialogFromRestartToRestart) {
  const auto crash = [] { engine::LogException(std::runtime_error("broken"), "a worker"); };
  ASSERT_TRUE(StartAndArrive());
  // An error in the log is not an exception, so the game must run on.
  engine::Log(engine::LogKind::Error, "no crash");
  Pass(0.5f);
  EXPECT_FALSE(GameFacade::Instance().GamePause());

  // Joined at once, so the worker's crash is logged before the one of the main thread. The two
  // together must bring one dialog.
  std::jthread(crash).join();
  crash();
  ASSERT_TRUE(RunUntilOpen(UINameConstant::MessageBoxTwoTopmostMediator));
  EXPECT_TRUE(GameFacade::Instance().GamePause());
  // A second reason to restart, raised while the crash dialog is open. Its own dialog must not
  // turn up in the run that follows.
  Utils::RestartForNetError(10001, {}, "of the run that has crashed");
  const std::string table = device.Write("data/GameAssets/Config/downloaded.json", "[]");
  Press(UINameConstant::MessageBoxTwoTopmostMediator, "p_btn_cancel_yellow");
  EXPECT_FALSE(std::filesystem::exists(table)) << "the second button drops the downloaded tables";
  // Lets the restart begin, so that HasArrived below doesn't answer for the run that is being
  // left.
  engine::Step(0);
  // The wait also ends at the restart dialog, so a wrong one is reported at once and not after the
  // time has run out.
  ASSERT_TRUE(RunUntil([] { return HasArrived() || IsOpen(RestartDialog); }));
  EXPECT_FALSE(IsOpen(RestartDialog));

  // A new run gets a dialog of its own, although the last run has already shown one.
  crash();
  ASSERT_TRUE(RunUntilOpen(UINameConstant::MessageBoxTwoTopmostMediator));
  player.Back().Wait(0.5s);
  // The back key may leave the dialog open or close it and let the game go on. Only a paused game
  // without a dialog is refused.
  EXPECT_FALSE(GameFacade::Instance().GamePause() && !IsOpen(UINameConstant::MessageBoxTwoTopmostMediator))
      << "halted without a way out";
}

TEST_F(GameShellTest, OfSeveralFailuresTheFirstIsShown) {
  ASSERT_TRUE(StartAndArrive());
  // The thread is joined before the next failure, which makes the damaged files the first one for
  // certain. The network error and the exception that follow must neither replace its dialog nor
  // add another.
  std::jthread([] {
    Utils::RestartForDamagedFiles(130000, "Delete error bundle static+prefab_city");
  }).join();
  Utils::RestartForNetError(10001, {}, "ERROR_LOADER_FAILED");
  ASSERT_TRUE(RunUntilOpen(RestartDialog));
  engine::LogException(std::runtime_error("broken by the failure"), "");
  Pass(0.5f);
  EXPECT_EQ(TextIn(RestartDialog, "p_text_title"), "DAMAGED FILES");
  EXPECT_EQ(UIManager::Instance().GetAllOpenedUIMediatorCount(UIMediatorType::SystemMsg), 1);
}

TEST_F(GameShellTest, QueuedPopupsWaitForAFreeScreen) {
  ASSERT_TRUE(StartAndArrive());
  UseStandIn("dialog", UIMediatorType::Dialog);
  UseStandIn("tip", UIMediatorType::Tip);
  UseStandIn("first");
  UseStandIn("second");
  UseStandIn("third");
  UIManager::Instance().Open("dialog");
  ASSERT_TRUE(RunUntilOpen("dialog"));
  // All four are queued while the dialog is open. Once it closes, the tip comes up and the first
  // window with it, while the second has to wait for the first to close.
  for (const char* name : {"tip", "first", "second", "third"}) {
    ModuleRefer::GamePopupModule().ShowGamePopup(name);
  }
  Pass(0.5f);
  EXPECT_FALSE(IsOpen("tip"));
  UIManager::Instance().Close("dialog");
  Pass(0.5f);
  EXPECT_TRUE(IsOpen("first")) << "a tip holds nothing back";
  EXPECT_FALSE(IsOpen("second"));
  for (const auto& [closed, next] : {std::pair("first", "second"), std::pair("second", "third")}) {
    UIManager::Instance().Close(closed);
    // One single frame, not half a second: the next window must be there in the very frame after
    // the last one closed.
    player.Frames().RunFrame(false);
    EXPECT_TRUE(IsOpen(next)) << "the scene would flash between them";
  }
}

TEST_F(GameShellTest, ChangesOfPowerPlayOneOfEachKindAtATime) {
  using enum PowerAdditionModule::PowerType;
  ASSERT_TRUE(StartAndArrive());
  // The change of 0 never reaches the list below. 1500 and -240 are of different kinds and play
  // side by side, while 20 waits behind 1500. After 1.7 seconds no turn is over, after 2.3 two
  // are, and after 4.5 the third is too and the window has closed.
  ChangePower(Battle, 0);
  ChangePower(Battle, 1500);
  ChangePower(Battle, 20);
  ChangePower(Economic, -240);
  ASSERT_TRUE(RunUntilOpen(PowerAdditionMediator));
  Pass(1.7f);
  EXPECT_EQ(TextIn(PowerAdditionMediator, "p_battle_value"), "+1,500");
  EXPECT_EQ(TextIn(PowerAdditionMediator, "p_economic_value"), "-240");
  EXPECT_THAT(shown, ElementsAre());
  Pass(0.6f);
  EXPECT_THAT(shown, ElementsAre(1500, -240));
  const auto middleOf = [](const char* part) {
    const auto object = UIManager::Instance().FindGameObject(PowerAdditionMediator, part);
    return ScreenReading::RectOnScreen(*object).Center();
  };
  EXPECT_LT(glm::distance(middleOf("p_battle_effect"), middleOf("p_battle_root")), 2) << "the glow waits below it";
  Pass(2.2f);
  EXPECT_THAT(shown, ElementsAre(1500, -240, 20));
  EXPECT_FALSE(IsOpen(PowerAdditionMediator));
}

TEST_F(GameShellTest, ChangesOfPowerCountAlsoWhenTheyAreNotShown) {
  using enum PowerAdditionModule::PowerType;
  ASSERT_TRUE(StartAndArrive());
  ChangePower(Battle, 1);
  ChangePower(Battle, 2);
  Pass(0.5f);
  // Closed during the first change. Both the one that was playing and the one still queued must
  // report their end all the same.
  UIManager::Instance().Close(PowerAdditionMediator);
  Pass(3);
  ModuleRefer::PowerAdditionModule().SetQuickMode(true);
  // In quick mode the end is reported within the call, with no time passing, and even for a change
  // of 0.
  ChangePower(Economic, 0);
  EXPECT_THAT(shown, ElementsAre(1, 2, 0));
}

TEST_F(GameShellTest, ShortHelpStandsInTheMiddleAndLongHelpScrolls) {
  constexpr const char* Box = UINameConstant::HelpBoxMediator;
  std::string lines;
  for (int i = 0; i < 60; ++i) {
    // The doubled backslash puts the two characters \n into the table, which JSON reads as a line
    // break; a real line break isn't allowed inside a JSON string. Sixty such lines are too tall
    // for the box.
    lines += "line\\n";
  }
  // Packed before the start, so that the game finds these rows when it reads its tables.
  Pack("GameAssets/Config/help_inside.json",
       R"([{"InternalId": 1, "Id": "short", "Title": "Short", "Description": "line"},
      {"InternalId": 2, "Id": "long", "Title": "Long", "Description": ")" +
           lines + R"("}])");
  const auto scrolls = [] {
    return UIManager::Instance().FindGameObject(Box, "body_view")->Get<engine::ScrollView>()->IsEnabled();
  };
  const auto top = [] {
    return engine::RectOf(*UIManager::Instance().FindGameObject(Box, "p_text_content"))->WorldCorners()[1].y;
  };
  ASSERT_TRUE(StartAndArrive());
  EXPECT_FALSE(AskForHelp(""));

  // The spaces around the id must not matter.
  ASSERT_TRUE(AskForHelp(" long "));
  EXPECT_EQ(TextIn(Box, "p_text_title"), "Long");
  EXPECT_TRUE(scrolls());
  const float topOfLong = top();
  Press(Box, "p_btn_close");
  ASSERT_TRUE(AskForHelp("short"));
  EXPECT_FALSE(scrolls());
  // World y grows upwards, so the short text begins lower than the long one, which starts at the
  // upper edge.
  EXPECT_LT(top(), topOfLong);
}

}  // namespace
