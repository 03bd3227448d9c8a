// The whole game on a new device, against the local server.
//
// The game's clock stands still while an answer is under way. So no time-out ever depends on how busy the
// machine is, and waiting for one takes no longer than its frames.
#pragma once

#include <gmock/gmock.h>
#include <stdlib.h>

#include <chrono>
#include <filesystem>
#include <functional>
#include <thread>

#include "engine/assets/object_template.h"
#include "engine/assets/resources.h"
#include "engine/frame.h"
#include "engine/system/application.h"
#include "engine/system/files.h"
#include "engine/system/preferences.h"
#include "engine/time.h"
#include "engine/ui/widgets.h"
#include "framework/core/game_facade.h"
#include "framework/service/service_manager.h"
#include "framework/ui/ui_manager.h"
#include "framework/ui/window_description.h"
#include "game/base/module_refer.h"
#include "game/base/scene_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/city/city_scene.h"
#include "game/shell/scene_states.h"
#include "game/startup/settings/game_settings.h"
#include "support/local_server.h"
#include "support/log_capture.h"
#include "support/temporary_folder.h"

/// Stands in for a window, and keeps what it was opened with.
class StandInWindow : public UIMediator {
 public:
  using Self = StandInWindow;
  void OnOpen(const std::shared_ptr<UIParameter>& given) override { parameter = given; }
  void OnClose(const std::shared_ptr<UIParameter>&) override {}
  static void Describe(WindowDescription<Self>& window) { window.Layer(UIMediatorType::Popup); }

  std::shared_ptr<UIParameter> parameter;
};
inline const bool isStandInKnown = WindowCatalogue::Add<StandInWindow>(true);

class GameTest : public testing::Test {
 protected:
  static constexpr const char* RestartDialog = UINameConstant::MessageBoxOneTopmostMediator;

  GameTest() {
    setenv("GAME_SERVER", server.Address().c_str(), 1);
    std::filesystem::copy("content/package", device.path + "/package",
                          std::filesystem::copy_options::recursive);
    engine::Application::SetPackagePath(device.path + "/package");
    engine::Application::SetPersistentDataPath(device.path + "/data");
    engine::Preferences::Reload();
    GameSettings::SetEnableLog(true);
  }

  ~GameTest() override {
    for (const auto& root : engine::SceneRoots()) {
      engine::DestroyNow(root);
    }
    engine::Step(0);
  }

  void StartGame(const char* scene = "Scene/Main") {
    engine::Resources::SetFolder(device.path + "/package/Resources");
    engine::Instantiate(dynamic_cast<const engine::ObjectTemplate&>(*engine::Resources::Load(scene)));
    engine::Step(0);
  }

  [[nodiscard]] bool StartAndArrive() {
    StartGame();
    return RunUntil(&HasArrived);
  }

  /// False only when it never happens: the limit is no measure of speed.
  [[nodiscard]] static bool RunUntil(const std::function<bool()>& isDone) {
    const auto limit = std::chrono::steady_clock::now() + std::chrono::minutes(4);
    while (!isDone()) {
      if (std::chrono::steady_clock::now() > limit) {
        return false;
      }
      engine::Step(engine::WebClient::Instance().IsBusy() ? 0 : 0.02f);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return true;
  }

  /// Seconds of the game.
  static void Pass(float seconds) {
    const float end = engine::Time::Now() + seconds;
    ASSERT_TRUE(RunUntil([end] { return engine::Time::Now() >= end; }));
  }

  template <class S>
  static bool IsIn() {
    return GameFacade::Instance().GameStateMachine().IsIn<S>();
  }
  static bool HasArrived() {
    return IsIn<CityState>() && SceneRefer::CityScene()->IsCityUpdateState() &&
           !IsOpen(UINameConstant::PreloadingUIMediator);
  }
  static bool IsConnected() { return ServiceManager::Instance().IsLyrReady(); }

  static bool IsOpen(const char* window) { return UIManager::Instance().IsOpened(window); }
  [[nodiscard]] static bool RunUntilOpen(const char* window) {
    return RunUntil([window] { return IsOpen(window); });
  }
  static void Press(const char* window, const char* button) {
    const auto found = UIManager::Instance().FindGameObject(window, button);
    ASSERT_TRUE(found) << window << " has no " << button;
    found->Get<engine::Button>()->onClick();
  }
  static std::string TextIn(const char* window, const char* label) {
    const auto found = UIManager::Instance().FindGameObject(window, label);
    return found ? found->Get<engine::Text>()->GetText() : "no such text";
  }

  static void UseStandIn(const char* window, UIMediatorType type = UIMediatorType::Popup) {
    UIManager::Instance().RegisterUI(window, "StandInWindow", type);
  }
  template <class P>
  static std::shared_ptr<P> ParameterOf(const char* window) {
    const auto* standIn = UIManager::Instance().FindUIMediator<StandInWindow>(window);
    return standIn ? std::dynamic_pointer_cast<P>(standIn->parameter) : nullptr;
  }

  /// Hands a payload to the listeners of an answer or a push, as if it had arrived.
  static void Deliver(const std::string& name, const std::string& payload, bool isSuccess = true) {
    ServiceManager::Instance().DispatchCallback(name, isSuccess,
                                                BaseServiceResponse({}, Json::Parse(payload)));
  }
  /// From now on these members replace those of the server's own answer to an operation.
  void Amend(const std::string& operation, const std::string& members) {
    _amendments.Add(
        Json::Object({{"kind", "amend"}, {"match", operation}, {"payload", Json::Parse(members)}}));
    server.Faults(_amendments.Write());
  }
  /// How often the server has carried out a command.
  int Carried(const std::string& operation) const {
    const Json journal = server.Journal();
    return static_cast<int>(std::ranges::count(journal.Items(), operation,
                                               [](const Json& entry) { return entry["op"].AsText(); }));
  }
  /// Counts the answers to an operation from now until the next restart.
  static std::shared_ptr<const int> CountAnswers(const std::string& operation) {
    const auto count = std::make_shared<int>();
    ServiceManager::Instance().AddResponseCallback(operation,
                                                   [count](bool, const BaseServiceResponse&) { ++*count; });
    return count;
  }

  /// Before the start.
  void Pack(const std::string& path, std::string_view content) const {
    device.Write("package/" + path, content);
  }
  /// A built-in asset that the package hasn't had.
  void PackAsset(const std::string& name, const std::string& ending, std::string_view content) const {
    Json paths = Json::Parse(*engine::ReadWholeFile(device.path + "/package/Resources/ResourcesPath.json"));
    paths.Set(name, name);
    Pack("Resources/ResourcesPath.json", paths.Write());
    Pack("Resources/" + name + ending, content);
  }
  /// A file that the game has written.
  std::string Written(const std::string& path) const { return device.path + "/data/GameAssets/" + path; }

  LocalServer server;
  const TemporaryFolder device;
  LogCapture log;

 private:
  Json _amendments;
};
