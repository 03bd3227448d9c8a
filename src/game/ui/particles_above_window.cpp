/*
 * Keeps the particle systems of a window drawn one sorting step above its canvas. Follow attaches
 * the component and sets their order at once; a later OnSortingOrderChanged message sets it again
 * if the value differs.
 */
#include "game/ui/particles_above_window.h"

#include "engine/effects/particle_system.h"
#include "engine/scene/component_type.h"
#include "engine/ui/canvas.h"
#include "framework/ui/ui_mediator.h"

REGISTER_COMPONENT(ParticlesAboveWindow);

void ParticlesAboveWindow::Describe(engine::ComponentDescription<Self>& type) {
  type.Message("OnSortingOrderChanged", &Self::OnSortingOrderChanged);
}

void ParticlesAboveWindow::Follow(UIMediator& window) {
  if (const engine::Canvas* canvas = window.CachedCanvas()) {
    window.Object().GetOrAdd<ParticlesAboveWindow>().Apply(canvas->SortingOrder());
  }
}

void ParticlesAboveWindow::Apply(int order) {
  _lastOrder = order;
  // A canvas at order 10 puts its particles at 11.
  SetOrder(Object(), order + 1);
}

void ParticlesAboveWindow::SetOrder(engine::SceneObject& root, int order) {
  for (engine::ParticleSystem* particles : root.GetAllInChildren<engine::ParticleSystem>(true)) {
    particles->sortingOrder = order;
  }
}

void ParticlesAboveWindow::OnSortingOrderChanged(int order) {
  if (order != _lastOrder) {
    Apply(order);
  }
}
