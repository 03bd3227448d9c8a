// MarchModule: the player's marches and the slots for them.
#pragma once

#include <cstdint>
#include <memory>

#include "framework/core/module_manager.h"

struct MapMarchParam;

class MarchModule : public BaseModule {
 public:
  int32_t GetMaxSlotCount() const;
  /// A rally's attack doesn't take a slot.
  int32_t GetCurrentMarchCount(int64_t uid) const;
  int32_t GetMyMarchCount() const;
  int32_t GetRemainSlot() const { return GetMaxSlotCount() - GetMyMarchCount(); }
  /// Whether one more march can start; tells the player when it can't.
  bool CheckMarchSlots() const;

  /// Lets the player choose the troops of a march, if one more can start.
  bool OpenMarchPanel(const std::shared_ptr<MapMarchParam>& param) const;
};
