// SkeletonMaterialSaver: greys the animated figures of a window, and can hold them still while they are grey.
#pragma once

#include <utility>
#include <vector>

#include "engine/ui/skeleton_graphic.h"
#include "framework/assets/material_saver.h"

class SkeletonMaterialSaver : public GraphicMaterialSaver<engine::SkeletonGraphic> {
 public:
  /// Notes which of the remembered figures are frozen now; every later restore brings that back.
  void InitFreeze();
  /// Holds the noted figures still.
  void Freeze();

  static void Describe(engine::ComponentDescription<SkeletonMaterialSaver>& type);

 protected:
  void UpdateMaterial(engine::SkeletonGraphic& t, const std::shared_ptr<engine::Material>& mat,
                      const std::shared_ptr<engine::Material>& matEct1) override;
  void OnRestoreMaterial(engine::SkeletonGraphic& t) override;

 private:
  std::vector<std::pair<Ref<engine::SkeletonGraphic>, bool>> _freezeStateSave;
};
