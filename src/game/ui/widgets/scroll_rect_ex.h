// ScrollRectEx: a scroll view whose content stays where code has put it, even beyond its ends, until somebody
// scrolls.
#pragma once

#include "engine/ui/scroll_view.h"

class ScrollRectEx : public engine::ScrollView {
 public:
  void OnBeginDrag(engine::PointerEvent& event) override;
  void OnEndDrag(engine::PointerEvent& event) override;
  void OnScroll(engine::PointerEvent& event) override;
  static void Describe(engine::ComponentDescription<ScrollRectEx>& type);

 protected:
  void Move(float seconds) override;

 private:
  bool _isHeld = false;
  bool _isScrolled = false;  // until the content has come to rest
};
