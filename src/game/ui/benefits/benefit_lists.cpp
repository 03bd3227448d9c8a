// Each list repeats one of the benefit rows.
#include "game/ui/benefits/benefit_lists.h"

#include "game/features/economy/benefits/benefit_text.h"
#include "game/ui/benefits/benefit_rows.h"
#include "game/ui/kit.h"

// Feeds lists of benefits into repeated rows: plain ones, ones under a title with an optional
// hint, and ones that compare two levels. The first two hand the whole vector to their list, while
// the comparison builds its rows one by one from vectors matched by index.
REGISTER_PART(BenefitListComponent);
REGISTER_PART(BenefitGridComponent);
REGISTER_PART(ItemBenefitIncreaseComponent);

void BenefitListComponent::Describe(WindowDescription<Self>& part) {
  part.Card().Repeat<BenefitInfoComponent>(BIND(_rows)).Spacing(0);
}

void BenefitListComponent::OnFeedData(const DataObject& data) {
  const auto* benefits = data.As<std::vector<Benefit>>();
  // Data of another type counts as an empty list, which also removes the rows of an earlier feed.
  _rows->SetItems(benefits ? *benefits : std::vector<Benefit>());
  Object().SetActive(_rows->Count() > 0);
}

void BenefitGridComponent::Describe(WindowDescription<Self>& part) {
  Pane card = part.Card();
  card.Heading(BIND(_levelText));
  card.Text(BIND(_maxHintText)).Hidden();
  card.Repeat<EquipmentBenefitItem>(BIND(_benefitGrid));
}

void BenefitGridComponent::OnFeed(const Data& data) {
  _levelText->SetText(Utils::I18N(data.levelTextId));
  SetVisible(_maxHintText, !data.hintTextId.empty());
  if (!data.hintTextId.empty()) {
    _maxHintText->SetText(Utils::I18N(data.hintTextId));
  }
  SetVisible(_benefitGrid, !data.benefits.empty());
  _benefitGrid->SetItems(data.benefits);
}

void ItemBenefitIncreaseComponent::Describe(WindowDescription<Self>& part) {
  Pane card = part.Card();
  card.Heading("id_benefits").Small();
  card.Repeat<BenefitIncreaseComponent>(BIND(_rows)).Spacing(2);
}

void ItemBenefitIncreaseComponent::OnFeed(const Data& data) {
  // Rows are appended below, so those of the last feed have to go first.
  _rows->Clear();
  if (data.leftLevel != Data::NoLevel && data.rightLevel != Data::NoLevel) {
    // The columns read current and next level, or former and current if leftIsNow is false. The
    // empty last text keeps the lock line hidden.
    _rows->Add<BenefitIncreaseComponent>().SetCustomValue(
        Utils::I18N("id_level"), Utils::I18N(data.leftIsNow ? "id_current_level" : "id_former_level"),
        Utils::I18N(data.leftIsNow ? "id_next_level" : "id_current_level"), "");
  }
  // The right side sets the number of rows. With two benefits on the left and three on the right,
  // the third row shows noLeftBenefit as its old value.
  for (size_t i = 0; i < data.rightBenefit.size(); ++i) {
    BenefitIncreaseData row{.text = data.rightBenefit[i].LocName(),
                            .benefit0 = data.noLeftBenefit,
                            .benefit1 = BenefitExtension::GetValueStr(data.rightBenefit[i])};
    if (i < data.leftBenefit.size()) {
      row.benefit0 = BenefitExtension::GetValueStr(data.leftBenefit[i]);
    }
    // A benefit beyond the end of lcokLevel gets no lock text, and so no lock line.
    if (i < data.lcokLevel.size()) {
      row.lockString = "(" + Utils::I18N("banner_activate_building_level_num", "0", data.lcokLevel[i]) + ")";
    }
    _rows->Add<BenefitIncreaseComponent>().Feed(std::move(row));
  }
}
