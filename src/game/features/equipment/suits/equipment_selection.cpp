// Finds the lines of suits.
#include "game/features/equipment/suits/equipment_selection.h"

#include <algorithm>

#include "data/config/equipment.h"
#include "data/config/equipment_suit.h"
#include "game/base/module_refer.h"
#include "game/features/equipment/equipment_module.h"

// The tiers arrive in no promised order and are sorted here once; EquipLevelReq and
// GetSuitGruipOwnHighest both rely on that order.
LogicSuit::LogicSuit(Tiers tiers, const EquipmentSuitGroupConfigCell& property)
    : _property(&property), _rowSuit(std::move(tiers)) {
  // Falling by Priority, so front() is the highest tier and back() the lowest. Equal priorities
  // keep the order in which they came.
  std::ranges::stable_sort(_rowSuit, std::greater(), &EquipmentSuitConfigCell::Priority);
}

int32_t LogicSuit::Priority() const {
  return _property->Priority;
}

int32_t LogicSuit::EquipLevelReq() const {
  // Position 1 of the lowest tier stands for the whole suit. The -1 lies below a normal level, so
  // a suit without that piece holds no one back.
  const auto* line = _rowSuit.empty() ? nullptr : GetEquipmentByType(1, *_rowSuit.back());
  const auto* piece = line ? line->DefaultEquipment2Cell() : nullptr;
  return piece ? piece->EquipLevelReq : -1;
}

const EquipmentGroupConfigCell* LogicSuit::GetSuitGruipOwnHighest(int32_t type) const {
  const EquipmentGroupConfigCell* lowest = nullptr;
  for (const EquipmentSuitConfigCell* tier : _rowSuit) {
    const auto* line = GetEquipmentByType(type, *tier);
    if (line == nullptr) {
      continue;
    }
    // With tiers 3, 2 and 1 of which the player has just 2, tier 3 is passed over and the line of
    // 2 returned. If he has none, the loop runs out and the line of 1 is left.
    if (ModuleRefer::EquipmentModule().GetEquipmentState(*line) != EquipmentModule::PageState::HAVENO) {
      return line;
    }
    lowest = line;
  }
  return lowest;
}

const EquipmentGroupConfigCell* LogicSuit::GetEquipmentByType(int32_t type,
                                                              const EquipmentSuitConfigCell& tier) {
  switch (type) {
    case 1:
      return tier.Position_1Id2Cell();
    case 2:
      return tier.Position_2Id2Cell();
    case 3:
      return tier.Position_3Id2Cell();
    case 4:
      return tier.Position_4Id2Cell();
    case 5:
      return tier.Position_5Id2Cell();
    case 6:
      return tier.Position_6Id2Cell();
    default:
      return nullptr;
  }
}

void EquipmentSelection::SetFocus(const EquipmentGroupConfigCell* group,
                                  std::shared_ptr<const LogicSuit> suit) {
  // A choice without a suit skips this test, so it raises OnChange even when repeated.
  if (suit && suit == Suit && group == EquipmentGroup) {
    return;
  }
  Suit = std::move(suit);
  EquipmentGroup = group;
  OnChange();
}

void EquipmentSelection::Reset() {
  Suit = nullptr;
  EquipmentGroup = nullptr;
  OnChange();
}

const EquipmentGroupConfigCell* EquipmentSelection::GetOwnHighest() const {
  return Suit && EquipmentGroup ? Suit->GetSuitGruipOwnHighest(EquipmentGroup->Position) : EquipmentGroup;
}
