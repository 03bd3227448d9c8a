// Sets up as much of the framework as windows need.
#include "main/window_stage.h"

#include <stdexcept>

#include "data/db/db_refer.h"
#include "engine/frame.h"
#include "engine/time.h"
#include "framework/core/game_facade.h"
#include "framework/ui/ui_manager.h"
#include "framework/ui/ui_root.h"
#include "framework/ui/window_description.h"
#include "util/localization/localization.h"

namespace {

/// In place of the game's root: assets arrive and toasts go while it ticks.
bool isTicking = false;
// The task is registered during static initialization and does nothing until ShowOnlyWindow sets
// the flag, so the facade isn't ticked before the stage has begun to be set up.
const engine::FrameTask ticks(engine::Phase::Frame, [] {
  if (isTicking) {
    GameFacade::Instance().Tick(engine::Time::Delta());
  }
});

}  // namespace

// The window is opened last, once texts, tables, the UI root and the manager with its processor
// are in place. Ticking is switched on before the root is created, but takes effect only with the
// next frame.
void ShowOnlyWindow(const std::string& name) {
  Localization::Instance().LoadConfig("TextAsset/Language/Language");
  Localization::Instance().ReloadLoadingLanguage();
  Localization::Instance().ReloadInGameLanguage();
  DatabaseRegister::RegisterAllDatabase();
  isTicking = true;
  CreateUIRoot();
  UIManager& manager = UIManager::Instance();
  manager.Initialize(nullptr);
  manager.RegisterUIProcessor(std::make_shared<DefaultUIMediatorProcessor>());
  WindowCatalogue::RegisterMissing();
  // Zero stands for an unknown name. The exception then lists each window on a line of its own.
  if (WindowCatalogue::OpenSample(name) == 0) {
    std::string names;
    for (const ClassDescription* window : WindowCatalogue::AllWindows()) {
      names += "\n  " + window->name;
    }
    throw std::runtime_error("there is no window " + name + ", only" + names);
  }
}
