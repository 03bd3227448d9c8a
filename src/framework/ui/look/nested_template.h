// Templates of nested descriptions. Nothing is guessed from names here: a pane is what its description says.
#pragma once

#include <optional>

#include "framework/ui/kit/layout_node.h"
#include "framework/ui/look/default_widgets.h"

namespace Brimwork {

/// What a nested description puts into the frame of its window.
struct NestedWindow {
  TemplateBlock body;
  std::optional<TemplateBlock> foot;
  std::optional<Json> header;
};

/// How wide the panel of a window is that doesn't say so.
float NestedPanelWidth(const ClassDescription& window);
NestedWindow MakeNestedWindow(const ClassDescription& window, float width);
/// The content of a window without a frame: it lies on the whole screen.
Json MakeNestedPlain(const ClassDescription& window);
Json MakeNestedPart(const ClassDescription& part, float width);

}  // namespace Brimwork
