// Settings that authors put on templates of windows and of the city, for the tools that write them out.
#pragma once

#include <string>

#include "engine/scene/component.h"
#include "framework/ui/ui_mediator_property.h"

class UIPrefabExportConfig : public engine::Component {
 public:
  bool Prerequest = false;  // needed before the first download: goes into the program's own folder
  std::string editorScenePath;
  Brimwork::UIMediatorType UIMediatorType = Brimwork::UIMediatorType::Dialog;
  int Priority = 0;
  bool CullScene = false;
  bool FullScreen = false;
  bool UseCache = false;
  bool DoNotUseZBlock = false;
  bool UseOpenAnimation = false;
  bool ReserveCanvas = true;

  /// The class of the window on the same object, without and with its namespace; empty without a window.
  std::string UIName() const;
  std::string UIMediatorClassName() const;
  bool IsLuaPrefab() const { return UIName() == "LuaUIMediator"; }
  std::string PrefabPath() const;
  std::string exportPath() const;

  static void Describe(engine::ComponentDescription<UIPrefabExportConfig>& type);
};

class CityPrefabExportConfig : public engine::Component {
 public:
  std::string editorScenePath;
  std::string exportPath() const { return "Assets/__ArtData/Resources/Prefab/City"; }
  static void Describe(engine::ComponentDescription<CityPrefabExportConfig>& type);
};

/// Marks the preview of the main screen.
class HUDPreview : public engine::Component {};
