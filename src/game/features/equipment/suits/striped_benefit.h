// EquipmentStoneBenefitComponent: a benefit on a striped row, perhaps behind a few words and in a colour of
// its own.
#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "data/config/records.h"
#include "framework/ui/kit/window.h"

struct EquipmentStoneBenefitData {
  int32_t index = 0;  // every other row is striped
  std::string namehead;
  std::optional<engine::Color> color_nul;  // of name and value
  bool UseBenefitStringColor = true;       // the value is green or red
  Benefit benefit;
};

class EquipmentStoneBenefitComponent : public Part<EquipmentStoneBenefitData> {
 public:
  using Self = EquipmentStoneBenefitComponent;
  using Data = EquipmentStoneBenefitData;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const Data& data) override;

  Ref<engine::Image> item_bg;
  Ref<engine::Text> item_name;
  Ref<engine::Text> item_value;
};
