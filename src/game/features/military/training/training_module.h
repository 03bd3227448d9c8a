// TrainingModule: which troops the player can train, what that costs, and what is in training.
#pragma once

#include <any>
#include <cstdint>
#include <string>
#include <vector>

#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"

class BuildingsConfigCell;
class UnitStatsConfigCell;
class UnitTypeConfigCell;

class TrainingModule : public BaseModule {
 public:
  /// Goes with a request to train.
  struct TrainTroopSender {
    bool instant = false;
    int32_t i_slot = 0;
    int32_t i_unit = 0;
    int64_t amount = 0;
  };
  /// What a building trains now.
  struct TrainingInfo {
    int32_t unitInternalId = 0;
    int32_t trainingCount = 0;
    int64_t finishedTime = 0;  // server seconds
    int64_t totalTime = 0;
    int64_t jobId = 0;
  };

  /// What a building's level trains; null for other buildings.
  UnitTypeConfigCell* GetBuildingTrainUnitType(int32_t buildingInternalId) const;
  std::vector<UnitStatsConfigCell*> GetAllUnitStatsConfigCellWithUnitType(int32_t unitTypeInternalId) const;
  /// The building's level that opens a kind of troops.
  BuildingsConfigCell* GetUnitRequireBuilding(int32_t unitInternalId) const;
  bool IsUnlocked(int32_t unitInternalId) const;
  int64_t GetCurrentOwnUnitCount(int32_t unitInternalId) const;
  int64_t GetUnitCountInCity(int32_t unitInternalId) const;
  int64_t GetCurrentResourceCount(int32_t resourceInternalId) const;

  /// What some units need of a resource that one needs `value` of.
  int64_t GetTrainResourceCost(int64_t value, int64_t count) const;
  int32_t GetMaxTrainingCountPertime(int32_t buildingInternalId, int32_t unitInternalId) const;
  int32_t GetMaxTrainingCountWithCurrentResource(int32_t unitInternalId) const;
  // Seconds.
  int64_t GetUnitTrainingCostTime(int32_t unitInternalId) const;
  int64_t GetTrainingCostTime(int32_t unitInternalId, int64_t count) const;
  /// Without regard to how many units the kingdom's war speeds up.
  int64_t GetTrainingCostTimeOld(int32_t unitInternalId, int64_t count) const;
  /// Diamonds.
  int64_t GetInstantTrainCost(int32_t unitInternalId, int64_t count) const;

  bool IsUnderTraining(int32_t slotId) const;
  bool IsOnTraining(int32_t slotId, int32_t unitInternalId) const;
  /// False when the building trains nothing.
  bool GetTrainingInfoByBuildingSlotId(int32_t buildingSlotId, TrainingInfo& info) const;
  /// Whether a building for "infantry", "ranged" or "cavalry" has nothing to do.
  bool CanTrain(const std::string& s_unit_type) const;

  SentRequest SendTrainRequest(int32_t unitInternalId, int64_t count, int32_t slotId, int64_t diamond,
                               bool instant, Lockable lockable);
  ServiceResult SendCollectTroopRequest(int64_t slotId, Lockable lockable, std::any userData);
  SentRequest SendCancelTrainingRequest(int64_t slotId, Lockable lockable);
  SentRequest SendSpeedUpRequest(int64_t jobId, int64_t diamond, Lockable lockable);
  SentRequest SendDismissRequest(int32_t unitInternalId, int64_t count, Lockable lockable);

  void OnRegister() override;

 private:
  void OnTrained(const BaseServiceResponse& response);
  void OnCollected(const BaseServiceResponse& response);
};
