// Choice chests: the player names his targets, and each chest gives some of them, drawn by their weights.
#include "server/features/economy/goods.h"
#include "server/features/inventory/items.h"
#include "server/features/shop/lots.h"
#include "server/rules/operation.h"
#include "server/table/choose_chest_group.h"
#include "server/table/choose_chest_main.h"

namespace server {
namespace {

using ChestReward = table::ChooseChestMain;

/// The client names its picks by their items.
std::vector<int64_t> PicksOf(const ItemUse& use, const table::ChooseChestGroup& group) {
  std::vector<int64_t> picks;
  for (const int64_t item : use.in.rewards) {
    // The lookup is confined to the chest's group, as the client sends items and not the ids of
    // rows.
    const auto* reward = FindRow<ChestReward>(
        [&](const auto& row) { return row.GroupId == group.InternalId && row.Item == item; });
    // Refuses an item that the group does not have, and one that is named twice.
    Require(reward && std::ranges::count(picks, reward->InternalId) == 0, refusal::BadArgument);
    picks.push_back(reward->InternalId);
  }
  Require(std::ssize(picks) == group.ChooseQuantity, refusal::BadArgument);
  return picks;
}

void ConvertChests(Call& call, const ItemUse& use) {
  const auto& group = Row<table::ChooseChestGroup>(use.item.Para1);
  const auto picks = PicksOf(use, group);
  RequireCount(use.in.amount, use.item.MaxUseNumber);
  Amounts found;
  for (int64_t chest = 0; chest < use.in.amount; ++chest) {
    // Each chest starts from all picks again: one chest cannot give the same pick twice, but two
    // chests can.
    auto left = picks;
    for (int64_t count = 0; count < group.RewardsQuantity && !left.empty(); ++count) {
      // A pick that is left counts once and any other row zero times, so rows outside the picks
      // weigh nothing. With weights 30 and 10 left, the first comes in three of four draws; once
      // it is erased, the second is certain.
      const auto& reward = DrawLot<ChestReward>(
          call, [&](const auto& row) { return std::ranges::count(left, row.InternalId) * row.Weight; });
      found[reward.Item] += reward.Quantity;
      std::erase(left, reward.InternalId);
    }
  }
  Grant(call, found);
  call.payload.Set("reward", ToJson(found));
}

const OnItemUse convertChests("choose_chest", &ConvertChests);

}  // namespace
}  // namespace server
