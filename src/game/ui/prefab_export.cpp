// What the writing tools read from templates.
#include "game/ui/prefab_export.h"

#include "base/type_name.h"
#include "engine/scene/component_type.h"
#include "framework/ui/ui_mediator.h"

REGISTER_COMPONENT(UIPrefabExportConfig);
REGISTER_COMPONENT(CityPrefabExportConfig);
REGISTER_COMPONENT(HUDPreview);

void UIPrefabExportConfig::Describe(engine::ComponentDescription<UIPrefabExportConfig>& type) {
  type.Field("Prerequest", &UIPrefabExportConfig::Prerequest);
  type.Field("editorScenePath", &UIPrefabExportConfig::editorScenePath);
  type.Field("UIMediatorType", &UIPrefabExportConfig::UIMediatorType);
  type.Field("Priority", &UIPrefabExportConfig::Priority);
  type.Field("CullScene", &UIPrefabExportConfig::CullScene);
  type.Field("FullScreen", &UIPrefabExportConfig::FullScreen);
  type.Field("UseCache", &UIPrefabExportConfig::UseCache);
  type.Field("DoNotUseZBlock", &UIPrefabExportConfig::DoNotUseZBlock);
  type.Field("UseOpenAnimation", &UIPrefabExportConfig::UseOpenAnimation);
  type.Field("ReserveCanvas", &UIPrefabExportConfig::ReserveCanvas);
}

std::string UIPrefabExportConfig::UIMediatorClassName() const {
  // Without a window on the object the name is empty, so UIName is empty too and IsLuaPrefab is
  // false.
  const auto* window = Get<UIMediator>();
  return window != nullptr ? TypeNameOf(*window) : "";
}

std::string UIPrefabExportConfig::UIName() const {
  const std::string name = UIMediatorClassName();
  // "Brimwork.LuaUIMediator" becomes "LuaUIMediator". Without a dot rfind gives npos, and npos + 1
  // wraps to 0, so the whole name stays.
  return name.substr(name.rfind('.') + 1);
}

std::string UIPrefabExportConfig::PrefabPath() const {
  // Built from the name of the object, not of the window class, and the same whatever Prerequest
  // and IsLuaPrefab say.
  return "Prefab/UI_static/" + Object().Name();
}

std::string UIPrefabExportConfig::exportPath() const {
  // Prerequest is tested first, so it also decides for a Lua window; the kind of window matters
  // just for the other templates.
  if (Prerequest) {
    return "Assets/__UIData/Resources/Prefab/UI/";
  }
  return IsLuaPrefab() ? "Assets/__UIData/_Resources/Prefab/LuaUI_static/"
                       : "Assets/__UIData/_Resources/Prefab/UI_static/";
}

void CityPrefabExportConfig::Describe(engine::ComponentDescription<CityPrefabExportConfig>& type) {
  type.Field("editorScenePath", &CityPrefabExportConfig::editorScenePath);
}
