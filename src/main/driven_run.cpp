// Errors don't stop such a run, so that there is a picture to look at; they fail it at its end.
#include "main/driven_run.h"

#include <cstdio>
#include <filesystem>

#include "engine/log.h"
#include "engine/platform/window.h"
#include "framework/ui/window_description.h"
#include "game/driver/driver.h"
#include "game/driver/window_tour.h"
#include "game/startup/settings/game_settings.h"

namespace {

/// Returns the number of faults.
size_t WriteGallery(Driver& player, const std::filesystem::path& folder,
                    const std::vector<std::string>& names) {
  std::filesystem::create_directories(folder);
  const auto windows = WindowTour::Choose(names);
  WindowTour::MakeRich(player);
  size_t faults = 0;
  for (const ClassDescription* window : windows) {
    for (const WindowFault& fault : WindowTour::Visit(player, *window, folder / (window->name + ".png"))) {
      std::puts(fault.ToString().c_str());
      std::fflush(stdout);
      ++faults;
    }
    if (engine::Window::Current()->IsClosed()) {
      throw DriverFailure("the gallery was broken off");
    }
  }
  std::printf("%zu windows are in %s; they have %zu faults.\n", windows.size(), folder.c_str(), faults);
  return faults;
}

/// Prints what a failed part of the run has to say.
bool Succeeds(const std::function<void()>& part) {
  try {
    part();
    return true;
  } catch (const DriverFailure& failure) {
    std::fprintf(stderr, "FAILED: %s\n", failure.what());
    return false;
  }
}

}  // namespace

bool DrivenRun::Play(const std::function<void()>& startGame) const {
  engine::SetLeastWritten(isVerbose ? engine::LogKind::Message : engine::LogKind::Error);
  if (isVerbose) {
    GameSettings::SetEnableLog(true);  // otherwise the log ends with the start
  }
  Driver player(isWatched ? FrameRunner::Pace::Life : FrameRunner::Pace::FullSpeed);
  player.TolerateErrors(true);
  if (isWholeGame && !isWatched) {
    player.Frames().TakeOverClocks();
  }
  startGame();
  bool isSuccess = Succeeds([&] {
    if (isWholeGame && !(scenario && scenario->BeginsAtBoot())) {
      player.Arrive().CloseWindows();  // as in a story: the offers of the start would cover the city
    }
    if (scenario) {
      scenario->Play(player);
    }
  });
  if (!screenshot.empty()) {  // also after a failed step: the picture shows why
    isSuccess &= Succeeds([&] { player.Wait(Driver::Seconds(scenario ? 0.5 : 3)).Shot(screenshot); });
  }
  if (isWholeGame) {  // a window by itself misses the bundles and the player
    isSuccess &= Succeeds([&player] { player.Finish(); });
  }
  if (!galleryFolder.empty()) {
    size_t faults = 0;
    isSuccess &=
        Succeeds([&] { faults = WriteGallery(player, galleryFolder, galleryWindows); }) && faults == 0;
  }
  return isSuccess;
}
