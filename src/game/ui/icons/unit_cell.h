// UnitCell: a kind of troops in a list, with a slider that chooses how many.
#pragma once

#include "framework/ui/table_view_cell_base.h"
#include "game/ui/icons/unit_info.h"

class BaseSliderComponent;

class UnitCell : public TableViewCellBase {
 public:
  using Self = UnitCell;
  void Bind() override;
  void OnFeedData(const DataObject& data) override;  // a UnitInfo
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnCountChanged(int64_t count);
  void OnDismiss();

  Ref<engine::SceneObject> _iconRoot;
  Ref<engine::Text> troopName;
  Ref<BaseSliderComponent> soldierSlider;
  Ref<engine::Button> _dismissBtn;
  Ref<SoldierIcon> _icon;
};
