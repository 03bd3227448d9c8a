// EquipmentRightPage: the suits of one kind, of which the player chooses a piece.
#pragma once

#include "framework/ui/kit/part_list.h"
#include "framework/ui/kit/window.h"
#include "game/features/equipment/equipment_module.h"

class EquipmentRightPage : public BaseComponent {
 public:
  using Self = EquipmentRightPage;
  static void Describe(WindowDescription<Self>& page);

  /// Chooses a piece, and brings it into view.
  void RefreshSuits(const EquipmentModule::Suits& suitGroup);

 private:
  Ref<engine::ScrollView> scroll_rect;
  Ref<PartList> contentRoot;
};
