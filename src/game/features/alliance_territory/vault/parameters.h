// What the vault's window is opened with.
#pragma once

#include <cstdint>
#include <vector>

#include "base/json.h"
#include "framework/ui/kit/window_parameter.h"

enum class AllianceVaultSlotState { Slot_close = 0, Slot_WatiOpen = 1, Slot_Opened = 2 };

struct AllianceVaultParameter {
  int64_t point = 0;
  Json package = Json::Object();     // who was granted the package of each stage, under "index_<stage>"
  std::vector<int32_t> stageReward;  // the stages whose reward the player has claimed
  int64_t expire_time = 0;

  /// From the answer to "AllianceVault:GetInfo".
  static AllianceVaultParameter Of(const Json& info);

  // `levelMax`: the points that the stage needs.
  AllianceVaultSlotState GetStageState(int32_t index, int64_t levelMax) const;
  AllianceVaultSlotState GetPackageState(int32_t index, int64_t levelMax) const;
};
DECLARE_WINDOW(AllianceVaultUIMediator, AllianceVaultParameter);
