// EquipmentHandbookData: the suits that the handbook shows, with their pieces.
#pragma once

#include <array>
#include <vector>

class EquipmentMainConfigCell;
class EquipmentSuitConfigCell;
class EquipmentSuitGroupConfigCell;

/// A tier of a suit.
struct HandBookSuit {
  explicit HandBookSuit(const EquipmentSuitConfigCell& tier);

  /// Whether the handbook knows all its pieces.
  bool IsShow() const;
  const EquipmentMainConfigCell* FindDefaultEquipment() const { return Suit.front(); }

  const EquipmentSuitConfigCell& SuitConfigCell;
  /// By position; null for one that the handbook leaves out.
  std::array<const EquipmentMainConfigCell*, 6> Suit{};
};

struct HandBookSuitGroup {
  explicit HandBookSuitGroup(const EquipmentSuitGroupConfigCell& suit);

  /// Whether any tier is shown.
  bool IsShow() const { return FindDefaultEquipment() != nullptr; }
  /// The first piece of the first tier that is shown; null when none is.
  const EquipmentMainConfigCell* FindDefaultEquipment() const;

  const EquipmentSuitGroupConfigCell& GroupConfig;
  std::vector<HandBookSuit> GroupSuits;  // the plainest first
};

struct EquipmentHandbookData {
  EquipmentHandbookData();

  /// What is chosen at first; null when nothing is shown.
  const EquipmentMainConfigCell* FindDefaultEquipment() const;

  std::vector<HandBookSuitGroup> suitGroups;
};
