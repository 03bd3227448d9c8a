// TroopSlotData: one place in the garrison of a building on the map, and what the player may do with it.
#pragma once

#include "game/features/march/march_slot.h"

enum class TroopSlotStatus { None = 0, Self = 1, Other = 2, Repatriate = 3, Empty = 4 };

/// Its owner clears it before he fills it anew.
class TroopSlotData : public MarchSlot {
 public:
  explicit TroopSlotData(TroopSlotStatus status = TroopSlotStatus::None) : _status(status) {}

  void Clear();
  /// No march leaves the slot empty.
  void SetMarch(std::shared_ptr<MarchDatabaseCell> march);

  TroopSlotStatus status() const { return _status; }
  const std::shared_ptr<MarchDatabaseCell>& marchInfo() const { return _cell; }
  int64_t uid() const { return _cell ? _cell->uid : 0; }
  int64_t GetTroopNumber() const { return _cell ? _cell->GetTroopCount() : 0; }

 private:
  TroopSlotStatus _status;
};
