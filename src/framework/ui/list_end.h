// ListEnd: on a scroll view, tells when the wheel or the scrollbar wants on at its lower end. A finger pulls
// the content beyond that, and those two can't.
//
//   Listen().On(ListEnd::Of(*_scrollRect).onMoreWanted, &Self::LoadOlder);
#pragma once

#include "base/delegate.h"
#include "engine/scene/component.h"
#include "engine/ui/pointer_event.h"
#include "engine/ui/widgets_fwd.h"

namespace Brimwork {

class ListEnd : public engine::Component, public engine::IScrollHandler {
 public:
  static ListEnd& Of(const engine::ScrollView& list);
  /// Whether a finger has pulled the content beyond it.
  static bool IsPulledPast(const engine::ScrollView& list);

  /// Raised again and again while the wheel turns on.
  Signal<> onMoreWanted;

  void OnAwake() override;
  void OnScroll(engine::PointerEvent& event) override;

 private:
  void AskAtEnd();
};

}  // namespace Brimwork
