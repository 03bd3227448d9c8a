// ResearchMediator: one research tree.
#include "data/config/research.h"
#include "game/base/city_events.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/economy/research/parameters.h"
#include "game/features/guidance/guide/guide_module.h"
#include "game/ui/kit.h"
#include "game/ui/topology/topology_page.h"

// Shows one research tree under a given title. OnOpen sets the title, draws the tree through
// SwitchTree and then listens for research changes, passing on the id of the changed group. The
// two group handlers take no id and refresh the whole tree instead. The last tree drawn is
// remembered, so that UpdateUI can set it up again.
class ResearchMediator : public Window<std::optional<ResearchTreeParameter>> {
 public:
  using Self = ResearchMediator;
  static void Describe(WindowDescription<Self>& window);

  /// Draws another tree, with the column in front that the running guide leads to.
  void SwitchTree(int32_t treeId);
  void UpdateUI() { SwitchTree(_treeId); }
  // All nodes and lines anew, whichever group has changed.
  void OnGroupChange() { _tree->Tree().Refresh(); }
  void OnTalentGroupChange() { _tree->Tree().Refresh(); }

 private:
  void OnOpen(const ResearchTreeParameter& given) override;
  void OnClose() override { _tree->Release(); }

  Ref<engine::Text> _title;
  Ref<TopologyPage> _tree;
  int32_t _treeId = 0;
};
REGISTER_WINDOW(ResearchMediator);

void ResearchMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("").Title(BIND(_title, "p_full_screen_title_text")).Sample([] {
    return ResearchTreeParameter{.Title = "ECONOMY"};
  });
  window.Part(BIND(_tree, "p_tree")).Grow();
}

void ResearchMediator::OnOpen(const ResearchTreeParameter& given) {
  _title->SetText(given.Title);
  SwitchTree(given.TreeId);
  Listen().Event<ResearchEvent>(ResearchEvent::RESEARCH_CHANGED, [this](const ResearchEvent& event) {
    _tree->Tree().Refresh(event.ResearchGroupId);
  });
}

void ResearchMediator::SwitchTree(int32_t treeId) {
  auto& trees = ConfigRefer::ResearchMainConfig();
  // Kept for UpdateUI, which passes it straight back in.
  _treeId = treeId;
  _tree->SetUp(trees.GetTreeDataByPosition(treeId), PrefabPathConstant::CHILD_TECH);
  _tree->SetShown(true);
  // Focus comes after SetUp because the page must hold the new tree before a group in it can be
  // brought into view.
  _tree->Focus(trees.GetResearchGroupId(ModuleRefer::GuideModule().TargetType));
}
