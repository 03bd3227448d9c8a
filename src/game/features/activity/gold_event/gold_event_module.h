// GoldEventModule: the event in which players earn points, stage by stage, and are ranked.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "base/ordered_map.h"
#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"

/// One run of the event and how the player does in it.
struct GoldEventData {
  struct StageData {
    int32_t i_activity = 0;  // a row of ActivityScoreMainConfig
    int32_t start_time = 0;  // server seconds
    int32_t end_time = 0;    // the next stage's

    /// Seconds; 0 once it is over.
    int64_t LeftTime() const;
    void ReadJson(const Json& token);
  };

  int32_t start_time = 0;
  int32_t end_time = 0;
  int32_t i_activity_group = 0;  // a row of ActivityScoreGroupConfig
  std::string event_name;
  int32_t score = 0;  // in the running stage
  int32_t rank = 0;   // there; 0 without one
  int32_t tot_rank = 0;
  int32_t stronghold_level = 0;
  std::vector<StageData> stages;  // in the order of time

  int32_t TotalStage() const { return static_cast<int32_t>(stages.size()); }
  /// The stage that runs now; -1 between stages.
  int32_t CurStageIndex() const;
  int32_t GetStateIndexByUtc(int64_t utc) const;
  /// Empty for a stage that doesn't exist.
  std::string GetStageName(int32_t index) const;
  /// Null for a stage that doesn't exist.
  const StageData* GetStageData(int32_t index) const;

  void ReadJson(const Json& token);
};

/// A place in a ranking.
struct GoldEventRankData {
  int32_t rank = 0;  // from 1
  std::string name;
  std::string acronym;  // the alliance's tag, if there is one

  /// "[TAG]Name"
  std::string Fullname() const;
  void ReadJson(const Json& token);
};

class GoldEventModule : public BaseModule {
 public:
  using Rankings = OrderedMap<int32_t, std::vector<GoldEventRankData>>;

  void OnRegister() override;

  void LoadGoldEventData(int32_t i_activity_group, const Lockable& lockable = {});
  /// The same when a stage has begun. A refusal isn't shown.
  void LoadNextStage(int32_t i_activity_group);
  void RequestGoldEventHistoryRank();
  void RequestGoldEventChampionRank();
  /// Lets the red point show again for a stage that has begun since it was cleared.
  void CheckGoldEventRedPoint() const;

  /// The running event, or null.
  const std::shared_ptr<::GoldEventData>& GoldEventData() const { return _goldEventData; }
  void SetGoldEventData(std::shared_ptr<::GoldEventData> data) { _goldEventData = std::move(data); }
  /// The last winners, by the time of their event.
  const Rankings& ChampionRankings() const { return _championRankings; }
  /// By the number of the stage, from 1.
  const Rankings& HistoryRankings() const { return _historyRankings; }

 private:
  void OnGetGoldEventCallback(bool ret, const BaseServiceResponse& response);
  void OnGetGoldEventRankCallback(const BaseServiceResponse& response);
  void OnGetGoldEventTotRankCallback(const BaseServiceResponse& response);

  std::shared_ptr<::GoldEventData> _goldEventData;
  Rankings _championRankings;
  Rankings _historyRankings;
  bool isLoadingGoldEventData = false;
};
