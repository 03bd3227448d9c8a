// Small tools for widgets: underlines, ends of scroll views, and what lies outside of the screen.
#pragma once

#include "engine/math/vector.h"
#include "engine/rect.h"

namespace engine {
class Camera;
class RectTransform;
class ScrollView;
class Text;
}  // namespace engine

namespace Brimwork::WidgetUtils {

/// Draws a line of underscores below a text, as long as the text is. Again after the text has changed.
void AddTextUnderline(engine::Text* text);
void MoveToTop(engine::ScrollView* scrollRect);
void MoveToBottom(engine::ScrollView* scrollRect);
/// Whether a rectangle sticks out of an area of the screen. `offset`: how far the world camera has to move to
/// bring it in.
bool IsOutScreenRect(const engine::RectTransform& rectTransform, const engine::Camera& uiCamera,
                     const engine::Camera& worldCamera, const engine::Rect& screenEdge,
                     engine::Vector3& offset);

}  // namespace Brimwork::WidgetUtils
