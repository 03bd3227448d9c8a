// Building and reading of node trees.
#include "data/topology_data.h"

#include <algorithm>

#include "framework/core/n_logger.h"

namespace {

// Links nodes into trees and looks them up. The tree owns its nodes through _totalNodes; parents,
// children and roots are bare pointers, valid while the owning tree lives. Lists take a pointer
// once, and AddChild marks the order stale until Sort is called.
template <class T>
bool AddOnce(std::vector<T*>& list, T* item) {
  if (std::ranges::find(list, item) != list.end()) {
    return false;
  }
  list.push_back(item);
  return true;
}

}  // namespace

TopologyNodeData* TopologyNodeData::GetChild(int32_t index) const {
  return index >= 0 && index < ChildrenCount() ? _children[static_cast<size_t>(index)] : nullptr;
}

// Adds to the parents rather than replacing one, and leaves the parent's children alone: AddChild
// makes the other half of the link.
void TopologyNodeData::SetParent(TopologyNodeData* node) {
  AddOnce(_parents, node);
}

void TopologyNodeData::AddChild(TopologyNodeData* node) {
  _isUnsorted |= AddOnce(_children, node);
}

void TopologyNodeData::Sort() {
  if (_isUnsorted) {
    std::ranges::stable_sort(_children, {}, &TopologyNodeData::Row);
    _isUnsorted = false;
  }
}

TopologyNodeData* TopologyTreeData::GetNode(int32_t id) const {
  const auto node = _totalNodes.find(id);
  return node == _totalNodes.end() ? nullptr : node->second.get();
}

// When the id is taken, the stored node stays, so callers must go on with the returned pointer.
TopologyNodeData* TopologyTreeData::AddNode(std::unique_ptr<TopologyNodeData> node) {
  const int32_t id = node->Id;
  return _totalNodes.try_emplace(id, std::move(node)).first->second.get();
}

void TopologyTreeData::AddRoot(TopologyNodeData* node) {
  NLogger::Assert(AddOnce(_roots, node), "add root same");
}

int32_t TopologyTreeData::GetMaxDepth() const {
  int32_t depth = 0;
  for (const auto& [id, node] : _totalNodes) {
    depth = std::max(depth, node->Depth);
  }
  return depth;
}
