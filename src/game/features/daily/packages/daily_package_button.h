// HudDailyPackageBtn: the main screen's way to the daily packages, with the time until the next ones come.
#pragma once

#include "framework/service/successor_request.h"
#include "game/ui/kit.h"
#include "game/ui/widgets/advanced_component.h"

class HudRedPoint;

class HudDailyPackageBtn : public AdvancedComponent {
 public:
  using Self = HudDailyPackageBtn;
  static void Describe(WindowDescription<Self>& part);
  void OnShow() override;
  void OnHide() override;

 private:
  void UpdateDailyPackages();
  void UpdateDailyPackagesTime();
  void OnDailyIapNotOpen();
  void ShowMark();
  void OnDailyPackageClick();

  Ref<engine::SceneObject> _dailyPackageButton;
  Ref<engine::SceneObject> _timeFrame;
  Ref<engine::Text> _dailyPackageTime;
  Ref<HudRedPoint> _dailyPackageRedPoint;
  SuccessorRequest _successor;
};
