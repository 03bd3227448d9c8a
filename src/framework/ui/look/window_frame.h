// The frame of a window: a panel with the title bar, the content, and the main buttons below it.
#pragma once

#include "base/json.h"

namespace Brimwork {

struct ClassDescription;

/// The panel with all panes of the window in it.
Json MakeFramedWindow(const ClassDescription& window);

}  // namespace Brimwork
