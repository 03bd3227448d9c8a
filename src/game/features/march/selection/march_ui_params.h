// March parameters: what a march is for. The troop selection asks them how long it takes and how much can be carried,
// and hands them the chosen troops.
#pragma once

#include <cstdint>
#include <limits>
#include <memory>
#include <string>
#include <vector>

#include "base/ordered_map.h"
#include "data/db/march.h"
#include "data/tile_type.h"
#include "framework/service/service_response.h"
#include "framework/ui/ui_mediator.h"

using Troops = OrderedMap<int32_t, int64_t>;  // amounts by kind of troops

class DefualtMarchUIParam : public UIMediator::UIParameter {
 public:
  virtual int64_t GetMarchTime(const std::vector<int32_t>& unitStatsIds) const {
    return unitStatsIds.empty() ? 0 : 3;
  }
  virtual int64_t GetMaxTroopCount() const { return maxTroopCount; }
  void SetMaxTroopCount(int64_t maxCount) { maxTroopCount = maxCount; }
  /// The load that takes all there is to gather.
  virtual int64_t GetMaxGatherResourceLoad() const { return 0; }
  virtual bool IsGatherMarch() const { return false; }
  virtual std::string GetTroopLoadImage() const { return "sp_icon_troop_load"; }
  /// What the window shows for the troops' load.
  virtual int64_t GetRealLoadValue(double realTotalLoad) const { return static_cast<int64_t>(realTotalLoad); }
  /// Turns the selection into a march.
  virtual void OnMarchStart(const Troops& troops, int64_t beastId, Ref<engine::RectTransform> lockable);

  int64_t maxTroopCount = std::numeric_limits<int64_t>::max();
  Troops soliderTroops;
  int64_t beastInternalId = 0;
};

/// To a tile of the kingdom map.
struct MapMarchParam : public DefualtMarchUIParam {
  int64_t kid = 0;
  int32_t x = 0;
  int32_t y = 0;
  int32_t tile_type = 0;
  int64_t oppId = 0;
  MarchDatabaseCell::EnumType opType{};
  MarchDatabaseCell::EnumSubType subType{};
  float speedRate = 1;

  int64_t GetMarchTime(const std::vector<int32_t>& unitStatsIds) const override;
  int64_t GetMaxGatherResourceLoad() const override;
  bool IsGatherMarch() const override { return opType == MarchDatabaseCell::EnumType::gather; }
  std::string GetTroopLoadImage() const override;
  int64_t GetRealLoadValue(double realTotalLoad) const override;
  void OnMarchStart(const Troops& troops, int64_t beastId, Ref<engine::RectTransform> lockable) override;

  virtual float GetMarchSpeed(const std::vector<int32_t>& unitStatsIds) const;
  /// Only one march may hold a mini wonder.
  virtual bool ShouldShowMiniWonderWarning() const;

 private:
  /// The march was taken back by the server until the player has confirmed it.
  static void AskToConfirm(const std::string& content, Delegate<void()> confirm);
  void OnStartMarchCallback(bool ret, const BaseServiceResponse& response) const;
};
