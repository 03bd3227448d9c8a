// TopologyPage: one tree, which scrolls to the side.
#pragma once

#include "framework/ui/base_component.h"
#include "game/ui/topology/topology_ui.h"

class TopologyPage : public BaseComponent {
 public:
  using Self = TopologyPage;
  static void Describe(WindowDescription<Self>& page);

  void SetUp(TopologyTreeData* tree, const char* cellPrefab);
  /// A page builds its cells only while it is shown.
  void SetShown(bool isShown);
  /// Moves that node into the first column, if it is in the tree.
  void Focus(int32_t node);
  void Release() override;

  TopologyUI& Tree() { return _tree; }

 private:
  Ref<engine::RectTransform> _container;
  Ref<engine::SceneObject> _cellContainer;
  TopologyUI _tree;
};
