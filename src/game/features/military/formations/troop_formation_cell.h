// TroopFormationCell: the numbered button of a saved formation. It is grey while its slot is locked, and
// still takes taps.
#pragma once

#include "game/ui/kit.h"

class TroopFormationCell;

struct TroopForamtionCellData {
  int32_t index = 0;
  Delegate<void(const TroopForamtionCellData& slot)> clickHandler;
  Ref<TroopFormationCell> troopCellUI{};  // set by the cell that shows it
};

class TroopFormationCell : public Part<TroopForamtionCellData> {
 public:
  using Self = TroopFormationCell;
  static void Describe(WindowDescription<Self>& part);

  void RefrshUI();
  void SetSelect() { SetVisible(_selectedTag, true); }
  void UnSelected() { SetVisible(_selectedTag, false); }

 private:
  void OnFeed(const TroopForamtionCellData& slot) override;
  void OnTroopFormationClick() { Item().clickHandler(Item()); }

  Ref<engine::SceneObject> _card;
  Ref<engine::SceneObject> _selectedTag;
  Ref<engine::SceneObject> _lock;
  Ref<engine::Text> _number;
};
