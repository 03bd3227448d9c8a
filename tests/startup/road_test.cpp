// The whole game against the local server, from the first frame on: it arrives, and after every failure on
// the way the player gets a dialog whose button brings the game there after all.
#include <gmock/gmock.h>
#include <malloc.h>
#ifdef __SANITIZE_ADDRESS__
extern "C" size_t __sanitizer_get_current_allocated_bytes();  // its header doesn't come with the compiler
#endif
#include <signal.h>
#include <stdlib.h>
#include <sys/resource.h>

#include <chrono>
#include <filesystem>
#include <functional>

#include "engine/assets/resources.h"
#include "engine/frame.h"
#include "engine/system/application.h"
#include "engine/system/files.h"
#include "engine/system/preferences.h"
#include "engine/ui/widgets.h"
#include "framework/assets/asset_manager.h"
#include "framework/core/game_facade.h"
#include "framework/service/service_manager.h"
#include "framework/ui/ui_manager.h"
#include "game/base/module_refer.h"
#include "game/base/scene_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/city/city_scene.h"
#include "game/features/player/player_module.h"
#include "game/shell/game_wrapper.h"
#include "game/shell/start_states.h"
#include "game/ui/restart_dialogs.h"
#include "support/local_server.h"
#include "support/temporary_folder.h"

namespace {

namespace fs = std::filesystem;

class RoadTest : public testing::Test {
 protected:
  RoadTest() {
    setenv("GAME_SERVER", server.Address().c_str(), 1);
    fs::copy("content/package", device.path + "/package", fs::copy_options::recursive);
    engine::Application::SetPackagePath(device.path + "/package");
    engine::Application::SetPersistentDataPath(device.path + "/data");
    engine::Preferences::Reload();
  }

  ~RoadTest() override { engine::UnloadScene(); }

  void StartGame() { engine::SceneObject::Create("Game").Add<GameWrapper>(); }

  /// `frame`: seconds of the game for each turn, which takes a few thousandths of one.
  static bool RunUntil(const std::function<bool()>& isDone, int seconds = 60, float frame = 0.01f) {
    using Clock = std::chrono::steady_clock;
    const auto end = Clock::now() + std::chrono::seconds(seconds);
    while (!isDone() && Clock::now() < end) {
      engine::Step(frame);
      std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
    return isDone();
  }

  /// Past the loading states, with the player's data in place; the city may still be loading.
  static bool IsInCity() {
    const auto& state = GameFacade::Instance().GameStateMachine().CurrentState();
    return state && state->GetName() == "CityState";
  }

  static bool HasArrived() { return IsInCity() && SceneRefer::CityScene()->IsCityUpdateState(); }

  static bool IsDialogOpen() {
    return UIManager::Instance().IsOpened(UINameConstant::MessageBoxOneTopmostMediator);
  }

  static void PressTheButton() {
    const auto button =
        UIManager::Instance().FindGameObject(UINameConstant::MessageBoxOneTopmostMediator, "p_btn_confirm");
    ASSERT_TRUE(button);
    button->Get<engine::Button>()->onClick();
  }

  std::string PackageFile(const std::string& path) const {
    return device.path + "/package/GameAssets/" + path;
  }

  LocalServer server;
  const TemporaryFolder device;
};

TEST_F(RoadTest, ArrivesWithThePlayersCity) {
  StartGame();
  ASSERT_TRUE(RunUntil(&HasArrived));
  EXPECT_EQ(ModuleRefer::PlayerModule().Uid(), 5001);
  EXPECT_EQ(ModuleRefer::PlayerModule().StrongholdLevel(), 9);
}

TEST_F(RoadTest, LostRealTimeServiceEndsInADialogAndRecovers) {
  const auto isConnected = [] { return ServiceManager::Instance().IsLyrReady(); };
  StartGame();
  ASSERT_TRUE(RunUntil(&HasArrived));
  ASSERT_TRUE(RunUntil(isConnected));
  server.Ask("/control/gate", R"({"action": "refuse"})");
  server.Ask("/control/gate", R"({"action": "drop", "uid": 5001})");
  ASSERT_TRUE(RunUntil(&IsDialogOpen, 120, 0.1f));  // after six attempts, five seconds apart
  server.Ask("/control/gate", R"({"action": "accept"})");
  PressTheButton();
  EXPECT_TRUE(RunUntil([&] { return HasArrived() && isConnected(); }));
}

struct Failure {
  const char* name;
  const char* fault;
};

class FailureTest : public RoadTest, public testing::WithParamInterface<Failure> {};

TEST_P(FailureTest, EndsInADialogAndRecovers) {
  // The package is older than the server, so that there is something to download.
  engine::ReplaceFile(PackageFile("Config/__config_version__.json"), R"({"config_version": "old"})");
  engine::ReplaceFile(PackageFile("Config/VersionList.json"),
                      R"({"buildings.json": "other", "language.json": "other"})");
  server.Faults(GetParam().fault);
  StartGame();
  ASSERT_TRUE(RunUntil(&IsDialogOpen, 60));
  EXPECT_FALSE(HasArrived());
  server.Faults("[]");
  PressTheButton();
  EXPECT_TRUE(RunUntil(&HasArrived));
  EXPECT_EQ(ModuleRefer::PlayerModule().StrongholdLevel(), 9);
}

INSTANTIATE_TEST_SUITE_P(
    Road, FailureTest,
    testing::Values(Failure{"Manifest", R"([{"kind":"answer","match":"Call:Manifest","ok":0,"code":1}])"},
                    Failure{"BrokenManifest",
                            R"([{"kind":"answer","match":"Call:Manifest","ok":1,"payload":{"cdn":"x"}}])"},
                    Failure{"EndlessRedirects", R"([{"kind":"answer","match":"Call:Manifest","ok":1,
                                                     "payload":{"redirect":"/"}}])"},
                    Failure{"Login", R"([{"kind":"status","match":"/publisher/passport"}])"},
                    Failure{"ConfigList", R"([{"kind":"status","match":"/assets/config"}])"},
                    Failure{"ConfigContent", R"([{"kind":"garble","match":"/assets/config"}])"},
                    Failure{"BundleList", R"([{"kind":"truncate","match":"/assets/bundle"}])"},
                    Failure{"BundleContent", R"([{"kind":"garble","match":"/assets/bundle"}])"},
                    Failure{"UserCheck", R"([{"kind":"answer","match":"Call:CheckUser","ok":0,"code":1}])"},
                    Failure{"Init", R"([{"kind":"answer","match":"Call:Init","ok":0,"code":1}])"},
                    Failure{"InitWithoutPlayer",
                            R"([{"kind":"answer","match":"Call:Init","ok":1,"payload":{"uid":7}}])"}),
    [](const auto& info) { return std::string(info.param.name); });

TEST_F(RoadTest, ServerStopsInTheMiddleOfADownload) {
  const Json versions = Json::Parse(*engine::ReadWholeFile("content/server/versions.json"));
  const std::string folder = "/assets/bundle/" + versions["bundle_version_g"].AsText() + "/G/Android/";
  server.Faults(R"([{"kind":"delay","ms":60000,"match":")" + folder + R"(static+atlas_sprites"}])");
  StartGame();
  const fs::path bundles = device.path + "/data/GameAssets/AssetBundle/G/Android";
  ASSERT_TRUE(RunUntil([&] { return fs::exists(bundles / "static+prefab_city"); })) << "the other bundle";
  server.Stop();
  ASSERT_TRUE(RunUntil(&IsDialogOpen, 60));
  EXPECT_FALSE(fs::exists(bundles / "static+atlas_sprites"));

  const auto whole = fs::last_write_time(bundles / "static+prefab_city");
  server.Start();
  PressTheButton();
  ASSERT_TRUE(RunUntil(&HasArrived));
  EXPECT_EQ(fs::last_write_time(bundles / "static+prefab_city"), whole) << "what has arrived isn't fetched again";
  const auto ground = AssetManager::Instance().LoadAsset("sp_ground_grass");
  ASSERT_TRUE(ground);
  EXPECT_TRUE(ground->asset()) << "a picture of the bundle that came second";
  AssetManager::Instance().UnloadAsset(ground);
}

TEST_F(RoadTest, ABundleThatWasCutShortOnTheDeviceIsFetchedAgain) {
  StartGame();
  const fs::path bundle = device.path + "/data/GameAssets/AssetBundle/G/Android/static+prefab_city";
  ASSERT_TRUE(RunUntil([&] { return fs::exists(bundle); }));
  fs::resize_file(bundle, 1000);
  ASSERT_TRUE(RunUntil(&IsDialogOpen));
  PressTheButton();
  EXPECT_TRUE(RunUntil(&HasArrived));
}

TEST_F(RoadTest, FullDevice) {
  signal(SIGXFSZ, SIG_IGN);
  rlimit usual{};
  getrlimit(RLIMIT_FSIZE, &usual);
  const rlimit tight{.rlim_cur = 1 << 20, .rlim_max = usual.rlim_max};  // smaller than the largest bundle
  setrlimit(RLIMIT_FSIZE, &tight);
  StartGame();
  const bool isDialogOpen = RunUntil(&IsDialogOpen, 60);
  setrlimit(RLIMIT_FSIZE, &usual);
  ASSERT_TRUE(isDialogOpen);
  const auto title = UIManager::Instance().FindGameObject(UINameConstant::MessageBoxOneTopmostMediator, "p_text_title");
  ASSERT_TRUE(title);
  EXPECT_EQ(title->Get<engine::Text>()->GetText(), "STORAGE IS FULL");
  PressTheButton();
  EXPECT_TRUE(RunUntil(&HasArrived));
}

size_t AllocatedBytes() {
#ifdef __SANITIZE_ADDRESS__
  return __sanitizer_get_current_allocated_bytes();
#else
  return mallinfo2().uordblks;
#endif
}

TEST_F(RoadTest, RestartsTenTimesWithoutGrowing) {
  StartGame();
  std::vector<size_t> used;
  for (int i = 0; i <= 10; ++i) {
    ASSERT_TRUE(RunUntil(i % 2 == 0 ? &HasArrived : &IsInCity));
    used.push_back(AllocatedBytes());
    Utils::RestartGame();
    ASSERT_TRUE(RunUntil([] { return !IsInCity(); }));
  }
  EXPECT_LT(used[10], used[4] + used[4] / 20) << testing::PrintToString(used);  // caches are filled by then
}

}  // namespace
