// IAPStoreDiamondPage: the store's packages that hold diamonds, and its packs of diamonds alone.
#pragma once

#include "game/ui/kit.h"

class IAPStoreDiamondPage : public BaseComponent {
 public:
  using Self = IAPStoreDiamondPage;
  static void Describe(WindowDescription<Self>& part);

  /// Shows the catalogue as it is now.
  void Refresh();
  void Tick();

 private:
  Ref<PartList> _packages;
  Ref<PartList> _packs;
};
