// BeastQuickUpgradeUIMediator: raises a rank at once, from the bag's materials and with diamonds for the
// rest.
#include "game/base/economy_events.h"
#include "game/base/module_refer.h"
#include "game/features/beast/beast_looks.h"
#include "game/features/beast/beast_module.h"
#include "game/features/beast/beast_samples.h"
#include "game/features/beast/growth/beast_benefit_rows.h"
#include "game/features/beast/growth/beast_plans.h"
#include "game/features/beast/parameters.h"
#include "game/features/beast/parts/beast_icon_component.h"
#include "game/features/inventory/items/yield_component.h"
#include "game/ui/do_when_free.h"
#include "game/ui/kit.h"
#include "game/ui/shop_links.h"

// Asks for confirmation before a beast's rank is raised at once, showing the gain, the materials
// used and the price in diamonds. The opener gives the beast's row and the config row of its
// present rank; the gain is drawn once, while the plan is worked out anew when goods change. The
// given rank row also records the starting point: when the beast's rank differs from it, the
// window closes and an order still waiting is dropped. On confirming, the request carries the
// price shown, and the opener's callback follows the answer.
class BeastQuickUpgradeUIMediator : public Window<BeastQuickUpgradeParameter> {
 public:
  using Self = BeastQuickUpgradeUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const BeastQuickUpgradeParameter& given) override;
  void ShowGain(const BeastDatabaseCell& beast);
  void ShowPlan();
  void CloseOnceRaised();
  void buttonConfirmCallBack();

  Ref<BeastIconComponent> _beastIcon;
  Ref<engine::Text> _beastName;
  Ref<engine::Image> _rankBadge;
  Ref<engine::Text> _rank;
  Ref<engine::Image> _nextRankBadge;
  Ref<engine::Text> _nextRank;
  Ref<PartList> _gains;
  Ref<TableView> tableviewItemTable;
  Ref<engine::Text> textHint;
  Ref<engine::Button> buttonConfirm;
  Ref<PriceTag> needMoney;
};

REGISTER_WINDOW(BeastQuickUpgradeUIMediator);

void BeastQuickUpgradeUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("beast_quick_plugin_title").Size(1040, 620).Sample([] {
    const BeastPointer beast = Beasts::Own(BeastSamples::Growing());
    return BeastQuickUpgradeParameter{Beasts::RankRow(beast->i_beast, beast->rank), beast};
  });
  auto [left, right] = window.Columns(6, 5);
  Pane goal = left.CardRow();
  goal.Part(BIND(_beastIcon)).Size(92, 92);
  goal.Heading(BIND(_beastName));
  Pane ranks = goal.Row().Fit().Light().Bold();
  ranks.Image(BIND(_rankBadge)).Size(56, 56).Caption(BIND(_rank));
  ranks.Image("sp_icon_arrow_right").Size(32, 32);
  ranks.Image(BIND(_nextRankBadge)).Size(56, 56).Caption(BIND(_nextRank));
  Pane gains = BeastLooks::DarkScroll(left);
  gains.Repeat<BeastBenefitChangeComponent>(BIND(_gains));
  right.Heading("beast_quick_plugin_consumes");
  right.List<ItemDecomposeCell>(BIND(tableviewItemTable, "p_item_table")).Empty("id_no_item_tip");
  window.Paragraph(BIND(textHint, "p_text_hint"), "beast_quick_plugin_shortage_tip").Centered().Small();
  window.Foot()
      .Button(BIND(buttonConfirm, "p_btn_confirm"), "id_uppercase_confirm", &Self::buttonConfirmCallBack)
      .Price(BIND(needMoney, "p_value_diamond"));
}

void BeastQuickUpgradeUIMediator::OnOpen(const BeastQuickUpgradeParameter& given) {
  // Nothing below checks these pointers again, so the window must not go on without them.
  if (!given.dbConfig || !given.RankConfigCell) {
    return CloseSelf();
  }
  ShowGain(*given.dbConfig);
  ShowPlan();
  Listen().Event<GoodsChangedEvent>(&Self::ShowPlan);
  Listen().On(DBRefer::BeastDatabase().OnModify, &Self::CloseOnceRaised);
}

/// Also by an order of before it opened: the next rank has another price.
void BeastQuickUpgradeUIMediator::CloseOnceRaised() {
  // dbConfig follows the player's data while RankConfigCell stays what it was: opened at rank 3,
  // the window stays through other changes to beasts and closes when the rank is 4.
  if (Given().dbConfig->rank != Given().RankConfigCell->Rank) {
    CloseSelf();
  }
}

void BeastQuickUpgradeUIMediator::ShowGain(const BeastDatabaseCell& beast) {
  const BeastModule& beasts = ModuleRefer::BeastModule();
  _beastIcon->SetDungeonData(beast.i_beast, beast.rank, beast.star);
  _beastName->SetText(Beasts::NameOf(beast.i_beast));
  ShowSprite(_rankBadge, beasts.GetBeastRankBgPath(beast.rank));
  _rank->SetText(std::to_string(beast.rank));
  ShowSprite(_nextRankBadge, beasts.GetBeastRankBgPath(beast.rank + 1));
  _nextRank->SetText(std::to_string(beast.rank + 1));
  // Lines are added without clearing, which is enough as long as only OnOpen calls this.
  for (const BenefitChange& change : ChangesOfNextRank(beast)) {
    _gains->Add<BeastBenefitChangeComponent>().SetData(change.current, change.next);
  }
}

void BeastQuickUpgradeUIMediator::ShowPlan() {
  // Built from scratch each time, because the bag decides how much is consumed and how much is
  // left to pay.
  const QuickUpgradePlan plan(*Given().dbConfig, *Given().RankConfigCell);
  std::vector<ItemDecomposeCellData> rows;
  for (const auto& [item, count] : plan.consumed) {
    rows.push_back({item, count});
  }
  tableviewItemTable->SetItems(rows);
  needMoney->ShowDiamonds(plan.needMoney);
  // With enough materials the price is 0, and both the tag and the hint about a shortage go away.
  SetVisible(needMoney, plan.needMoney > 0);
  SetVisible(textHint, plan.needMoney > 0);
}

void BeastQuickUpgradeUIMediator::buttonConfirmCallBack() {
  if (needMoney->IsLacking()) {
    return Utils::OpenIAPDefaultShop();
  }
  // The order may run later, so it holds copies of the parameter, of the price that the player has
  // agreed to and of the button reference, and not the window.
  DoWhenFree(buttonConfirm, [given = Given(), price = needMoney->Price(), button = buttonConfirm] {
    // Another order may have raised the rank in the meantime, and this one would then pay for the
    // wrong rank.
    if (given.dbConfig->rank != given.RankConfigCell->Rank) {
      return;
    }
    if (HasPieceToWear(*given.dbConfig)) {  // it has just been forged
      return Toast("toast_beast_equipment_equip_tip");
    }
    BeastModule& beasts = ModuleRefer::BeastModule();
    beasts.SendQuickUpgradeRank(given.RankConfigCell->BeastType, price, button)
        .Then(&beasts, given.callBack);  // also if this window has been left by then
  });
}
