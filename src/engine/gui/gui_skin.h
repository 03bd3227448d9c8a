// GuiSkin: how a tool's elements look, as a file.
//
// A .skin file: {"customStyles": [{"color": [0.2, 0.3, 0.5], "textColor": [1, 1, 1]}, ...]}
#pragma once

#include <utility>
#include <vector>

#include "engine/assets/asset.h"
#include "engine/gui/tool_gui.h"

namespace engine {

class GuiSkin : public Asset {
 public:
  explicit GuiSkin(std::vector<ToolGui::Options> styles) : customStyles(std::move(styles)) {}

  const std::vector<ToolGui::Options> customStyles;  // what they are for is the tool's business
};

}  // namespace engine
