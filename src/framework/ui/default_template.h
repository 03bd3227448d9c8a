// The default template of a described class: every named object in a tidy automatic layout.
#pragma once

#include "base/json.h"

namespace Brimwork {

struct ClassDescription;

/// `width`: the room that a part has. Windows choose their own size.
Json DefaultTemplate(const ClassDescription& description, float width = 0);

}  // namespace Brimwork
