// BeastBenefitDetailUIMediator: a beast's benefits by where they come from.
#include "game/base/module_refer.h"
#include "game/features/beast/beast_looks.h"
#include "game/features/beast/beast_module.h"
#include "game/features/beast/beast_samples.h"
#include "game/features/beast/growth/beast_benefit_rows.h"
#include "game/features/beast/growth/benefit_sum.h"
#include "game/features/beast/parameters.h"

/// A title and the benefits below it.
class BeastBenefitTitleComponent : public BaseComponent {
 public:
  using Self = BeastBenefitTitleComponent;
  static void Describe(WindowDescription<Self>& part) {
    Pane card = BeastLooks::DarkCard(part).Grow();
    card.Heading(BIND(_textTitle));
    card.Repeat<BeastBenefitValueComponent>(BIND(_valueCreator));
  }

  // The benefits are taken by value and moved on, so a caller can pass a fresh sum or a copy of a
  // row's list.
  void SetData(std::string_view titleKey, std::vector<Benefit> benefits) {
    _textTitle->SetText(Utils::I18N(titleKey));
    BeastBenefitValueComponent::ListEffective(*_valueCreator, std::move(benefits));
  }

 private:
  Ref<engine::Text> _textTitle;
  Ref<PartList> _valueCreator;
};

REGISTER_PART(BeastBenefitTitleComponent);

// Splits what BeastBenefitComponent adds up in one list into a card for each source. It is filled
// once on opening and follows no later changes.
class BeastBenefitDetailUIMediator : public Window<BeastBenefitDetailParameter> {
 public:
  using Self = BeastBenefitDetailUIMediator;
  static void Describe(WindowDescription<Self>& window) {
    window.Popup("beast_benefit_detail_title").Size(640, 660).Sample([] {
      return BeastBenefitDetailParameter{.BeastInternalId = BeastSamples::Studied()};
    });
    window.Scroll().Repeat<BeastBenefitTitleComponent>(BIND(_titleCreator));
  }

 private:
  void OnOpen(const BeastBenefitDetailParameter& given) override;
  void UpdateLevelBenefit();
  void UpdateRankAndEquipmentBenefit(const BeastDatabaseCell& beast);
  void UpdateStarBenefit(const BeastDatabaseCell& beast);
  // Appends at the end, so the order of the calls is the order of the cards.
  void AppendTitle(std::string_view titleKey, std::vector<Benefit> benefits) {
    _titleCreator->Add<BeastBenefitTitleComponent>().SetData(titleKey, std::move(benefits));
  }

  Ref<PartList> _titleCreator;
};

REGISTER_WINDOW(BeastBenefitDetailUIMediator);

// The level's card comes first and needs no beast. The others follow only if the player owns the
// given one, so for a beast that is lacking the window shows the level's benefits alone.
void BeastBenefitDetailUIMediator::OnOpen(const BeastBenefitDetailParameter& given) {
  UpdateLevelBenefit();
  if (const BeastPointer beast = Beasts::Own(given.BeastInternalId)) {
    UpdateRankAndEquipmentBenefit(*beast);
    UpdateStarBenefit(*beast);
  }
}

// Uses the player's own altar, and thus gives the same card whichever beast was asked for.
void BeastBenefitDetailUIMediator::UpdateLevelBenefit() {
  const int32_t level = ModuleRefer::BeastModule().GetBeastAltarLevel(Beasts::PlayerUid());
  AppendTitle("beast_level_benefits", BenefitSum().AddLevel(level).List());
}

// Ranks and worn equipment share one sum and therefore one card.
void BeastBenefitDetailUIMediator::UpdateRankAndEquipmentBenefit(const BeastDatabaseCell& beast) {
  AppendTitle("beast_rank_equipment_benefits", BenefitSum().AddRanks(beast, 0).AddWorn(beast).List());
}

// The star's benefits come from a single row and need no sum. A star without a row gets no card at
// all, not even a title.
void BeastBenefitDetailUIMediator::UpdateStarBenefit(const BeastDatabaseCell& beast) {
  if (const BeastStarConfigCell* star = Beasts::StarRow(beast.i_beast, beast.star)) {
    AppendTitle("beast_genetic_mod_benefits", star->Benefits);
  }
}
