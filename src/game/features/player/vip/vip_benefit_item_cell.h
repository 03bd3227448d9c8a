// VipBenefitItemCell: one perk in a list of what a VIP level or a beast's rank gives.
#pragma once

#include "game/features/player/vip/vip_benefit_item_data.h"
#include "game/ui/kit.h"

class VipBenefitItemCell : public ListCell<VipBenefitItemData> {
 public:
  using Self = VipBenefitItemCell;
  static void Describe(WindowDescription<Self>& cell);

 private:
  enum class Case { Normal, Lacking };

  void OnFeed(const VipBenefitItemData& perk) override;
  void OnEnable() override;

  Ref<StateSwitch> _cases;
  Ref<engine::Text> _name;
  Ref<engine::Text> _value;
  Ref<engine::SceneObject> _arrow;
  Ref<engine::Text> _nullName;
  Ref<engine::Text> _nullValue;
};
