// The program: opens the window, loads the first scene and runs frames until the player leaves.
#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstring>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>

#include "build_settings.h"
#include "engine/assets/object_template.h"
#include "engine/assets/resources.h"
#include "engine/audio/audio_device.h"
#include "engine/frame.h"
#include "engine/frame_pace.h"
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
#include "framework/ui/ui_manager.h"
#include "game/driver/scenario.h"
#include "game/shell/window_stage.h"
#include "main/driven_run.h"

namespace {

// Turns the command line into Options, opens the window and starts either the game's first scene
// or a single window. Read settles what the options mean together before Run opens anything. Run
// then lets DrivenRun play if a scenario, a screenshot or a gallery is wanted, and otherwise runs
// frames until the window closes or the game quits. Both ways end in the same teardown, which
// saves the preferences after the scene is gone.
constexpr const char* FirstScene = "Scene/Main";
constexpr const char* WindowWithDownloads = "IconGallery";  // shown by the game, which brings its pictures
constexpr std::chrono::seconds SettingsAreSavedEvery{1};    // a game that is killed doesn't lose them

constexpr const char* Help = R"(game [options]
  --size WIDTHxHEIGHT    of the window; as large as suits the screen if not given, and 1280x720
                         without a window
  --device notched_phone lays the windows out for a phone with a notch (try it at 1560x720)
  --log                  shows the log window over the game
  --offscreen            draws in memory instead of a window; --do then runs as fast as it can
  --until NAME           prints "arrived" and ends as soon as an object of that name is active
  --package FOLDER       the application's package; build/content/package if not given
  --data FOLDER          where the game keeps its files
The game server's address stands in GAME_SERVER.

In development builds:
  --screenshot FILE      needs no display: plays the steps of --do, or up to the city, writes a picture and ends
  --gallery FOLDER [NAME...]   writes all windows, or the named ones (* stands for anything), as FOLDER/NAME.png,
                         and prints their faults
  --window NAME          shows only that window, without starting the game; for those that need no player
  --scene NAME           starts with a scene of the package, such as Scene/PathFinding
  --verbose              writes the whole log, not only its errors, also with --do and --gallery
  --do "STEP; STEP"      plays in a user's place, and fails if an error is logged. A word with spaces stands in
                         quotes: "tap '[Claim all]'". The steps:
)";

constexpr const char* NotchedPhone = "notched_phone";
// Read refuses these names outside development builds. An option that is handled in Read but
// missing here works in every build.
constexpr std::string_view DevelopmentOptions[] = {"--screenshot", "--gallery", "--window",
                                                   "--scene",      "--verbose", "--do"};

struct Options {
  engine::Window::Settings window{.title = BuildSettings::ProductName, .fitsScreen = true};
  DrivenRun driven;
  bool staysOpen = false;  // after the driven run
  std::string until;
  std::string onlyWindow;
  std::string scene = FirstScene;
  std::string package = "build/content/package";
  std::string data;
};

// Goes through the arguments from left to right; a repeated option replaces its earlier value,
// except that the names after --gallery add up. What depends on several options is worked out
// after the loop, so their order doesn't matter.
Options Read(int count, char** arguments) {
  Options options;
  for (int i = 1; i < count; ++i) {
    const std::string name = arguments[i];
    if (!engine::Application::IsDevelopmentBuild() &&
        std::ranges::find(DevelopmentOptions, name) != std::end(DevelopmentOptions)) {
      throw std::runtime_error(name +
                               " is there only in development builds, which the presets dev and check make");
    }
    // Moves i on to the value, so the loop doesn't take it for an option. With "--size" as the
    // last argument there is nothing to move to, and it throws.
    const auto value = [&]() -> std::string {
      return i + 1 < count ? arguments[++i] : throw std::runtime_error(name + " needs a value");
    };
    if (name == "--size") {
      const std::string size = value();
      // sscanf returns how many numbers it has filled: "1280" gives 1 and is refused, while
      // "0x720" gives 2 and fails at the width.
      if (std::sscanf(size.c_str(), "%dx%d", &options.window.width, &options.window.height) != 2 ||
          options.window.width < 1 || options.window.height < 1) {
        throw std::runtime_error("a size looks like 1280x720");
      }
      options.window.fitsScreen = false;
    } else if (name == "--screenshot") {
      options.driven.screenshot = value();
      options.window.isOffscreen = true;
    } else if (name == "--gallery") {
      options.driven.galleryFolder = value();
      // Takes names up to the next argument that begins with a dash: "--gallery out Shop Bag
      // --verbose" has the folder out and two names.
      while (i + 1 < count && arguments[i + 1][0] != '-') {
        options.driven.galleryWindows.emplace_back(arguments[++i]);
      }
      options.window.isOffscreen = true;
    } else if (name == "--verbose") {
      options.driven.isVerbose = true;
    } else if (name == "--until") {
      options.until = value();
    } else if (name == "--window") {
      options.onlyWindow = value();
    } else if (name == "--scene") {
      options.scene = value();
    } else if (name == "--do") {
      options.driven.scenario.emplace(value());
    } else if (name == "--device") {
      const std::string model = value();
      if (model != NotchedPhone) {
        throw std::runtime_error("the only phone that --device knows is " + std::string(NotchedPhone));
      }
      // Takes effect at once and isn't kept in Options; Read is done before Run opens the window.
      engine::SystemInfo::SetDeviceModel(model);
    } else if (name == "--log") {
      engine::ToolGui::Draw().Add([] { Brimwork::LoggerManager::Instance().ShowAppWindow(); });
    } else if (name == "--offscreen") {
      options.window.isOffscreen = true;
    } else if (name == "--package") {
      options.package = value();
    } else if (name == "--data") {
      options.data = value();
    } else if (name == "--help") {
      std::fputs((Help + Scenario::Help()).c_str(), stdout);
      // Ends the program from within Read, when no window is open yet.
      std::exit(0);
    } else {
      throw std::runtime_error("unknown option " + name + "; --help lists them");
    }
  }
  // This window becomes the step "open IconGallery" of the whole game. The exchange empties
  // onlyWindow, so isWholeGame comes out true below and Run loads the scene; the order of these
  // blocks matters. On a display the window then stays for the user, while offscreen nobody could
  // close it.
  if (options.onlyWindow == WindowWithDownloads && !options.driven.scenario) {
    options.driven.scenario.emplace("open " + std::exchange(options.onlyWindow, {}));
    options.staysOpen = !options.window.isOffscreen;
  }
  options.driven.isWholeGame = options.onlyWindow.empty() && options.scene == FirstScene;
  if (!options.driven.galleryFolder.empty() && !options.driven.isWholeGame) {
    throw std::runtime_error("--gallery plays the whole game, so it goes with neither --window nor --scene");
  }
  // Worked out here because --package may come after the other options.
  options.window.icon = options.package + "/Resources/sp_window_icon.png";
  options.driven.isWatched = !options.window.isOffscreen;
  return options;
}

// A name that isn't found and one that is no ObjectTemplate end in the same exception, which main
// prints.
void LoadFirstScene(const std::string& name) {
  if (const auto scene = engine::Resources::Load(name)) {
    if (const auto* objects = dynamic_cast<const engine::ObjectTemplate*>(scene.get())) {
      engine::Instantiate(*objects);
      return;
    }
  }
  throw std::runtime_error("the application's package has no " + name);
}

void RunFrames(const engine::Window& window, const std::string& until) {
  using Clock = std::chrono::steady_clock;
  engine::FramePace pace;
  auto nextSave = Clock::now() + SettingsAreSavedEvery;
  while (!window.IsClosed() && !engine::Application::IsQuitting()) {
    pace.RunFrame();
    if (const auto now = Clock::now(); now >= nextSave) {
      engine::Preferences::SaveInBackground();
      // Counts from this save and not from the planned time: after a frame of five seconds there
      // is one save, and the next is due a second later, instead of five in a row.
      nextSave = now + SettingsAreSavedEvery;
    }
    // Looked up after the frame, so an object that became active in it counts at once.
    if (!until.empty() && engine::FindActive(until)) {
      std::puts("arrived");
      // Output into a pipe is buffered, and whoever waits for the word would not see it yet.
      std::fflush(stdout);
      return;
    }
  }
}

/// Some windows close when the server has no answer for them.
bool HasClosedItself(const Options& options) {
  // With a scenario a missing window is no sign of trouble, as a step may have closed it.
  if (options.onlyWindow.empty() || options.driven.scenario ||
      UIManager::Instance().IsOpened(options.onlyWindow)) {
    return false;
  }
  std::fprintf(stderr, "%s needs a player: --do \"open %s\" shows it to one.\n", options.onlyWindow.c_str(),
               options.onlyWindow.c_str());
  return true;
}

int Run(const Options& options) {
  engine::Application::SetPackagePath(options.package);
  if (!options.data.empty()) {
    engine::Application::SetPersistentDataPath(options.data);
  }
  const auto window = engine::Window::Open(options.window);
  if (!window) {
    if (!options.window.isOffscreen) {
      std::fputs(
          "Without a display, --screenshot FILE writes a picture of the game, and --offscreen plays the "
          "steps of --do.\n",
          stderr);
    }
    return 1;
  }
  // Saves with Save and not with SaveInBackground as RunFrames does, so that the work isn't left
  // to a program that may be ended. The return from the pause only turns the sound on again.
  engine::AppEvents::Pause().Add([](bool isPaused) {
    engine::AudioDevice::SetMuted(isPaused);
    if (isPaused) {
      engine::Preferences::Save();  // the device may end a sleeping program without a word
    }
  });
  // Handed over as a function because Play must set the log, the driver and the clocks before the
  // game starts.
  const auto start = [&options] {
    options.onlyWindow.empty() ? LoadFirstScene(options.scene) : ShowOnlyWindow(options.onlyWindow);
  };
  bool isSuccess = true;
  if (options.driven.IsWanted()) {
    // HasClosedItself is asked only after a successful run, so its hint doesn't follow another
    // failure.
    isSuccess = options.driven.Play(start) && !HasClosedItself(options);
  } else {
    start();
  }
  // A driven run is over when Play returns, unless it stays open. So --until, which only RunFrames
  // looks at, does nothing in a run that ends there.
  if (options.staysOpen || !options.driven.IsWanted()) {
    RunFrames(*window, options.until);
  }
  for (const auto& root : engine::SceneRoots()) {
    engine::DestroyNow(root);
  }
  // One more frame in which no time passes, after the objects are gone and before the save, so
  // that settings changed on the way out are still written.
  engine::Step(0);
  engine::Preferences::Save();
  Lyr::Rpc::WaitForThreads(std::chrono::seconds(1));  // before what they use is gone
  return isSuccess ? 0 : 1;
}

}  // namespace

// Returns 0 for success, 1 when the window didn't open or the driven run failed, and 2 for an
// exception, such as an unknown option or a missing scene.
int main(int count, char** arguments) {
  try {
    return Run(Read(count, arguments));
  } catch (const std::exception& problem) {
    std::fprintf(stderr, "%s\n", problem.what());
    return 2;
  }
}
