// AllianceVaultModule: the points that an alliance gathers at its super mine, and what waits for the player.
#pragma once

#include <optional>

#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"
#include "game/features/alliance_territory/vault/parameters.h"

class AllianceLevelRobConfigCell;

class AllianceVaultModule : public BaseModule {
 public:
  using Self = AllianceVaultModule;

  SentRequest SendGetAllianceVaultInfo(const Lockable& lockable) const;

  /// Whether there are new points, a reward to claim, or a package for the leader to grant.
  bool HasVaultValid() const;
  bool HasSuperMine() const;
  bool HasTroopInMine() const;
  /// For a member's badges: something waits in the vault, or he has no troops in a mine of the alliance.
  bool WantsAttention() const { return HasVaultValid() || !HasTroopInMine(); }

  bool IsAllianceCreator() const;
  /// The stages at the level of the player's alliance; null without any.
  const AllianceLevelRobConfigCell* GetUserAllianceLevelRobConfig() const;

  void OnRegister() override;

 private:
  void OnVaultInfo(const BaseServiceResponse& response);
  void OnVaultPushed(const Json& payload);

  std::optional<AllianceVaultParameter> _vaultInfoCached;
  int64_t _pushVaultPoint = 0;
};
