// Glides to a part that has just grown.
#include "game/features/alliance/parts/unfolding.h"

#include <algorithm>

#include "engine/ui/layout.h"
#include "engine/ui/scroll_view.h"
#include "util/ui/ui_extension.h"

// Measures in world units how far the part reaches below its scroll view's window, and glides the
// content by that much at most.
void ShowUnfolded(const engine::SceneObject& part) {
  constexpr float Seconds = 0.25f;
  auto* view = part.GetInParents<engine::ScrollView>();
  if (view == nullptr || !view->content) {
    return;
  }
  // The part has just grown, so without this the corners below could come from the old layout.
  engine::Layout::RebuildNow(*view->content);
  constexpr size_t Bottom = 0, Top = 1;
  const auto window =
      (view->viewport ? view->viewport.Get() : engine::RectOf(view->Object()))->WorldCorners();
  const auto shown = engine::RectOf(part)->WorldCorners();
  const float hidden = window[Bottom].y - shown[Bottom].y;
  const float roomAbove = window[Top].y - shown[Top].y;
  if (hidden > 0 && roomAbove > 0) {
    // With 300 hidden, 200 free above and a scale of 2, the content glides by 100, and the part's
    // top meets the window's.
    const float distance = std::min(hidden, roomAbove) / view->content->LossyScale().y;
    UIExtension::Glide(*view, {0, distance}, Seconds);
  }
}
