// Joins behaviours to the engine's drawing of tools.
#include "util/devtools/scenes/tool_panel.h"

#include "engine/gui/tool_gui.h"

// Keeps a panel's DrawGUI registered with the engine's tool drawing from OnEnable to OnDisable;
// ToolButtons implements it with a button for each name in its list, and a press sends that name
// to its own object.
REGISTER_COMPONENT(ToolButtons);

void ToolPanel::OnEnable() {
  engine::ToolGui::Draw().Add(To<&ToolPanel::DrawGUI>(this));
}

void ToolPanel::OnDisable() {
  engine::ToolGui::Draw().Remove(To<&ToolPanel::DrawGUI>(this));
}

void ToolButtons::Describe(engine::ComponentDescription<ToolButtons>& type) {
  type.Field("operations", &ToolButtons::_operations);
}

void ToolButtons::DrawGUI() {
  const engine::ToolGui::Row row;
  for (const std::string& operation : _operations) {
    if (engine::ToolGui::Button(operation, {.minHeight = 40})) {
      Object().Send(operation);
    }
  }
}
