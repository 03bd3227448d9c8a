// Chips: composed from activated drawings, raised with experience, and set into pieces of equipment.
#include "server/db/user_info_ext.h"
#include "server/features/buildings/buildings.h"
#include "server/features/economy/goods.h"
#include "server/features/equipment/equipment.h"
#include "server/features/inventory/drawings.h"
#include "server/op/gem.h"
#include "server/rules/operation.h"
#include "server/table/item_drawing.h"
#include "server/table/lord_gem_main.h"
#include "server/table/resource_main.h"

namespace server {
namespace {

using Chip = table::LordGemMain;

int64_t ChipExp() {
  return IdOf<table::ResourceMain>("resource_lord_gem_exp");
}

// A chip's row and its item share one number, as text here and as an integer there. That is why
// std::stoll turns an Id back into an item.
const Chip& ChipOfItem(Call& call, int64_t item) {
  RequireFeature(call, "lord_gem");
  return Row<Chip>(std::to_string(item));
}

db::UserEquipment& PieceToChange(Call& call, int64_t pieceId) {
  RequireFeature(call, "lord_gem");
  return call.Edit(OwnedPiece(call, Row<table::EquipmentMain>(pieceId)));
}

/// Takes the chip out of its slot. Refuses when another one, or none, is there.
const Chip& TakeChip(Call& call, int64_t item, int64_t pieceId, int64_t slot) {
  auto& chips = PieceToChange(call, pieceId).inlaid_gem;
  // An empty slot reads as 0, so without the first check a request for item 0 would match it.
  Require(item != 0 && chips.Get(slot) == item, refusal::NotFound);
  chips.erase(slot);
  return ChipOfItem(call, item);
}

void InsertChip(Call& call, const Chip& chip, int64_t pieceId, int64_t slot) {
  db::UserEquipment& owned = PieceToChange(call, pieceId);
  const auto& types = Row<table::EquipmentMain>(pieceId).GemType;
  // Slots count from 1: a piece with three types has slots 1 to 3, and slot 3 reads types[2].
  Require(slot >= 1 && slot <= std::ssize(types), refusal::NotFound);
  Require(types[static_cast<size_t>(slot - 1)] == chip.Type, "This chip belongs in another kind of slot.");
  // Never overwrites a chip, so whoever exchanges one has to take the old one out first.
  Require(owned.inlaid_gem.Get(slot) == 0, refusal::AlreadyDone);
  owned.inlaid_gem[slot] = std::stoll(chip.Id);
  SumUpEquipment(call);
}

/// Pays for the next level, and gives it.
const Chip& RaiseChip(Call& call, const Chip& chip, int64_t offer) {
  Require(chip.Next != 0, "This chip is at its highest level.");
  const Chip& next = ChipOfItem(call, chip.Next);
  // Exp is the total up to a level, so only the difference is paid: from 100 to 300 costs 200.
  Pay(call, {{ChipExp(), next.Exp - chip.Exp}}, {.diamonds = offer});
  return next;
}

const OnNewPlayer firstDrawings([](Call& call, Account account) {
  if (account == Account::Seasoned) {
    call.Own<db::UserInfoExt>().activated_chip_items = {
        IdOf<table::ItemDrawing>("drawing_chip_assault_standard")};
  }
});

}  // namespace

OPERATION(Gem, Activate) {
  RequireFeature(call, "lord_gem");
  // Only a material that some chip names as its drawing can be activated here.
  Require(FindRow<Chip>([&](const Chip& chip) { return chip.Drawing == in.i_material; }), refusal::NotFound);
  ActivateDrawing(call, in.i_material, in.diamond, call.Own<db::UserInfoExt>().activated_chip_items);
}

OPERATION(Gem, Compose) {
  RequireFeature(call, "lord_gem");
  const auto& chip = Row<Chip>(in.i_chip);
  const auto& activated = call.Own<db::UserInfoExt>().activated_chip_items;
  // A chip without a drawing can't be composed at all.
  Require(chip.Drawing != 0 && std::ranges::count(activated, chip.Drawing) > 0, refusal::Locked);
  Pay(call, chip.ResourceConsumeProduct, {.diamonds = in.diamond});
  Grant(call, std::stoll(chip.Id), 1);
}

OPERATION(Gem, Inlay) {
  // The chip is paid like a price, which moves it out of the inventory before it goes into the
  // slot.
  Pay(call, {{in.i_item, 1}});
  InsertChip(call, ChipOfItem(call, in.i_item), in.i_equipment, in.slot);
}

OPERATION(Gem, Replace) {
  Pay(call, {{in.i_item_load, 1}});
  // The old chip leaves first, because InsertChip refuses a slot that is taken. It goes back to
  // the inventory, and the new one still has to fit the slot's type.
  TakeChip(call, in.i_item_unload, in.i_equipment, in.slot);
  Grant(call, in.i_item_unload, 1);
  InsertChip(call, ChipOfItem(call, in.i_item_load), in.i_equipment, in.slot);
}

OPERATION(Gem, Disassemble) {
  TakeChip(call, in.i_item, in.i_equipment, in.slot);
  Grant(call, in.i_item, 1);
  // TakeChip doesn't sum up, and no InsertChip follows here.
  SumUpEquipment(call);
}

OPERATION(Gem, Upgrade) {
  // Pays the experience, then exchanges one item of this level for one of the next. Other chips of
  // the same level stay as they are.
  const Chip& next = RaiseChip(call, ChipOfItem(call, in.i_item), in.diamond);
  Pay(call, {{in.i_item, 1}});
  Grant(call, std::stoll(next.Id), 1);
}

OPERATION(Gem, UpgradeByEquipment) {
  // The request names only the slot, so the chip is read from the piece. An empty slot gives 0,
  // which TakeChip refuses.
  const int64_t item = PieceToChange(call, in.i_equipment).inlaid_gem.Get(in.slot);
  const Chip& chip = TakeChip(call, item, in.i_equipment, in.slot);
  // The slot is empty by now, so the raised chip can go in. InsertChip checks its type again and
  // sums up.
  InsertChip(call, RaiseChip(call, chip, in.diamond), in.i_equipment, in.slot);
}

OPERATION(Gem, Sell) {
  RequireCount(in.amount);
  const Chip& chip = ChipOfItem(call, in.i_item);
  Pay(call, {{in.i_item, in.amount}});
  // Gives the chip's whole total, including what its lower levels cost.
  Grant(call, ChipExp(), Times(chip.Exp, in.amount));
}

OPERATION(Gem, SellOnEquipment) {
  Grant(call, ChipExp(), TakeChip(call, in.i_item, in.i_equipment, in.slot).Exp);
  // Needed once the chip is out, or the piece would keep its effect.
  SumUpEquipment(call);
}

}  // namespace server
