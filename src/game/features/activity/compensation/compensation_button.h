// HudActivitiesWoundedCompensationBtn: the main screen's way into the wounded compensation while that runs.
#pragma once

#include "game/ui/kit.h"
#include "game/ui/widgets/advanced_component.h"

// Only the inner button is hidden while the compensation is closed; the component itself goes on
// listening, or it would miss the event that opens it.
class HudActivitiesWoundedCompensationBtn : public AdvancedComponent {
 public:
  using Self = HudActivitiesWoundedCompensationBtn;
  static void Describe(WindowDescription<Self>& part);
  void OnShow() override;
  // OnShow subscribes anew each time, so without this the handlers would pile up.
  void OnHide() override { Listen().End(); }

 private:
  void SetOpen(bool isOpen);
  void ShowTimeLeft();
  void ShowHint();
  void OnButtonClick();

  Ref<engine::SceneObject> _compensationBtn;
  Ref<engine::Text> _compensationTime;
  Ref<engine::SceneObject> _compensationNotify;
};
