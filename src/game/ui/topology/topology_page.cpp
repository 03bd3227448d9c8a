// TopologyPage.window holds the scroll view, whose content is as wide as the tree.
#include "game/ui/topology/topology_page.h"

#include "data/topology_data.h"
#include "framework/ui/window_description.h"

REGISTER_PART(TopologyPage);

void TopologyPage::Describe(WindowDescription<Self>& page) {
  page.Bind(FIELD(_container), "p_tree_container");
  page.Bind(FIELD(_cellContainer), "p_cell_container");
}

void TopologyPage::SetUp(TopologyTreeData* tree, const char* cellPrefab) {
  _tree.SetUpContainer(*_cellContainer);
  _tree.SetUpData(tree);
  _tree.SetupElement(cellPrefab);
  _container->SetSizeDelta({static_cast<float>(_tree.GetWidth()), 0});
}

void TopologyPage::SetShown(bool isShown) {
  Object().SetActive(isShown);
  if (isShown) {
    _tree.Create();
  } else {
    _tree.StopCreation();
  }
}

void TopologyPage::Focus(int32_t node) {
  if (const auto* found = _tree.GetData() ? _tree.GetData()->GetNode(node) : nullptr) {
    const auto x = static_cast<float>((1 - found->Depth) * _tree.GetColumnWidth());
    _container->SetAnchoredPosition({x, _container->AnchoredPosition().y});
  }
}

void TopologyPage::Release() {
  _tree.Release();
  BaseComponent::Release();
}
