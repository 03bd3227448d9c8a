// BeastDungeonEquipSlotComponent: a piece that the squad wears, in the dungeon's HUD. A tap shows its tip.
#pragma once

#include "game/ui/kit.h"

class DungeonEquipSlotData;

class BeastDungeonEquipSlotComponent : public BaseComponent {
 public:
  using Self = BeastDungeonEquipSlotComponent;

  void Show(const DungeonEquipSlotData& slot);
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnClick();

  Ref<engine::Button> _button;
  Ref<engine::Image> _iconEquipment;
  Ref<engine::Image> _iconEquipmentEmpty;
  std::shared_ptr<DungeonEquipSlotData> _data;
};
