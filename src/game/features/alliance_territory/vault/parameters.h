// What the vault's windows are opened with.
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
  static std::string KeyOfPackage(int32_t index) { return "index_" + std::to_string(index); }

  // `levelMax`: the points that the stage needs.
  AllianceVaultSlotState GetStageState(int32_t index, int64_t levelMax) const;
  AllianceVaultSlotState GetPackageState(int32_t index, int64_t levelMax) const;
  /// Players' ids.
  std::vector<int64_t> GetPackageReceiver(int32_t index) const;

  void SetRewardOpened(int32_t index) { stageReward.push_back(index); }
  /// Without a receiver, the next answer tells who it was.
  void SetPackageOpened(int32_t index, int64_t receiver = 0);
};
DECLARE_WINDOW(AllianceVaultUIMediator, AllianceVaultParameter);

/// One chest of a stage.
struct AllianceVaultRewardParameter {
  int32_t index = 0;           // the stage
  bool isPackageInfo = false;  // the package that the leader grants, not the reward for everybody
  AllianceVaultSlotState slotState = AllianceVaultSlotState::Slot_close;
  std::vector<int64_t> packReceiver;
  int64_t valutSlotReq = 0;  // the points that the stage needs
};
DECLARE_WINDOW(AllianceVaultRewardUIMediator, AllianceVaultRewardParameter);

struct AllianceVaultGrantSelectParameter {
  int32_t index = 0;
};
DECLARE_WINDOW(AllianceVaultGrantSelectUIMediator, AllianceVaultGrantSelectParameter);
