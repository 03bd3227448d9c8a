// IDrawingItem: an owned item that was forged from a drawing, such as a badge or a beast's potential.
#pragma once

#include <cstdint>

#include "base/managed.h"
#include "data/drawing_item_config.h"

/// Entries are compared by identity: keep them in shared pointers.
class IDrawingItem : public Managed {
 public:
  virtual int32_t GetItemId() const = 0;
  /// Whether it is the one in the active owner's slot.
  virtual bool IsInUsed() const = 0;
  virtual int64_t GetQuantity() const = 0;
  /// The row of its level; null when the table has none.
  virtual const IDrawingItemConfig* GetDrawingCreateConfig() const = 0;
};

/// Whether an item is that level or what it has been raised to since.
inline bool IsRaisedFrom(const IDrawingItemConfig* level, int32_t itemId) {
  while (level && level->GetItemInternalId() != itemId) {
    level = level->HasNextLevel() ? level->GetNextDrawingItemConfig() : nullptr;
  }
  return level != nullptr;
}

/// Whether an item is worth more than the inserted one. Anything beats an empty slot; an equal does not win.
template <class LevelRow>
bool IsBetterThanInserted(const LevelRow* item, const LevelRow* inserted) {
  return item != nullptr && (inserted == nullptr || inserted->BattleBenefitPrice < item->BattleBenefitPrice);
}
