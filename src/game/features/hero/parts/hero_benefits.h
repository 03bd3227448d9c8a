// The benefits of a hero's level, and what changes from one level to another.
#pragma once

#include <string>
#include <vector>

#include "data/config/records.h"
#include "framework/ui/kit/part_list.h"
#include "framework/ui/kit/window.h"

class HeroMainConfigCell;

struct HeroBenefitListData {
  bool isMax = false;
  bool isHero = false;
  std::vector<Benefit> benefits;
};

class HeroBenefitInfoComponent : public BaseComponent {
 public:
  using Self = HeroBenefitInfoComponent;

  void FeedData(const Benefit& benefit, bool isHero, bool isMax);
  void SetValue(const std::string& name, const std::string& value);
  static std::string GetBenefitDescription(int32_t benefitId, double value, bool needColor, bool isMax);
  static void Describe(WindowDescription<Self>& row);

 private:
  using BaseComponent::FeedData;

  Ref<engine::Text> nameText;
  Ref<engine::Text> valueText;
};

/// Without benefits the whole list hides.
class HeroBenefitListComponent : public BaseComponent {
 public:
  using Self = HeroBenefitListComponent;
  using Data = HeroBenefitListData;
  void OnFeedData(const DataObject& data) override;
  static void Describe(WindowDescription<Self>& part);

 private:
  Ref<PartList> _rows;
};

/// Colours are texts such as "#FFFFFFFF".
struct CompareInfoData {
  std::string name;
  std::string value1;
  std::string value2;
  std::string color1;
  std::string color2;
};

class CompareInfoComponent : public BaseComponent {
 public:
  using Self = CompareInfoComponent;
  using Data = CompareInfoData;
  void OnFeedData(const DataObject& data) override;
  static void Describe(WindowDescription<Self>& row);

 protected:
  Ref<engine::Text> nameText;
  Ref<engine::Text> valueText1;
  Ref<engine::Text> valueText2;
};

struct CompareBenefitListData {
  // Paired by their places.
  std::vector<Benefit> data1;
  std::vector<Benefit> data2;
  std::string color1;
  std::string color2;
  bool showMexLevelText = false;  // both columns tell that they are those of the last level
};

class CompareBenefitInfoComponent : public CompareInfoComponent {
 public:
  using Self = CompareBenefitInfoComponent;

  void FeedData(const Benefit& benefit1, const Benefit& benefit2, const std::string& color1,
                const std::string& color2, bool showMaxLevelText);
  void SetValue(const std::string& name, const std::string& value1, const std::string& value2);
  static std::string GetBenefitDescription(int32_t benefitId, double value, const std::string& color,
                                           bool showMaxLevelText);
  static void Describe(WindowDescription<Self>& row);

 private:
  using CompareInfoComponent::FeedData;
};

/// Hidden unless both sides have as many benefits.
class CompareBenefitListComponent : public BaseComponent {
 public:
  using Self = CompareBenefitListComponent;
  using Data = CompareBenefitListData;
  void OnFeedData(const DataObject& data) override;
  static void Describe(WindowDescription<Self>& part);

 private:
  Ref<PartList> _rows;
};

namespace HeroicDataUtils {

/// The level before and after. Null rows compare as nothing.
CompareInfoData CreateCompareInfoData(const HeroMainConfigCell* from, const HeroMainConfigCell* to);

}  // namespace HeroicDataUtils
