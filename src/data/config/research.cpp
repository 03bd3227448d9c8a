// Costs and rewards of research levels, their lists, and the levels of their trees.
#include "data/config/research.h"

#include "data/config/buildings.h"
#include "data/config/lookups.h"

namespace {

// Works out what a research level requires and brings, and arranges the levels for lists and
// trees. A research reaches its tree through its group, and either link may be absent, so callers
// handle a null tree. The sorted lists and the map by building type are built on first request and
// kept in the table, which is why const methods fill them.
const ResearchTreeConfigCell* TreeOf(const ResearchMainConfigCell& research) {
  const ResearchGroupConfigCell* group = research.Group2Cell();
  return group ? group->Tree2Cell() : nullptr;
}

}  // namespace

std::unique_ptr<TopologyNodeData> ResearchGroupConfigCell::CreateData() const {
  return std::make_unique<TopologyNodeData>(InternalId, Row, Tier);
}

// Research asks for no items. The empty map is static because a reference is returned, and it must
// outlive the call; RequireShopItems hands out the same one.
const OrderedMap<int32_t, int32_t>& ResearchMainConfigCell::RequireItems() const {
  static const OrderedMap<int32_t, int32_t> none;
  return none;
}

const OrderedMap<int32_t, int32_t>& ResearchMainConfigCell::RequireShopItems() const {
  return RequireItems();
}

// BattlePower is a running total, so the gain is the difference from the preceding research: 500
// after 380 brings 120.
int32_t ResearchMainConfigCell::BattlePowerReward() const {
  return BattlePower - ColumnOr(PreResearchCell(), &ResearchMainConfigCell::BattlePower);
}

int32_t ResearchMainConfigCell::EconomicPowerReward() const {
  return EconomicPower - ColumnOr(PreResearchCell(), &ResearchMainConfigCell::EconomicPower);
}

// The first required building of the given type decides; 0 means that none is required.
int32_t ResearchMainConfigCell::GetRequireLevel(int32_t buildingType) const {
  for (const int32_t id : BuildingReq) {
    const BuildingsConfigCell* building = ConfigRefer::BuildingsConfig().Find(id);
    if (building && building->Type == buildingType) return building->Level;
  }
  return 0;
}

std::vector<int32_t> ResearchMainConfig::LevelIds() const {
  return InternalIds(Rows());
}

std::optional<LevelTrees::TreeLevel> ResearchMainConfig::LevelOf(int32_t id) const {
  const ResearchMainConfigCell* row = Find(id);
  if (!row) return std::nullopt;
  return TreeLevel{row->Group, row->Level, row->ResearchReq};
}

// A group whose tree cannot be found counts as no group, since the position comes from the tree.
std::optional<LevelTrees::TreeGroup> ResearchMainConfig::GroupOf(int32_t id) const {
  const ResearchGroupConfigCell* group = ConfigRefer::ResearchGroupConfig().Find(id);
  const ResearchTreeConfigCell* tree = group ? group->Tree2Cell() : nullptr;
  if (!tree) return std::nullopt;
  return TreeGroup{tree->Position, *group};
}

std::vector<ResearchMainConfigCell*> ResearchMainConfig::Sorted(bool isBattle) const {
  const auto isWanted = [isBattle](const Row& research) {
    const ResearchTreeConfigCell* tree = TreeOf(research);
    // Comparing with isBattle lets one test serve both lists and puts each research in exactly one
    // of them. A research without a tree falls among the others.
    return (tree && tree->Id == BATTLE_TYPE) == isBattle;
  };
  return SortedBy(All(isWanted), &Row::Priority);
}

const std::vector<ResearchMainConfigCell*>& ResearchMainConfig::SortedBattleDataArray() const {
  if (!_sortedBattleDataArray) _sortedBattleDataArray = Sorted(true);
  return *_sortedBattleDataArray;
}

const std::vector<ResearchMainConfigCell*>& ResearchMainConfig::SortedOtherDataArray() const {
  if (!_sortedOtherDataArray) _sortedOtherDataArray = Sorted(false);
  return *_sortedOtherDataArray;
}

const std::vector<ResearchMainConfigCell*>* ResearchMainConfig::GetByBuildingType(
    int32_t buildingType) const {
  // Filled once for all types. A research that requires two buildings of the same type is entered
  // twice under it.
  if (_buildingTypeResearchMap.empty()) {
    for (ResearchMainConfigCell* research : Rows())
      for (const int32_t id : research->BuildingReq)
        if (const BuildingsConfigCell* building = ConfigRefer::BuildingsConfig().Find(id))
          _buildingTypeResearchMap[building->Type].push_back(research);
  }
  return _buildingTypeResearchMap.Find(buildingType);
}

// Gives -1 for an empty name, an unknown research or a missing tree.
int32_t ResearchMainConfig::GetResearchTreePosition(const std::string& s_research) const {
  const Row* research = s_research.empty() ? nullptr : Find(s_research);
  return ColumnOr(research ? TreeOf(*research) : nullptr, &ResearchTreeConfigCell::Position, -1);
}

int32_t ResearchMainConfig::GetResearchGroupId(const std::string& s_research) const {
  return ColumnOr(Find(s_research), &Row::Group, -1);
}

ResearchMainConfigCell* ResearchMainConfig::GetFirstByGroup(int32_t i_group) const {
  return First([i_group](const ResearchMainConfigCell& row) { return row.Group == i_group; });
}
