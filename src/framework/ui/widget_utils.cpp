// Small tools for widgets.
#include "framework/ui/widget_utils.h"

#include <algorithm>
#include <cmath>
#include <string>

#include "engine/camera/camera.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/text.h"

namespace Brimwork::WidgetUtils {
namespace {

// Works on widgets that exist already: underlines a text, jumps a scroll view to either end, and
// measures how far a rectangle sticks out of an area. None of it keeps state here; an underline is
// found again by the name of its child object.
constexpr const char* UnderlineName = "p_text_underline";

/// Both edges count as inside.
bool Holds(const engine::Rect& area, const engine::Vector3& point) {
  return point.x >= area.XMin() && point.x <= area.XMax() && point.y >= area.YMin() && point.y <= area.YMax();
}

}  // namespace

// The line is a copy of the text itself, so it starts with the same font and size. A later call
// finds that child by its name and only measures anew.
void AddTextUnderline(engine::Text* text) {
  if (text == nullptr) {
    return;
  }
  engine::Transform* child = text->Place().Find(UnderlineName);
  auto* line = child ? child->Object().Get<engine::Text>() : nullptr;
  if (line == nullptr) {
    line = engine::Instantiate(text->Object(), &text->Place()).Get<engine::Text>();
  }
  // The copy may have brought the text's own children along. The loop runs over a copy of the
  // list, because detaching a child changes the list.
  for (const auto& inner : std::vector(line->Place().Children())) {
    inner->Place().SetParent(nullptr);
    engine::Destroy(Ref<engine::SceneObject>(inner.get()));
  }
  line->Object().SetName(UnderlineName);
  line->Rectangle().SetParent(&text->Place());
  line->Rectangle().Stretch();
  line->Rectangle().SetLocalScale(engine::Vector3(1));
  const std::string sample(20, '_');  // one alone measures too wide
  line->SetText(sample);
  const float width = line->PreferredWidth() / static_cast<float>(sample.size());
  // If 20 underscores measure 200, one counts as 10, and a text 97 wide gets 10 of them. An empty
  // text still gets one.
  const auto count = width > 0 ? static_cast<size_t>(std::nearbyint(text->PreferredWidth() / width)) : 0;
  line->SetText(std::string(std::max<size_t>(count, 1), '_'));
}

void MoveToTop(engine::ScrollView* scrollRect) {
  if (scrollRect != nullptr) {
    scrollRect->SetNormalizedPosition({0, 1});
  }
}

void MoveToBottom(engine::ScrollView* scrollRect) {
  if (scrollRect != nullptr) {
    scrollRect->SetNormalizedPosition({0, 0});
  }
}

bool IsOutScreenRect(const engine::RectTransform& rectTransform, const engine::Camera& uiCamera,
                     const engine::Camera& worldCamera, const engine::Rect& screenEdge,
                     engine::Vector3& offset) {
  // Set first, so that a rectangle that fits, or a side that does, leaves 0.
  offset = engine::Vector3(0);
  const auto corners = rectTransform.WorldCorners();
  const engine::Vector3 low = uiCamera.WorldToScreen(corners[0]);
  const engine::Vector3 high = uiCamera.WorldToScreen(corners[2]);
  if (Holds(screenEdge, low) && Holds(screenEdge, high)) {
    return false;
  }
  float edgeX = 0;
  if (low.x < screenEdge.XMin() || high.x > screenEdge.XMax()) {
    // Where both sides stick out, the left one decides, and the right one stays outside. The same
    // goes for below and above.
    const bool isLeft = low.x < screenEdge.XMin();
    edgeX = isLeft ? screenEdge.XMin() : screenEdge.XMax();
    offset.x = worldCamera.ScreenToWorld(isLeft ? low : high).x - worldCamera.ScreenToWorld({edgeX, 0, 0}).x;
  }
  if (low.y < screenEdge.YMin() || high.y > screenEdge.YMax()) {
    const bool isBelow = low.y < screenEdge.YMin();
    const float edgeY = isBelow ? screenEdge.YMin() : screenEdge.YMax();
    offset.y =
        worldCamera.ScreenToWorld(isBelow ? low : high).y - worldCamera.ScreenToWorld({edgeX, edgeY, 0}).y;
  }
  return true;
}

}  // namespace Brimwork::WidgetUtils
