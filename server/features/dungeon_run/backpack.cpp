// What the squad carries and wears.
#include <algorithm>

#include "server/db/dungeon_package.h"
#include "server/features/dungeon/maze.h"
#include "server/features/dungeon_run/runs.h"
#include "server/op/beast_dungeon.h"
#include "server/rules/operation.h"
#include "server/table/dungeon_item.h"
#include "server/table/dungeon_skill.h"

namespace server {
namespace {

/// The player's stack of an item, or null.
const db::DungeonPackage* StackOf(Call& call, int64_t secret, int64_t itemId) {
  for (const auto* stack : call.All<db::DungeonPackage>()) {
    if (stack->uid == call.uid && stack->is_secret == secret && stack->i_item == itemId) {
      return stack;
    }
  }
  return nullptr;
}

/// Where the client looks for a piece that is worn; 0 for what can't be worn.
int64_t KindOf(const table::DungeonItem& item) {
  return item.Type == "weapon" ? 1 : item.Type == "armor" ? 2 : item.Type == "gadget" ? 3 : 0;
}

// The map is emptied first, so a piece that was taken off leaves nothing behind. Two worn pieces
// with the same benefit add up: 5 and 3 give 8 under "equipment".
void SumEquipment(db::BeastDungeon& squad) {
  squad.benefit = {};
  for (const auto& [kind, piece] : squad.equipment) {
    for (const Benefit& benefit : Row<table::DungeonItem>(piece).Benefit) {
      squad.benefit[benefit.benefit_id]["equipment"] += benefit.benefit_value;
    }
  }
}

}  // namespace

// Using, wearing and discarding all come through here. A stack that is used up loses its row
// instead of staying at zero: 5 of 5 removes it, 3 of 5 leaves 2.
void TakeFromPack(Call& call, int64_t secret, int64_t itemId, int64_t amount) {
  const auto* stack = StackOf(call, secret, itemId);
  // An amount of -3 would pass the comparison below and then add 3 to the stack, so the amount
  // needs a check of its own.
  RequireCount(amount);
  Require(stack && stack->quantity >= amount, refusal::LackOfItems);
  if (stack->quantity == amount) {
    call.Remove(*stack);
  } else {
    call.Edit(*stack).quantity -= amount;
  }
}

OPERATION(BeastDungeon, UseItem) {
  db::BeastDungeon& squad = SquadIn(call, in.is_secret);
  const auto& item = Row<table::DungeonItem>(in.i_item);
  Require(item.Type == "consumable", "This item can't be used.");
  // A healing item is not spent on a squad at full health. One with a Heal of 0 works by its
  // effect alone and passes.
  Require(item.Heal == 0 || squad.hp < squad.max_hp, "Your squad is in full health.");
  TakeFromPack(call, in.is_secret, in.i_item, in.amount);
  // Heal is a share of max_hp for a single item: two items of 0.25 restore 500 of 1000, and
  // HealSquad stops at max_hp.
  HealSquad(squad, item.Heal * static_cast<double>(in.amount));
  // The effect is applied once, however many items were used.
  if (item.ItemEffect != 0) {
    ApplyExploration(call, FloorOf(call, in.is_secret), Row<table::DungeonSkill>(item.ItemEffect), 0);
  }
}

OPERATION(BeastDungeon, Equip) {
  db::BeastDungeon& squad = SquadIn(call, in.is_secret);
  const int64_t kind = KindOf(Row<table::DungeonItem>(in.i_item));
  Require(kind != 0, refusal::BadArgument);
  TakeFromPack(call, in.is_secret, in.i_item, 1);
  // The index makes an entry of 0 for a kind not yet worn, so the first piece puts nothing back.
  if (const int64_t worn = std::exchange(squad.equipment[kind], in.i_item); worn != 0) {
    PutIntoBackpack(call, in.is_secret, {{worn, 1}});
  }
  SumEquipment(squad);
}

OPERATION(BeastDungeon, DiscardItem) {
  TakeFromPack(call, in.is_secret, in.i_item, in.amount);
}

}  // namespace server
