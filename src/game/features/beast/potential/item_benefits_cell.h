// SelectItemBenefitsInfoComponent: an item with its name and its benefits, as the row of a choice or by
// itself.
#pragma once

#include "data/config/records.h"
#include "game/ui/kit.h"

class BaseIcon;

struct SelectItemBenefitsData {
  int32_t itemInternalId = 0;
  std::vector<Benefit> benefits;
  bool isSelected = false;
  Delegate<void(int32_t itemInternalId)> CallBack;  // the row was tapped
  Delegate<void()> ItemClick{};                     // its icon was
};

class SelectItemBenefitsInfoComponent : public ListCell<SelectItemBenefitsData> {
 public:
  using Self = SelectItemBenefitsInfoComponent;
  using Data = SelectItemBenefitsData;

  void SetIconGray(bool isGray);
  /// Green values say that they are in force.
  void SetGreenBenefit() { ShowBenefits(true); }
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const Data& item) override;
  void ShowBenefits(bool isGreen);
  void OnItemSelected();

  Ref<engine::Button> _button;
  Ref<engine::SceneObject> _selectObj;
  Ref<BaseIcon> _icon;
  Ref<engine::Text> _itemName;
  Ref<engine::Text> _benefits;
};
