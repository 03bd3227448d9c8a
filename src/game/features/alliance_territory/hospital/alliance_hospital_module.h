// AllianceHospitalModule: the hospital that an alliance builds on the map, and the wounded of its members
// there.
#pragma once

#include <cstdint>

#include "data/alliance_building_data.h"
#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"
#include "game/base/amounts.h"

class AllianceHospitalModule : public BaseModule {
 public:
  using Self = AllianceHospitalModule;

  // ---- Of the player's alliance, and of the player's troops there ----
  bool HasAllianceHospitalBuilding() const;
  AllianceBuildingState BuildingState() const;
  bool HasHealingTroops() const;
  bool HasInjuredTroops() const;
  /// Whether his troops help to build it.
  bool HasBuildingTroops() const;
  /// How many of the player's wounded it takes.
  int64_t AllianceHospitalCapacity() const;
  int64_t TotalWounded() const;
  /// How many of a unit are wounded and not being healed.
  int64_t UntreatedOf(int32_t troopId) const;
  void GotoHospital() const;

  // ---- Of any member ----
  bool HasHealingTroops(int64_t allianceId, int64_t uid) const;
  bool HasInjuredTroops(int64_t allianceId, int64_t uid) const;

  // ---- Prices. Healing takes honour and time; diamonds buy both ----
  int64_t Honor() const;
  int32_t SecondsPerDiamond() const;
  double HonorsPerDiamond() const;
  int64_t InstantDiamond(int64_t needHonor, int64_t needSeconds, int64_t haveHonor) const;
  int64_t SpeedupDiamond(int64_t needSeconds) const { return needSeconds / SecondsPerDiamond(); }

  // ---- Requests. `troops`: how many of each unit; `diamond`: what the player pays for it ----
  SentRequest SendHealRequest(int64_t uid, const Amounts& troops, int64_t diamond,
                              const Lockable& lockable) const;
  SentRequest SendInstantHealRequest(int64_t uid, const Amounts& troops, int64_t diamond,
                                     const Lockable& lockable) const;
  SentRequest SendCancelHealRequest(const Lockable& lockable) const;
  SentRequest SendSpeedupHealRequest(int64_t uid, int64_t diamond, const Lockable& lockable) const;
  /// Gives up wounded troops of the player.
  SentRequest SendDismissTroopsRequest(int32_t troopId, int64_t amount, const Lockable& lockable) const;
  /// Takes the hospital at a place of the map back.
  SentRequest Demolish(int32_t mapX, int32_t mapY) const;

  void OnRegister() override;
};
