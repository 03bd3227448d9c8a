// BlockProgressBar: a row of equal blocks, some of them filled.
#pragma once

#include "game/ui/kit.h"

class BlockProgressBarSlot : public BaseComponent {
 public:
  using Self = BlockProgressBarSlot;

  void SetFilled(bool isFilled) { SetVisible(_slotFill, isFilled); }
  static void Describe(WindowDescription<Self>& part);

 private:
  Ref<engine::SceneObject> _slotFill;
};

class BlockProgressBar : public BaseComponent {
 public:
  using Self = BlockProgressBar;

  /// At least one block.
  void SetValue(int32_t current, int32_t max);
  static void Describe(WindowDescription<Self>& part);

 private:
  Ref<PartList> _blocks;
};
