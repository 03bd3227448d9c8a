// HudItemCollectionMediator: gained items and resources appear together and fly to the buttons where they are
// kept.
//
//   HudItemCollectionParameter gains;
//   gains.AddRewards(rewards);
//   Open<HudItemCollectionMediator>(std::move(gains));
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "base/ordered_map.h"
#include "framework/ui/kit/window_parameter.h"

struct Reward;

struct HudItemCollectionParameter {
  OrderedMap<int32_t, int64_t> allItems;
  OrderedMap<int32_t, int64_t> allResources;
  OrderedMap<int32_t, int32_t> allDungeonTreasures;
  // Another place to fly to: a window and an object in it.
  std::string uiName;
  std::string UiTarget;

  /// Pieces of collections that the player can't have yet are left out.
  void AddItem(int32_t id, int64_t value);
  void AddResource(int32_t id, int64_t value) { allResources[id] += value; }
  void AddResource(const std::string& id, int64_t value);
  /// Items and resources by their ids; anything else is left out.
  void AddReward(int32_t id, int64_t value);
  void AddRewards(const OrderedMap<int32_t, int64_t>& rewards);
  void AddRewards(const std::vector<Reward>& rewards);
  void AddDungeonTreasures(const OrderedMap<int32_t, int32_t>& treasures);
};

DECLARE_WINDOW(HudItemCollectionMediator, HudItemCollectionParameter);
