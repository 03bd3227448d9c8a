// AllianceTechModule: the alliance's research, the wait between donations, and what their badges count.
#pragma once

#include <cstdint>
#include <optional>

#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"

class Json;

struct AllianceTechCD {
  int32_t cd = 0;  // when the cool-down ends, in server seconds
  int32_t can_donation = 0;

  void ReadJson(const Json& token);
};

class AllianceTechModule : public BaseModule {
 public:
  /// None until an answer has brought one.
  const std::optional<AllianceTechCD>& TechCd() const { return _techCd; }
  void SetTechCd(std::optional<AllianceTechCD> techCd);
  /// Seconds; -1 without a cool-down.
  int32_t LeftTime() const;
  bool NeedClearCD() const { return _techCd && _techCd->can_donation == 0; }

  SentRequest LoadGetAllianceResearch(const Lockable& lockable) const;

  // Counts for badges: 1 or 0.
  /// The player may start a research whose donations are complete.
  int32_t AmountCanResearch() const;
  int32_t AmountOfDonationReward() const { return _canClaimDonationReward; }
  /// The player may replace an absent leader.
  int32_t CheckLeaderShip() const;

  void OnRegister() override;

 private:
  void OnDonationRank(const BaseServiceResponse& response);

  bool _canClaimDonationReward = false;  // by the last ranking that was loaded
  std::optional<AllianceTechCD> _techCd;
};
