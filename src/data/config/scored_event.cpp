// Requirements, steps and rank bands of the scored event.
#include "data/config/scored_event.h"

#include "data/config/lookups.h"
#include "util/localization/localization.h"

// Describes the requirements of a scored event and picks its steps and rank rewards. Rank bands
// serve two scopes: a stage is matched by activity id, the overall ranking by activity group id.
// Lists are ordered by Priority, while the single lookups return null when no row fits.
std::string ActivityScoreReqConfigCell::LocDescription() const {
  // The score takes key 0 and the growing list numbers the rest: score 50 with parameters 7 and 9
  // gives 0 to 50, 1 to 7 and 2 to 9.
  std::vector<std::pair<std::string, std::string>> texts{{"0", std::to_string(RewardScore)}};
  for (const int32_t parameter : ReqParam)
    texts.emplace_back(std::to_string(texts.size()), std::to_string(parameter));
  return Localization::Instance().GetWithPara(Description, texts);
}

std::vector<ActivityScoreReqConfigCell*> ActivityScoreReqConfig::GetSortedReqConfigs(
    int32_t i_activity) const {
  return SortedBy(All([=](const ActivityScoreReqConfigCell& row) { return row.ActivityId == i_activity; }),
                  &Row::Priority);
}

// The stronghold level must match exactly; there is no fallback to a lower step.
ActivityScoreStepConfigCell* ActivityScoreStepConfig::GetBySrongholdLevel(int32_t i_activity,
                                                                          int32_t level) const {
  return First([=](const ActivityScoreStepConfigCell& row) {
    return row.StrongholdLv == level && row.ActivityId == i_activity;
  });
}

std::vector<ActivityScoreRankRewardConfigCell*> ActivityScoreRankRewardConfig::GetStageRankRewardConfigs(
    int32_t i_activity) const {
  return SortedBy(
      All([=](const ActivityScoreRankRewardConfigCell& band) { return band.ActivityId == i_activity; }),
      &Row::Priority);
}

ActivityScoreRankRewardConfigCell* ActivityScoreRankRewardConfig::GetStageRankNo1RewardConfig(
    int32_t i_activity) const {
  return First([=](const ActivityScoreRankRewardConfigCell& band) {
    // Tests only the start of the band, so one covering ranks 1 to 3 qualifies as well.
    return band.ActivityId == i_activity && band.RankMin == 1;
  });
}

std::vector<ActivityScoreRankRewardConfigCell*> ActivityScoreRankRewardConfig::GetOverallRankRewardConfigs(
    int32_t i_activity_group) const {
  return SortedBy(All([=](const ActivityScoreRankRewardConfigCell& band) {
                    return band.ActivityGroupId == i_activity_group;
                  }),
                  &Row::Priority);
}

ActivityScoreRankRewardConfigCell* ActivityScoreRankRewardConfig::GetOverallRankNo1RewardConfig(
    int32_t i_activity_group) const {
  return First([=](const ActivityScoreRankRewardConfigCell& band) {
    // Here the group id is compared, so passing an activity id would search the wrong scope.
    return band.ActivityGroupId == i_activity_group && band.RankMin == 1;
  });
}
