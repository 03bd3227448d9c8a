#include "data/config/lord.h"

LordLevelConfigCell* LordLevelConfig::FindByLevel(int32_t level) const {
  return First([level](const LordLevelConfigCell& row) { return row.LordLevel == level; });
}

std::unique_ptr<TopologyNodeData> LordTalentGroupConfigCell::CreateData() const {
  return std::make_unique<TopologyNodeData>(InternalId, Row, Tier);
}

TopologyTreeData* LordTalentMainConfig::GetTreeDataByPosition(int32_t position) {
  std::unique_ptr<TopologyTreeData>& tree = _treeDatas[position];
  if (!tree) {
    tree = std::make_unique<TopologyTreeData>();
    tree->TreeIndex = position;
  }
  return tree.get();
}

TopologyNodeData* LordTalentMainConfig::GetNode(int32_t groupId) {
  const LordTalentGroupConfigCell* group = ConfigRefer::LordTalentGroupConfig().Find(groupId);
  if (!group) return nullptr;
  TopologyTreeData* tree = GetTreeDataByPosition(group->Tree);
  TopologyNodeData* node = tree->GetNode(groupId);
  return node ? node : tree->AddNode(group->CreateData());
}

void LordTalentMainConfig::CreateTreeData() {
  if (_areTreesBuilt) return;
  _areTreesBuilt = true;
  for (const LordTalentMainConfigCell* talent : Rows()) {
    const LordTalentGroupConfigCell* group = ConfigRefer::LordTalentGroupConfig().Find(talent->GroupId);
    if (!group) continue;
    TopologyTreeData* tree = GetTreeDataByPosition(group->Tree);
    std::vector<int32_t>& levels = tree->GetChildren(talent->GroupId);
    levels.push_back(talent->InternalId);
    std::ranges::stable_sort(levels, {}, [this](int32_t id) { return Find(id)->Level; });

    TopologyNodeData* node = GetNode(talent->GroupId);
    for (const int32_t id : talent->ReqTalent) {
      const LordTalentMainConfigCell* required = Find(id);
      if (!required || required->GroupId == talent->GroupId) continue;
      TopologyNodeData* parent = GetNode(required->GroupId);
      if (!parent) continue;
      parent->AddChild(node);
      node->SetParent(parent);
    }
    if (node->Parents().empty() && std::ranges::find(tree->Roots(), node) == tree->Roots().end()) tree->AddRoot(node);
  }
}
