// Rows that show one benefit: its name with a value, or with the values before and after a change.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "data/config/records.h"
#include "framework/ui/kit/window.h"

/// A name and a value. It is fed with a Benefit.
class BenefitInfoComponent : public TableViewCellBase {
 public:
  using Self = BenefitInfoComponent;
  static void Describe(WindowDescription<Self>& row);

  void OnFeedData(const DataObject& data) override;
  void SetValue(std::string_view name, std::string_view value);
  void SetColor(engine::Color color);

  /// The value brings its own colour tags, so its text turns white.
  bool useColorTag = false;

 protected:
  Ref<engine::Text> nameText;
  Ref<engine::Text> valueText;
};

/// The same, fed with a Benefit or with finished texts.
class EquipmentBenefitItem : public BenefitInfoComponent {
 public:
  using Self = EquipmentBenefitItem;
  struct Data {
    std::string name;
    std::string value;
    bool useColorTag = false;
  };
  static void Describe(WindowDescription<Self>& row);

  void OnFeedData(const DataObject& data) override;
};

struct EnhanceBenefitData {
  std::optional<Benefit> oldBft;
  std::optional<Benefit> newBft;
  int32_t index = 0;       // every other row is striped
  bool isOnlyOne = false;  // only the old value is shown
};

/// A striped row with the values before and after, each in its colour.
class EnhanceBenefitItem : public ListCell<EnhanceBenefitData> {
 public:
  using Self = EnhanceBenefitItem;
  using Data = EnhanceBenefitData;
  static void Describe(WindowDescription<Self>& row);

 private:
  void OnFeed(const Data& data) override;

  Ref<engine::Image> background;
  Ref<engine::Text> benefitName;
  Ref<engine::Text> oldValue;
  Ref<engine::Image> _arrow;
  Ref<engine::Text> newValue;
};

struct BenefitIncreaseData {
  std::string text;
  std::string benefit0;  // empty: there is no old value, and no arrow
  std::string benefit1;
  std::string lockString;
};

/// A name, the old value, an arrow, the new value, and what unlocks the benefit.
class BenefitIncreaseComponent : public ListCell<BenefitIncreaseData> {
 public:
  using Self = BenefitIncreaseComponent;
  using Data = BenefitIncreaseData;
  static void Describe(WindowDescription<Self>& row);

  void SetCustomValue(std::string_view text, std::string_view benefit0, std::string_view benefit1,
                      std::string_view unlockStr);
  void SetBenefitValue(const Benefit* leftBenefit, const Benefit& rightBenefit);
  void SetOptStr(std::string_view text);

 private:
  void OnFeed(const Data& data) override;

  Ref<engine::Text> _benefitText;
  Ref<engine::Text> _benefit0Text;
  Ref<engine::Image> _arrowObj;
  Ref<engine::Text> _benefit1Text;
  Ref<engine::SceneObject> unlock;
  Ref<engine::Text> _lockDisc;
};
