// HealModule: wounded troops in the hospital and damaged resources in the recycling centre.
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "data/db/city_ext.h"
#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"
#include "game/features/economy/resources/formula_helper.h"
#include "game/ui/icons/unit_info.h"

class CityTileDatabaseCell;

class HealModule : public BaseModule {
 public:
  enum class HealType : int { Hospital = 0, RecyleCenter = 1, AllianceHospital = 2, Unknown = 3 };
  enum class Status : int { None = 0, Empty = 1, Waiting = 2, Working = 3 };
  using Selection = std::vector<std::shared_ptr<UnitInfo>>;

  /// What treating a selection takes.
  struct Cost {
    int64_t seconds = 0;
    int64_t count = 0;  // units
    int32_t kinds = 0;
    Amounts resources;
  };

  HealType TellHealType(int32_t i_building_type) const;
  Status TellHealStatus(int32_t i_building_type) const;
  const OrderedMap<int32_t, HealUnits>& HealUnitsDict(HealType type) const;
  int64_t GetTotalUnits(int32_t i_building_type) const;
  int64_t GetHealingUnits(int32_t i_building_type) const;
  bool HasHealingJob(int32_t i_building_type) const { return GetHealingJob(i_building_type) > 0; }
  /// The running job of a kind of hospital; 0 without one.
  int64_t GetHealingJob(int32_t i_building_type) const;
  int64_t GetFinalCapacity(int32_t i_building_type) const;

  // Before the player's benefits.
  Cost CalculateHealCost(const Selection& units) const;
  Cost CalculateRepairCost(const Selection& units) const;
  // After them.
  Amounts GetBenefitHealResourceCost(const Amounts& costs) const;
  int64_t GetBenefitHealTimeCost(int64_t seconds) const;
  int64_t GetBenefitRepairTimeCost(int64_t seconds) const;
  /// Diamonds for the time, and for what is missing of the costs.
  int64_t GetInstantCost(int64_t seconds, int32_t i_building_type, const Amounts& costs) const;

  SentRequest SendHealTroops(int64_t i_slot, int64_t diamond, const Amounts& troops, Lockable lockable);
  /// At once, for the price that the player has seen.
  SentRequest SendInstantHealTroops(int64_t i_slot, const Amounts& troops, int64_t diamond,
                                    Lockable lockable);
  SentRequest SendCancelHealTroops(int64_t i_slot, Lockable lockable);
  SentRequest SendSpeedup(int64_t jobId, Lockable lockable);
  SentRequest SendDismissHealUnits(int32_t troop, int64_t amount, Lockable lockable);
  SentRequest SendRepairResource(int64_t i_slot, const Amounts& resources, Lockable lockable);
  SentRequest SendInstantRepairResource(int64_t i_slot, const Amounts& resources, int64_t diamond,
                                        Lockable lockable);
  SentRequest SendDiscardRepairUnits(int32_t resource, int64_t amount, Lockable lockable);
  SentRequest SendCancelRecycle(int64_t i_slot, Lockable lockable);

  void OnRegister() override;
  void OnRemove() override;

 private:
  int64_t SumOfUnits(int32_t i_building_type, int64_t HealUnits::*count) const;
  void OnHealJobChanged(const std::shared_ptr<CityTileDatabaseCell>& row);
};

/// How many of each kind the player has chosen, without those of which he wants none.
Amounts ChosenUnits(const HealModule::Selection& units);
