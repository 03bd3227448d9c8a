// AllianceVaultModule: the points that an alliance gathers at its super mine, and what waits for the player.
#pragma once

#include <memory>
#include <optional>

#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"
#include "game/features/alliance_territory/vault/parameters.h"

class AllianceLevelRobConfigCell;
class SuperMineData;

class AllianceVaultModule : public BaseModule {
 public:
  using Self = AllianceVaultModule;
  static constexpr const char* ChannelName = "AllianceVaultModule";

  // ---- Requests. `index` is the stage ----
  SentRequest SendGetAllianceVaultInfo(const Lockable& lockable) const;
  SentRequest SendGetClaimReward(const Lockable& lockable, int32_t index) const;
  SentRequest SendAllianceSendPackage(const Lockable& lockable, int64_t oppUid, int32_t index) const;
  SentRequest SendGetPackageLog(const Lockable& lockable) const;
  /// Shows who was granted what.
  void OpenPackageLog(const Json& entries) const;

  /// Whether there are new points, a reward to claim, or a package for the leader to grant.
  bool HasVaultValid() const;
  /// For a member's badges: something waits in the vault, or the alliance's mine waits for his troops.
  bool WantsAttention() const;

  // ---- The alliance's super mine ----
  bool HasSuperMine() const { return GetSuperMine() != nullptr; }
  std::shared_ptr<SuperMineData> GetSuperMine() const;
  /// A player who does both counts as a guard.
  bool HasTroopInMine(bool& isGurad, bool& isGather) const;
  bool HasTroopInMine() const;

  bool IsAllianceCreator() const;
  /// The stages at the level of the player's alliance; null without any.
  const AllianceLevelRobConfigCell* GetUserAllianceLevelRobConfig() const;

  // What the player has just done, until the next answer tells it.
  void SetCacheRewardOpened(int32_t index);
  void SetCachePackageOpened(int32_t index);

  void OnRegister() override;

 private:
  void OnVaultInfo(const BaseServiceResponse& response);
  void OnVaultPushed(const Json& payload);

  std::optional<AllianceVaultParameter> _vaultInfoCached;
  int64_t _pushVaultPoint = 0;
};
