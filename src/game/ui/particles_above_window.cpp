#include "game/ui/particles_above_window.h"

#include "engine/effects/particle_system.h"
#include "engine/scene/component_type.h"

REGISTER_COMPONENT(ParticlesAboveWindow);

void ParticlesAboveWindow::Describe(engine::ComponentDescription<Self>& type) {
  type.Message("OnSortingOrderChanged", &Self::OnSortingOrderChanged);
}

void ParticlesAboveWindow::Apply(int order) {
  _lastOrder = order;
  for (engine::ParticleSystem* particles : Object().GetAllInChildren<engine::ParticleSystem>(true)) {
    particles->sortingOrder = order + 1;
  }
}

void ParticlesAboveWindow::OnSortingOrderChanged(int order) {
  if (order != _lastOrder) {
    Apply(order);
  }
}
