// The looks and texts of benefit rows.
#include "game/ui/benefits/benefit_rows.h"

#include "data/config/benefits.h"
#include "game/features/economy/benefits/benefit_text.h"
#include "game/ui/kit.h"

// Fills the rows that the benefit lists repeat. A row gets a Benefit or prepared data, turns it
// into texts and hides the parts that have nothing to show. Rows may be fed more than once, so
// texts and visibility are set on each feed and not only when a value is present.
REGISTER_PART(BenefitInfoComponent);
REGISTER_PART(EquipmentBenefitItem);
REGISTER_PART(EnhanceBenefitItem);
REGISTER_PART(BenefitIncreaseComponent);

namespace {

constexpr float ValueWidth = 84;
constexpr float ArrowSize = 18;

// The dash marks a side without a benefit, so the column doesn't look unfilled.
std::string ValueOrDash(const std::optional<Benefit>& benefit) {
  return benefit ? BenefitExtension::GetValueStrColor(*benefit) : "-";
}

}  // namespace

void BenefitInfoComponent::Describe(WindowDescription<Self>& row) {
  Pane line = row.Row();
  line.Text(BIND(nameText, "p_text_benefit"));
  line.Text(BIND(valueText, "p_text_benefit_value")).Bold().AlignRight().Fit();
}

void BenefitInfoComponent::OnFeedData(const DataObject& data) {
  // Data of another type leaves the row as it was.
  if (const auto* benefit = data.As<Benefit>()) {
    SetValue(benefit->LocName(), BenefitExtension::GetValueStrColor(*benefit));
  }
}

void BenefitInfoComponent::SetValue(std::string_view name, std::string_view value) {
  if (useColorTag) {
    // A text colour other than white would tint the colours that the tags bring.
    SetColor(engine::Color::White());
  }
  nameText->SetText(std::string(name));
  valueText->SetText(std::string(value));
}

void BenefitInfoComponent::SetColor(engine::Color color) {
  valueText->SetColor(color);
}

void EquipmentBenefitItem::Describe(WindowDescription<Self>& row) {
  row.Base<BenefitInfoComponent>();
}

void EquipmentBenefitItem::OnFeedData(const DataObject& data) {
  if (const auto* texts = data.As<Data>()) {
    // Has to be set before SetValue, which reads it to choose the colour.
    useColorTag = texts->useColorTag;
    SetValue(texts->name, texts->value);
  } else if (data.As<Benefit>()) {
    BenefitInfoComponent::OnFeedData(data);
  } else {
    // Neither kind of data: the texts of an earlier feed are wiped.
    SetValue("", "");
  }
}

void EnhanceBenefitItem::Describe(WindowDescription<Self>& row) {
  row.Size(0, 42);
  Pane line = row.Row();
  line.Cover(BIND(background, "p_zebra_stripe_state"), "sp_rounded");
  line.Space().Size(1, 0);
  line.Text(BIND(benefitName, "p_text_benefit"));
  line.Text(BIND(oldValue, "p_value_benefit_0")).Bold().AlignRight().Size(ValueWidth, 0);
  line.Image(BIND(_arrow), "sp_sign_right").Size(ArrowSize, ArrowSize);
  line.Text(BIND(newValue, "p_value_benefit_1")).Bold().AlignRight().Size(ValueWidth, 0);
  line.Space().Size(1, 0);
}

void EnhanceBenefitItem::OnFeed(const Data& data) {
  // Only the alpha changes, so the stripe keeps its own colour: rows 0, 2 and 4 get about half,
  // the odd ones none.
  background->SetColor(background->GetColor().WithAlpha(data.index % 2 == 0 ? 128.f / 255 : 0));
  SetVisible(_arrow, !data.isOnlyOne);
  SetVisible(newValue, !data.isOnlyOne);
  // The old benefit gives the name, and the new one steps in only when both columns are shown. A
  // benefit that is new therefore has its name, a dash on the left and its value on the right.
  const auto& named = data.oldBft || data.isOnlyOne ? data.oldBft : data.newBft;
  // Without a benefit, or with one that the config doesn't know, the three texts stay blank,
  // without even a dash.
  const bool isKnown = named && ConfigRefer::BenefitsConfig().Find(named->benefit_id);
  benefitName->SetText(isKnown ? named->LocName() : "");
  oldValue->SetText(isKnown ? ValueOrDash(data.oldBft) : "");
  newValue->SetText(isKnown ? ValueOrDash(data.newBft) : "");
}

void BenefitIncreaseComponent::Describe(WindowDescription<Self>& row) {
  Pane lines = row.Column().Spacing(0).Small();
  Pane values = lines.Row().Spacing(4);
  values.Text(BIND(_benefitText, "p_text_benefit"));
  values.Text(BIND(_benefit0Text, "p_value_benefit_0_0")).AlignRight().Size(ValueWidth, 0);
  values.Image(BIND(_arrowObj, "p_arrow"), "sp_sign_right").Size(ArrowSize, ArrowSize);
  values.Text(BIND(_benefit1Text, "p_value_benefit_1_0")).Bold().AlignRight().Size(ValueWidth, 0);
  // Hidden until SetCustomValue gets a text for it.
  Pane lock = lines.Row(BIND(unlock, "p_base_unlock")).Spacing(4).Hidden();
  lock.Text(BIND(_lockDisc, "p_text_discription"));
}

void BenefitIncreaseComponent::OnFeed(const Data& data) {
  SetCustomValue(data.text, data.benefit0, data.benefit1, data.lockString);
}

void BenefitIncreaseComponent::SetCustomValue(std::string_view text, std::string_view benefit0,
                                              std::string_view benefit1, std::string_view unlockStr) {
  // The views may point into temporaries of the caller, as in SetBenefitValue, so each text is
  // copied before the call returns.
  _benefitText->SetText(std::string(text));
  _benefit0Text->SetText(std::string(benefit0));
  _benefit1Text->SetText(std::string(benefit1));
  // The arrow depends on the old value alone: without one there is nothing to lead from.
  SetVisible(_arrowObj, !benefit0.empty());
  SetVisible(unlock, !unlockStr.empty());
  SetOptStr(unlockStr);
}

void BenefitIncreaseComponent::SetBenefitValue(const Benefit* leftBenefit, const Benefit& rightBenefit) {
  // No left benefit gives an empty old value, which hides the arrow, and the empty last text hides
  // the lock line.
  SetCustomValue(rightBenefit.LocName(), leftBenefit ? BenefitExtension::GetValueStr(*leftBenefit) : "",
                 BenefitExtension::GetValueStr(rightBenefit), "");
}

void BenefitIncreaseComponent::SetOptStr(std::string_view text) {
  // Changes only the text; whether its line is visible is decided in SetCustomValue.
  _lockDisc->SetText(std::string(text));
}
