// DragModelPreview: lets the finger turn the model of a preview. It lies on the view above that preview.
#pragma once

#include "engine/ui/pointer_event.h"
#include "framework/ui/attribute_helper.h"
#include "game/ui/preview/model_preview.h"

class DragModelPreview : public AttributeHelper,
                         public engine::IPointerDownHandler,
                         public engine::IDragHandler,
                         public engine::IPointerUpHandler {
 public:
  bool enableDragging = true;

  bool Dragging() const { return _dragging; }

  void OnAwake() override;
  void OnPointerDown(engine::PointerEvent& event) override { _lastMousePosition = event.position; }
  void OnDrag(engine::PointerEvent& event) override;
  void OnPointerUp(engine::PointerEvent&) override { _dragging = false; }

 private:
  Ref<ModelPreview> _preview;
  engine::Vector2 _lastMousePosition{0};
  bool _dragging = false;
};
