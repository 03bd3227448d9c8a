// AllianceCeremonyModule: the alliance's timed ceremony, its points and the chests that they open.
#pragma once

#include <cstdint>
#include <memory>

#include "base/ordered_map.h"
#include "framework/core/module_manager.h"

class Json;

/// The player's part in the present ceremony.
struct AllianceCeremonyData {
  int64_t start_time = 0;
  int64_t end_time = 0;
  int32_t self_can_get_score = 0;
  OrderedMap<int32_t, int32_t> gained_reward_list;  // by chest
  void ReadJson(const Json& token);
};

class AllianceCeremonyModule : public BaseModule {
 public:
  using Self = AllianceCeremonyModule;

  /// Takes over what the player's row says now.
  void RefreshAllianceCeremonyData();
  /// When the present one has begun, or the last one; 0 without one.
  int64_t StartOfCeremony() const { return _cacheCeremonyData ? _cacheCeremonyData->start_time : 0; }
  bool IsCeremonyGoing() const;
  int64_t GetCeremonyLeftTime() const;
  /// Seconds until the next ceremony can begin; chests can still be taken meanwhile.
  int64_t GetCoolDownLeftTime() const;
  bool IsCeremonyCoolDown() const { return GetCoolDownLeftTime() > 0; }

  // Nothing once the ceremony and its cool-down are over.
  int64_t GetPersonalPoint() const;
  int64_t GetAlliancePoint() const;
  bool IsActivityClaimed(int32_t internalId) const;
  int32_t GetAllActivityCanClaim() const;

  void SendCeremonyStart() const;

 private:
  void OnRegister() override;
  void OnGainCeremonyReward(bool success, const BaseServiceResponse& response) const;
  void CountChests();
  bool Counts() const { return IsCeremonyGoing() || IsCeremonyCoolDown(); }

  std::shared_ptr<AllianceCeremonyData> _cacheCeremonyData;
  int32_t _claimable = 0;  // chests, when the badges were last told
};
