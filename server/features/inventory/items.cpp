// Hands items to their hooks, and opens chests.
#include "server/features/inventory/items.h"

#include "server/features/buildings/buildings.h"
#include "server/features/economy/goods.h"
#include "server/rules/operation.h"
#include "server/table/drop_group.h"
#include "server/table/drop_main.h"

namespace server {
namespace {

using ItemHooks = Registry<OnItemUse, std::pair<std::string_view, OnItemUse::Hook>>;

constexpr int64_t Certain = 10000;  // of a drop's Chance

void OpenChests(Call& call, const ItemUse& use) {
  RequireCount(use.in.amount, use.item.MaxUseNumber);
  Amounts found;
  for (int64_t chest = 0; chest < use.in.amount; ++chest) {
    found += DrawDrops(call, IdOf<table::DropGroup>(use.item.Para1));
  }
  Grant(call, found);
  call.payload = ToJson(found);
}

const OnItemUse openChests("chest", &OpenChests);

}  // namespace

int64_t ItemUse::Value() const {
  return Times(static_cast<int64_t>(item.Value), in.amount);
}

OnItemUse::OnItemUse(std::string_view type, Hook hook) {
  ItemHooks::All().emplace_back(type, hook);
}

OnItemUse::OnItemUse(std::initializer_list<std::string_view> types, Hook hook) {
  for (const std::string_view type : types) {
    ItemHooks::All().emplace_back(type, hook);
  }
}

void ApplyItem(Call& call, const op::ItemUseItem& in) {
  const auto& item = Row<table::Itemlist>(in.i_item);
  const auto hook =
      std::ranges::find_if(ItemHooks::All(), [&](const auto& entry) { return entry.first == item.Type; });
  RequireCount(in.amount);
  Require(StrongholdLevel(call) >= item.UsableLevel, refusal::Locked);
  Require(hook != ItemHooks::All().end(), "This item can't be used.");
  hook->second(call, {item, in});
  call.payload.Set("consume_item_id", in.i_item);
  call.payload.Set("consume_item_amount", in.amount);
  Report(call, deed::Used, in.i_item, in.amount);
}

Amounts DrawDrops(Call& call, int64_t groupId) {
  Amounts found;
  for (const auto& drop : Rows<table::DropMain>()) {
    if (drop.DropGroup == groupId && call.Random(Certain) < drop.Chance) {
      found[drop.ItemId] += drop.MinValue + call.Random(drop.MaxValue - drop.MinValue + 1);
    }
  }
  return found;
}

Amounts DrawRewards(Call& call, const std::vector<RandomReward>& possible) {
  Amounts drawn;
  for (const RandomReward& reward : possible) {
    if (static_cast<double>(call.Random(Certain)) < reward.probability * Certain) {
      const bool isCertain = reward.probability >= 1;  // the client promises the whole number
      drawn[reward.i_id] +=
          isCertain ? reward.max_num : 1 + call.Random(std::max<int64_t>(1, reward.max_num));
    }
  }
  return drawn;
}

OPERATION(Item, UseItem) {
  Pay(call, {{Row<table::Itemlist>(in.i_item).InternalId, in.amount}});
  ApplyItem(call, in);
}

OPERATION(Item, UseMultiItems) {
  Require(!in.items.empty(), refusal::BadArgument);
  for (const auto& [item, amount] : in.items) {
    call.Run(op::ItemUseItem{.i_item = item, .amount = amount});
  }
}

}  // namespace server
