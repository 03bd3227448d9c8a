// Turns items, with all that lies in them, into pieces of layout.
#pragma once

#include <span>
#include <vector>

#include "engine/text/text_generator.h"
#include "framework/ui/look/default_widgets.h"

namespace Brimwork {

/// The item's object with everything in it. `width`: the room that it will roughly have.
TemplateBlock Arrange(const TemplateItem& item, float width);

/// Finished pieces side by side.
TemplateBlock MakeRow(std::vector<TemplateBlock> cells, engine::TextAnchor alignment);

/// Rows of cells as large as the first one; hidden cells leave no holes.
TemplateBlock MakeGrid(std::span<const TemplateItem> items, float width, engine::TextAnchor alignment);

/// Makes the object the group of all toggles below it.
void GroupToggles(Json& node);

/// Centres all texts below an object.
void CenterTexts(Json& node);

}  // namespace Brimwork
