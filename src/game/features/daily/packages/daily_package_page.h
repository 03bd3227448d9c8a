// DailyPackageComponent: the four packages of the day.
#pragma once

#include "game/ui/kit.h"

class DailyPackageComponent : public BaseComponent {
 public:
  using Self = DailyPackageComponent;
  static void Describe(WindowDescription<Self>& part);

 private:
  static constexpr size_t PACKAGE_COUNT = 4;

  void OnBound() override;
  void Refresh();

  Ref<PartList> _packageGrid;
};
