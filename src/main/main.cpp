// The program: opens the window, loads the first scene and runs frames until the player leaves.
#include <chrono>
#include <cstdio>
#include <cstring>
#include <stdexcept>
#include <string>
#include <thread>

#include "engine/assets/object_template.h"
#include "engine/assets/resources.h"
#include "engine/frame.h"
#include "engine/gui/tool_gui.h"
#include "engine/log.h"
#include "engine/platform/app_events.h"
#include "engine/platform/window.h"
#include "engine/scene/scene_object.h"
#include "engine/system/application.h"
#include "engine/system/preferences.h"
#include "engine/system/system_info.h"
#include "framework/realtime/threads.h"
#include "framework/service/logging/logger_manager.h"
#include "game/shell/window_stage.h"
#include "main/scenario.h"

namespace {

constexpr const char* FirstScene = "Scene/Main";
constexpr float LongestFrame = 0.25f;  // after a stop the game goes on, it doesn't jump

constexpr const char* Help = R"(game [options]
  --size WIDTHxHEIGHT    of the window; 1280x720 if not given
  --screenshot FILE      needs no display: plays the steps of --do, or up to the city, writes a picture and ends
  --window NAME          shows only that window, with its sample parameter, without starting the game
  --scene NAME           development builds: starts with a built-in scene, such as Scene/PathFinding
  --do "STEPS"           lets a written scenario play instead of a user (src/main/scenario.h lists the steps)
  --device MODEL         behaves as on that phone; "notched_phone" has a notch (the table phone_type)
  --log                  shows the log window over the game
  --offscreen            draws in memory instead of a window
  --package FOLDER       the application's package; build/content/package if not given
  --data FOLDER          where the game keeps its files
The game server's address stands in GAME_SERVER.
)";

struct Options {
  engine::Window::Settings window{.title = "Kingdom"};
  std::string scenario;
  std::string onlyWindow;
  std::string scene = FirstScene;
  std::string package = "build/content/package";
  std::string data;
};

Options Read(int count, char** arguments) {
  Options options;
  std::string screenshot;
  for (int i = 1; i < count; ++i) {
    const std::string name = arguments[i];
    const auto value = [&]() -> std::string {
      return i + 1 < count ? arguments[++i] : throw std::runtime_error(name + " needs a value");
    };
    if (name == "--size") {
      const std::string size = value();
      if (std::sscanf(size.c_str(), "%dx%d", &options.window.width, &options.window.height) != 2) {
        throw std::runtime_error("a size looks like 1280x720");
      }
    } else if (name == "--screenshot") {
      screenshot = value();
      options.window.isOffscreen = true;
    } else if (name == "--window") {
      options.onlyWindow = value();
    } else if (name == "--scene" && engine::Application::IsDevelopmentBuild()) {
      options.scene = value();
    } else if (name == "--do") {
      options.scenario = value();
    } else if (name == "--device") {
      engine::SystemInfo::SetDeviceModel(value());
    } else if (name == "--log") {
      engine::ToolGui::Draw().Add([] { Brimwork::LoggerManager::Instance().ShowAppWindow(); });
    } else if (name == "--offscreen") {
      options.window.isOffscreen = true;
    } else if (name == "--package") {
      options.package = value();
    } else if (name == "--data") {
      options.data = value();
    } else if (name == "--help") {
      std::fputs(Help, stdout);
      std::exit(0);
    } else {
      throw std::runtime_error("unknown option " + name + "; --help lists them");
    }
  }
  if (!screenshot.empty()) {
    const bool isGame = options.onlyWindow.empty() && options.scene == FirstScene;
    if (options.scenario.empty()) {
      options.scenario = isGame ? "until HudUpperLeftCityMediator; wait 3" : "wait 0.5";
    }
    options.scenario += "; shot " + screenshot;
  }
  return options;
}

void LoadFirstScene(const std::string& name) {
  if (const auto scene = engine::Resources::Load(name)) {
    if (const auto* objects = dynamic_cast<const engine::ObjectTemplate*>(scene.get())) {
      engine::Instantiate(*objects);
      return;
    }
  }
  throw std::runtime_error("the application's package has no " + name);
}

int Run(const Options& options) {
  engine::Application::SetPackagePath(options.package);
  if (!options.data.empty()) {
    engine::Application::SetPersistentDataPath(options.data);
  }
  const auto window = engine::Window::Open(options.window);
  if (!window) {
    return 1;
  }
  engine::AppEvents::Pause().Add([](bool isPaused) {
    if (isPaused) {
      engine::Preferences::Save();  // the device may end a sleeping program without a word
    }
  });
  if (options.onlyWindow.empty()) {
    LoadFirstScene(options.scene);
  } else {
    ShowOnlyWindow(options.onlyWindow);
  }
  Scenario scenario(options.scenario);
  using Clock = std::chrono::steady_clock;
  auto last = Clock::now();
  while (!window->IsClosed() && !engine::Application::IsQuitting()) {
    const auto now = Clock::now();
    const float seconds = std::min(std::chrono::duration<float>(now - last).count(), LongestFrame);
    last = now;
    if (!scenario.Advance(seconds) && !options.scenario.empty()) {
      break;
    }
    engine::Step(seconds);
    const int rate = std::max(1, engine::Application::TargetFrameRate());
    std::this_thread::sleep_until(now + std::chrono::microseconds(1'000'000 / rate));
  }
  for (const auto& root : engine::SceneRoots()) {
    engine::DestroyNow(root);
  }
  engine::Step(0);
  engine::Preferences::Save();
  Lyr::Rpc::WaitForThreads(std::chrono::seconds(1));  // before what they use is gone
  return scenario.HasFailed() ? 1 : 0;
}

}  // namespace

int main(int count, char** arguments) {
  try {
    return Run(Read(count, arguments));
  } catch (const std::exception& problem) {
    std::fprintf(stderr, "%s\n", problem.what());
    return 2;
  }
}
