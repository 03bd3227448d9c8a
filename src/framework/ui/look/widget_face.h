// What lies on a button, a toggle, a bar or a picture: captions, signs, and the looks of its states.
#pragma once

#include "base/json.h"
#include "framework/ui/look/template_item.h"

namespace Brimwork {

/// Puts the item's children on its widget. A button without any gets a caption.
void AddFace(Json& node, const TemplateItem& item, float width);

}  // namespace Brimwork
