// The whole game on a new device, against the local server, with a driver as its player.
//
// This is for tests of the start and of failures, in which errors are logged on purpose. What a player does
// in the running game is a Story (story.h). LOG=all in the environment shows the whole log.
#pragma once

#include <gmock/gmock.h>
#include <stdlib.h>

#include <chrono>
#include <filesystem>
#include <functional>

#include "engine/assets/object_template.h"
#include "engine/assets/resources.h"
#include "engine/frame.h"
#include "engine/input/input.h"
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
#include "game/driver/driver.h"
#include "game/features/city/city_scene.h"
#include "game/shell/preparation.h"
#include "game/shell/scene_states.h"
#include "game/shell/start_states.h"
#include "game/startup/settings/game_settings.h"
#include "support/local_server.h"
#include "support/log_capture.h"
#include "support/temporary_folder.h"

using namespace std::chrono_literals;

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
  /// What comes when a restart hasn't helped. Its second button repairs the game.
  static constexpr const char* RepairDialog = UINameConstant::MessageBoxTwoTopmostMediator;

  explicit GameTest(const std::string& account = "young", std::vector<std::string> serverOptions = {})
      : server("content", account, std::move(serverOptions)) {
    setenv("GAME_SERVER", server.Address().c_str(), 1);
    std::filesystem::copy("content/package", device.path + "/package",
                          std::filesystem::copy_options::recursive);
    engine::Application::SetPackagePath(device.path + "/package");
    engine::Application::SetPersistentDataPath(device.path + "/data");
    engine::Preferences::Reload();
    GameSettings::SetEnableLog(true);
    engine::SetLeastWritten(getenv("LOG") ? engine::LogKind::Message : engine::LogKind::Error);
    Preparation::isOn = false;  // it takes longer than what a test opens
    player.TolerateErrors(true);
    _currentPlayer = &player;
  }

  ~GameTest() override {
    engine::InputQueue::Clear();
    for (const auto& root : engine::SceneRoots()) {
      engine::DestroyNow(root);
    }
    engine::Step(0);
  }

  void StartGame(const char* scene = "Scene/Main") {
    engine::Resources::SetFolder(device.path + "/package/Resources");
    engine::Instantiate(dynamic_cast<const engine::ObjectTemplate&>(*engine::Resources::Load(scene)));
    engine::Step(0);
    GameFacade::Instance().GameStateMachine().OnStateChanged.AddOnce(&GameTest::NoticeRestart);
  }

  [[nodiscard]] bool StartAndArrive() {
    StartGame();
    return Arrives();
  }
  /// Waits for a restart that has been asked for. It may be over already, since a tap waits for what follows.
  [[nodiscard]] static bool LeavesAndArrives() {
    return RunUntil([] { return _hasRestarted; }) && Arrives();
  }

  /// False when it doesn't happen within the longest time-outs of the game.
  [[nodiscard]] static bool RunUntil(const std::function<bool()>& isDone) {
    return _currentPlayer->RunUntil(isDone, std::chrono::minutes(5));
  }

  /// Seconds of the game.
  static void Pass(float seconds) { _currentPlayer->Wait(Driver::Seconds(seconds)); }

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
  [[nodiscard]] static bool RunUntilRestartIsAsked() {
    return RunUntil([] { return IsOpen(RestartDialog) || IsOpen(RepairDialog); });
  }
  static void AgreeToRestart() {
    if (IsOpen(RepairDialog)) {
      Press(RepairDialog, "p_btn_confirm_normal");
    } else {
      Press(RestartDialog, "p_btn_confirm");
    }
  }
  static void Press(const char* window, const char* button) {
    _currentPlayer->Tap(Format("{0}/{1}", window, button));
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
  Driver player;

 private:
  static bool Arrives() {
    const bool hasArrived = RunUntil(&HasArrived);
    _hasRestarted = false;
    return hasArrived;
  }
  static void NoticeRestart(const std::shared_ptr<State>&, const std::shared_ptr<State>&) {
    _hasRestarted |= IsIn<BootState>();
  }

  static inline bool _hasRestarted = false;
  static inline Driver* _currentPlayer = nullptr;  // for the helpers, which conditions call without a fixture
  Json _amendments;
};
