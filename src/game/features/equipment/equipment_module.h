// EquipmentModule: the player's equipment and its forge.
#pragma once

#include "framework/core/module_manager.h"

class EquipmentModule : public BaseModule {
 public:
  /// Collects the finished pieces in the forge, if there are any.
  void DoCollectEquipment();
};
