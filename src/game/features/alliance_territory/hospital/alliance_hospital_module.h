// AllianceHospitalModule: the hospital that an alliance builds on the map.
#pragma once

#include <cstdint>

#include "data/alliance_building_data.h"
#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"

class AllianceHospitalModule : public BaseModule {
 public:
  // Of the player's alliance, and of the player's troops there.
  bool HasAllianceHospitalBuilding() const;
  AllianceBuildingState BuildingState() const;
  bool HasHealingTroops() const;
  bool HasInjuredTroops() const;
  void GotoHospital() const;
  /// Gives up wounded troops of the player.
  void SendDismissTroopsRequest(int32_t troopId, int64_t amount, Lockable lockable);
  /// How many of the player's wounded it takes.
  int64_t AllianceHospitalCapacity() const;
  int64_t TotalWounded() const;

  /// Takes the hospital at a place of the map back.
  void Demolish(int32_t mapX, int32_t mapY);
};
