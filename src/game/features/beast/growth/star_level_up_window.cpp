// BeastStarLevelUpUIMediator: spends genes on a beast's next star.
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/beast/beast_links.h"
#include "game/features/beast/beast_looks.h"
#include "game/features/beast/beast_module.h"
#include "game/features/beast/beast_samples.h"
#include "game/features/beast/growth/beast_benefit_rows.h"
#include "game/features/beast/growth/beast_star_component.h"
#include "game/features/beast/military/beast_military_module.h"
#include "game/features/beast/parameters.h"

// Shows what a beast's next star changes and costs, and sends the request for it. UpdateUI builds
// the view from the player's own beast, once on opening and again when the beast or altar data
// change. A click on the upgrade button changes nothing on the screen itself: it sends a request,
// and the window follows when the data do. The reset button closes the window and leaves the rest
// to the military module.
class BeastStarLevelUpUIMediator : public Window<BeastStarLevelUpParameter> {
 public:
  using Self = BeastStarLevelUpUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const BeastStarLevelUpParameter& given) override;
  void UpdateUI();
  void ShowNextStar(const BeastStarConfigCell& current, const BeastStarConfigCell& next);
  void OnButtonStarLevelUpClicked();
  void OnReSetClick();
  void OnGetMoreButtonClick() { BeastLinks::OpenGeneItems(); }

  Ref<engine::Image> _imageBeast;
  Ref<BeastStarComponent> _beastStarComponent;
  Ref<PartList> _benefitChangeCreator;
  Ref<engine::SceneObject> _rootGeneMutation;
  Ref<engine::Text> _textGeneMutationBenefit;
  Ref<engine::SceneObject> _requireGo;
  Ref<engine::Text> _textRequirement;
  Ref<engine::Button> _buttonUpStarLevel;
};

REGISTER_WINDOW(BeastStarLevelUpUIMediator);

void BeastStarLevelUpUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_genetic_modification").Size(1040, 600).Sample([] {
    return BeastStarLevelUpParameter{.BeastId = BeastSamples::Growing()};
  });
  auto [left, right] = window.Columns(2, 3);
  left.Stage().Image(BIND(_imageBeast));
  right.Part(BIND(_beastStarComponent, "p_star_component"));
  Pane benefits = BeastLooks::DarkCard(right).Grow();
  benefits.Heading("id_uppercase_preview");
  benefits.Repeat<BeastBenefitChangeComponent>(BIND(_benefitChangeCreator, "p_benefit_enhance"));
  Pane mutation = benefits.Row(BIND(_rootGeneMutation, "p_root_gene_mutation"));
  mutation.Text("beast_gene_mutation").Bold().Fit();
  mutation.Text(BIND(_textGeneMutationBenefit, "p_text_benefit_new"));
  Pane need = right.CardRow(BIND(_requireGo, "p_info_requirement"));
  need.Heading("id_requirements");
  need.Amount("sp_icon_resource_beast_star_exp", BIND(_textRequirement, "p_value_requirement"));
  need.Button("id_uppercase_get_more", &Self::OnGetMoreButtonClick).Name("p_btn_get_more");

  Pane foot = window.Foot();
  foot.Button("id_uppercase_reset", &Self::OnReSetClick).Name("p_btn_reset").Red();
  foot.Button(BIND(_buttonUpStarLevel, "p_btn_activate"), "id_uppercase_bioenhance",
              &Self::OnButtonStarLevelUpClicked);
}

void BeastStarLevelUpUIMediator::OnOpen(const BeastStarLevelUpParameter& given) {
  // The picture comes from the config row and not from the owned beast, and is set only here, as
  // UpdateUI has no need to change it.
  if (const BeastConfigCell* beast = Beasts::RowOf(given.BeastId)) {
    ShowSprite(_imageBeast, beast->ImageBig);
  }
  _beastStarComponent->HideButtons();
  UpdateUI();
  Listen().On(DBRefer::BeastDatabase().OnModify, &Self::UpdateUI);
  Listen().On(DBRefer::BeastAltarDatabase().OnModify, &Self::UpdateUI);  // the genes
}

// Compares the row of the beast's star with the one after it: at star 3 that is row 3 against row
// 4. When there is no next row, the button and the price are hidden and the current benefits are
// listed alone.
void BeastStarLevelUpUIMediator::UpdateUI() {
  // Cleared before anything is added, because this method runs for each change of the data and
  // would otherwise append the same rows again.
  _benefitChangeCreator->Clear();
  const BeastPointer beast = Beasts::Own(Given().BeastId);
  const BeastStarConfigCell* current = beast ? Beasts::StarRow(beast->i_beast, beast->star) : nullptr;
  if (!current) {
    return;
  }
  const BeastStarConfigCell* next = Beasts::StarRow(beast->i_beast, beast->star + 1);
  SetVisible(_buttonUpStarLevel, next != nullptr);
  SetVisible(_requireGo, next != nullptr);
  // Hidden on each pass; ShowNextStar shows it again when the next star brings a new benefit.
  // Without this, the mutation of the star just reached would stay on the screen.
  SetVisible(_rootGeneMutation, false);
  if (next) {
    ShowNextStar(*current, *next);
  } else {
    for (const Benefit& benefit : current->Benefits) {
      // The empty second value says that there is nothing to compare the benefit with.
      _benefitChangeCreator->Add<BeastBenefitChangeComponent>().SetData(benefit, std::nullopt);
    }
  }
  _beastStarComponent->SetData(beast->uid, Given().BeastId);
}

void BeastStarLevelUpUIMediator::ShowNextStar(const BeastStarConfigCell& current,
                                              const BeastStarConfigCell& next) {
  const int64_t genes = ModuleRefer::BeastModule().GetGeneCount();
  _textRequirement->SetText(BeastLooks::OwnedOfNeeded(genes, next.GetStartExp()));
  // The price is the start value of the next star. If that is 30, then 29 genes leave the button
  // disabled and 30 enable it.
  BrimGUIUtils::ButtonEnable(*_buttonUpStarLevel, genes >= next.GetStartExp());
  for (const Benefit& benefit : next.Benefits) {
    // A benefit that the present star already has becomes a row with its old and new value. One
    // that is found only in the next star has no old value, so it goes into the mutation line
    // instead.
    if (const Benefit* before = FindBenefit(current.Benefits, benefit.benefit_id)) {
      _benefitChangeCreator->Add<BeastBenefitChangeComponent>().SetData(*before, benefit);
    } else {
      SetVisible(_rootGeneMutation, true);
      _textGeneMutationBenefit->SetText(BenefitLine(benefit));
    }
  }
}

void BeastStarLevelUpUIMediator::OnButtonStarLevelUpClicked() {
  ModuleRefer::BeastModule().SendStarLevelUpRequest(Given().BeastId, _buttonUpStarLevel);
}

void BeastStarLevelUpUIMediator::OnReSetClick() {
  // Copied before CloseSelf, so that the call below doesn't depend on the parameters of a closed
  // window.
  const int32_t beastId = Given().BeastId;
  CloseSelf();
  // The module decides what follows: a message about the military rank, a toast for a beast on the
  // march, or the reset window.
  ModuleRefer::BeastMilitaryModule().TryReset(beastId, MilitaryResetOp::ResetStar);
}
