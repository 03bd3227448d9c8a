// BuildingBenefit: one benefit of a building, compared with the level before or as it works now.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "data/config/records.h"
#include "engine/ui/widgets_fwd.h"
#include "framework/ui/base_component.h"

struct BenefitInfo {
  enum DisplayMode : int { Compare = 0, Live = 1 };

  Benefit benefit;
  int32_t calculateID = 0;  // a row of BenefitCalcConfig; 0 for none
  std::string resource;     // the resource that the element stands for, if any
  Benefit lastBenefit;      // of the level before
  bool additiveAddBase = false;
  int displayMode = Compare;
};

class BuildingBenefit : public BaseComponent {
 public:
  using Self = BuildingBenefit;
  void OnFeedData(const DataObject& data) override;

  static std::string GetBenefitValueString(const std::string& type, double value);
  /// A change with its sign, in the good colour when it is to the player's advantage.
  static std::string GetBenefitDescription(const std::string& type, double value, int displayRule,
                                           bool negative, std::string_view goodColor,
                                           std::string_view badColor);
  static void Describe(WindowDescription<Self>& part);

 private:
  std::string ValueText(const BenefitInfo& info, double weight) const;

  Ref<engine::Text> benefitName;
  Ref<engine::Text> benefitValue;
  Ref<engine::Image> _image;  // of the resource
};
