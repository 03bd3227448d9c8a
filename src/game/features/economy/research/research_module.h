// ResearchModule: the research tree: what is learned, what runs, what comes next and what that costs.
//
// Groups are the nodes of a tree, each with several levels; a research is one level of a group.
#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"
#include "game/features/economy/resources/formula_helper.h"

class IJob;
class JobDeleteEvent;
class ResearchDatabaseCell;
class ResearchMainConfigCell;

/// What the card of a tree shows.
struct ResearchCategoryData {
  std::string Title;
  std::string Desc;
  std::string Image;
  int32_t Tree = 0;  // its position among the trees
};

class ResearchModule : public BaseModule {
 public:
  static constexpr size_t SUGGEST_MAX = 2;

  // Levels.
  int32_t GroupCurrentLevel(int32_t groupId) const;
  int32_t GroupMaxLevel(int32_t groupId) const;
  bool IsMaxLevel(int32_t groupId) const { return GroupCurrentLevel(groupId) == GroupMaxLevel(groupId); }
  /// The level that can be started next, or that runs; 0 when there is none.
  int32_t GetNextResearchId(int32_t i_group) const;
  /// The highest learned research of a group; 0 when none is.
  int32_t GetCurrentResearchId(int32_t i_group) const;
  bool IsLearn(int32_t i_research) const;
  bool IsGroupAllLearned(int32_t groupId) const;
  const std::vector<int32_t>& GetAllResarchIds(int32_t researchGroupId) const;
  const ResearchMainConfigCell* GetRequireData(int32_t groupId) const;
  std::string GetResearchNameByMainId(int32_t mainId) const;
  std::string GetTierDesc(int32_t groupId) const;
  std::string GetLevelDesc(int32_t groupId) const;

  // Benefits.
  int32_t GetBenefitId(int32_t groupId) const;
  double GetBenefitValue(int32_t groupId) const;
  double GetNextBenefitValue(int32_t groupId) const;

  // The next level.
  int64_t GetResearchTime(int32_t groupId) const;  // seconds
  /// Diamonds for what is missing, and for the time.
  int64_t GetResearchCost(int32_t groupId, bool hadTime) const;
  Amounts GetLackResources(int32_t groupId) const;
  bool GroupCanResearch(int32_t groupId) const;
  /// Whether the group is shown as locked, and the way to it from one parent.
  bool IsLock(int32_t groupId) const { return IsLock(0, groupId); }
  bool IsLock(int32_t parentId, int32_t groupId) const;
  bool IsThrough(int32_t parentId, int32_t groupId) const;

  // What runs.
  std::shared_ptr<IJob> GetJob() const;
  bool IsResearching() const;
  int32_t GetResearchingGroupId() const;
  bool IsTreeResearching(int32_t treeId) const;
  bool IsResearchQueueIdle() const;
  /// While the university is upgraded, nothing can be researched in it.
  bool IsUniversityUpgraded() const;

  std::vector<ResearchCategoryData> GetCategoryData() const;
  std::vector<ResearchMainConfigCell*> GetRecommendResearches();

  /// Opens what there is to do with a group: start its next level, or follow the one that runs.
  void OpenGroup(int32_t groupId) const;
  /// Whether the order is on its way. `diamond` is what the player has agreed to pay.
  bool RequestResearchStart(int32_t researchGroupId, Lockable lockable, bool instant, int64_t diamond);
  /// Asks first.
  void CancelResearch(int32_t researchGroupId, Lockable lockable);
  void RequestResearchCancel(int32_t researchGroupId, Lockable lockable);
  /// Offers to end the running research for diamonds.
  void SpeedUp(Lockable lockable);
  void LoadResearchData();

  void OnRegister() override;

 private:
  bool IsBuildingsReached(const ResearchMainConfigCell& research) const;
  /// Adds those of a list, in its order, whose turn it is. Returns how many it has looked at.
  int Suggest(const std::vector<ResearchMainConfigCell*>& researches, size_t most,
              std::map<int32_t, bool>& isGroupOpen, std::vector<ResearchMainConfigCell*>& found);
  void OnDataChanged(const std::shared_ptr<ResearchDatabaseCell>& row);
  void OnStarted(bool result, const BaseServiceResponse& response);
  void OnJobEnded(const JobDeleteEvent& event);

  std::map<int32_t, bool> _researchDoneCache;  // learned ones stay learned
};
