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
};

/// The items are paid for by then. What the hook adds to the call's payload is part of the answer.
struct OnItemUse {
  using Hook = void (*)(Call&, const ItemUse&);
  /// How much of the items' Value still does something for the player. Without one all of it does.
  using Limit = int64_t (*)(Call&, const table::Itemlist& item);
  OnItemUse(std::string_view type, Hook hook, Limit limit = nullptr);
  OnItemUse(std::initializer_list<std::string_view> types, Hook hook);
};

/// How many of so many items the player needs. Refuses when none would do anything for him.
int64_t CountToUse(Call& call, int64_t item, int64_t amount);

/// Lets items work without taking them from the bag. Refuses a type that nobody has registered.
void ApplyItem(Call& call, const op::ItemUseItem& in);

/// Draws once from a row of drop_group: each of its entries by its own chance.
Amounts DrawDrops(Call& call, int64_t groupId);
/// The same for the rewards that a row lists.
Amounts DrawRewards(Call& call, const std::vector<RandomReward>& possible);

}  // namespace server
