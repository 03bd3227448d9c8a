// Lord levels, and the talents as levels of trees.
#include "data/config/lord.h"

#include "data/config/lookups.h"

// Finds lord levels by number, and describes the talents to LevelTrees: which levels there are,
// what each requires, and which tree a group belongs to. A number without a row gives an empty
// optional, which LevelTrees takes as a reason to skip.
LordLevelConfigCell* LordLevelConfig::FindByLevel(int32_t level) const {
  return First([level](const LordLevelConfigCell& row) { return row.LordLevel == level; });
}

std::unique_ptr<TopologyNodeData> LordTalentGroupConfigCell::CreateData() const {
  return std::make_unique<TopologyNodeData>(InternalId, Row, Tier);
}

std::vector<int32_t> LordTalentMainConfig::LevelIds() const {
  return InternalIds(Rows());
}

std::optional<LevelTrees::TreeLevel> LordTalentMainConfig::LevelOf(int32_t id) const {
  const LordTalentMainConfigCell* row = Find(id);
  if (!row) return std::nullopt;
  // The requirements are a view of the row's list, so the result must not outlive the row.
  return TreeLevel{row->GroupId, row->Level, row->ReqTalent};
}

std::optional<LevelTrees::TreeGroup> LordTalentMainConfig::GroupOf(int32_t id) const {
  const LordTalentGroupConfigCell* group = ConfigRefer::LordTalentGroupConfig().Find(id);
  if (!group) return std::nullopt;
  return TreeGroup{group->Tree, *group};
}
