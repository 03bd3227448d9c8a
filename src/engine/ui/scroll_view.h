// ScrollView: moves a content behind a window by dragging, with inertia and elastic ends.
#pragma once

#include "base/delegate.h"
#include "engine/scene/transform.h"
#include "engine/ui/pointer_event.h"

namespace engine {

class Scrollbar;

class ScrollView : public Component,
                   public IPointerDownHandler,
                   public IBeginDragHandler,
                   public IDragHandler,
                   public IEndDragHandler,
                   public IScrollHandler {
 public:
  enum class MovementType { Unrestricted, Elastic, Clamped };

  Ref<RectTransform> content;
  /// The window; the view's own rectangle when there is none.
  Ref<RectTransform> viewport;
  bool horizontal = true;
  bool vertical = true;
  MovementType movementType = MovementType::Elastic;
  float elasticity = 0.1f;  // seconds in which the content comes back from beyond its end
  bool inertia = true;
  float decelerationRate = 0.135f;  // share of the speed that is left after a second
  float scrollSensitivity = 80;     // units for one step of the wheel

  void SetHorizontalScrollbar(Ref<Scrollbar> scrollbar);
  const Ref<Scrollbar>& VerticalScrollbar() const { return _verticalScrollbar; }
  void SetVerticalScrollbar(Ref<Scrollbar> scrollbar);

  /// Place of the window on the content: (0, 0) is the lower left end, (1, 1) the upper right one.
  Vector2 NormalizedPosition() const;
  void SetNormalizedPosition(const Vector2& position);
  void SetNormalizedPosition(int axis, float position);

  Vector2 Velocity() const { return _velocity; }
  void StopMovement() { _velocity = Vector2(0); }

  /// Raised in the frame after the content has moved, whoever moved it.
  Signal<Vector2> onValueChanged;

  void OnEnable() override;
  void OnDisable() override;
  void OnLateFrame() override;
  void OnPointerDown(PointerEvent& event) override;
  void OnBeginDrag(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void OnEndDrag(PointerEvent& event) override;
  void OnScroll(PointerEvent& event) override;
  static void Describe(ComponentDescription<ScrollView>& type);

 protected:
  /// Moves the content for this frame. Runs after all OnFrame calls.
  virtual void Move(float seconds);

 private:
  const RectTransform& Window() const;
  /// The content in the space of the window.
  Rect ContentBounds() const;
  /// How far the content would have to go to lie within its ends, if it were moved by `delta` before.
  Vector2 Overshoot(const Vector2& delta) const;
  void Shift(const Vector2& delta);
  void UpdateScrollbars();
  void OnHorizontalScrollbar(float value);
  void OnVerticalScrollbar(float value);

  Ref<Scrollbar> _horizontalScrollbar;
  Ref<Scrollbar> _verticalScrollbar;
  Vector2 _velocity{0};
  Vector2 _dragStart{0};  // the pointer in the space of the window
  Vector2 _contentStart{0};
  Vector2 _lastPosition{0};  // of the content, in the frame before
  bool _isDragging = false;
  int _dragPointer = 0;
};

}  // namespace engine
