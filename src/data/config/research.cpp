#include "data/config/research.h"

#include <cmath>

#include "data/config/buildings.h"
#include "game/base/module_refer.h"
#include "game/features/benefit/benefit_module.h"
#include "game/features/research/research_module.h"

std::unique_ptr<TopologyNodeData> ResearchGroupConfigCell::CreateData() const {
  return std::make_unique<TopologyNodeData>(InternalId, Row, Tier);
}

const OrderedMap<int32_t, int32_t>& ResearchMainConfigCell::RequireItems() const {
  static const OrderedMap<int32_t, int32_t> none;
  return none;
}

const OrderedMap<int32_t, int32_t>& ResearchMainConfigCell::RequireShopItems() const { return RequireItems(); }

OrderedMap<int32_t, int64_t> ResearchMainConfigCell::FixedResourceCost() const {
  OrderedMap<int32_t, int64_t> costs;
  for (const auto& [resource, amount] : ResourceCost)
    costs[resource] = static_cast<int64_t>(std::ceil(
        ModuleRefer::BenefitModule().GetValue("calc_research_resource_cost", static_cast<double>(amount))));
  return costs;
}

ResearchMainConfigCell* ResearchMainConfigCell::PreResearchCell() const {
  const int32_t learnt = static_cast<int32_t>(ModuleRefer::ResearchModule().GetCurrentResearchId(Group));
  return learnt < 1 ? nullptr : ConfigRefer::ResearchMainConfig().Find(learnt);
}

int32_t ResearchMainConfigCell::BattlePowerReward() const {
  const ResearchMainConfigCell* before = PreResearchCell();
  return before ? BattlePower - before->BattlePower : BattlePower;
}

int32_t ResearchMainConfigCell::EconomicPowerReward() const {
  const ResearchMainConfigCell* before = PreResearchCell();
  return before ? EconomicPower - before->EconomicPower : EconomicPower;
}

int32_t ResearchMainConfigCell::GetRequireLevel(int32_t buildingType) const {
  for (const int32_t id : BuildingReq) {
    const BuildingsConfigCell* building = ConfigRefer::BuildingsConfig().Find(id);
    if (building && building->Type == buildingType) return building->Level;
  }
  return 0;
}

TopologyTreeData* ResearchMainConfig::GetTreeDataByPosition(int32_t position) {
  std::unique_ptr<TopologyTreeData>& tree = _treeDatas[position];
  if (!tree) {
    tree = std::make_unique<TopologyTreeData>();
    tree->TreeIndex = position;
  }
  return tree.get();
}

TopologyTreeData* ResearchMainConfig::GetTreeDataByGroupId(int32_t i_group) {
  const ResearchGroupConfigCell* group = ConfigRefer::ResearchGroupConfig().Find(i_group);
  const ResearchTreeConfigCell* tree = group ? group->Tree2Cell() : nullptr;
  return tree ? GetTreeDataByPosition(tree->Position) : nullptr;
}

TopologyNodeData* ResearchMainConfig::GetNode(int32_t group) {
  TopologyTreeData* tree = GetTreeDataByGroupId(group);
  if (!tree) return nullptr;
  TopologyNodeData* node = tree->GetNode(group);
  return node ? node : tree->AddNode(ConfigRefer::ResearchGroupConfig().Find(group)->CreateData());
}

bool ResearchMainConfig::SortFunc(int32_t a, int32_t b) const { return Find(a)->Level < Find(b)->Level; }

void ResearchMainConfig::CreateTreeData() {
  if (_areTreesBuilt) return;
  _areTreesBuilt = true;
  for (const ResearchMainConfigCell* research : Rows()) {
    TopologyTreeData* tree = GetTreeDataByGroupId(research->Group);
    if (!tree) continue;
    std::vector<int32_t>& levels = tree->GetChildren(research->Group);
    levels.push_back(research->InternalId);
    std::ranges::stable_sort(levels, [this](int32_t a, int32_t b) { return SortFunc(a, b); });

    TopologyNodeData* node = GetNode(research->Group);
    for (const int32_t id : research->ResearchReq) {
      const ResearchMainConfigCell* required = Find(id);
      if (!required || required->Group == research->Group) continue;
      TopologyNodeData* parent = GetNode(required->Group);
      if (!parent) continue;
      parent->AddChild(node);
      node->SetParent(parent);
    }
    if (node->Parents().empty() && std::ranges::find(tree->Roots(), node) == tree->Roots().end()) tree->AddRoot(node);
  }
}

std::vector<ResearchMainConfigCell*> ResearchMainConfig::Sorted(bool isBattle) const {
  auto rows = All([isBattle](const ResearchMainConfigCell& row) {
    const ResearchGroupConfigCell* group = row.Group2Cell();
    const ResearchTreeConfigCell* tree = group ? group->Tree2Cell() : nullptr;
    return (tree && tree->Id == BATTLE_TYPE) == isBattle;
  });
  std::ranges::stable_sort(rows, {}, &ResearchMainConfigCell::Priority);
  return rows;
}

const std::vector<ResearchMainConfigCell*>& ResearchMainConfig::SortedBattleDataArray() const {
  if (!_sortedBattleDataArray) _sortedBattleDataArray = Sorted(true);
  return *_sortedBattleDataArray;
}

const std::vector<ResearchMainConfigCell*>& ResearchMainConfig::SortedOtherDataArray() const {
  if (!_sortedOtherDataArray) _sortedOtherDataArray = Sorted(false);
  return *_sortedOtherDataArray;
}

const std::vector<ResearchMainConfigCell*>* ResearchMainConfig::GetByBuildingType(int32_t buildingType) const {
  if (_buildingTypeResearchMap.empty()) {
    for (ResearchMainConfigCell* research : Rows())
      for (const int32_t id : research->BuildingReq)
        if (const BuildingsConfigCell* building = ConfigRefer::BuildingsConfig().Find(id))
          _buildingTypeResearchMap[building->Type].push_back(research);
  }
  const auto found = _buildingTypeResearchMap.find(buildingType);
  return found == _buildingTypeResearchMap.end() ? nullptr : &found->second;
}

int32_t ResearchMainConfig::GetResearchTreePosition(const std::string& s_research) const {
  const ResearchMainConfigCell* research = s_research.empty() ? nullptr : Find(s_research);
  const ResearchGroupConfigCell* group = research ? research->Group2Cell() : nullptr;
  const ResearchTreeConfigCell* tree = group ? group->Tree2Cell() : nullptr;
  return tree ? tree->Position : -1;
}

int32_t ResearchMainConfig::GetResearchGroupId(const std::string& s_research) const {
  const ResearchMainConfigCell* research = Find(s_research);
  return research ? research->Group : -1;
}

ResearchMainConfigCell* ResearchMainConfig::GetFirstByGroup(int32_t i_group) const {
  return First([i_group](const ResearchMainConfigCell& row) { return row.Group == i_group; });
}
