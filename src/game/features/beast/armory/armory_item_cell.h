// BeastArmoryItemCell: a piece, a material or a potential with its count, framed while it is the chosen one.
#pragma once

#include "game/ui/kit.h"

class BaseIcon;

struct BeastArmoryItemData {
  int32_t itemId = 0;  // 0 leaves the place empty
  bool selected = false;
  Delegate<void(int32_t itemId)> callback;
};

class BeastArmoryItemCell : public ListCell<BeastArmoryItemData> {
 public:
  using Self = BeastArmoryItemCell;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const BeastArmoryItemData& item) override;
  void OnClicked();

  Ref<engine::SceneObject> _selected;
  Ref<BaseIcon> _baseIcon;
};
