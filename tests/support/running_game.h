// The whole game on a new device, against a local server of its own.
#pragma once

#include <gmock/gmock.h>
#include <stdlib.h>

#include <chrono>
#include <filesystem>
#include <functional>

#include "engine/frame.h"
#include "engine/system/application.h"
#include "engine/system/preferences.h"
#include "engine/ui/widgets.h"
#include "framework/core/game_facade.h"
#include "framework/core/server_time.h"
#include "framework/service/database_manager.h"
#include "framework/ui/ui_manager.h"
#include "game/base/scene_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/city/city_scene.h"
#include "game/shell/game_wrapper.h"
#include "support/local_server.h"
#include "support/temporary_folder.h"

class RunningGame : public testing::Test {
 protected:
  RunningGame() {
    setenv("GAME_SERVER", server.Address().c_str(), 1);
    engine::Application::SetPackagePath("content/package");
    engine::Application::SetPersistentDataPath(device.path + "/data");
    engine::Preferences::Reload();
  }
  ~RunningGame() override { engine::UnloadScene(); }

  static void StartGame() { engine::SceneObject::Create("Game").Add<GameWrapper>(); }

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

  /// Lets seconds of the game pass, however long that takes.
  static void Pass(float seconds) {
    constexpr float kFrame = 0.05f;
    for (long frames = std::lround(seconds / kFrame); frames > 0; --frames) {
      engine::Step(kFrame);
    }
  }

  /// Past the loading states, with the player's data in place; the city may still be loading.
  static bool IsInCity() {
    const auto& state = GameFacade::Instance().GameStateMachine().CurrentState();
    return state && state->GetName() == "CityState";
  }
  static bool HasArrived() { return IsInCity() && SceneRefer::CityScene()->IsCityUpdateState(); }
  static bool IsOpen(std::string_view window) { return UIManager::Instance().IsOpened(window); }

  /// A part of an open window; throws when there is none.
  template <class T>
  static T& Part(std::string_view window, std::string_view name) {
    const auto object = UIManager::Instance().FindGameObject(window, name);
    T* part = object ? object->GetInChildren<T>(true) : nullptr;
    return part ? *part : throw std::runtime_error(std::string(window) + " has no " + std::string(name));
  }
  static void Press(std::string_view window, std::string_view button) {
    Part<engine::Button>(window, button).onClick();
  }

  static int64_t Now() { return ServerTime::Instance().ServerTimestampInSeconds(); }

  /// As if the server had sent this row.
  static void Receive(const char* table, const Json& row) {
    DatabaseManager::Instance().ReceiveData(
        Json::Object({{"set", Json::Object({{table, Json::Array({row})}})}}),
        ServerTime::Instance().ServerTimestampInMilliseconds());
  }

  LocalServer server;
  const TemporaryFolder device;
};

/// The same, from the city on.
class GameInCity : public RunningGame {
 protected:
  void SetUp() override {
    StartGame();
    ASSERT_TRUE(RunUntil([] { return HasArrived() && !IsOpen(UINameConstant::PreloadingUIMediator); }));
  }
};
