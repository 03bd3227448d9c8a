// The default templates of described classes: every named object in a tidy automatic layout.
#pragma once

#include "base/json.h"

namespace Brimwork {

struct ClassDescription;

/// A window chooses its own size.
Json DefaultWindow(const ClassDescription& description);
/// `width`: the room that the part has.
Json DefaultPart(const ClassDescription& description, float width);

}  // namespace Brimwork
