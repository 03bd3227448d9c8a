// Counts the rows.
#include "framework/ui/kit/late_rows.h"

namespace Brimwork {

// Begin adds the first rows at once; OnFrame lets one call pass, then adds one row per call until
// the count is reached.
REGISTER_COMPONENT(LateRows);

void LateRows::Begin(size_t seenAtFirst, size_t count, std::function<void(size_t)> add) {
  _add = std::move(add);
  _count = count;
  _hasWaited = false;
  for (_next = 0; _next < std::min(seenAtFirst, _count); ++_next) {
    _add(_next);
  }
}

void LateRows::OnFrame() {
  if (_next < _count && std::exchange(_hasWaited, true)) {
    _add(_next++);
  }
}

}  // namespace Brimwork
