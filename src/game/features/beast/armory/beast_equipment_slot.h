// BeastEquipmentSlotComponent: one of a beast's three slots, which leads to the forge.
#pragma once

#include "game/features/beast/beast_lookups.h"
#include "game/ui/kit.h"

class BaseIcon;

struct BeastEquipmentSlotData {
  int32_t equipmentInternalId = 0;  // what is worn; 0 for nothing
  int32_t slotIndex = 0;
  BeastPointer beast;
};

class BeastEquipmentSlotComponent : public Part<BeastEquipmentSlotData> {
 public:
  using Self = BeastEquipmentSlotComponent;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const BeastEquipmentSlotData& slot) override;
  void OnItemClick();

  Ref<BaseIcon> _baseIcon;
  Ref<engine::SceneObject> _emptySlot;
  Ref<engine::SceneObject> _redDot;
  const BeastEquipmentConfigCell* _piece = nullptr;  // that belongs here, worn or not
};
