// From the first frame to the city: the game arrives, and after every failure on the way the player gets a
// dialog whose button brings it there after all.
#include <signal.h>
#include <sys/resource.h>

#include "framework/assets/asset_manager.h"
#include "game/features/player/player_module.h"
#include "game/ui/restart_dialogs.h"
#include "net/requests/player.h"
#include "support/game_fixture.h"
#include "support/heap.h"
#include "util/localization/i18n.h"

namespace {

namespace fs = std::filesystem;

// Adds to the game fixture the one question that the tests below end with: does the player get
// back into the city with the right data? Tests first bring about a failure, wait for its dialog,
// take the cause away and then ask Recovers.
class RoadTest : public GameTest {
 protected:
  // Needs an open dialog with a restart button, be it RestartDialog or RepairDialog. The level is
  // read after the arrival, thanks to the order of the &&, and 9 is the level of the player on the
  // test server; so an arrival with empty or default data doesn't pass.
  static bool Recovers() {
    AgreeToRestart();
    return LeavesAndArrives() && ModuleRefer::PlayerModule().StrongholdLevel() == 9;
  }
};

TEST_F(RoadTest, ArrivesWithThePlayersCityAndWithoutErrors) {
  ASSERT_TRUE(StartAndArrive());
  ASSERT_TRUE(RunUntil(&IsConnected));
  EXPECT_EQ(ModuleRefer::PlayerModule().Uid(), 5001);
  EXPECT_EQ(ModuleRefer::PlayerModule().StrongholdLevel(), 9);
  // The lines are walked directly here, not through Count, so the lock must be held for the whole
  // loop.
  std::lock_guard guard(log.lock);
  for (const auto& [kind, line] : log.lines) {
    EXPECT_LT(kind, engine::LogKind::Error) << line;
  }
}

TEST_F(RoadTest, NoServerEndsInADialogAndRecovers) {
  // The server has to be gone before the game starts, so that the very first request already
  // fails.
  server.Stop();
  StartGame();
  ASSERT_TRUE(RunUntilOpen(UINameConstant::NetworkBlockUIMediator)) << "from the second try on";
  ASSERT_TRUE(RunUntilOpen(RestartDialog));
  EXPECT_NEAR(engine::Time::Now(), 30, 1) << "six tries of five seconds";
  server.Start();
  EXPECT_TRUE(Recovers());
}

TEST_F(RoadTest, LostGateEndsInADialogAndRecovers) {
  ASSERT_TRUE(StartAndArrive());
  ASSERT_TRUE(RunUntil(&IsConnected));
  // Refusing comes before dropping. The other way round, the game could connect again in between
  // and no dialog would come.
  server.Ask("/control/gate", R"({"action": "refuse"})");
  server.Ask("/control/gate", R"({"action": "drop", "uid": 5001})");
  ASSERT_TRUE(RunUntilOpen(RestartDialog));
  server.Ask("/control/gate", R"({"action": "accept"})");
  EXPECT_TRUE(Recovers());
  EXPECT_TRUE(RunUntil(&IsConnected));
}

/// The real-time gate turns away the token of an earlier login, and so does the game server.
TEST_F(RoadTest, WhoWentOnElsewhereIsToldSoHoweverTheGameHearsOfIt) {
  // Both rounds run in one game: the second starts from the city that the recovery of the first
  // has led to. That is why the connection is awaited anew in each round; a gate can't drop a
  // player who isn't connected.
  ASSERT_TRUE(StartAndArrive());
  for (const bool isHeardFromGate : {true, false}) {
    SCOPED_TRACE(isHeardFromGate);
    ASSERT_TRUE(RunUntil(&IsConnected));
    const PlayerModule& account = ModuleRefer::PlayerModule();
    // The test logs in with the account's own id and session key, past the game. The server then
    // gives out a newer token, and the one that the running game holds becomes the earlier one.
    const Json login = Json::Object({{"kvid", account.Kvid()}, {"session_key", account.PassportSessionKey}});
    server.Ask("/api/", Json::Object({{"service", "Call"}, {"method", "Init"}, {"param", login}}).Write());
    if (isHeardFromGate) {
      server.Ask("/control/gate", R"({"action": "drop", "uid": 5001})");
    } else {
      // Which request it is doesn't matter; the game server turns down the old token whatever is
      // asked.
      SendRequest(PlayerGetBlockParameter());
    }
    ASSERT_TRUE(RunUntilOpen(RestartDialog));
    EXPECT_EQ(TextIn(RestartDialog, "p_text_content"),
              Utils::I18N("account_login_another_device_description"));
    EXPECT_TRUE(Recovers());
  }
}

// One way for the start to fail. The name becomes part of the test's name, so it may hold just
// letters and digits. The fault is a single JSON object, which the test puts into a list, and
// logged is a piece of a line that must turn up in the log. That line proves that the start failed
// at the intended place and not somewhere else, since the dialog alone would look the same.
struct Failure {
  const char* name;
  const char* fault;
  const char* logged;
};

class FailureTest : public RoadTest, public testing::WithParamInterface<Failure> {};

TEST_P(FailureTest, EndsInADialogAndRecovers) {
  // The package is older than the server, so that there is something to download.
  Pack("GameAssets/Config/__config_version__.json", R"({"config_version": "old"})");
  Json versions = Json::Parse(*engine::ReadWholeFile("content/package/GameAssets/Config/VersionList.json"));
  // One entry is changed and the rest stay as they are, so the list differs from the server's in
  // buildings.json alone.
  versions.Set("buildings.json", "other");
  Pack("GameAssets/Config/VersionList.json", versions.Write());
  Pack("GameAssets/Languages/ingame_version.txt", "old");
  // Set before the start, because some of the faults hit the first requests that the game sends.
  server.Faults(std::string("[") + GetParam().fault + "]");
  StartGame();
  ASSERT_TRUE(RunUntilOpen(RestartDialog));
  EXPECT_FALSE(IsIn<CityState>());
  EXPECT_GE(log.Count(GetParam().logged), 1);
  server.Faults("[]");
  EXPECT_TRUE(Recovers());
}

// The rows follow the start from the manifest over login, configuration and bundles to the
// player's data. Several of them deliver an answer that looks like a success but is of no use:
// status 200 with an empty object, a payload without a needed part, or a gate whose port "x" is no
// number. Such answers get past a check of the status, so the code that reads them has to notice.
const Failure Failures[] = {
    {"Manifest", R"({"kind":"answer","match":"Call:Manifest","ok":0,"code":1})", "load manifest error"},
    {"BrokenManifest", R"({"kind":"answer","match":"Call:Manifest","ok":1,"payload":{"cdn":"x"}})",
     "lacks something"},
    {"GateWithoutPort",
     R"({"kind":"amend","match":"Call:Manifest","payload":{"lyr":{"client_hosts":["gate:x"]}}})",
     "lacks something"},
    {"Login", R"({"kind":"status","match":"/publisher/passport"})", "[PLAccount] login"},
    {"ConfigList", R"({"kind":"status","match":"/assets/config"})", "Download VersionList.json failed"},
    {"GarbledConfigList", R"({"kind":"garble","match":"/assets/config"})", "[SyncConfig]"},
    {"EmptyConfigList", R"({"kind":"status","match":"/assets/config","status":200,"body":"{}"})",
     "[SyncConfig]"},
    {"EmptyBundleList", R"({"kind":"status","match":"/assets/bundle","status":200,"body":"{}"})",
     "no bundle list of type G"},
    {"BundleList", R"({"kind":"truncate","match":"/assets/bundle"})", "no bundle list of type G"},
    {"GarbledBundleList", R"({"kind":"garble","match":"/assets/bundle"})", "no bundle list of type G"},
    {"UserCheck", R"({"kind":"answer","match":"Call:CheckUser","ok":0,"code":1})", "check user exist failed"},
    {"Init", R"({"kind":"answer","match":"Call:Init","ok":0,"code":1})", "CallInit failed"},
    {"InitWithoutPlayer", R"({"kind":"answer","match":"Call:Init","ok":1,"payload":{"uid":7}})",
     "rows are missing"},
    {"UnreadableMainQuery", R"({"kind":"status","match":"Loader:Main","status":200})", "main query failed"},
};
// The row's name stands in for the usual index, so a failing case shows up as
// Road/FailureTest.EndsInADialogAndRecovers/Login, for example.
INSTANTIATE_TEST_SUITE_P(Road, FailureTest, testing::ValuesIn(Failures),
                         [](const auto& info) { return std::string(info.param.name); });

TEST_F(RoadTest, EndlessRedirectsEndInADialog) {
  // The manifest sends the game to the address that it has just asked, which answers with the same
  // redirect again. Without a limit on redirects the start would go round for ever.
  Amend("Call:Manifest", R"({"redirect": ")" + server.Address() + R"("})");
  StartGame();
  ASSERT_TRUE(RunUntilOpen(RestartDialog));
  EXPECT_EQ(log.Count("too many redirects"), 1);
  server.Faults("[]");
  EXPECT_TRUE(Recovers());
}

// Spoils a config file first and a bundle after it. In both cases the download itself completes,
// and the file must still not appear in the folder from which the game would read it.
TEST_F(RoadTest, FilesWithAWrongDigestNeverTakeTheirPlace) {
  const Json versions = Json::Parse(*engine::ReadWholeFile("content/server/versions.json"));
  const auto garble = [this](const std::string& path) {
    server.Faults(R"([{"kind":"garble","match":")" + path + R"("}])");
  };
  Pack("GameAssets/Config/__config_version__.json", R"({"config_version": "old"})");
  // The package claims another version of buildings.json, so the game has to fetch that file and
  // runs into the fault.
  Pack("GameAssets/Config/VersionList.json", R"({"buildings.json": "other"})");
  garble("/assets/config/" + versions["config_version"].AsText() + "/buildings.json");
  StartGame();
  ASSERT_TRUE(RunUntilOpen(RestartDialog));
  EXPECT_EQ(log.Count("Download config file buildings.json fail"), 1);
  EXPECT_FALSE(fs::exists(Written("Config/buildings.json")));

  // A new list of faults replaces the one before. The config file therefore arrives whole after
  // the restart, and the start gets as far as the bundles.
  garble("/assets/bundle/" + versions["bundle_version_g"].AsText() + "/G/Android/static+prefab_city");
  AgreeToRestart();
  // The second failure in a row brings the repair dialog in place of the restart dialog.
  ASSERT_TRUE(RunUntilOpen(RepairDialog));
  EXPECT_TRUE(fs::exists(Written("Config/buildings.json")));
  EXPECT_FALSE(fs::exists(Written("AssetBundle/G/Android/static+prefab_city")));

  server.Faults("[]");
  EXPECT_TRUE(Recovers());
}

TEST_F(RoadTest, ServerStopsInTheMiddleOfADownload) {
  const Json versions = Json::Parse(*engine::ReadWholeFile("content/server/versions.json"));
  const std::string folder = "/assets/bundle/" + versions["bundle_version_g"].AsText() + "/G/Android/";
  // Ten minutes of delay keep this one bundle under way while the other arrives, so that stopping
  // the server cuts off exactly one download.
  server.Faults(R"([{"kind":"delay","ms":600000,"match":")" + folder + R"(static+atlas_sprites"}])");
  StartGame();
  const fs::path bundles = Written("AssetBundle/G/Android");
  ASSERT_TRUE(RunUntil([&] { return fs::exists(bundles / "static+prefab_city"); })) << "the other bundle";
  server.Stop();
  ASSERT_TRUE(RunUntilOpen(RestartDialog));
  EXPECT_FALSE(fs::exists(bundles / "static+atlas_sprites"));

  // The time of the last write is kept as evidence: a second download would write the file anew
  // and change it.
  const auto whole = fs::last_write_time(bundles / "static+prefab_city");
  server.Start();
  ASSERT_TRUE(Recovers());
  EXPECT_EQ(fs::last_write_time(bundles / "static+prefab_city"), whole)
      << "what has arrived isn't fetched again";
  // Loading a picture shows that the late bundle can be used and not merely that its file exists.
  // The handle is given back at the end of the test.
  const auto ground = AssetManager::Instance().LoadAsset("sp_ground_water");
  EXPECT_TRUE(ground->asset()) << "a picture of the bundle that came second";
  AssetManager::Instance().UnloadAsset(ground);
}

TEST_F(RoadTest, BundlesThatWereCutShortOnTheDeviceAreAllMendedByOneRestart) {
  StartGame();
  const std::vector<fs::path> bundles{Written("AssetBundle/G/Android/static+prefab_city"),
                                      Written("AssetBundle/G/Android/static+atlas_sprites")};
  // The files must be complete before they are cut, and the cut must come before the game opens
  // them. Waiting for their appearance hits that moment.
  ASSERT_TRUE(
      RunUntil([&] { return std::ranges::all_of(bundles, [](auto& each) { return fs::exists(each); }); }));
  for (const fs::path& bundle : bundles) {
    // Both bundles lose their end at once. If a restart mended just the first damaged file that it
    // met, Recovers would run into another dialog.
    fs::resize_file(bundle, 1000);
  }
  ASSERT_TRUE(RunUntilOpen(RestartDialog));
  EXPECT_EQ(TextIn(RestartDialog, "p_text_title"), "DAMAGED FILES");
  EXPECT_TRUE(Recovers());
  for (const fs::path& bundle : bundles) {
    EXPECT_GT(fs::file_size(bundle), 1000) << bundle;
  }
}

TEST_F(RoadTest, FullDeviceEndsInItsOwnDialogAlsoAfterARestart) {
  // Writing past the limit raises SIGXFSZ, which ends the process by default. When it is ignored,
  // the write fails with an error, as it does on a full disk.
  signal(SIGXFSZ, SIG_IGN);
  rlimit usual{};
  getrlimit(RLIMIT_FSIZE, &usual);
  // One mebibyte, 1048576 bytes, for a single file. Just the soft limit is lowered; a process
  // without special rights couldn't raise the hard one again afterwards.
  const rlimit tight{.rlim_cur = 1 << 20, .rlim_max = usual.rlim_max};  // smaller than the largest bundle
  setrlimit(RLIMIT_FSIZE, &tight);
  StartGame();
  for (const char* dialog : {RestartDialog, RepairDialog}) {
    // EXPECT and not ASSERT: a return from here would skip the setrlimit below, and the tests that
    // follow in this process would run with the tight limit.
    EXPECT_TRUE(RunUntilOpen(dialog));
    EXPECT_EQ(TextIn(dialog, "p_text_title"), "STORAGE IS FULL");
    EXPECT_EQ(IsOpen(RestartDialog) && IsOpen(RepairDialog), false) << "the game would restart twice";
    // Restarting with the limit still in force leads to the second dialog. The repair dialog stays
    // open, and Recovers presses its button once there is room again.
    if (dialog == RestartDialog) {
      AgreeToRestart();
    }
  }
  setrlimit(RLIMIT_FSIZE, &usual);
  EXPECT_TRUE(Recovers());
}

TEST_F(RoadTest, RestartsTenTimesFromTheDialogWithoutGrowing) {
  ASSERT_TRUE(StartAndArrive());
  std::vector<size_t> used;
  for (int i = 0; i < 10; ++i) {
    Utils::RestartForNetError(10001, {}, "ERROR_LOADER_FAILED");
    ASSERT_TRUE(RunUntilRestartIsAsked());
    ASSERT_TRUE(Recovers());
    ASSERT_TRUE(RunUntil(&IsConnected));
    Pass(2);  // the city's last pictures
    {
      // The log belongs to the test and grows with every line. Left alone it would count as memory
      // that the game has kept.
      std::lock_guard guard(log.lock);
      log.lines = {};
    }
    used.push_back(AllocatedBytes());
  }
  RecordProperty("bytes", testing::PrintToString(used));
  // Compares the larger of rounds three and four with the smaller of rounds nine and ten, so one
  // odd measurement doesn't decide. Growth of up to 2 percent passes: 100 MB early on allows just
  // under 102 MB at the end.
  const size_t early = std::max(used[2], used[3]);  // caches are filled by then
  EXPECT_LT(std::min(used[8], used[9]), early + early / 50) << testing::PrintToString(used);
}

}  // namespace
