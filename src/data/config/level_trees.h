// LevelTrees: the graphs of research and of talents. Each row is one level of a group, each group one node.
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <span>
#include <vector>

#include "data/topology_data.h"

/// A base of tables, which tell it their levels and groups.
class LevelTrees : public ITopologyTreeDataProvider {
 public:
  /// Builds all trees, once. Nodes and trees that were asked for earlier become part of them.
  void CreateTreeData() final;
  /// Made, empty, when there is none yet.
  TopologyTreeData* GetTreeDataByPosition(int32_t position) final;
  /// Made when there is none yet; null for a group without a row.
  TopologyNodeData* GetNode(int32_t group) final;
  TopologyTreeData* GetTreeDataByGroupId(int32_t i_group);

 protected:
  struct TreeLevel {
    int32_t group;
    int32_t level;
    std::span<const int32_t> required;  // other levels
  };
  struct TreeGroup {
    int32_t position;  // of its tree
    const ITopologyNodeDataProvider& row;
  };

  /// In the file's order.
  virtual std::vector<int32_t> LevelIds() const = 0;
  virtual std::optional<TreeLevel> LevelOf(int32_t id) const = 0;
  virtual std::optional<TreeGroup> GroupOf(int32_t id) const = 0;

 private:
  /// Whether level `a` comes before level `b` in their group's list.
  bool SortFunc(int32_t a, int32_t b) const { return LevelOf(a)->level < LevelOf(b)->level; }
  void AddLevel(int32_t id);
  void AddParents(TopologyNodeData& node, const TreeLevel& level);

  std::map<int32_t, TopologyTreeData> _treeDatas;
  bool _areTreesBuilt = false;
};
