// Writes benefits into their rows.
#include "game/features/beast/growth/beast_benefit_rows.h"

#include "data/config/benefits.h"
#include "game/features/economy/benefits/benefit_text.h"

// Turns benefits into text and lays them out in two kinds of rows: a name with its value, and a
// present state with an arrow to the next. ListEffective drops the zero values and hands the rest
// to ListAll, which rebuilds the whole list. The change row takes either benefits, which also
// decide what is visible, or finished strings.
REGISTER_PART(BeastBenefitValueComponent);
REGISTER_PART(BeastBenefitChangeComponent);

std::string BenefitLine(const Benefit& benefit, bool needColor) {
  return benefit.LocName() + " " +
         BenefitExtension::GetBenefitDescription(benefit.benefit_id, benefit.benefit_value, needColor, true);
}

// The pointer leads into the given vector, so it holds only while that vector lives unchanged.
// Never pass a temporary and keep the result.
const Benefit* FindBenefit(const std::vector<Benefit>& benefits, int32_t benefitId) {
  const auto found = std::ranges::find(benefits, benefitId, &Benefit::benefit_id);
  return found == benefits.end() ? nullptr : &*found;
}

void BeastBenefitValueComponent::Describe(WindowDescription<Self>& row) {
  Pane lines = row.Column().Spacing(0).Light().Small();
  Pane texts = lines.Row();
  texts.Text(BIND(_textBenefitName));
  texts.Text(BIND(_textBenefitValue)).Bold().AlignRight().Fit();
  lines.Line().Also(BIND(_rootDevideLine)).Name("p_benefit_divide_line");
}

void BeastBenefitValueComponent::SetData(std::string benefitName, std::string benefitValue) {
  _textBenefitName->SetText(std::move(benefitName));
  _textBenefitValue->SetText(std::move(benefitValue));
  // Each row starts with its line on; ListAll relies on this and afterwards takes it from the last
  // row only.
  SetDevideLineVisible(true);
}

void BeastBenefitValueComponent::ListAll(PartList& rows, const std::vector<Benefit>& benefits) {
  rows.Clear();
  for (const auto& [id, value] : benefits) {
    if (const auto* benefit = ConfigRefer::BenefitsConfig().Find(id)) {
      rows.Add<Self>().SetData(benefit->LocName(),
                               BenefitExtension::GetBenefitDescription(id, value, true, true));
    }
  }
  // The last row is found by the count of rows, not of benefits, because unknown ids add no row.
  // With three benefits of which the third is unknown, row 1 loses its line. Without rows there is
  // no last one to reach for.
  if (rows.Count() > 0) {
    rows.At<Self>(rows.Count() - 1).SetDevideLineVisible(false);
  }
}

// Takes its own copy, so erasing leaves the caller's list whole. The zeros go before the listing,
// so that the dividing lines still fit.
void BeastBenefitValueComponent::ListEffective(PartList& rows, std::vector<Benefit> benefits) {
  std::erase_if(benefits, [](const Benefit& benefit) { return benefit.benefit_value == 0; });
  ListAll(rows, benefits);
}

void BeastBenefitChangeComponent::Describe(WindowDescription<Self>& row) {
  Pane line = row.Row().Light().Small();
  line.Text(BIND(_textCurrent)).Share(1);
  line.Image(BIND(_arrow), "sp_sign_right").Size(20, 20).Tinted(engine::Color::White());
  line.Text(BIND(_textNextLevel)).Share(1);
}

// A missing current benefit hides only its own text, while a missing next one hides the arrow too,
// as at the highest rank.
void BeastBenefitChangeComponent::SetData(const std::optional<Benefit>& current,
                                          const std::optional<Benefit>& nextLevel) {
  SetData(current ? BenefitLine(*current) : std::string(),
          nextLevel ? BenefitLine(*nextLevel) : std::string());
  SetVisible(_textCurrent, current.has_value());
  SetVisible(_arrow, nextLevel.has_value());
  SetVisible(_textNextLevel, nextLevel.has_value());
}

// Sets the texts alone. Whatever the overload for benefits has hidden stays hidden.
void BeastBenefitChangeComponent::SetData(std::string current, std::string next) {
  _textCurrent->SetText(std::move(current));
  _textNextLevel->SetText(std::move(next));
}

void BeastBenefitChangeComponent::SetColor(engine::Color curCol, engine::Color nxtCol) {
  _textCurrent->SetColor(curCol);
  _textNextLevel->SetColor(nxtCol);
}
