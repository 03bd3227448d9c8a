// ParticlesAboveWindow: draws all particles of a window just above it, whatever its place among the others. A
// window calls it when it opens, and again when further particles have come:
//
//   ParticlesAboveWindow::Follow(*this);
#pragma once

#include "framework/core/brim_behaviour.h"

namespace Brimwork {
class UIMediator;
}

class ParticlesAboveWindow : public BrimBehaviour {
 public:
  using Self = ParticlesAboveWindow;
  static void Follow(UIMediator& window);
  /// The place at which the particles of an object and of all below it are drawn.
  static void SetOrder(engine::SceneObject& root, int order);
  static void Describe(engine::ComponentDescription<Self>& type);
  void Release() override {}

  void Apply(int order);

 private:
  void OnSortingOrderChanged(int order);

  int _lastOrder = -1;
};
