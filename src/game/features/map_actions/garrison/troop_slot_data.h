// TroopSlotData: one place in the garrison of a building on the map, and what the player may do with it.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "data/db/march.h"
#include "framework/core/brim_object.h"

enum class TroopSlotStatus { None = 0, Self = 1, Other = 2, Repatriate = 3, Empty = 4 };

/// Its owner clears it before he fills it anew.
class TroopSlotData : public BrimObject {
 public:
  explicit TroopSlotData(TroopSlotStatus status = TroopSlotStatus::None) : _status(status) {}

  std::string displayIndex;

  void Clear();
  /// No march leaves the slot empty.
  void SetMarch(std::shared_ptr<MarchDatabaseCell> march);

  TroopSlotStatus status() const { return _status; }
  const std::shared_ptr<MarchDatabaseCell>& marchInfo() const { return _cell; }
  std::shared_ptr<UserInfoDatabaseCell> userInfo() const;
  int64_t uid() const { return _cell ? _cell->uid : 0; }
  bool HasBeast() const { return _cell && _cell->HasBeast(); }
  int64_t GetTroopNumber() const { return _cell ? _cell->GetTroopCount() : 0; }
  std::string displayTroopCount() const;
  /// Empty without a march.
  const std::vector<MarchUnitInfo>& GetMarchDetail();

 private:
  std::shared_ptr<MarchDatabaseCell> _cell;
  std::optional<std::vector<MarchUnitInfo>> _marchDetail;  // once it was asked for
  TroopSlotStatus _status;
};
