// What the vault's windows are opened with.
#pragma once

#include <cstdint>
#include <memory>

#include "framework/ui/kit/window_parameter.h"

enum class VaultItemState {
  VAULT_LOCKED,
  VAULT_ABLE_DEPOSITE,
  VAULT_ONGOING,
  VAULT_UNABLE_DEPOSITE,  // the player's diamonds lie in another scheme
  VAULT_WITHDRAW
};

/// One scheme. The list and the detail window share it, so that both see a deposit mature.
class VaultItemInfo : public UIMediator::UIParameter {
 public:
  int32_t VaultConfigId = 0;
  VaultItemState State = VaultItemState::VAULT_LOCKED;
  // Of a deposit in this scheme; times in seconds.
  int64_t Diamond = 0;
  int64_t StartDepositeTime = 0;
  int64_t EndDepositeTime = 0;

  int64_t DepositePassTimeInSeconds() const;
  int64_t DepositeLeftTimeInSeconds() const;
  int64_t DepositeMaxTimeInSeconds() const { return EndDepositeTime - StartDepositeTime; }
  bool IsCanWithDraw() const { return DepositeLeftTimeInSeconds() == 0; }
  /// How much of the term is over, for a bar.
  float Progress() const;
};

DECLARE_WINDOW(VaultUIMediator, void);
DECLARE_WINDOW(VaultDetailUIMediator, VaultItemInfo);
