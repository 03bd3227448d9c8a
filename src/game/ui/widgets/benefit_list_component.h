// BenefitListComponent: one row for each benefit, with its name and its value.
#pragma once

#include "data/config/records.h"
#include "framework/ui/base_component.h"

class BenefitRowComponent : public BaseComponent {
 public:
  using Self = BenefitRowComponent;
  void OnFeedData(const DataObject& data) override;  // a Benefit
  static void Describe(WindowDescription<Self>& part);

 private:
  Ref<engine::Text> _name;
  Ref<engine::Text> _value;
};

class BenefitListComponent : public BaseComponent {
 public:
  using Self = BenefitListComponent;
  /// A std::vector<Benefit>; without any the whole list hides.
  void OnFeedData(const DataObject& data) override;
  static void Describe(WindowDescription<Self>& part);

 private:
  Ref<BenefitRowComponent> _row;
};
