// Button: calls its listeners when it is clicked.
#pragma once

#include "base/delegate.h"
#include "engine/ui/selectable.h"

namespace engine {

class Button : public Selectable, public IPointerClickHandler {
 public:
  Signal<> onClick;

  /// Clicks as a finger would: nothing happens when the button is switched off.
  void Click();

  void OnPointerClick(PointerEvent& event) override;
  static void Describe(ComponentDescription<Button>& type);
};

}  // namespace engine
