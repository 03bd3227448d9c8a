// Texts and rows of heroes' benefits.
#include "game/features/hero/parts/hero_benefits.h"

#include "data/config/benefits.h"
#include "data/config/hero_recruit.h"
#include "game/base/common_constant.h"
#include "game/ui/kit.h"
#include "util/localization/quality_color.h"

// Turns heroes' benefits into rows of text, either as a plain list or as a comparison of two
// levels. Each list hides itself when it has nothing to show, clears its old rows and feeds one
// row per benefit or pair. The rows format their amounts through Amount, add the sign, the colour
// and, in comparisons, the note of the last level, and put the result into their text fields. The
// comparison of benefits borrows its layout and fields from CompareInfoComponent, which also shows
// ready texts such as those of CreateCompareInfoData.
REGISTER_PART(HeroBenefitInfoComponent);
REGISTER_PART(HeroBenefitListComponent);
REGISTER_PART(CompareInfoComponent);
REGISTER_PART(CompareBenefitInfoComponent);
REGISTER_PART(CompareBenefitListComponent);

namespace {

constexpr const char* White = ColorConstant::TEXT_WHITE;
constexpr const char* Green = ColorConstant::TEXT_GREEN;
constexpr const char* Yellow = ColorConstant::TEXT_GOLD;
// Both value columns have this fixed width, so that they line up from row to row whatever the
// length of the texts.
constexpr float ValueWidth = 110;

// The config row's type decides how the number is formatted. An id without a row is still
// formatted, with an empty type.
std::string Amount(int32_t benefitId, double value) {
  const auto* row = ConfigRefer::BenefitsConfig().Find(benefitId);
  return NumUtils::FormatBenefit(value, row ? row->Type : "");
}

// Appended without a space: "12" becomes "12(" plus the translated note plus ")".
std::string WithMaxedNote(const std::string& value) {
  return value + "(" + Utils::I18N("id_maxed") + ")";
}

}  // namespace

void HeroBenefitInfoComponent::Describe(WindowDescription<Self>& row) {
  Pane line = row.Row().Light().Small();
  line.Text(BIND(nameText));
  line.Text(BIND(valueText)).Bold().AlignRight().Fit();
}

// Bind comes first, as SetValue writes through the bound fields. A hero's benefits are the ones
// drawn in green: isHero is handed on as needColor.
void HeroBenefitInfoComponent::FeedData(const Benefit& benefit, bool isHero, bool isMax) {
  Bind();
  SetValue(benefit.LocName(),
           GetBenefitDescription(benefit.benefit_id, benefit.benefit_value, isHero, isMax));
}

void HeroBenefitInfoComponent::SetValue(const std::string& name, const std::string& value) {
  nameText->SetText(name);
  valueText->SetText(value);
}

std::string HeroBenefitInfoComponent::GetBenefitDescription(int32_t benefitId, double value, bool needColor,
                                                            bool /*isMax*/) {
  const std::string text = "+" + Amount(benefitId, value);
  return needColor ? Utils::SetupColor(text, Green) : text;
}

void HeroBenefitListComponent::Describe(WindowDescription<Self>& part) {
  part.Column().Repeat<HeroBenefitInfoComponent>(BIND(_rows)).Spacing(0);
}

// Missing data and an empty list both hide the part. The rows are cleared in either case, so none
// of an earlier feed are left when it shows again.
void HeroBenefitListComponent::OnFeedData(const DataObject& data) {
  const auto* list = data.As<Data>();
  Object().SetActive(list && !list->benefits.empty());
  _rows->Clear();
  // The empty vector stands in for a null list, so the body, which reads list, runs only when
  // there is one.
  for (const Benefit& benefit : list ? list->benefits : std::vector<Benefit>()) {
    _rows->Add<HeroBenefitInfoComponent>().FeedData(benefit, list->isHero, list->isMax);
  }
}

void CompareInfoComponent::Describe(WindowDescription<Self>& row) {
  Pane line = row.Row().Light().Spacing(6);
  line.Text(BIND(nameText));
  line.Text(BIND(valueText1)).AlignRight().Size(ValueWidth, 0);
  line.Image("sp_sign_right").Size(18, 18).Tinted({1, 0.94f, 0.8f, 1});
  line.Text(BIND(valueText2)).Bold().AlignRight().Size(ValueWidth, 0);
}

// The two values are coloured here, so they must come in without colour, unlike those given to
// CompareBenefitInfoComponent::SetValue.
void CompareInfoComponent::OnFeedData(const DataObject& data) {
  if (const auto* info = data.As<Data>()) {
    nameText->SetText(info->name);
    valueText1->SetText(Utils::SetupColor(info->value1, info->color1));
    valueText2->SetText(Utils::SetupColor(info->value2, info->color2));
  }
}

// Takes over the base's layout, which binds the inherited text fields that SetValue fills.
void CompareBenefitInfoComponent::Describe(WindowDescription<Self>& row) {
  row.Base<CompareInfoComponent>();
}

// The name comes from the first benefit alone, so both have to be the same kind of benefit at
// different levels. The note of the last level goes to both values or to neither.
void CompareBenefitInfoComponent::FeedData(const Benefit& benefit1, const Benefit& benefit2,
                                           const std::string& color1, const std::string& color2,
                                           bool showMaxLevelText) {
  Bind();
  SetValue(benefit1.LocName(),
           GetBenefitDescription(benefit1.benefit_id, benefit1.benefit_value, color1, showMaxLevelText),
           GetBenefitDescription(benefit2.benefit_id, benefit2.benefit_value, color2, showMaxLevelText));
}

void CompareBenefitInfoComponent::SetValue(const std::string& name, const std::string& value1,
                                           const std::string& value2) {
  nameText->SetText(name);
  valueText1->SetText(value1);
  valueText2->SetText(value2);
}

// The note is added before the colouring, so it takes the same colour as the amount.
std::string CompareBenefitInfoComponent::GetBenefitDescription(int32_t benefitId, double value,
                                                               const std::string& color,
                                                               bool showMaxLevelText) {
  const std::string text = "+" + Amount(benefitId, value);
  return Utils::SetupColor(showMaxLevelText ? WithMaxedNote(text) : text, color);
}

void CompareBenefitListComponent::Describe(WindowDescription<Self>& part) {
  part.Column().Repeat<CompareBenefitInfoComponent>(BIND(_rows)).Spacing(0);
}

// Rows are paired by index, so lists of unequal length, say 3 and 2, can't be matched and hide the
// whole part.
void CompareBenefitListComponent::OnFeedData(const DataObject& data) {
  const auto* list = data.As<Data>();
  const bool isPaired = list && !list->data1.empty() && list->data1.size() == list->data2.size();
  Object().SetActive(isPaired);
  _rows->Clear();
  // isPaired is tested first in the condition: it is false for a null list, which then isn't read.
  for (size_t i = 0; isPaired && i < list->data1.size(); ++i) {
    _rows->Add<CompareBenefitInfoComponent>().FeedData(list->data1[i], list->data2[i], list->color1,
                                                       list->color2, list->showMexLevelText);
  }
}

// Only the level reached can carry the note and the gold colour. From 9 to 10, where 10 is the
// last, gives a white "9" and a gold "10" with the note; where it isn't, a green "10". If either
// row is null, all texts are empty.
CompareInfoData HeroicDataUtils::CreateCompareInfoData(const HeroMainConfigCell* from,
                                                       const HeroMainConfigCell* to) {
  if (!from || !to) {
    return {};
  }
  const std::string level = std::to_string(to->Level);
  return {.name = Utils::I18N("id_level"),
          .value1 = std::to_string(from->Level),
          .value2 = to->IsMaxLevel() ? WithMaxedNote(level) : level,
          .color1 = White,
          .color2 = to->IsMaxLevel() ? Yellow : Green};
}
