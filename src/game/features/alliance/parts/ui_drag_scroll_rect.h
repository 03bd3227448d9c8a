// UIDragScrollRect: a listener for a row that takes taps and leaves drags to the scroll view around it.
#pragma once

#include "engine/ui/scroll_view.h"
#include "framework/ui/ui_event_listener.h"

class UIDragScrollRect : public UIEventListener {
 public:
  static void Describe(engine::ComponentDescription<UIDragScrollRect>& type);

  /// Without one, it is the nearest among the row's parents, wherever the row is at the time.
  Ref<engine::ScrollView> scrollRect;

  void OnPointerDown(engine::PointerEvent& event) override;
  void OnPointerUp(engine::PointerEvent& event) override;
  void OnPointerClick(engine::PointerEvent& event) override;
  void OnBeginDrag(engine::PointerEvent& event) override;
  void OnDrag(engine::PointerEvent& event) override;
  void OnEndDrag(engine::PointerEvent& event) override;

 private:
  void Forward(void (engine::ScrollView::*handler)(engine::PointerEvent&), engine::PointerEvent& event) const;

  bool _isDraging = false;
};
