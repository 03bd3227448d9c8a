// BeastMilitaryModule: the player's military rank among beasts, and the resets that it allows.
#pragma once

#include <cstdint>
#include <memory>

#include "framework/core/module_manager.h"
#include "framework/ui/kit/window_parameter.h"
#include "game/base/resource_item_dict.h"

enum class MilitaryResetOp { ResetStar = 0, ResetRank = 1, ResetSkill = 2, ResetAll = 3 };

struct BeastMilitaryResetParameter {
  std::shared_ptr<const ResourceItemDict> items;  // what comes back
  MilitaryResetOp op = MilitaryResetOp::ResetStar;
  int32_t beastInternlId = 0;
};
DECLARE_WINDOW(BeastMilitaryResetUIMediator, BeastMilitaryResetParameter);

class BeastMilitaryModule : public BaseModule {
 public:
  /// 0 without an altar.
  int32_t CurRank() const;
  bool IsMaxRank() const;
  /// Whether some higher rank gives more of a benefit than his own.
  bool IsRaisedLater(const char* benefit) const;

  /// What a reset gives back. That of the rank takes the skills with it.
  static ResourceItemDict RefundOf(int32_t beastInternalId, MilitaryResetOp op);
  /// Opens the reset's window, or tells which rank allows it.
  void TryReset(int32_t beastInternalId, MilitaryResetOp op);
  SentRequest SendResetReq(int32_t beastInternalId, MilitaryResetOp op);

  void OnRegister() override;

 private:
  int32_t FirstRankAllowing(MilitaryResetOp op) const;
  void ShowMessageBox(int32_t nxtRank);
  void PlayCollectinUI();
  void OnResetResponse(bool success);

  /// Of the last try.
  std::shared_ptr<ResourceItemDict> resourceItemDict = std::make_shared<ResourceItemDict>();
};
