// Badges: forged from drawings, raised with experience, and worn by buildings that are high enough for their
// benefits.
#include "server/features/buildings/buildings.h"
#include "server/features/buildings/walls.h"
#include "server/features/economy/benefits.h"
#include "server/features/economy/goods.h"
#include "server/features/inventory/drawings.h"
#include "server/features/player/lord.h"
#include "server/op/building_badge.h"
#include "server/rules/operation.h"
#include "server/table/building_badge_main.h"
#include "server/table/building_type.h"
#include "server/table/first_badge.h"
#include "server/table/item_drawing.h"
#include "server/table/resource_main.h"
#include "server/table/rural_slot.h"

namespace server {
namespace {

using Badge = table::BuildingBadgeMain;

int64_t BadgeExp() {
  return IdOf<table::ResourceMain>("resource_building_badge_exp");
}

int64_t ItemOf(const Badge& badge) {
  return std::stoll(badge.Id);
}

const Badge& BadgeOfItem(Call& call, int64_t item) {
  RequireFeature(call, "building_badge");
  return Row<Badge>(std::to_string(item));
}

/// Only what a building's level has unlocked counts. The wall stays as damaged as it was.
void SumUpBadges(Call& call) {
  std::vector<Benefit> benefits;
  for (const db::CityTile* building : call.All<db::CityTile>(call.uid)) {
    if (const auto* badge = FindRow<Badge>(building->i_badge)) {
      // The two lists run in parallel: each benefit opens at the building level in the same
      // position. With levels 1, 10 and 20, a building of level 12 has the first two. If one list
      // is longer, its surplus is ignored.
      for (size_t i = 0; i < std::min(badge->Benefits.size(), badge->UnlockLevel.size()); ++i) {
        if (building->level >= badge->UnlockLevel[i]) {
          benefits.push_back(badge->Benefits[i]);
        }
      }
    }
  }
  // Measured before the benefits change, because they can change the size of the whole wall and
  // ResizeWall needs the old one.
  const int64_t wallBefore = WholeWall(call);
  SetBenefits(call, "building_badge", benefits);
  ResizeWall(call, wallBefore);
}

void Wear(Call& call, int64_t slot, const Badge& badge) {
  const db::CityTile& building = BuildingIn(call, slot);
  const auto& type = Row<table::BuildingType>(building.i_building_type);
  // A building still at level 0 can't wear a badge.
  Require(building.level > 0, refusal::NotReady);
  // Type 0 marks a building that takes no badges; without the first test, it would match a badge
  // whose type is 0.
  Require(type.BadgeType != 0 && type.BadgeType == badge.Type, "This badge is for another kind of building.");
  // Overwrites the old badge without returning it, so callers make sure that the place is empty.
  call.Edit(building).i_badge = badge.InternalId;
  SumUpBadges(call);
}

/// Refuses a building without a badge.
const Badge& TakeOff(Call& call, int64_t slot) {
  // The id is read and cleared in one step, and the badge's row stays usable for the caller. The
  // sum below then no longer counts it.
  const auto& badge = Row<Badge>(std::exchange(call.Edit(BuildingIn(call, slot)).i_badge, 0));
  SumUpBadges(call);
  return badge;
}

/// The level that is so many above the badge's own.
const Badge& PayForLevels(Call& call, const Badge& badge, int64_t levels, int64_t offer) {
  RequireCount(levels);
  const Badge* reached = &badge;
  // Follows the chain one level at a time, so asking for more levels than are left is refused
  // before anything is paid.
  for (int64_t level = 0; level < levels; ++level) {
    Require(reached->Next != 0, "This badge is at its highest level.");
    reached = &BadgeOfItem(call, reached->Next);
  }
  // Exp is a total, so one payment covers all the levels: from 100 to 400 costs 300, however many
  // lie between.
  Pay(call, {{BadgeExp(), reached->Exp - badge.Exp}}, {.diamonds = offer});
  return *reached;
}

/// The forge takes none any more: it has no levels that would open a badge's benefits.
void ReturnBadges(Call& call) {
  for (const db::CityTile* building : call.All<db::CityTile>(call.uid)) {
    // Once taken off, the badge is gone from the building, so the next login finds nothing to
    // return.
    if (building->i_badge != 0 && Row<table::BuildingType>(building->i_building_type).BadgeType == 0) {
      Grant(call, ItemOf(TakeOff(call, building->i_slot)), 1);
    }
  }
}

void DecorateCity(Call& call, Account account) {
  if (account == Account::Seasoned) {
    for (const auto& first : Rows<table::FirstBadge>()) {
      // Wear refuses a slot whose building is at level 0 or of another kind, so the city's
      // buildings must stand before this runs.
      Wear(call, Row<table::RuralSlot>(first.Id).InternalId, Row<Badge>(first.Badge));
    }
    call.Own<db::UserInfoExt>().activated_badge_items = {IdOf<table::ItemDrawing>("drawing_war_badge")};
  }
}

const OnNewPlayer decorateCity(&DecorateCity);
const OnLogin returnBadges(&ReturnBadges);
// A finished building may have reached a level that opens another benefit of its badge, so the sum
// is made again.
const OnDeed countUnlockedBenefits(deed::Built, [](Call& call, const Deed&) { SumUpBadges(call); });

}  // namespace

OPERATION(BuildingBadge, Activate) {
  RequireFeature(call, "building_badge");
  // Only a material that some badge names as its drawing can be activated here.
  Require(FindRow<Badge>([&](const Badge& badge) { return badge.Drawing == in.i_material; }),
          refusal::NotFound);
  ActivateDrawing(call, in.i_material, in.diamond, call.Own<db::UserInfoExt>().activated_badge_items);
}

OPERATION(BuildingBadge, Compose) {
  RequireFeature(call, "building_badge");
  const auto& badge = Row<Badge>(in.i_badge);
  const auto& activated = call.Own<db::UserInfoExt>().activated_badge_items;
  // A badge with Drawing 0 can't be composed; the others need their drawing activated first.
  Require(badge.Drawing != 0 && std::ranges::count(activated, badge.Drawing) > 0, refusal::Locked);
  Pay(call, badge.ResourceConsumeProduct, {.diamonds = in.diamond});
  Grant(call, ItemOf(badge), 1);
}

OPERATION(BuildingBadge, Inlay) {
  const Badge& badge = BadgeOfItem(call, in.i_item);
  // A building that wears a badge already has to go through Replace, which gives the old one back.
  Require(BuildingIn(call, in.i_slot).i_badge == 0, refusal::AlreadyDone);
  Pay(call, {{in.i_item, 1}});
  Wear(call, in.i_slot, badge);
}

OPERATION(BuildingBadge, Replace) {
  const Badge& badge = BadgeOfItem(call, in.i_item);
  // Paid before the old badge returns to the bag, so the worn badge can't serve as its own
  // replacement.
  Pay(call, {{in.i_item, 1}});
  Grant(call, ItemOf(TakeOff(call, in.i_slot)), 1);
  Wear(call, in.i_slot, badge);
}

OPERATION(BuildingBadge, Disassemble) {
  Grant(call, ItemOf(TakeOff(call, in.i_slot)), 1);
}

OPERATION(BuildingBadge, Upgrade) {
  // This raises a badge in the bag: once the levels are paid for, its item is exchanged for that
  // of the level reached.
  const Badge& reached = PayForLevels(call, BadgeOfItem(call, in.i_item), in.times, in.diamond);
  Pay(call, {{in.i_item, 1}});
  Grant(call, ItemOf(reached), 1);
}

OPERATION(BuildingBadge, UpgradeByBuilding) {
  // The badge is taken off before the levels are paid for, and Wear then puts the higher one into
  // the empty place and sums up again.
  Wear(call, in.i_slot, PayForLevels(call, TakeOff(call, in.i_slot), in.times, in.diamond));
}

OPERATION(BuildingBadge, Decompose) {
  Require(!in.items.empty(), refusal::BadArgument);
  int64_t experience = 0;
  // Every entry is checked and counted before the items are taken. Three badges with an Exp of 50
  // and one with 200 give 350.
  for (const auto& [item, count] : in.items) {
    RequireCount(count);
    experience += Times(BadgeOfItem(call, item).Exp, count);
  }
  Pay(call, in.items);
  Grant(call, BadgeExp(), experience);
}

OPERATION(BuildingBadge, DecomposeOnBuilding) {
  // Gives the badge's whole Exp, including what was paid to raise it on the building.
  Grant(call, BadgeExp(), TakeOff(call, in.i_slot).Exp);
}

}  // namespace server
