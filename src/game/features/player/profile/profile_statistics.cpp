// The table player_profile_info says which figures a section has, and in which order.
#include "game/features/player/profile/profile_statistics.h"

#include <algorithm>

#include "base/parse_number.h"
#include "data/config/benefits.h"
#include "data/config/common.h"
#include "game/base/module_refer.h"
#include "game/features/economy/benefits/benefit_module.h"

// Builds titled sections of figures and shows them as cards. Both builders take the rows of one
// category in their configured order. OfStatistics pairs them with values from the given data,
// while OfBenefits works the values out from the player's own benefits. The finished section is
// fed to ProfileSectionComponent, which passes the title to its heading and the figures to a
// repeated row part.
REGISTER_PART(PlayerProfileDetailContentComponent);
REGISTER_PART(PlayerProfileDetialTitleComponent);
REGISTER_PART(ProfileSectionComponent);

namespace {

std::vector<PlayerProfileInfoConfigCell*> RowsOfCategory(std::string_view category) {
  auto rows = ConfigRefer::PlayerProfileInfoConfig().All(
      [category](const PlayerProfileInfoConfigCell& row) { return row.Category == category; });
  // Stable, so rows with the same Order keep the sequence in which the table gave them.
  std::ranges::stable_sort(rows, {}, &PlayerProfileInfoConfigCell::Order);
  return rows;
}

/// Whole numbers are counts and fractions are shares. A ratio may be a whole 0 or 1, too.
std::string StatisticText(const std::string& id, const Json& value) {
  const std::string text = value.AsText();
  // A win_ratio of 1 would pass as a count and show as "1", so that id goes on to the percent
  // format below.
  if (const auto count = ToLong(text); count && id != "win_ratio") {
    return AmountFormat::Short(*count);
  }
  const auto share = ToDouble(text);
  // Text that is no number at all gives an empty value, and the row still appears with its name.
  return share ? NumUtils::FormatBenefit(*share, "percent") : "";
}

std::string BenefitText(double value, const BenefitsConfigCell* benefit) {
  return benefit ? NumUtils::FormatBenefit(value, benefit->Type, benefit->DisplayRuleType) : "";
}

}  // namespace

void PlayerProfileDetailContentComponent::Describe(WindowDescription<Self>& part) {
  Pane row = part.Row();
  row.Text(BIND(_key)).Share(3);
  row.Text(BIND(_value)).Share(1).Bold().AlignRight();
}

void PlayerProfileDetailContentComponent::OnFeed(const ProfileFigure& figure) {
  _key->SetText(figure.key);
  _value->SetText(figure.value);
}

std::string PlayerProfileDetailContentComponent::GetKey(const PlayerProfileInfoConfigCell& row) {
  return Utils::I18N(row.Loc);
}

std::string PlayerProfileDetailContentComponent::GetValue(const PlayerProfileInfoConfigCell& row) {
  BenefitModule& benefits = ModuleRefer::BenefitModule();
  // A calculation takes precedence: BenefitId_1 is looked at only when CalcId is not positive. An
  // id whose cell isn't found gives an empty text.
  if (row.CalcId > 0) {
    const auto* calculation = row.CalcId2Cell();
    // The calculation supplies the number, and its base benefit supplies the format to write it
    // in.
    return calculation ? BenefitText(benefits.GetValue(calculation->Id, 0.0), calculation->BaseBenefit2Cell())
                       : "";
  }
  const auto* benefit = row.BenefitId_1 > 0 ? row.BenefitId_12Cell() : nullptr;
  return benefit ? BenefitText(benefits.GetGainValue(benefit->InternalId), benefit) : "";
}

ProfileSection ProfileSection::OfStatistics(std::string_view category, std::string title, const Json& data) {
  ProfileSection section{.title = std::move(title)};
  for (const auto* row : RowsOfCategory(category)) {
    // A row whose Id is missing from the data is left out, whereas OfBenefits keeps its rows even
    // when the value is empty.
    if (const Json* value = data.Find(row->Id)) {
      section.figures.push_back(
          {PlayerProfileDetailContentComponent::GetKey(*row), StatisticText(row->Id, *value)});
    }
  }
  return section;
}

ProfileSection ProfileSection::OfBenefits(std::string_view category, std::string title) {
  using Content = PlayerProfileDetailContentComponent;
  ProfileSection section{.title = std::move(title)};
  for (const auto* row : RowsOfCategory(category)) {
    section.figures.push_back({Content::GetKey(*row), Content::GetValue(*row)});
  }
  return section;
}

void ProfileSectionComponent::Describe(WindowDescription<Self>& part) {
  Pane card = part.Card();
  card.Part(BIND(_heading));
  card.Repeat<PlayerProfileDetailContentComponent>(BIND(_figures)).Spacing(2);
}

void ProfileSectionComponent::OnFeed(const ProfileSection& section) {
  // The title is still a key, which the heading translates. The names of the figures were
  // translated by GetKey.
  _heading->Feed(section.title);
  _figures->SetItems(section.figures);
}
