// AllianceTechModule: the alliance's technologies, donations and their ranking.
#pragma once

#include <any>
#include <cstdint>
#include <memory>
#include <optional>

#include "data/db/alliance_economy.h"
#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"

enum class AllianceTechStatus {
  None = 0,
  Idle = 1,
  CanResearch = 2,
  Researching = 3,
  Mastered = 4,
  Unlimit = 5
};

using AllianceDonationReward = AllianceDonationRankResponse::AllianceDonationReward;

/// Rides on the request for a ranking, and tells which tab has asked.
struct AllianceDonationRankSender {
  int32_t tag = 0;
};

class AllianceTechModule : public BaseModule {
 public:
  // ---- The wait between donations ----
  /// None until an answer has brought one.
  const std::optional<AllianceTechCD>& TechCd() const { return _techCd; }
  void SetTechCd(std::optional<AllianceTechCD> techCd);
  /// Seconds; -1 without a cool-down.
  int32_t LeftTime() const;
  bool NeedClearCD() const { return _techCd && _techCd->can_donation == 0; }

  // ---- Technologies, by their rows in the player's alliance ----
  bool IsTechMarked(int64_t researchId) const;
  bool IsResearching(int32_t i_tech_group) const;
  /// Whether any research is under way: the alliance is at one technology at a time.
  bool IsBusy() const;
  AllianceTechStatus GetAllianceTechStatus(int32_t i_tech_group) const;
  bool IsExpFull(int32_t i_research_group) const;
  /// A locked tier also closes those behind it. 0 without an alliance.
  int32_t GetHighestUnlockedTier() const;

  // ---- Counts for badges: 1 or 0 ----
  /// The player may start a research whose donations are complete.
  int32_t AmountCanResearch() const;
  int32_t AmountOfDonationReward() const;
  /// The player may replace an absent leader.
  int32_t CheckLeaderShip() const;

  // ---- The ranking ----
  /// The last answer; null until there is one.
  const std::shared_ptr<AllianceDonationRankResponse>& DonationRanks() const { return _donationRanks; }
  /// What a member must give in a week to be rewarded.
  int64_t RewardMinDonation() const;

  // ---- Requests ----
  SentRequest LoadGetAllianceResearch(const Lockable& lockable) const;
  SentRequest LoadGetAllianceTechGroup(int32_t i_research_group) const;
  /// `index` is the offer's place from 0; `diamond` pays for lacking resources.
  SentRequest RequestAllianceTechDonate(int32_t i_research_group, int32_t i_research, int32_t index,
                                        int64_t diamond, const Lockable& lockable) const;
  SentRequest RequestAlianceTechResearch(int32_t i_research_group, int32_t i_research,
                                         const Lockable& lockable) const;
  SentRequest RequestAllianceTechMark(int32_t i_research, bool isWanted, const Lockable& lockable) const;
  SentRequest RequestAllianceTechSpeedup(int64_t amount, const Lockable& lockable) const;
  SentRequest RequestAllianceTechClearCD(const Lockable& lockable) const;
  SentRequest LoadAllianceRankGetRank(int32_t index, std::any userData) const;
  SentRequest RequestAllianceRankClaimReward(const Lockable& lockable, std::any userObject) const;
  SentRequest LoadAwardsList() const;

  void OnRegister() override;

 private:
  /// From an answer's "cool_down", if it has one.
  void TakeCoolDown(const BaseServiceResponse& response);
  void OnDonationRank(const BaseServiceResponse& response);
  void ShowRewardBadge() const;
  void OnRewardClaimed();
  void TellOfResearch();

  std::optional<AllianceTechCD> _techCd;
  std::shared_ptr<AllianceDonationRankResponse> _donationRanks;
};
