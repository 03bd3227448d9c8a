// What a level of a building or a research needs and brings, for the windows that show either.
#pragma once

#include <cstdint>
#include <vector>

#include "base/ordered_map.h"

class IConfigRequire {
 public:
  virtual ~IConfigRequire() = default;
  virtual const std::vector<int32_t>& RequireBuildings() const = 0;
  virtual const std::vector<int32_t>& RequireResearchs() const = 0;
  virtual const OrderedMap<int32_t, int32_t>& RequireShopItems() const = 0;
  virtual const OrderedMap<int32_t, int32_t>& RequireItems() const = 0;
  virtual const OrderedMap<int32_t, int64_t>& RequireResources() const = 0;
  /// The resources after the player's benefits.
  virtual OrderedMap<int32_t, int64_t> FixedResourceCost() const = 0;
  virtual bool CheckBuildingQueue() const = 0;
  virtual bool CheckResearchingQueue() const = 0;
};

class IConfigReward {
 public:
  virtual ~IConfigReward() = default;
  virtual int32_t HeroXpReward() const = 0;
  virtual int32_t BattlePowerReward() const = 0;
  virtual int32_t EconomicPowerReward() const = 0;
};

class IConfigRequireAndReward : public IConfigRequire, public IConfigReward {};
