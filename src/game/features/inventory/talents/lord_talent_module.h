// LordTalentModule: the lord's talents. A group is one node of a talent tree, and a talent is one level of a
// group. The player keeps two schemes of learned talents; every query reads the one in force.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"
#include "game/ui/whereabouts.h"

class Json;
class LordTalentActiveConfigCell;
class LordTalentMainConfigCell;
class TopologyTreeData;
class UserTalentDatabaseCell;

class LordTalentModule : public BaseModule {
 public:
  void OnRegister() override;

  /// Raises "talentDataReady": at once if the talents have been fetched before.
  void FetchData(Lockable lockable);
  /// Opens the trees when the talents are there, if the player is still where he is now: a certain one, or
  /// that with more points.
  void OpenTalent(Lockable lockable, int32_t treeId = 0);

  // The trees.
  TopologyTreeData* GetTreeData(int32_t treeId) const;
  TopologyTreeData* GetTreeDataByGroupdId(int32_t groupId) const;
  int32_t GetTreeId(int32_t groupId) const;
  int32_t GetRowIndex(int32_t groupId) const;
  std::vector<int32_t> GetChildren(int32_t groupId) const;
  std::vector<int32_t> GetParents(int32_t groupId) const;
  bool IsParent(int32_t childId, int32_t groupId) const;

  // Levels and points.
  int32_t SchemeInForce() const;
  int32_t UnspentPoints() const;
  /// The row of the group's highest learned talent; null when none is learned.
  std::shared_ptr<UserTalentDatabaseCell> GetDataBaseCell(int32_t groupId) const;
  int32_t GetTalenLevel(int32_t groupId) const;
  int32_t GetTalenLevelByTalentId(int32_t mainId) const;
  /// Compares two talents by their levels.
  int32_t CompareSub(int32_t a, int32_t b) const {
    return GetTalenLevelByTalentId(a) - GetTalenLevelByTalentId(b);
  }
  bool IsLearn(int32_t groupId) const { return GetTalenLevel(groupId) > 0; }
  int32_t GetMaxLevel(int32_t groupId) const { return static_cast<int32_t>(LevelsOf(groupId).size()); }
  bool IsMaxLevel(int32_t groupId) const { return GetTalenLevel(groupId) == GetMaxLevel(groupId); }
  /// The points spent in a tree.
  int32_t GetTalentPoint(int32_t treeId) const;
  /// Whether anything is learned, in whichever tree.
  bool IsCanReset() const;

  // Locks. One learned requirement opens a group.
  bool IsLock(int32_t groupId) const;
  /// Whether the way from that parent is closed.
  bool IsLock(int32_t groupId, int32_t parentGroupId) const;
  /// Whether the way is open and both of its ends are learned.
  bool IsThrough(int32_t groupId, int32_t parentGroupId) const;
  std::vector<int32_t> GetRequires(int32_t groupId) const;
  /// Passive, as against a skill that the player uses.
  bool IsPassTalent(int32_t groupId) const;

  // Texts and pictures.
  std::string GetTalentName(int32_t groupId) const;
  std::string GetTalentImage(int32_t groupId) const;
  std::string GetTalentDesc(int32_t groupId) const;
  std::string GetTierDesc(int32_t groupId) const;
  std::string GetLevelDesc(int32_t groupId) const;

  int32_t GetBenefitId(int32_t groupId) const;
  double GetBenefitValue(int32_t groupId) const;
  double GetNextBenefitValue(int32_t groupId) const;

  // Skills.
  /// The learned ones come first.
  std::vector<int32_t> GetTotalActiveTalents() const;
  /// Below 0 when the first skill comes first: by Priority, but an unlearned one before a learned one.
  int32_t CompareActive(const LordTalentActiveConfigCell& cellA,
                        const LordTalentActiveConfigCell& cellB) const;
  int32_t GetTalentGroupId(int32_t talentId) const;
  int64_t GetJobId(int32_t talentId) const;
  /// When the cool-down ends.
  int64_t GetActiveTime(int32_t talentId) const;
  /// Whether the effect is running.
  bool IsHadDurationTime(int32_t talentId) const;
  /// Seconds of the running effect, else of the cool-down.
  int64_t GetRemainTime(int32_t talentId) const;

  // Requests.
  void Upgrade(int32_t groupId, Lockable lockable);
  /// Learns these talents, an array of their ids, in that order.
  void Upgrade(const Json& talents, Lockable lockable);
  /// As many levels as the unspent points allow.
  void UpgradeToMaxLevel(int32_t groupId, Lockable lockable);
  SentRequest ActiveSkill(int32_t talentId, Lockable lockable);
  SentRequest ChangeGroup(int32_t scheme, Lockable lockable);

 private:
  /// The group's talents, lowest first.
  static std::span<const int32_t> LevelsOf(int32_t groupId);
  static const LordTalentMainConfigCell* FirstTalentOf(int32_t groupId);
  bool IsTalentLearned(int32_t talentId) const;
  /// The talents above the group's current one.
  std::span<const int32_t> LevelsAhead(int32_t groupId) const;
  void LearnLevels(int32_t groupId, int32_t count, Lockable lockable);

  void OnFecthData();
  void TellDataReady();
  void TellChanged(int32_t talentId) const;
  void OnActiveSkill(const BaseServiceResponse& response);

  bool _dataIsReady = false;
  int32_t _scheme = 0;                // in force when it was last looked at
  std::optional<int32_t> _treeId;     // to be opened when the data is ready
  std::optional<Whereabouts> _asked;  // where that tree was asked for
};
