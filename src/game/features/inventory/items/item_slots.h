// One line each for an item and for a resource: icon, name and amount. Reports and mails list their loot with
// them.
#pragma once

#include <cstdint>

#include "framework/ui/base_component.h"

class BaseIcon;

/// What both look like.
class GoodsSlot : public BaseComponent {
 public:
  using Self = GoodsSlot;
  static void Describe(WindowDescription<Self>& slot);

 protected:
  Ref<BaseIcon> _icon;
  Ref<engine::Text> _name;
  Ref<engine::Text> _quantity;
};

class ItemSlotComponent : public GoodsSlot {
 public:
  using Self = ItemSlotComponent;
  static void Describe(WindowDescription<Self>& slot);

  void OnFeedData(const DataObject& data) override;  // a BaseIcon::ItemIconData
};

class ResourceSlotComponent : public GoodsSlot {
 public:
  using Self = ResourceSlotComponent;
  static void Describe(WindowDescription<Self>& slot);

  void SetData(int32_t id, int64_t count);
};
