// BeastQuickUpgradeUIMediator: raises a rank at once, from the bag's materials and with diamonds for the
// rest.
#include "game/base/economy_events.h"
#include "game/base/module_refer.h"
#include "game/features/beast/beast_module.h"
#include "game/features/beast/beast_samples.h"
#include "game/features/beast/growth/beast_plans.h"
#include "game/features/beast/parameters.h"
#include "game/features/inventory/items/yield_component.h"
#include "game/ui/kit.h"
#include "game/ui/shop_links.h"

class BeastQuickUpgradeUIMediator : public Window<BeastQuickUpgradeParameter> {
 public:
  using Self = BeastQuickUpgradeUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const BeastQuickUpgradeParameter& given) override;
  void ShowPlan();
  void buttonConfirmCallBack();
  void OnUpgraded();

  Ref<TableView> tableviewItemTable;
  Ref<engine::Text> textHint;
  Ref<engine::Button> buttonConfirm;
  Ref<PriceTag> needMoney;
};

REGISTER_WINDOW(BeastQuickUpgradeUIMediator);

void BeastQuickUpgradeUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("beast_quick_plugin_title").Size(720, 680).Sample([] {
    const BeastPointer beast = Beasts::Own(BeastSamples::Growing());
    return BeastQuickUpgradeParameter{Beasts::RankRow(beast->i_beast, beast->rank), beast};
  });
  window.Heading("beast_quick_plugin_consumes");
  window.List<ItemDecomposeCell>(BIND(tableviewItemTable, "p_item_table")).Empty("id_no_item_tip");
  window.Paragraph(BIND(textHint, "p_text_hint"), "beast_quick_plugin_shortage_tip").Centered().Small();
  window.Foot()
      .Button(BIND(buttonConfirm, "p_btn_confirm"), "id_uppercase_confirm", &Self::buttonConfirmCallBack)
      .Price(BIND(needMoney, "p_value_diamond"));
}

void BeastQuickUpgradeUIMediator::OnOpen(const BeastQuickUpgradeParameter& given) {
  if (!given.dbConfig || !given.RankConfigCell) {
    return CloseSelf();
  }
  ShowPlan();
  Listen().Event<GoodsChangedEvent>(&Self::ShowPlan);
}

void BeastQuickUpgradeUIMediator::ShowPlan() {
  const QuickUpgradePlan plan(*Given().dbConfig, *Given().RankConfigCell);
  std::vector<ItemDecomposeCellData> rows;
  for (const auto& [item, count] : plan.consumed) {
    rows.push_back({item, count});
  }
  tableviewItemTable->SetItems(rows);
  needMoney->ShowDiamonds(plan.needMoney);
  SetVisible(needMoney, plan.needMoney > 0);
  SetVisible(textHint, plan.needMoney > 0);
}

void BeastQuickUpgradeUIMediator::buttonConfirmCallBack() {
  if (needMoney->IsLacking()) {
    return Utils::OpenIAPDefaultShop();
  }
  ModuleRefer::BeastModule()
      .SendQuickUpgradeRank(Given().RankConfigCell->BeastType, needMoney->Price(), buttonConfirm)
      .Then(this, &Self::OnUpgraded);
}

void BeastQuickUpgradeUIMediator::OnUpgraded() {
  const Delegate<void()> confirmCallBack = Given().callBack;
  CloseSelf();
  confirmCallBack();
}
