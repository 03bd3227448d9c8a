// Fills the panel beside the hero.
#include "game/features/hero/backpack/hero_detail.h"

#include "data/config/hero.h"
#include "data/config/hero_recruit.h"
#include "game/base/module_refer.h"
#include "game/features/hero/hero_module.h"
#include "game/features/hero/parts/hero_benefits.h"
#include "game/features/hero/parts/hero_positions.h"

// Shows what the chosen hero or chip brings and offers the step that fits it. OnFeedData keeps the
// item in _itemData and sets every part from it, and the compose button reads it again when
// tapped. Levelling up is only signalled to the owner of the panel, while composing goes straight
// to HeroModule.
REGISTER_PART(HeroBackpackDetailComponent);

void HeroBackpackDetailComponent::Describe(WindowDescription<Self>& part) {
  Pane card = part.Column().On("sp_hero_panel").Light().Grow();
  Pane facts = card.Scroll().On("sp_hero_clear");
  facts.Heading("hero_benefits");
  facts.Part(BIND(_benefitsComponent));
  facts.Line();
  facts.Part(BIND(_positions));
  // The three columns below stand in the order of the Foot values; keep both in step.
  Pane feet = card.States(BIND(_feet)).Size(0, 112).Centered();
  Pane levelUp = feet.Column();
  levelUp.Space();
  levelUp.Button(BIND(_btnLevelUp, "p_btn_level_up"), "id_uppercase_level_up", &Self::OnLevelUp).Green();
  feet.Column().Text("hero_max_level").Bold();
  Pane compose = feet.Column().Spacing(4);
  compose.Text(BIND(_valueFragment)).Bold();
  compose.Button(BIND(_btnSynthesize, "p_btn_synthesize"), "hero_compose", &Self::OnSynthesize).Green();
}

void HeroBackpackDetailComponent::OnFeedData(const DataObject& data) {
  _itemData = data.Shared<BaseHeroicItemData>();
  SetVisible(Object(), _itemData != nullptr);
  if (!_itemData) {
    return;
  }
  const auto* chip = dynamic_cast<const HeroicChipItemData*>(_itemData.get());
  const auto* hero = dynamic_cast<const HeroicItemData*>(_itemData.get());
  // Stays false for a chip, whose foot is Compose in any case.
  const bool isMax = hero && hero->IsMaxLevel();
  _feet->Show(chip ? Foot::Compose : isMax ? Foot::MaxLevel : Foot::LevelUp);
  _valueFragment->SetText(chip ? chip->GetQuantityDisplayText() : "");
  SetGray(_btnSynthesize, !_itemData->CanCompose());  // a tap says what is missing
  // Without a level row the list is fed empty, which clears the benefits of the item before.
  const auto* level = _itemData->HeroMainCongfigCell();
  _benefitsComponent->FeedData(DataObject::Of(HeroBenefitListData{
      .isMax = isMax, .isHero = !chip, .benefits = level ? level->Benefits : std::vector<Benefit>()}));
  SetVisible(_positions, _itemData->HeroConfigCell != nullptr);
  if (_itemData->HeroConfigCell) {
    _positions->Feed(_itemData->HeroConfigCell);
  }
}

void HeroBackpackDetailComponent::OnSynthesize() {
  // Checked again here because the grayed button still takes taps.
  if (_itemData && _itemData->CanCompose()) {
    ModuleRefer::HeroModule().ComposeHero(_itemData->HeroConfigId(), _btnSynthesize);
  } else {
    Toast("toast_hero_insufficient_fragments");
  }
}
