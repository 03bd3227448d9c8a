// From levels and their requirements to nodes, edges and roots.
#include "data/config/level_trees.h"

#include <algorithm>
#include <utility>

// Builds graphs from level rows: a group becomes a node, and a requirement on another group's
// level becomes an edge. CreateTreeData feeds each level to AddLevel, which files it under its
// group, links the parents and then decides on the root. Trees and nodes are made on demand by the
// getters.
TopologyTreeData* LevelTrees::GetTreeDataByPosition(int32_t position) {
  // Entries of a std::map stay in place, so this pointer holds while other trees are added.
  TopologyTreeData& tree = _treeDatas[position];
  tree.TreeIndex = position;
  return &tree;
}

TopologyTreeData* LevelTrees::GetTreeDataByGroupId(int32_t i_group) {
  const auto group = GroupOf(i_group);
  return group ? GetTreeDataByPosition(group->position) : nullptr;
}

TopologyNodeData* LevelTrees::GetNode(int32_t group) {
  const auto found = GroupOf(group);
  if (!found) return nullptr;
  TopologyTreeData* tree = GetTreeDataByPosition(found->position);
  TopologyNodeData* node = tree->GetNode(group);
  return node ? node : tree->AddNode(found->row.CreateData());
}

void LevelTrees::CreateTreeData() {
  if (std::exchange(_areTreesBuilt, true)) return;
  for (const int32_t id : LevelIds()) AddLevel(id);
}

void LevelTrees::AddLevel(int32_t id) {
  // Dereferenced unchecked: each number from LevelIds must be known to LevelOf.
  const TreeLevel level = *LevelOf(id);
  TopologyTreeData* tree = GetTreeDataByGroupId(level.group);
  if (!tree) return;
  std::vector<int32_t>& levels = tree->GetChildren(level.group);
  // Keeps the list ascending while it grows: 2 goes between 1 and 3. Equal levels stay in the
  // file's order.
  levels.insert(std::ranges::upper_bound(levels, id, [this](int32_t a, int32_t b) { return SortFunc(a, b); }),
                id);

  TopologyNodeData* node = GetNode(level.group);
  // Has to come before the root test, which looks at the parents.
  AddParents(*node, level);
  // A root stays one, even when a later level gives it a parent.
  if (node->Parents().empty() && std::ranges::count(tree->Roots(), node) == 0) tree->AddRoot(node);
}

void LevelTrees::AddParents(TopologyNodeData& node, const TreeLevel& level) {
  for (const int32_t id : level.required) {
    const auto required = LevelOf(id);
    // A requirement within the same group is no edge, or the node would be its own parent.
    if (!required || required->group == level.group) continue;
    // Makes the parent's node if its own levels come later in the file.
    if (TopologyNodeData* parent = GetNode(required->group)) {
      parent->AddChild(&node);
      node.SetParent(parent);
    }
  }
}
