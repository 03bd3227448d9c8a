// TopologyPage.window holds the scroll view, whose content is as wide as the tree. A tree that is narrower
// than the view stands in its middle.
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
  // The tree has room for lines behind its last column, where there are none.
  const auto width = static_cast<float>(_tree.GetWidth() - _tree.GetColumnWidth() / 2);
  const float left = _container->AnchoredPosition().x - _container->SizeDelta().x / 2;
  _container->SetSizeDelta({width, 0});
  _container->SetAnchoredPosition({left + width / 2, _container->AnchoredPosition().y});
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
    const auto left = static_cast<float>((1 - found->Depth) * _tree.GetColumnWidth());
    _container->SetAnchoredPosition({left + _container->SizeDelta().x / 2, _container->AnchoredPosition().y});
  }
}

void TopologyPage::Release() {
  _tree.Release();
  BaseComponent::Release();
}
