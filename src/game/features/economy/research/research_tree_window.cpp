// ResearchMediator: one research tree.
#include "data/config/research.h"
#include "game/base/city_events.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/economy/research/parameters.h"
#include "game/ui/kit.h"
#include "game/ui/topology/topology_page.h"

class ResearchMediator : public Window<std::optional<ResearchTreeParameter>> {
 public:
  using Self = ResearchMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const ResearchTreeParameter& given) override;
  void OnClose() override { _tree->Release(); }

  Ref<engine::Text> _title;
  Ref<TopologyPage> _tree;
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
  _tree->SetUp(ConfigRefer::ResearchMainConfig().GetTreeDataByPosition(given.TreeId),
               PrefabPathConstant::CHILD_TECH);
  _tree->SetShown(true);
  Listen().Event<ResearchEvent>(ResearchEvent::RESEARCH_CHANGED, [this](const ResearchEvent& event) {
    _tree->Tree().Refresh(event.ResearchGroupId);
  });
}
