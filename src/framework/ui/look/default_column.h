// Lets items flow down a column in the order of their description, as one would set them by hand: headings,
// paragraphs and lists have rows of their own, a value stays beside its label or icon, small things share
// rows, and buttons stand together in the middle.
#pragma once

#include <span>

#include "framework/ui/look/default_widgets.h"

namespace Brimwork {

enum class ColumnFlow { FillRows, OnePerRow };

TemplateBlock MakeColumn(std::span<const TemplateItem> items, float width, float padding = 0,
                         ColumnFlow flow = ColumnFlow::FillRows);

/// A text that shows a number or a time, by its name.
bool IsValue(const TemplateItem& item);

}  // namespace Brimwork
