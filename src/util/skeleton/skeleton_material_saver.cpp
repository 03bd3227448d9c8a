// Materials and freeze switches of figures.
#include "util/skeleton/skeleton_material_saver.h"

#include "engine/scene/component_type.h"

// Swaps the materials of skeleton graphics and keeps their freeze state across that. InitFreeze
// must come before Freeze: Freeze works through the noted list, and noting afterwards would record
// the figures as frozen.
REGISTER_COMPONENT(SkeletonMaterialSaver);

void SkeletonMaterialSaver::Describe(engine::ComponentDescription<SkeletonMaterialSaver>& type) {
  type.Message("OnSpriteChanged", &SkeletonMaterialSaver::OnSpriteChanged);
}

void SkeletonMaterialSaver::InitFreeze() {
  // Starts afresh, so a second call replaces the earlier notes instead of adding to them.
  _freezeStateSave.clear();
  for (const auto& [figure, material] : _restoreComponents) {
    if (figure) {
      _freezeStateSave.emplace_back(figure, figure->IsFrozen());
    }
  }
}

void SkeletonMaterialSaver::Freeze() {
  for (const auto& [figure, wasFrozen] : _freezeStateSave) {
    if (figure) {
      figure->SetFrozen(true);
    }
  }
}

void SkeletonMaterialSaver::UpdateMaterial(engine::SkeletonGraphic& t,
                                           const std::shared_ptr<engine::Material>& mat,
                                           const std::shared_ptr<engine::Material>&) {
  t.SetMaterial(mat);
}

void SkeletonMaterialSaver::OnRestoreMaterial(engine::SkeletonGraphic& t) {
  for (const auto& [figure, wasFrozen] : _freezeStateSave) {
    // A figure that was not noted keeps its present state.
    if (figure.Get() == &t) {
      t.SetFrozen(wasFrozen);
    }
  }
}
