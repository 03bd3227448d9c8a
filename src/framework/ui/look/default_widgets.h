// Single widgets of default templates, from plain texts to whole tables.
#pragma once

#include "base/json.h"
#include "framework/ui/look/template_item.h"

namespace Brimwork {

/// A finished piece of layout. The layout groups give it its place when the window is shown; its height here
/// is an estimate, for cells and panels whose size has to be known before.
struct TemplateBlock {
  Json node;
  float height = 0;
  bool grows = false;  // takes whatever room is left
};

/// The widget with everything it needs to work, but without the items that lie in it.
TemplateBlock MakeWidget(const TemplateItem& item, float width);

/// A bar at the right edge of its parent, `right` units further out. It shows once there is more to see.
Json MakeScrollbar(float right);

/// The text that the item was given for the template, else one made of its name.
std::string CaptionFor(const TemplateItem& item);

}  // namespace Brimwork
