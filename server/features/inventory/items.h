// Using items. The feature that an item acts on registers what its type does.
#pragma once

#include <initializer_list>
#include <string_view>
#include <vector>

#include "server/op/item.h"
#include "server/record/random_reward.h"
#include "server/rules/call.h"
#include "server/table/itemlist.h"

namespace server {

struct ItemUse {
  const table::Itemlist& item;
  /// The amount, and whatever else the client has sent: job_id, i_slot, name, map_x and so on.
  const op::ItemUseItem& in;

  /// The item's Value, for all that are used.
  int64_t Value() const;
  /// The same for as many as it takes to reach `most`. The others go back into the bag.
  int64_t ValueUpTo(Call& call, int64_t most) const;

  mutable int64_t spare = 0;  // how many have gone back
};

/// The items are paid for by then. What the hook adds to the call's payload is part of the answer.
struct OnItemUse {
  using Hook = void (*)(Call&, const ItemUse&);
  /// Whether one more of these items would do anything for the player. Without one it always would.
  using Counts = bool (*)(Call&);
  OnItemUse(std::string_view type, Hook hook, Counts counts = nullptr);
  OnItemUse(std::initializer_list<std::string_view> types, Hook hook);
};

/// Lets items work without taking them from the bag. Refuses a type that nobody has registered.
void ApplyItem(Call& call, const op::ItemUseItem& in);

/// Draws once from a row of drop_group: each of its entries by its own chance.
Amounts DrawDrops(Call& call, int64_t groupId);
/// The same for the rewards that a row lists.
Amounts DrawRewards(Call& call, const std::vector<RandomReward>& possible);

}  // namespace server
