// BeastEquipmentInfoComponent: what a piece of beast equipment is and gives. It is fed the piece's item.
#pragma once

#include "game/ui/kit.h"

class BaseIcon;

enum class BeastEquipmentType { Unknown = 0, Equipment1 = 1, Equipment2 = 2, Equipment3 = 3 };

class BeastEquipmentInfoComponent : public Part<int32_t> {
 public:
  using Self = BeastEquipmentInfoComponent;
  static std::string GetEquipmentTypeDescription(BeastEquipmentType type);
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const int32_t& itemId) override;

  Ref<BaseIcon> _baseIcon;
  Ref<engine::Text> _itemName;
  Ref<engine::Text> _itemType;
  Ref<engine::Text> _description;
  Ref<PartList> _benefitRoot;
};
