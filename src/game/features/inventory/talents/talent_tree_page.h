// LordTalentTreePage: one talent tree, which scrolls to the side.
#pragma once

#include "framework/ui/base_component.h"
#include "game/ui/topology/topology_ui.h"

class LordTalentTreePage : public BaseComponent {
 public:
  using Self = LordTalentTreePage;
  static void Describe(WindowDescription<Self>& page);

  void SetUp(int32_t treeId);
  /// A page builds its cells only while it is shown. It moves the guide's target into the first column.
  void SetShown(bool isShown);
  void Release() override;

  TopologyUI& Tree() { return _tree; }

 private:
  void Focus2Node();

  Ref<engine::RectTransform> _container;
  Ref<engine::SceneObject> _cellContainer;
  TopologyUI _tree;
};
