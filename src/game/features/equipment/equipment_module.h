// EquipmentModule: the player's equipment and its forge.
#pragma once

#include <memory>

#include "framework/core/module_manager.h"

class CityTileDatabaseCell;

class EquipmentModule : public BaseModule {
 public:
  enum class SlotType { HEAD = 1, CHEST = 2, LEG = 3, FEET = 4, WEAPON = 5, UAV = 6, _NUM = 7 };
  enum class EquipCover { FIRST = 1, SECOND = 2 };

  /// The forge; null until it is built.
  std::shared_ptr<CityTileDatabaseCell> CityTile() const;
  /// Whether the player owns a piece for that slot that his level allows, worn or not.
  bool HaveCanUseByType(SlotType type) const;
  /// Whether finished pieces wait in the forge.
  bool HaveCollectionEquipment() const;
  /// Collects the finished pieces in the forge, if there are any.
  void DoCollectEquipment();
};
