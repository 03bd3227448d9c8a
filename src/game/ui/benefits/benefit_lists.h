// Lists of benefits: plain, under a title, or compared between two levels.
#pragma once

#include <string>
#include <vector>

#include "data/config/records.h"
#include "framework/ui/kit/part_list.h"
#include "framework/ui/kit/window.h"

class BenefitListComponent : public BaseComponent {
 public:
  using Self = BenefitListComponent;
  static void Describe(WindowDescription<Self>& part);

  /// A std::vector<Benefit>; without any the whole list hides.
  void OnFeedData(const DataObject& data) override;

 private:
  Ref<PartList> _rows;
};

struct BenefitGridData {
  std::string levelTextId;  // the key of the title
  std::string hintTextId;   // the key of a hint, if there is one
  std::vector<Benefit> benefits;
};

class BenefitGridComponent : public Part<BenefitGridData> {
 public:
  using Self = BenefitGridComponent;
  using Data = BenefitGridData;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const Data& data) override;

  Ref<engine::Text> _levelText;
  Ref<engine::Text> _maxHintText;
  Ref<PartList> _benefitGrid;
};

struct ItemBenefitIncreaseData {
  static constexpr int32_t NoLevel = -1;

  bool leftIsNow = true;  // otherwise the right column is the current level
  // With both levels given, a first row names the two columns.
  int32_t leftLevel = NoLevel;
  int32_t rightLevel = NoLevel;
  // All three are in the same order.
  std::vector<Benefit> leftBenefit;
  std::vector<Benefit> rightBenefit;
  std::vector<int32_t> lcokLevel;
  std::string noLeftBenefit;  // stands on the left for a benefit that is new on the right
};

class ItemBenefitIncreaseComponent : public Part<ItemBenefitIncreaseData> {
 public:
  using Self = ItemBenefitIncreaseComponent;
  using Data = ItemBenefitIncreaseData;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const Data& data) override;

  Ref<PartList> _rows;
};
