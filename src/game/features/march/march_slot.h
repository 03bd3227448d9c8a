// MarchSlot: a place that a march can take, in a garrison or at a mine.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "data/db/march.h"
#include "framework/core/brim_object.h"

class MarchSlot : public BrimObject {
 public:
  std::string displayIndex;

  /// Whose march it is; null while the place is free.
  std::shared_ptr<UserInfoDatabaseCell> userInfo() const;
  bool HasBeast() const { return _cell && _cell->HasBeast(); }
  std::string displayTroopCount() const { return std::to_string(_cell ? _cell->TroopsCount() : 0); }
  /// Empty without a march.
  const std::vector<MarchUnitInfo>& GetMarchDetail();

 protected:
  void Take(std::shared_ptr<MarchDatabaseCell> march);

  std::shared_ptr<MarchDatabaseCell> _cell;

 private:
  std::optional<std::vector<MarchUnitInfo>> _marchDetail;  // once it was asked for
};
