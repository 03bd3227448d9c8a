// Values of benefits, with what adds to them.
#include "game/features/buildings/info/building_benefit.h"

#include <cmath>

#include "data/config/benefits.h"
#include "data/config/resources.h"
#include "engine/ui/widgets.h"
#include "framework/ui/window_description.h"
#include "game/base/common_constant.h"
#include "game/base/module_refer.h"
#include "game/features/economy/benefits/benefit_module.h"
#include "util/format/num_utils.h"
#include "util/sprites/sprite_manager.h"
#include "util/ui/brim_gui_utils.h"

// Formats the value of a benefit and, next to it, a coloured change. OnFeedData finds the
// benefit's row and an optional resource, sets name and icon, and leaves the number to ValueText.
// That method either compares with the level before or asks BenefitModule what other sources add.
// The static formatters hold no state and can be used without a part.
REGISTER_PART(BuildingBenefit);

namespace {

constexpr std::string_view Good = ColorConstant::TEXT_GREEN;
constexpr std::string_view Bad = ColorConstant::TEXT_RED;

}  // namespace

void BuildingBenefit::Describe(WindowDescription<Self>& part) {
  Pane row = part.Row();
  row.Image(BIND(_image, "p_image_benefit")).Size(36, 36);
  row.Text(BIND(benefitName, "p_text_benefit"));
  row.Text(BIND(benefitValue, "p_value_benefit")).Bold().AlignRight();
}

std::string BuildingBenefit::GetBenefitValueString(const std::string& type, double value) {
  // The sign is written by hand in front of the absolute value. A positive value gets no plus,
  // unlike in GetBenefitDescription.
  return (value < 0 ? "-" : "") + NumUtils::FormatBenefit(std::abs(value), type);
}

std::string BuildingBenefit::GetBenefitDescription(const std::string& type, double value, int displayRule,
                                                   bool negative, std::string_view goodColor,
                                                   std::string_view badColor) {
  // With negative set, a drop is the advantage: a change of -5 then takes the good colour. Zero
  // counts as good only when negative is false.
  const bool isGood = negative ? value < 0 : value >= 0;
  return BrimGUIUtils::GetColoredText(
      isGood ? goodColor : badColor,
      (value < 0 ? "-" : "+") + NumUtils::FormatBenefit(std::abs(value), type, displayRule));
}

void BuildingBenefit::OnFeedData(const DataObject& data) {
  const auto* info = data.As<const BenefitInfo>();
  const auto* row = info ? ConfigRefer::BenefitsConfig().Find(info->benefit.benefit_id) : nullptr;
  if (row == nullptr) {
    return;
  }
  const auto* resource =
      !info->resource.empty() ? ConfigRefer::ResourceMainConfig().Find(info->resource) : nullptr;
  BrimUtils::SetVisible(_image, resource != nullptr);
  if (resource != nullptr) {
    SpriteManager::Instance().LoadSprite(resource->Icon, _image, "sp_icon_missing");
  }
  benefitName->SetText(resource ? resource->LocName() : row->LocName());
  // displayMode is a plain int, so other values can occur; they leave the old text standing.
  if (info->displayMode == BenefitInfo::Compare || info->displayMode == BenefitInfo::Live) {
    // The weight is at least 1, which keeps the divisions in ValueText away from zero. A value of
    // 1000 at weight 5 shows as 200.
    benefitValue->SetText(ValueText(*info, resource ? std::max(resource->Weight, 1) : 1));
  }
}

std::string BuildingBenefit::ValueText(const BenefitInfo& info, double weight) const {
  // Dereferenced unchecked, because OnFeedData has already returned if this row is missing.
  const auto& row = *ConfigRefer::BenefitsConfig().Find(info.benefit.benefit_id);
  const double value = info.benefit.benefit_value;
  const auto withChange = [&](double base, double change) {
    return GetBenefitValueString(row.Type, base / weight) +
           GetBenefitDescription(row.Type, change / weight, row.DisplayRuleType, row.Negative, Good, Bad);
  };
  if (info.displayMode == BenefitInfo::Compare) {
    const double old = info.lastBenefit.benefit_value;
    // From 100 on the level before to 120 now, this shows 100 and +20.
    return withChange(old, value - old);
  }
  const auto* calculation =
      info.calculateID > 0 ? ConfigRefer::BenefitCalcConfig().Find(info.calculateID) : nullptr;
  const auto* base = calculation
                         ? ConfigRefer::BenefitsBaseConfig().Find(std::to_string(calculation->BaseBenefit))
                         : nullptr;
  BenefitModule& benefits = ModuleRefer::BenefitModule();
  if (base != nullptr && base->Type == 1) {  // others add to the building's own value
    // GetValue includes the value passed in, so subtracting it leaves what others add. With 100
    // here and a total of 130 the bonus is 30: shown as 100 and +30, or as 100 and +130 with
    // additiveAddBase.
    const double bonus = benefits.GetValue(calculation->Id, value) - value;
    return withChange(value, info.additiveAddBase ? value + bonus : bonus);
  }
  if (base != nullptr && base->Type == 0) {  // the building is one source of many
    // Here the total is asked for with nothing added, and the building's own part is taken off: 20
    // out of 50 shows as 20 and +30.
    return withChange(value, benefits.GetValue(calculation->Id, 0) - value);
  }
  return GetBenefitValueString(row.Type, value);
}
