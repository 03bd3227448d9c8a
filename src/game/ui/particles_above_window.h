// ParticlesAboveWindow: draws all particles of a window just above it, whatever its place among the others. A window
// adds it to itself when it opens:
//
//   Object().GetOrAdd<ParticlesAboveWindow>().Apply(CachedCanvas()->SortingOrder());
#pragma once

#include "framework/core/brim_behaviour.h"

class ParticlesAboveWindow : public BrimBehaviour {
 public:
  using Self = ParticlesAboveWindow;
  static void Describe(engine::ComponentDescription<Self>& type);
  void Release() override {}

  /// For particles that have come since the order changed last.
  void Apply(int order);

 private:
  void OnSortingOrderChanged(int order);

  int _lastOrder = -1;
};
