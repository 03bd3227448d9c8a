// TalentTreeData: a tree of talent groups whose branches keep an order of their own. The trees on the screen
// are TopologyTreeData.
#pragma once

#include <algorithm>
#include <cstdint>
#include <functional>
#include <utility>
#include <vector>

struct TalentTreeData {
  /// It owns neither its parents nor its children.
  class TreeNode {
   public:
    int32_t Id = 0;
    int32_t Depth = 0;
    /// Whether the first child comes before the second.
    std::function<bool(const TreeNode*, const TreeNode*)> OnSortFunc;

    void SetParent(TreeNode& parent) { AddOnce(_parents, parent); }
    void AddChild(TreeNode& child) { _isUnsorted |= AddOnce(_children, child); }

    const std::vector<TreeNode*>& Parents() const { return _parents; }
    size_t ChildrenCount() const { return _children.size(); }
    /// Null past the end.
    TreeNode* GetChild(size_t index) const { return index < _children.size() ? _children[index] : nullptr; }
    /// The child's place among the children; -1 for any other node.
    int32_t GetRowIndex(const TreeNode& child) const {
      const auto found = std::ranges::find(_children, &child);
      return found == _children.end() ? -1 : static_cast<int32_t>(found - _children.begin());
    }

    /// Only if there is a comparison, and a child has come since the last time.
    void Sort() {
      if (OnSortFunc && std::exchange(_isUnsorted, false)) {
        std::ranges::stable_sort(_children, OnSortFunc);
      }
    }

   private:
    static bool AddOnce(std::vector<TreeNode*>& nodes, TreeNode& node) {
      const bool isNew = std::ranges::find(nodes, &node) == nodes.end();
      if (isNew) {
        nodes.push_back(&node);
      }
      return isNew;
    }

    std::vector<TreeNode*> _parents;
    std::vector<TreeNode*> _children;
    bool _isUnsorted = false;
  };

  int32_t TreeIndex = 0;
  std::vector<TreeNode*> Roots;
};
