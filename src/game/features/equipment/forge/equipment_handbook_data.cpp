/*
 * Gathers from the config tables what the equipment handbook displays: suit groups, their tiers,
 * and six piece pointers for each tier. Constructing EquipmentHandbookData builds the whole tree
 * at once, with each level constructing the one below it. A tier that lacks a piece stays in the
 * tree but counts as hidden, so callers ask IsShow before they use its pieces.
 */
#include "game/features/equipment/forge/equipment_handbook_data.h"

#include <algorithm>
#include <functional>

#include "data/config/equipment.h"
#include "data/config/equipment_suit.h"
#include "data/config/lookups.h"
#include "game/features/equipment/suits/equipment_selection.h"

HandBookSuit::HandBookSuit(const EquipmentSuitConfigCell& tier) : SuitConfigCell(tier) {
  for (size_t index = 0; index < Suit.size(); ++index) {
    // Equipment types count from 1 while the array counts from 0: Suit[0] holds type 1 and Suit[5]
    // holds type 6.
    if (const auto* line = LogicSuit::GetEquipmentByType(static_cast<int32_t>(index) + 1, tier)) {
      // The line stands for a group of pieces, of which the first row flagged for the handbook is
      // taken. Without such a row the entry is null, which hides the tier.
      Suit[index] = ConfigRefer::EquipmentMainConfig().First([=](const EquipmentMainConfigCell& piece) {
        return piece.EquipmentGroup == line->InternalId && piece.Handbook == 1;
      });
    }
  }
}

bool HandBookSuit::IsShow() const {
  return std::ranges::none_of(Suit, [](const auto* piece) { return piece == nullptr; });
}

HandBookSuitGroup::HandBookSuitGroup(const EquipmentSuitGroupConfigCell& suit) : GroupConfig(suit) {
  const auto tiers = ConfigRefer::EquipmentSuitConfig().All(
      [&](const EquipmentSuitConfigCell& tier) { return tier.SuitGroup == suit.InternalId; });
  for (const EquipmentSuitConfigCell* tier : SortedBy(tiers, &EquipmentSuitConfigCell::GradeWeight)) {
    GroupSuits.emplace_back(*tier);
  }
}

const EquipmentMainConfigCell* HandBookSuitGroup::FindDefaultEquipment() const {
  const auto shown = std::ranges::find_if(GroupSuits, &HandBookSuit::IsShow);
  return shown == GroupSuits.end() ? nullptr : shown->FindDefaultEquipment();
}

EquipmentHandbookData::EquipmentHandbookData() {
  auto suits = ConfigRefer::EquipmentSuitGroupConfig().All([](const auto&) { return true; });
  // The highest HandbookDisplay comes first, and suits with equal values keep the order in which
  // the table gave them.
  std::ranges::stable_sort(suits, std::greater(), &EquipmentSuitGroupConfigCell::HandbookDisplay);
  for (const EquipmentSuitGroupConfigCell* suit : suits) {
    suitGroups.emplace_back(*suit);
  }
}

const EquipmentMainConfigCell* EquipmentHandbookData::FindDefaultEquipment() const {
  const auto shown = std::ranges::find_if(suitGroups, &HandBookSuitGroup::IsShow);
  return shown == suitGroups.end() ? nullptr : shown->FindDefaultEquipment();
}
