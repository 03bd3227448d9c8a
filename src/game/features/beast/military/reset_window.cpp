// BeastMilitaryResetUIMediator: lists what a reset gives back, and asks for its price.
#include "game/base/module_refer.h"
#include "game/features/beast/beast_samples.h"
#include "game/features/beast/military/beast_military_module.h"
#include "game/features/economy/benefits/benefit_module.h"
#include "game/features/inventory/items/yield_component.h"
#include "game/ui/kit.h"
#include "game/ui/shop_links.h"

namespace {

// Shows the goods that a reset returns and its price in diamonds, and sends the request once the
// player confirms. The opener supplies the refund, the beast and the operation; Terms picks title,
// explanation and price by that operation. OnShow fills the window, and OnResetClick works out the
// price again before it turns to the shop or to BeastMilitaryModule.
struct ResetTerms {
  const char* title;
  const char* explanation;
  const char* price;  // a calculation of benefits
};

// In the order of MilitaryResetOp.
constexpr ResetTerms TermsOfResets[] = {
    {"beast_reset_enhance_title", "beast_reset_stars_tip", "calc_beast_star_reset"},
    {"beast_reset_plugins_title", "beast_reset_both_materials_tip", "calc_beast_rank_reset"},
    {"beast_reset_skill_title", "beast_reset_skills_tip", "calc_beast_skill_reset"},
    {"beast_reset_all_title", "beast_reset_materials_tip", "calc_beast_triple_reset"}};

}  // namespace

class BeastMilitaryResetUIMediator : public Window<BeastMilitaryResetParameter> {
 public:
  using Self = BeastMilitaryResetUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnShow() override;
  // The operation's number is the index, so ResetSkill, which is 2, takes the third row. A new
  // operation needs a row at the matching place.
  const ResetTerms& Terms() const { return TermsOfResets[static_cast<size_t>(Given().op)]; }
  int64_t GetResetDiamond() const;
  void ShowRewardInfo(const ResourceItemDict& refund);
  void OnResetClick();

  Ref<engine::Text> _titleText;
  Ref<engine::Text> _explainText;
  Ref<TableView> _tableView;
  Ref<engine::Button> _resetAllBtn;
  Ref<PriceTag> _valueText;
};

REGISTER_WINDOW(BeastMilitaryResetUIMediator);

void BeastMilitaryResetUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup().Title(BIND(_titleText)).Size(720, 640).Sample([] {
    const int32_t beast = BeastSamples::Studied();
    const auto op = MilitaryResetOp::ResetAll;
    return BeastMilitaryResetParameter{
        std::make_shared<ResourceItemDict>(BeastMilitaryModule::RefundOf(beast, op)), op, beast};
  });
  window.Paragraph(BIND(_explainText));
  window.Heading("id_gives_you");
  window.List<ItemDecomposeCell>(BIND(_tableView, "p_item_table")).Empty("beast_reset_nothing");
  window.Foot()
      .Button(BIND(_resetAllBtn, "p_btn_confirm"), "id_uppercase_reset", &Self::OnResetClick)
      .Price(BIND(_valueText));
}

void BeastMilitaryResetUIMediator::OnShow() {
  _titleText->SetText(Utils::I18N(Terms().title));
  _explainText->SetText(Utils::I18N(Terms().explanation));
  // A null refund counts as an empty one, which leaves the list without rows and the button
  // disabled.
  ShowRewardInfo(Given().items ? *Given().items : ResourceItemDict());
  _valueText->ShowDiamonds(GetResetDiamond());
}

int64_t BeastMilitaryResetUIMediator::GetResetDiamond() const {
  return BenefitModule::ConvertToInt64("", ModuleRefer::BenefitModule().GetValue(Terms().price, 0));
}

void BeastMilitaryResetUIMediator::ShowRewardInfo(const ResourceItemDict& refund) {
  std::vector<ItemDecomposeCellData> rows;
  // Resources come before items. An entry with a count of 0 still makes a row, and a single row is
  // enough to enable the button.
  for (const Amounts* goods : {&refund.GetResource(), &refund.GetItem()}) {
    for (const auto& [id, count] : *goods) {
      rows.push_back({id, count});
    }
  }
  _tableView->SetItems(rows);
  BrimGUIUtils::ButtonEnable(*_resetAllBtn, !rows.empty());
}

void BeastMilitaryResetUIMediator::OnResetClick() {
  // The price may have changed since OnShow, and IsLacking is asked of the tag, so the tag is set
  // anew first.
  _valueText->ShowDiamonds(GetResetDiamond());
  if (_valueText->IsLacking()) {
    // The window isn't closed on this path, so the player can still confirm after a purchase.
    Utils::OpenIAPDefaultShop();
  } else {
    // Success and failure both close the window. The request carries the beast and the operation,
    // not the refund that was listed.
    ModuleRefer::BeastMilitaryModule()
        .SendResetReq(Given().beastInternlId, Given().op)
        .Then(this, &Self::CloseSelf)
        .Else(this, &Self::CloseSelf);
  }
}
