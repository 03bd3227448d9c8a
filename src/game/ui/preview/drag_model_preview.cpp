// One degree for each pixel that the finger moves sideways.
#include "game/ui/preview/drag_model_preview.h"

REGISTER_COMPONENT(DragModelPreview);

void DragModelPreview::OnAwake() {
  AttributeHelper::OnAwake();
  _preview = Object().GetInChildren<ModelPreview>(true);
}

void DragModelPreview::OnDrag(engine::PointerEvent& event) {
  if (!enableDragging) {
    return;
  }
  // The exchange stores the new position and hands back the former one, so each event turns the
  // model by its own step.
  const engine::Vector2 delta = event.position - std::exchange(_lastMousePosition, event.position);
  if (delta == engine::Vector2(0)) {
    return;
  }
  _dragging = true;
  if (_preview) {
    // Moving 30 pixels to larger x passes -30.
    _preview->Rotate(-delta.x);
  }
}
