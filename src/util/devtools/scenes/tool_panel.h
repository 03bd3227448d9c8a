// Panels of developers' tools, which a behaviour draws for as long as it is enabled.
#pragma once

#include <string>
#include <vector>

#include "engine/scene/component.h"

class ToolPanel : public engine::Component {
 public:
  void OnEnable() override;
  void OnDisable() override;

 protected:
  virtual void DrawGUI() = 0;
};

/// One button for each name; it calls the operation of that name on the behaviours of its object.
class ToolButtons : public ToolPanel {
 public:
  static void Describe(engine::ComponentDescription<ToolButtons>& type);

 private:
  void DrawGUI() override;

  std::vector<std::string> _operations;
};
