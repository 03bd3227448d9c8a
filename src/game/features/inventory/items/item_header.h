// ItemHeader: the item that a dialog is about, with its icon, its coloured name and its description.
#pragma once

#include "framework/ui/base_component.h"
#include "game/ui/icons/icon_of.h"

class ItemHeader : public BaseComponent {
 public:
  using Self = ItemHeader;
  static void Describe(WindowDescription<Self>& part);

  /// The texts are those of the icon's item.
  void Show(const IconOf::Data& icon);
  void Show(const IconOf::Data& icon, const std::string& name, const std::string& description);

 private:
  Ref<BaseIcon> _icon;
  Ref<engine::Text> _itemName;
  Ref<engine::Text> _itemDesc;
};
