// Suits as the windows show them, and the one piece that all windows of equipment have chosen.
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "base/delegate.h"

class EquipmentGroupConfigCell;
class EquipmentSuitConfigCell;
class EquipmentSuitGroupConfigCell;

/// A suit in all its tiers. A tier names a line of pieces for each position.
class LogicSuit {
 public:
  using Tiers = std::vector<const EquipmentSuitConfigCell*>;

  LogicSuit(Tiers tiers, const EquipmentSuitGroupConfigCell& property);

  const EquipmentSuitGroupConfigCell& Property() const { return *_property; }
  /// The highest one first.
  const Tiers& RowSuit() const { return _rowSuit; }
  int32_t Priority() const;
  /// The lord's level from which its lowest tier can be worn; -1 for a suit without pieces.
  int32_t EquipLevelReq() const;
  /// The line of the highest tier that the player owns, wears or forges there, else that of the lowest tier.
  /// Null when no tier has one.
  const EquipmentGroupConfigCell* GetSuitGruipOwnHighest(int32_t type) const;
  /// Null for a position that the tier leaves out.
  static const EquipmentGroupConfigCell* GetEquipmentByType(int32_t type,
                                                            const EquipmentSuitConfigCell& tier);

 private:
  const EquipmentSuitGroupConfigCell* _property;
  Tiers _rowSuit;
};

struct EquipmentSelection {
  std::shared_ptr<const LogicSuit> Suit;
  const EquipmentGroupConfigCell* EquipmentGroup = nullptr;
  Signal<> OnChange;

  /// A choice within a suit that is repeated changes nothing.
  void SetFocus(const EquipmentGroupConfigCell* group, std::shared_ptr<const LogicSuit> suit);
  void Reset();
  /// The chosen line; within a suit, the best one that the player has in its place.
  const EquipmentGroupConfigCell* GetOwnHighest() const;
};
