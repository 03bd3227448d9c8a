// EnemyPreview: the enemy of an expedition's level as a figure: a soldier, or a beast.
#pragma once

#include "game/ui/kit.h"

class CityPveMainConfigCell;
class CustomizationPreview;

class EnemyPreview : public BaseComponent {
 public:
  using Self = EnemyPreview;
  static void Describe(WindowDescription<Self>& part);

  /// A level whose enemy has no looks leaves the stage empty.
  void Show(const CityPveMainConfigCell& level);
  void Release() override;

 private:
  Ref<CustomizationPreview> _preview;
};
