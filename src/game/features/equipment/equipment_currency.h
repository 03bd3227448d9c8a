// EquipmentCurrencyBar: how much the player has of the resource that a game constant names, and the way to
// more.
#pragma once

#include "framework/ui/base_component.h"

class ResourceMainConfigCell;

class EquipmentCurrencyBar : public BaseComponent {
 public:
  using Self = EquipmentCurrencyBar;
  static void Describe(WindowDescription<Self>& part);

  /// The constant's name; the bar hides when it names no resource.
  void Show(const char* constant);

 private:
  void UpdateValue();
  void OnGetMoreClicked();

  Ref<engine::Image> _icon;
  Ref<engine::Text> _value;
  const ResourceMainConfigCell* _resource = nullptr;
};

/// The row of the resource that a game constant names; null when it names none.
const ResourceMainConfigCell* ResourceOfConstant(const char* constant);
