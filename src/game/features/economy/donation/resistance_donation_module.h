// ResistanceDonationModule: alliances compete, in rounds of fixed length, in what they give to the
// resistance.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "base/ordered_map.h"
#include "framework/core/module_manager.h"
#include "framework/service/service_response.h"
#include "game/features/throne/leaderboards/board_data.h"

struct ResistanceDonationInfo {
  int32_t end_time = 0;        // of the current round, server seconds
  int32_t reward_id = 0;       // not 0 while the reward of an ended round waits
  int32_t last_user_rank = 1;  // in that round
  int32_t last_alliance_rank = 1;
  int64_t last_alliance_score = 0;
  OrderedMap<std::string, int32_t> subsidize_info;  // this round's donations by the parcel's InternalId
  int32_t my_alliance_rank = 0;
  int64_t my_alliance_score = 0;
  int32_t my_rank = 0;  // within the alliance
  int64_t my_score = 0;
  std::vector<AllianceBoardData> alliance_ranks;  // the best first

  void ReadJson(const Json& token);
};

class ResistanceDonationModule : public BaseModule {
 public:
  static constexpr const char* Guide = "resistance_donation";  // the tutorial's sequence

  void OnRegister() override;

  bool IsActivityEnable() const;

  // Rounds are counted from a fixed Monday; all times are server seconds.
  int64_t GetRoundFromStart(int64_t utc) const;
  int64_t GetCurRoundFromStart() const;
  int64_t GetRoundStartTime(int64_t round) const;
  int64_t GetPreRoundStartTime() const { return GetRoundStartTime(GetCurRoundFromStart() - 1); }
  /// Seconds until the next round begins.
  int64_t GetActivityLeftTime() const;

  /// What the server has last told; an empty record before.
  const ResistanceDonationInfo& Info() const { return _cacheDonationInfo; }
  bool IsKnown() const { return _cacheDonationInfo.end_time != 0; }
  /// Seconds until the server's round ends; negative once it has.
  int64_t LeftTime() const;
  /// How often the player has given that parcel in this round.
  int32_t DonatedTime(const std::string& internalId) const;
  /// RESISTANCE_DONATION_UPDATE follows.
  void AskForInfo();
  /// Counts one more donation, and takes over how the player stands after it.
  void AddDonation(const std::string& internalId, int32_t rank, int64_t score);
  /// The ranking of the last round.
  const std::vector<AllianceBoardData>& HistoryAllianceRanks() const { return _cacheDonationHistory; }

  bool ShouldStartGuide() const;
  /// The player has found the event himself.
  void SkipGuide() const;

 private:
  void OnCityEnter(const std::shared_ptr<State>& from, const std::shared_ptr<State>& to);
  void OnGetResistanceDonationInfo(const BaseServiceResponse& response);
  void OnGetDonationHistoryRank(const BaseServiceResponse& response);
  void OnCliamResistanceReward();

  ResistanceDonationInfo _cacheDonationInfo;
  std::vector<AllianceBoardData> _cacheDonationHistory;
  int64_t activityInternal = 1;  // the seconds of a round
  int64_t _changes = 0;          // the parcels and rewards that have been answered
  bool isCanShowGuide = false;
};
