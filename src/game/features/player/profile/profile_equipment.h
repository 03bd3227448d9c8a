// The six pieces of equipment that a lord wears, as both profiles show them.
#pragma once

#include "game/features/equipment/equipment_module.h"
#include "game/ui/kit.h"

class BaseIcon;
class EquipmentMainConfigCell;
class UserInfoDatabaseCell;

struct PlayerEquipmentData {
  using Handler =
      Delegate<void(const EquipmentMainConfigCell* equipment, EquipmentModule::SlotType slotType)>;

  const EquipmentMainConfigCell* equipment = nullptr;  // null in an empty slot
  Handler callBack;
  EquipmentModule::SlotType slotType = EquipmentModule::SlotType::_NUM;
};

class PlayerEquipmentItem : public Part<PlayerEquipmentData> {
 public:
  using Self = PlayerEquipmentItem;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const PlayerEquipmentData& data) override;
  void OnPressed();

  Ref<engine::SceneObject> haveNoEquipment;
  Ref<engine::Button> haveNoButton;
  Ref<engine::Image> _outline;
  Ref<BaseIcon> baseIcon;
  Ref<engine::SceneObject> redDot;
};

class PlayerEquipmentSlots : public BaseComponent {
 public:
  using Self = PlayerEquipmentSlots;

  /// Without a handler the slots are only looked at.
  void Show(const UserInfoDatabaseCell& wearer, const PlayerEquipmentData::Handler& onPressed = {});
  static void Describe(WindowDescription<Self>& part);

 private:
  Ref<PlayerEquipmentItem> item_head;
  Ref<PlayerEquipmentItem> item_chest;
  Ref<PlayerEquipmentItem> item_feet;
  Ref<PlayerEquipmentItem> item_leg;
  Ref<PlayerEquipmentItem> item_weapon;
  Ref<PlayerEquipmentItem> item_uav;
};
