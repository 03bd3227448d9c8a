// Who gets the tutorial at the start, from which step, and with which server.
#include "data/db/user_info.h"
#include "framework/core/server_time.h"
#include "game/features/guidance/tutorial/fake_http_data.h"
#include "game/features/guidance/tutorial/newbie_module.h"
#include "game/features/player/player_module.h"
#include "support/game_fixture.h"

namespace {

// Starts the game with a small packed tutorial and checks where it begins, whether it talks to
// recorded answers or to the real server, and what it leaves behind. The tutorial file has to be
// packed before the start, while progress may be saved later, since it is read when the begin step
// is asked for. The progress on the device is a pair of account and last step, and the recorded
// answers come from a second packed file.
class TutorialStartTest : public GameTest {
 protected:
  /// Three steps of five seconds. The second is played again by whoever left during it.
  void PackTutorial() const {
    // The step "x" has another trigger and doesn't belong to the default sequence, so a, b and c
    // have the indices 0, 1 and 2. Only c does without recorded answers.
    Pack("Resources/TextAsset/_Static/Battle/tutorial.json", R"([
        {"id": "a", "step_name": "1", "type": "wait", "time": 5000, "trigger": "default", "use_fake_data": 1},
        {"id": "x", "step_name": "other", "type": "wait", "trigger": "mail"},
        {"id": "b", "step_name": "2", "type": "wait", "time": 5000, "trigger": "default", "use_fake_data": 1, "can_restore": 1},
        {"id": "c", "step_name": "3", "type": "wait", "time": 5000, "trigger": "default"}])");
  }
  // Account and step belong together: progress saved under another account doesn't count for the
  // current player, whose account is 1001 here.
  static void SaveProgress(const char* account, const char* node) {
    engine::Preferences::SetString("COMPLETE_STEP_KVID", account);
    engine::Preferences::SetString("COMPLETE_STEP", node);
  }
  static NewbieModule& Tutorial() { return ModuleRefer::NewbieModule(); }
};

TEST_F(TutorialStartTest, TheBeginStepFollowsTheProgressOnTheDevice) {
  PackTutorial();
  ASSERT_TRUE(StartAndArrive());
  EXPECT_FALSE(Tutorial().Enable()) << "a known player who never began it here";
  // Progress of another account, none, or a step outside the sequence begins at 0. After "a" comes
  // 1; "b" can be restored and so gives 1 again instead of 2; after "c" nothing is left, which
  // gives -1 and the real server.
  const struct {
    const char* account;
    const char* node;
    int step;
    bool isOffline;
  } cases[] = {{"7", "b", 0, true},    {"1001", "", 0, true},  {"1001", "x", 0, true},
               {"1001", "a", 1, true}, {"1001", "b", 1, true}, {"1001", "c", -1, false}};
  for (const auto& [account, node, step, isOffline] : cases) {
    SaveProgress(account, node);
    // Starts as the opposite of what is expected, so the check fails if GetBeginStep doesn't write
    // to it.
    bool useFakeData = !isOffline;
    EXPECT_EQ(Tutorial().GetBeginStep(useFakeData), step) << account << " " << node;
    EXPECT_EQ(useFakeData, isOffline) << account << " " << node;
  }
}

TEST_F(TutorialStartTest, WithoutATutorialANewPlayerGoesStraightIntoTheCity) {
  // The file is there but holds no steps, so even a new player has nothing to play.
  Pack("Resources/TextAsset/_Static/Battle/tutorial.json", "[]");
  Amend("Call:CheckUser", R"({"ret": false})");
  Amend("Call:Manifest", R"({"en": true})");
  ASSERT_TRUE(StartAndArrive());
  EXPECT_FALSE(Tutorial().IsRunning());
  EXPECT_TRUE(ServiceParameter::Encrypt);
  EXPECT_EQ(engine::Preferences::GetString("NEWBIE_COMPLETE"), "1001");
}

TEST_F(TutorialStartTest, ANewPlayerLogsInOfflineAndAtTheBattleForReal) {
  PackTutorial();
  // The recorded login answers with uid 0. Finding this uid below proves that the answer came from
  // the record and not from the server.
  Pack("Resources/TextAsset/LocalServerConfig.json", R"({"Records": [
      {"request": {"method": "Init"}, "response": {"ok": 1, "payload": {"uid": 0}}}]})");
  Amend("Call:CheckUser", R"({"ret": false})");
  Amend("Call:Manifest", R"({"en": true})");
  engine::Preferences::SetInt("CinematicPlayerPrefsCompleted", 1);
  // Doesn't wait for the city as StartAndArrive does, because the checks need the game while the
  // tutorial is still running.
  StartGame();
  ASSERT_TRUE(RunUntil([] { return Tutorial().IsRunning(); }));
  EXPECT_EQ(ModuleRefer::PlayerModule().Uid(), 0);
  EXPECT_FALSE(ServiceParameter::Encrypt);

  GameFacade::Instance().GameStateMachine().ChangeState<BattleState>();
  // Checked without a frame in between: encryption must be on before the real login sends its
  // first request.
  EXPECT_TRUE(ServiceParameter::Encrypt);
  ASSERT_TRUE(RunUntil([] { return ModuleRefer::PlayerModule().UserInfo() != nullptr; }));

  ASSERT_TRUE(RunUntil([] { return !Tutorial().IsRunning(); }));
  EXPECT_FALSE(Tutorial().Enable());
  EXPECT_EQ(engine::Preferences::GetString("COMPLETE_STEP"), "c");
}

TEST_F(TutorialStartTest, RecordedJobsBeginNowAndResumedStepsAreReplayed) {
  PackTutorial();
  // The job lasts from 1000 to 1600. On replay it begins at the present time and keeps its length
  // of 600.
  Pack("Resources/TextAsset/LocalServerConfig.json", R"({"Records": [
      {"id": "a", "request": {"method": "Commit", "param": {"op": "City:AddObject", "args": {"slot": 1}}},
       "response": {"ok": 1, "cmds": [{"cmd": "built", "payload": {"jobs": [{"time_start": 1000, "time_end": 1600}]}}]},
       "delayPush": {"cmds": [{"cmd": "finished"}]}, "delayTime": 600}]})");
  ASSERT_TRUE(StartAndArrive());
  std::vector<std::string> heard;
  for (const char* name : {"built", "finished"}) {
    ServiceManager::Instance().AddResponseCallback(
        name, [&heard, name](bool, const auto&) { heard.push_back(name); });
  }
  // With "a" done, the tutorial resumes at "b" and first replays what was recorded for "a".
  SaveProgress("1001", "a");
  Tutorial().LoadTutorialData(NewbieModule::SequenceDefault);
  Tutorial().StartTutorial();
  // No time passes after StartTutorial, so the delayed push must have come at once, in spite of
  // its delayTime of 600.
  EXPECT_THAT(heard, testing::ElementsAre("built", "finished"));

  const int64_t before = ServerTime::Now();
  // The operation differs from the recorded one, but the arguments are the same, and that is
  // enough to find the record.
  const auto* record = FakeHttpData::Instance().GetResponse(
      R"({"method": "Commit", "param": {"op": "Any:Other", "args": {"slot": 1}}})");
  ASSERT_TRUE(record);
  const Json& job = record->response["cmds"][0]["payload"]["jobs"][0];
  EXPECT_GE(job["time_start"].AsLong(), before);
  EXPECT_EQ(job["time_end"].AsLong() - job["time_start"].AsLong(), 600);
}

}  // namespace
