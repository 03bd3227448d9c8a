// Hands items to their hooks, and opens chests.
#include "server/features/inventory/items.h"

#include <limits>

#include "server/features/buildings/buildings.h"
#include "server/features/economy/goods.h"
#include "server/rules/operation.h"
#include "server/table/drop_group.h"
#include "server/table/drop_main.h"

namespace server {
namespace {

// Ties an item type to the hook that applies it. The limit may be null, which means that any
// amount is useful.
struct ItemRule {
  std::string_view type;
  OnItemUse::Hook hook;
  OnItemUse::Limit limit;
};
using ItemRules = Registry<OnItemUse, ItemRule>;

constexpr int64_t Certain = 10000;  // of a drop's Chance

void OpenChests(Call& call, const ItemUse& use) {
  RequireCount(use.in.amount, use.item.MaxUseNumber);
  Amounts found;
  // Each chest is drawn by itself, so ten chests give ten separate results. They are added up and
  // granted together.
  for (int64_t chest = 0; chest < use.in.amount; ++chest) {
    found += DrawDrops(call, IdOf<table::DropGroup>(use.item.Para1));
  }
  Grant(call, found);
  call.payload = ToJson(found);
}

const ItemRule& RuleOf(int64_t item) {
  const auto& type = Row<table::Itemlist>(item).Type;
  const auto rule = std::ranges::find(ItemRules::All(), type, &ItemRule::type);
  Require(rule != ItemRules::All().end(), "This item can't be used.");
  return *rule;
}

// Tells how much value the player can still use. Types without a limit get the largest number, so
// it never cuts an amount.
int64_t LimitOf(Call& call, int64_t item) {
  const ItemRule& rule = RuleOf(item);
  return rule.limit ? rule.limit(call, Row<table::Itemlist>(item)) : std::numeric_limits<int64_t>::max();
}

const OnItemUse openChests("chest", &OpenChests);

}  // namespace

int64_t ItemUse::Value() const {
  return Times(static_cast<int64_t>(item.Value), in.amount);
}

OnItemUse::OnItemUse(std::string_view type, Hook hook, Limit limit) {
  ItemRules::All().push_back({type, hook, limit});
}

OnItemUse::OnItemUse(std::initializer_list<std::string_view> types, Hook hook) {
  for (const std::string_view type : types) {
    ItemRules::All().push_back({type, hook, nullptr});
  }
}

// Cuts an amount down to what still has an effect, so that the player doesn't pay for the rest.
int64_t CountToUse(Call& call, int64_t item, int64_t amount) {
  RequireCount(amount);
  const int64_t limit = LimitOf(call, item);
  Require(limit > 0, "You have reached the highest level.");
  // At least 1, since the value is a divisor below.
  const auto value = std::max<int64_t>(1, static_cast<int64_t>(Row<table::Itemlist>(item).Value));
  // Rounds up, so the last item may go beyond the limit. With 25 left and items worth 10, (25 - 1)
  // / 10 + 1 = 3 are used.
  return std::min(amount, (limit - 1) / value + 1);
}

// Applies an item without taking it from the player: callers must have paid for it, as UseItem
// does.
void ApplyItem(Call& call, const op::ItemUseItem& in) {
  const auto& item = Row<table::Itemlist>(in.i_item);
  Require(StrongholdLevel(call) >= item.UsableLevel, refusal::Locked);
  RuleOf(in.i_item).hook(call, {item, in});
  // Must follow the hook, because opening a chest replaces the whole payload.
  call.payload.Set("consume_item_id", in.i_item);
  call.payload.Set("consume_item_amount", in.amount);
  Report(call, deed::Used, in.i_item, in.amount);
}

Amounts DrawDrops(Call& call, int64_t groupId) {
  Amounts found;
  for (const auto& drop : Rows<table::DropMain>()) {
    // Each drop is tried on its own, so a group may give several items or none. A Chance of 2500
    // out of 10000 succeeds one time in four.
    if (drop.DropGroup == groupId && call.Random(Certain) < drop.Chance) {
      // The 1 makes the highest value possible: from 2 to 5, the draw adds 0 to 3.
      found[drop.ItemId] += drop.MinValue + call.Random(drop.MaxValue - drop.MinValue + 1);
    }
  }
  return found;
}

Amounts DrawRewards(Call& call, const std::vector<RandomReward>& possible) {
  Amounts drawn;
  for (const RandomReward& reward : possible) {
    // Here the probability is a fraction, so 0.25 is compared as 2500.
    if (static_cast<double>(call.Random(Certain)) < reward.probability * Certain) {
      const bool isCertain = reward.probability >= 1;  // the client promises the whole number
      drawn[reward.i_id] +=
          isCertain ? reward.max_num : 1 + call.Random(std::max<int64_t>(1, reward.max_num));
    }
  }
  return drawn;
}

OPERATION(Item, UseItem) {
  op::ItemUseItem use = in;
  use.amount = CountToUse(call, in.i_item, in.amount);
  Pay(call, {{Row<table::Itemlist>(in.i_item).InternalId, use.amount}});
  ApplyItem(call, use);
}

OPERATION(Item, UseMultiItems) {
  Require(!in.items.empty(), refusal::BadArgument);
  // If no item in the list has any effect left, all are run anyway, so that UseItem refuses with
  // its message instead of silently doing nothing.
  const bool doAnyCount =
      std::ranges::any_of(in.items, [&](const auto& use) { return LimitOf(call, use.first) > 0; });
  for (const auto& [item, amount] : in.items) {
    if (!doAnyCount || LimitOf(call, item) > 0) {  // those before may have reached the highest level
      call.Run(op::ItemUseItem{.i_item = item, .amount = amount});
    }
  }
}

}  // namespace server
