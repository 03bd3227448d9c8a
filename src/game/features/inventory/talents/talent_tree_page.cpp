// LordTalentTreePage.window holds the scroll view, whose content is as wide as the tree.
#include "game/features/inventory/talents/talent_tree_page.h"

#include "data/config/lord.h"
#include "game/base/module_refer.h"
#include "game/features/guidance/guide/guide_module.h"
#include "game/features/inventory/talents/lord_talent_module.h"
#include "game/features/inventory/talents/talent_cell.h"
#include "game/ui/kit.h"

// Connects one page of the talent window to the TopologyUI that draws its tree. SetUp hands over
// the container, the data and the cell prefab, and has to come before SetShown, which starts or
// stops the building of cells. Showing the page also moves it to the guide's target, if there is
// one.
REGISTER_PART(LordTalentTreePage);

void LordTalentTreePage::Describe(WindowDescription<Self>& page) {
  page.Plain();
  page.Bind(FIELD(_container), "p_talent_tree_container");
  page.Bind(FIELD(_cellContainer), "p_talent_cell_container").In("p_talent_tree_container");
}

void LordTalentTreePage::SetUp(int32_t treeId) {
  _tree.SetUpContainer(*_cellContainer);
  _tree.SetUpData(ModuleRefer::TalentModule().GetTreeData(treeId));
  _tree.SetupElement(LordTalentCell::Prefab);
  // Runs after SetUpData, as the width is that of the tree just given.
  _container->SetSizeDelta({static_cast<float>(_tree.GetWidth()), 0});
}

void LordTalentTreePage::SetShown(bool isShown) {
  Object().SetActive(isShown);
  if (isShown) {
    _tree.Create();
    Focus2Node();
  } else {
    _tree.StopCreation();
  }
}

void LordTalentTreePage::Focus2Node() {
  const std::string& target = ModuleRefer::GuideModule().TargetType;
  if (target.empty() || _tree.GetData() == nullptr) {
    return;
  }
  if (const auto* node = _tree.GetData()->GetNode(ConfigRefer::LordTalentGroupConfig().s2i(target))) {
    // Depth 1 is the first column and needs no shift. At depth 3 with columns 200 wide, (1 - 3) *
    // 200 = -400 moves the content left by two columns.
    const auto x = static_cast<float>((1 - node->Depth) * _tree.GetColumnWidth());
    _container->SetAnchoredPosition({x, _container->AnchoredPosition().y});
  }
}

void LordTalentTreePage::Release() {
  _tree.Release();
  BaseComponent::Release();
}
