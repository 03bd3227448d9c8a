// DinosaurCell: a beast in the choice of a march's troops. One that can't leave yet is first freed or healed.
#pragma once

#include "game/features/march/selection/beast_choice.h"
#include "game/ui/kit.h"

class BeastIconComponent;

class DinosaurCell : public ListCell<DinosaurInfo> {
 public:
  using Self = DinosaurCell;

  void SetSelected(bool selected) { SetVisible(dinoSelect, selected); }
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const DinosaurInfo& info) override;
  void OnClicked();

  Ref<engine::SceneObject> dinoSelect;
  Ref<BeastIconComponent> beastIcon;
  Ref<engine::Text> dinoPower;
};
