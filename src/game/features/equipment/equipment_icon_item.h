// EquipmentIconItem: an item or a resource with its name, and perhaps its amount and the lord's level that it
// asks for.
#pragma once

#include "framework/ui/kit/window.h"

class BaseIcon;

struct EquipmentIconData {
  enum class IconType { Item = 0, Resource = 1 };

  int32_t ItemID = 0;
  int64_t ItemCount = 0;
  bool ShowName = true;
  bool ShowRequ = false;
  bool ShowCount = false;
  IconType ShowIconType = IconType::Item;
};

class EquipmentIconItem : public Part<EquipmentIconData> {
 public:
  using Self = EquipmentIconItem;
  using Data = EquipmentIconData;
  static void Describe(WindowDescription<Self>& part);

 protected:
  static void DescribeIn(Pane row, float iconSize);

 private:
  void OnFeed(const Data& data) override;

  Ref<BaseIcon> baseIcon;
  Ref<engine::Text> itemName;
  Ref<engine::Text> requirement;
  Ref<engine::Text> count;
};

/// The same on a dark plate, for what a dialog is about.
class EquipmentMainIconItem : public EquipmentIconItem {
 public:
  static void Describe(WindowDescription<EquipmentMainIconItem>& part);
};
