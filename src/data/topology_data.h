// Trees of nodes in columns and rows, as research and talents have them: what topology_ui.h draws. Tables
// build them.
#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <vector>

/// A node. It may have several parents, also in other trees of the same table.
class TopologyNodeData {
 public:
  TopologyNodeData() = default;
  TopologyNodeData(int32_t id, int32_t row, int32_t depth) : Id(id), Row(row), Depth(depth) {}

  int32_t Id = 0;
  int32_t Row = 0;    // 1, 2 or 3 from the top
  int32_t Depth = 0;  // the column

  const std::vector<TopologyNodeData*>& Parents() const { return _parents; }
  const std::vector<TopologyNodeData*>& Children() const { return _children; }
  int32_t ChildrenCount() const { return static_cast<int32_t>(_children.size()); }
  TopologyNodeData* GetChild(int32_t index) const;
  void SetParent(TopologyNodeData* node);
  void AddChild(TopologyNodeData* node);
  /// Puts the children in the order of their rows.
  void Sort();

 private:
  std::vector<TopologyNodeData*> _parents;
  std::vector<TopologyNodeData*> _children;
  bool _isUnsorted = false;
};

/// A tree, which owns its nodes.
class TopologyTreeData {
 public:
  int32_t TreeIndex = 0;

  const std::map<int32_t, std::unique_ptr<TopologyNodeData>>& TotalNodes() const { return _totalNodes; }
  const std::vector<TopologyNodeData*>& Roots() const { return _roots; }
  TopologyNodeData* GetNode(int32_t id) const;
  /// Adds a node unless its id is there already; returns the node that the tree has under that id.
  TopologyNodeData* AddNode(std::unique_ptr<TopologyNodeData> node);
  void AddRoot(TopologyNodeData* node);
  /// The entries of a node in its table, such as the levels of a research group; the table fills this list.
  std::vector<int32_t>& GetChildren(int32_t groupId) { return _group2Children[groupId]; }
  int32_t GetMaxDepth() const;
  /// A place for a breakpoint; it prints nothing.
  void Print() const {}

 private:
  std::map<int32_t, std::unique_ptr<TopologyNodeData>> _totalNodes;
  std::map<int32_t, std::vector<int32_t>> _group2Children;
  std::vector<TopologyNodeData*> _roots;
};

/// A table whose rows form trees.
class ITopologyTreeDataProvider {
 public:
  virtual ~ITopologyTreeDataProvider() = default;
  virtual void CreateTreeData() = 0;
  virtual TopologyTreeData* GetTreeDataByPosition(int32_t position) = 0;
  virtual TopologyNodeData* GetNode(int32_t id) = 0;
};

/// A table row that a node stands for.
class ITopologyNodeDataProvider {
 public:
  virtual ~ITopologyNodeDataProvider() = default;
  virtual std::unique_ptr<TopologyNodeData> CreateData() const = 0;
};
