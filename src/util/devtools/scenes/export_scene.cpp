// The development scene of templates: what the export settings below an object say, as the writing tools read
// them.
#include "base/format.h"
#include "engine/gui/tool_gui.h"
#include "game/ui/prefab_export.h"
#include "util/devtools/scenes/tool_panel.h"

class ExportReport : public ToolPanel {
 private:
  void DrawGUI() override {
    const engine::ToolGui::Window window(_place, "Export");
    for (const auto* config : Object().GetAllInChildren<UIPrefabExportConfig>(true)) {
      engine::ToolGui::Label(Format(
          "{0}\n    window \"{1}\", layer {2}, priority {3}\n    {4}", config->PrefabPath(), config->UIName(),
          static_cast<int>(config->UIMediatorType), config->Priority, config->exportPath()));
    }
    for (const auto* config : Object().GetAllInChildren<CityPrefabExportConfig>(true)) {
      engine::ToolGui::Label(Format("{0}\n    {1}", config->Object().Name(), config->exportPath()));
    }
  }

  engine::Rect _place{20, 440, 520, 260};
};

REGISTER_COMPONENT(ExportReport);
