// CityBuffUIMediator: the buffs of the city, and a page for those that are started together.
#include "data/config/city_buff.h"
#include "framework/ui/ui_manager.h"
#include "game/base/module_refer.h"
#include "game/features/buildings/buffs/buff_status.h"
#include "game/features/buildings/buffs/custom_buff_panel.h"
#include "game/features/buildings/buffs/parameters.h"
#include "game/features/guidance/guide/guide_module.h"

class CityBuffNormalCell : public ListCell<CityBuffGroupConfigCell> {
 public:
  using Self = CityBuffNormalCell;
  static void Describe(WindowDescription<Self>& cell) {
    Pane card = cell.Size(0, 138).CardRow().Name("p_btn_slot").OnClick(&Self::OnClick);
    card.Image(BIND(buffIcon, "p_icon_buff_type")).Size(84, 84);
    Pane texts = card.Column().Spacing(2);
    texts.Text(BIND(buffName, "p_text_buff_type_name")).Bold();
    texts.Text(BIND(buffDes, "p_text_buff_type_discription")).Small();
    texts.Part(BIND(_status));
  }

 private:
  void OnFeed(const CityBuffGroupConfigCell& group) override {
    ShowSprite(buffIcon, group.Image);
    buffName->SetText(group.LocName());
    buffDes->SetText(group.LocDescription());
    _status->ShowGroup(group);
  }
  void OnClick() {
    if (!_status->IsCoolingDown()) {
      Open<CityBuffDetailsUIMediator>({.groupConfigCell = &Item()});
    }
  }

  Ref<engine::Image> buffIcon;
  Ref<engine::Text> buffName;
  Ref<engine::Text> buffDes;
  Ref<CityBuffStatus> _status;
};
REGISTER_PART(CityBuffNormalCell);

struct CityBuffNormalPanelData {
  const char* buffType = "";  // "battle" or "economic"
};

/// All groups of one type. The one that the guide speaks of is brought into view.
class CityBuffNormalPanel : public Part<CityBuffNormalPanelData> {
 public:
  using Self = CityBuffNormalPanel;
  static void Describe(WindowDescription<Self>& panel) {
    panel.List<CityBuffNormalCell>(BIND(_tableView, "p_item_table"), 2);
  }

 private:
  void OnFeed(const CityBuffNormalPanelData& data) override;
  void FocusHint();

  Ref<TableView> _tableView;
};
REGISTER_PART(CityBuffNormalPanel);

void CityBuffNormalPanel::OnFeed(const CityBuffNormalPanelData& data) {
  _tableView->SetItems(ConfigRefer::CityBuffGroupConfig().GetBuffGroups(data.buffType));
  FocusHint();
}

void CityBuffNormalPanel::FocusHint() {
  GuideModule& guide = ModuleRefer::GuideModule();
  const auto& groups = ConfigRefer::CityBuffGroupConfig().GetBuffGroups(Item().buffType);
  const auto advised = std::ranges::find(groups, guide.TargetType, &CityBuffGroupConfigCell::Id);
  if (advised == groups.end()) {
    return;
  }
  const DataObject& item = _tableView->getChild(static_cast<int>(advised - groups.begin()));
  _tableView->FocusOnData(item);
  if (const auto* cell = _tableView->GetCell<CityBuffNormalCell>(item)) {
    guide.CacheTarget = &cell->Object();
  } else {
    Listen().After(0, &Self::FocusHint);  // the list makes its cells as they come into view
  }
}

class CityBuffUIMediator : public Window<> {
 public:
  using Self = CityBuffUIMediator;
  enum class Page { Battle, Economic, Custom };
  static void Describe(WindowDescription<Self>& window);

 private:
  enum class Panel { Normal, Custom };

  void OnOpen() override;
  void OnPageChosen(int);

  Ref<TabPages> _tabs;
  Ref<StateSwitch> _panels;
  Ref<CityBuffNormalPanel> _normalPanel;
  Ref<CityBuffCustomPanel> _customPanel;
};
REGISTER_WINDOW(CityBuffUIMediator);

void CityBuffUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_base_buffs");
  window.Tabs(BIND(_tabs, "p_toggle_group"), &Self::OnPageChosen)
      .Tab("id_uppercase_combat", "p_tab_1_nml")
      .Tab("id_uppercase_development", "p_tab_2_nml")
      .Tab("id_uppercase_custom", "p_tab_3_nml");
  Pane panels = window.States(BIND(_panels)).Grow();
  panels.Part(BIND(_normalPanel, "p_content_normal"));
  panels.Part(BIND(_customPanel, "p_content_custom"));
  window.Text("base_buffs_item_tip").Centered().Small();
}

void CityBuffUIMediator::OnOpen() {
  const auto* advised =
      ConfigRefer::CityBuffGroupConfig().Find(ModuleRefer::GuideModule().TargetType);
  _tabs->Select(advised && advised->Type == "economic" ? Page::Economic : Page::Battle);
}

void CityBuffUIMediator::OnPageChosen(int) {
  const Page page = _tabs->Selected<Page>();
  _panels->Show(page == Page::Custom ? Panel::Custom : Panel::Normal);
  if (page == Page::Custom) {
    _customPanel->Refresh();
  } else {
    _normalPanel->Feed(CityBuffNormalPanelData{page == Page::Battle ? "battle" : "economic"});
  }
}
