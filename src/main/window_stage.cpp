// Sets up as much of the framework as windows need.
#include "main/window_stage.h"

#include <stdexcept>

#include "data/db/db_refer.h"
#include "framework/ui/ui_manager.h"
#include "framework/ui/ui_root.h"
#include "framework/ui/window_description.h"
#include "util/localization/localization.h"

void ShowOnlyWindow(const std::string& name) {
  Localization::Instance().LoadConfig("TextAsset/Language/Language");
  Localization::Instance().ReloadLoadingLanguage();
  Localization::Instance().ReloadInGameLanguage();
  DatabaseRegister::RegisterAllDatabase();
  CreateUIRoot();
  UIManager& manager = UIManager::Instance();
  manager.Initialize(nullptr);
  manager.RegisterUIProcessor(std::make_shared<DefaultUIMediatorProcessor>());
  WindowCatalogue::RegisterMissing();
  if (WindowCatalogue::OpenSample(name) == 0) {
    std::string names;
    for (const ClassDescription* window : WindowCatalogue::AllWindows()) {
      names += "\n  " + window->name;
    }
    throw std::runtime_error("there is no window " + name + ", only" + names);
  }
}
