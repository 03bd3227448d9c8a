#include "game/ui/particles_above_window.h"

#include "engine/effects/particle_system.h"
#include "engine/scene/component_type.h"
#include "engine/ui/canvas.h"
#include "framework/ui/ui_mediator.h"

REGISTER_COMPONENT(ParticlesAboveWindow);

void ParticlesAboveWindow::Describe(engine::ComponentDescription<Self>& type) {
  type.Message("OnSortingOrderChanged", &Self::OnSortingOrderChanged);
}

void ParticlesAboveWindow::Apply(UIMediator& window) {
  if (const engine::Canvas* canvas = window.CachedCanvas()) {
    auto& particles = window.Object().GetOrAdd<ParticlesAboveWindow>();
    particles._lastOrder = canvas->SortingOrder();
    SetOrder(window.Object(), particles._lastOrder + 1);
  }
}

void ParticlesAboveWindow::SetOrder(engine::SceneObject& root, int order) {
  for (engine::ParticleSystem* particles : root.GetAllInChildren<engine::ParticleSystem>(true)) {
    particles->sortingOrder = order;
  }
}

void ParticlesAboveWindow::OnSortingOrderChanged(int order) {
  if (std::exchange(_lastOrder, order) != order) {
    SetOrder(Object(), order + 1);
  }
}
