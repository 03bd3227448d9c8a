// BuildingsModule: commands and questions about the buildings of the city.
#pragma once

#include <cstdint>
#include <unordered_set>

#include "framework/core/event_manager.h"
#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"

class ShopLinkConfigCell;

class BuildingsModule : public BaseModule {
 public:
  /// Goes with what builds in a slot, so that its answer frees the slot.
  struct BuildingSender {
    int32_t i_slot = 0;
  };

  // `diamond` pays for finishing at once or, without `instant`, for what is missing.
  SentRequest SendConstruciton(int32_t buildingId, int32_t slotId, bool instant, int64_t diamond,
                               Lockable lockable);
  SentRequest SendUpgrade(int32_t slotId, bool instant, int64_t diamond, Lockable lockable);
  SentRequest SendBuildingTransform(int32_t i_slot, int64_t i_building, Lockable lockable);
  SentRequest SendCancelBuild(int64_t i_slot, Lockable lockable);
  SentRequest SendCancelTransform(int64_t i_slot, Lockable lockable);
  void SendSpeedUpFree(int64_t jobId, Lockable lockable);
  SentRequest SendSpeedUpByDiamond(int64_t jobId, int64_t diamond, Lockable lockable);
  void SendResourceBoost(int64_t i_slot);
  void SendAddCityDefense(Lockable lockable);
  /// The shop's offer of a fire extinguisher; null without one.
  const ShopLinkConfigCell* ExtinguisherOffer() const;
  /// Buys and uses it.
  void SendExtinguish(Lockable lockable);

  /// True from an order for a slot until its answer.
  bool IsBuildingSending(int32_t i_slot) const { return _buildingSendingCache.contains(i_slot); }
  void RecordBuildingSending(int32_t i_slot) { _buildingSendingCache.insert(i_slot); }
  void ResetBuildingSending(int32_t i_slot);

  /// Whether a building of that type has that level; one that is being turned into the type doesn't count.
  bool AnyBuildingsReachedLevel(int32_t buildingType, int32_t level) const;
  /// Whether the type may be built.
  bool IsBuildingUnlock(int32_t i_building_type) const;
  /// The stronghold's level that the type needs, 0 for none.
  int32_t GetConstructPresetShLv(int32_t buildingType) const;
  int32_t GetBuildingMaxCount(int32_t i_building_type) const;
  bool IsBuildingsNumMax(int32_t i_building_type) const;
  /// Whether no further building may be turned into the type.
  bool IsBuildingsTransformMax(int32_t i_building_type) const;
  /// Whether the upgrade would end the beginner's shield.
  bool WillExceedProtectLevel(int32_t i_building_type) const;
  int32_t GetWallTotalDurability() const;

  void OnRegister() override;

 private:
  template <class Request>
  SentRequest SendBuild(Request request, int32_t i_slot, const Lockable& lockable);
  void OnBuildAnswer(bool result, const BaseServiceResponse& response);

  std::unordered_set<int32_t> _buildingSendingCache;  // slots
};
