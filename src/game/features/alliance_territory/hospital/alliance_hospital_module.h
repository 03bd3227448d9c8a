// AllianceHospitalModule: the hospital that an alliance builds on the map.
#pragma once

#include <cstdint>

#include "data/alliance_building_data.h"
#include "framework/core/module_manager.h"

class AllianceHospitalModule : public BaseModule {
 public:
  // Of the player's alliance, and of the player's troops there.
  bool HasAllianceHospitalBuilding() const;
  AllianceBuildingState BuildingState() const;
  bool HasHealingTroops() const;
  bool HasInjuredTroops() const;
  void GotoHospital() const;

  /// Takes the hospital at a place of the map back.
  void Demolish(int32_t mapX, int32_t mapY);
};
